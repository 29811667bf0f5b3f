//! blend=glow
// A bubble of energy: clear in the middle, bright along its edge, with waves running over it.
uniform float _Alpha = 1.0;
void Paint(inout Surface s) {
    float edge = 1.0 - abs(dot(normal, toEye));
    float waves = 0.85 + 0.3 * Noise(normal.xz * 3.0 + vec2(0.0, eye.w * 1.5)) + 0.12 * sin(place.z * 3.0 - eye.w * 5.0);
    s.color = materialColor.rgb * (edge * edge * edge * 1.8 * smoothstep(1.0, 0.9, edge) + 0.05) * waves;
    s.alpha = _Alpha;
}
