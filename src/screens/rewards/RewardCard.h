#pragma once

// One gain on a card. The card waits until the player takes it; then icons fly from it to the instrument that
// counts the gain, and that instrument learns of it. Each kind of gain has a card of its own: it says in Fill
// what it shows, and in SendIcons what flies where.

#include "core/HudPositionType.h"
#include "engine/ui/Text.h"
#include "screens/rewards/LoopingFX.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora::ui {

class RewardCard : public LoopingFX {
public:
    using Gain = PremiumRewardConfig::ConfigEntry;

    /// Before it starts.
    void Show(const Gain& gain);
    /// A card begins at its usual speed, whatever the mode.
    void StartFx(bool fastMode) override;
    /// The player takes it.
    void TriggerFadeOut() override;
    /// A card that is hurried while it comes is taken as soon as it is there.
    void SetFastForwardMode() override;

    void Reset() override;

protected:
    virtual void Fill(const Gain& gain) = 0;
    virtual void SendIcons() {}
    void OnFadedIn() override;
    void OnFadedOut() override;

    float Speed() const { return fastForwardMode ? kFast : 1; }
    /// Nothing flies in scenes without instruments.
    void Fly(const std::shared_ptr<engine::Template>& icon, int count, HudPositionType target,
             std::shared_ptr<engine::Sprite> picture = nullptr) const;
    /// "1.23K"
    static std::string NumberText(double amount);

    bool fastForwardMode = false;

private:
    PremiumRewardConfig::Action transaction;
};

}  // namespace velmora::ui
