/*
 * Takes a box from its appearance through its opening to its end, with one animation for each
 * step. Play sets the state and starts the clip; OnUpdate waits until the clip stops and then
 * moves on. WaitForClick and WaitForClose last until OnClick or FadeOut.
 */
#include "screens/rewards/ShipPartRewardBoxUI.h"

#include "core/Phase.h"
#include "core/assets/AssetCache.h"

namespace velmora::ui {

REGISTER_COMPONENT(ShipPartRewardBoxUI, Phase::Interface);

void ShipPartRewardBoxUI::SetShipPart(const ShipPartConfig& part, std::function<void()> action) {
    shipPartConfig = &part;
    transaction = std::move(action);
    Description->SetText(part.Name.LocalizedText());
    // The icon may arrive after the pooled box has been given another part; the comparison then
    // drops the late one.
    AssetCache::Instance().Ensure(part.PartIcon, engine::Callback<>::Do(this, [this, &part] {
                                      if (shipPartConfig == &part)
                                          Image->SetSprite(AssetCache::Instance().GetObject(part.PartIcon));
                                  }));
}

void ShipPartRewardBoxUI::Play(State next, const std::shared_ptr<engine::AnimationClip>& clip) {
    state = next;
    Get<engine::Animation>()->Play(clip);
}

void ShipPartRewardBoxUI::FadeIn() {
    if (state == State::None) Play(State::FadeIn, FadeInAnim);
}

void ShipPartRewardBoxUI::OnClick() {
    if (state != State::WaitForClick) return;
    // The state changes first, so a second tap can't run the action again.
    Play(State::Show, ShowAnim);
    if (transaction) transaction();
}

void ShipPartRewardBoxUI::OnUpdate() {
    if (Get<engine::Animation>()->IsPlaying()) return;
    if (state == State::FadeIn) {
        state = State::WaitForClick;
    } else if (state == State::Show) {
        state = State::WaitForClose;
        Opened();
    } else if (state == State::FadeOut) {
        state = State::None;
        FadedOut();
    }
}

}  // namespace velmora::ui
