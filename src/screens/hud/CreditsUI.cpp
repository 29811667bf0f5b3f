/*
 * Follows one currency in the wallet. The wallet's events set a new target for the rolling number,
 * and OnUpdate moves the number towards it. Payments are found separately, by comparing the
 * balance with the one seen last, which is kept in owned; both OnDecreased and OnUpdate do so, and
 * whichever comes first plays the sound.
 */
#include "screens/hud/CreditsUI.h"

#include <utility>

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "core/time/TimeManager.h"
#include "engine/World.h"
#include "engine/audio/AudioSource.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(CreditsUI, Phase::Interface);

void CreditsUI::OnActivate() {
    shown.Set(WalletManager::Instance().GetCurrency(Currency));
    Show(shown.Value());
    // Without this, currency spent while the object was inactive would sound like a payment on its
    // return.
    owned = shown.Value();

    WalletManager& wallet = WalletManager::Instance();
    Listen<&CreditsUI::OnIncreased>(wallet.IncreasedEvent(Currency));
    Listen<&CreditsUI::OnDecreased>(wallet.DecreasedEvent(Currency));
    if (Button) Listen<&CreditsUI::OnClicked>(Button->Clicked);
}

void CreditsUI::Show(double amount) { CreditsLabel->SetText(util::GameUtil::DoubleToFormatedString(amount)); }

void CreditsUI::OnIncreased() {
    shown.To(WalletManager::Instance().GetCurrency(Currency), 1);
    TriggerIconAnimation();
}

void CreditsUI::OnDecreased() {
    shown.To(WalletManager::Instance().GetCurrency(Currency), 0.1);
    PlayPaymentSound();
}

void CreditsUI::PlayPaymentSound() {
    // Storing the new balance at once keeps a payment from sounding twice: from 500 to 400, the
    // first call finds a fall, and the next compares 400 with 400.
    const double before = std::exchange(owned, WalletManager::Instance().GetCurrency(Currency));
    auto* sound = Get<engine::AudioSource>();
    if (owned < before && sound) sound->Play();
}

void CreditsUI::OnUpdate() {
    if (TimeManager::CutsceneActive())
        owned = WalletManager::Instance().GetCurrency(Currency);  // a dimension jump's loss is no payment
    else
        PlayPaymentSound();  // when rewards are bought, OnDecreased is called late, once for each card
    shown.Move(engine::World::Current().FrameTime(), [this](double now) { Show(now); });
}

void CreditsUI::TriggerIconAnimation() {
    auto* animation = Get<engine::Animation>();
    if (animation && !animation->IsPlaying()) animation->Play();
}

void CreditsUI::OnClicked() {
    if (TutorialManager::Instance().ExistsTutorialKey("ENABLED_CRYSTAL_UI"))
        ShopOpener::Open(ShopType, "HUD_" + std::string(engine::EnumName(Currency)));
}

}  // namespace velmora::ui
