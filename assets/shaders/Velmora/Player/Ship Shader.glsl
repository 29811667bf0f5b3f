//! lit fog
// The player's ship is small on the screen, so its panels have to differ clearly: deep colours, hardly a
// highlight over the flat ones, and a cool edge before the dark of space. Outside of a fight there is no light
// from all around: then it brings some of its own.
uniform float AMBIENT_ON;
void Paint(inout Surface s) {
    s.color = 0.6 * pow(s.color, vec3(1.6));
    s.shine *= 0.12;
    s.ambient += 0.3 * AMBIENT_ON;
    s.rim = max(s.rim, vec3(0.01, 0.1, 0.16));
}
