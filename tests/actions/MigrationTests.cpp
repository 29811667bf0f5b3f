// Old savegames replace what the database holds, once.

#include "actions/MigrationTransactions.h"

#include "actions/Database.h"
#include "actions/Records.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {
namespace {

// Books the Migrate samples one after another into the same database, so each must still be
// allowed after those before it, and refused once it has been booked itself. The values checked at
// the end come from the samples in the table and must be changed together with them.
TEST(Migrations, HappenOnce) {
    const TestPlatform platform;
    TransactionDB db = RichPlayer();
    int migrations = 0;
    for (const Record& record : Records()) {
        if (!NameOf(record.type).starts_with("Migrate")) continue;
        const auto migration = TransactionV1Manager::Instance().Deserialize(record.Stored());
        ASSERT_TRUE(migration->CheckPreConditions(db)) << NameOf(record.type);
        Book(db, *migration);
        EXPECT_FALSE(migration->CheckPreConditions(db)) << NameOf(record.type);
        ++migrations;
    }
    // The count keeps the loop from passing with nothing selected, as when the prefix no longer
    // matches a name.
    EXPECT_EQ(migrations, 9);
    EXPECT_EQ(db.Inventory.Currencies.Credits, 200);
    EXPECT_EQ(db.Inventory.Consumables.GetItemCount(ConsumableItemType::RepairKit), 2);
    EXPECT_EQ(db.Statistics.shop.GetPremiumPurchaseCount("pack"), 3);
    EXPECT_EQ(db.TutorialData.GetTutorialKey("b", 0), 7);
    // The progress sample starts with 12 and 14, and it is the second that must arrive here.
    EXPECT_EQ(db.Statistics.progress.HighestSector(), 14);
    EXPECT_EQ(db.Statistics.progress.Dimension, 2);
    EXPECT_EQ(db.ShipData.upgrades.GetLevel(ShipPropertyType::Hull), 9);
    EXPECT_EQ(db.ShipData.fragments.GetCount("wing"), 2);
    EXPECT_TRUE(db.ShipData.markers.HasSeenTech("bomb"));
    EXPECT_EQ(db.ShipData.config.GetAssignedStyle(ShipPartType::Wing), ShipColorStyle::Red);
    EXPECT_EQ(db.Statistics.dailyRaffle.RewardsTaken, 2);
    EXPECT_EQ(db.Statistics.meta.Name, "Ada");
    EXPECT_EQ(db.Statistics.meta.InstallVersion, "1.2.0");
    EXPECT_EQ(db.Statistics.rating.Answer, db::Statistics::Rating::RatingResult::Yes);
    EXPECT_TRUE(db.Messages.devMessages.hasAckedMsgId("m-1"));
    EXPECT_EQ(db.ShipData.boosts.GetPermanentBoost(BoostType::CritDamageInc), 2);
    EXPECT_EQ(db.Inventory.settings.Get("a", 0), 7);
}

TEST(Migrations, ANumberInADamagedWalletCantFillTheMemory) {
    const TestPlatform platform;
    TransactionDB db = RichPlayer();
    MigrateWalletTransaction migration(1, 2, 3, 4);
    // Asks for 2147483647 purchases of each of two products. Booking must stop long before that,
    // with more than 1000 kept for the first product and at most 10,000 entries in the whole list.
    for (const char* product : {"pack", "crystals"}) migration.AddPremiumPurchase(product, INT32_MAX, Day(1));
    Book(db, migration);
    EXPECT_GT(db.Statistics.shop.GetPremiumPurchaseCount("pack"), 1000);
    EXPECT_LE(db.Statistics.shop.BuyedPremiumPackages.size(), 10'000);

    MigrateWalletTransaction longName(1, 2, 3, 4);
    // A limited number of entries still grows large when each carries a long name. Four copies of
    // this one would be 120,000 characters, above the 100,000 bytes checked below.
    longName.AddPremiumPurchase(std::string(30'000, 'x'), INT32_MAX, Day(1));
    TransactionDB other = RichPlayer();
    Book(other, longName);
    EXPECT_LE(other.Payload().size(), 100'000);
}

}  // namespace
}  // namespace velmora::transaction
