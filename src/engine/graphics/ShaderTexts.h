/*
 * Holds the GLSL text and the names of its uniforms. The vertex text carries a corner into the
 * world and passes on its paint and lights; the surface text takes these up under the same names
 * and declares what Paint() can use; the light text has the main() that fills a Surface, calls
 * Paint() and turns the outcome into a pixel. GLSL needs a declaration before its use, so the
 * scene block and NormalsOf() go before the vertex text, and the scene block, the surface text and
 * Paint() before the light text. IS_LIT, HAS_FOG, IS_SOLID and IS_GLOW have to be defined ahead of
 * it.
 */
#pragma once

// The GLSL that every shader is assembled from: a common beginning, the shader's own text, and an end that
// applies the light.

namespace engine {

/// The uniforms that the renderer sets for each draw call.
enum ShaderPlace : unsigned {
    // Each value is the index of its name in kShaderPlaces, so the two lists change together and
    // in the same order.
    kPaintColors,
    kPaintGlows,
    kTextureArea,
    kMaterialColor,
    kMaterialGlow,
    kMaterialRim,
    kShaderPlaceCount
};
// The compiler refuses a name too many, but one too few leaves a null pointer at the end.
inline constexpr const char* kShaderPlaces[kShaderPlaceCount] = {
    "paintColors", "paintGlows", "textureArea", "materialColor", "materialGlow", "materialRim"};

inline constexpr const char* kSceneBlock = R"(
const int kLights = 4;
layout(std140) uniform Scene {
    mat4 toScreen;
    vec4 eye;        // w: seconds
    vec4 ambientSky;
    vec4 ambientEquator;
    vec4 ambientGround;
    vec4 fogColor;   // w: 0 none, 1 linear, 2 exponential, 3 exponential squared
    vec4 fogRange;   // start, end, density
    vec4 lightPlace[kLights];  // where the light comes from; w: 1 for a point, 0 for a direction
    vec4 lightColor[kLights];  // w: how far it reaches
};
vec3 ToLinear(vec3 color) { return color * color; }
)";

/// Locations of the per-instance attributes, which differ between the copies of a model in one draw call.
inline constexpr unsigned kCopyToWorld = 6;  // a matrix takes four locations
// The first location after the matrix, which fills 6 to 9. The vertex text repeats both numbers
// and must change with them.
inline constexpr unsigned kCopyLights = 10;

/// The matrix for normals that belongs to a model's transform, also when that stretches or mirrors.
inline constexpr const char* kNormalsText = R"(
mat3 NormalsOf(mat3 turn) {
    mat3 normals = mat3(cross(turn[1], turn[2]), cross(turn[2], turn[0]), cross(turn[0], turn[1]));
    return normals * (dot(normals[0], turn[0]) < 0.0 ? -1.0 : 1.0);
}
)";

// A paint above 15 uses the last entry instead of reading past the arrays. The vertex colour is
// squared into light here, while paintColors is multiplied as it comes. rawNormal may have any
// length, as the fragment's main() normalizes it. With a textureArea of (0.5, 0.5, 0.25, 0), the
// corner (1, 1) reads the texture at (0.75, 0.5).
inline constexpr const char* kVertexText = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 onTexture;
layout(location = 3) in vec4 color;
layout(location = 4) in uint paint;
layout(location = 6) in mat4 toWorld;
layout(location = 10) in vec4 lights;
uniform vec4 paintColors[16];  // w: shine
uniform vec4 paintGlows[16];   // w: polish
uniform vec4 textureArea;  // scale, offset
out vec3 place;
out vec3 rawNormal;
out vec2 uv;
out vec2 plainUv;
out vec4 tint;
out vec3 paintGlow;
out vec2 paintShine;
flat out vec4 lightsOn;
void main() {
    vec4 world = toWorld * vec4(position, 1.0);
    place = world.xyz;
    rawNormal = NormalsOf(mat3(toWorld)) * normal;
    lightsOn = lights;
    plainUv = onTexture;
    uv = onTexture * textureArea.xy + textureArea.zw;
    uint index = min(paint, 15u);
    tint = vec4(ToLinear(color.rgb) * paintColors[index].rgb, color.a);
    paintGlow = paintGlows[index].rgb * 2.5;
    paintShine = vec2(paintColors[index].w, paintGlows[index].w);
    gl_Position = toScreen * world;
}
)";

// normal and toEye are globals that main() sets before Paint(), so Paint() can read them and call
// Drawn(). ReadTexture() expects colours already multiplied by alpha: 0.25 at alpha 0.5 is divided
// back to 0.5, then squared to 0.25; alpha 0 gives black and avoids a division by zero. In
// Drawn(), a normal at right angles to the drawing's light gives 0.5, which lies between the steps
// and yields exactly the shade. The 0.0001 in lamps keeps the division valid when no light is on,
// and the tint is then white.
inline constexpr const char* kSurfaceText = R"(
struct Surface {
    vec3 color;    // as light, not as written in files
    float alpha;
    vec3 glow;     // light of its own
    vec3 rim;      // light along the edges
    float shine;   // strength of its highlights
    float polish;  // and how small they are
    vec3 ambient;  // light from all around
};
in vec3 place;      // in the world
in vec3 rawNormal;
in vec2 uv;         // moved and scaled by the material
in vec2 plainUv;    // as the model has it
in vec4 tint;
in vec3 paintGlow;
in vec2 paintShine;
uniform sampler2D _MainTex;
flat in vec4 lightsOn;
uniform vec4 materialColor;
uniform vec4 materialGlow;
uniform vec4 materialRim;  // w: shine
out vec4 result;

vec3 normal;  // towards the eye
vec3 toEye;

vec4 ReadTexture(vec2 at) {
    vec4 found = texture(_MainTex, vec2(at.x, 1.0 - at.y));
    return vec4(found.a > 0.0 ? ToLinear(found.rgb / found.a) : vec3(0.0), found.a);
}

/// A colour as a drawing has it: lit from the upper left in flat steps, with cool shadows, whatever the scene's
/// light is; that one only tints it.
vec3 Drawn(vec3 color, float brightness) {
    float light = 0.5 + 0.5 * dot(normal, normalize(vec3(-0.45, 0.85, -0.1)));
    vec3 shadow = color * vec3(0.1, 0.11, 0.25), shade = color * vec3(0.38, 0.4, 0.6);
    vec3 drawn = mix(shadow, shade, smoothstep(0.22, 0.3, light));
    drawn = mix(drawn, color, smoothstep(0.6, 0.7, light));
    drawn = mix(drawn, mix(color, vec3(1.0), 0.25), smoothstep(0.93, 0.97, light));
    vec3 lamps = vec3(0.0001);
    for (int i = 0; i < kLights; ++i) lamps += lightColor[i].rgb * lightsOn[i];
    lamps /= max(max(lamps.r, lamps.g), lamps.b);
    return drawn * mix(vec3(1.0), lamps, 0.3) * brightness;
}

float Noise(vec2 at) {
    vec2 cell = floor(at), part = fract(at);
    part = part * part * (3.0 - 2.0 * part);
    vec4 corners = fract(sin(vec4(dot(cell, vec2(127.1, 311.7)), dot(cell + vec2(1, 0), vec2(127.1, 311.7)),
                                  dot(cell + vec2(0, 1), vec2(127.1, 311.7)),
                                  dot(cell + vec2(1, 1), vec2(127.1, 311.7)))) * 43758.5453);
    return mix(mix(corners.x, corners.y, part.x), mix(corners.z, corners.w, part.x), part.y);
}
)";

// A point light fades with the squared distance: at half its reach (1 - 0.25) squared leaves
// 0.5625, at its full reach nothing. Linear fog from 10 to 50 leaves 0.75 of the light at 20. The
// normal must be settled before Ambient(), and the ambient before Paint(), which may change it.
// The colour is written multiplied by alpha. Glow writes alpha 0 and fades out in fog instead of
// mixing in the fog's colour, which would otherwise be added to the picture once more.
inline constexpr const char* kLightText = R"(
vec3 Ambient() {
    vec3 side = normal.y > 0.0 ? ambientSky.rgb : ambientGround.rgb;
    return mix(ambientEquator.rgb, side, abs(normal.y));
}

vec3 Light(Surface s) {
    vec3 light = s.ambient;
    vec3 highlights = vec3(0.0);
    for (int i = 0; i < kLights; ++i) {
        if (lightsOn[i] == 0.0) continue;
        vec3 toLight = lightPlace[i].xyz;
        float strength = 1.0;
        if (lightPlace[i].w > 0.0) {
            toLight -= place;
            float near = max(0.0, 1.0 - dot(toLight, toLight) / (lightColor[i].w * lightColor[i].w));
            strength = near * near;
        }
        toLight = normalize(toLight);
        light += lightColor[i].rgb * strength * max(0.0, dot(normal, toLight));
        float mirrored = max(0.0, dot(normal, normalize(toLight + toEye)));
        highlights += lightColor[i].rgb * strength * pow(mirrored, s.polish) * s.shine;
    }
    float edge = 1.0 - max(0.0, dot(normal, toEye));
    return s.color * light + highlights + s.rim * edge * edge * edge;
}

float Clear(float distance) {
    if (fogColor.w == 1.0) return clamp((fogRange.y - distance) / max(fogRange.y - fogRange.x, 0.001), 0.0, 1.0);
    float thick = fogRange.z * distance;
    return fogColor.w == 2.0 ? exp(-thick) : fogColor.w == 3.0 ? exp(-thick * thick) : 1.0;
}

void main() {
    toEye = normalize(eye.xyz - place);
    // The side that we see is the outer one, however the model was written.
    vec3 flatNormal = cross(dFdx(place), dFdy(place));
    flatNormal *= sign(dot(flatNormal, toEye));
    normal = normalize(rawNormal);
    normal *= dot(normal, flatNormal) < 0.0 ? -1.0 : 1.0;

    vec4 found = ReadTexture(uv);
    Surface s;
    s.color = found.rgb * materialColor.rgb * tint.rgb;
    s.alpha = found.a * materialColor.a * tint.a;
    s.glow = materialGlow.rgb + paintGlow;
    s.rim = materialRim.rgb;
    s.shine = paintShine.x * materialRim.w;
    s.polish = paintShine.y;
    s.ambient = Ambient();
    Paint(s);

    vec3 light = (IS_LIT ? Light(s) : s.color) + s.glow;
    float clear = HAS_FOG ? Clear(distance(eye.xyz, place)) : 1.0;
    float alpha = IS_SOLID ? 1.0 : clamp(s.alpha, 0.0, 1.0);
    if (IS_GLOW)
        result = vec4(light * alpha * clear, 0.0);
    else
        result = vec4(mix(fogColor.rgb, light, clear) * alpha, alpha);
}
)";

}  // namespace engine
