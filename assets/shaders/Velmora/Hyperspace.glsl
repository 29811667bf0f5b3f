//! blend=glow
// The tunnel of a jump between sectors: threads of light that rush towards the camera.
uniform float _Alpha = 1.0;
uniform float _Speed = 3.0;
uniform float _Threads = 70.0;
uniform float _Haze = 1.0;

float Threads(float across, float along) {
    float lane = floor(across);
    float chance = fract(sin(lane * 91.345) * 47453.5453);
    float middle = 1.0 - abs(fract(across) * 2.0 - 1.0);
    float streak = 1.0 - fract(along * (0.5 + chance) + chance * 7.0);  // the bright end comes first
    return smoothstep(0.2, 1.0, middle) * pow(streak, 5.0) * smoothstep(1.0, 0.97, streak) * step(0.35, chance);
}

void Paint(inout Surface s) {
    float along = plainUv.y * 1.5 + eye.w * _Speed;
    float light = Threads(plainUv.x * _Threads, along) * 4.0 + Threads(plainUv.x * _Threads * 0.37 + 5.0, along * 0.6);
    float haze = pow(Noise(vec2(plainUv.x * 9.0, along * 0.5)), 2.0) * 0.35 * _Haze;
    float sides = smoothstep(0.0, 0.12, plainUv.x) * smoothstep(1.0, 0.88, plainUv.x);
    s.color = materialColor.rgb * (light + haze) * sides;
    s.alpha = _Alpha;
}
