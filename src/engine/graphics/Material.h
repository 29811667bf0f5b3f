#pragma once

// What a surface is made of. Many objects share one material; what changes on one object alone (a texture
// that moves, a fading hull) works on a copy of its own.

#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/Object.h"
#include "engine/Record.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"

namespace engine {

class Material : public Record {
public:
    struct Value {
        std::string Name;
        float Number = 0;
        void Fields(auto& f) {
            f.Required(FIELDS(Name));
            f("Value", Number);
        }
    };

    void Fields(auto& f) {
        f(FIELDS(Shader, Texture, TextureScale, TextureOffset, Color, Brightness, Glow, Rim, Shine, Paints,
                 Values, Order, Outline));
    }
    void OnLoaded();

    std::shared_ptr<engine::Shader> Shader;
    std::shared_ptr<engine::Texture> Texture;
    glm::vec2 TextureScale{1};
    glm::vec2 TextureOffset{0};
    glm::vec4 Color{1};
    float Brightness = 1;              // above 1 bright surfaces get a glow around them
    glm::vec4 Glow{0, 0, 0, 1};        // light of its own, whatever the scene's lights are
    glm::vec4 Rim{0, 0, 0, 1};         // light along the edges, which sets it off from a dark sky
    float Shine = 1;                   // makes highlights stronger or weaker
    std::shared_ptr<PaintSet> Paints;  // instead of the model's own
    std::vector<Value> Values;         // of the shader's uniforms, such as "_Alpha"
    float Outline = 0;                 // width of the dark line around the model, in units of the scene
    int Order = 0;  // among transparent things: higher ones are drawn later, over the others

    void SetValue(int id, float value);
    void SetValue(const std::string& name, float value) { SetValue(ShaderValueId(name), value); }
    /// The fallback when it was never set.
    float GetValue(int id, float fallback = 0) const;
    /// A keyword is a value of 0 or 1.
    void SetKeyword(const std::string& name, bool on) { SetValue(name, on ? 1.0f : 0.0f); }
    void SetTextureOffset(const glm::vec2& offset) { TextureOffset = offset; }

    std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

private:
    struct IdValue {
        int id;
        float value;
    };
    std::vector<IdValue> values;
};

}  // namespace engine
