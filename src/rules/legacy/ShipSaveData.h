/*
 * Models the ship's savegame up to version 10 and the boosts' up to version 6, for ConvertVersion
 * to read and lift. Some versions inherit and add fields, while others start a fresh struct
 * because a field changed its type or name, or was dropped. At a fresh struct CopyData runs first
 * and TakeOver, where there is one, afterwards, so TakeOver has the last word. The ship's Tidy
 * finally moves its commands to the newer type.
 */
#pragma once

// The ship's and the boosts' savegames, "SHIP" and "BOO".

#include "core/AbilityTypes.h"
#include "core/BoostTypes.h"
#include "core/ShipTypes.h"
#include "rules/legacy/SaveData.h"

namespace velmora::savegame::ship {

enum class TransactionCmdType : int32_t { AssignAbility, IncFragment };

struct TransactionCmd_v01 {
    TransactionCmdType Type{};
    std::string Data;
    void Fields(auto& f) { f("Type", Type), f("Data", Data); }
};
struct TransactionCmd_v02 : TransactionCmd_v01 {
    double Amount = 0;
    void Fields(auto& f) { TransactionCmd_v01::Fields(f), f("Amount", Amount); }
};

using Levels = OrderedMap<ShipPropertyType, int32_t>;
// The levels of a ship whose savegame has no list of them. A list in the file replaces these
// whole, since reading clears the map first: one with Hull alone leaves no entry for the other
// three.
inline const Levels kNewShip{{ShipPropertyType::Hull, 1},
                             {ShipPropertyType::Missile, 1},
                             {ShipPropertyType::MachineGun, 0},
                             {ShipPropertyType::Abilities, 1}};

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    Levels propertyLevels = kNewShip;
    OrderedMap<ShipAbilityType, int32_t> abilityLevels;  // later versions have no ability levels
    void Fields(auto& f) { f("propertyLevels", propertyLevels), f("abilityLevels", abilityLevels); }
};

struct SaveData_v02 {
    using Before = SaveData_v01;
    static constexpr int kVersion = 2;
    Levels PropertyLevels = kNewShip;
    OrderedMap<int32_t, std::string> AssignedAbilities;  // by slot
    void Fields(auto& f) { f("PropertyLevels", PropertyLevels), f("AssignedAbilities", AssignedAbilities); }
    // Needed because propertyLevels became PropertyLevels. Versions 3 to 7 inherit this method,
    // but ConvertVersion doesn't call it for them: their older record isn't a SaveData_v01, so the
    // requires test fails.
    void TakeOver(const SaveData_v01& before) { PropertyLevels = before.propertyLevels; }
};

struct SaveData_v03 : Next<SaveData_v02> {
    OrderedMap<std::string, TransactionCmd_v01> Transactions;  // changes not yet sent to the backend
    void Fields(auto& f) { Next::Fields(f), f("Transactions", Transactions); }
};
struct SaveData_v04 : Next<SaveData_v03> {};
struct SaveData_v05 : Next<SaveData_v04> {};

struct SaveData_v06 : Next<SaveData_v05> {
    OrderedMap<ShipPartType, std::string> SelectedShipParts;
    ShipColorStyle SelectedColorStyle = ShipColorStyle::Yellow;
    void Fields(auto& f) {
        Next::Fields(f), f("SelectedShipParts", SelectedShipParts);
        f("SelectedColorStyle", SelectedColorStyle);
    }
};

struct SaveData_v07 : Next<SaveData_v06> {
    OrderedMap<std::string, int32_t> ShipFragments;
    void Fields(auto& f) { Next::Fields(f), f("ShipFragments", ShipFragments); }
};

/// Each part has a colour of its own from here on.
struct SaveData_v08 {
    using Before = SaveData_v07;
    // Without inheritance the unchanged fields have to be listed again; one forgotten here would
    // be lost from version 8 on.
    static constexpr int kVersion = 8;
    Levels PropertyLevels = kNewShip;
    OrderedMap<int32_t, std::string> AssignedAbilities;
    OrderedMap<std::string, TransactionCmd_v01> Transactions;
    OrderedMap<ShipPartType, std::string> SelectedShipParts;
    OrderedMap<ShipPartType, ShipColorStyle> SelectedColorStyle;
    OrderedMap<std::string, int32_t> ShipFragments;
    void Fields(auto& f) {
        f("PropertyLevels", PropertyLevels), f("AssignedAbilities", AssignedAbilities);
        f("Transactions", Transactions), f("SelectedShipParts", SelectedShipParts);
        f("SelectedColorStyle", SelectedColorStyle), f("ShipFragments", ShipFragments);
    }
    // Gives Cockpit, Jet and Wing the one old colour. A version 5 file has no colour, takes the
    // default Yellow at version 6, and so ends with three entries of Yellow. A new player's record
    // starts with an empty map instead.
    void TakeOver(const SaveData_v07& before) {
        for (const ShipPartType part : {ShipPartType::Cockpit, ShipPartType::Jet, ShipPartType::Wing})
            SelectedColorStyle[part] = before.SelectedColorStyle;
    }
};

struct SaveData_v09 : Next<SaveData_v08> {
    OrderedMap<std::string, int32_t> SeenShipParts;  // up to which tier
    OrderedMap<std::string, bool> SeenAbilities;
    void Fields(auto& f) {
        Next::Fields(f), f("SeenShipParts", SeenShipParts), f("SeenAbilities", SeenAbilities);
    }
};

struct SaveData_v10 : Next<SaveData_v09> {
    OrderedMap<std::string, TransactionCmd_v02> TransactionsV2;
    void Fields(auto& f) { Next::Fields(f), f("TransactionsV2", TransactionsV2); }
    void Tidy() {
        // An old command has no Amount. It gets 1 here, not the default 0 of TransactionCmd_v02,
        // and an AssignAbility gets it as well as an IncFragment.
        MoveCommands(Transactions, TransactionsV2, [](const TransactionCmd_v01& old) {
            return TransactionCmd_v02{old, 1};
        });
    }
};

}  // namespace velmora::savegame::ship

namespace velmora::savegame::boosts {

struct BoostEntry {
    double Value = 0;
    int32_t Count = 0;
    void Fields(auto& f) { f("Value", Value), f("Count", Count); }
};
struct PermanentBoostShopEntry {
    BoostType Type{};
    int32_t CountingNumber = 0;
    void Fields(auto& f) { f("Type", Type), f("CountingNumber", CountingNumber); }
};
struct TemporaryBoostEntry {
    TemporaryBoostType Type{};
    double TimeLeft = 0;  // seconds
    void Fields(auto& f) { f("Type", Type), f("TimeLeft", TimeLeft); }
};

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    OrderedMap<BoostType, BoostEntry> NonPermanentBoosts, PermanentBoosts;
    void Fields(auto& f) {
        f("NonPermanentBoosts", NonPermanentBoosts), f("PermanentBoosts", PermanentBoosts);
    }
};
struct SaveData_v02 : Next<SaveData_v01> {
    std::vector<PermanentBoostShopEntry> ShopList;
    void Fields(auto& f) { Next::Fields(f), f("ShopList", ShopList); }
};

/// Of a permanent boost only its level counts from here on.
struct SaveData_v03 {
    using Before = SaveData_v02;
    static constexpr int kVersion = 3;
    OrderedMap<BoostType, BoostEntry> NonPermanentBoosts;
    OrderedMap<BoostType, int32_t> PermanentBoosts;
    std::vector<PermanentBoostShopEntry> ShopList;
    void Fields(auto& f) {
        f("NonPermanentBoosts", NonPermanentBoosts), f("PermanentBoosts", PermanentBoosts);
        f("ShopList", ShopList);
    }
    // Keeps Count and drops Value: an entry with Value 1.5 and Count 4 becomes the level 4. The
    // two maps share a name but not a value type, so the entries are converted one by one.
    void TakeOver(const SaveData_v02& before) {
        for (const auto& [type, boost] : before.PermanentBoosts) PermanentBoosts[type] = boost.Count;
    }
};

struct SaveData_v04 {
    using Before = SaveData_v03;
    // Starts afresh to get rid of NonPermanentBoosts, which an inheriting version would still
    // carry. The two remaining fields keep their names and types, so the transfer is left to
    // CopyData without a TakeOver.
    static constexpr int kVersion = 4;
    OrderedMap<BoostType, int32_t> PermanentBoosts;
    std::vector<PermanentBoostShopEntry> ShopList;
    void Fields(auto& f) { f("PermanentBoosts", PermanentBoosts), f("ShopList", ShopList); }
};
struct SaveData_v05 : Next<SaveData_v04> {};
struct SaveData_v06 : Next<SaveData_v05> {
    // Files older than version 6 arrive with an empty map, as nothing is made of the dropped
    // NonPermanentBoosts.
    OrderedMap<TemporaryBoostType, TemporaryBoostEntry> TemporaryBoosts;
    void Fields(auto& f) { Next::Fields(f), f("TemporaryBoosts", TemporaryBoosts); }
};

}  // namespace velmora::savegame::boosts
