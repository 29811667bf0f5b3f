//! lit fog
// The player's ship stands out by a cool edge. Outside of a fight there is no light from all around: then it
// brings some of its own.
uniform float AMBIENT_ON;
void Paint(inout Surface s) {
    s.ambient += 0.3 * AMBIENT_ON;
    s.rim = max(s.rim, vec3(0.08, 0.4, 0.6));
}
