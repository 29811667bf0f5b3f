//! fog
// The player's ship is the brightest thing in a fight, drawn like its portraits. In the hangar and other
// places without a fight around it, it stands in a brighter light.
uniform float AMBIENT_ON;
void Paint(inout Surface s) { s.color = Drawn(s.color, 1.15 + 0.1 * AMBIENT_ON); }
