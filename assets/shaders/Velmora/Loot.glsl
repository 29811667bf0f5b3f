//! fog
// What flies by to be taken: drawn like the ships, and less bright than both of them.
void Paint(inout Surface s) { s.color = Drawn(s.color, 0.62); }
