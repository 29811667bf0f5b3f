/*
 * Gives ConvertVersion the record types for four kinds of old savegame, one namespace for each. A
 * record's Fields ties quoted JSON names to its members, so those names must stay as the files
 * spell them. From the newest struct the conversion walks down Before until kVersion equals the
 * file's version, reads the record there, and carries it up again step by step. No number in a
 * chain may therefore be left out.
 */
#pragma once

// Savegames of what was offered: running objectives "OBJ", promotions "PROMO" and the flying chest "CHEST",
// which today's game doesn't take over, since they were worth something for a day only, and the broadcasts
// seen "NB_BROADCAST".

#include "rules/legacy/SaveData.h"

namespace velmora::savegame::objectives {

struct ObjectiveStateData_v02 {
    double InitialValue = 0, CurrentValue = 0, NeededValue = 0;
    std::string ObjectiveId;
    void Fields(auto& f) {
        f("InitialValue", InitialValue), f("CurrentValue", CurrentValue), f("NeededValue", NeededValue);
        f("ObjectiveId", ObjectiveId);
    }
};
struct ObjectiveState {
    ObjectiveStateData_v02 data;
    void Fields(auto& f) { f("data", data); }
};

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    bool Active = false;
    int32_t Level = 0, CompletedObjectives = 0;
    std::vector<ObjectiveState> ActiveObjectives;
    void Fields(auto& f) {
        f("Active", Active), f("Level", Level), f("CompletedObjectives", CompletedObjectives);
        f("ActiveObjectives", ActiveObjectives);
    }
};
/// Keeps plain data instead of the objectives themselves.
struct SaveData_v02 {
    using Before = SaveData_v01;
    // This struct isn't derived from version 1, so ConvertVersion hands the old record over
    // through CopyData instead of assigning a base part. Level has no counterpart here. The number
    // is written out because there is no Next to count it up.
    static constexpr int kVersion = 2;
    bool Active = false;
    int32_t CompletedObjectives = 0;
    std::vector<ObjectiveStateData_v02> ActiveObjectivesData;
    void Fields(auto& f) {
        f("Active", Active), f("CompletedObjectives", CompletedObjectives);
        f("ActiveObjectivesData", ActiveObjectivesData);
    }
};
// Adds no field but keeps the count: a file marked SaveData_v03 is read here, then assigned to the
// base part of version 4.
struct SaveData_v03 : Next<SaveData_v02> {};
struct SaveData_v04 : Next<SaveData_v03> {};

}  // namespace velmora::savegame::objectives

namespace velmora::savegame::promotions {

struct PromotionState {
    std::string PromotionId;
    engine::DateTime Started, End;
    void Fields(auto& f) { f("PromotionId", PromotionId), f("Started", Started), f("End", End); }
};

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    std::vector<PromotionState> ActivePromotions;
    OrderedMap<std::string, int32_t> PromotionCounts;
    OrderedMap<std::string, engine::DateTime> PromotionDates;
    void Fields(auto& f) {
        f("ActivePromotions", ActivePromotions), f("PromotionCounts", PromotionCounts);
        f("PromotionDates", PromotionDates);
    }
};
struct SaveData_v02 : Next<SaveData_v01> {};
struct SaveData_v03 : Next<SaveData_v02> {
    engine::DateTime DontShowPopupToday;
    // Next::Fields lists the inherited promotions first. A version 2 file is read one step below,
    // so DontShowPopupToday keeps its default when that record is carried over.
    void Fields(auto& f) { Next::Fields(f), f("DontShowPopupToday", DontShowPopupToday); }
};

}  // namespace velmora::savegame::promotions

namespace velmora::savegame::chest {

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    std::string CurrentChest;
    OrderedMap<std::string, engine::DateTime> ChestTimestamps;
    engine::DateTime LastChest;
    void Fields(auto& f) {
        f("CurrentChest", CurrentChest), f("ChestTimestamps", ChestTimestamps), f("LastChest", LastChest);
    }
};

}  // namespace velmora::savegame::chest

namespace velmora::savegame::broadcasts {

struct BroadcastMessageViewData {
    bool Viewed = false;
    void Fields(auto& f) { f("Viewed", Viewed); }
};
struct SaveData_v01 {
    static constexpr int kVersion = 1;
    OrderedMap<std::string, BroadcastMessageViewData> Views;
    void Fields(auto& f) { f("Views", Views); }
};
struct SaveData_v02 : Next<SaveData_v01> {};

}  // namespace velmora::savegame::broadcasts
