#pragma once

// A line of text that stands in the scene, such as the price on a chest. It faces against its object's
// forward direction and is centred on the object. Its material must use the shader "Letters", which turns the
// font's distance fields into letters with an outline.

#include <string>
#include <string_view>

#include "engine/graphics/TextLayout.h"
#include "engine/graphics/Visible.h"

namespace engine {

class SceneText : public Visible {
public:
    void Fields(auto& f) { Visible::Fields(f), f("Text", text), f(FIELDS(Size, MostWidth, Color)); }
    float Size = 1;       // of its letters, in units of the scene
    float MostWidth = 0;  // a longer text shrinks to it; 0 doesn't limit it
    vec4 Color{1};

    const std::string& GetText() const { return text; }
    void SetText(std::string_view to);

    void Draw(SceneRenderer& renderer, const SceneView& view) override;

private:
    void LayOut();

    std::string text;
    TextLayout layout;
    bool isOld = true;
    std::vector<Mesh::Vertex> corners;
};

}  // namespace engine
