//! blend=glow
// The tunnel of a jump between sectors: streaks of light that rush towards the camera.
uniform float _Alpha = 1.0;
uniform float _Speed = 3.0;
void Paint(inout Surface s) {
    vec2 at = vec2(plainUv.x * 24.0, plainUv.y * 1.5 + eye.w * _Speed);
    float streak = pow(Noise(vec2(at.x, at.y * 0.6)), 4.0) * 3.0 + pow(Noise(vec2(at.x * 3.1, at.y * 1.3)), 8.0) * 8.0;
    float sides = smoothstep(0.0, 0.12, plainUv.x) * smoothstep(1.0, 0.88, plainUv.x);
    s.color = materialColor.rgb * streak * sides;
    s.alpha = _Alpha;
}
