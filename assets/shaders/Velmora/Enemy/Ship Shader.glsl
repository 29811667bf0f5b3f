//! lit fog
// Enemies stand out from the dark by a warm edge, also without a material that says so.
uniform float AMBIENT_ON;
void Paint(inout Surface s) {
    s.ambient += 0.25 * AMBIENT_ON;
    s.rim = max(s.rim, vec3(0.55, 0.12, 0.05));
}
