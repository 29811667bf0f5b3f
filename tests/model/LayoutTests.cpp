// What was written by any version of the game reads back, from a file or from the backend.

#include <gtest/gtest.h>

#include <functional>
#include <memory>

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

/// One part of the player's data with something in every field, in each form in which it was ever stored.
/// When a part gets a new field, its current forms get it too, and the last binary form joins the old ones.
///
/// Binary forms are written by hand: Made(1, 2.5, "a") is the version 1, followed by two fields. A record
/// within another one is a Made of its own, with its own version.
struct Example {
    // Gives a fresh part behind the common base class, so the tests below can treat all parts
    // alike and no data carries over from one check to the next.
    std::function<std::unique_ptr<db::DatabasePart>()> makeEmpty;
    Bytes file;        // as this game saves it
    const char* json;  // the same as the backend holds it

    struct OldFile {
        const char* from;  // when it was written
        Bytes file;
        Bytes savedAgain;  // by this game: what didn't exist then is empty
    };
    // Stays empty for the tutorial and both kinds of messages, for which OldFilesKeepWhatTheyHad
    // then has nothing to check.
    std::vector<OldFile> oldFiles;
};

// A plain function for each part type, so that Empty<db::Inventory> can be put straight into
// makeEmpty.
template <class Part>
std::unique_ptr<db::DatabasePart> Empty() {
    return std::make_unique<Part>();
}

Example InventoryExample() {
    // The file's order differs from the backend's: credits, dark matter, collected dark matter,
    // crystals. Each number is different, so two swapped fields can't go unnoticed.
    const Bytes currencies = Made(1, 1e30, 2.0, 3.5, 4.0);
    // Version 1, then 2 entries as pairs of key and count: 3 has 5, 17 has 900. Other maps in
    // these examples are laid out the same way, with the number of entries first.
    const Bytes consumables = Made(1, 2, 3, 5, 17, 900);
    const Bytes settings = Made(1, 3, "SOUND", GenericValue(false), "VOLUME", GenericValue(0.25), "LANG",
                                GenericValue(std::string("DE")));
    // After the day on which the popup was hidden come the remembered ends, the counts and last
    // the active promotions. Day(4) is 4 * 86400 = 345600 in the backend's form.
    const Bytes promo = Made(1, Day(4), 1, "summer", Day(9), 1, "summer", 2, 1, "summer", Day(8), Day(9));
    const Bytes first = Made(currencies, consumables, settings, promo);

    // The friends got something in each of their four versions.
    const Bytes lists = Made(1, "anna", 1, 1, "ben", 100, 1, 1, "cleo", 200);
    // Two records in a row, each with its own version, day and count: 2 invites and 1 deletion on
    // day 1. They joined the format together, so the old forms below have both or neither.
    const Bytes counters = Made(1, 86400, 2, 1, 86400, 1), noCounters = Made(1, 0, 0, 1, 0, 0);
    const Bytes gifts = Made(1, 86400, 1, "gift_anna", 1), noGifts = Made(1, 0, 0);
    const Bytes suggested = Made(1, 86400, 1, "dora"), noneSuggested = Made(1, 0, 0);
    // The lists carry no version of their own, as they directly follow the version of the friends.
    // Within them each invite is a record with version 1, which explains the doubled 1 before
    // "ben" and "cleo": one entry, then its version.
    const Bytes friends = Made(4, lists, counters, gifts, suggested);
    const Bytes noFriends = Made(4, 0, 0, 0, noCounters, noGifts, noneSuggested);
    // Made passes on each value with its type, so types are part of the layout: the energy count
    // is a float, while the currencies are doubles. The entry's key 1 also serves as the type that
    // the backend's form repeats.
    const Bytes energy = Made(1, 1, 1, 5000, 3.5f), noEnergy = Made(1, 0);

    // Keeps the outer record at version 3 and swaps only the friends, because an inner record has
    // a version of its own and can be old inside a newer file.
    const auto withFriends = [&](const Bytes& friends) { return Made(3, first, friends, energy); };
    return {Empty<db::Inventory>,
            withFriends(friends),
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
            {{"before friends", Made(1, first), Made(3, first, noFriends, noEnergy)},
             {"before energy", Made(2, first, friends), Made(3, first, friends, noEnergy)},
             {"before friendships were counted", withFriends(Made(1, lists)),
              withFriends(Made(4, lists, noCounters, noGifts, noneSuggested))},
             {"before gifts were counted", withFriends(Made(2, lists, counters)),
              withFriends(Made(4, lists, counters, noGifts, noneSuggested))},
             {"before friends were suggested", withFriends(Made(3, lists, counters, gifts)),
              withFriends(Made(4, lists, counters, gifts, noneSuggested))}}};
}

Example ShipExample() {
    const Bytes upgrades = Made(1, 2, 0, 12, 3, 7), fragments = Made(1, 1, "wing-2", 40);
    // One version covers both maps: slot 2 holds the part "wing-2", and slot 2 also has style 4.
    const Bytes partsAndStyles = Made(1, 1, 2, "wing-2", 1, 2, 4);
    // "<empty>" is ordinary text here and has to survive in both forms. In the backend's form the
    // keys of this map are numbers, unlike the quoted keys of the upgrades.
    const Bytes abilities = Made(1, 2, 0, "laser", 1, "<empty>");
    const Bytes seen = Made(1, 1, "wing-2", 3, 2, "laser", "bomb");
    const Bytes first = Made(upgrades, fragments, partsAndStyles, abilities, seen);
    // Has no version, since the two forms below put a different one in front: 1 for the boosts
    // alone, 2 when the premium map follows. The values are 3 with 8, 0 with 12.5, and a count of
    // 2.
    const Bytes boosts = Made(1, 3, 8, 1, 0, 12.5, 2);
    // The premium map belongs to the boost record and has no version, so an empty one is a single
    // 0. The research in the next line is a record of its own, and its empty form is version 1 and
    // then 0.
    const Bytes premium = Made(1, 1, true), noPremium = Made(0);
    const Bytes research = Made(1, 1, "hull-1", 4), noResearch = Made(1, 0);
    return {Empty<db::ShipData>,
            Made(2, first, Made(2, boosts, premium), research),
            R"({
        "upgrades": {"data": [{"k": "0", "v": 12}, {"k": "3", "v": 7}]},
        "fragments": {"data": [{"k": "wing-2", "v": 40}]},
        "config": {"parts": {"data": [{"k": "2", "v": "wing-2"}]}, "styles": {"data": [{"k": "2", "v": 4}]}},
        "techs": {"data": [{"k": 0, "v": "laser"}, {"k": 1, "v": "<empty>"}]},
        "markers": {"parts": {"data": [{"k": "wing-2", "v": 3}]}, "tech": ["laser", "bomb"]},
        "boost": {"permanent": {"data": [{"k": "3", "v": 8}]}, "temporary": {"data": [{"k": "0", "v": 12.5}]},
            "bountyRushCount": 2, "premium": {"data": [{"k": "1", "v": true}]}},
        "techtree": {"data": [{"k": "hull-1", "v": {"level": 4}}]}})",
            {{"before research and boosts for money", Made(1, first, Made(1, boosts)),
              Made(2, first, Made(2, boosts, noPremium), noResearch)}}};
}

Example StatisticsExample() {
    // The backend splits a 64-bit number into a high and a low half. 1 << 40 is 256 * 2^32, so "h"
    // is 256 and "l" is 0; a number that fits in 32 bits wouldn't show whether the high half is
    // kept.
    const Bytes kills = Made(1, U(1) << 40, U(12)), currencies = Made(1, Made(1, 1.0, 2.0, 3.0), 4.0);
    // U makes the number 64 bits wide, as the field is; a bare 6 would be written as an int and
    // shift everything after it.
    const Bytes usedItems = Made(1, 1, 3, U(6)), raffle = Made(1, Day(5), Day(1), 4);
    const Bytes shop = Made(1, U(80), 1, "bundle", U(2), 1, Day(6), "starter", "GPA.1");
    const Bytes adverts = Made(1, U(3), U(4), 2, Day(6), Day(7)), usedAbilities = Made(1, 1, "laser", U(9));
    const Bytes chests = Made(1, U(11), Day(7), "gold", 1, "gold", Day(7));
    const Bytes migration = Made(1, 1, "PROG"), rating = Made(1, Day(2), 1, 3);
    const Bytes achievements = Made(1, 1, "kills", 2, 1, "kills", 3);

    // Three of the first records have got more fields since.
    const Bytes sectors = Made(7, 9, 2, 31, Day(3)), timePlayed = Made(Day(20000), 55.5);
    const Bytes scrap = Made(U(100), U(50)), convertedScrap = Made(U(20));
    const Bytes name = Made("1.5.0", "<none>", "Zoe"), consent = Made(true, 77), trackingId = Made("ID_1"),
                installedAt = Made(99);
    // What a field reads as when its file didn't have it yet. The types must match the full pieces
    // above: a double 0.0, a 64-bit zero, and a null text rather than an empty one for the
    // tracking id.
    const Bytes noTimePlayed = Made(engine::DateTime(), 0.0), noConvertedScrap = Made(U(0)),
                noConsent = Made(false, 0), noTrackingId = Made(NullableText()), notInstalled = Made(0);
    // Only the three records that exist in several forms are parameters; the other eleven are the
    // same each time. The order of the list is the order in the file, where the meta record comes
    // second to last.
    const auto firstRecords = [&](const Bytes& progress, const Bytes& ship, const Bytes& meta) {
        return Made(progress, kills, currencies, ship, usedItems, raffle, shop, adverts, usedAbilities,
                    chests, migration, rating, meta, achievements);
    };
    const Bytes progress = Made(2, sectors, timePlayed), ship = Made(2, scrap, convertedScrap);
    const Bytes first = firstRecords(progress, ship, Made(4, name, consent, trackingId, installedAt));

    // The others were added one after the other.
    const Bytes events = Made(1, 1, "moon", Made(1, 2, 10, 5, 20, 6, 1)), noEvents = Made(1, 0);
    const Bytes wheel = Made(1, 1, "w", Made(1, Day(8), 3)), noWheel = Made(1, 0);
    // Timers are stored without a key in front: after the number of entries the record follows at
    // once. The backend's key is the record's category.
    const Bytes timers = Made(1, 1, Made(1, "OffenseResearch", "hull-1", 500, 60.0f, 5.0f)),
                noTimers = Made(1, 0);
    // Id, progress, last reset and number of resets of one event. The pieces after it were added
    // one at a time, which the last three old files below go through.
    const Bytes bosses = Made("moon", 3, 100, 1), damage = Made(2.5), bossReward = Made(2),
                lastFight = Made(300);
    // Since version 4 the progress in each event has a key, and a version of its own.
    const Bytes eventProgress = Made(4, 1, "moon", Made(1, bosses, damage, bossReward, lastFight)),
                noEventProgress = Made(4, 0);
    // Varies only the progress in events. Up to version 3 an entry has no key and no version, and
    // the list's version tells which fields each entry has. Saved again, the entry gets its id
    // "moon" as the key.
    const auto withEventProgress = [&](const Bytes& eventProgress) {
        return Made(5, first, events, wheel, eventProgress, timers);
    };
    // For files that end after the first records: the four records added later are expected to be
    // present but empty.
    const auto withFirst = [&](const Bytes& first) {
        return Made(5, first, noEvents, noWheel, noEventProgress, noTimers);
    };

    return {Empty<db::Statistics>,
            withEventProgress(eventProgress),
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
            {{"before events", Made(1, first), withFirst(first)},
             {"before the wheel", Made(2, first, events),
              Made(5, first, events, noWheel, noEventProgress, noTimers)},
             {"before the progress in events", Made(3, first, events, wheel),
              Made(5, first, events, wheel, noEventProgress, noTimers)},
             {"before research took time", Made(4, first, events, wheel, eventProgress),
              Made(5, first, events, wheel, eventProgress, noTimers)},

             {"the first version of all records",
              Made(1, firstRecords(Made(1, sectors), Made(1, scrap), Made(1, name))),
              withFirst(firstRecords(Made(2, sectors, noTimePlayed), Made(2, scrap, noConvertedScrap),
                                     Made(4, name, noConsent, noTrackingId, notInstalled)))},
             {"before the tracking id", Made(1, firstRecords(progress, ship, Made(2, name, consent))),
              withFirst(firstRecords(progress, ship, Made(4, name, consent, noTrackingId, notInstalled)))},
             {"before the time of the installation",
              Made(1, firstRecords(progress, ship, Made(3, name, consent, trackingId))),
              withFirst(firstRecords(progress, ship, Made(4, name, consent, trackingId, notInstalled)))},

             {"before damage to event bosses", withEventProgress(Made(1, 1, bosses)),
              withEventProgress(Made(4, 1, "moon", Made(1, bosses, 0.0, 0, 0)))},
             {"before rewards for event bosses", withEventProgress(Made(2, 1, bosses, damage)),
              withEventProgress(Made(4, 1, "moon", Made(1, bosses, damage, 0, 0)))},
             {"before the last fight in an event", withEventProgress(Made(3, 1, bosses, damage, bossReward)),
              withEventProgress(Made(4, 1, "moon", Made(1, bosses, damage, bossReward, 0)))}}};
}

// Builds the examples anew on each call. In the tutorial's JSON "c" names the kind of the value, 1
// for a bool, 2 for an int and 3 for a time, and the texts and doubles that the settings have are
// absent. The messages are stored with "devMsg" first, and the ids in "ack" keep their order even
// though they aren't sorted.
std::vector<Example> Examples() {
    return {InventoryExample(),
            ShipExample(),
            StatisticsExample(),
            {Empty<db::TutorialData>,
             Made(1, 3, "SEEN", GenericValue(true), "STEP", GenericValue(4), "FIRST", GenericValue(Day(3))),
             R"({"values": {"data": [{"k": "SEEN", "v": {"c": 1, "vb": true, "vi": 0}},
                            {"k": "STEP", "v": {"c": 2, "vb": false, "vi": 4}},
                            {"k": "FIRST", "v": {"c": 3, "vb": false, "vi": 259200}}]}})",
             {}},
            {Empty<db::Messages>,
             Made(1, Made(1, 2, "gift", "sorry"), Made(1, 1, "news")),
             R"({"broadcast": ["news"], "devMsg": ["gift", "sorry"]})",
             {}},
            {Empty<db::MQMessages>,
             Made(1, 2, "1700000000b", "1600000000a"),
             R"({"ack": ["1700000000b", "1600000000a"]})",
             {}}};
}

// Goes both ways, from the file to JSON and from JSON to the file. A field that only one of the
// two forms reads or writes makes one of the comparisons fail.
TEST(DatabaseParts, FilesAndTheBackendHoldTheSame) {
    for (const Example& example : Examples()) {
        SCOPED_TRACE(example.json);
        const auto json = Json::Parse(example.json);
        // Ends the test here, because the result is dereferenced below.
        ASSERT_TRUE(json);

        const auto fromFile = example.makeEmpty();
        EXPECT_TRUE(Load(*fromFile, example.file));
        EXPECT_EQ(Saved(*fromFile), example.file);
        // Both sides are written by the same function, so line breaks and spaces in the example's
        // text don't count.
        EXPECT_EQ(fromFile->WritePartition().Write(1), json->Write(1));

        // Needs a part of its own: in the one loaded from the file, a key that ReadPartition
        // misses would still hold the right value.
        const auto fromBackend = example.makeEmpty();
        EXPECT_TRUE(fromBackend->ReadPartition(*json));
        EXPECT_EQ(Saved(*fromBackend), example.file);
    }
}

TEST(DatabaseParts, OldFilesKeepWhatTheyHad) {
    for (const Example& example : Examples())
        for (const Example::OldFile& old : example.oldFiles) {
            SCOPED_TRACE(old.from);
            const auto part = example.makeEmpty();
            EXPECT_TRUE(Load(*part, old.file));
            // Compares whole files, so it covers both the old values and the defaults of newer
            // fields, and shows that saving uses the current versions at each level.
            EXPECT_EQ(Saved(*part), old.savedAgain);
        }
}

TEST(DatabaseParts, DamagedFilesFailInsteadOfLoadingNonsense) {
    engine::LogRecorder log;
    // A fixed seed, so that a failure comes back with the same bytes in the next run.
    engine::Random random(7);
    for (const Example& example : Examples()) {
        SCOPED_TRACE(example.json);
        // Used again for all damaged forms of this example, so each load also has to cope with
        // what a failed one left behind.
        const auto part = example.makeEmpty();
        // Goes from the empty file to the one that lacks a single byte. The full length is left
        // out because it loads. The same index picks the byte to change, so each byte gets changed
        // once.
        for (size_t size = 0; size < example.file.size(); ++size) {
            EXPECT_FALSE(Load(*part, engine::ByteView(example.file).first(size)));
            Bytes changed = example.file;
            changed[size] = static_cast<uint8_t>(random.Int(0, 256));
            Load(*part, changed);  // may be fine, but must end
        }
        Bytes newer = example.file;
        // Each file starts with its version, and 99 is far above those in use here, which go up to
        // 5.
        newer[0] = 99;
        EXPECT_FALSE(Load(*part, newer)) << "a file of a later format version is refused";
    }
    db::ShipData ship;
    // The empty records that follow the upgrades in a ship file of version 1: fragments, parts and
    // styles, abilities, seen markers and boosts. There is no research, as that came with version
    // 2.
    const Bytes rest = Made(Made(1, 0), Made(1, 0, 0), Made(1, 0), Made(1, 0, 0), Made(1, 0, 0, 0));
    // Has to load, or the two refusals below would prove nothing: they differ from it only in a
    // repeated key and in the inner version.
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
    // Takes the part by value, so each call starts from a fresh one. The text must be valid JSON,
    // since the parsed result is dereferenced unchecked.
    const auto reads = [](auto part, const char* text) { return part.ReadPartition(*Json::Parse(text)); };
    for (const Example& example : Examples())
        EXPECT_TRUE(example.makeEmpty()->ReadPartition(*Json::Parse("{}")));
    // Null counts as a missing key, an unknown key is ignored, and a map may lack its "data".
    EXPECT_TRUE(reads(db::ShipData(), R"({"upgrades": null, "unknown": 5, "boost": {"premium": {}}})"));
    EXPECT_FALSE(reads(db::ShipData(), R"([])"));
    EXPECT_FALSE(reads(db::ShipData(), R"({"upgrades": 5})"));
    // Keys are compared as numbers: "1" and "01" are the same upgrade, and the file is refused
    // instead of letting one of them win.
    EXPECT_FALSE(
        reads(db::ShipData(), R"({"upgrades": {"data": [{"k": "1", "v": 1}, {"k": "01", "v": 2}]}})"));
    EXPECT_FALSE(
        reads(db::ShipData(), R"({"techtree": {"data": [{"k": "a", "v": {}}, {"k": "a", "v": {}}]}})"));
    EXPECT_FALSE(reads(db::Inventory(), R"({"currencies": {"credits": "many"}})"));
    EXPECT_FALSE(reads(db::Inventory(),
                       R"({"friends": {"friendsCounter": {"entries": [{"id": "a"}, {"id": "a"}]}}})"));

    // Entries with a key that can't be used are dropped without failing the rest: "x" isn't a
    // number, and -1 is no kind of energy. A key listed twice, in contrast, makes the whole read
    // fail.
    db::Inventory inventory;
    EXPECT_TRUE(inventory.ReadPartition(*Json::Parse(
        R"({"consumables": {"data": [{"k": "12", "v": 3}, {"k": "x", "v": 3}]},
            "energy": {"data": [{"k": "-1", "v": {"count": 9}}]}})")));
    EXPECT_EQ(inventory.Consumables.GetItemCount(velmora::ConsumableItemType::TimeWarp_12h), 3);
    // The text has no "promo" at all, so the field keeps its default.
    EXPECT_EQ(inventory.promo.DontShowPopupToday, velmora::util::DateTimeUtil::kUnixStart);
    EXPECT_EQ(inventory.WritePartition()["consumables"]["data"].Items().size(), 1u)
        << "the item whose key isn't a number is dropped";
    EXPECT_TRUE(inventory.WritePartition()["energy"]["data"].Items().empty());

    db::MQMessages messages;
    EXPECT_TRUE(messages.ReadPartition(*Json::Parse(R"({"ack": ["1600000000a", "b", "1600000000a"]})")));
    EXPECT_EQ(messages.Count(), 2) << "an id that is listed twice is read once";
    // The digits at the start of an id are its time: 1600000000 lies before 1600000001 and is
    // removed. "b" has no time and stays.
    EXPECT_TRUE(messages.RemoveAllBefore(1600000001));
    EXPECT_EQ(messages.Messages(), std::vector<std::string>{"b"});

    db::TutorialData tutorial;
    // The settings use kind 4 for doubles, but the tutorial doesn't take it. "A" is left out, the
    // read still succeeds, and "B" after it is kept.
    EXPECT_TRUE(tutorial.ReadPartition(*Json::Parse(
        R"({"values": {"data": [{"k": "A", "v": {"c": 4}}, {"k": "B", "v": {"c": 1, "vb": true}}]}})")));
    EXPECT_FALSE(tutorial.ExistsTutorialKey("A"));
    EXPECT_TRUE(tutorial.ExistsTutorialKey<bool>("B"));

    db::Statistics statistics;
    // The key and the id inside the entry disagree on purpose, to show which one counts.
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
