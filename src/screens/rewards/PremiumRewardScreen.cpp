/*
 * Runs a sequence driven by the state reports of its effects. The background's Loop report brings
 * the first card, and a card's Ended report brings the next. Finished cards wait in a list until
 * they may return to their pool. Once no card is left there, the remaining transactions run and
 * the background fades out; its own Ended report fires the callback. The pair idx and subIdx
 * points at the next entry and must be reset before the screen is used again.
 */
#include "screens/rewards/PremiumRewardScreen.h"

#include <utility>

#include "core/Phase.h"
#include "core/events/EventBus.h"
#include "core/events/GameEvents.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/World.h"
#include "level/LevelContext.h"
#include "rules/TutorialManager.h"
#include "screens/rewards/RewardCard.h"
#include "ui/PooledList.h"

namespace velmora::ui {

REGISTER_COMPONENT(PremiumRewardScreen, Phase::Interface);

namespace {

// Indexed by the value of IntroType, so the names must keep the order of that enum.
constexpr const char* kIntroFields[] = {"PurchaseSucceeded", "DailyRaffle",   "BossDefeated",
                                        "IdleLoot",          "DimensionJump", "GenericReward"};
constexpr const char* kCardFields[] = {"Crystals",
                                       "DarkMatter",
                                       "TimeWarp",
                                       "HyperDrive",
                                       "BountyRush",
                                       "RepairKit",
                                       "Creditsx2Items",
                                       "MGDamagex2Items",
                                       "Ability",
                                       "ShipPart",
                                       "AdvancedToken",
                                       "EliteToken",
                                       "Scrap",
                                       "PermanentCredits2x",
                                       "PermanentDamage2x",
                                       "PermanentChristmasEP2x",
                                       "Credits",
                                       "EventToken",
                                       "EventEnergy",
                                       "DailyEnergy",
                                       "EP",
                                       "EPCircle",
                                       "Speedup"};

}  // namespace

void PremiumRewardScreen::Fields(engine::FieldList& f) {
    // Catches a kind that was added without a name, but not two names in the wrong order: these
    // would load the wrong card for a kind.
    static_assert(std::size(kCardFields) == kKinds);
    f.Required(FIELDS(ClickCatcher, Content));
    for (size_t i = 0; i < Intros.size(); ++i) f.Required(kIntroFields[i], Intros[i]);
    for (size_t i = 0; i < kKinds; ++i) f.Required(kCardFields[i], Cards[i]);
}

void PremiumRewardScreen::Reset() {
    Dialog::Reset();
    idx = AnimOrder::Crystals;
    subIdx = 0;
}

/// Also called in the middle of a sequence, when the layer of the screen is cleared.
void PremiumRewardScreen::onObjectReleased(engine::Object& released) {
    Dialog::onObjectReleased(released);
    // Exchanging leaves both members empty, so no effect is released twice. References that were
    // empty already are skipped by the list.
    waitForDestroyList.Add(std::exchange(currentFx, {}));
    waitForDestroyList.Add(std::exchange(purchaseSucceededFx, {}));
    waitForDestroyList.ReleaseAll();
}

// ---- the background ----

void PremiumRewardScreen::Show(bool) {
    const auto intro = static_cast<size_t>(config->Intro);
    // An intro value outside the array falls back to the first background.
    purchaseSucceededFx = PlaceFromPool<LoopingFX>(Intros[intro < Intros.size() ? intro : 0], *Content);
    Listen<&PremiumRewardScreen::purchaseSucceededFxStateChanged>(purchaseSucceededFx->StateChanged);
    purchaseSucceededFx->StartFx(config->fastMode);
}

void PremiumRewardScreen::purchaseSucceededFxStateChanged(LoopingFX& fx) {
    if (fx.State() == LoopingFXState::Loop) return triggerNextReward();
    if (fx.State() != LoopingFXState::Ended) return;
    PooledObjectManager::Instance().ReleaseObject(fx.Owner());
    // Cleared before the callback runs, so that a later release of the screen doesn't return the
    // background to its pool again.
    purchaseSucceededFx = nullptr;
    CallOnce(config->EndedCallback);
}

// ---- the cards ----

void PremiumRewardScreen::SkipEmptyKinds() {
    // If the first two kinds have no entries and the third has two, idx moves on by two and subIdx
    // is 0. After both cards subIdx is 2, which equals the count, and the search goes on. Done
    // must be tested first, as it is no kind with entries.
    while (idx != AnimOrder::Done && subIdx >= config->GetEntryCount(idx)) {
        idx = static_cast<AnimOrder>(static_cast<int>(idx) + 1);
        subIdx = 0;
    }
}

void PremiumRewardScreen::triggerNextReward() {
    SkipEmptyKinds();
    // Listeners also hear of Done, which tells them that no more cards come.
    EventBus::Instance().Send(eventbus::RewardStateEvent{idx});
    if (idx == AnimOrder::Done) return checkScreenFadeOut();
    auto* card = PlaceFromPool<RewardCard>(Cards[static_cast<size_t>(idx)], *Content);
    // The index moves on here, so the next call finds the following entry.
    card->Show(*config->GetEntry(idx, subIdx++));
    currentFx = card;
    elapsedTime = 0;
    // Has to come before StartFx, so that no report is missed. The release to the pool clears the
    // listeners, so a reused card needs a new one.
    Listen<&PremiumRewardScreen::onFxStateChanged>(card->StateChanged);
    card->StartFx(config->fastMode);
}

void PremiumRewardScreen::onFxStateChanged(LoopingFX& fx) {
    if (fx.State() != LoopingFXState::Ended) return;
    // The card is still inside its own report and has yet to report Destroy, so it can't be
    // released here. The next card may start while this one waits.
    waitForDestroyList.Add(std::exchange(currentFx, {}));
    triggerNextReward();
}

void PremiumRewardScreen::onClickCatcher() {
    if (!currentFx || !TutorialManager::Instance().IsButtonAllowed("CLICK_CATCHER")) return;
    // A waiting card is taken; one that is still fading is sped up instead.
    if (currentFx->State() == LoopingFXState::Loop)
        currentFx->TriggerFadeOut();
    else
        currentFx->SetFastForwardMode();
}

void PremiumRewardScreen::OnUpdate() {
    CloseAfterBoss();
    // True just in a frame that removed something, so the end of the sequence isn't started again
    // in later frames.
    if (waitForDestroyList.ReleaseEnded()) checkScreenFadeOut();
}

void PremiumRewardScreen::CloseAfterBoss() {
    if (config->Intro != PremiumRewardConfig::IntroType::BossDefeated) return;
    if (!currentFx || currentFx->State() != LoopingFXState::Loop) return;
    // Time counts in the loop alone, not during the fades. The card then closes after more than 5
    // seconds, or 0.5 in fast mode, through the same path as a tap, so the tutorial can hold it
    // back too.
    elapsedTime += engine::World::Current().FrameTime();
    const LevelContext* level = LevelContext::Instance();
    const bool mayClose = !level || level->AutoCloseRewards();
    if (mayClose && elapsedTime > (config->fastMode ? 0.5f : 5)) onClickCatcher();
}

void PremiumRewardScreen::checkScreenFadeOut() {
    // After the last card the first call stops here, because that card is still in the list; the
    // call from OnUpdate gets through once it is released. Without any cards the first call gets
    // through at once.
    if (currentFx || idx != AnimOrder::Done || !waitForDestroyList.Empty()) return;
    for (const auto& action : config->GetOtherTransactions()) action();
    purchaseSucceededFx->TriggerFadeOut();
}

}  // namespace velmora::ui
