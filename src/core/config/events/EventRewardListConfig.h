#pragma once

// The rewards of an event, step by step. Each step costs event tokens, or points won from its bosses.

#include "core/HasUUID.h"
#include "core/config/shop/RewardContents.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"

namespace velmora {

namespace transaction::db {
class ShipData;
}

struct EventRewardEntry : RewardContents {
    EventRewardType Type{};

    void Fields(auto& f) {
        f.Required(FIELDS(Type));
        RewardContents::Fields(f);
    }
    /// None for a whole ship part, which no transaction can give.
    std::optional<Reward> Given() const;
    /// Fragments of a part that the player has completed become ship tokens. Implemented in src/rules.
    EventRewardEntry GetExchangedEntry(const transaction::db::ShipData& shipData) const;
};

/// Rewards that a screen shows one by one.
struct EventRewardEntryList {
    std::vector<EventRewardEntry> rewards;

    void Fields(auto& f) { f(FIELDS(rewards)); }
    size_t Count() const { return rewards.size(); }
    const EventRewardEntry& operator[](size_t index) const { return rewards.at(index); }
};

struct EventReward {
    int32_t NeededTokens = 0;
    LocalizableTextProperty Description;
    std::vector<EventRewardEntry> Rewards;

    void Fields(auto& f) {
        f.Required(FIELDS(NeededTokens));
        f(FIELDS(Description));
        f.Required(FIELDS(Rewards));
    }
    /// All rewards, after GetExchangedEntry. Implemented in src/rules.
    std::vector<EventRewardEntry> GetRewards(const transaction::db::ShipData& shipData) const;
};

class EventRewardListConfig : public engine::Record, public HasUUID {
public:
    void Fields(engine::FieldList& f) {
        f.Own(FIELDS(Id));
        f.Required(FIELDS(RewardList));
    }
    void Check(std::vector<std::string>& complaints) const override;
    const std::string& GetUUID() const override { return Id; }
    /// The first or last step for an index outside of the list; none when it is empty.
    const EventReward* GetNearest(int32_t idx) const;

    // These two turn the rewards of another event into those of the Singularity event.
    /// All items become Singularity keys.
    void SetSingularityKey();
    /// Cockpits, jets and wings become those of the Singularity event.
    void SetSingularityParts();

    std::string Id;  // under which the taken steps are counted
    std::vector<EventReward> RewardList;
};

}  // namespace velmora
