/*
 * Describes the player's old savegames as chains of versions, which ConvertVersion reads at the
 * file's version and lifts one step at a time to the newest. Every chain here inherits from its
 * version 1 on, so a step assigns the older record to the base part and leaves the added fields at
 * their defaults. Those defaults are thus what a player with an older file gets. Wallet and
 * progress also have a Tidy, which moves retired fields into their successors.
 */
#pragma once

// The savegames about the player: the wallet "CUR", the progress through the sectors "PROG", the installation
// "CTX", the tutorial "TUT", options "SET", the daily raffle "DAILY_RAFFLE", and the account "NB_USER" with
// the developers' messages "NB_DEVMSG".

#include "core/DataStream.h"
#include "core/ItemTypes.h"
#include "engine/Numbers.h"
#include "rules/legacy/SaveData.h"

namespace engine {

/// A tutorial value, whose type follows from the JSON's.
template <>
struct FieldTraits<velmora::GenericValue> : PlainFieldTraits<velmora::GenericValue> {
    // Tests the JSON's kind and stores the matching alternative, so true is kept as a bool and a
    // quoted number as text. For null or a list no test is meant to hold, and the field stays as
    // it was.
    static void Read(velmora::GenericValue& field, const Json& json, FieldReader& reader) {
        if (json.Is(Json::Kind::Bool)) field = json.Bool();
        if (json.Is(Json::Kind::Integer)) field = int32_t{json.Int()};
        if (json.Is(Json::Kind::Number)) field = json.Double();
        if (json.Is(Json::Kind::Text)) field = json.Text();
        // emplace makes the field a DateTime before its ticks are read. That Read ignores ticks
        // below 0 or above DateTime::Max(), which leaves a default DateTime behind, not the
        // previous value.
        if (json.Is(Json::Kind::Object)) FieldTraits<DateTime>::Read(field.emplace<DateTime>(), json, reader);
    }
    static Json Write(const velmora::GenericValue&) { return {}; }  // only read
};

}  // namespace engine

namespace velmora::savegame::wallet {

// The values count up from 0 in this order, AddCredits being 0 and AddDarkMatter 8. A new command
// belongs at the end, since one put in between would change the number of those after it.
enum class TransactionCmdType : int32_t {
    AddCredits,
    AddCollectedDarkMatter,
    AddMediKit,
    AddMissileStorm,
    ClearAndAddDarkMatter,
    AddDiamonds,
    AddScrap,
    AddItems,
    AddDarkMatter
};
struct TransactionCmd_v01 {
    TransactionCmdType Type{};
    double Amount = 0;
    void Fields(auto& f) { f("Type", Type), f("Amount", Amount); }
};
struct TransactionCmd_v02 : TransactionCmd_v01 {
    OrderedMap<ConsumableItemType, double> Items;
    void Fields(auto& f) { TransactionCmd_v01::Fields(f), f("Items", Items); }
};

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    double Credits = 0, Diamonds = 0, DarkMatter = 0;  // diamonds are called crystals today
    void Fields(auto& f) { f("Credits", Credits), f("Diamonds", Diamonds), f("DarkMatter", DarkMatter); }
};
struct SaveData_v02 : Next<SaveData_v01> {
    int32_t MedKits = 3, MissileStorm = 0;
    engine::DateTime LastFreeGift;
    void Fields(auto& f) {
        Next::Fields(f), f("MedKits", MedKits), f("MissileStorm", MissileStorm);
        f("LastFreeGift", LastFreeGift);
    }
};
struct SaveData_v03 : Next<SaveData_v02> {
    double CollectedDarkMatter = 0;
    void Fields(auto& f) { Next::Fields(f), f("CollectedDarkMatter", CollectedDarkMatter); }
};
struct SaveData_v04 : Next<SaveData_v03> {
    OrderedMap<std::string, TransactionCmd_v01> Transactions;
    void Fields(auto& f) { Next::Fields(f), f("Transactions", Transactions); }
};
struct SaveData_v05 : Next<SaveData_v04> {};
struct SaveData_v06 : Next<SaveData_v05> {
    OrderedMap<std::string, int32_t> PremiumPurchaseCounts;
    OrderedMap<std::string, engine::DateTime> PremiumPurchaseDates;
    void Fields(auto& f) {
        Next::Fields(f), f("PremiumPurchaseCounts", PremiumPurchaseCounts);
        f("PremiumPurchaseDates", PremiumPurchaseDates);
    }
};
struct SaveData_v07 : Next<SaveData_v06> {
    std::vector<engine::DateTime> DarkMatterPurchases;
    void Fields(auto& f) { Next::Fields(f), f("DarkMatterPurchases", DarkMatterPurchases); }
};
struct SaveData_v08 : Next<SaveData_v07> {};
struct SaveData_v09 : Next<SaveData_v08> {
    double Scrap = 0;
    void Fields(auto& f) { Next::Fields(f), f("Scrap", Scrap); }
};
struct FreeGifts {
    std::vector<engine::DateTime> timestamps;
    void Fields(auto& f) { f("timestamps", timestamps); }
};
struct SaveData_v10 : Next<SaveData_v09> {
    FreeGifts FreeGiftViews;
    void Fields(auto& f) { Next::Fields(f), f("FreeGiftViews", FreeGiftViews); }
};
struct SaveData_v11 : Next<SaveData_v10> {
    OrderedMap<ConsumableItemType, int32_t> Inventory;
    /// A new player has three repair kits, in the inventory now.
    SaveData_v11() : Inventory{{ConsumableItemType::RepairKit, 3}} { MedKits = 0; }
    void Fields(auto& f) { Next::Fields(f), f("Inventory", Inventory); }
    // Turns single counters into inventory items. std::exchange empties a counter while it is
    // added, which matters because the step to version 12 runs this Tidy again: a MissileStorm of
    // 4 adds 4 to HyperDrive_120sec the first time and nothing the second.
    void Tidy() {
        if (MissileStorm > 0)
            Inventory[ConsumableItemType::HyperDrive_120sec] += std::exchange(MissileStorm, 0);
        if (MedKits > 0) Inventory[ConsumableItemType::RepairKit] += std::exchange(MedKits, 0);
    }
};
struct SaveData_v12 : Next<SaveData_v11> {
    OrderedMap<std::string, TransactionCmd_v02> TransactionsV2;
    void Fields(auto& f) { Next::Fields(f), f("TransactionsV2", TransactionsV2); }
    // Hides the Tidy of version 11 and so has to call it itself; for a file that is already
    // version 12, ConvertVersion runs no other.
    void Tidy() {
        Next::Tidy();
        // An old command is wrapped with empty Items and keeps its key. Where TransactionsV2 has
        // that key already, the newer command stays and the old one is dropped, as MoveCommands
        // clears Transactions at the end.
        MoveCommands(Transactions, TransactionsV2, [](const TransactionCmd_v01& old) {
            return TransactionCmd_v02{old, {}};
        });
        // Scrap was a double, while the inventory counts in int32_t, so it is converted before it
        // is added to what is there already. The reset to 0 stands outside the condition and
        // clears a negative amount too.
        if (Scrap > 0) Inventory[ConsumableItemType::Scrap] += engine::ToInteger<int32_t>(Scrap);
        Scrap = 0;
    }
};

}  // namespace velmora::savegame::wallet

namespace velmora::savegame::progress {

enum class TransactionCmdType : int32_t { IncSector, SetIdleSector };
struct TransactionCmd_v01 {
    TransactionCmdType Type{};
    void Fields(auto& f) { f("Type", Type); }
};
struct TransactionCmd_v02 : TransactionCmd_v01 {
    int32_t Sector = 0, EnemiesLeft = 0;
    void Fields(auto& f) {
        TransactionCmd_v01::Fields(f), f("Sector", Sector), f("EnemiesLeft", EnemiesLeft);
    }
};

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    int32_t Sector = 1, KilledEnemies = 0;
    void Fields(auto& f) { f("Sector", Sector), f("KilledEnemies", KilledEnemies); }
};
struct SaveData_v02 : Next<SaveData_v01> {
    int32_t Ascensions = 0, HighestSector = 1;
    void Fields(auto& f) { Next::Fields(f), f("Ascensions", Ascensions), f("HighestSector", HighestSector); }
};
struct SaveData_v03 : Next<SaveData_v02> {
    OrderedMap<std::string, TransactionCmd_v01> Transactions;
    void Fields(auto& f) { Next::Fields(f), f("Transactions", Transactions); }
};
// Versions 4 and 5 add nothing, but without them the struct with TransactionsV2 would count as
// version 4 and be matched with the wrong files.
struct SaveData_v04 : Next<SaveData_v03> {};
struct SaveData_v05 : Next<SaveData_v04> {};
struct SaveData_v06 : Next<SaveData_v05> {
    OrderedMap<std::string, TransactionCmd_v02> TransactionsV2;
    void Fields(auto& f) { Next::Fields(f), f("TransactionsV2", TransactionsV2); }
    // Needs no call to an older Tidy, as no earlier version of this chain has one. It also runs
    // after a version 6 file was read, so commands left in the old map of such a file are moved as
    // well.
    void Tidy() {
        // Old commands hold their type alone, so Sector and EnemiesLeft become 0; they aren't
        // filled from the record's own Sector.
        MoveCommands(Transactions, TransactionsV2, [](const TransactionCmd_v01& old) {
            return TransactionCmd_v02{old, 0, 0};
        });
    }
};

}  // namespace velmora::savegame::progress

namespace velmora::savegame::context {

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    engine::DateTime SuspendTime;
    bool pendingIdleReward = false;
    void Fields(auto& f) { f("SuspendTime", SuspendTime), f("pendingIdleReward", pendingIdleReward); }
};
struct SaveData_v02 : Next<SaveData_v01> {
    bool AbGroupAssigned = false;
    std::string AbGroup;
    void Fields(auto& f) { Next::Fields(f), f("AbGroupAssigned", AbGroupAssigned), f("AbGroup", AbGroup); }
};
struct SaveData_v03 : Next<SaveData_v02> {
    std::string NimbraUser, NimbraPassword;  // later moved to "NB_USER"
    void Fields(auto& f) {
        Next::Fields(f), f("NimbraUser", NimbraUser), f("NimbraPassword", NimbraPassword);
    }
};
struct SaveData_v04 : Next<SaveData_v03> {
    std::string InstallVersion;
    bool IsBeta = false;
    void Fields(auto& f) { Next::Fields(f), f("InstallVersion", InstallVersion), f("IsBeta", IsBeta); }
};
struct SaveData_v05 : Next<SaveData_v04> {
    int32_t RatingPopupShownCount = 0;
    bool RatingPopupAnswered = false;
    // The misspelt name is also the key in Fields. Correcting it there would miss the value in
    // files that were written with this spelling.
    engine::DateTime RatingPoupTime;
    void Fields(auto& f) {
        Next::Fields(f), f("RatingPopupShownCount", RatingPopupShownCount);
        f("RatingPopupAnswered", RatingPopupAnswered), f("RatingPoupTime", RatingPoupTime);
    }
};
struct SaveData_v06 : Next<SaveData_v05> {
    int64_t Playtime = 0;
    void Fields(auto& f) { Next::Fields(f), f("Playtime", Playtime); }
};
struct SaveData_v07 : Next<SaveData_v06> {
    int32_t AscensionSector = -1;
    void Fields(auto& f) { Next::Fields(f), f("AscensionSector", AscensionSector); }
};
struct SaveData_v08 : Next<SaveData_v07> {};
struct SaveData_v09 : Next<SaveData_v08> {
    std::string PlayerName;
    void Fields(auto& f) { Next::Fields(f), f("PlayerName", PlayerName); }
};
struct SaveData_v10 : Next<SaveData_v09> {
    engine::DateTime InstallDate;
    void Fields(auto& f) { Next::Fields(f), f("InstallDate", InstallDate); }
};

}  // namespace velmora::savegame::context

namespace velmora::savegame::tutorial {

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    // Each value finds its type through the FieldTraits above, so one map can hold flags, numbers,
    // texts and times. In the file it is a list of pairs: an entry without exactly two items is
    // skipped, and for a repeated key the later value is read over the earlier.
    OrderedMap<std::string, GenericValue> data;
    void Fields(auto& f) { f("data", data); }
};
struct SaveData_v02 : Next<SaveData_v01> {};
struct SaveData_v03 : Next<SaveData_v02> {};

}  // namespace velmora::savegame::tutorial

namespace velmora::savegame::settings {

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    bool PaueGameInMenu = false, DisableDamageNumbers = false;
    bool RegisteredForNotifications = false, DisableNotifications = false;
    void Fields(auto& f) {
        f("PaueGameInMenu", PaueGameInMenu), f("DisableDamageNumbers", DisableDamageNumbers);
        f("RegisteredForNotifications", RegisteredForNotifications);
        f("DisableNotifications", DisableNotifications);
    }
};
struct SaveData_v02 : Next<SaveData_v01> {
    // A version 1 file has no volumes, so its player gets both at 0.8 instead of silence.
    double SFXVolume = 0.8, MusicVolume = 0.8;
    std::string BackgroundMusic;
    void Fields(auto& f) {
        Next::Fields(f), f("SFXVolume", SFXVolume), f("MusicVolume", MusicVolume);
        f("BackgroundMusic", BackgroundMusic);
    }
};
struct SaveData_v03 : Next<SaveData_v02> {
    bool PreventSleepMode = false;
    void Fields(auto& f) { Next::Fields(f), f("PreventSleepMode", PreventSleepMode); }
};
struct SaveData_v04 : Next<SaveData_v03> {};

}  // namespace velmora::savegame::settings

namespace velmora::savegame::raffle {

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    engine::DateTime CurrentMonth;
    int32_t CurrentMonthDays = 0;
    engine::DateTime LastDay;
    void Fields(auto& f) {
        f("CurrentMonth", CurrentMonth), f("CurrentMonthDays", CurrentMonthDays), f("LastDay", LastDay);
    }
};
struct SaveData_v02 : Next<SaveData_v01> {};

}  // namespace velmora::savegame::raffle

namespace velmora::savegame::account {

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    std::string UserId, Password;
    void Fields(auto& f) { f("UserId", UserId), f("Password", Password); }
};
struct SaveData_v02 : Next<SaveData_v01> {};

}  // namespace velmora::savegame::account

namespace velmora::savegame::devmsg {

struct SaveData_v01 {
    static constexpr int kVersion = 1;
    std::vector<std::string> PendingAcks;  // messages that were handled
    void Fields(auto& f) { f("PendingAcks", PendingAcks); }
};
// The number counts although no field was added: CanConvert refuses versions above the newest
// struct, so a chain that ended at version 1 would turn away a file marked SaveData_v02.
struct SaveData_v02 : Next<SaveData_v01> {};

}  // namespace velmora::savegame::devmsg
