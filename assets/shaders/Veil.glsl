//! blend=alpha
// Hides what lies behind it, as far as it is drawn.
uniform float _Alpha = 1.0;
void Paint(inout Surface s) { s.alpha *= _Alpha; }
