/*
 * Turns light components into the plain values that the renderer takes, and holds the one set of
 * surroundings.
 */
#include "engine/graphics/Light.h"

namespace engine {

REGISTER_COMPONENT(Light);
REGISTER_COMPONENT(SceneSurroundings);

SceneLight Light::Shine() const {
    SceneLight light;
    light.isPoint = Type == Kind::Point;
    // For a sun this is the direction towards it, hence the minus.
    light.place = light.isPoint ? Owner().Position() : -Owner().Forward();
    light.range = Range;
    light.color = Color;
    light.intensity = Intensity;
    if (!Layers.empty()) light.layers = engine::Layers::Mask(Layers);
    return light;
}

Surroundings& SceneSurroundings::Current() {
    static Surroundings current;
    return current;
}

}  // namespace engine
