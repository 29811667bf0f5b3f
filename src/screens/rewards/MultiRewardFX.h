/*
 * Pairs a list of rewards with a row of places by index: reward 0 goes to place 0, and so on. The
 * config owns the pictures, amounts and actions, and the dialog reads them again when a place
 * fades out, so they must stay unchanged while it is open. The owner learns of the end through the
 * callback in the config.
 */
#pragma once

// Shows up to three rewards side by side. After a tap they fly to their counters, one after the other.

#include <vector>

#include "core/HudPositionType.h"
#include "core/Reward.h"
#include "engine/animation/Animation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace velmora::ui {

class MultiRewardConfig : public ScreenConfig {
public:
    struct RewardConfig {
        std::shared_ptr<engine::Sprite> sprite;
        double amount = 0;
        std::shared_ptr<engine::Template> HudIcon;
        HudPositionType IconTarget{};
        bool overrideHudIcon = false;       // the icons look like the reward
        // May be empty. It runs even when there is no HUD to receive the icons.
        std::function<void()> transaction;  // runs when the icons fly off
    };

    engine::Callback<> ClosedCallback;

    void AddReward(std::shared_ptr<engine::Sprite> image, double amount,
                   std::shared_ptr<engine::Template> icon, HudPositionType target, bool overrideHudIcon,
                   std::function<void()> action) {
        rewards.push_back(
            {std::move(image), amount, std::move(icon), target, overrideHudIcon, std::move(action)});
    }
    void Add(const Reward& reward);
    void Clear() { rewards.clear(); }
    // Null past the last reward marks an unused place: with two rewards, index 2 gives null. The
    // pointer leads into the vector, so adding or clearing rewards can make it invalid.
    const RewardConfig* Get(size_t index) const { return index < rewards.size() ? &rewards[index] : nullptr; }

private:
    std::vector<RewardConfig> rewards;
};

class MultiRewardFX : public ScreenOf<MultiRewardConfig, Dialog> {
public:
    /// A place for one reward.
    struct RewardUIDefinition {
        engine::Ref<engine::Text> Count;
        engine::Ref<engine::Image> Image, Highlight;
        void Fields(auto& f) { f.Required(FIELDS(Count, Image, Highlight)); }
    };

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ItemPlaceHolder, AnimationComp, FadeInClip, LoopClip, FadeOutClips, ClickCatcher));
    }
    void Init(const ScreenConfigPtr& given) override;

    void OnCreate() override { WhenTapped<&MultiRewardFX::OnTap>(ClickCatcher, this); }
    void OnUpdate() override;

private:
    // A clip that stops ends FadeIn and moves FadeOut on; a tap ends Loop. None and Loop do
    // nothing when a clip stops, so the dialog closes once.
    enum class State { None, FadeIn, Loop, FadeOut };

    // The back key obeys the same state check as a tap.
    void OnBackKey() override { OnTap(); }
    void OnTap();
    void FadeOutSlot();
    void SendReward(const RewardUIDefinition& slot, const MultiRewardConfig::RewardConfig& reward);

    std::vector<RewardUIDefinition> ItemPlaceHolder;
    engine::Ref<engine::Animation> AnimationComp;
    std::shared_ptr<engine::AnimationClip> FadeInClip, LoopClip;
    std::vector<std::shared_ptr<engine::AnimationClip>> FadeOutClips;  // one for each place
    engine::Ref<engine::Button> ClickCatcher;
    State state = State::None;
    // Index of both the place and its clip, restarted at 0 by the tap.
    size_t fadeOutIdx = 0;
};

}  // namespace velmora::ui
