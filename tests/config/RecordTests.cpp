/*
 * Checks how config records answer questions about sectors, ship parts, shop items, research,
 * events, achievements and devices, and what they report when badly filled in. Most tests build a
 * record in memory, set its fields directly and compare its answers at the edges of a range, a
 * time span or a list. Where time or the platform matters, a TestPlatform is created first and its
 * clock, random state or platform data is read or changed during the test. Records that can be
 * wrong are run through Complaints, where an empty result means that nothing was found. The last
 * test goes through a TestWorld instead, since it needs a config found among authored assets.
 */
#include <gtest/gtest.h>

#include "core/conditions/ConditionWorld.h"
#include "core/config/GlobalConfig.h"
#include "core/config/device/DeviceSpecificConfig.h"
#include "core/config/events/EventConfig.h"
#include "core/config/level/EnemyGroupsConfig.h"
#include "core/config/progress/AchievementConfig.h"
#include "core/config/research/TechtreeEntryConfig.h"
#include "core/config/research/TechtreeQueryUtil.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/config/shop/ShopBundleConfig.h"
#include "core/config/shop/WheelOfFortuneEntryList.h"
#include "engine/Log.h"
#include "support/TestWorld.h"

namespace velmora {
namespace {

using engine::DateTime;

// At(12) is exactly the moment the clock starts with, so using it as a start or an end tests
// whether that bound is included.
GameDateTime At(int hour, int minute = 0) {
    return {DateTime::FromDate(2026, 3, 2, hour, minute).ticks};  // the test's clock shows this day, at 12:00
}

// Check appends to the vector it is given, so starting with an empty one yields just this record's
// complaints, in the order they were found.
std::vector<std::string> Complaints(const engine::Record& record) {
    std::vector<std::string> complaints;
    record.Check(complaints);
    return complaints;
}

// ---- sectors ----

/// A block with one wave for all its sectors and a boss in the last one.
std::shared_ptr<EnemyBlockConfig> MakeBlock(int32_t length, std::shared_ptr<engine::Template> group) {
    auto block = std::make_shared<EnemyBlockConfig>();
    // Offsets within a block count from 1 and both ends of the range belong to it, so a length of
    // 5 covers offsets 1 to 5 with the boss at 5.
    block->EnemyBlocks.Entries = {{{1, length}, {group}, {}}};
    block->BossList.Entries = {{{length}, {group}}};
    return block;
}

TEST(EnemyGroupsTest, SomeBlocksComeOnceAndTheOthersForEver) {
    TestPlatform platform;
    const auto a = std::make_shared<engine::Template>();
    const auto b = std::make_shared<engine::Template>();
    const auto c = std::make_shared<engine::Template>();
    EnemyGroupsConfig config;
    // The flag tells whether a block repeats. The first covers sectors 1 to 10 once, then the
    // other two alternate in a cycle of ten: 11 to 15 is b, 16 to 20 is c, 21 to 25 is b again.
    config.EnemyBlocks = {{false, MakeBlock(10, a)}, {true, MakeBlock(5, b)}, {true, MakeBlock(5, c)}};
    EXPECT_TRUE(Complaints(config).empty());
    // Sector 0 gets the first block's group as well. For 2'000'000'000, taking off the 10 single
    // sectors leaves 1'999'999'990, a multiple of the cycle of ten, so it is the cycle's last
    // sector and belongs to c.
    const std::pair<int32_t, const engine::Template*> sectors[] = {
        {0, a.get()},  {1, a.get()},  {10, a.get()}, {11, b.get()},
        {16, c.get()}, {21, b.get()}, {26, c.get()}, {2'000'000'000, c.get()},
    };
    for (const auto& [sector, group] : sectors)
        EXPECT_EQ(config.GetEnemyGroup(sector).get(), group) << sector;
    for (const int32_t sector : {10, 15, 20, 25}) EXPECT_TRUE(config.HasBoss(sector)) << sector;
    for (const int32_t sector : {-1, 0, 1, 11, 16, 24}) EXPECT_FALSE(config.HasBoss(sector)) << sector;

    // Only the block that comes once is left, so sector 11 has neither a group nor a boss.
    config.EnemyBlocks.resize(1);
    EXPECT_EQ(config.GetEnemyGroup(11), nullptr);
    EXPECT_FALSE(config.HasBoss(11));
    EXPECT_EQ(Complaints(config).size(), 1u) << "without a repeated block the sectors come to an end";
}

TEST(EnemyGroupsTest, SpecialWavesKeepToTheirTime) {
    TestPlatform platform;
    ConstrainedCommandGroup special;
    // Sets the constraint and span on the shared special group and asks it at the clock's current
    // time. The group keeps these values until the next call.
    const auto isEnabled = [&](ConstrainedCommandGroup::ConstrainType constraint, GameDateTime from,
                               GameDateTime to) {
        special.Constraint = constraint;
        special.From = from;
        special.To = to;
        return special.IsEnabled();
    };
    using Type = ConstrainedCommandGroup::ConstrainType;
    EXPECT_TRUE(isEnabled(Type::Timed_UTC, At(11), At(13)));
    EXPECT_FALSE(isEnabled(Type::Timed_UTC, At(12), At(13))) << "the start itself is excluded";
    // The end is excluded too: at 12:00 a span from 11:00 to 12:00 is already over.
    EXPECT_FALSE(isEnabled(Type::Timed_UTC, At(11), At(12)));
    // Local time is now 14:00 while UTC stays at 12:00, so the same 11 to 13 span that holds in
    // UTC fails as local time, and 13 to 15 holds.
    platform.clock.SetLocalOffset(engine::TimeSpan::FromHours(2));
    EXPECT_FALSE(isEnabled(Type::Timed_Local, At(11), At(13)));
    EXPECT_TRUE(isEnabled(Type::Timed_Local, At(13), At(15)));
    // The span contains 12:00 UTC here, yet these three constraints don't enable the group on the
    // strength of its dates.
    EXPECT_FALSE(isEnabled(Type::None, At(11), At(13)));
    EXPECT_FALSE(isEnabled(Type::Off, At(11), At(13)));
    EXPECT_FALSE(isEnabled(Type::Event, At(11), At(13)));

    const auto wave = std::make_shared<engine::Template>();
    const auto rare = std::make_shared<engine::Template>();
    EnemyBlockList list;
    special = {Type::Timed_UTC, At(11), At(13), nullptr, {rare}};
    // Both ranges include offset 5, so their groups are joined in entry order: the first entry's
    // wave, then its special group because that is enabled now, then the second entry's wave. The
    // same template may therefore appear twice.
    list.Entries = {{{3, 5}, {wave}, special}, {{5, 6}, {wave}, {}}};
    EXPECT_EQ(list.GetGroupsForOffset(5), (CommandGroups{wave, rare, wave}));
    EXPECT_TRUE(list.GetGroupsForOffset(2).empty());
}

TEST(EnemyGroupsTest, MistakesInABlockAreReported) {
    TestPlatform platform;
    const engine::Assets assets;
    const auto group = engine::Assets::Load<engine::Template>("waves/DroneArc");
    const auto enemy = engine::Assets::Load<engine::Template>("enemies/Drone");
    EnemyBlockConfig block;
    // The entry from 5 to 4 is backwards and covers nothing, so offsets 1, 4 and 5 stay without
    // enemies. The end at 2'000'000'000 would make a check that steps through single offsets very
    // slow.
    block.EnemyBlocks.Entries = {
        {{2, 3}, {group}, {}}, {{6, 2'000'000'000}, {group, enemy}, {}}, {{5, 4}, {}, {}}};
    // Sector 3 is named twice, 0 lies before the first offset, and the second entry has neither a
    // sector nor a real group. The expected list is compared as a whole, so the order of the
    // complaints counts as well as their wording.
    block.BossList.Entries = {{{3, 3, 0}, {group}}, {{}, {nullptr}}};
    EXPECT_EQ(Complaints(block), (std::vector<std::string>{
                                     "a range can't go from 5 to 4",
                                     "no enemies for 5 to 4",
                                     "no enemies from 1 on",
                                     "no enemies from 4 on",
                                     "no enemies from 5 on",
                                     "two entries of the boss list name 3",
                                     "no boss can wait at 0",
                                     "a boss without a sector",
                                     "not all that comes is a group: 6 to 2000000000",
                                     "not every boss is a group",
                                 }));
}

// ---- ship ----

TEST(ShipPartTest, FragmentsUnlockTiers) {
    ShipPartModifierList list;
    // Needed fragments add up from tier to tier: with 1 to 6 needed, the totals are 1, 3, 6, 10,
    // 15 and 21.
    for (int32_t i = 0; i < 6; ++i) list.Modifiers[static_cast<size_t>(i)].NeededFragments = i + 1;
    // Tiers count from 0, and -1 means that none is unlocked. Reaching the last total gives 6
    // rather than 5, so a complete part is told apart by a tier one past the last modifier's
    // index, for which GetModifier returns null.
    const std::pair<int32_t, int32_t> tiers[] = {{0, -1}, {1, 0}, {2, 0}, {3, 1}, {15, 4}, {20, 4}, {21, 6}};
    for (const auto& [fragments, tier] : tiers) EXPECT_EQ(list.GetTier(fragments), tier) << fragments;
    EXPECT_EQ(list.MaxFragments(), 21);
    EXPECT_EQ(list.GetFragmentsForTier(-1), 0);
    EXPECT_EQ(list.GetFragmentsForTier(ShipPartModifierList::kComplete), 21);
    EXPECT_TRUE(list.IsTierUnlocked(3, 1));
    EXPECT_FALSE(list.IsTierUnlocked(2, 1));
    EXPECT_TRUE(list.IsTierUnlocked(0, -1));
    EXPECT_EQ(list.GetModifier(6), nullptr);
    EXPECT_EQ(list.GetModifier(-1), nullptr);

    // True at the very count that completes a tier: 6 is the total of the third one, while 7 is
    // already beyond it.
    EXPECT_TRUE(list.HasJustUnlockedTier(6));
    EXPECT_FALSE(list.HasJustUnlockedTier(7));

    // A general Damage modifier counts for both weapon queries, MissileDmg only for missiles.
    // Three fragments reach tier 1, so missiles get 0.5. Six reach tier 2 and add 0.25 for 0.75.
    // Machine guns stay at 0.5 even when the part is complete.
    list.Modifiers[0] = {ShipPartModifierType::Damage, 0.5, 1};
    list.Modifiers[2] = {ShipPartModifierType::MissileDmg, 0.25, 3};
    EXPECT_EQ(list.GetBoostValue(BoostQueryType::MissileDamage, 3), 0.5);
    EXPECT_EQ(list.GetBoostValue(BoostQueryType::MachineGunDamage, 21), 0.5);
    EXPECT_EQ(list.GetBoostValue(BoostQueryType::MissileDamage, 6), 0.75);
    EXPECT_EQ(list.GetBoostValue(BoostQueryType::UpgradeCost, 21), 0);
}

TEST(ShipPartTest, TiersThatWerentAuthoredNeedNothing) {
    ShipPartModifierList list;
    // Just two modifiers are given, with totals 1 and 3. The rest need 0 fragments, so the third
    // fragment completes the part and the tier jumps from 0 to 6.
    engine::ReadRecord(list, *engine::Json::Parse(R"({ "Modifiers": [
        { "NeededFragments": 1 }, { "NeededFragments": 2 } ] })"));
    EXPECT_EQ(list.GetTier(2), 0);
    EXPECT_EQ(list.GetTier(3), 6);
}

TEST(ShipPartTest, DropsAfterItsDate) {
    TestPlatform platform;
    ShipPartConfig part;
    part.DropEnabledDate = At(12);
    // The date itself doesn't count yet; dropping begins after it.
    EXPECT_FALSE(part.IsDateEnabled(At(12).GetDateTime()));
    EXPECT_TRUE(part.IsDateEnabled(At(12, 1).GetDateTime()));
    EXPECT_FALSE(part.ColorMapping.GetMaterial(ShipColorStyle::Purple).IsAssigned());
}

// ---- shop ----

TEST(ShopTest, AnEventPutsAnotherItemInThePlaceOfOne) {
    TestPlatform platform;
    const auto sale = std::make_shared<PremiumShopItemConfig>();
    sale->Crystals = 200;
    // Scrap is listed twice on purpose of the lookup: GetAmount gives the first match, 3, and not
    // the sum of 7.
    sale->Items = {{ConsumableItemType::Scrap, 3}, {ConsumableItemType::Scrap, 4}};
    const auto other = std::make_shared<PremiumShopItemConfig>();
    PremiumShopItemConfig item;
    item.Crystals = 100;
    EventReplacement replacement;
    replacement.Type = EventReplacement::ReplacementType::Timing;
    replacement.TimeZone = TimingType::UTC;
    replacement.From = At(10);
    replacement.To = At(12);
    replacement.ShopItem = sale;
    // Both replacements hold at the same time and differ only in their shop item, so the result
    // shows which one wins. The amounts below come from the replacement too, as the item itself
    // lists none.
    item.Replacements = {replacement, replacement};
    item.Replacements[1].ShopItem = other;
    EXPECT_EQ(item.GetCrystals(), 200) << "the end is included, and the first replacement counts";
    EXPECT_EQ(item.GetAmount(ConsumableItemType::Scrap), 3);
    EXPECT_EQ(item.GetAmount(ConsumableItemType::RepairKit), 0);
    // One tick past the end is enough to bring back the item's own price.
    platform.clock.Advance(engine::TimeSpan{1});
    EXPECT_EQ(item.GetCrystals(), 100);
}

TEST(ShopTest, BundlesAreOnSaleAtTheirTime) {
    TestPlatform platform;
    ShopBundleConfig bundle;
    EXPECT_TRUE(bundle.IsActive());
    bundle.Timing = ShopBundleTiming::Specific;
    // Specific timing without a span to go by means not on sale, with no time left.
    EXPECT_FALSE(bundle.IsActive());
    EXPECT_EQ(bundle.TimeLeft().ticks, 0);
    bundle.SpecificTiming = DateTiming{TimingType::UTC, At(11), At(13)};
    EXPECT_TRUE(bundle.IsActive());
    EXPECT_EQ(bundle.TimeLeft().Seconds(), 3600);
    // Disabled wins over the span, which is still set and still contains the current time.
    bundle.Timing = ShopBundleTiming::Disabled;
    EXPECT_FALSE(bundle.IsActive());

    bundle.Items = {{ShopBundleItemType::HyperDrive_150s, 2.5}, {ShopBundleItemType::RepairKit, 1}};
    // The repair kit belongs to another category and is left out. The count is the whole number 2,
    // while the pair keeps the authored 2.5, and the 150s bundle type is handed out as the 120sec
    // consumable.
    const auto drives = bundle.GetItems(ShopBundleItemCategory::HyperDrive);
    EXPECT_EQ(drives.count, 2);
    ASSERT_EQ(drives.items.size(), 1u);
    EXPECT_EQ(drives.items[0], std::pair(ConsumableItemType::HyperDrive_120sec, 2.5));
    bundle.TrackingId = "drives";
    // The tracking id is written under two keys, and item types go out as numbers, so renumbering
    // ShopBundleItemType would change this text. The comparison also fixes the order of the keys.
    EXPECT_EQ(engine::WriteRecord(bundle.GetJson()).Write(),
              R"({"velmora_content_id":"drives","trackingId":"drives","currency":0,"amount":0,"Items":[)"
              R"({"type":4,"amount":2.5},{"type":7,"amount":1}]})");
    // A type outside the known ones maps to None instead of failing.
    EXPECT_EQ(ShopBundleConfig::GetConsumable(static_cast<ShopBundleItemType>(99)), ConsumableItemType::None);
}

TEST(ShopTest, TheWheelStopsByWeight) {
    WheelOfFortuneEntryList list;
    list.Entries.resize(3);
    list.Entries[0].Chance = 1;
    list.Entries[1].Chance = 1;
    list.Entries[2].Chance = 2;
    // The weights 1, 1 and 2 add up to 4, so the entries end at 0.25, 0.5 and 1 of the wheel. A
    // throw on a border goes to the next entry, as 0.25 shows, except that a throw of 1 still
    // gives the last one.
    const std::pair<float, size_t> throws[] = {{0, 0}, {0.25f, 1}, {0.49f, 1}, {0.5f, 2}, {1, 2}};
    for (const auto& [thrown, entry] : throws) EXPECT_EQ(&list.Draw(thrown), &list.Entries[entry]) << thrown;
}

// ---- research ----

TEST(TechtreeTest, LevelsAddUp) {
    TechtreeEntryConfig entry;
    // Without levels the entry falls back to Percent, a value of 0 and no level data.
    EXPECT_EQ(entry.ValueType(), TechtreeValueType::Percent);
    EXPECT_EQ(entry.GetLevelValue(3), 0);
    EXPECT_EQ(entry.GetLevelData(1), nullptr);
    entry.Levels = {{{}, {}, TechtreeValueType::Percent, 5},
                    {{}, {}, TechtreeValueType::Minutes, 2},
                    {{}, {}, TechtreeValueType::Seconds, 10}};
    // Levels count from 1 and their values are summed, with minutes turned into seconds: 5, then 5
    // + 2 * 60 = 125, then 125 + 10 = 135. Below 1 the sum is 0, and beyond the last level it
    // stays at 135.
    const std::pair<int32_t, double> levels[] = {{-1, 0}, {0, 0}, {1, 5}, {2, 125}, {3, 135}, {7, 135}};
    for (const auto& [level, value] : levels) EXPECT_EQ(entry.GetLevelValue(level), value) << level;
    EXPECT_EQ(entry.GetLevelData(0), nullptr);
    EXPECT_EQ(entry.GetLevelData(9), &entry.Levels[2]);
    EXPECT_EQ(TechtreeQueryUtil::Resolve(BoostQueryType::CreditsDrop), TechTreeModifierType::Credit_Drop);
    EXPECT_EQ(TechtreeQueryUtil::Resolve(BoostQueryType::Shield), TechTreeModifierType::None);
}

TEST(TechtreeTest, MistakesInResearchAreReported) {
    const auto a = std::make_shared<TechtreeEntryConfig>();
    const auto b = std::make_shared<TechtreeEntryConfig>();
    // The single level names only b's level 1 as its parent, which leaves the description, type,
    // duration and value to be reported.
    a->Levels = {{{{b, 1}}}};
    EXPECT_EQ(Complaints(*a), (std::vector<std::string>{
                                  "research needs a Description that tells what it does",
                                  "research needs a Type that it improves",
                                  "a level without a Duration would never be reached",
                                  "a level without a Value improves nothing",
                              }));
    a->Description.id = b->Description.id = "research.unlocks";
    a->Type = b->Type = TechTreeModifierType::Hull;
    a->Levels[0].Value = 1;
    a->Levels[0].Duration = 60;
    b->Levels = {a->Levels[0]};
    // The copied level brought along b as its parent, which would make b depend on itself.
    b->Levels[0].Parents.clear();
    EXPECT_TRUE(Complaints(*a).empty());
    // Now a needs b and b needs a, so neither could be researched first. The ring is reported from
    // whichever entry is checked.
    b->Levels[0].Parents = {{a, 1}};
    EXPECT_EQ(Complaints(*a).size(), 1u);
    EXPECT_EQ(Complaints(*b).size(), 1u);
    // Breaks the ring again, because objects that own each other through shared pointers are not
    // freed.
    a->Levels.clear();
}

// ---- events ----

std::shared_ptr<EventRewardListConfig> MakeRewards(int32_t count) {
    auto list = std::make_shared<EventRewardListConfig>();
    // A reward's token count equals its index, so the tests can tell from NeededTokens which entry
    // they were given.
    for (int32_t i = 0; i < count; ++i) list->RewardList.emplace_back().NeededTokens = i;
    return list;
}

TEST(EventTest, ProgressLeadsFromBossToBoss) {
    TestPlatform platform;
    EventConfig event;
    EXPECT_FALSE(event.GetEventBoss(1).IsAssigned());
    event.EventBosses = std::make_shared<EventBossConfig>();
    for (int32_t i = 1; i <= 3; ++i) event.EventBosses->Bosses.push_back({{}, i * 10, i, {}, {}});
    // Boss numbers count from 1. In the plain boss list, numbers outside it are moved to the
    // nearest end: 0 gives the first boss's sector and 7 the last boss's EP.
    EXPECT_EQ(event.GetEventBossSector(0), 10);
    EXPECT_EQ(event.GetEventBossSector(3), 30);
    EXPECT_EQ(event.getBossEP(7), 3) << "after the last boss the same one comes again";
    EXPECT_EQ(event.EnergyAmount(), 10);

    // Once there is a map, it supplies the sectors and the energy in place of the boss list and
    // the default of 10.
    event.EventMap = std::make_shared<EventMapConfig>();
    event.EventMap->EnergyAmount = 7;
    for (int32_t i = 1; i <= 5; ++i)
        event.EventMap->MapStructure.push_back(
            {i == 3 ? EventMapEntryTypes::RewardBox : EventMapEntryTypes::Boss, {}, i * 100, i, {}, {}});
    // The third entry is a reward box and still counts, so the number is a position on the map and
    // not a count of its bosses. Positions outside the map give 0 here and are not moved to the
    // nearest end.
    EXPECT_EQ(event.GetEventBossSector(3), 300);
    EXPECT_EQ(event.GetEventBossSector(6), 0) << "behind the map's end";
    EXPECT_EQ(event.GetEventBossSector(0), 0);
    EXPECT_EQ(event.EnergyAmount(), 7);
}

TEST(EventTest, RewardsGoOnBehindTheLastStep) {
    TestPlatform platform;
    EventConfig event;
    EXPECT_EQ(event.GetEventBossReward(0), nullptr);
    event.BossRewards = MakeRewards(3);
    // Boss rewards are indexed from 0 and held at both ends: 5 gives the last of three, -1 the
    // first.
    EXPECT_EQ(event.GetEventBossReward(5)->NeededTokens, 2);
    EXPECT_EQ(event.GetEventBossReward(-1)->NeededTokens, 0);
    event.Rewards = MakeRewards(4);
    EXPECT_EQ(event.GetReward(3)->NeededTokens, 3);
    // Behind the last of the four normal rewards there is nothing until extra rewards are set.
    EXPECT_EQ(event.GetReward(4), nullptr);
    event.ExtraRewards = MakeRewards(6);
    // The saved state is compared after the loop: choosing extra rewards must not use up the
    // platform's random numbers, or merely asking for a reward would change later draws.
    const auto random = platform.random.Save();
    std::set<const EventReward*> seen;
    for (int32_t i = 4; i < 40; ++i) {
        seen.insert(event.GetReward(i));
        // The choice depends on the index, so repeated calls agree. Across the 36 indexes from 4
        // to 39, all six extra rewards turn up.
        EXPECT_EQ(event.GetReward(i), event.GetReward(i));
    }
    EXPECT_EQ(seen.size(), 6u);
    EXPECT_EQ(platform.random.Save(), random);
    EXPECT_EQ(event.GetReward(-1), nullptr);
}

TEST(EventTest, TakesPlaceWhenItIsEnabledAndItsTimeHasCome) {
    TestPlatform platform;
    EventConfig event;
    ComplexTiming today;
    today.StartTime = At(0);
    today.EndTime = At(23);
    event.Timing.timings = {today};
    // The current time lies within the span, but the event is still switched off.
    EXPECT_FALSE(event.IsActive());
    event.Enabled = true;
    EXPECT_TRUE(event.IsActive());
    event.useWeekBasedTiming = true;
    event.WeekBasedTiming.everyXWeeks = 2;
    event.WeekBasedTiming.weekOffset = 0;
    // Which of the two weeks the clock's day falls in isn't fixed here. With a period of two
    // weeks, the offsets 0 and 1 must give opposite answers, and that is what gets compared.
    const bool thisWeek = event.IsActive();
    event.WeekBasedTiming.weekOffset = 1;
    EXPECT_NE(event.IsActive(), thisWeek);
}

// ---- others ----

TEST(AchievementTest, HasTenRanks) {
    AchievementConfig achievement;
    // Ranks hold the values 1 to 10, so a result also tells the position it was read from: Bronce1
    // reads the first slot and GoldUltimate the tenth. None and a number past the last rank give
    // 0.
    for (size_t i = 0; i < 10; ++i) achievement.Ranks[i].Value = static_cast<double>(i + 1);
    EXPECT_EQ(achievement.GetValue(AchievementRank::None), 0);
    EXPECT_EQ(achievement.GetValue(AchievementRank::Bronce1), 1);
    EXPECT_EQ(achievement.GetValue(AchievementRank::GoldUltimate), 10);
    EXPECT_EQ(achievement.GetValue(static_cast<AchievementRank>(11)), 0);
}

TEST(DeviceTest, MatchesItsModelOnItsPlatform) {
    TestPlatform platform;
    engine::Platform::Current().name = "Android";
    engine::Platform::Current().deviceModel = "Edge 5";
    // The extra parentheses keep the macro from splitting its argument at the commas within the
    // braces. The model must match in full, so "Edge" doesn't match "Edge 5", and the platform
    // must match as well.
    EXPECT_TRUE((DeviceSpecifier{DeviceSpecifier::Palftform::Android, 0, "Edge 5"}.Matches()));
    EXPECT_FALSE((DeviceSpecifier{DeviceSpecifier::Palftform::Android, 0, "Edge"}.Matches()));
    EXPECT_FALSE((DeviceSpecifier{DeviceSpecifier::Palftform::IOS, 0, "Edge 5"}.Matches()));
    engine::Platform::Current().name = "iOS";
    EXPECT_TRUE((DeviceSpecifier{DeviceSpecifier::Palftform::IOS, 0, "Edge 5"}.Matches()));
}

TEST(GlobalConfigTest, BelongsToTheAssetsAtHand) {
    engine::LogRecorder log;
    {
        // The inner scope ends this world before the next one is made. With no config authored,
        // Instance still gives a usable one with default values.
        TestWorld empty;
        EXPECT_EQ(GlobalConfig::Instance().DDrive.UnlockSector, 0);
    }
    TestWorld test;
    test.Author("Config/Global.json", R"({ "type": "GlobalConfig", "DDrive": { "UnlockSector": 100 } })");
    // The 0 read in the earlier world must not linger, so Instance has to find the config of the
    // world that exists now.
    EXPECT_EQ(GlobalConfig::Instance().DDrive.UnlockSector, 100);
    // Unloading what is unused must not cost the config its authored values: the next call still
    // has to give 100 and not the default 0.
    test.assets.UnloadUnused();
    EXPECT_EQ(GlobalConfig::Instance().DDrive.UnlockSector, 100);
}

}  // namespace
}  // namespace velmora
