//! fog
// Enemies are drawn like the player's ship, and a step less bright.
uniform float AMBIENT_ON;
void Paint(inout Surface s) { s.color = Drawn(s.color, 0.8 + 0.2 * AMBIENT_ON); }
