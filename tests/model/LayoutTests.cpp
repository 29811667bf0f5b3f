// What was written by any version of the game reads back, from a file or from the backend.

#include <gtest/gtest.h>

#include "Bytes.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "gamedb/TransactionDB.h"
#include "support/TestPlatform.h"

using engine::Bytes;
using engine::Json;
using velmora::GenericValue;
using velmora::NullableText;
using namespace velmora::transaction;

namespace {

/// One part with something in every field, as the file and as the backend hold it.
struct Example {
    std::unique_ptr<db::DatabasePart> fresh;
    Bytes file;
    const char* partition;
    struct Old {
        Bytes file;       // an older version
        Bytes rewritten;  // what it becomes when it is saved again
    };
    std::vector<Old> older;
};

Example InventoryExample() {
    const Bytes currencies = Made(1, 1e30, 2.0, 3.5, 4.0);
    const Bytes consumables = Made(1, 2, 3, 5, 17, 900);
    const Bytes settings = Made(1, 3, "SOUND", GenericValue(false), "VOLUME", GenericValue(0.25), "LANG",
                                GenericValue(std::string("DE")));
    const Bytes promo = Made(1, Day(4), 1, "summer", Day(9), 1, "summer", 2, 1, "summer", Day(8), Day(9));
    const Bytes old = Made(currencies, consumables, settings, promo);

    const Bytes lists = Made(1, "anna", 1, 1, "ben", 100, 1, 1, "cleo", 200);
    const Bytes counters = Made(1, 86400, 2, 1, 86400, 1);
    const Bytes perFriend = Made(1, 86400, 1, "gift_anna", 1);
    const Bytes friends4 = Made(4, lists, counters, perFriend, Made(1, 86400, 1, "dora"));
    const Bytes noCounters = Made(1, 0, 0, 1, 0, 0), noneForFriends = Made(1, 0, 0),
                noSuggestions = Made(1, 0, 0);
    const Bytes energy = Made(1, 1, 1, 5000, 3.5f);

    const auto with = [&](const Bytes& friends, const Bytes& energies) {
        return Made(3, old, friends, energies);
    };
    const Bytes noFriends = Made(4, 0, 0, 0, noCounters, noneForFriends, noSuggestions),
                noEnergy = Made(1, 0);
    return {std::make_unique<db::Inventory>(),
            with(friends4, energy),
            R"({
        "currencies": {"credits": 1e30, "crystals": 4.0, "darkMatter": 2.0, "collectedDarkMatter": 3.5},
        "consumables": {"data": [{"k": "3", "v": 5}, {"k": "17", "v": 900}]},
        "settings": {"data": [
            {"k": "SOUND", "v": {"c": 1, "vb": false, "vi": 0, "vs": "<EMPTY>", "vd": 0.0}},
            {"k": "VOLUME", "v": {"c": 4, "vb": false, "vi": 0, "vs": "<EMPTY>", "vd": 0.25}},
            {"k": "LANG", "v": {"c": 5, "vb": false, "vi": 0, "vs": "DE", "vd": 0.0}}]},
        "promo": {"dontShowToday": 345600, "active": [{"id": "summer", "start": 691200, "end": 777600}],
            "counts": [{"k": "summer", "v": 2}], "dates": [{"k": "summer", "v": 777600}]},
        "friends": {"friends": ["anna"], "outgoing": [{"id": "ben", "ts": 100}],
            "incoming": [{"id": "cleo", "ts": 200}], "inviteCount": {"timestamp": 86400, "count": 2},
            "deleteCount": {"timestamp": 86400, "count": 1},
            "friendsCounter": {"timestamp": 86400, "entries": [{"id": "gift_anna", "co": 1}]},
            "suggested": {"ts": 86400, "ids": ["dora"]}},
        "energy": {"data": [{"k": "1", "v": {"type": 1, "lastUsage": 5000, "count": 3.5}}]}})",
            {{Made(1, old), with(noFriends, noEnergy)},
             {Made(2, old, friends4), with(friends4, noEnergy)},
             {with(Made(1, lists), energy),
              with(Made(4, lists, noCounters, noneForFriends, noSuggestions), energy)},
             {with(Made(2, lists, counters), energy),
              with(Made(4, lists, counters, noneForFriends, noSuggestions), energy)},
             {with(Made(3, lists, counters, perFriend), energy),
              with(Made(4, lists, counters, perFriend, noSuggestions), energy)}}};
}

Example ShipExample() {
    const Bytes five = Made(Made(1, 2, 0, 12, 3, 7),                       // upgrades
                            Made(1, 1, "wing-2", 40),                      // fragments
                            Made(1, 1, 2, "wing-2", 1, 2, 4),              // parts and styles
                            Made(1, 2, 0, "laser", 1, "<empty>"),          // abilities
                            Made(1, 1, "wing-2", 3, 2, "laser", "bomb"));  // seen
    const Bytes boosts = Made(1, 3, 8, 1, 0, 12.5, 2);
    const Bytes techtree = Made(1, 1, "hull-1", 4);
    return {std::make_unique<db::ShipData>(),
            Made(2, five, Made(2, boosts), Made(1, 1, true), techtree),
            R"({
        "upgrades": {"data": [{"k": "0", "v": 12}, {"k": "3", "v": 7}]},
        "fragments": {"data": [{"k": "wing-2", "v": 40}]},
        "config": {"parts": {"data": [{"k": "2", "v": "wing-2"}]}, "styles": {"data": [{"k": "2", "v": 4}]}},
        "techs": {"data": [{"k": 0, "v": "laser"}, {"k": 1, "v": "<empty>"}]},
        "markers": {"parts": {"data": [{"k": "wing-2", "v": 3}]}, "tech": ["laser", "bomb"]},
        "boost": {"permanent": {"data": [{"k": "3", "v": 8}]}, "temporary": {"data": [{"k": "0", "v": 12.5}]},
            "bountyRushCount": 2, "premium": {"data": [{"k": "1", "v": true}]}},
        "techtree": {"data": [{"k": "hull-1", "v": {"level": 4}}]}})",
            {{Made(1, five, Made(1, boosts)), Made(2, five, Made(2, boosts), Made(0), Made(1, 0))}}};
}

Example StatisticsExample() {
    const Bytes progress1 = Made(7, 9, 2, 31, Day(3)), progress = Made(2, progress1, Day(20000), 55.5);
    const Bytes kills = Made(1, U(1) << 40, U(12)), currencies = Made(1, Made(1, 1.0, 2.0, 3.0), 4.0);
    const Bytes ship1 = Made(U(100), U(50)), ship = Made(2, ship1, U(20));
    const Bytes middle = Made(Made(1, 1, 3, U(6)),                                               // items
                              Made(1, Day(5), Day(1), 4),                                        // raffle
                              Made(1, U(80), 1, "bundle", U(2), 1, Day(6), "starter", "GPA.1"),  // shop
                              Made(1, U(3), U(4), 2, Day(6), Day(7)),                            // adverts
                              Made(1, 1, "laser", U(9)),                                         // abilities
                              Made(1, U(11), Day(7), "gold", 1, "gold", Day(7)),                 // chests
                              Made(1, 1, "PROG"), Made(1, Day(2), 1, 3));  // migration, rating
    const Bytes meta1 = Made("1.5.0", "<none>", "Zoe"), meta2 = Made(meta1, true, 77),
                meta3 = Made(meta2, "ID_1");
    const Bytes meta = Made(4, meta3, 99), achievements = Made(1, 1, "kills", 2, 1, "kills", 3);
    const Bytes events = Made(1, 1, "moon", Made(1, 2, 10, 5, 20, 6, 1)),
                wheel = Made(1, 1, "w", Made(1, Day(8), 3));
    const Bytes ladder1 = Made("moon", 3, 100, 1), ladder2 = Made(ladder1, 2.5), ladder3 = Made(ladder2, 2);
    const Bytes ladder = Made(4, 1, "moon", Made(1, ladder3, 300));
    const Bytes timers = Made(1, 1, Made(1, "OffenseResearch", "hull-1", 500, 60.0f, 5.0f));

    const auto all = [&](const Bytes& progress, const Bytes& ship, const Bytes& meta) {
        return Made(progress, kills, currencies, ship, middle, meta, achievements);
    };
    const Bytes base = all(progress, ship, meta), none = Made(1, 0), noLadder = Made(4, 0);
    const auto withLadder = [&](const Bytes& ladder) { return Made(5, base, events, wheel, ladder, timers); };
    return {std::make_unique<db::Statistics>(),
            withLadder(ladder),
            R"({
        "progress": {"sector": 7, "highestSector": 9, "dimension": 2, "sectorKills": 31, "lastIdleReward": 259200,
            "lastSessionStart": 1728000000, "playTime": 55.5},
        "kills": {"enemies": {"h": 256, "l": 0, "u": 1}, "boss": {"h": 0, "l": 12, "u": 1}},
        "currencies": {"credits": {"sector": 1.0, "dimension": 2.0, "accumulated": 3.0}, "spentDarkMatter": 4.0},
        "ship": {"scrap": {"h": 0, "l": 100, "u": 1}, "fragments": {"h": 0, "l": 50, "u": 1},
            "convertedScrap": {"h": 0, "l": 20, "u": 1}},
        "consumables": {"data": [{"k": "3", "v": {"h": 0, "l": 6, "u": 1}}]},
        "dailyRaffle": {"takenRewards": 4, "lastDay": 432000, "currentMonth": 86400},
        "shop": {"spentCrystals": {"h": 0, "l": 80, "u": 1},
            "buyedPackages": {"data": [{"k": "bundle", "v": {"h": 0, "l": 2, "u": 1}}]},
            "buyedPremiumPackages": [{"pid": "starter", "tid": "GPA.1", "ts": 518400}]},
        "ads": {"offline": {"h": 0, "l": 3, "u": 1}, "chest": {"h": 0, "l": 4, "u": 1},
            "freeCrystalViews": [518400, 604800]},
        "tech": {"used": {"data": [{"k": "laser", "v": {"h": 0, "l": 9, "u": 1}}]}},
        "chests": {"chestsOpened": {"h": 0, "l": 11, "u": 1}, "lastChest": 604800, "currentChestId": "gold",
            "timestamps": [{"k": "gold", "v": 604800}]},
        "migration": {"migrated": ["PROG"]},
        "rating": {"timestamp": 172800, "count": 1, "answer": 3},
        "meta": {"installVersion": "1.5.0", "abGroup": "<none>", "name": "Zoe", "dsvgoAccepted": true,
            "dsvgoClientTimestamp": 77, "playerTrackingId": "ID_1", "installTs": 99},
        "achievements": {"taken": [{"k": "kills", "v": 2}], "seen": [{"k": "kills", "v": 3}]},
        "events": {"data": [{"k": "moon", "v": {"tokenDrops": [{"k": "10", "v": 5}, {"k": "20", "v": 6}],
            "takenReward": 1}}]},
        "wheelOfFortune": [{"k": "w", "v": {"lastUsed": 691200, "draws": 3}}],
        "eventProgress": {"data": [{"k": "moon", "v": {"id": "moon", "currentProgress": 3, "lastReset": 100,
            "resetCounter": 1, "bossDamage": 2.5, "takenBossReward": 2, "lastFight": 300}}]},
        "timers": {"data": [{"k": "OffenseResearch", "v": {"category": "OffenseResearch", "id": "hull-1", "ts": 500,
            "duration": 60.0, "extra": 5.0}}]}})",
            {{Made(1, base), Made(5, base, none, none, noLadder, none)},
             {Made(2, base, events), Made(5, base, events, none, noLadder, none)},
             {Made(3, base, events, wheel), Made(5, base, events, wheel, noLadder, none)},
             {Made(4, base, events, wheel, ladder), Made(5, base, events, wheel, ladder, none)},
             {Made(1, all(Made(1, progress1), Made(1, ship1), Made(1, meta1))),
              Made(5,
                   all(Made(2, progress1, Made(engine::DateTime(), 0.0)), Made(2, ship1, U(0)),
                       Made(4, meta1, false, 0, NullableText(), 0)),
                   none, none, noLadder, none)},
             {Made(1, all(progress, ship, Made(2, meta2))),
              Made(5, all(progress, ship, Made(4, meta2, NullableText(), 0)), none, none, noLadder, none)},
             {Made(1, all(progress, ship, Made(3, meta3))),
              Made(5, all(progress, ship, Made(4, meta3, 0)), none, none, noLadder, none)},
             {withLadder(Made(1, 1, ladder1)), withLadder(Made(4, 1, "moon", 1, ladder1, 0.0, 0, 0))},
             {withLadder(Made(2, 1, ladder2)), withLadder(Made(4, 1, "moon", 1, ladder2, 0, 0))},
             {withLadder(Made(3, 1, ladder3)), withLadder(Made(4, 1, "moon", 1, ladder3, 0))}}};
}

std::vector<Example> Examples() {
    std::vector<Example> examples;
    examples.push_back(InventoryExample());
    examples.push_back(ShipExample());
    examples.push_back(StatisticsExample());
    examples.push_back(
        {std::make_unique<db::TutorialData>(),
         Made(1, 3, "SEEN", GenericValue(true), "STEP", GenericValue(4), "FIRST", GenericValue(Day(3))),
         R"({"values": {"data": [{"k": "SEEN", "v": {"c": 1, "vb": true, "vi": 0}},
                            {"k": "STEP", "v": {"c": 2, "vb": false, "vi": 4}},
                            {"k": "FIRST", "v": {"c": 3, "vb": false, "vi": 259200}}]}})",
         {}});
    examples.push_back({std::make_unique<db::Messages>(),
                        Made(1, Made(1, 2, "gift", "sorry"), Made(1, 1, "news")),
                        R"({"broadcast": ["news"], "devMsg": ["gift", "sorry"]})",
                        {}});
    examples.push_back({std::make_unique<db::MQMessages>(),
                        Made(1, 2, "1700000000b", "1600000000a"),
                        R"({"ack": ["1700000000b", "1600000000a"]})",
                        {}});
    return examples;
}

TEST(DatabaseParts, FilesAndPartitionsHoldTheSame) {
    for (const Example& example : Examples()) {
        SCOPED_TRACE(example.partition);
        EXPECT_TRUE(Load(*example.fresh, example.file));
        EXPECT_EQ(Saved(*example.fresh), example.file);
        const auto partition = Json::Parse(example.partition);
        ASSERT_TRUE(partition);
        EXPECT_EQ(example.fresh->WritePartition().Write(1), partition->Write(1));
    }
    for (const Example& example : Examples()) {
        SCOPED_TRACE(example.partition);
        EXPECT_TRUE(example.fresh->ReadPartition(*Json::Parse(example.partition)));
        EXPECT_EQ(Saved(*example.fresh), example.file);
    }
}

TEST(DatabaseParts, OldVersionsKeepWhatTheyHad) {
    for (size_t part = 0; part < Examples().size(); ++part) {
        const size_t count = Examples()[part].older.size();
        for (size_t i = 0; i < count; ++i) {
            SCOPED_TRACE(testing::Message() << "part " << part << ", old form " << i);
            const Example example = std::move(Examples()[part]);
            EXPECT_TRUE(Load(*example.fresh, example.older[i].file));
            EXPECT_EQ(Saved(*example.fresh), example.older[i].rewritten);
        }
    }
}

TEST(DatabaseParts, DamagedFilesFailInsteadOfLoadingNonsense) {
    engine::LogRecorder log;
    engine::Random random(7);
    for (const Example& example : Examples()) {
        SCOPED_TRACE(example.partition);
        for (size_t size = 0; size < example.file.size(); ++size) {
            EXPECT_FALSE(Load(*example.fresh, engine::ByteView(example.file).first(size)));
            Bytes changed = example.file;
            changed[size] = static_cast<uint8_t>(random.Int(0, 256));
            Load(*example.fresh, changed);  // may be fine, but must end
        }
        Bytes newer = example.file;
        newer[0] = 99;
        EXPECT_FALSE(Load(*example.fresh, newer)) << "a file of a later format version is refused";
    }
    db::ShipData ship;
    const Bytes rest = Made(Made(1, 0), Made(1, 0, 0), Made(1, 0), Made(1, 0, 0), Made(1, 0, 0, 0));
    EXPECT_TRUE(Load(ship, Made(1, Made(1, 2, 0, 5, 1, 5), rest)));
    EXPECT_FALSE(Load(ship, Made(1, Made(1, 2, 0, 5, 0, 5), rest)))
        << "a file that lists one upgrade twice is refused";
    EXPECT_FALSE(Load(ship, Made(1, Made(3, 2, 0, 5, 1, 5), rest)))
        << "an inner record of a later format version is refused";
    db::TutorialData tutorial;
    EXPECT_FALSE(Load(tutorial, Made(1, 1, NullableText(), GenericValue(1))))
        << "a tutorial value without a key is refused";
}

TEST(DatabaseParts, PartitionsMayLackKeysButNotHoldWrongValues) {
    const auto reads = [](auto part, const char* text) { return part.ReadPartition(*Json::Parse(text)); };
    for (const Example& example : Examples()) EXPECT_TRUE(example.fresh->ReadPartition(*Json::Parse("{}")));
    EXPECT_TRUE(reads(db::ShipData(), R"({"upgrades": null, "unknown": 5, "boost": {"premium": {}}})"));
    EXPECT_FALSE(reads(db::ShipData(), R"([])"));
    EXPECT_FALSE(reads(db::ShipData(), R"({"upgrades": 5})"));
    EXPECT_FALSE(
        reads(db::ShipData(), R"({"upgrades": {"data": [{"k": "1", "v": 1}, {"k": "01", "v": 2}]}})"));
    EXPECT_FALSE(
        reads(db::ShipData(), R"({"techtree": {"data": [{"k": "a", "v": {}}, {"k": "a", "v": {}}]}})"));
    EXPECT_FALSE(reads(db::Inventory(), R"({"currencies": {"credits": "many"}})"));
    EXPECT_FALSE(reads(db::Inventory(),
                       R"({"friends": {"friendsCounter": {"entries": [{"id": "a"}, {"id": "a"}]}}})"));

    db::Inventory inventory;
    EXPECT_TRUE(inventory.ReadPartition(*Json::Parse(
        R"({"consumables": {"data": [{"k": "12", "v": 3}, {"k": "x", "v": 3}]},
            "energy": {"data": [{"k": "-1", "v": {"count": 9}}]}})")));
    EXPECT_EQ(inventory.Consumables.GetItemCount(velmora::ConsumableItemType::TimeWarp_12h), 3);
    EXPECT_EQ(inventory.promo.DontShowPopupToday, velmora::util::DateTimeUtil::kUnixStart);
    EXPECT_EQ(inventory.WritePartition()["consumables"]["data"].Items().size(), 1u)
        << "the item whose key isn't a number is dropped";
    EXPECT_TRUE(inventory.WritePartition()["energy"]["data"].Items().empty());

    db::MQMessages messages;
    EXPECT_TRUE(messages.ReadPartition(*Json::Parse(R"({"ack": ["1600000000a", "b", "1600000000a"]})")));
    EXPECT_EQ(messages.Count(), 2) << "an id that is listed twice is read once";
    EXPECT_TRUE(messages.RemoveAllBefore(1600000001));
    EXPECT_EQ(messages.Messages(), std::vector<std::string>{"b"});

    db::TutorialData tutorial;
    EXPECT_TRUE(tutorial.ReadPartition(*Json::Parse(
        R"({"values": {"data": [{"k": "A", "v": {"c": 4}}, {"k": "B", "v": {"c": 1, "vb": true}}]}})")));
    EXPECT_FALSE(tutorial.ExistsTutorialKey("A"));
    EXPECT_TRUE(tutorial.ExistsTutorialKey<bool>("B"));

    db::Statistics statistics;
    EXPECT_TRUE(statistics.ReadPartition(*Json::Parse(
        R"({"eventProgress": {"data": [{"k": "moon", "v": {"id": "sun", "currentProgress": 4}}]}})")));
    EXPECT_EQ(Json::Parse(statistics.WritePartition()["eventProgress"].Write())
                  ->Find("data")
                  ->Items()[0]["v"]["id"]
                  .Text(),
              "moon")
        << "the entry's key replaces the id that the entry holds";
}

}  // namespace
