#pragma once

// Part of every scene with a fight. If the backend refuses this device's game, this component opens a screen
// over the fight, on which the player has to decide which game goes on.

#include <optional>

#include "core/GameStates.h"
#include "engine/Component.h"
#include "engine/Template.h"

namespace velmora {

class GameDBContext : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ServerError)); }
    void OnStart() override;
    void OnUpdate() override;

private:
    void ShowError();

    std::shared_ptr<engine::Template> ServerError;  // the screen that asks
    std::optional<LevelState> levelState;
};

}  // namespace velmora
