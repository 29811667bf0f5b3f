#pragma once

// All minerals of a chest at a glance, by tier. When the player takes them, they fly to their counters in the
// HUD.

#include <array>

#include "engine/animation/Animation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "screens/rewards/ChestRewardScreen.h"

namespace velmora::ui {

class ChestRewardSumaryConfig : public ScreenConfig {
public:
    MineralCounts Rewards;
    engine::Callback<> ClosedCallback;
};

class ChestRewardMineralUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Type, Image, NameLabel, CountLabel)); }
    /// Returns how many pieces of this mineral there are.
    int Show(const MineralCounts& rewards);
    void SendIcons() const;

private:
    ConsumableItemType Type = ConsumableItemType::None;
    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Text> NameLabel, CountLabel;
    int count = 0;
};

/// Dust, shards or cores. Hidden when the chest had none.
class ChestRewardSumaryTierUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Radogen", minerals[0]), f.Required("Gradon", minerals[1]),
            f.Required("Berium", minerals[2]);
    }
    void Show(const MineralCounts& rewards);
    void SendIcons() const {
        for (const auto& mineral : minerals) mineral->SendIcons();
    }

private:
    std::array<engine::Ref<ChestRewardMineralUI>, 3> minerals;
};

class ChestRewardSumaryScreen : public ScreenOf<ChestRewardSumaryConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Animation, AnimationClip, TakeButton));
        f.Required("Tier1", tiers[0]), f.Required("Tier2", tiers[1]), f.Required("Tier3", tiers[2]);
    }
    void Show(bool firstTime) override;

    void OnCreate() override { WhenTapped<&ChestRewardSumaryScreen::Take>(TakeButton, this); }
    void OnUpdate() override;

private:
    void OnBackKey() override { Take(); }
    void Take();

    engine::Ref<engine::Animation> Animation;
    std::shared_ptr<engine::AnimationClip> AnimationClip;  // plays when the player takes them
    engine::Ref<TutorialAwareButton> TakeButton;
    std::array<engine::Ref<ChestRewardSumaryTierUI>, 3> tiers;
    bool closeTimer = false;  // taken: the screen closes when the clip ends
};

}  // namespace velmora::ui
