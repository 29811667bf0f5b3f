//! lit fog blend=alpha depth
uniform float _Alpha = 1.0;
uniform float AMBIENT_ON;
void Paint(inout Surface s) {
    s.ambient += 0.25 * AMBIENT_ON;
    s.rim = max(s.rim, vec3(0.55, 0.12, 0.05));
    // It glows up while it dissolves from its edges in.
    float left = smoothstep(0.0, 0.25, _Alpha * 1.25 - Noise(place.xz * 3.0 + place.y * 2.0));
    s.glow += vec3(2.0, 0.6, 0.15) * (1.0 - left) * _Alpha;
    s.alpha *= _Alpha * mix(left, 1.0, _Alpha);
}
