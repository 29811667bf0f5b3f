/*
 * Drives the wheel as a small state machine: Play starts a clip and sets the state, and OnUpdate
 * moves on once that clip has ended. A turn goes from Spinning to Stopped and raises SpinEnded;
 * Reset then leads through ScaleDown and ScaleUp back to Stopped.
 */
#include "screens/gifts/WheelUI.h"

#include <cmath>

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "rules/ItemManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(WheelFieldUI);
REGISTER_COMPONENT(WheelUI, Phase::Interface);

void WheelFieldUI::Show(const GenericRewardEntry& reward) {
    const ItemManager& items = ItemManager::Instance();
    const bool isCurrency = reward.Type == GenericRewardType::Currency;
    Icon->SetSprite(isCurrency ? items.PictureOf(reward.Currency) : items.PictureOf(reward.ItemType));
    // A single item needs no number, so the amount is hidden when it is 1.
    Amount->Owner().SetActive(reward.Amount != 1);
    Amount->SetText(util::GameUtil::DoubleToFormatedString(reward.Amount));
}

void WheelUI::OnActivate() {
    // The player may have left while the wheel turned or shrank.
    animationComp->Stop();
    state = WheelUIState::Stopped;
    WheelObject->SetLocalScale(engine::vec3(1));
    WheelObject->SetLocalRotation(engine::quat(1, 0, 0, 0));
    // Stops at the shorter list, so surplus fields or entries are ignored.
    for (size_t i = 0; i < WheelFields.size() && i < Entries->Entries.size(); ++i)
        WheelFields[i]->Show(Entries->Entries[i].Reward);
}

void WheelUI::Play(const std::shared_ptr<engine::AnimationClip>& clip, WheelUIState next) {
    animationComp->Play(clip);
    state = next;
}

void WheelUI::SpinWheel(const WheelOfFortuneEntry& drawn) {
    Play(drawn.AnimationClip, WheelUIState::Spinning);
}
void WheelUI::Reset() { Play(ScaleDown, WheelUIState::ScaleDown); }

void WheelUI::OnUpdate() {
    if (state == WheelUIState::Spinning) Tick();
    if (state == WheelUIState::Stopped || animationComp->IsPlaying()) return;
    switch (state) {
        case WheelUIState::ScaleDown:
            // Turned back between the two clips, while the wheel is shrunk, so that the jump
            // doesn't show.
            WheelObject->SetLocalRotation(engine::quat(1, 0, 0, 0));
            return Play(ScaleUp, WheelUIState::ScaleUp);
        case WheelUIState::Spinning:
            // Set before the event, so that a handler may call Reset without its ScaleDown being
            // overwritten.
            state = WheelUIState::Stopped;
            return SpinEnded();
        default:
            state = WheelUIState::Stopped;
    }
}

void WheelUI::Tick() {
    const engine::vec3 top = WheelObject->LocalRotation() * engine::vec3(0, 1, 0);
    const float turned = std::atan2(top.x, top.y) / (2 * std::numbers::pi_v<float>);
    // With 8 fields, a quarter turn to the right gives 0.25 * 8 = field 2. Rounding changes the
    // number halfway between two fields.
    const auto field = static_cast<int>(std::lround(turned * static_cast<float>(WheelFields.size())));
    if (std::exchange(fieldAtPointer, field) != field && Ticking) Ticking->PlayOneShot(Ticking->Clip);
}

}  // namespace velmora::ui
