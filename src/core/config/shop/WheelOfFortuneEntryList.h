#pragma once

// What the wheel of fortune can give, and how likely each of it is.

#include <memory>
#include <vector>

#include "core/config/shop/RewardContents.h"

namespace engine {
class AnimationClip;
}

namespace velmora {

/// Something to win: money, items, or a whole ship part.
struct GenericRewardEntry : RewardContents {
    GenericRewardType Type{};

    void Fields(auto& f) {
        f.Required(FIELDS(Type));
        RewardContents::Fields(f);
    }
    /// None for a whole ship part, which no transaction can give.
    std::optional<Reward> Given() const;
};

struct WheelOfFortuneEntry {
    float Chance = 0;                                      // weight
    std::shared_ptr<engine::AnimationClip> AnimationClip;  // turns the wheel to this entry
    GenericRewardEntry Reward;

    void Fields(engine::FieldList& f);
};

struct WheelOfFortuneEntryList {
    std::vector<WheelOfFortuneEntry> Entries;  // never empty

    void Fields(auto& f) { f(FIELDS(Entries)); }
    /// The entry for a random number from 0 up to, but not including, 1.
    const WheelOfFortuneEntry& Draw(float rnd) const;
};

/// The record with the entries of the game's only wheel.
class WheelOfFortuneConfig : public engine::Record, public WheelOfFortuneEntryList {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Entries)); }
    void Check(std::vector<std::string>& complaints) const override;
};

}  // namespace velmora
