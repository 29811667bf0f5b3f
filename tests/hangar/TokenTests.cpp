/*
 * Buys ship part fragments with tokens through the three booster entries and follows tokens,
 * fragments and buttons. The constructor places the boosters in a list; a test then sets fragments
 * with LeaveOver if it needs a limit, sets tokens with Give and taps. Purchases end in the shop's
 * effect call, which Shops replaces by a count and a check of the cards.
 */
#include <set>

#include "core/config/ship/ShipPartConfig.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "screens/ClosedShops.h"
#include "screens/Hud.h"

namespace velmora {
namespace {

using enum ConsumableItemType;

/// Fragments of ship parts for tokens.
struct TokenBooster : Hud {
    struct Shops : ClosedShops {
        void ShowPremiumPurchasedFX(const std::shared_ptr<PremiumRewardConfig>& rewards,
                                    engine::Callback<>) override {
            ++shown;
            std::set<const ShipPartConfig*> parts;
            // The number of parts found so far is the index of the next card, until GetExtra
            // returns null. A part that comes twice wouldn't advance the index, so the assertion
            // also leaves the loop.
            while (const auto* part = rewards->GetExtra<const ShipPartConfig*>(
                       RewardAnimOrder::ShipPart, static_cast<int>(parts.size())))
                ASSERT_TRUE(parts.insert(*part).second) << (*part)->Id << " has two cards";
        }
        int shown = 0;
    };
    TokenBooster() {
        engine::Object& shop =
            AuthorTemplate("Shop", R"({ "Canvas": {}, "List": { "at": "center 0 0 1000 1200",
            "VerticalGroup": { "Stretch": true } } })")
                ->Instantiate();
        for (const char* booster : {"CommonBooster", "AdvancedBooster", "EliteBooster"})
            engine::Assets::Load<engine::Template>(std::string("hangar/") + booster)
                ->Instantiate(shop.Find("List"));
    }
    /// Gives the player all parts, but for that many fragments of one that the advanced booster draws from.
    void LeaveOver(int fragments) {
        for (const ShipPartType type : {ShipPartType::Cockpit, ShipPartType::Jet, ShipPartType::Wing})
            for (const ShipPartConfig* part : parts.GetByType(type)) {
                const int most = part->Modifier.MaxFragments();
                const bool isDrawn = part->Rarity == ShipPartRarity::Advanced;
                // std::exchange hands the gap to the first advanced part and 0 to the later ones.
                // The gap must not exceed that part's maximum, or its count would become negative.
                Ship().fragments.Set(part->Id, isDrawn ? most - std::exchange(fragments, 0) : most);
            }
    }
    int Tokens(ConsumableItemType kind = ShipToken_Advanced) { return wallet.GetItemCount(kind); }
    // Sets the count rather than adding to it. The wallet is told because the inventory is changed
    // directly, and the buttons get two frames to follow.
    void Give(int tokens, ConsumableItemType kind = ShipToken_Advanced) {
        Inventory().Consumables.SetItemCount(kind, tokens);
        wallet.NotifyInventoryChanged();
        Frame(2);
    }
    bool IsGrey(const char* button) { return Find(button).Get<engine::Button>()->LooksDisabled(); }
    Shops shops;
};

TEST_F(TokenBooster, TokensBecomeFragmentsAndOneCardForEachPart) {
    for (const auto& [booster, token, price] : {std::tuple{"CommonBooster", Friend_Token, 10},
                                                {"AdvancedBooster", ShipToken_Advanced, 1},
                                                {"EliteBooster", ShipToken_Ultimate, 1}}) {
        SCOPED_TRACE(booster);
        const std::string one = std::string(booster) + "/One", ten = std::string(booster) + "/Ten";
        shops.shown = 0;
        // For the common booster that is 110 tokens: ten fragments take 100, the next attempt at
        // ten finds 10 and changes nothing, and the single one uses these up.
        Give(11 * price, token);
        const int before = Ship().fragments.Count();
        Tap(ten.c_str());
        EXPECT_EQ(Tokens(token), price);
        EXPECT_EQ(Ship().fragments.Count(), before + 10);
        EXPECT_EQ(shops.shown, 1);
        Tap(ten.c_str());
        EXPECT_EQ(Tokens(token), price) << "these are too few for ten fragments";
        Tap(one.c_str());
        EXPECT_EQ(Tokens(token), 0);
        EXPECT_EQ(Ship().fragments.Count(), before + 11);
        EXPECT_EQ(shops.shown, 2);
    }
}

TEST_F(TokenBooster, TheMissingFragmentsLimitTheDraws) {
    LeaveOver(3);
    Give(50);
    EXPECT_FALSE(IsGrey("AdvancedBooster/One"));
    EXPECT_TRUE(IsGrey("AdvancedBooster/Ten"));
    Tap("AdvancedBooster/Ten");
    EXPECT_EQ(Tokens(), 50);
    // Three fragments are missing, so the fourth tap buys nothing: 50 - 3 = 47.
    for (int i = 0; i < 4; ++i) Tap("AdvancedBooster/One");
    EXPECT_EQ(Tokens(), 47);
    EXPECT_TRUE(IsGrey("AdvancedBooster/One"));
}

}  // namespace
}  // namespace velmora
