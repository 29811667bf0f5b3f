#pragma once

// Follows the player's ship over the screen.

#include "core/scene/CachedCamera.h"
#include "engine/Component.h"

namespace velmora::ui {

class PlayerCenteredUI : public engine::Component {
public:
    void OnUpdate() override;

private:
    util::CachedCamera cachedCamera;
};

}  // namespace velmora::ui
