//! blend=alpha
// Letters that stand in the scene. Their picture tells how far the edge is: 0.5 lies on it.
void Paint(inout Surface s) {
    float distance = texture(_MainTex, vec2(uv.x, 1.0 - uv.y)).r - 0.5;
    float blur = max(fwidth(distance), 0.001);
    float face = clamp(distance / blur + 0.5, 0.0, 1.0);
    s.color = mix(ToLight(vec3(0.043, 0.039, 0.141)), materialColor.rgb * tint.rgb, face);
    s.alpha = materialColor.a * tint.a * clamp((distance + 0.3) / blur + 0.5, 0.0, 1.0);
}
