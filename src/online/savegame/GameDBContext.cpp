#include "online/savegame/GameDBContext.h"

#include <algorithm>
#include <array>

#include "core/Phase.h"
#include "core/conditions/ConditionWorld.h"
#include "online/savegame/NimbraGameDBService.h"
#include "ui/ScreenController.h"

namespace velmora {

REGISTER_COMPONENT(GameDBContext, Phase::Level);

void GameDBContext::OnStart() {
    NimbraGameDBService& upload = NimbraGameDBService::Instance();
    upload.ValidationError.Add<&GameDBContext::ShowError>(this);
    // The error may have come while this scene was loading. In a sector, OnUpdate shows it with the first
    // wave.
    const LevelWorld* level = LevelWorld::Current.Get();
    if (upload.HasValidationError() && !(level && level->SectorState())) ShowError();
}

void GameDBContext::OnUpdate() {
    // If the question was closed without an answer, it comes back with the next fight.
    using enum LevelState;
    constexpr std::array kFights = {LevelEnemies, BossIntro, BossFight, BossWon, BossLost};
    const LevelWorld* level = LevelWorld::Current.Get();
    const auto state = level ? level->SectorState() : std::nullopt;
    const bool hasChanged = std::exchange(levelState, state) != state;
    if (hasChanged && state && std::ranges::count(kFights, *state) > 0 &&
        NimbraGameDBService::Instance().HasValidationError())
        ShowError();
}

void GameDBContext::ShowError() {
    ScreenController* menu = ScreenController::MenuInstance();
    if (!menu) return;
    menu->PushScreen(ServerError);
}

}  // namespace velmora
