/*
 * Turns condition texts into lists of conditions, stores them as versioned records, reads those
 * back and evaluates them against a small made-up game. Write and Read translate records to and
 * from one line of text, so that stored forms can be compared as strings. The fixture authors the
 * few records that the texts name, and its List method parses a text the way a config field would.
 * Questions to the game go through the static Current pointers of the player, level and screen
 * worlds, which a test must set before it expects real answers. Event-driven conditions also share
 * the EventBus singleton, which is emptied before and after use.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "core/conditions/ApplicationConditions.h"
#include "core/conditions/ConditionText.h"
#include "core/conditions/ConditionWorld.h"
#include "core/conditions/GameConditionList.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/config/shop/PromotionConfig.h"
#include "core/events/EventBus.h"
#include "engine/Log.h"
#include "support/TestWorld.h"

namespace velmora {
namespace {

using engine::DateTime;

/// "v1 ints 2 1 3 10": all lists of a record that hold something. An empty reference is written "-".
std::string Write(const SerializableData& record) {
    std::ostringstream out;
    out << "v" << record.Version();
    // Each value gets one space in front, even an empty string. The three trailing spaces after
    // "strings" in one of the expected records below are therefore three empty strings, and
    // shortening them would break the comparison.
    const auto add = [&](const char* name, const auto& list) {
        if (!list.values.empty()) out << " " << name;
        for (const auto& value : list.values) out << " " << value;
    };
    add("ints", record.Integers);
    add("strings", record.Strings);
    add("bools", record.Bools);
    add("floats", record.Floats);
    add("doubles", record.Doubles);
    if (!record.Objects.values.empty()) out << " objects";
    for (const auto& object : record.Objects.values)
        out << " " << (object.asset ? object.asset->Path() : "-");
    return out.str();
}

// Reverses Write for records without floats: that name isn't among the words recognised below, so
// it would be taken for a value. Words are split at white space, so a string with a blank in it
// can't be read back either. The text must begin with the "v" that substr skips; an empty text
// throws.
SerializableData Read(const std::string& text) {
    std::istringstream in(text.substr(1));
    int version = 0;
    in >> version;
    SerializableData record(version);
    std::string list;
    // A list name only switches the target, and the words after it go there until the next name.
    // "v3 ints 3 3 3 2 doubles 5 objects gems -" pushes four ints, one double, the record gems and
    // a null reference. A name must come before the first value, because without one the value
    // would be loaded as a record.
    for (std::string word; in >> word;) {
        if (word == "ints" || word == "strings" || word == "bools" || word == "doubles" || word == "objects")
            list = word;
        else if (list == "ints")
            record.PushInt(std::stoi(word));
        else if (list == "strings")
            record.PushString(word);
        else if (list == "bools")
            record.PushBool(word == "1");
        else if (list == "doubles")
            record.PushDouble(std::stod(word));
        else
            record.PushObject(word == "-" ? nullptr : engine::Assets::Load<engine::Record>(word));
    }
    return record;
}

// Answers with fixed numbers that AsksTheGame repeats in its texts, so a changed number here needs
// a change there. Where an answer depends on its argument, the test can tell whether the condition
// passed on the right one.
struct FakePlayer : engine::Living, PlayerWorld {
    int32_t CurrentSector() const override { return 10; }
    int32_t HighestSector() const override { return 12; }
    int32_t CurrentDimension() const override { return 2; }
    // Fewer than the 23 killed below. The test still expects enemiesLeft == 0, so the difference
    // of -3 must not come through.
    int32_t EnemyCount() const override { return 20; }
    int32_t EnemiesKilledInSector() const override { return 23; }
    double GetAmount(Currency currency) const override { return currency == Currency::Credits ? 1000 : 5; }
    double GetAmount(ConsumableItemType item) const override {
        return item == ConsumableItemType::Scrap ? 7 : 1;
    }
    // The same for each item, and the condition adds up its items: purchases(gems, gems) is 2 + 2
    // = 4, while purchases without an item comes to nothing.
    int32_t PurchaseCount(const PremiumShopItemConfig&) const override { return 2; }
    // Null asks about the last purchase of whatever item: secondsSincePurchase gets 50, and
    // secondsSincePurchase(gems) gets 100.
    DateTime LastPurchase(const PremiumShopItemConfig* item) const override { return Ago(item ? 100 : 50); }
    int32_t PropertyLevel(ShipPropertyType property) const override { return static_cast<int32_t>(property); }
    // Ten levels cost 1000, exactly the Credits that GetAmount reports, and eleven cost 1100. That
    // puts affordable(Missile, 10) and affordable(Missile, 11) on either side of the limit.
    double UpgradeCost(ShipPropertyType, int32_t levels) const override { return levels * 100; }
    int32_t FragmentCount(const ShipPartConfig&) const override { return 4; }
    int32_t BoostCount(BoostType) const override { return 3; }
    bool IsObjectiveCompleted(ObjectiveType type) const override { return type == ObjectiveType::UseBurst; }
    int32_t CompletedObjectiveCount() const override { return 6; }
    bool AreObjectivesActive() const override { return false; }
    int32_t PromotionCount(const PromotionConfig* promotion) const override { return promotion ? 1 : 9; }
    DateTime LastPromotion(const PromotionConfig& promotion) const override {
        return Ago(promotion.Id == "starter" ? 1000 : 10);
    }
    bool IsPromotionRunning(const PromotionConfig& promotion) const override {
        return promotion.Id == "starter";
    }
    bool HasTutorialKey(const std::string& key) const override { return key == "SEEN"; }
    // An unknown key has no time at all. The condition must treat that as very long ago, since
    // secondsSinceTutorial(NEVER) > 1e9 is expected to hold.
    std::optional<DateTime> TutorialTime(const std::string& key) const override {
        return key == "SEEN" ? std::optional(Ago(60)) : std::nullopt;
    }
    // Holds one button at a time, and a second call replaces the first. A test taps the button by
    // calling the callback kept here.
    void WaitForButton(const std::string& buttonId, engine::Callback<> tapped) override {
        waitsFor = buttonId;
        callback = std::move(tapped);
    }
    // Forgets the callback only if it is the one that was registered. An empty callback after
    // UnregisterEvents thus proves that the condition handed back the same one.
    void StopWaitingForButton(const std::string&, const engine::Callback<>& tapped) override {
        if (callback == tapped) callback = nullptr;
    }
    std::string TestGroup() const override { return "eco_v2_test"; }

    // Counts back from the engine's clock. Comparisons such as secondsSincePurchase == 50 hold
    // only while that clock stands still between this call and the evaluation.
    static DateTime Ago(double seconds) {
        return engine::TheClock().UtcNow() - engine::TimeSpan::FromSeconds(seconds);
    }
    std::string waitsFor;
    engine::Callback<> callback;
};

struct FakeLevel : engine::Living, LevelWorld {
    std::optional<LevelState> SectorState() const override { return LevelState::BossWon; }
    int32_t RepairsUsed() const override { return 1; }
    // An empty string means that the slot is free. ability(1), which names no ability, is expected
    // to be true for such a slot, and ability(0) false because of the bomb.
    std::string AbilityInSlot(int32_t slot) const override { return slot == 0 ? "bomb" : ""; }
};

struct FakeScreens : engine::Living, ScreenWorld {
    LifecycleState State() const override { return LifecycleState::Hangar; }
    // Tells two cases apart: an empty string is a layer with nothing open, so screen(Tutorial) is
    // true, while nullopt is no answer at all. In the second case even "not screen(Orvex_Layer)"
    // must be false, so negation may not turn a missing answer into a yes.
    std::optional<std::string> CurrentScreenId(ScreenType layer) const override {
        if (layer == ScreenType::Orvex_Layer) return std::nullopt;
        return layer == ScreenType::Menu ? "shop-id" : "";
    }
};

struct FakeScript : ConditionContext {
    // A variable without a value must fail its comparison instead of counting as 0; otherwise
    // variable(other) < 1000 would be true.
    std::optional<double> GetVariable(const std::string& name) const override {
        return name == "shots" ? std::optional(3.0) : std::nullopt;
    }
    std::optional<double> HealthFraction() const override { return 0.25; }
};

struct ConditionTest : testing::Test {
    ConditionTest() {
        // This Id is also what FakeScreens reports for the Menu layer. The two must stay equal for
        // screen(Menu, Shop) to be true.
        test.Author("templates/Shop.json", R"({ "Prefetchable": { "Id": "shop-id" } })");
        test.Author("gems.json", R"({ "type": "PremiumShopItemConfig", "Id": "gems" })");
        test.Author("starter.json", R"({ "type": "PromotionConfig", "Id": "starter" })");
        test.Author("sale.json", R"({ "type": "PromotionConfig", "Id": "sale" })");
        test.Author("nova.json", R"({ "type": "EventConfig", "Id": "nova" })");
        test.Author("boost.json",
                    R"({ "type": "PermanentBoostConfig", "Type": "HullInc", "Value": {}, "Cost": {} })");
    }
    // Goes through FieldTraits, so a text is read as it would be from a config file. A fault fails
    // the test but doesn't stop it, and the list is returned as far as it was read; callers that
    // index into it check its size first.
    GameConditionList List(const std::string& text) {
        engine::Faults faults;
        engine::FieldReader reader("x.json", faults);
        GameConditionList list;
        engine::FieldTraits<GameConditionList>::Read(list, text, reader);
        for (const engine::Fault& fault : faults) ADD_FAILURE() << text << ": " << fault.what;
        return list;
    }
    TestWorld test;
};

// Pins the stored form of each kind, because records that were saved earlier have to stay
// readable. A change to Serialize that breaks a line here needs a new version and a way to read
// the old one.
TEST_F(ConditionTest, EachKindHasItsStoredForm) {
    const std::string shopGuid = WeakPrefetchableReference("Shop").GetGUID();
    // The first int is the kind. Comparators are stored as 0 to 4 in the order <, <=, ==, >=, >,
    // so enemyHealth < 0.5 holds 0 and sector >= 10 holds 3. Times are seconds since 1970 in an
    // int: 2026-12-24 18:00 is 1798135200, while a time in 2040 doesn't fit and is capped at
    // 2147483647 instead of wrapping to a negative number.
    const std::pair<std::string, std::string> kinds[] = {
        {"not tutorial(SEEN)", "v2 ints 1 0 1 0 strings SEEN floats 0"},
        {"secondsSinceTutorial(SEEN) > 30", "v2 ints 1 1 0 4 strings SEEN floats 30"},
        {"sector >= 10", "v1 ints 2 1 3 10"},
        {"items(Scrap) < 5", "v4 ints 3 8 17 0 0 doubles 5"},
        {"purchases(gems) >= 1", "v4 ints 3 3 14 3 1 doubles 1 objects gems"},
        {"objectiveDone(UseBurst)", "v2 ints 4 0 9 0 0 0"},
        {"level(Hull) >= 4", "v3 ints 5 0 3 3 4 0 objects -"},
        {"testGroup != 'a b'", "v1 ints 7 0 1 strings a b"},
        {"ability(2)", "v1 ints 8 0 2 0 objects -"},
        {"enemyHealth < 0.5", "v1 ints 9 0 0 doubles 0.5"},
        {"variable(shots) == 3", "v1 ints 10 2 strings shots doubles 3"},
        {"latestPromotion(sale, starter, sale)", "v2 ints 11 2 0 0 2 doubles 0 objects sale starter sale"},
        {"bossHealth <= 0.5", "v1 ints 12 0 1 doubles 0.5"},
        {"rewards(ShipPart)", "v2 ints 13 0 1"},
        {"notification(Mailbox)", "v1 ints 15 8"},
        {"levelState(BossWon)", "v2 ints 16 7"},
        {"tapped(BACK_BUTTON)", "v1 ints 17 strings BACK_BUTTON"},
        {"screen(Menu, Shop)", "v2 ints 18 2 0 strings " + shopGuid + " Shop shop-id"},
        {"state(Hangar)", "v1 ints 19 11"},
        {"boosts(boost) >= 2", "v1 ints 20 3 2 objects boost"},
        {"utcTime >= '2026-12-24 18:00'", "v1 ints 21 1798135200 3 bools 0"},
        {"utcTime >= '2040-02-03 04:05'", "v1 ints 21 2147483647 3 bools 0"},
        {"event(nova)", "v1 ints 22 bools 1 objects nova"},
    };
    for (const auto& [text, stored] : kinds) {
        const GameConditionList list = List(text);
        ASSERT_EQ(list.Conditions.size(), 1u) << text;
        EXPECT_EQ(Write(list.Conditions[0]->Serialize()), stored) << text;
        // Reading and storing again must give the same text. A field that is written but not read
        // would come back with its default and show up here.
        const auto back = ReadCondition(list.Conditions[0]->Serialize());
        ASSERT_TRUE(back) << text;
        EXPECT_EQ(Write(back->Serialize()), stored) << text;
        // The conditions hang on pointers, so a copy of the list has to bring over the fields of
        // each one. Storing the copy shows whether one was lost.
        const GameConditionList copy = list;
        EXPECT_EQ(Write(copy.Conditions[0]->Serialize()), stored) << "the copy of " << text;
    }
}

// Reads records of other versions and compares what the condition then writes, which is the
// current version with the gaps filled. For example, "v1 ints 3 1 3 doubles 5" comes back as v4
// with two more ints, the last one being the number of its objects, here 0.
TEST_F(ConditionTest, OldRecordsStayReadable) {
    // A reference to a record of the wrong kind becomes empty, as gems does in a promotion
    // condition. Some kinds also translate their numbers: a level state of 2 in version 1 is 8 in
    // version 2.
    const std::pair<const char*, const char*> records[] = {
        {"v1 ints 1 0 1 strings SEEN", "v2 ints 1 0 1 0 strings SEEN floats 0"},
        {"v1 ints 3 1 3 doubles 5", "v4 ints 3 1 14 3 0 doubles 5"},
        {"v2 ints 3 3 3 doubles 5 objects gems", "v4 ints 3 3 14 3 1 doubles 5 objects gems"},
        {"v3 ints 3 3 3 2 doubles 5 objects gems -", "v4 ints 3 3 14 3 2 doubles 5 objects gems -"},
        {"v1 ints 4 9 1 1", "v2 ints 4 0 9 1 1 0"},
        {"v1 ints 5 0 3 4 7", "v3 ints 5 0 3 4 7 0 objects -"},
        {"v2 ints 5 1 3 4 7 1", "v3 ints 5 1 3 4 7 1 objects -"},
        {"v1 ints 6 1 1", "v1 ints 6 1 1"},
        {"v1 ints 11 3 0 doubles 2 objects sale", "v2 ints 11 3 0 0 0 doubles 2 objects sale"},
        {"v2 ints 11 3 0 0 0 doubles 2 objects gems", "v2 ints 11 3 0 0 0 doubles 2 objects -"},
        {"v1 ints 13 9", "v2 ints 13 9 0"},
        {"v1 ints 16 2", "v2 ints 16 8"},
        {"v1 ints 16 4", "v2 ints 16 0"},
        {"v1 ints 18 2 1 objects gems", "v2 ints 18 2 1 strings   "},
        // written by a later version of the game
        {"v7 ints 2 1 3 10", "v1 ints 2 1 3 10"},
        {"v7 ints 16 7", "v2 ints 16 0"},
        {"v7 ints 22 bools 1 objects nova", "v1 ints 22 bools 0 objects -"},
    };
    for (const auto& [old, now] : records) {
        const auto condition = ReadCondition(Read(old));
        ASSERT_TRUE(condition) << old;
        EXPECT_EQ(Write(condition->Serialize()), now) << old;
    }
    // An unknown kind gives null instead of a failure. Lists rely on this to leave out conditions
    // that no longer exist.
    EXPECT_EQ(ReadCondition(Read("v1 ints 99 1")), nullptr);
    EXPECT_EQ(ReadCondition(Read("v1 ints 0")), nullptr);
}

TEST_F(ConditionTest, ListsAreStoredWithinOtherRecords) {
    // "and" puts conditions side by side in one list, while a bracket with "or" becomes one
    // OrCondition with a list for each alternative. This text gives two conditions; the second has
    // two lists, and the last of those holds another OrCondition.
    const GameConditionList list = List("sector >= 10 and (dimension > 1 or (sector < 3 or state(Hangar)))");
    ASSERT_EQ(list.Conditions.size(), 2u);
    SerializableData record(1);
    // Strings on both sides of the list show that DeserializeFrom takes exactly what SerializeTo
    // added. Values are read in the order in which they were pushed, so one string too many or too
    // few would spoil "after".
    record.PushString("before");
    list.SerializeTo(record);
    record.PushString("after");
    EXPECT_EQ(record.ReadString(), "before");
    GameConditionList back;
    back.DeserializeFrom(record);
    EXPECT_EQ(record.ReadString(), "after");
    EXPECT_EQ(back.UniqueId, list.UniqueId);
    EXPECT_EQ(list.UniqueId.size(), 36u);
    ASSERT_EQ(back.Conditions.size(), 2u);
    EXPECT_EQ(Write(back.Conditions[1]->Serialize()), Write(list.Conditions[1]->Serialize()));
    // The cast to a reference throws if the condition is of another class, so a wrong kind fails
    // the test here instead of being used.
    const auto& outer = dynamic_cast<const OrCondition&>(*back.Conditions[1]);
    ASSERT_EQ(outer.Lists.size(), 2u);
    EXPECT_EQ(dynamic_cast<const OrCondition&>(*outer.Lists[1].Conditions[0]).Lists.size(), 2u);

    SerializableData old(1);  // without marker and id; one of the kinds is gone
    old.PushInt(2);
    old.PushSerializableData(Read("v1 ints 99"));
    old.PushSerializableData(Read("v1 ints 19 11"));
    // The list is filled a second time, so its two conditions must be replaced and not added to.
    // Kind 99 is dropped, which leaves one. The old form carries no id, so the list keeps the one
    // it had.
    back.DeserializeFrom(old);
    EXPECT_EQ(back.Conditions.size(), 1u);
    EXPECT_EQ(back.UniqueId, list.UniqueId);

    SerializableData oldOr(1);
    oldOr.PushInt(14);
    // The lists follow the kind directly, without a number that says how many there are.
    // ReadCondition has to find both by itself.
    for (const char* text : {"sector < 3", "state(Hangar)"}) List(text).SerializeTo(oldOr);
    const auto either = ReadCondition(oldOr);
    EXPECT_EQ(dynamic_cast<const OrCondition&>(*either).Lists.size(), 2u);
}

TEST_F(ConditionTest, AsksTheGame) {
    const FakeScript script;
    // A list asks whether all its conditions hold, so an empty one is true. An OrCondition needs
    // one that holds, so without lists it is false.
    EXPECT_TRUE(GameConditionList().Evaluate());
    EXPECT_FALSE(OrCondition().Evaluate(nullptr));
    // Has to come before the fakes are assigned. "not screen(Menu)" belongs here because negation
    // must not make a question without an answer true.
    for (const char* text : {"sector >= 0", "ability(1)", "state(Hangar)", "not screen(Menu)"})
        EXPECT_FALSE(List(text).Evaluate()) << text << ": false until the game can answer";

    FakePlayer player;
    FakeLevel level;
    FakeScreens screens;
    PlayerWorld::Current = &player;
    LevelWorld::Current = &level;
    ScreenWorld::Current = &screens;
    // The dates bracket the test clock, which must lie on 2026-03-02 before 12:01. The year 2300
    // doesn't fit into the stored int; capped, it still lies in the future, whereas a wrapped
    // value would make the comparison false.
    const std::pair<const char*, bool> questions[] = {
        {"sector == 10 and highestSector == 12 and dimension == 2 and ascensions == 1", true},
        {"enemiesLeft == 0 and enemiesKilled == 23 and bossRepairs == 1", true},
        {"sector > 10", false},
        {"credits >= 1000 and crystals < 6 and scrap == 7 and repairKits == 1 and items(Scrap) > 6", true},
        {"purchases(gems, gems) == 4", true},
        {"purchases >= 1", false},
        {"secondsSincePurchase == 50 and secondsSincePurchase(gems) == 100", true},
        {"objectiveDone(UseBurst) and not objectiveDone(UseDeflect) and objectivesDone > 5", true},
        {"objectivesActive", false},
        {"level(Hull) == 3 and affordable(Missile, 10) and not affordable(Missile, 11)", true},
        {"boosts(boost) == 3", true},
        {"promotions == 9 and promotions(sale) == 1 and secondsSincePromotion(starter) == 1000", true},
        {"latestPromotion(sale, starter, sale) and promotion(starter) and not promotion(sale)", true},
        {"latestPromotion(sale)", false},
        {"tutorial(SEEN) and secondsSinceTutorial(SEEN) == 60 and secondsSinceTutorial(NEVER) > 1e9", true},
        {"testGroup == eco_v2_test", true},
        {"levelState(BossWon) and not ability(0) and ability(1)", true},
        {"state(Hangar) and screen(Menu, Shop) and not screen(Menu) and screen(Tutorial)", true},
        {"not screen(Orvex_Layer)", false},
        {"enemyHealth < 0.5 and variable(shots) == 3", true},
        {"variable(other) < 1000", false},
        {"utcTime >= 2026-03-02 and utcTime < '2026-03-02 12:01'", true},
        {"utcTime < 2300-01-01", true},
        {"event(nova)", false},
        {"sector > 10 or dimension > 2 or testGroup == eco_v2_test", true},
        {"sector > 10 and dimension > 1 or sector < 10", false},
        {"sector == 10 and (dimension > 2 or dimension < 3)", true},
    };
    for (const auto& [text, answer] : questions) EXPECT_EQ(List(text).Evaluate(&script), answer) << text;
    EXPECT_FALSE(List("enemyHealth < 0.5").Evaluate()) << "without a script there is no enemy";

    // No comparator has the number 7. With 1 and 1 the operators <=, == and >= would all say true,
    // so false shows that an unknown one matches none of them.
    EXPECT_FALSE(eval(static_cast<GameConditionNumericComparator>(7), 1, 1));
}

TEST_F(ConditionTest, AnOfferEndsOnceItIsBought) {
    // Reads the game's own promotions instead of authored ones. This has to be set before the
    // first of them is loaded.
    engine::Platform::Current().assetFolder = SOURCE_DIR "/assets";
    FakePlayer player;  // has bought all there is
    PlayerWorld::Current = &player;
    for (const char* name : {"StarterOffer", "CreditsDoubler", "DamageDoubler"}) {
        const auto offer = engine::Assets::Load<PromotionConfig>("Config/Promotions/" + std::string(name));
        ASSERT_TRUE(offer);
        // HasStopCondition must be asked as well: an empty list evaluates to true, so an offer
        // without a stop condition would pass otherwise.
        EXPECT_TRUE(offer->HasStopCondition && offer->StopCondition.Evaluate()) << name;
        // The start condition has to be false at the same time, or an offer that was just stopped
        // by the purchase could begin again.
        EXPECT_FALSE(offer->Condition.Evaluate()) << name;
    }
}

TEST_F(ConditionTest, SomeKindsNoticeEventsOnlyWhileTheyWait) {
    FakePlayer player;
    PlayerWorld::Current = &player;
    EventBus& bus = EventBus::Instance();
    // The bus outlives single tests and remembers last events. A boss's health left over from
    // elsewhere would make the first check below true.
    bus.ClearLastEvents();
    GameConditionList boss = List("bossHealth < 0.5");
    EXPECT_FALSE(boss.Evaluate());
    bus.Send(eventbus::BossHealthChangedEvent{0.4});
    EXPECT_TRUE(boss.Evaluate()) << "the last event about a boss's health counts";

    GameConditionList all =
        List("bossHealth < 0.5 and rewards(Done) and notification(Mailbox) and tapped(BACK)");
    // From here on the conditions listen, and the tap condition hands its callback to the player.
    // The boss condition could already rely on the 0.4 sent above, but the other three have
    // noticed nothing yet, so the list is false.
    all.RegisterEvents();
    EXPECT_FALSE(all.Evaluate());
    EXPECT_EQ(player.waitsFor, "BACK");
    bus.Send(eventbus::BossHealthChangedEvent{0.3});
    bus.Send(eventbus::RewardStateEvent{RewardAnimOrder::Done});
    bus.Send(eventbus::NotificationEvent{NotificationType::Mailbox});
    // Three of the four have been noticed, and the tap is still missing. Only the callback below
    // completes the list.
    EXPECT_FALSE(all.Evaluate());
    player.callback();
    EXPECT_TRUE(all.Evaluate());
    EXPECT_FALSE(GameConditionList(all).Evaluate())
        << "a copy doesn't take over the events that were noticed";
    // What was noticed stays noticed after listening ends. The reward event that follows has
    // another state than Done, and the list must remain true.
    all.UnregisterEvents();
    bus.Send(eventbus::RewardStateEvent{RewardAnimOrder::Credits});
    EXPECT_TRUE(all.Evaluate());
    EXPECT_FALSE(player.callback);
    bus.ClearLastEvents();
}

TEST_F(ConditionTest, SaysWhatIsWrongWithAText) {
    // Each text has one mistake, and the message must name the word at fault where there is one.
    // 1.5 and 1e30 are both numbers but get the same message, the first for its fraction and the
    // second because no int can hold it.
    const std::pair<const char*, const char*> texts[] = {
        {"", "the condition stops in the middle"},
        {"sector", "\"sector\" must be compared with <, <=, ==, >= or >"},
        {"sector >= ", "a value is missing"},
        {"sector >= ten", "\"ten\" is no number"},
        {"sector >= 1.5", "a whole number belongs here"},
        {"sector >= 1e30", "a whole number belongs here"},
        {"sectors >= 1", "there is no condition \"sectors\""},
        {"sector >= 1 dimension >= 1", "\"dimension\" is one word too many"},
        {"sector >= 1 and", "the condition stops in the middle"},
        {"(sector >= 1", "a bracket isn't closed"},
        {"not sector >= 1", "\"sector\" can't be turned round with \"not\""},
        {"tutorial", "\"tutorial\" needs more in its brackets"},
        {"tutorial(A, B)", "\"tutorial\" doesn't know what to do with \"B\""},
        {"credits(gems) > 1", "\"credits\" doesn't know what to do with \"gems\""},
        {"tutorial(A) == 1", "\"tutorial\" can't be compared"},
        {"tutorial('A)", "a ' is missing"},
        {"items(Gold) > 1", "unknown value \"Gold\""},
        {"event(gems)", "\"gems\" is of another kind"},
        {"event(missing)", "there is no record \"missing\""},
        {"utcTime > 2026-13-01", "a date like \"2026-12-24\" or \"2026-12-24 18:00\" belongs here"},
    };
    engine::LogRecorder log;
    for (const auto& [text, expected] : texts) {
        std::string fault;
        EXPECT_FALSE(ReadConditionText(text, fault)) << text;
        EXPECT_EQ(fault, expected) << text;
    }
    std::string fault;
    // A parser that calls itself for each bracket would run out of stack at this depth. It must
    // give up with a fault instead; which one doesn't matter here.
    EXPECT_FALSE(ReadConditionText(std::string(100'000, '('), fault));
}

}  // namespace
}  // namespace velmora
