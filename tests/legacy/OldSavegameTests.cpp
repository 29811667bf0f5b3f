// Savegames of the game's first versions, from their bytes to the values in today's game.

#include <gtest/gtest.h>

#include "GraphWriter.h"
#include "actions/InitGameTransactions.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/legacy/ObjectGraph.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/Messages.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "gamedb/model/TutorialData.h"
#include "gamedb/model/UserData.h"
#include "rules/legacy/Migrations.h"
#include "rules/legacy/OfferSaveData.h"
#include "support/CrashFiles.h"
#include "support/TestPlatform.h"

namespace velmora {
namespace {

using transaction::TransactionDBManager;

const engine::DateTime kThen = engine::DateTime::FromDate(2019, 5, 4, 3);

/// A player's device, as its game finds it.
struct OldPlayer : testing::Test {
    // Works on whatever disk is installed at the moment, so a test that brings its own must
    // install it first.
    void ForgetAll() {
        database.reset();
        for (const std::string& name : engine::TheFiles().List()) engine::TheFiles().Delete(name);
    }
    /// Starts the game until play begins. False when it failed before.
    bool Start() {
        // The previous game ends before the next one opens the same files.
        database.reset();
        database = std::make_unique<TransactionDBManager>();
        engine::RunToEnd(database->Initialize());
        if (!database->IsReady()) return false;
        // Transaction 0 means that no game has begun here. Old savegames must be noted as expected
        // before the first transaction is applied: once that transaction exists, later starts skip
        // this branch. If noting them fails, the game isn't begun, and the next start comes here
        // again.
        if (database->LatestLiveTransaction() == 0 &&
            (!savegame::ExpectOldSavegames() ||
             !database->ApplyTransaction(transaction::InitGameTransaction_v4(1, "<none>", "test", "<unknown>",
                                                                             engine::TheClock().UtcNow()))))
            return false;
        // Also runs for a game that began earlier, so a start that was interrupted while taking
        // savegames over can be completed by the next one.
        return savegame::MigrateOldSavegames();
    }

    // Declared before the database, and so destroyed after it.
    TestPlatform platform;
    engine::Assets assets;
    // The disk of the test platform. Tests that install another disk look at that one instead.
    engine::Files& files = platform.files;
    std::unique_ptr<TransactionDBManager> database;
};

// Takes the first list by value, so the caller's list, such as `money`, stays as it is for the
// next case.
Graph::Members With(Graph::Members members, const Graph::Members& more) {
    members.insert(members.end(), more.begin(), more.end());
    return members;
}

TEST_F(OldPlayer, EachVersionOfEachSavegameBecomesTodaysValues) {
    const auto mapOf = [](int key, Graph value) {
        return Graph::Map({{Graph::Enum(key), std::move(value)}});
    };
    // These are functions and not references to the data, because each Start() creates a new
    // database and a reference taken earlier would dangle.
    const auto& statistics = [&]() -> auto& { return database->Statistics(); };
    const auto& ship = [&]() -> auto& { return database->ShipData(); };
    const auto& inventory = [&]() -> auto& { return database->Inventory(); };
    const Graph::Members money = {{"Credits", 512.5}, {"Diamonds", 7.0}, {"DarkMatter", 3.0}};
    const Graph::Members way = {{"Sector", 12}, {"KilledEnemies", 3}};
    const Graph levels = Graph::Map({{Graph::Enum(0), 33}, {Graph::Enum(2), 44}});

    // One savegame to write and what it should become. `value` is called after the start, for each
    // of the versions, and its text must equal `expected`. The members are those the check needs;
    // others of the same version may be absent.
    struct Case {
        const char* id;
        std::string record;
        std::vector<int> versions;
        Graph::Members members;
        std::function<std::string()> value;
        std::string expected;
    };
    // Puts a space after each number, and a bool becomes 1 or 0. Times are therefore compared by
    // their ticks first and passed as a bool, since a double can't hold that many digits exactly.
    const auto text = [](auto... numbers) {
        std::string all;
        ((all += engine::NumberText(static_cast<double>(numbers)) + " "), ...);
        return all;
    };
    // The old Diamonds are today's Crystals, so `money` yields "512.5 7 3" and then 0 where the
    // record has no CollectedDarkMatter.
    const auto money4 = [&] {
        const auto& owned = inventory().Currencies;
        return text(owned.Credits, owned.Crystals, owned.DarkMatter, owned.CollectedDarkMatter);
    };
    // In `levels`, key 0 stands for the machine gun and key 2 for the missile, which gives "33 44
    // ".
    const auto upgrades = [&] {
        return text(ship().upgrades.GetLevel(ShipPropertyType::MachineGun),
                    ship().upgrades.GetLevel(ShipPropertyType::Missile));
    };
    const auto account = [&] { return database->User().UserName + " " + database->User().Password; };
    const auto view = [](bool seen) {
        return Graph::Object("velmora.NimbraBroadcastService+BroadcastMessageViewData", {{"Viewed", seen}});
    };
    const auto items = [&](auto... kinds) { return text(inventory().Consumables.GetItemCount(kinds)...); };
    using enum ConsumableItemType;
    // Where old and new values differ, the expected text shows the rule. 2 MedKits and 5 repair
    // kits from the inventory map add up to 7, and 4 of MissileStorm become HyperDrive_120sec.
    // Scrap of 41.9 loses its fraction. Boosts of versions 1 and 2 are entries of which the Count
    // of 4 is kept and not the Value of 0.3; from version 3 on the map holds the count itself.
    const Case cases[] = {
        {"CUR", "WalletManager", {1}, money, money4, "512.5 7 3 0 "},
        {"CUR",
         "WalletManager",
         {3, 5, 12},
         With(money, {{"CollectedDarkMatter", 9.0}}),
         money4,
         "512.5 7 3 9 "},
        {"CUR",
         "WalletManager",
         {11, 12},
         {{"MedKits", 2}, {"MissileStorm", 4}, {"Inventory", mapOf(static_cast<int>(RepairKit), 5)}},
         [&] { return items(RepairKit, HyperDrive_120sec); },
         "7 4 "},
        {"CUR", "WalletManager", {9, 10, 12}, {{"Scrap", 41.9}}, [&] { return items(Scrap); }, "41 "},
        {"CUR",
         "WalletManager",
         {6, 8, 12},
         {{"PremiumPurchaseCounts", Graph::Map({{"gems", 2}})},
          {"PremiumPurchaseDates", Graph::Map({{"gems", kThen}})}},
         [&] { return text(statistics().shop.GetLastPurchaseTime("gems").ticks == kThen.ticks); },
         "1 "},
        {"PROG",
         "GameProgressManager",
         {1},
         way,
         [&] {
             // Version 1 knows no highest sector, so the current one, 12, serves as both. Without
             // Ascensions the dimension is 1.
             return text(statistics().progress.CurrentSector(), statistics().progress.HighestSector(),
                         statistics().progress.Dimension);
         },
         "12 12 1 "},
        {"PROG",
         "GameProgressManager",
         {2, 4, 6},
         With(way, {{"HighestSector", 90}, {"Ascensions", 2}}),
         [&] {
             // The dimension is one more than the ascensions: 2 become 3.
             return text(statistics().progress.CurrentSector(), statistics().progress.HighestSector(),
                         statistics().progress.KilledEnemiesInSector, statistics().progress.Dimension);
         },
         "12 90 3 3 "},
        {"SHIP", "ShipManager", {1}, {{"propertyLevels", levels}}, upgrades, "33 44 "},
        {"SHIP",
         "ShipManager",
         {2, 5, 8, 10},
         {{"PropertyLevels", levels}, {"AssignedAbilities", Graph::Map({{1, "Bomb_Bomb"}})}},
         [&] {
             // The result is null when no tech is assigned; "none" then makes the comparison fail
             // instead of the test crash.
             const std::string* ability = ship().techs.GetAssignedTech(1);
             return upgrades() + (ability ? *ability : "none");
         },
         "33 44 Bomb_Bomb"},
        {"SHIP",
         "ShipManager",
         {6, 7},
         {{"SelectedColorStyle", Graph::Enum(static_cast<int>(ShipColorStyle::Red))}},
         [&] { return text(ship().config.GetAssignedStyle(ShipPartType::Wing)); },
         text(ShipColorStyle::Red)},
        {"SHIP",
         "ShipManager",
         {7, 9, 10},
         {{"ShipFragments", Graph::Map({{"WingDelta", 6}})}},
         [&] { return text(ship().fragments.GetCount("WingDelta")); },
         "6 "},
        {"BOO",
         "BoostManager",
         {1, 2},
         {{"PermanentBoosts",
           mapOf(static_cast<int>(BoostType::HullInc),
                 Graph::Object("velmora.BoostManager+BoostEntry", {{"Value", 0.3}, {"Count", 4}}))}},
         [&] { return text(ship().boosts.GetPermanentBoost(BoostType::HullInc)); },
         "4 "},
        {"BOO",
         "BoostManager",
         {3, 4, 5, 6},
         {{"PermanentBoosts", mapOf(static_cast<int>(BoostType::HullInc), 5)}},
         [&] { return text(ship().boosts.GetPermanentBoost(BoostType::HullInc)); },
         "5 "},
        {"TUT",
         "TutorialManager",
         {1, 2, 3},
         {{"data", Graph::Map({{"A", true}, {"B", 5}, {"C", kThen}, {"D", 0.5}})}},
         [&] {
             // The fallbacks differ from the values written, so a key that got lost, or came back
             // with another type, shows in the text.
             const auto& keys = database->TutorialData();
             return text(keys.GetTutorialKey<bool>("A", false), keys.GetTutorialKey<int32_t>("B", 0),
                         keys.GetTutorialKey<engine::DateTime>("C", {}).ticks == kThen.ticks);
         },
         "1 5 1 "},
        {"SET",
         "SettingsManager",
         {2, 3, 4},
         {{"SFXVolume", 0.25f}, {"MusicVolume", 0.5f}, {"DisableNotifications", true}},
         [&] {
             // The fallback of 0.7 is not the value in the file, so 0.25 can only have been
             // stored. Likewise, the version 1 case below asks with a fallback of 0.0 and expects
             // 0.8, although its file has no volume at all.
             return text(inventory().settings.Get("sfxVolume", 0.7),
                         inventory().settings.Get("disabledNotifications", false));
         },
         "0.25 1 "},
        {"SET",
         "SettingsManager",
         {1},
         {{"DisableDamageNumbers", true}},
         [&] { return text(inventory().settings.Get("musicVolume", 0.0)); },
         "0.8 "},
        {"CTX", "GameContext", {2, 10}, {{"AbGroup", "b"}}, [&] { return statistics().meta.ABGroup; }, "b"},
        {"CTX",
         "GameContext",
         {9, 10},
         {{"PlayerName", "Ann"}, {"RatingPopupShownCount", 3}},
         [&] { return statistics().meta.Name + text(statistics().rating.Count); },
         "Ann3 "},
        {"DAILY_RAFFLE",
         "DailyRaffleManager",
         {1, 2},
         {{"CurrentMonthDays", 8}, {"LastDay", kThen}},
         [&] {
             return text(statistics().dailyRaffle.RewardsTaken,
                         statistics().dailyRaffle.LastDay.ticks == kThen.ticks);
         },
         "8 1 "},
        {"NB_DEVMSG",
         "NimbraDevMsgService",
         {1, 2},
         {{"PendingAcks", Graph::List({"m1", "m2"})}},
         [&] { return text(database->Messages().devMessages.hasAckedMsgId("m2")); },
         "1 "},
        {"NB_USER",
         "NimbraUserService",
         {1, 2},
         {{"UserId", "pilot-77"}, {"Password", "secret"}},
         account,
         "pilot-77 secret"},
        {"CTX",
         "GameContext",
         {3, 4, 10},
         {{"NimbraUser", "pilot-7"}, {"NimbraPassword", "old secret"}},
         account,
         "pilot-7 old secret"},
        {"NB_BROADCAST",
         "NimbraBroadcastService",
         {1, 2},
         {{"Views", Graph::Map({{"seen", view(true)}, {"unseen", view(false)}})}},
         [&] {
             // Both messages are in the file, and an entry alone must not count as viewed: its
             // flag decides.
             const auto& broadcast = database->Messages().broadcast;
             return text(broadcast.HasViewed("seen"), broadcast.HasViewed("unseen"));
         },
         "1 0 "},
    };
    // Every version starts on an empty disk with a single savegame, so no values carry over from
    // the round before.
    for (const Case& one : cases)
        for (const int version : one.versions) {
            SCOPED_TRACE(std::string(one.id) + " " + std::to_string(version));
            ForgetAll();
            // Class names have two digits: version 5 is "SaveData_v05", version 12 "SaveData_v12".
            const std::string number = (version < 10 ? "0" : "") + std::to_string(version);
            // Odd versions end in a digest and even ones in a signature, so both kinds of trailer
            // are read in this test.
            WriteSavegame(one.id + std::string("-A.dat"),
                          Graph::Object("velmora." + one.record + "+SaveData_v" + number, one.members),
                          version % 2 ? Trailer::Digest : Trailer::Signature);
            ASSERT_TRUE(Start());
            EXPECT_EQ(one.value(), one.expected);
            // Once taken over, a savegame no longer exists under its old name.
            EXPECT_FALSE(files.Exists(one.id + std::string("-A.dat")));
        }
}

/// The game doesn't take these savegames over, but it can read them.
TEST_F(OldPlayer, SavegamesThatAreNotTakenOverCanStillBeRead) {
    // Goes from the graph to its bytes and back without any file. A failed read is reported, and
    // an empty value is returned so that the remaining checks still run.
    const auto read = [](const char* name, Graph::Members members) {
        const auto savegame = savegame::ReadObjectGraph(Graph::Object(name, std::move(members)).Write());
        EXPECT_TRUE(savegame) << name;
        return savegame.value_or(engine::Json());
    };
    const Graph objective = Graph::Object("velmora.objectives.ObjectiveStateData_v02",
                                          {{"NeededValue", 9.0}, {"ObjectiveId", "DefeatEnemies"}});
    // The record is of version 2 and the target type of version 4, so the conversion has to bring
    // older data up to the newest layout. Below, version 1 goes into the same type.
    const auto objectives = savegame::ConvertSaveGame<savegame::objectives::SaveData_v04>(
        read("velmora.objectives.SaveData_v02",
             {{"Active", true}, {"ActiveObjectivesData", Graph::List({objective})}}));
    // An assertion, since the next line reads the first element.
    ASSERT_EQ(objectives.ActiveObjectivesData.size(), 1);
    EXPECT_EQ(objectives.ActiveObjectivesData[0].ObjectiveId, "DefeatEnemies");
    const auto oldest = savegame::ConvertSaveGame<savegame::objectives::SaveData_v04>(
        read("velmora.objectives.SaveData_v01", {{"CompletedObjectives", 4}}));
    EXPECT_EQ(oldest.CompletedObjectives, 4);

    const Graph offer = Graph::Object("velmora.PromotionManager+PromotionState",
                                      {{"PromotionId", "sale"}, {"Started", kThen}, {"End", kThen}});
    const auto promotions = savegame::ConvertSaveGame<savegame::promotions::SaveData_v03>(
        read("velmora.PromotionManager+SaveData_v01",
             {{"ActivePromotions", Graph::List({offer})}, {"PromotionCounts", Graph::Map({{"sale", 2}})}}));
    EXPECT_EQ(promotions.ActivePromotions.at(0).End, kThen);
    EXPECT_EQ(promotions.PromotionCounts.Get("sale"), 2);

    const auto chest = savegame::ConvertSaveGame<savegame::chest::SaveData_v01>(
        read("velmora.FlyingChestManager+SaveData_v01", {{"CurrentChest", "Gold"}, {"LastChest", kThen}}));
    EXPECT_EQ(chest.CurrentChest, "Gold");

    const Graph seen =
        Graph::Object("velmora.NimbraBroadcastService+BroadcastMessageViewData", {{"Viewed", true}});
    const auto broadcasts = savegame::ConvertSaveGame<savegame::broadcasts::SaveData_v02>(
        read("velmora.NimbraBroadcastService+SaveData_v01", {{"Views", Graph::Map({{"news", seen}})}}));
    EXPECT_TRUE(broadcasts.Views.Get("news").Viewed);
}

// The time is a member of the record itself. By default it is an empty DateTime, for tests in
// which a single file makes the time irrelevant.
Graph WalletWith(double credits, engine::DateTime written = {}) {
    return Graph::Object("velmora.WalletManager+SaveData_v12",
                         {{"Credits", credits}, {"ISaveGameData+saveGameTimestamp", written}});
}
Graph JourneyTo(int sector) {
    return Graph::Object("velmora.GameProgressManager+SaveData_v06", {{"Sector", sector}});
}

TEST_F(OldPlayer, OfTwoFilesTheNewerOneCounts) {
    // EXPECT and not ASSERT, because ASSERT returns without a value and this lambda has to return
    // one.
    const auto credits = [&] {
        EXPECT_TRUE(Start());
        return database->Inventory().Currencies.Credits;
    };
    WriteSavegame("CUR-A.dat", WalletWith(1, kThen));
    WriteSavegame("CUR-B.dat", WalletWith(2, kThen));
    EXPECT_EQ(credits(), 1) << "of two files with the same time, the first one counts";

    ForgetAll();
    WriteSavegame("CUR-A.dat", WalletWith(1, kThen));
    // Here the wallet is wrapped in a container, and its own time is left empty. The container's
    // time, a day after that of the first file, has to be the one compared, or the result would be
    // 1.
    WriteSavegame("CUR-B.dat",
                  Graph::Object("velmora.savegame.SaveGameV3Container",
                                {{"<Data>k__BackingField", WalletWith(3)},
                                 {"<Timestamp>k__BackingField", kThen + engine::TimeSpan::FromDays(1)}}));
    EXPECT_EQ(credits(), 3);
}

TEST_F(OldPlayer, WhatCantBeReadStaysAsItIs) {
    // 200 bytes of value 7. Read as the leading length, the first four give 117901063, far more
    // than the file holds.
    const engine::Bytes damaged(200, 7);
    files.Write("CUR-A.dat", damaged);
    WriteSavegame("PROG-B.dat", JourneyTo(30));
    ASSERT_TRUE(Start());
    EXPECT_EQ(files.Read("CUR-A.dat"), damaged);
    // The damaged wallet doesn't keep the other savegame from being taken over.
    EXPECT_EQ(database->Statistics().progress.CurrentSector(), 30);
    // A file that was taken over gets the ending .old here, also when it is the second of the two
    // and the first is absent.
    EXPECT_TRUE(files.Exists("PROG-B.old"));
}

/// Another version of the game can still read them. This one would replace their values by a new player's.
TEST_F(OldPlayer, SavegamesOfAnUnknownVersionStayAsTheyAre) {
    // The first three are one or more versions above the newest in the table of cases, and the
    // last has no version at all. The first pair states its type so that the others can be plain
    // braces.
    for (const auto& [id, record] : {std::pair("CUR", "velmora.WalletManager+SaveData_v13"),
                                     {"PROG", "velmora.GameProgressManager+SaveData_v07"},
                                     {"CTX", "velmora.GameContext+SaveData_v99"},
                                     {"SHIP", "velmora.ShipManager+SaveData"}})
        WriteSavegame(id + std::string("-A.dat"), Graph::Object(record, {{"Credits", 700.0}}));
    // Listed before the start, which adds files of its own.
    const auto before = files.List();
    ASSERT_TRUE(Start());
    for (const std::string& name : before) EXPECT_TRUE(files.Exists(name)) << name;
    // Nor may the wallet be marked as done, as nothing was taken from it.
    EXPECT_FALSE(database->Statistics().migration.IsMigrated("CUR"));
}

Graph AccountOf(const char* user) {
    return Graph::Object("velmora.NimbraUserService+SaveData_v02",
                         {{"UserId", user}, {"Password", "secret"}});
}

TEST_F(OldPlayer, SavegamesOfOtherAccountsAreKept) {
    // This record has both an account and a player's name. The account of NB_USER wins, yet the
    // name is still taken from here.
    const Graph context =
        Graph::Object("velmora.GameContext+SaveData_v10", {{"NimbraUser", "oldest"}, {"PlayerName", "Ann"}});
    WriteSavegame("CTX-A.dat", context);
    WriteSavegame("NB_USER-A.dat", AccountOf("newer"));
    ASSERT_TRUE(Start());
    EXPECT_EQ(database->User().UserName, "newer");
    EXPECT_EQ(database->Statistics().meta.Name, "Ann");
    // Its account is now in the database, so the file holds nothing that would be lost.
    EXPECT_FALSE(files.Exists("NB_USER-A.dat"));
    EXPECT_TRUE(files.Exists("CTX-A.dat")) << "the only file with the account 'oldest' is kept";

    // The disk was full, and the player got another account meanwhile.
    ForgetAll();
    ASSERT_TRUE(Start());
    WriteSavegame("NB_USER-A.dat", AccountOf("old"));
    // The game has already begun, so Start() won't note expected savegames by itself. Writing this
    // file by hand recreates a start that noted them and didn't get to the end.
    files.Write("OldSavegames.expected", {});
    ASSERT_TRUE(database->SetUserData("new", "secret"));
    ASSERT_TRUE(Start());
    EXPECT_EQ(database->User().UserName, "new");
    // The account 'old' was not taken over and exists nowhere else, so its file has to stay.
    EXPECT_TRUE(files.Exists("NB_USER-A.dat"));
}

TEST_F(OldPlayer, AnUnreadableSavegamePreventsOnlyOneStart) {
    CrashFiles disk;
    // Must come before ForgetAll() and WriteSavegame(), which both use the installed disk.
    engine::Platform::Current().files = &disk;
    for (const bool isForEver : {false, true}) {
        ForgetAll();
        WriteSavegame("CUR-A.dat", WalletWith(500));
        WriteSavegame("PROG-A.dat", JourneyTo(30));
        disk.RefuseReading("PROG-A.dat");
        EXPECT_FALSE(Start()) << "the first start fails, since the savegame may be readable at the next one";
        // A count of 0 lets the file be read again, as after a passing fault.
        if (!isForEver) disk.RefuseReading("PROG-A.dat", 0);
        ASSERT_TRUE(Start());
        EXPECT_EQ(database->Inventory().Currencies.Credits, 500);
        // If the file stays unreadable, the second start gives up on it: the player begins in
        // sector 1, and the file is kept under another name. Otherwise sector 30 arrives one start
        // late. The wallet is taken over in both cases.
        EXPECT_EQ(database->Statistics().progress.CurrentSector(), isForEver ? 1 : 30);
        EXPECT_EQ(disk.Exists("PROG-A.dat.damaged-1"), isForEver);
    }
}

/// Also when the disk fails once to tell whether a file exists, which then counts as existing.
TEST_F(OldPlayer, OldSavegamesDontReplaceAGameThatHasBegun) {
    struct Disk : CrashFiles {
        bool Exists(const std::string& name) const override {
            // Claims that a file exists at the one look whose number is `silentAt`, counted from
            // 0. The -1 it starts with matches none. The counter is mutable because Exists() is
            // const.
            return looks++ == silentAt || CrashFiles::Exists(name);
        }
        mutable int looks = 0;
        int silentAt = -1;
    } disk;
    engine::Platform::Current().files = &disk;
    ASSERT_TRUE(Start());
    // The savegame appears only after a new game has begun without it.
    WriteSavegame("PROG-A.dat", JourneyTo(30));
    // Each round lets a different look fail. `looks` holds the count of the round before, so the
    // loop adapts to how often a start looks: after a round with 5 looks, number 5 is still tried,
    // which hits none, and 6 ends the loop.
    for (int look = 0; look <= disk.looks && !HasFailure(); ++look) {
        disk.silentAt = look;
        disk.looks = 0;
        // A single failed look may cost one start, but the next one has to succeed.
        ASSERT_TRUE(Start() || Start()) << look;
        EXPECT_EQ(database->Statistics().progress.CurrentSector(), 1) << look;
        EXPECT_TRUE(disk.Exists("PROG-A.dat"));
    }
}

TEST_F(OldPlayer, NoSingleFailureLosesOrDoublesOldSavegames) {
    CrashFiles disk;
    engine::Platform::Current().files = &disk;
    // The user comes from NB_USER and the name from CTX, whose own account 'oldest' must not win.
    const auto expectAll = [&] {
        EXPECT_EQ(database->Inventory().Currencies.Credits, 500);
        EXPECT_EQ(database->Statistics().progress.CurrentSector(), 30);
        EXPECT_EQ(database->User().UserName, "pilot");
        EXPECT_EQ(database->Statistics().meta.Name, "Ann");
    };
    // For each kind of failure, the failing step moves on by one per round until a round ends
    // without reaching it, which means that all steps were tried. A failed check ends the loop as
    // well.
    for (const auto how : CrashFiles::kFailures)
        for (int step = 0, hasFailed = true; hasFailed && !HasFailure(); ++step) {
            SCOPED_TRACE("failure " + std::to_string(static_cast<int>(how)) + " at " + std::to_string(step));
            ForgetAll();
            disk.Restart();
            for (const auto& [file, savegame] :
                 {std::pair("CUR-A.dat", WalletWith(500)), std::pair("PROG-A.dat", JourneyTo(30)),
                  std::pair("NB_USER-A.dat", AccountOf("pilot")),
                  std::pair("CTX-A.dat", Graph::Object("velmora.GameContext+SaveData_v10",
                                                       {{"NimbraUser", "oldest"}, {"PlayerName", "Ann"}}))}) {
                WriteSavegame(file, savegame);
                // Makes the old files survive a power cut, so that only what the start itself
                // writes is at risk.
                disk.Sync(file);
            }
            // Set after the savegames are written, so that the failure hits the start and not the
            // preparation.
            disk.FailAt(step, how);
            const bool begins = Start();
            hasFailed = disk.HasFailed();
            // The start may report failure. If it says that play begins while the disk still
            // works, all the values must already be there.
            if (begins && !disk.HasEnded()) expectAll();
            database.reset();
            // Seeded with the step, so a failing round can be repeated exactly.
            engine::Random random(step);
            disk.HasEnded() ? disk.RestartAfterPowerCut(random) : disk.Restart();
            // No failure is left by now, so this start has to complete what the first one left
            // undone, without applying anything twice.
            ASSERT_TRUE(Start());
            expectAll();
            EXPECT_FALSE(disk.Exists("NB_USER-A.dat")) << "a savegame with a readable password is deleted";
        }
}

TEST_F(OldPlayer, MadeUpBytesAreRefused) {
    const engine::Bytes whole = WalletWith(5).Write();
    // The padding that Write() appends after the end record must not disturb the reader.
    ASSERT_TRUE(savegame::ReadObjectGraph(whole));
    for (size_t size = 0; size + 1 < whole.size() && whole[size] != 11; size += 3)
        savegame::ReadObjectGraph(engine::ByteView(whole).first(size));  // must return, whatever the result
    // The header takes 17 bytes and the library record 21, so 40 bytes end two bytes into the root
    // object.
    EXPECT_FALSE(savegame::ReadObjectGraph(engine::ByteView(whole).first(40)));

    // Each of 40 lists holds the next one twice.
    engine::Bytes bytes = {0, 1, 0, 0, 0, 255, 255, 255, 255, 1, 0, 0, 0, 0, 0, 0, 0};
    // Writes each number as four bytes of which only the lowest is set, so it has to be from 0 to
    // 255.
    const auto put = [&](std::initializer_list<int> numbers) {
        for (const int number : numbers) bytes.insert(bytes.end(), {static_cast<uint8_t>(number), 0, 0, 0});
    };
    // Expanded, the innermost list would appear 2^40 times, about a trillion, from a file of 787
    // bytes. The reader has to notice this before it builds the result.
    for (int id = 1; id <= 40; ++id) {
        bytes.push_back(16), put({id, 2});
        bytes.push_back(9), put({id + 1});
        bytes.push_back(9), put({id + 1});
    }
    // List 41 exists and is empty, so that all references lead somewhere and the file is refused
    // for its growth alone.
    bytes.push_back(16), put({41, 0}), bytes.push_back(11);
    EXPECT_FALSE(savegame::ReadObjectGraph(bytes));
}

/// A made-up file with one text or one class, to which it refers again and again.
TEST(OldSavegame, AFewBytesCantFillTheMemory) {
    constexpr int many = 5000;
    constexpr uint8_t text = 6, reference = 9, null = 10, end = 11, objectArray = 16, firstOfClass = 3,
                      ofClass = 1;
    engine::Bytes bytes;
    DataStream stream(bytes);
    // Starts a new file in the same buffer: the header, then an array with id 1 and room for 5000
    // entries, which the caller must fill.
    const auto begin = [&] {
        bytes.clear();
        stream.Write(uint8_t{0});
        for (const int32_t number : {1, -1, 1, 0}) stream.Write(number);
        stream.Write(objectArray), stream.Write(int32_t{1}), stream.Write(int32_t{many});
    };
    // Always uses two bytes for the length, which is enough up to 16383: 16000 becomes 128 and
    // 125, and the one letter "C" becomes 129 and 0.
    const auto write = [&](const std::string& name) {
        stream.Write(static_cast<uint8_t>(name.size() % 128 | 128));
        stream.Write(static_cast<uint8_t>(name.size() / 128));
        stream.WriteBytes(engine::BytesOf(name));
    };
    begin();
    stream.Write(text), stream.Write(int32_t{2}), write(std::string(16'000, 'x'));
    // 4999 references of five bytes each repeat the text of 16000 letters, so about 41 KB stand
    // for 80 MB.
    for (int i = 1; i < many; ++i) stream.Write(reference), stream.Write(int32_t{2});
    stream.Write(end);
    EXPECT_FALSE(savegame::ReadObjectGraph(bytes)) << "a file that expands to 80 MB of text is refused";

    // 5000 objects with 400 members each make the two million values, and each null takes one byte
    // in the file.
    constexpr int members = 400;
    begin();
    for (int32_t i = 0; i < many; ++i) {
        // Ids start at 2, as the array has 1. The first object describes the class and gets id 2,
        // which is the id the later ones name as their class.
        stream.Write(i == 0 ? firstOfClass : ofClass), stream.Write(i + 2);
        if (i == 0) {
            write("C"), stream.Write(int32_t{members});
            for (int member = 0; member < members; ++member) write(std::to_string(member));
        }
        stream.Write(int32_t{2});  // the id of the library, or of the class
        for (int member = 0; member < members; ++member) stream.Write(null);
    }
    stream.Write(end);
    EXPECT_FALSE(savegame::ReadObjectGraph(bytes)) << "a file with two million values is refused";
}

}  // namespace
}  // namespace velmora
