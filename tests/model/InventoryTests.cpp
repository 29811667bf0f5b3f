/*
 * Checks how a player's items, settings, promotions, friends and energy change, by calling the
 * model directly and comparing what its getters return. Calls that depend on time get it as an
 * argument, so the fixed dates below stand in for a clock. Within a test the calls build on each
 * other: moving or adding a change shifts the numbers expected after it. The energy tests also
 * share InventoryEnergy::FindConfig, a static hook that the fixture sets before each of them and
 * clears afterwards. Only the last test looks at saved bytes, to see whether a getter changed
 * anything.
 */
#include "gamedb/model/Inventory.h"

#include <gtest/gtest.h>

#include "Bytes.h"
#include "core/config/items/EnergyConfig.h"
#include "engine/Log.h"

using engine::DateTime;
using engine::TimeSpan;
using velmora::ConsumableItemType;
using velmora::EnergyConfig;
using velmora::EnergyTypes;
using velmora::transaction::db::Inventory;
using velmora::transaction::db::InventoryEnergy;
using velmora::transaction::db::InventoryFriends;

namespace {

using Ids = std::vector<std::string>;

const DateTime kNoon = DateTime::FromDate(2026, 3, 2, 12);
// The last second of kNoon's day. kNextDay follows one second later, so the pair shows that daily
// counts end with the date and not 24 hours after the first use.
const DateTime kEvening = DateTime::FromDate(2026, 3, 2, 23, 59, 59);
const DateTime kNextDay = DateTime::FromDate(2026, 3, 3);

TEST(Inventory, ItemsAreOnlyTakenWhenThereAreEnough) {
    Inventory inventory;
    auto& items = inventory.Consumables;
    EXPECT_TRUE(items.ReduceItemCount(ConsumableItemType::Scrap, 0));
    EXPECT_FALSE(items.ReduceItemCount(ConsumableItemType::Scrap, 1));
    items.AddItemToInventory(ConsumableItemType::Scrap, 5);
    // A refused call must take nothing: the count is still 5 afterwards, not 0 or -1.
    EXPECT_FALSE(items.ReduceItemCount(ConsumableItemType::Scrap, 6));
    EXPECT_EQ(items.GetItemCount(ConsumableItemType::Scrap), 5);
    EXPECT_TRUE(items.ReduceItemCount(ConsumableItemType::Scrap, 5));
    EXPECT_EQ(items.GetItemCount(ConsumableItemType::Scrap), 0);
}

TEST(Inventory, SettingsKeepTheirType) {
    Inventory::Settings settings;
    settings.Set("VOLUME", 0.5);
    settings.Set("QUALITY", 2);
    // An empty value under a key reads like a missing key, so both give the default.
    settings.Set("NONE", {});
    EXPECT_EQ(settings.Get("VOLUME", 1.0), 0.5);
    EXPECT_EQ(settings.Get("QUALITY", true), true)
        << "a stored number isn't read as a bool, so the default counts";
    EXPECT_EQ(settings.Get("NONE", std::string("x")), "x");
    EXPECT_EQ(settings.Get("MISSING", std::string("x")), "x");
}

TEST(Inventory, PromotionsRememberTheirLastEnd) {
    Inventory::Promo promo;
    EXPECT_EQ(promo.GetPromotionTime("a"), DateTime::FromDate(1970, 1, 1));
    // An end equal to the start stands for no end. The promotion is still counted and active,
    // which is why "a" reaches 2 after the next activation.
    promo.ActivatePromo("a", kNoon, kNoon);
    EXPECT_EQ(promo.GetPromotionTime("a"), DateTime::FromDate(1970, 1, 1))
        << "a promotion without an end has no time to remember";
    promo.ActivatePromo("a", kNoon, kNextDay);
    promo.ActivatePromo("b", kNoon, kEvening);
    EXPECT_EQ(promo.GetPromotionCount("a"), 2);
    EXPECT_EQ(promo.GetPromotionCount(), 3);
    EXPECT_EQ(promo.GetPromotionTime("a"), kNextDay);

    // Ending a promotion early replaces the remembered end, here kNextDay, even though the new
    // time lies before it.
    promo.DeactivatePromo("a", kEvening);
    EXPECT_EQ(promo.GetPromotionTime("a"), kEvening);
    ASSERT_EQ(promo.Active().size(), 2u) << "only one of the two promotions with this id ends";
    // Of the two entries for "a" the one added first, without an end, was removed, so the one that
    // runs until kNextDay moved to the front.
    EXPECT_EQ(promo.Active()[0].End, kNextDay);
    // Ending an id that was not active leaves no time behind for it.
    promo.DeactivatePromo("c", kEvening);
    EXPECT_EQ(promo.GetPromotionTime("c"), DateTime::FromDate(1970, 1, 1));
}

TEST(InventoryFriends, InvitesBecomeFriends) {
    InventoryFriends friends;
    friends.AddOutgoingInvite("anna", kNoon);
    // A second invite to the same player adds no entry: with "ben" the count is 2, not 3.
    friends.AddOutgoingInvite("anna", kNextDay);
    friends.AddOutgoingInvite("ben", kNoon);
    friends.AddIncomingInvite("ben", kNoon);
    EXPECT_EQ(friends.OutgoingRequestCount(), 2);
    // "ben" was invited in both directions. Accepting his invite also removes the outgoing one,
    // which leaves only "anna" there.
    friends.AcceptIncomingInvite("ben");
    EXPECT_TRUE(friends.IsFriend("ben"));
    EXPECT_TRUE(friends.IsPendingInvite("ben")) << "an accepted invite stays until RemoveIncomingInvite";
    EXPECT_EQ(friends.GetOutgoingInvites(), Ids{"anna"});

    friends.AcceptOutgoingInvite("anna");
    // Only an invite that is still open makes a friend. "stranger" was not invited and the invite
    // to "ben" is already gone, so neither adds a name, and the list keeps the order of
    // acceptance.
    friends.AcceptOutgoingInvite("stranger");
    friends.AcceptOutgoingInvite("ben");
    EXPECT_EQ(friends.GetFriends(), (Ids{"ben", "anna"}));
    EXPECT_FALSE(friends.IsInvited("anna"));
    friends.RemoveIncomingInvite("ben");
    friends.RemoveFriend("ben");
    EXPECT_EQ(friends.GetIncomingInvites(), Ids{});
    EXPECT_FALSE(friends.IsFriendOrInvited("ben"));
}

TEST(InventoryFriends, CountersStartAnewEachDay) {
    InventoryFriends friends;
    for (int i = 0; i < 3; ++i) friends.inviteCount.IncCount(kNoon);
    EXPECT_EQ(friends.inviteCount.GetCount(kEvening), 3);
    EXPECT_EQ(friends.inviteCount.GetCount(kNextDay), 0);
    friends.inviteCount.IncCount(kNextDay);
    EXPECT_EQ(friends.inviteCount.GetCount(kNoon), 1) << "an earlier day gives the newest day's count";

    friends.friendsCounter.IncCount("gift_anna", kNoon);
    friends.friendsCounter.IncCount("gift_ben", kEvening);
    EXPECT_EQ(friends.friendsCounter.GetCount("gift_anna", kEvening), 1);
    // The first count on a new day drops the entries of the day before, whatever their key. That
    // leaves "gift_ben" alone.
    friends.friendsCounter.IncCount("gift_ben", kNextDay);
    EXPECT_EQ(friends.friendsCounter.GetCount("gift_anna", kNextDay), 0);
    EXPECT_EQ(friends.friendsCounter.EntryCount(), 1);

    friends.suggested.Update(kNoon, {"anna"});
    friends.suggested.Update(kEvening, {"ben"});
    EXPECT_EQ(friends.suggested.SuggestedFriends(), Ids{"anna"}) << "suggestions change only once a day";
    EXPECT_FALSE(friends.suggested.IsUpToDate(kNextDay));
    friends.suggested.Update(kNextDay, {"ben"});
    EXPECT_EQ(friends.suggested.SuggestedFriends(), Ids{"ben"});
}

class Energy : public testing::Test {
protected:
    Energy() {
        // The configs are static inside the lambda so that the returned pointers outlive the call.
        // Event energy gains 1 every 600 seconds up to 5; the other kinds don't regenerate.
        InventoryEnergy::FindConfig = [](EnergyTypes type) -> const EnergyConfig* {
            static const EnergyConfig event = Config(true, 600), daily = Config(false, 0);
            return type == EnergyTypes::EventEnergy ? &event : &daily;
        };
    }
    // The hook is static and would otherwise stay set for tests outside this fixture.
    ~Energy() override { InventoryEnergy::FindConfig = nullptr; }

    static EnergyConfig Config(bool isRegenerating, float time) {
        EnergyConfig config;
        config.IsRegenerating = isRegenerating;
        config.RegenerationTime = time;
        config.Maximum = 5;
        return config;
    }
    static DateTime After(double seconds) { return kNoon + TimeSpan::FromSeconds(seconds); }
    InventoryEnergy energy;
};

TEST_F(Energy, ComesBackUpToItsMaximum) {
    const auto type = EnergyTypes::EventEnergy;
    EXPECT_EQ(energy.GetEnergyCount(type, kNoon), 5) << "a new player begins with full energy";
    // Leaves 2 at noon. After 1200 seconds 1200 / 600 = 2 have come back, which makes 4; after
    // 3600 it would be 8, but the maximum stops it at 5. The one missing at 1200 seconds takes
    // another 600.
    energy.ReduceEnergy(type, 3, kNoon);
    EXPECT_EQ(energy.GetEnergyCount(type, After(1200)), 4);
    EXPECT_EQ(energy.GetEnergyCount(type, After(3600)), 5);
    EXPECT_TRUE(energy.IsGenerating(type, After(1200)));
    EXPECT_EQ(energy.TillItsFull(type, After(1200)), TimeSpan::FromSeconds(600));

    // Stores 4 - 1 = 3 at 1200 seconds, so one interval later there are 4.
    energy.ReduceEnergy(type, 1, After(1200));
    EXPECT_EQ(energy.GetEnergyCount(type, After(1800)), 4) << "energy regenerates from its last change on";
    // Adds to the stored 3 and gives 6. Added energy may exceed the maximum of 5; nothing
    // regenerates then, and the time until it is full turns negative.
    energy.AddEnergy(type, 3, After(0));
    EXPECT_EQ(energy.GetEnergyCount(type, After(1200)), 6)
        << "a change with an earlier time takes no energy away";
    EXPECT_FALSE(energy.IsGenerating(type, After(1800)));
    EXPECT_LT(energy.TillItsFull(type, After(1200)), TimeSpan());
}

TEST_F(Energy, SomeKindsNeverComeBack) {
    const auto type = EnergyTypes::DailyEnergy;
    // A kind that doesn't regenerate starts at 0 instead of its maximum, so adding 2 gives exactly
    // 2.
    energy.AddEnergy(type, 2, kNoon);
    EXPECT_EQ(energy.GetEnergyCount(type, After(1e6)), 2);
    EXPECT_FALSE(energy.IsGenerating(type, After(1e6)));
    EXPECT_EQ(energy.TillItsFull(type, kNoon), TimeSpan::Max());

    engine::LogRecorder log;
    // Replaces the fixture's hook for the rest of this test. The config claims to regenerate but
    // has an interval of 0, which must not end up as a divisor.
    InventoryEnergy::FindConfig = [](EnergyTypes) -> const EnergyConfig* {
        static const EnergyConfig broken = Config(true, 0);
        return &broken;
    };
    EXPECT_EQ(energy.GetEnergyCount(type, After(10)), 2)
        << "without a RegenerationTime, no energy is regenerated";
    EXPECT_EQ(energy.TillItsFull(type, After(10)), TimeSpan::Max());
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 1);
}

TEST_F(Energy, OnlyNonConstGettersCreateEntries) {
    Inventory inventory;
    const auto untouched = Saved(inventory);
    // std::as_const picks the const overloads, which work out the result for a missing entry
    // without storing it. Saved bytes show any added entry, so they are compared instead of single
    // fields.
    std::as_const(inventory).energy.GetEnergyCount(EnergyTypes::EventEnergy, kNoon);
    std::as_const(inventory).energy.TillItsFull(EnergyTypes::EventEnergy, kNoon);
    EXPECT_EQ(Saved(inventory), untouched);
    inventory.energy.GetEnergyCount(EnergyTypes::EventEnergy, kNoon);
    EXPECT_NE(Saved(inventory), untouched);
}

}  // namespace
