#pragma once

// Scrolls the texture of its object, such as clouds or a river of light.

#include "engine/Component.h"

namespace engine {
class Visible;
}

namespace velmora {

class scrollingtexture : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(scrollSpeed)); }
    void OnStart() override;
    void OnUpdate() override;

    float scrollSpeed = 0.2f;  // texture heights a second

private:
    engine::Ref<engine::Visible> rend;
};

}  // namespace velmora
