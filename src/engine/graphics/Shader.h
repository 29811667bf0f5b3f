#pragma once

// How a surface looks to the light. A shader is a small text file below assets/shaders, found by its name:
//
//     //! lit fog blend=alpha
//     uniform float _Alpha = 1.0;
//     void Paint(inout Surface s) { s.alpha *= _Alpha; }
//
// The first line says how it joins the picture: lit by the scene's lights, hidden by its fog, blend=alpha or
// blend=glow, and "depth" when something see-through hides what lies behind it. A line that ends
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

    /// A number that materials can set, and what it is otherwise.
    struct Value {
        int id;
        int place;
        float fallback;
    };

    /// Starts to draw with it; false when it can't be built.
    bool Use();
    const std::vector<Value>& Values() const { return values; }
    /// Where the renderer's own values lie, in the order of kShaderPlaces.
    int Place(size_t index) const { return places[index]; }

private:
    bool Build();

    GpuProgram program;
    int brokenIn = 0;  // the graphics memory in which it couldn't be built
    std::vector<Value> values;
    std::vector<int> places;
};

template <>
struct AssetTraits<Shader> {
    static const AssetClass& Class();
};

/// A number for each name of a value, so that nobody compares texts while drawing.
int ShaderValueId(const std::string& name);

}  // namespace engine
