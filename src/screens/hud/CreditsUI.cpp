#include "screens/hud/CreditsUI.h"

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "core/texts/LanguageManager.h"
#include "engine/World.h"
#include "engine/audio/AudioSource.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(CreditsUI, Phase::Interface);

void CreditsUI::OnActivate() {
    shown.Set(WalletManager::Instance().GetCurrency(Currency));
    Show(shown.Value());

    WalletManager& wallet = WalletManager::Instance();
    Listen<&CreditsUI::OnIncreased>(wallet.IncreasedEvent(Currency));
    Listen<&CreditsUI::OnDecreased>(wallet.DecreasedEvent(Currency));
    Listen<&CreditsUI::OnLanguageChanged>(LanguageManager::LanguageChanged);
    if (Button) Listen<&CreditsUI::OnClicked>(Button->Clicked);
}

void CreditsUI::Show(double amount) { CreditsLabel->SetText(util::GameUtil::DoubleToFormatedString(amount)); }

void CreditsUI::OnIncreased() {
    shown.To(WalletManager::Instance().GetCurrency(Currency), 1);
    TriggerIconAnimation();
}

void CreditsUI::OnDecreased() {
    shown.To(WalletManager::Instance().GetCurrency(Currency), 0.1);
    if (auto* sound = Get<engine::AudioSource>()) sound->Play();
}

void CreditsUI::OnUpdate() {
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
