//! fog blend=alpha depth
uniform float _Alpha = 1.0;
uniform float AMBIENT_ON;
void Paint(inout Surface s) {
    s.color = Drawn(s.color, 0.8 + 0.2 * AMBIENT_ON);
    // The ship glows while it dissolves, from its edges inwards.
    float left = smoothstep(0.0, 0.25, _Alpha * 1.25 - Noise(place.xz * 3.0 + place.y * 2.0));
    s.glow += vec3(2.0, 0.6, 0.15) * (1.0 - left) * _Alpha;
    s.alpha *= _Alpha * mix(left, 1.0, _Alpha);
}
