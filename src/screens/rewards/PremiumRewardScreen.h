#pragma once

// Shows the player what they won: first where it comes from, then one card after the other. The cards are in
// the order of AnimOrder, not in that in which they were added. Each card waits for a tap or the back key.
// Only after a boss does it close by itself, so that the ship flies on without the player.

#include <array>

#include "screens/rewards/FadingFX.h"
#include "ui/Dialog.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora::ui {

class PremiumRewardScreen : public ScreenOf<PremiumRewardConfig, Dialog> {
public:
    using AnimOrder = PremiumRewardConfig::AnimOrder;

    void Fields(engine::FieldList& f);
    void Show(bool firstTime) override;

    void OnCreate() override { WhenTapped<&PremiumRewardScreen::onClickCatcher>(ClickCatcher, this); }
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;
    void OnUpdate() override;

private:
    static constexpr size_t kKinds = static_cast<size_t>(AnimOrder::Done);

    void OnBackKey() override { onClickCatcher(); }
    void onClickCatcher();

    void purchaseSucceededFxStateChanged(LoopingFX& fx);
    void triggerNextReward();
    void SkipEmptyKinds();
    void onFxStateChanged(LoopingFX& fx);
    void CloseAfterBoss();
    void checkScreenFadeOut();

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<engine::Object> Content;
    std::array<std::shared_ptr<engine::Template>, 6> Intros;  // by IntroType
    std::array<std::shared_ptr<engine::Template>, kKinds> Cards;

    engine::Ref<LoopingFX> purchaseSucceededFx, currentFx;
    FadingFX waitForDestroyList;
    AnimOrder idx{};        // the kind of the next card
    int subIdx = 0;         // and which of its entries
    float elapsedTime = 0;  // seconds that the card has waited for the player
};

}  // namespace velmora::ui
