#include "core/config/ship/ShipPartConfig.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "screens/ClosedShops.h"
#include "screens/Hud.h"

namespace velmora {
namespace {

using enum ConsumableItemType;

/// The advanced booster: fragments of advanced and rare parts for tokens.
struct TokenBooster : Hud {
    struct Shops : ClosedShops {
        void ShowPremiumPurchasedFX(const std::shared_ptr<PremiumRewardConfig>& rewards,
                                    engine::Callback<>) override {
            shown.push_back(rewards);
        }
        std::vector<std::shared_ptr<PremiumRewardConfig>> shown;
    };
    TokenBooster() {
        engine::Object& shop = Author("Shop", R"({ "Canvas": {}, "List": { "at": "center 0 0 1000 400",
            "VerticalGroup": { "Stretch": true } } })")
                                   ->Instantiate();
        engine::Assets::Load<engine::Template>("hangar/AdvancedBooster")->Instantiate(shop.Find("List"));
    }
    /// Gives the player all parts, but for that many fragments of one that the booster draws from.
    void LeaveOver(int fragments) {
        for (const ShipPartType type : {ShipPartType::Cockpit, ShipPartType::Jet, ShipPartType::Wing})
            for (const ShipPartConfig* part : parts.GetByType(type)) {
                const int most = part->Modifier.MaxFragments();
                const bool isDrawn = part->Rarity == ShipPartRarity::Advanced;
                Ship().fragments.Set(part->Id, isDrawn ? most - std::exchange(fragments, 0) : most);
            }
    }
    int Tokens() { return Inventory().Consumables.GetItemCount(ShipToken_Advanced); }
    void Give(int tokens) {
        Inventory().Consumables.SetItemCount(ShipToken_Advanced, tokens);
        wallet.NotifyInventoryChanged();
        Frame(2);
    }
    bool IsGrey(const char* button) { return Find(button).Get<engine::Button>()->LooksDisabled(); }
    Shops shops;
};

TEST_F(TokenBooster, TokensBecomeFragmentsAndOneCardForEachPart) {
    Give(11);
    const int before = Ship().fragments.Count();
    Tap("AdvancedBooster/Ten");
    EXPECT_EQ(Tokens(), 1);
    EXPECT_EQ(Ship().fragments.Count(), before + 10);
    ASSERT_EQ(shops.shown.size(), 1);
    Tap("AdvancedBooster/Ten");
    EXPECT_EQ(Tokens(), 1) << "one token is too few for ten fragments";
    Tap("AdvancedBooster/One");
    EXPECT_EQ(Tokens(), 0);
    EXPECT_EQ(shops.shown.size(), 2);
}

TEST_F(TokenBooster, TheMissingFragmentsLimitTheDraws) {
    LeaveOver(3);
    Give(50);
    EXPECT_FALSE(IsGrey("AdvancedBooster/One"));
    EXPECT_TRUE(IsGrey("AdvancedBooster/Ten"));
    Tap("AdvancedBooster/Ten");
    EXPECT_EQ(Tokens(), 50);
    for (int i = 0; i < 4; ++i) Tap("AdvancedBooster/One");
    EXPECT_EQ(Tokens(), 47);
    EXPECT_TRUE(IsGrey("AdvancedBooster/One"));
}

}  // namespace
}  // namespace velmora
