//! blend=alpha
// A plain colour that hides what lies behind it. _Alpha fades it in and out.
uniform float _Alpha = 1.0;
void Paint(inout Surface s) { s.alpha *= _Alpha; }
