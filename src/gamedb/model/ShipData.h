#pragma once

// The player's ship: how far it is upgraded, the parts that were found, what is fitted where, which boosts it
// has, what was researched, and what the player has already looked at in the hangar.

#include <optional>
#include <string>

#include "core/BoostTypes.h"
#include "core/ShipTypes.h"
#include "gamedb/DatabasePart.h"
#include "gamedb/RecordFields.h"
#include "gamedb/model/IdList.h"

namespace velmora::transaction::db {

/// The researched level of each entry of the tech tree.
class ShipDataTechtree {
public:
    int GetLevel(const std::string& id) const { return lookup.Get(id); }
    void AddLevel(const std::string& id, int amount) { lookup[id] += amount; }

    void Fields(BinaryFields& f);
    void Fields(JsonFields& f);

private:
    OrderedMap<std::string, int32_t> lookup;
};

class ShipData : public DatabasePart {
public:
    class Upgrades {
    public:
        int GetLevel(ShipPropertyType type) const { return levels.Get(type); }
        void SetLevel(ShipPropertyType type, int level) { levels[type] = level; }
        void IncLevel(ShipPropertyType type, int amount) { levels[type] += amount; }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<ShipPropertyType, int32_t> levels;
    };

    /// Collected fragments of each ship part.
    class Fragments {
    public:
        int GetCount(const std::string& id) const { return fragments.Get(id); }
        int Count() const { return SumOf(fragments); }
        void Add(const std::string& id, int amount) { fragments[id] += amount; }
        void Set(const std::string& id, int amount) { fragments[id] = amount; }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<std::string, int32_t> fragments;
    };

    /// The part and the colour in each place of the ship.
    class Config {
    public:
        /// Set by the code that loads the colours' configuration.
        static inline std::optional<ShipColorStyle> (*FindDefaultStyle)() = nullptr;

        void AssignPart(ShipPartType type, const std::string& id) { assignedParts[type] = id; }
        void AssignStyle(ShipPartType type, ShipColorStyle style) { assignedStyles[type] = style; }
        /// The part's id, or null. The pointer is valid only until another part is assigned.
        const std::string* GetAssignedPart(ShipPartType type) const { return assignedParts.Find(type); }
        ShipColorStyle GetAssignedStyle(ShipPartType type) const;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<ShipPartType, std::string> assignedParts;
        OrderedMap<ShipPartType, ShipColorStyle> assignedStyles;
    };

    /// The ability in each slot.
    class Techs {
    public:
        /// An empty id clears the slot.
        void AssignTech(int slot, const std::string& id);
        /// The ability's id, or null. The pointer is valid only until another ability is assigned.
        const std::string* GetAssignedTech(int slot) const;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<int32_t, std::string> assignedTechs;
    };

    /// What the player has seen, so that only the rest is marked as new.
    class Markers {
    public:
        void MarkShipPartSeen(const std::string& id, int tier);
        bool HasSeenShipPart(const std::string& id, int tier) const;
        void MarkTechSeen(const std::string& id) { markedTechs.Add(id); }
        bool HasSeenTech(const std::string& id) const { return markedTechs.Has(id); }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<std::string, int32_t> markedShipParts;  // the highest tier seen
        IdList markedTechs;
    };

    class Boosts {
    public:
        int32_t BountyRushCount = 0;  // boss fights left with it

        const OrderedMap<BoostType, int32_t>& PermanentBoosts() const { return permanentBoosts; }
        void AddPermanentBoost(BoostType type, int amount) { permanentBoosts[type] += amount; }
        void SetPermanentBoost(BoostType type, int amount) { permanentBoosts[type] = amount; }
        int GetPermanentBoost(BoostType type) const { return permanentBoosts.Get(type); }
        int PermanentBoostCount() const { return SumOf(permanentBoosts); }

        /// Seconds left.
        double GetTemporaryBoostTime(TemporaryBoostType type) const { return temporaryBoosts.Get(type); }
        void AddTemporaryBoost(TemporaryBoostType type, double seconds) { temporaryBoosts[type] += seconds; }
        /// Subtracts that many seconds from all temporary boosts, and removes those that have run out.
        void ReduceTemporaryBoostTime(double time);
        void DiscardTemporaryBoost(TemporaryBoostType type) { temporaryBoosts.Remove(type); }

        const OrderedMap<PermanentPremiumBoostType, bool>& PremiumBoosts() const { return premiumBoosts; }
        void SetPremiumBoost(PermanentPremiumBoostType type) { premiumBoosts[type] = true; }
        bool HasPremiumBoost(PermanentPremiumBoostType type) const { return premiumBoosts.Get(type); }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<BoostType, int32_t> permanentBoosts;
        OrderedMap<TemporaryBoostType, double> temporaryBoosts;
        OrderedMap<PermanentPremiumBoostType, bool> premiumBoosts;
    };

    Upgrades upgrades;
    Fragments fragments;
    Config config;
    Techs techs;
    Markers markers;
    Boosts boosts;
    ShipDataTechtree techtree;

    void Fields(BinaryFields& f) override;
    void Fields(JsonFields& f) override;
};

}  // namespace velmora::transaction::db
