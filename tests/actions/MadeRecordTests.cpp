// Makes each kind of transaction as the game does. Its bytes must be those of the stored record, and its
// replay from the log must have the same effect.

#include <algorithm>
#include <set>

#include "actions/CheatTransactions.h"
#include "actions/Database.h"
#include "actions/DevMsgTransactions.h"
#include "actions/EventFightTransactions.h"
#include "actions/EventRewardTransactions.h"
#include "actions/FightItemTransactions.h"
#include "actions/FreeRewardTransactions.h"
#include "actions/HangarTransactions.h"
#include "actions/InitGameTransactions.h"
#include "actions/MessageTransactions.h"
#include "actions/MigrationTransactions.h"
#include "actions/PremiumPurchaseTransactions.h"
#include "actions/ProfileTransactions.h"
#include "actions/Records.h"
#include "actions/ResearchTransactions.h"
#include "actions/RewardTransactions.h"
#include "actions/SectorTransactions.h"
#include "actions/SessionTransactions.h"
#include "actions/ShopTransactions.h"
#include "actions/TrackingTransactions.h"
#include "core/config/shop/ShopBundleConfig.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {
namespace {

using Item = ConsumableItemType;
using Type = TransactionV1Type;

// Makes transactions by their constructors and setters and hands each to Check, which books it on
// one rich player, looks for its bytes among the stored records, reads those bytes back and
// replays them on a second, equal player. Both databases must then have the same file bytes. The
// group methods differ just in what they make. Check collects the types in kinds, and the first
// test compares that set with the types in Records(), so it has to run all the groups itself. The
// other two tests go round Check and look at single rules.
class MadeRecords : public testing::Test {
protected:
    template <class Transaction>
    void Check(Transaction made) {
        const TransactionV1Manager& registry = TransactionV1Manager::Instance();
        const Type type = registry.GetTypeOfTransaction(made);
        SCOPED_TRACE(NameOf(type));
        kinds.insert(type);

        // Both players are made anew in each call, so no Check sees what an earlier one has
        // booked.
        TransactionDB live = RichPlayer(), replayed = RichPlayer();
        Book(live, made);
        // The bytes are taken after the booking, so they include whatever Book has set in the
        // transaction.
        engine::Bytes bytes, common;
        registry.Serialize(bytes, made);
        DataStream stream(common);
        stream.Write(static_cast<int32_t>(type));
        // The qualified name switches off virtual dispatch: this writes the fields of the base
        // class alone, behind the type. Made() joins that head with the body of a record, and the
        // result must equal the full bytes.
        made.TransactionV1::Serialize(stream);
        // The type is compared too, and not just the bytes, so a record of another kind can't
        // stand in for this one.
        const auto isMade = [&](const Record& record) {
            return record.type == type && Made(common, record.body) == bytes;
        };
        EXPECT_TRUE(std::ranges::any_of(Records(), isMade)) << made.ToJson();

        // Throws away what the live booking announced, so that the check at the end hears the
        // replay alone.
        listener.Heard();
        // The replay uses the object read from the bytes, not made itself. A field that is booked
        // but not serialised would therefore show up as a difference between the two files.
        const auto stored = registry.Deserialize(bytes);
        ASSERT_TRUE(stored);
        Book(replayed, *stored, true);
        // Compares the whole database as it would be saved, so an effect of the replay in an
        // unexpected place is found as well.
        EXPECT_EQ(live.FileBytes(), replayed.FileBytes());
        const std::string heard = listener.Heard();
        // A replay must not tell the player again of credits, items or boosts. The two
        // announcements named here are the ones allowed to come through.
        EXPECT_TRUE(heard.empty() || heard == "dps" || heard == "rush") << heard;
    }

    void Fights();
    void Hangar();
    void Sessions();
    void Profile();
    void Research();
    void Purchases();
    void Rewards();
    void Events();
    void Friends();
    void Cheats();
    void Migrations();

    TestPlatform platform;
    Listener listener;
    // Googletest builds a new fixture for each test, so the set starts empty and holds the types
    // of one test.
    std::set<Type> kinds;
};

void MadeRecords::Fights() {
    KillLevelEnemyTransaction kill(3, 2.5, KillLevelEnemyTransaction::Context::BountyRush, true);
    kill.SetTimeElapsed(0.25);
    Check(kill);
    // Fills both versions of the sector with the same data. A part is added twice, slot 0 is
    // assigned twice and one tech goes into two slots, so the stored bytes also settle how
    // repeated calls are kept.
    const auto win = [](auto sector) {
        sector.SetBoss(true);
        sector.SetCredits(100);
        sector.SetCollectedDarkMatter(8);
        sector.AddShipPart("wing", 1);
        sector.AddShipPart("wing", 2);
        sector.AssignTech(0, "laser");
        sector.AssignTech(2, "laser");
        sector.AssignTech(0, "bomb");
        return sector;
    };
    auto sector = win(CompleteSectorTransaction_v2());
    sector.AddItem(Item::Scrap, 5);
    sector.AddItem(Item::RepairKit, 1);
    sector.AddTokenDrop("moon", 4);
    Check(sector);
    // The old version takes its scrap through a setter of its own, while the new one above gets it
    // as an item like others.
    auto oldSector = win(CompleteSectorTransaction());
    oldSector.SetScrap(6);
    Check(oldSector);
    Check(BossFailedTransaction(1.5, true));
    // Dimension 2 and 100 collected dark matter are what the rich player has; the jump's
    // precondition refuses other values.
    DimensionJumpTransaction jump(2, 12, 100, 1.5);
    jump.AddItems(Item::HyperDrive_120sec, 3);
    Check(jump);

    // The two constructors stand for the two ways to pay: this one takes a kit, the next one 25
    // crystals.
    Check(UseRepairKitTransaction(true));
    Check(UseRepairKitTransaction(25.0, true));
    Check(UseHyperDriveTransaction(Item::HyperDrive_120sec, 120, 4, true));
    // Paid with an advert and therefore without an item; the next line is the opposite case, an
    // item and no advert.
    Check(UseDoubleCreditsItemTransaction(Item::None, 60, true, 4, true));
    Check(UseDoubleMGDamageItemTransaction(Item::MG_Damage_x2_4h, 60, false, 4, true));
    Check(UseBountyRushTransaction(Item::BountyRush_x5, 7));
    Check(ReduceBountyRushTransaction());
    UseTechTransaction uses("bomb", Day(1), true);
    // The merged use has another day as well as another tech, so both entries must keep their own
    // time in the bytes.
    uses.Merge(UseTechTransaction("laser", Day(2), true));
    Check(uses);
    // An empty name clears the slot, which has to be told apart from a slot that is not mentioned.
    Check(AssignTechTransaction(1, "", true));
}

void MadeRecords::Hangar() {
    Check(UpgradeShipPropertyTransaction(ShipPropertyType::Hull, 5, 1000, true));
    SelectShipPartTransaction choice;
    // Wing gets a part but no colour, and the cockpit a colour but no part, so the record has to
    // hold each without the other.
    choice.SelectShipPart(ShipPartType::Wing, "fin");
    choice.SelectShipColor(ShipPartType::Cockpit, ShipColorStyle::Green);
    Check(choice);
    Check(MarkShipPartTransaction("wing", 2));
    Check(MarkTechTransaction("bomb"));
    UseBoosterTransaction booster;
    booster.AddCost(Item::ShipToken_Advanced, 2);
    booster.AddShipPart("wing", 3);
    booster.AddShipPart("jet", 1);
    Check(booster);
    BuyDarkMatterUpgradeTransaction boost(true);
    boost.AddUpgrade(BoostType::CritDamageInc, 1, 10);
    // The same upgrade once more at a higher price: the bytes must show what two purchases of one
    // type become.
    boost.AddUpgrade(BoostType::CritDamageInc, 1, 20);
    Check(boost);
}

void MadeRecords::Sessions() {
    // Half a second past the day, so a time that lost its fraction on the way through the bytes
    // would be noticed.
    const engine::DateTime halfPast = Day(1) + engine::TimeSpan::FromSeconds(0.5);
    // Generic, so that both versions get exactly the same values and any difference between their
    // records comes from the format.
    const auto earn = [&](auto reward) {
        reward.SetIdleTime(30, halfPast);
        reward.SetCredits(50, true);
        reward.SetDarkMatter(2, 40, 3.5, 15, 2);
        reward.SetTimeWarpItem(Item::TimeWarp_4h);
        reward.SetScrap(6);
        reward.SetDiscardHyperDrive(true);
        reward.AddFragments("wing", 3);
        return reward;
    };
    Check(earn(OfflineProgressionTransaction()));
    Check(earn(OfflineProgressionTransaction_v2()));
    Check(SuspendTransaction_v2(halfPast));
    Check(SessionTransaction(SessionTransaction::Type::SessionEnd));
    // The fourth argument is left empty on purpose of the case: an empty text must come back from
    // the bytes as it went in.
    Check(InitGameTransaction_v4(1, "b", "Linux", "", Day(1)));
}

void MadeRecords::Profile() {
    SetSettingsTransaction settings;
    // One number and one boolean in the same transaction, as settings can have values of different
    // types.
    settings.Set("sfxVolume", 0.5);
    settings.Set("capFps", true);
    Check(settings);
    Check(SetTutorialTransaction("seen", true));
    Check(SetPlayerNameTransaction("Ada"));
    Check(MarkPromoPopupTransaction());
    Check(ActivatePromoTransaction("spring", Day(1), Day(2)));
    // Runs on a new player and not on the one for whom the line before activated "spring".
    Check(DeactivatePromoTransaction("spring", Day(1)));
    Check(RatingTransaction(Day(1), RatingTransaction::RatingResult::Rate));
    Check(AcceptDSGVOTransaction(true));

    Check(TrackAdIdTransaction("a-1"));
    Check(TrackAppsFlyerIdTransaction("f-1"));
    Check(TrackPlayerIdTransaction("ID_0"));
    Check(AttributionTransaction(NullableText()));
    Check(AttributionTransaction_v2("ads", "{}"));
    Check(CustomTrackingTransaction("view_pack", 1.5f));
    Check(UserBehaviourTransaction("x"));
}

void MadeRecords::Research() {
    StartResearchTransaction start("OffenseResearch", "laser");
    start.SetTiming(Day(1), 3600);
    start.AddCost(Item::Radogen_Dust, 5);
    Check(start);
    SpeedupResearchTransaction speedup("OffenseResearch", 0.5f);
    speedup.SetItemCost(Item::Radogen_Dust, 3);
    Check(speedup);
    // No research was started on this player by the Checks above. Live booking and replay must
    // agree in that case too.
    Check(ClaimResearchTransaction("OffenseResearch", "laser", Day(1)));
    TechtreeUpgradeTransaction level("laser");
    level.AddCost(Item::Radogen_Dust, 2);
    // The same item is named twice, 2 and 3, so the cost has to come out of the bytes with the
    // same effect as it had live.
    level.AddCost(Item::Radogen_Dust, 3);
    Check(level);
}

void MadeRecords::Purchases() {
    PremiumPurchaseTransaction_v5 purchase(PremiumPurchaseTransaction_v5::AppStoreId::GooglePlay, "pack",
                                           "com.pack", "t-1", "{}", Day(1));
    purchase.AddCrystals(50);
    purchase.AddDarkMatter(7);
    purchase.AddItenm(Item::RepairKit, 2);
    purchase.AddEnergy(EnergyTypes::DailyEnergy, 5);
    purchase.AddFragments("wing", 3);
    purchase.SetPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
    purchase.SetCurrency("EUR", 499);
    Check(purchase);

    ShopBundleConfig kits;
    kits.TrackingId = "kits";
    kits.Currency = Currency::Crystals;
    kits.Amount = 25.5;
    // The amount is not whole, although the inventory counts items in whole numbers. The
    // comparison with the stored record settles what becomes of the 2.9.
    kits.Items = {{ShopBundleConfig::ShopItemType::RepairKit, 2.9}};
    Check(BuyShopBundleTransaction(kits, true));
    BuyMineralChestTransaction_v2 chest("big");
    chest.SetItemCost(Item::MineralKey_1, 2);
    chest.AddReward(Item::Radogen_Dust, 5);
    Check(chest);
}

void MadeRecords::Rewards() {
    OpenChestTransaction_v2 chest(true);
    chest.SetEnergyReward(EnergyTypes::DailyEnergy, 3, Day(1));
    Check(chest);
    Check(SetCurrentChestTransaction("gold"));
    // The daily reward is given no time, unlike the spin after it, which gets this same moment as
    // an argument. The clock is therefore set before the reward is made. No later group sets it
    // back.
    platform.clock.SetUtc(Day(1) + engine::TimeSpan::FromHours(5));
    DailyRewardTransaction today;
    today.SetConsumableItem(Item::Scrap, 6, true);
    Check(today);
    WheelOfFortuneTransaction spin("daily", Day(1) + engine::TimeSpan::FromHours(5));
    spin.SetItemDraw(Item::Friend_Token, 2);
    spin.SetItemReward(Item::RepairKit, 1);
    Check(spin);
    Check(FreeCrystalsAdViewedTransaction(Day(1), 10, true));

    Check(TakeAchievementTransaction("kills", 25, true));
    Check(MarkAchievementTransaction("kills", AchievementRank::Silver1));
    Check(ObjectiveRewardTransaction("bosses", 5, true));
    Check(OneTimeRewardTransaction("welcome", 5, true));
    Check(ItemConverterTransaction("MineralConverter", Item::Radogen_Dust, 5, Item::Radogen_Shard, 1, true));
    Check(ScrapConverterTransaction(10, Item::ShipToken_Advanced, 1, true));

    // Holds what the three versions of the message have in common; what only some of them are
    // given is added after the call.
    const auto fill = [](auto gift) {
        gift.AddCrystals(5.5);
        gift.AddDarkMatter(7);
        gift.AddItem(Item::RepairKit, 2);
        return gift;
    };
    Check(fill(DevMsgTransaction("m-1", true)));
    auto gift2 = fill(DevMsgTransaction_v2("m-1", true));
    gift2.AddPremiumBoost(PermanentPremiumBoostType::CreditsDoubler);
    // Two different boosts in one message, so the record must keep a list and not just the last
    // one.
    gift2.AddPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
    Check(gift2);
    auto gift3 = fill(DevMsgTransaction_v3("m-1", true));
    gift3.AddPremiumBoost(PermanentPremiumBoostType::CreditsDoubler);
    gift3.Addenergy(EnergyTypes::DailyEnergy, 5, Day(1));
    Check(gift3);
}

void MadeRecords::Events() {
    // Adds energy and a friend to a fight of any type that has both setters. The fight is taken by
    // value and returned, so the caller's object stays as it was.
    const auto fly = [](auto fight) {
        fight.SetEnergyUsage(EnergyTypes::DailyEnergy, 2.5f, Day(1));
        fight.SetFriendId("ada", Day(2));
        return fight;
    };
    EventBossDamageTransaction lost("moon");
    lost.SetDamage(12.5);
    Check(fly(lost));
    EventBossDestroyedTransaction win("moon");
    win.SetEP(20);
    // The first version doesn't go through fly: it gets the same energy, but no friend.
    win.SetEnergyUsage(EnergyTypes::DailyEnergy, 2.5f, Day(1));
    Check(win);
    EventBossDestroyedTransaction_v2 win2("moon");
    win2.SetEP(20);
    win2.AddItemReward(Item::RepairKit, 2);
    win2.SetBossRewardInc(1);
    Check(fly(win2));
    // From this version on, the event points name the item they are paid in. The next one gives a
    // third number with the item and a list with the boss reward, and the last one names a doubler
    // too.
    EventBossDestroyedTransaction_v3 win3("moon");
    win3.SetEP(20, Item::DarkMoon_EP);
    win3.AddItemReward(Item::RepairKit, 2);
    win3.SetBossRewardInc(1);
    Check(fly(win3));
    EventBossDestroyedTransaction_v4 win4("moon");
    win4.SetEP(20, Item::DarkMoon_EP);
    win4.AddItemReward(Item::RepairKit, 2, 30);
    win4.SetBossRewardInc("list", 1);
    Check(fly(win4));
    EventBossDestroyedTransaction_v5 win5("moon");
    win5.SetEP(20, Item::DarkMoon_EP, Item::Regular_EP_Doubler);
    win5.AddItemReward(Item::RepairKit, 2, 30);
    win5.SetBossRewardInc("list", 1);
    Check(fly(win5));

    // Used for both versions, so their records carry the same rewards. Credits and crystals go
    // through one method, and the 5.5 shows that a fraction must be kept.
    const auto fill = [](auto reward) {
        reward.SetUsedTokens(Item::DarkMoon_Key, 5);
        reward.AddItem(Item::RepairKit, 2);
        reward.AddFragments("wing", 3);
        reward.AddCurrency(Currency::Credits, 300);
        reward.AddCurrency(Currency::Crystals, 5.5);
        return reward;
    };
    Check(fill(TakeEventRewardTransaction("moon", "DarkMoon", 0)));
    Check(fill(TakeEventRewardTransaction_v2("moon", "DarkMoon", 0)));
    OpenEventMapChestTransaction chest("moon", 3);
    chest.AddItem(Item::RepairKit, 2);
    Check(chest);
    Check(RefillEnergyTransaction(50, EnergyTypes::DailyEnergy, 5, Day(1)));
    Check(ResetEventProgressTransaction("moon", Day(1)));
}

void MadeRecords::Friends() {
    const engine::TimeSpan noon = engine::TimeSpan::FromHours(12);
    const std::string message = "1728000000_1";
    // The two times are a day apart on purpose of the check: if they were swapped on the way to
    // the bytes or back, the record or the replay would differ.
    Check(InviteFriendTransaction("ada", Day(1) + noon, Day(2) + noon));
    Check(AcceptFriendInviteTransaction("ada"));
    // One message id can serve for many transactions here, since each Check has its own players
    // and so its own list of closed messages.
    Check(AcceptFriendInviteTransaction_v2("ada", message));
    Check(DenyFriendInviteTransaction("ada"));
    Check(DenyFriendInviteTransaction_v2("ada", message));
    Check(AbortFriendInviteTransaction("ada"));
    Check(CancelFriendshipTransaction("ada", Day(1) + noon));
    Check(SendFriendGiftTransaction("ada", 5, Day(1) + noon, true));
    Check(TakeFriendGiftTransaction("1728000000_2", 5));

    Check(MQFriendsMgmtInviteTransaction("ada", Day(1), message));
    Check(MQFriendsMgmtInviteAcceptedTransaction("ada", message));
    Check(MQFriendsMgmtInviteDeniedTransaction("ada", message));
    Check(MQFriendsMgmtInviteAbortedTransaction("ada", message));
    Check(MQFriendsMgmtFriendshipCanceledTransaction("ada", message));
    Check(RemoveExpiredMQMessagesTransaction(86400));
    // Two names in one call, so the length and the order of the list are part of the compared
    // bytes.
    Check(CacheSuggestedFriendsTransaction(Day(1) + noon, {"ada", "bob"}));
    ViewBroadcastTransaction news;
    news.AddMessage("n-1");
    Check(news);
}

void MadeRecords::Cheats() {
    Check(CHEAT_FinishSectorTransaction(3, 2.5, true));
    Check(CHEAT_SetCrystalsTransaction(3, true));
    Check(CHEAT_SetCreditsTransaction(2.5, true));
    Check(CHEAT_SetDarkMatterTransaction(2.5, true));
    Check(CHEAT_ResetEventProgressTransaction("moon", Day(1)));
    CHEAT_SetItemsTransaction items(true);
    items.SetItem(Item::RepairKit, 4);
    // Sets the same item a second time. Whatever the second call does to the 4, the stored record
    // and the replay have to show the same.
    items.SetItem(Item::RepairKit, 9);
    Check(items);
    CHEAT_SetShipConfigTransaction ship(true);
    ship.SetLevel(ShipPropertyType::Hull, 9);
    ship.SetFragments("wing", 2);
    Check(ship);
}

void MadeRecords::Migrations() {
    MigrateWalletTransaction wallet(200, 5, 6, 7);
    wallet.AddItems(Item::RepairKit, 2);
    wallet.AddPremiumPurchase("pack", 1, Day(3));
    // The same pack again, with another number and an earlier day than the first, so the record
    // settles how two purchases of one pack are joined.
    wallet.AddPremiumPurchase("pack", 2, Day(1));
    Check(wallet);
    MigrateTutorialTransaction tutorial;
    tutorial.AddTutorialValue("a", 5);
    tutorial.AddTutorialValue("b", 7);
    // "a" is first a number and then a boolean: the second call meets an entry of another type,
    // with "b" added in between.
    tutorial.AddTutorialValue("a", true);
    Check(tutorial);
    // Here the second number is above the first; a test further down has it the other way round.
    Check(MigrateProgressTransaction(12, 14, 3, 2));
    Check(MigrateDailyRaffleTransaction(Day(2), Day(1), 2));

    MigrateShipTransaction ship;
    ship.SetShipUpgrade(ShipPropertyType::Hull, 9);
    ship.SetTech(1, "");
    // The slot was cleared by the line before and is now filled, and the same tech is marked as
    // seen twice below. Both repeats have to give the stored bytes.
    ship.SetTech(1, "bomb");
    ship.SetFragment("wing", 2);
    ship.AddSeenTech("bomb");
    ship.AddSeenTech("bomb");
    ship.SetSeenShipPart("wing", 1);
    ship.SetSelectedShipPart(ShipPartType::Wing, "wing");
    ship.SetSelectedShipStyle(ShipPartType::Wing, ShipColorStyle::Red);
    Check(ship);

    MigrateContextTransaction context;
    // The middle text is empty while its neighbours are not, so a text that was left out would
    // shift the fields after it.
    context.SetVersionData("1.2.0", "", "Ada");
    context.SetRatingData(Day(1), 2, true);
    Check(context);
    MigrateDevMsgTransaction messages;
    messages.AddDevMsg("m-1");
    Check(messages);
    MigrateBoostsTransaction boosts;
    boosts.SetBoost(BoostType::CritDamageInc, 2);
    Check(boosts);
    MigrateSettingsTransaction settings;
    settings.Set("a", 7);
    Check(settings);
}

TEST_F(MadeRecords, OfEveryKindReplayToWhatThePlayerSaw) {
    Fights();
    Hangar();
    Sessions();
    Profile();
    Research();
    Purchases();
    Rewards();
    Events();
    Friends();
    Cheats();
    Migrations();

    // The game only reads these from old logs, and doesn't make them any more. RecordTests.cpp tests their
    // records.
    const std::set onlyStored = {
        Type::InitGame,           Type::InitGame_v2,        Type::InitGame_v3,     Type::Suspend,
        Type::OpenChest,          Type::BuyMineralChest,    Type::PremiumPurchase, Type::PremiumPurchase_v2,
        Type::PremiumPurchase_v3, Type::PremiumPurchase_v4,
    };
    // Two booleans are unequal when exactly one of them is true. A stored type must thus be either
    // made above or listed as only stored: a new record without a Check fails, and so does a
    // listed type that is made after all.
    for (const Record& record : Records())
        EXPECT_NE(kinds.contains(record.type), onlyStored.contains(record.type)) << NameOf(record.type);
}

TEST_F(MadeRecords, OfAnOldProgressKeepTheHighestSector) {
    TransactionDB db = RichPlayer();
    // Of the numbers 12 and 7, the higher must stand as the highest sector; the lower one must not
    // pull it down.
    Book(db, MigrateProgressTransaction(12, 7, 0, 1));
    EXPECT_EQ(db.Statistics.progress.HighestSector(), 12);
}

TEST_F(MadeRecords, OfTimedMineralChestsAreValidFromTheTimersStart) {
    TransactionDB db = RichPlayer();
    db.Statistics.timers.SetTime("", "", Day(10), 60);
    BuyMineralChestTransaction chest;
    // One day before the timer's start on Day(10) is refused, while the start itself is accepted,
    // so the limit is inclusive. This old type is made here without Check and thus never gets into
    // kinds.
    chest.SetTimeCost(Day(9));
    EXPECT_FALSE(chest.CheckPreConditions(db));
    chest.SetTimeCost(Day(10));
    EXPECT_TRUE(chest.CheckPreConditions(db));
}

}  // namespace
}  // namespace velmora::transaction
