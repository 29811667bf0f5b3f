/*
 * Shows the fight's interludes and passes the caller's callback to whatever ends them, so that a
 * routine such as LevelContext::LeaveBossFight can wait for it. Most are screens on the effects
 * layer and go through Play, which empties that layer first. The jump's tunnel is no screen but a
 * Hyperspeed light together with an animated background. If the light doesn't exist, its callback
 * is called at once, as a caller would otherwise wait for ever.
 */
#include "level/InGameTransitionManager.h"

#include "combat/visuals/Hyperspeed.h"
#include "combat/visuals/LevelBackgroundManager.h"

using engine::Callback;

namespace velmora {

REGISTER_COMPONENT(InGameTransitionManager);

namespace {

void ClearEffects() {
    if (ScreenController* effects = ScreenController::UiFxInstance()) effects->ClearScreens();
}

}  // namespace

/// Opens a sequence over the fight without pausing the game: the level decides when time stops.
template <class Config, class... Answer>
void InGameTransitionManager::Play(const ScreenReference<Config>& screen,
                                   const std::shared_ptr<Config>& config,
                                   Callback<Answer...> Config::*ended) {
    ClearEffects();
    // The member pointer names the callback in the config that marks the end, so one template
    // serves each config type used here.
    OpenScreen(screen, config, ended, {.Layer = ScreenType::UI_FX, .PausesGame = false});
}

void InGameTransitionManager::ShowBossIntroduction(bool fastMode, Callback<> callback) {
    engine::LogInfo(std::string("Boss Intro: mode: ") + (fastMode ? "True" : "False"));
    const auto config = std::make_shared<IncommingBossConfig>();
    config->EndedCallback = std::move(callback);
    config->FastMode = fastMode;
    Play(BossIntroduction, config, &IncommingBossConfig::EndedCallback);
}

void InGameTransitionManager::ShowBossEscaped(bool fastMode, Callback<> callback) {
    const auto config = std::make_shared<IncommingBossConfig>();
    config->EndedCallback = std::move(callback);
    config->FastMode = fastMode;
    Play(BossEscaped, config, &IncommingBossConfig::EndedCallback);
}

void InGameTransitionManager::ShowPlayerDied(Callback<bool> callback) {
    // The effect's config gets no callback: only the answer to the offer ends this sequence. The
    // effect has to be started first, because the answer's handler clears it.
    Play(PlayerDiedFX, std::make_shared<PlayerDiedConfig>(), &PlayerDiedConfig::EndedCallback);
    const auto config = std::make_shared<DeathWarningConfig>();
    config->EndedCallback = Callback<bool>::Do(this, [callback](bool goOn) {
        ClearEffects();  // PlayerDiedFX is on another layer, and doesn't close with the offer
        callback(goOn);
    });
    OpenScreen(PlayerDied, config, &DeathWarningConfig::EndedCallback, {.PausesGame = false});
}

void InGameTransitionManager::ShowPlayerRespawn(Callback<> respawn, Callback<> callback) {
    const auto config = std::make_shared<PlayerRespawnConfig>();
    config->ShowPlayerCallback = std::move(respawn);
    config->EndedCallback = std::move(callback);
    // Only EndedCallback is named as the end. The respawn callback just travels in the config, for
    // the screen to call.
    Play(PlayerRespawn, config, &PlayerRespawnConfig::EndedCallback);
}

void InGameTransitionManager::ShowPremiumPurchase(double amount, Callback<> callback) {
    const auto config = std::make_shared<PremiumPurchaseConfig>();
    config->Amount = amount;
    config->EndedCallback = std::move(callback);
    Play(PremiumPurchase, config, &PremiumPurchaseConfig::EndedCallback);
}

void InGameTransitionManager::FadeInHyperSpeed(bool fastMode, Callback<> callback) {
    if (auto* background = LevelBackgroundManager::Instance()) background->HyperspeedInAnim(fastMode);
    Hyperspeed* light = Hyperspeed::HyperspaceInstance();
    // The callback follows the light alone; nothing waits for the background's animation.
    light ? light->FadeIn(fastMode, std::move(callback)) : callback();
}

void InGameTransitionManager::FadeOutHyperSpeed(bool fastMode, Callback<> callback) {
    Hyperspeed* light = Hyperspeed::HyperspaceInstance();
    if (!light) return callback();
    light->Wait(fastMode ? 0.3f : 1.0f, Callback<>::Do(light, [light, fastMode, callback] {
                    // The background is looked up after the wait instead of being captured before
                    // it, so one that has gone in the meantime is skipped. Both fades start in the
                    // same call.
                    if (auto* background = LevelBackgroundManager::Instance())
                        background->HyperspeedOutAnim(fastMode);
                    light->FadeOut(fastMode, callback);
                }));
}

// Clears only the effects layer of the screens. The repair offer of ShowPlayerDied is on another
// layer and isn't closed here.
void InGameTransitionManager::KillAllTransitions() {
    ClearEffects();
    if (auto* background = LevelBackgroundManager::Instance()) background->KillTransition();
    if (Hyperspeed* light = Hyperspeed::HyperspaceInstance()) light->KillTransition();
}

}  // namespace velmora
