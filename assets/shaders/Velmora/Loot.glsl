//! fog
// Chests and other loot: drawn like the ships, but less bright than the player's and the enemies'.
void Paint(inout Surface s) { s.color = Drawn(s.color, 0.62); }
