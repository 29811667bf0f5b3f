#pragma once

// A shader tells how a surface looks. It is a small text file below assets/shaders, found by its name:
//
//     //! lit fog blend=alpha
//     uniform float _Alpha = 1.0;
//     void Paint(inout Surface s) { s.alpha *= _Alpha; }
//
// The first line says how it joins the picture: lit by the scene's lights, hidden by its fog, blend=alpha or
// blend=glow, and "depth" when something transparent hides what lies behind it. A line that ends
// with "like=NAME" takes over another shader's text. Paint() changes what the material has prepared;
// ShaderTexts.h shows what it can use.

#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/graphics/Gpu.h"

namespace engine {

enum class Blend : uint8_t {
    Solid,
    Alpha,  // covers what lies behind it in part
    Glow    // adds its light
};

class Shader : public Asset {
public:
    struct Settings {
        Blend blend = Blend::Solid;
        bool isLit = false;
        bool hasFog = false;
        bool hidesWhatLiesBehind = true;
    };

    Shader(std::string text, Settings settings) : settings(settings), text(std::move(text)) {}
    /// What a material without a shader gets: lit, solid, in the fog.
    static const std::shared_ptr<Shader>& Standard();

    const Settings settings;
    const std::string text;

    /// A float uniform that materials can set, with its default value.
    struct Value {
        int id;
        int place;
        float fallback;
    };

    /// Makes it the current program; false when it can't be built.
    bool Use();
    const std::vector<Value>& Values() const { return values; }
    /// The location of one of the renderer's own uniforms, by its index in kShaderPlaces.
    int Place(size_t index) const { return places[index]; }

private:
    bool Build();

    GpuProgram program;
    int brokenIn = 0;  // GpuContext::Current() when it couldn't be built
    std::vector<Value> values;
    std::vector<int> places;
};

template <>
struct AssetTraits<Shader> {
    static const AssetClass& Class();
};

/// An id for each name of a uniform, so that no strings are compared while drawing.
int ShaderValueId(const std::string& name);

}  // namespace engine
