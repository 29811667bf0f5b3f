/*
 * Checks how boosts change a value and how the shop sells permanent ones. A value passes through
 * stages, each working on the result of the one before: permanent levels, boosts of the current
 * fight, ship parts with research, timed doublers and premium doublers. Tests author the
 * configuration and the player's state first and call Load when the rules need to read them. The
 * shop tests build on the same fixture and follow its offers through purchases. The last test is
 * about the table of curve values that is looked up by level.
 */
#include "core/balancing/BalancingFormula.h"
#include "engine/EnumNames.h"
#include "rules/BoostHelper.h"
#include "shiprules/ShipRules.h"
#include "support/Allocations.h"

namespace velmora {
namespace {

// Begins with a comma and breaks off inside the cost formula, so it makes sense only between the
// pieces that AddBoost puts around it.
constexpr const char* kCurves = R"(, "Value": { "FormulaType": "Linear", "A": 0.25, "B": 0.25 }, )"
                                R"("Cost": { "FormulaType": "Linear", "A": )";

// The curves are linear with the first level at A: a cost of 10 that grows by 10 is 10, 20, 30 for
// levels 1, 2, 3.
struct BoostTest : ShipRules {
    using enum BoostQueryType;

    /// Level n adds 0.25 n.
    void AddBoost(const std::string& type, int firstCost, int growth, const std::string& more = "") {
        // Text passed as more is appended as it stands and has to bring its own leading comma.
        Author("PermanentBoostConfig", "\"Type\": \"" + type + "\"" + kCurves + std::to_string(firstCost) +
                                           ", \"B\": " + std::to_string(growth) + " }" + more);
    }
    // The tests never equip a part; they rely on IsDefault to have it counted.
    void AddPart(const std::string& id, const std::string& slot, const std::string& modifiers) {
        Author("ShipPartConfig",
               "\"Id\": \"" + id + "\", \"Type\": \"" + slot +
                   R"(", "Rarity": "Common", "IsDefault": true, "Modifier": { "Modifiers": [)" + modifiers +
                   "] }");
    }
};

// Follow MachineGunDamage from 8: the levels add 0.75 + 0.25, which gives 16. The fight boost of
// 0.5 makes it 24. Part and research add up to 0.5 before they multiply, so it is 36 and not 37.5.
// The two doublers then give 72 and 144.
TEST_F(BoostTest, EachStageBuildsOnTheOneBefore) {
    for (const char* type : {"WeaponDamageInc", "MachineGunDamageInc", "CreditsDropInc", "CritChanceInc"})
        AddBoost(type, 1, 1);
    Ship().boosts.SetPermanentBoost(BoostType::MachineGunDamageInc, 2);  // 0.25 + 0.5
    Ship().boosts.SetPermanentBoost(BoostType::WeaponDamageInc, 1);      // 0.25
    Ship().boosts.SetPermanentBoost(BoostType::CreditsDropInc, 1);
    Ship().boosts.SetPermanentBoost(BoostType::CritChanceInc, 5);  // has no effect on any value
    boosts.SetTemporaryMultiplicatorBoost(BoostType::BountyRushBoost, 0.5);
    boosts.SetTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
    // The third tier isn't reached.
    AddPart("cockpit", "Cockpit", R"({ "Type": "Damage", "Amount": 0.25, "NeededFragments": 1 },
        { "Type": "Gold", "Amount": 1, "NeededFragments": 1 }, { "Type": "Damage", "Amount": 9, "NeededFragments": 1 })");
    AddPart("wing", "Wing",
            R"({ "Type": "MissileCount", "Amount": 3 }, { "Type": "CritChance", "Amount": 0.5 })");
    AddPart("gun", "MG", R"({ "Type": "Damage", "Amount": 9 })");  // guns don't count
    // The fragments needed add up from tier to tier: two pay for the first two tiers at one each,
    // and the third would take three.
    Ship().fragments.Set("cockpit", 2);
    AddResearch("MG_Damage", 0.25);
    AddResearch("Credit_Drop", 0.5);
    AddResearch("MG_Crit_Chance", 0.25);
    AddResearch("Upgrade_Cost_Reduction", -0.25);
    // This bonus is added as seconds instead of multiplied, so 2 minutes turn 8 into 128.
    AddResearch("Idle_Time", 2, "Minutes");
    Ship().boosts.AddTemporaryBoost(TemporaryBoostType::MGDamage_x2, 60);
    Ship().boosts.AddTemporaryBoost(TemporaryBoostType::Credits_x2, 60);
    Ship().boosts.SetPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
    Ship().boosts.SetPremiumBoost(PermanentPremiumBoostType::CreditsDoubler);
    Load();

    // What each stage makes of 8.
    const struct {
        BoostQueryType query;
        double permanent, fight, partsAndResearch, timed, premium;
    } cases[] = {
        {MachineGunDamage, 16, 24, 36, 72, 144},
        {MissileDamage, 10, 15, 18.75, 18.75, 37.5},
        {CreditsDropLevel, 10, 20, 50, 100, 200},
        {CreditsDrop, 10, 20, 30, 60, 120},
        {AbilityValue, 8, 12, 12, 12, 12},
        {BombDamage, 8, 8, 10, 10, 20},
        {MissileMultiplicator, 8, 8, 24, 24, 24},
        {MachineGunCritChance, 8, 8, 8.75, 8.75, 8.75},
        {CritChance, 8, 8, 8.5, 8.5, 8.5},
        {UpgradeCost, 8, 8, 6, 6, 6},
        {OfflineProgressionTime, 8, 8, 128, 128, 128},
        {Shield, 8, 8, 8, 8, 8},
    };
    // Not all rows multiply. Crit chances are added, 8 + 0.5 + 0.25 = 8.75, and the missile count
    // of 3 is a plain factor, 8 * 3 = 24. A negative research value lowers the cost, 8 * 0.75 = 6.
    for (const auto& expected : cases) {
        SCOPED_TRACE(engine::EnumName(expected.query));
        double value = boosts.CalculatePermanentBoosts(8, expected.query);
        EXPECT_EQ(value, expected.permanent);
        value = boosts.CalculateTemporaryBoosts(value, expected.query);
        EXPECT_EQ(value, expected.fight);
        // Starts again from 8 and covers the first three stages, fight boosts included. What it
        // leaves out are the timed and the premium doublers.
        value = BoostHelper::CalculateBoostedValueWithoutTemporaryBoosts(8, expected.query);
        EXPECT_EQ(value, expected.partsAndResearch);
        // Applies just the timed doublers, so it needs the result of the stage before.
        value = boosts.CalculateTemporaryBoostsV2(value, expected.query);
        EXPECT_EQ(value, expected.timed);
        EXPECT_EQ(BoostHelper::CalculateBoostedValue(8, expected.query), expected.premium);
    }

    // Goes through the queries by number up to ScrapProbability. Calculating a value may not
    // allocate memory.
    const size_t before = AllocationCount();
    for (int query = 0; query <= static_cast<int>(ScrapProbability); ++query)
        BoostHelper::CalculateBoostedValue(8, static_cast<BoostQueryType>(query));
    EXPECT_EQ(AllocationCount(), before);
}

// Removing a boost that isn't there changes nothing and isn't reported, while clearing one is
// reported even then.
TEST_F(BoostTest, BoostsOfAFightComeAndGo) {
    Counter updated(boosts.BoostsUpdated);
    boosts.RemoveTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
    EXPECT_EQ(updated.Take(), 0);
    boosts.ClearTemporaryMultiplicatorBoost(BoostType::CreditsDropInc);
    EXPECT_EQ(updated.Take(), 1);

    boosts.AddTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
    boosts.AddTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
    boosts.RemoveTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
    EXPECT_EQ(updated.Take(), 3);
    // Boosts of one type add up: 1 + 1 - 1 leaves 1, and each of the three calls was reported.
    EXPECT_EQ(boosts.GetTemporaryBoostValue(CreditsDrop), 1);
    EXPECT_TRUE(boosts.HasTemporaryBoost(CreditsDrop));
    EXPECT_FALSE(boosts.HasTemporaryBoost(Hull));

    boosts.RemoveTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
    EXPECT_FALSE(boosts.HasTemporaryBoost(CreditsDrop));
    boosts.SetTemporaryMultiplicatorBoost(BoostType::BountyRushBoost, 0.5);
    boosts.ResetTemporaryBoosts();
    EXPECT_FALSE(boosts.HasTemporaryBoost(Hull));
}

// Amounts have to be capped well below the largest double. A thousand kills at twice the cap still
// add up to a finite number, so the cap is less than a two-thousandth of it.
TEST_F(BoostTest, NumbersOfLateSectorsStayFinite) {
    Load();
    const auto earn = [] {
        return BoostHelper::CalculateBoostedValue(std::numeric_limits<double>::max(), CreditsDrop);
    };
    const double most = earn();
    Ship().boosts.AddTemporaryBoost(TemporaryBoostType::Credits_x2, 10);
    // Doubling comes after the cap; otherwise the doubler would be worth nothing once the cap is
    // reached.
    EXPECT_EQ(earn(), 2 * most) << "doubled credits work at the highest amount, too";
    double balance = 0;
    for (int kill = 0; kill < 1000; ++kill) balance += earn();
    EXPECT_TRUE(std::isfinite(balance));
}

// Ten seconds minus 4 leave 6, so the research that prolongs doublers isn't applied to a boost
// added directly.
TEST_F(BoostTest, DoublersRunDownWithTheFight) {
    AddResearch("DoubleCredit_Duration", 0.5);
    Load();
    Ship().boosts.AddTemporaryBoost(TemporaryBoostType::Credits_x2, 10);
    FightTime::AddTimePassed(4);
    EXPECT_EQ(boosts.GetRemainingTime(TemporaryBoostType::Credits_x2), 6);
    EXPECT_EQ(BoostHelper::CalculateBoostedValue(1, CreditsDrop), 2);
    FightTime::AddTimePassed(6);
    EXPECT_EQ(BoostHelper::CalculateBoostedValue(1, CreditsDrop), 1);
    FightTime::AddTimePassed(1);
    // The time left stops at 0 and doesn't turn negative.
    EXPECT_EQ(boosts.GetRemainingTime(TemporaryBoostType::Credits_x2), 0);

    // Hands over the time collected so far, 4 + 6 + 1, and starts again from 0.
    EXPECT_EQ(FightTime::SwapTimePassed(), 11);
    EXPECT_EQ(FightTime::TimePassed(), 0);
    FightTime::AddTimePassed(0.0005f);
    // An amount this small is not handed over but kept, so short times can add up instead of
    // getting lost.
    EXPECT_EQ(FightTime::SwapTimePassed(), 0);
    EXPECT_EQ(FightTime::TimePassed(), 0.0005f);

    const auto minutes = [&](ConsumableItemType item) {
        const auto boost = boosts.LookupConsumbaleBoostTypeAndDuration(item);
        return boost ? boost->Duration.Minutes() : -1;
    };
    // The research of 0.5 makes 20 * 1.5 = 30 minutes. It is meant for credits, so the damage
    // boost below keeps its 240.
    EXPECT_EQ(minutes(ConsumableItemType::Credits_x2_20min), 30);
    EXPECT_EQ(minutes(ConsumableItemType::MG_Damage_x2_4h), 240);
    EXPECT_EQ(minutes(ConsumableItemType::HyperDrive_30sec), 0.5);
    // An item that isn't a boost has no entry, which the lambda turns into -1.
    EXPECT_EQ(minutes(ConsumableItemType::RepairKit), -1);
}

struct BoostShopTest : BoostTest {
    /// "Hull4 Credits1": what is on offer.
    std::string Offers() {
        std::string text;
        for (const PermanentBoostShopEntry& offer : boosts.GetShopList()) {
            const auto name = engine::EnumName(offer.Type);
            // Cuts off the last three letters, the Inc at the end of the names offered here.
            text.append(text.empty() ? "" : " ").append(name.substr(0, name.size() - 3));
            text += std::to_string(offer.CountingNumber);
        }
        return text;
    }
    // The type is read from the slot before the purchase is reported, because the report puts
    // another offer there.
    void Buy(size_t slot) {
        Ship().boosts.AddPermanentBoost(boosts.GetShopList().at(slot).Type, 1);
        boosts.OnPremanentBoostBought(slot);
    }
};

// Six offers, sorted by price. Hull is at level 1, so its next levels cost 20, 30, 40 and 50, and
// those of credits 15 and 35. The level after that, at 55, doesn't fit any more.
TEST_F(BoostShopTest, OffersTheCheapestNextLevels) {
    AddBoost("HullInc", 10, 10);
    AddBoost("CreditsDropInc", 15, 20);
    AddBoost("AbilityValueInc", 1, 1, R"(, "Conditions": "sector > 5")");  // not yet
    AddBoost("HullInc", 1, 1);  // of two for one boost the first counts
    Ship().boosts.SetPermanentBoost(BoostType::HullInc, 1);
    Load();

    EXPECT_EQ(Offers(), "CreditsDrop1 Hull2 Hull3 CreditsDrop2 Hull4 Hull5");
    EXPECT_EQ(boosts.GetShopList()[0].Cost(), 15);
    // Slot 4 holds Hull4, and level 4 adds 0.25 * 4 = 1.
    EXPECT_EQ(boosts.GetShopList()[4].Value(), 1);
    // With true the levels on offer count as well: one owned and four offered.
    EXPECT_EQ(boosts.GetPermanentBoostCount(BoostType::HullInc, true), 5);
    EXPECT_EQ(boosts.GetPermanentBoostCount(BoostType::HullInc, false), 1);

    Buy(0);
    // The bought slot is filled in place with the cheapest level not yet offered: credits at 55
    // beat hull at 60. The other offers stay where they are.
    EXPECT_EQ(Offers(), "CreditsDrop3 Hull2 Hull3 CreditsDrop2 Hull4 Hull5");
    // The price was that of level 3, but any purchase adds one level: the player has level 2 now.
    Buy(2);
    EXPECT_EQ(Offers(), "CreditsDrop3 Hull6 CreditsDrop2 Hull4 Hull5 Hull7");

    boosts.OverridePermanentBoost(BoostType::HullInc, 9);
    EXPECT_EQ(boosts.GetPermanentBoostCount(BoostType::HullInc, true), 9);
    // The levels add up: 1 + 2 + ... + 9 = 45 steps of 0.25.
    EXPECT_EQ(boosts.GetBoostedValue(Hull), 1 + 0.25 * 45);
    boosts.SetTemporaryMultiplicatorBoost(BoostType::HullInc, 1);
    EXPECT_EQ(boosts.GetBoostedValue(Hull), 1 + 0.25 * 45);
    EXPECT_EQ(boosts.GetBoostedValue(Hull, false), (2 + 0.25 * 45) * 2);
    const auto tracked = boosts.GetPermanantBoostTrackingData();
    ASSERT_EQ(tracked.size(), 2u);
    EXPECT_EQ(tracked[0].type, BoostType::HullInc);
    EXPECT_EQ(tracked[0].level, 2) << "the player's own level is tracked, not the friend's";
    // Without the override the player's own two levels count again.
    boosts.ClearOverridenPermanentBoost();
    EXPECT_EQ(boosts.GetPermanentBoostCount(BoostType::HullInc, false), 2);
}

// The amount is the sum of the next three levels that the player can't pay yet. With nothing in
// hand that is 10 + 15 + 20 = 45. With 44, the first two are affordable at 25 together but the
// third isn't, so the sum starts at 20. With 45 it starts at 30.
TEST_F(BoostShopTest, PackagesHoldWhatTheNextLevelsCost) {
    AddBoost("HullInc", 10, 10);
    AddBoost("CreditsDropInc", 15, 20);
    Load();
    // In the order of their prices: 10 15 20 30 35 40
    EXPECT_EQ(boosts.GetDarkMatterAmountForPackages(3), 45);
    Inventory().Currencies.DarkMatter = 44;
    EXPECT_EQ(boosts.GetDarkMatterAmountForPackages(3), 20 + 30 + 35);
    Inventory().Currencies.DarkMatter = 45;
    EXPECT_EQ(boosts.GetDarkMatterAmountForPackages(3), 30 + 35 + 40);
    boosts.OverridePermanentBoost(BoostType::HullInc, 9);
    EXPECT_EQ(boosts.GetDarkMatterAmountForPackages(3), 30 + 35 + 40)
        << "the prices don't depend on the friend's ship that is flown";
    EXPECT_EQ(Offers(), "Hull1 CreditsDrop1 Hull2 Hull3 CreditsDrop2 Hull4");
}

// The only boost is locked by its condition. A purchase is then refused with false, and the
// package holds 0.
TEST_F(BoostShopTest, IsEmptyWhenNothingMayBeSold) {
    AddBoost("HullInc", 10, 10, R"(, "Conditions": "sector > 5")");
    Load();
    EXPECT_EQ(Offers(), "");
    EXPECT_FALSE(boosts.OnPremanentBoostBought(0));
    EXPECT_EQ(boosts.GetDarkMatterAmountForPackages(3), 0);
}

// Each level is worth 1 here, so a sum equals the number of levels counted. Levels below the first
// give 0, and levels beyond the table are treated as its last one.
TEST(CurveTableTest, StaysBounded) {
    balancing::BalancingFormula curve;
    curve.FormulaType = balancing::BalancingFormula::BalancingFormulaType::Linear;
    curve.A = 1;
    const CurveTable table(curve);
    EXPECT_EQ(table.SumUpTo(-3), 0);
    EXPECT_EQ(table.SumUpTo(3), 3);
    EXPECT_EQ(table.SumUpTo(INT32_MAX), CurveTable::kLastLevel);
    EXPECT_EQ(table.At(INT32_MAX), 1);
}

}  // namespace
}  // namespace velmora
