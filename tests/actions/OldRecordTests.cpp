// Records that the game no longer books can still be made, and then hold what the stored ones hold.

#include "actions/CheatTransactions.h"
#include "actions/Database.h"
#include "actions/DevMsgTransactions.h"
#include "actions/EventFightTransactions.h"
#include "actions/MigrationTransactions.h"
#include "actions/Records.h"
#include "actions/ResearchTransactions.h"
#include "actions/SectorTransactions.h"
#include "actions/ShopTransactions.h"
#include "actions/TrackingTransactions.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {
namespace {

using Item = ConsumableItemType;

// Builds old transactions through their setters and compares the bytes with the samples in
// Records(), so a change in a setter, in the order of the fields or in a field's width shows up
// here.
class OldRecords : public testing::Test {
protected:
    /// The same content as the stored record of that kind, which was written down by hand.
    static void ExpectStored(const TransactionV1& made) {
        const auto type = TransactionV1Manager::Instance().GetTypeOfTransaction(made);
        // Finds the first sample of that kind; further samples of the same kind aren't compared.
        const auto stored = std::ranges::find(Records(), type, &Record::type);
        // A failed ASSERT leaves just this helper, and the calling test goes on with its next
        // record.
        ASSERT_NE(stored, Records().end());
        engine::Bytes bytes, common;
        TransactionV1Manager::Instance().Serialize(bytes, made);
        DataStream stream(common);
        stream.Write(static_cast<int32_t>(type));
        // The qualified name calls the base class version, which writes the common fields alone.
        // They are taken from the made object, since its time and version needn't match those of
        // Record::Stored().
        made.TransactionV1::Serialize(stream);
        EXPECT_EQ(bytes, Made(common, stored->body)) << made.ToJson();
    }

    TestPlatform platform;
};

TEST_F(OldRecords, OfFightsAndGifts) {
    CompleteSectorTransaction sector;
    sector.SetBoss(true);
    sector.SetCredits(100);
    sector.SetCollectedDarkMatter(8);
    sector.AddShipPart("wing", 3);
    sector.SetScrap(6);
    sector.AssignTech(0, "bomb");
    sector.AssignTech(2, "laser");
    ExpectStored(sector);

    // Takes the win by value and returns the filled copy. The event types need no common base for
    // this, just methods with the same names.
    const auto fight = [](auto win) {
        win.SetEnergyUsage(EnergyTypes::DailyEnergy, 2.5f, Day(1));
        win.SetFriendId("ada", Day(2));
        return win;
    };
    EventBossDestroyedTransaction win("moon");
    win.SetEP(20);
    // This form has no friend in its stored body, so the id set by the lambda must leave no trace
    // in the bytes.
    ExpectStored(fight(win));
    EventBossDestroyedTransaction_v2 win2("moon");
    win2.SetEP(20);
    win2.AddItemReward(Item::RepairKit, 2);
    win2.SetBossRewardInc(1);
    ExpectStored(fight(win2));
    EventBossDestroyedTransaction_v3 win3("moon");
    win3.SetEP(20, Item::DarkMoon_EP);
    win3.AddItemReward(Item::RepairKit, 2);
    win3.SetBossRewardInc(1);
    ExpectStored(fight(win3));
    EventBossDestroyedTransaction_v4 win4("moon");
    win4.SetEP(20, Item::DarkMoon_EP);
    // The 30 isn't stored with the repair kits but as a field of the record itself, epc in the
    // sample.
    win4.AddItemReward(Item::RepairKit, 2, 30);
    win4.SetBossRewardInc("list", 1);
    ExpectStored(fight(win4));

    DevMsgTransaction_v2 gift("m-1");
    gift.AddCrystals(5.5);
    gift.AddDarkMatter(7);
    gift.AddItem(Item::RepairKit, 2);
    gift.AddPremiumBoost(PermanentPremiumBoostType::CreditsDoubler);
    gift.AddPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
    ExpectStored(gift);
}

TEST_F(OldRecords, OfResearchShopAndTracking) {
    TechtreeUpgradeTransaction level("laser");
    level.AddCost(Item::Radogen_Dust, 2);
    // Costs of the same item add up in one entry: 2 + 3 gives the 5 in the sample.
    level.AddCost(Item::Radogen_Dust, 3);
    ExpectStored(level);
    ExpectStored(AttributionTransaction(NullableText()));
    ExpectStored(UserBehaviourTransaction("x"));

    TransactionDB db = RichPlayer();
    db.Statistics.timers.SetTime("", "", Day(10), 60);
    BuyMineralChestTransaction chest;
    // The timer was set to Day(10). A day earlier is refused and the same moment passes, so the
    // bound is inclusive.
    chest.SetTimeCost(Day(9));
    EXPECT_FALSE(chest.CheckPreConditions(db));
    chest.SetTimeCost(Day(10));
    EXPECT_TRUE(chest.CheckPreConditions(db));
}

TEST_F(OldRecords, OfCheats) {
    // The last argument has no field in the stored bodies: this one holds 3 and 2.5 and nothing
    // for the true.
    ExpectStored(CHEAT_FinishSectorTransaction(3, 2.5, true));
    ExpectStored(CHEAT_SetCrystalsTransaction(3, true));
    ExpectStored(CHEAT_SetCreditsTransaction(2.5, true));
    ExpectStored(CHEAT_SetDarkMatterTransaction(2.5, true));
    ExpectStored(CHEAT_ResetEventProgressTransaction("moon", Day(1)));
    CHEAT_SetItemsTransaction items(true);
    items.SetItem(Item::RepairKit, 4);
    // Setting replaces, unlike adding a cost: one entry with 9 remains, not 13 and not two
    // entries.
    items.SetItem(Item::RepairKit, 9);
    ExpectStored(items);
    CHEAT_SetShipConfigTransaction ship(true);
    ship.SetLevel(ShipPropertyType::Hull, 9);
    ship.SetFragments("wing", 2);
    ExpectStored(ship);
}

TEST_F(OldRecords, OfMigrations) {
    MigrateWalletTransaction wallet(200, 5, 6, 7);
    wallet.AddItems(Item::RepairKit, 2);
    wallet.AddPremiumPurchase("pack", 1, Day(3));
    // Both purchases become one entry with 1 + 2 = 3 pieces and Day(1), the earlier of the two
    // days.
    wallet.AddPremiumPurchase("pack", 2, Day(1));
    ExpectStored(wallet);
    MigrateTutorialTransaction tutorial;
    tutorial.AddTutorialValue("a", 5);
    tutorial.AddTutorialValue("b", 7);
    // The last value for a key wins and may change its type, while the key keeps its place in
    // front of b.
    tutorial.AddTutorialValue("a", true);
    ExpectStored(tutorial);
    ExpectStored(MigrateProgressTransaction(12, 14, 3, 2));
    TransactionDB db = RichPlayer();
    // The highest sector given, 7, lies below the sector 12, and the database must not end up with
    // the 7.
    Book(db, MigrateProgressTransaction(12, 7, 0, 1));
    EXPECT_EQ(db.Statistics.progress.HighestSector(), 12);
    ExpectStored(MigrateDailyRaffleTransaction(Day(2), Day(1), 2));

    MigrateShipTransaction ship;
    ship.SetShipUpgrade(ShipPropertyType::Hull, 9);
    ship.SetTech(1, "");
    ship.SetTech(1, "bomb");
    ship.SetFragment("wing", 2);
    ship.AddSeenTech("bomb");
    ship.AddSeenTech("bomb");
    ship.SetSeenShipPart("wing", 1);
    ship.SetSelectedShipPart(ShipPartType::Wing, "wing");
    ship.SetSelectedShipStyle(ShipPartType::Wing, ShipColorStyle::Red);
    ExpectStored(ship);

    MigrateContextTransaction context;
    context.SetVersionData("1.2.0", "", "Ada");
    // The sample has the answer before the count, the reverse of these arguments.
    context.SetRatingData(Day(1), 2, true);
    ExpectStored(context);
    MigrateDevMsgTransaction messages;
    messages.AddDevMsg("m-1");
    ExpectStored(messages);
    MigrateBoostsTransaction boosts;
    boosts.SetBoost(BoostType::CritDamageInc, 2);
    ExpectStored(boosts);
    MigrateSettingsTransaction settings;
    settings.Set("a", 7);
    ExpectStored(settings);
}

}  // namespace
}  // namespace velmora::transaction
