#include "screens/rewards/IdleRewardScreen.h"

#include "core/BackKey.h"
#include "core/Phase.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "core/scene/ScreenFader.h"
#include "core/texts/GameUtil.h"
#include "engine/Log.h"
#include "rules/GameContext.h"
#include "rules/WalletManager.h"
#include "ui/PremiumRewardConfig.h"

using engine::Callback;
using velmora::util::InterSceneContext;
using velmora::util::SplineEasing;
namespace GameUtil = velmora::util::GameUtil;
namespace SceneKeys = velmora::util::SceneKeys;

namespace velmora::ui {

REGISTER_COMPONENT(IdleRewardAdUI, Phase::Interface);
REGISTER_COMPONENT(IdleRewardScreen, Phase::Interface);

namespace {

/// What beaten bosses have dropped is shown in the sector that comes next.
void LeaveDrops(const Rewards& drops) {
    if (drops.empty()) return;
    InterSceneContext& scenes = InterSceneContext::Instance();
    using Cards = std::shared_ptr<PremiumRewardConfig>;
    if (const auto waiting = scenes.Get<Cards>(SceneKeys::IdleRewardFxConfig))
        return waiting->Add(drops);  // to the drops of an earlier report
    scenes.Set(SceneKeys::IdleRewardFxConfig,
               std::make_shared<PremiumRewardConfig>(drops, PremiumRewardConfig::IntroType::IdleLoot));
}

}  // namespace

void IdleRewardAdUI::OnActivate() {
    ThankYouText->SetActive(false);
    AdButton::OnActivate();
}

void IdleRewardScreen::Fields(engine::FieldList& f) {
    f.Required(FIELDS(StartClip, EndClip, CreditsLabel, SectorsLabel, TakeButton));
    f(FIELDS(adUI, BossLabel, OfflineTimeLabel, MaxTimeLabel, TimeProgressBar));
}

void IdleRewardScreen::OnCreate() {
    // A time warp that was chosen but never begun must not take the place of a night's earnings.
    const auto chosen = InterSceneContext::Instance().Get<ConsumableItemType>(SceneKeys::UseTimewarp);
    const bool isTimeWarp = Lifecycle::Instance().State() == LifecycleState::TimeWarp &&
                            WalletManager::Instance().GetItemCount(chosen) > 0;
    earnings.emplace(isTimeWarp ? chosen : ConsumableItemType::None);
    TakeButton->Clicked.Add<&IdleRewardScreen::Take>(this);
    BackKey::RegisterCallback(Callback<>::Of<&IdleRewardScreen::Take>(this));
}

void IdleRewardScreen::OnStart() {
    SectorsLabel->SetText(GameUtil::DoubleToFormatedString(earnings->TravelledSectors()));
    if (BossLabel)
        BossLabel->SetText(
            GameUtil::DoubleToFormatedString(static_cast<double>(earnings->BossWins().size())));
    if (MaxTimeLabel)
        MaxTimeLabel->SetText(GameUtil::DoubleToFormatedTimeString(OfflineEarnings::MostPaidSeconds()));
    ShowProgress(0);
    if (adUI) {
        Listen<&IdleRewardScreen::OnAdClosed>(adUI->AdClosed);
        adUI->Owner().SetActive(earnings->Credits() > 0);  // three times nothing is no offer
    }
    Get<engine::Animation>()->Play(StartClip);
    ScreenFader::ToTransparent(0.5f);
}

void IdleRewardScreen::OnDestroy() {
    BackKey::UnregisterCallback(Callback<>::Of<&IdleRewardScreen::Take>(this));
}

// ---- what the player sees ----

void IdleRewardScreen::ShowProgress(double part) {
    ShowCredits(earnings->Credits() * part);
    if (OfflineTimeLabel)
        OfflineTimeLabel->SetText(GameUtil::DoubleToFormatedTimeString(earnings->SecondsAway() * part));
    if (TimeProgressBar) TimeProgressBar->Reset(earnings->PaidPart() * static_cast<float>(part));
}

void IdleRewardScreen::ShowCredits(double credits) {
    CreditsLabel->SetText(GameUtil::DoubleToFormatedString(credits));
}

void IdleRewardScreen::OnUpdate() {
    const float frameTime = engine::World::Current().FrameTime();
    progress.Move(frameTime, [this](double part) { ShowProgress(part); });
    creditsWithAd.Move(frameTime, [this](double credits) { ShowCredits(credits); });
    if (Get<engine::Animation>()->IsPlaying()) return;
    if (state == State::FadeIn) CountUp();
    if (state == State::FadeOut) Leave();
}

void IdleRewardScreen::CountUp() {
    state = State::WaitForUser;
    progress.To(1, 1, SplineEasing::QuadOut);
}

void IdleRewardScreen::OnAdClosed(bool earned) {
    if (!earned || taken) return;
    adWatched = true;
    creditsWithAd.Set(earnings->Credits());
    creditsWithAd.To(OfflineEarnings::kAdFactor * earnings->Credits(), 1, SplineEasing::QuadOut);
}

// ---- what the player gets ----

bool IdleRewardScreen::Book() const {
    const auto drops = earnings->Book(adWatched);
    drops ? LeaveDrops(*drops) : engine::LogError("The earnings of the time away can't be booked.");
    return drops.has_value();
}

void IdleRewardScreen::Take() {
    // The player was away again, and the next report opens soon. It pays for this time, too.
    if (Lifecycle::Instance().State() == LifecycleState::Resume) return;
    if (taken) return;
    // If the booking fails, such as on a full disk, the screen stays open: otherwise the earnings would be
    // lost. The player can tap again, or gets them after the next start.
    if (!Book() && earnings->Credits() > 0) return;
    taken = true;
    if (adUI) adUI->EndOffer();
    GameContext::Instance().ClearPendingIdleReward();
    InterSceneContext::Instance().Clear(SceneKeys::UseTimewarp);
    Get<engine::Animation>()->Play(EndClip);
    state = State::FadeOut;
}

void IdleRewardScreen::Leave() {
    state = State::Ended;
    // The callback is bound to this object, so it isn't called after a change of scene: the player may be on
    // the way to the next report.
    ScreenFader::ToBlack(
        0.5f, Callback<>::Do(this, [] { Lifecycle::Instance().switchState(LifecycleState::Level); }));
}

}  // namespace velmora::ui
