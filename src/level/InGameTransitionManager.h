#pragma once

// The short sequences between two phases of a fight: the boss comes, the boss escapes, the ship is destroyed
// and replaced, the jump to the next sector. Each calls back when it has ended and has left the screen; only
// the tunnel of a jump stays until FadeOutHyperSpeed.

#include "core/scene/OnlyOne.h"
#include "level/TransitionConfigs.h"
#include "ui/OpenScreen.h"

namespace velmora {

class InGameTransitionManager : public OnlyOne<InGameTransitionManager> {
public:
    void Fields(engine::FieldList& f) {
        f(FIELDS(BossIntroduction, BossEscaped, PlayerDiedFX, PlayerDied, PlayerRespawn, PremiumPurchase));
    }

    void ShowBossIntroduction(bool fastMode, engine::Callback<> callback);
    void ShowBossEscaped(bool fastMode, engine::Callback<> callback);
    /// Calls back with true when the player paid for a repair.
    void ShowPlayerDied(engine::Callback<bool> callback);
    void ShowPlayerRespawn(engine::Callback<> respawn, engine::Callback<> callback);
    void ShowPremiumPurchase(double amount, engine::Callback<> callback);
    void FadeInHyperSpeed(bool fastMode, engine::Callback<> callback);
    /// Keeps full speed for a moment before the fade.
    void FadeOutHyperSpeed(bool fastMode, engine::Callback<> callback);
    void KillAllTransitions();

private:
    template <class Config, class... Answer>
    static void Play(const ScreenReference<Config>& screen, const std::shared_ptr<Config>& config,
                     engine::Callback<Answer...> Config::*ended);

    ScreenReference<IncommingBossConfig> BossIntroduction, BossEscaped;
    ScreenReference<PlayerDiedConfig> PlayerDiedFX;
    ScreenReference<DeathWarningConfig> PlayerDied;
    ScreenReference<PlayerRespawnConfig> PlayerRespawn;
    ScreenReference<PremiumPurchaseConfig> PremiumPurchase;
};

}  // namespace velmora
