/*
 * Authored ship parts are run through the rules for new parts, assigned parts, descriptions and
 * random drops. Each test writes its records first and then calls Load, because the managers read
 * the records there; after that it changes the player's stored fragments, sectors or tokens and
 * asks again. Results are turned into short strings such as "wing1 " so that one comparison covers
 * part, amount and scrap. Drawing with a simulator leaves the player's stored fragments as they
 * were, so a test sets them itself to get to the next situation.
 */
#include "core/config/ship/ShipPartConfig.h"
#include "rules/ShipPartBoosterSimulator.h"
#include "shiprules/ShipRules.h"

namespace velmora {
namespace {

struct PartTest : ShipRules {
    /// With six tiers of two fragments each.
    void AddPart(const std::string& id, const std::string& slot, const std::string& rarity,
                 const std::string& more = "") {
        // Six tiers of two fragments make twelve for a complete part, the number behind the 12s in
        // the tests below. The joined text ends in a comma, so the config reader has to accept one
        // before the closing bracket.
        std::string tiers;
        for (int i = 0; i < 6; ++i) tiers += R"({ "NeededFragments": 2 },)";
        Author("ShipPartConfig", "\"Id\": \"" + id + "\", \"Type\": \"" + slot + "\", \"Rarity\": \"" +
                                     rarity + "\", \"Modifier\": { \"Modifiers\": [ " + tiers + " ] }" +
                                     more);
    }
    std::string NewWings() {
        std::string text;
        for (const auto& [part, tier] : parts.GetNewParts(ShipPartType::Wing))
            text += part->Id + std::to_string(tier) + " ";
        // The yes-or-no query is compared with the list on each call, so the two can't drift apart
        // unnoticed.
        EXPECT_EQ(parts.HasNewPart(ShipPartType::Wing), !text.empty());
        return text;
    }
};

TEST_F(PartTest, PartsAreNewUntilTheirTierWasSeen) {
    AddPart("b", "Wing", "Common", R"(, "Order": 2)");
    AddPart("a", "Wing", "Common", R"(, "Order": 1, "IsDefault": true)");
    Load();
    EXPECT_EQ(NewWings(), "");
    // Two fragments fill tier 0 of both parts, but only "b" is reported: the first tier of a
    // default part is nothing new.
    Ship().fragments.Set("a", 2);
    Ship().fragments.Set("b", 2);
    EXPECT_EQ(NewWings(), "b0 ");
    Ship().markers.MarkShipPartSeen("b", 0);
    EXPECT_EQ(NewWings(), "");
    Ship().fragments.Set("a", 4);
    // Four fragments take "a" to tier 1. Twelve complete "b", which then counts as tier 6, one
    // beyond its last tier 5, so having seen tier 5 doesn't settle it. "a" comes first through its
    // Order, although "b" was authored first.
    Ship().fragments.Set("b", 12);
    EXPECT_EQ(NewWings(), "a1 b6 ");
    Ship().markers.MarkShipPartSeen("b", 5);
    Ship().markers.MarkShipPartSeen("a", 1);
    EXPECT_EQ(NewWings(), "b6 ");
}

TEST_F(PartTest, EveryPlaceHasAPart) {
    // Before Load there is no configuration to choose a default from, and the queries still have
    // to answer.
    EXPECT_EQ(ship.GetAssignedShipPart(ShipPartType::Wing), "");
    EXPECT_EQ(ship.GetAssignedColorStyle(ShipPartType::Wing), ShipColorStyle::Yellow);
    AddPart("plain", "Wing", "Common", R"(, "IsDefault": true)");
    AddPart("mine", "Wing", "Common");
    AddPart("friends", "Wing", "Common");
    Author("ShipColorStyleConfig", R"("Style": "Green", "IsDefault": true)");
    Load();
    const auto wing = [&] { return ship.GetAssignedShipPart(ShipPartType::Wing); };
    EXPECT_EQ(wing(), "plain");
    EXPECT_EQ(ship.GetAssignedColorStyle(ShipPartType::Wing), ShipColorStyle::Green);
    Ship().config.AssignPart(ShipPartType::Wing, "mine");
    EXPECT_EQ(wing(), "mine");
    ship.OverrideShipPart(ShipPartType::Wing, "friends");
    ship.OverrideShipStyle(ShipPartType::Wing, ShipColorStyle::Red);
    // The overridden amount shows up for "mine" alone; the player's own total stays at 0.
    ship.OverrideFragments("mine", 7);
    EXPECT_EQ(wing(), "friends");
    EXPECT_EQ(ship.GetAssignedColorStyle(ShipPartType::Wing), ShipColorStyle::Red);
    EXPECT_EQ(ship.GetCollectedFragments("mine"), 7);
    EXPECT_EQ(ship.CollectedFragments(), 0);
    ship.OverrideShipPart(ShipPartType::Wing, "");
    EXPECT_EQ(wing(), "plain");
    // Until this call the overrides hide the player's own choice. It was stored all along, so
    // "mine" is back without a new assignment.
    ship.ClearOverriddenShipParts();
    EXPECT_EQ(wing(), "mine");
    // A stored id without a record must fall back to the default part, since player data can
    // outlive a part.
    Ship().config.AssignPart(ShipPartType::Wing, "no longer in the game");
    EXPECT_EQ(wing(), "plain");
}

TEST_F(PartTest, DescriptionsKeepTheAmountOfLockedTiersSecret) {
    test.Author("texts/tiers.json",
                R"({ "damage": { "en": "Damage ##1##" }, "count": { "en": "+##1## missiles" } })");
    Author("ShipPartModifierDescriptionConfig",
           R"("Type": "Damage", "IsPercent": true, "Description": "@tiers.damage")");
    Author("ShipPartModifierDescriptionConfig", R"("Type": "MissileCount", "Description": "@tiers.count")");
    Load();
    const auto describe = [&](ShipPartModifierType type, double amount, bool unlocked = true) {
        return parts.GetModifierDescription({type, amount}, unlocked);
    };
    // As a double, 0.07 * 100 is slightly more than 7, so the text needs rounding, yet 12.5 must
    // keep its decimal.
    EXPECT_EQ(describe(ShipPartModifierType::Damage, 0.07), "Damage 7%");
    EXPECT_EQ(describe(ShipPartModifierType::Damage, 0.125), "Damage 12.5%");
    // The question mark replaces the percent sign along with the number and brings its own spaces,
    // hence two of them after "Damage".
    EXPECT_EQ(describe(ShipPartModifierType::Damage, 0.07, false), "Damage  ? ");
    EXPECT_EQ(describe(ShipPartModifierType::MissileCount, 3), "+3 missiles");
    // No description was authored for Gold; the type's name is shown instead of failing.
    EXPECT_EQ(describe(ShipPartModifierType::Gold, 3), "Unknown Type: Gold");
}

struct DropTest : PartTest {
    // The text in "more" lands inside ShipFragments behind the last value, so it has to begin with
    // a comma.
    void AuthorRules(const std::string& more = "", double scrapProbability = 0) {
        const auto rarity = [](int sector, int scrap) {
            return "{ \"DropSector\": " + std::to_string(sector) + ", \"Scrap\": " + std::to_string(scrap) +
                   ", \"Probability\": 1 }";
        };
        // With a probability of 1 for each rarity, the drop sectors decide what can fall: Common
        // from 10, Advanced from 30, Rare from 50. Fragments start at sector 15 and scrap at 20.
        test.Author(
            "Config/Global.json",
            R"({ "type": "GlobalConfig", "ShipFragments": { "UnlockSector": 15, "ScrapUnlockSecor": 20,
                        "OfflineScrapFactor": 0.5, "Common": )" +
                rarity(10, 25) + ", \"Advanced\": " + rarity(30, 100) + ", \"Rare\": " + rarity(50, 1000) +
                ", \"Elite\": " + rarity(90, 1000) + ", \"Unique\": " + rarity(150, 1000) +
                ", \"ScrapProbability\": " + std::to_string(scrapProbability) +
                ", \"OfflineScrapProbability\": " + std::to_string(scrapProbability) + more + " } }");
    }
    /// "a2 b1 scrap 25"
    static std::string Drawn(const ShipPartBoosterSimulator& simulator) {
        std::string text;
        for (const auto& [id, count] : simulator.DrawnShipParts()) text += id + std::to_string(count) + " ";
        // The cast cuts off the decimals: 25 scrap at the offline factor 0.5 are 12.5 and read
        // "scrap 12".
        if (simulator.Scrap() > 0) text += "scrap " + std::to_string(static_cast<int>(simulator.Scrap()));
        return text;
    }
    std::string InLevel(int sector, int highest, int draws = 1) {
        // A new simulator starts from the player's stored fragments. Draws within one call add up,
        // those of separate calls don't.
        ShipPartBoosterSimulator simulator;
        while (draws-- > 0) simulator.DrawInLevel(sector, highest);
        return Drawn(simulator);
    }
    std::string Offline(int sector, int draws = 1) {
        ShipPartBoosterSimulator simulator;
        while (draws-- > 0) simulator.DrawOfflineProgression(sector);
        return Drawn(simulator);
    }
};

TEST_F(DropTest, BossesDropWhatIsUnlockedAndScrapOtherwise) {
    AuthorRules();
    AddPart("wing", "Wing", "Common");
    AddPart("late", "Jet", "Advanced");
    AddPart("second", "Wing", "Common", R"(, "NeededUnlocked": 1)");
    AddPart("future", "Wing", "Common", R"(, "DropEnabledDate": "2026-03-02 12:00")");  // now is too early
    // The gun has no restriction of its own, but as an MG part it is missing from what 200 draws
    // bring.
    AddPart("gun", "MG", "Common");
    Load();
    // The drop sector of Common is reached, but the highest sector 14 is still below the 15 that
    // unlocks fragments.
    EXPECT_EQ(InLevel(14, 14), "");
    EXPECT_EQ(InLevel(14, 15), "wing1 ");
    EXPECT_EQ(Offline(14), "wing1 ");  // also before fragments are unlocked
    // Once the wing is there, the second one drops, too. Complete parts give scrap, as soon as that is
    // unlocked.
    EXPECT_EQ(InLevel(14, 15, 200), "wing12 second12 ");
    // Here the level decides: sector 5 lies below the first drop sector 10, however far the player
    // has come.
    EXPECT_EQ(InLevel(5, 20), "");
    Ship().fragments.Set("wing", 12);
    Ship().fragments.Set("second", 12);
    EXPECT_EQ(InLevel(14, 19), "");
    EXPECT_EQ(InLevel(14, 20), "scrap 25");
    // InLevel is told the highest sector, while the offline draw takes it from the statistics,
    // where it isn't set to 20 yet.
    EXPECT_EQ(Offline(14), "");
    Statistics().progress.SetHighestSector(20);
    EXPECT_EQ(Offline(14), "scrap 12");
}

TEST_F(DropTest, PartsCanTurnIntoScrap) {
    // A probability of 1.5 turns each part into scrap for certain. The research value of -2
    // outweighs it, so that afterwards the part itself must drop.
    AuthorRules("", 1.5);
    AddPart("wing", "Wing", "Common");
    Author("TechtreeEntryConfig",
           R"("Id": "luck", "Type": "Scrap_Chance_Reduction", "Levels": [ { "Value": -2 } ])");
    Load();
    Statistics().progress.SetHighestSector(20);
    EXPECT_EQ(InLevel(14, 20), "scrap 25");
    EXPECT_EQ(Offline(14), "scrap 25");  // the whole part's worth
    Ship().techtree.AddLevel("luck", 1);
    EXPECT_EQ(InLevel(14, 20), "wing1 ");
}

TEST_F(DropTest, TheFirstPartsComeInTheirOrder) {
    // The order names records by kind and running number, as Author creates them: ShipPartConfig1
    // is "b" and ShipPartConfig0 is "a". "b" comes first although Elite otherwise drops from
    // sector 90 on.
    AuthorRules(R"(, "FragmentDropOrder": [ "ShipPartConfig1", "ShipPartConfig0" ])");
    AddPart("a", "Wing", "Common");
    AddPart("b", "Wing", "Elite");
    Load();
    EXPECT_EQ(InLevel(14, 15), "b1 ");
    EXPECT_EQ(Offline(14, 3), "b3 ");  // the first part comes until it is granted
    Ship().fragments.Set("b", 1);
    EXPECT_EQ(InLevel(14, 15), "a1 ");
}

TEST_F(DropTest, SingleDrawsCountExtraFragmentsAndIgnoreDates) {
    using namespace ShipPartBoosterHelper;
    AuthorRules();
    AddPart("future", "Wing", "Common", R"(, "DropEnabledDate": "2027-01-01")");
    AddPart("late", "Jet", "Advanced");
    Load();
    Statistics().progress.SetSector(14);
    Statistics().progress.SetHighestSector(30);
    const ShipPartConfig* future = parts.GetById("future");
    EXPECT_EQ(ChooseLevelDrop(), future);
    Ship().fragments.Set("future", 5);
    // The extra amount is added to the stored one: 5 + 6 = 11 leaves one fragment to draw, while 5
    // + 7 = 12 completes the part.
    EXPECT_EQ(ChooseLevelDrop({{"future", 6}}), future);
    EXPECT_EQ(ChooseLevelDrop({{"future", 7}}), nullptr);
    // The booster passes over the completed part and takes "late", which a level at sector 14
    // can't drop because Advanced starts at 30.
    EXPECT_EQ(ChooseBoosterDrop({{"future", 7}}), parts.GetById("late"));
    EXPECT_EQ(ChooseScrapAmount(), 25);
}

TEST_F(DropTest, BoostersNeverExceedWhatAPartNeeds) {
    AuthorRules();
    AddPart("common", "Wing", "Common");
    AddPart("advanced", "Jet", "Advanced");
    AddPart("rare", "Cockpit", "Rare", R"(, "NeededUnlocked": 5)");
    AddPart("future", "Jet", "Rare", R"(, "DropEnabledDate": "2027-01-01")");
    AddPart("unique", "Wing", "Unique");
    Load();
    Ship().fragments.Set("rare", 5);
    ShipPartBoosterSimulator simulator;
    EXPECT_EQ(simulator.CommonBoosterDrawsLeft(), 12);
    // The Advanced booster reaches the 12 fragments of "advanced" and the 12 - 5 = 7 that "rare"
    // still needs; the Ultimate booster reaches just those 7. "future" and "unique" add nothing.
    EXPECT_EQ(simulator.AdvancedBoosterDrawsLeft(), 12 + 7);
    EXPECT_EQ(simulator.UltimateBoosterDrawsLeft(), 7);

    using enum ConsumableItemType;
    // IsOfUse is static and judges by the stored inventory and fragments, not by the simulator
    // above. The second argument counts tokens on top of those already held: with 3 Ultimate
    // tokens, 4 more fit the 7 fragments and 5 don't.
    const auto isOfUse = ShipPartBoosterSimulator::IsOfUse;
    EXPECT_TRUE(isOfUse(ShipToken_Advanced, 19));
    Inventory().Consumables.SetItemCount(ShipToken_Ultimate, 3);
    EXPECT_TRUE(isOfUse(ShipToken_Advanced, 16));
    EXPECT_FALSE(isOfUse(ShipToken_Advanced, 17)) << "the 3 Ultimate tokens may use up 3 of the 19 fragments";
    EXPECT_TRUE(isOfUse(ShipToken_Ultimate, 4));
    EXPECT_FALSE(isOfUse(ShipToken_Ultimate, 5));
    Inventory().Consumables.SetItemCount(ShipToken_Ultimate, 0);
    Inventory().Consumables.SetItemCount(ShipToken_Advanced, 12);
    EXPECT_TRUE(isOfUse(ShipToken_Ultimate, 7)) << "the 12 Advanced tokens can draw 12 other fragments";
    EXPECT_FALSE(isOfUse(ShipToken_Ultimate, 8));
    Inventory().Consumables.SetItemCount(ShipToken_Advanced, 0);
    Inventory().Consumables.SetItemCount(ShipToken_Ultimate, 6);
    Ship().fragments.Set("rare", 12);
    EXPECT_TRUE(isOfUse(ShipToken_Advanced, 12)) << "the Ultimate tokens have no fragments left to draw";
    Ship().fragments.Set("rare", 5);

    // Ultimate has to go first. It fills "rare", which leaves the Advanced draws a single part and
    // makes the result certain. The draws beyond what is needed bring nothing.
    for (int i = 0; i < 15; ++i) simulator.DrawUltimateBooster();
    EXPECT_EQ(Drawn(simulator), "rare7 ");
    for (int i = 0; i < 15; ++i) simulator.DrawAdvancedBooster();
    for (int i = 0; i < 15; ++i) simulator.DrawCommonBooster();
    EXPECT_EQ(Drawn(simulator), "rare7 advanced12 common12 ");
    EXPECT_EQ(simulator.AdvancedBoosterDrawsLeft(), 0);
}

}  // namespace
}  // namespace velmora
