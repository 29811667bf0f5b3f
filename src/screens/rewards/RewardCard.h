#pragma once

// A card that shows one reward. It waits until the player takes it; then icons fly to the reward's counter in
// the HUD, and the reward's action updates that counter. Each kind of reward has a class of its own, which
// shows the reward in Fill and sends the icons in SendIcons.

#include "core/HudPositionType.h"
#include "engine/ui/Text.h"
#include "screens/rewards/LoopingFX.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora::ui {

class RewardCard : public LoopingFX {
public:
    using Gain = PremiumRewardConfig::ConfigEntry;

    /// To be called before StartFx.
    void Show(const Gain& gain);
    /// Ignores `fastMode`: a card always starts at its usual speed.
    void StartFx(bool fastMode) override;
    /// Called when the player takes the card.
    void TriggerFadeOut() override;
    /// A card that is still fading in is then taken as soon as it has appeared.
    void SetFastForwardMode() override;

    void Reset() override;

protected:
    virtual void Fill(const Gain& gain) = 0;
    virtual void SendIcons() {}
    void OnFadedIn() override;
    void OnFadedOut() override;

    float Speed() const { return fastForwardMode ? kFast : 1; }
    /// Does nothing in scenes without a HUD.
    void Fly(const std::shared_ptr<engine::Template>& icon, int count, HudPositionType target,
             std::shared_ptr<engine::Sprite> picture = nullptr) const;
    /// "1.23K"
    static std::string NumberText(double amount);

    bool fastForwardMode = false;

private:
    PremiumRewardConfig::Action transaction;
};

}  // namespace velmora::ui
