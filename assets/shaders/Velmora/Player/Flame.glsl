//! blend=glow
// The fire behind a jet: white where it leaves the nozzle, then its colour, flickering to its tip.
uniform float _Alpha = 1.0;
void Paint(inout Surface s) {
    float along = plainUv.y;
    float heart = abs(dot(normal, toEye));
    float flicker = 0.85 + 0.3 * Noise(vec2(plainUv.x * 3.0, along * 4.0 - eye.w * 14.0)) + 0.08 * sin(eye.w * 41.0);
    float heat = pow(heart, 1.6) * pow(max(0.0, 1.0 - along), 1.3) * flicker;
    s.color = mix(materialColor.rgb, vec3(1.0), smoothstep(0.35, 0.9, heat)) * heat * 3.0;
    s.glow = vec3(0.0);
    s.alpha = _Alpha;
}
