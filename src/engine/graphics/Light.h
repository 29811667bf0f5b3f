#pragma once

// The scene's lights, ambient light and fog. A scene has up to four lights; more are ignored.

#include "engine/Object.h"
#include "engine/graphics/SceneRenderer.h"

namespace engine {

class Light : public Component {
public:
    enum class Kind : uint8_t {
        Directional,  // a far sun, shining along the object's forward direction
        Point
    };
    void Fields(auto& f) { f(FIELDS(Type, Color, Intensity, Range, Layers)); }
    Kind Type = Kind::Directional;
    vec4 Color{1};
    float Intensity = 1;
    float Range = 10;                 // of a point light
    std::vector<std::string> Layers;  // that the light shines on; all when none is named

    SceneLight Shine() const;

    void OnActivate() override { all.push_back(this); }
    void OnDeactivate() override { std::erase(all, this); }
    static const std::vector<Light*>& All() { return all; }

private:
    static inline std::vector<Light*> all;
};

/// The ambient light and the fog. The game changes them in Current(); the next scene begins with plain ones.
class SceneSurroundings : public Component {
public:
    static Surroundings& Current();

    void OnDeactivate() override { Current() = {}; }
};

}  // namespace engine
