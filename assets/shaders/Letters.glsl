//! blend=alpha
// Text in the 3D scene. Its texture is a distance field, in which 0.5 is the edge of a letter.
void Paint(inout Surface s) {
    float distance = texture(_MainTex, vec2(uv.x, 1.0 - uv.y)).r - 0.5;
    float blur = max(fwidth(distance), 0.001);
    float face = clamp(distance / blur + 0.5, 0.0, 1.0);
    s.color = mix(ToLinear(vec3(0.043, 0.039, 0.141)), materialColor.rgb * tint.rgb, face);
    s.alpha = materialColor.a * tint.a * clamp((distance + 0.3) / blur + 0.5, 0.0, 1.0);
}
