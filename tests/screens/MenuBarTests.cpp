/*
 * Drives the HUD as a player would, by tapping named objects and reading what is shown, while the
 * tests change the game state behind it. The fixture lays the menu layer, the HUD and the icon
 * layer over each other and runs two frames before a test begins. State is mostly written straight
 * into statistics, inventory or boosts, followed by a notification and often some frames, because
 * the HUD follows events and frame updates. Shop openings are noted as text instead of being
 * carried out, and flying rewards are followed by watching which parent an element has.
 */
#include <algorithm>

#include "core/IAbility.h"
#include "core/config/items/EnergyConfig.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/ui/Canvas.h"
#include "level/BountyRushContext.h"
#include "rules/BoostManager.h"
#include "screens/ClosedShops.h"
#include "screens/Hud.h"
#include "screens/abilities/AbilityButton.h"
#include "screens/hud/EnergyUI.h"
#include "screens/hud/HudParticleManager.h"
#include "screens/hud/HudPositionManager.h"
#include "screens/hud/MainMenu.h"
#include "screens/hud/TopHudButton.h"
#include "ui/ScreenController.h"
#include "ui/ShopOpener.h"

using engine::Callback;
using engine::Object;

namespace velmora::ui {
namespace {

// Notes the context of each opening, followed by a space, so one comparison covers both the number
// and the order of openings.
struct NotedShops : ClosedShops {
    void OpenShop(ShopType, const std::string& context) override { opened += context + " "; }
    std::string opened;
};

/// Works until the test ends it.
class PatientAbility : public IAbility {
public:
    void SetAbilityValue(double) override {}
    double GetDefaultCritChance() const override { return 0; }
    double GetDefaultCritFactor() const override { return 1; }
    void SetCritStats(double, double) override {}
    double GetFinalAbilityValue(double value) const override { return value; }
    // Keeps the callback without calling it. The ability therefore counts as running until a test
    // calls completed itself.
    void Activate(Callback<> callback) override { completed = std::move(callback); }
    Callback<> completed;
};
// Registration lets a JSON template name this class as a component, which the ability test relies
// on.
REGISTER_COMPONENT(PatientAbility);

struct MenuBarTest : Hud {
    MenuBarTest() {
        Show("screens/layers/Menu");
        Show("hud/Hud");
        icons = &Show("hud/IconLayer");
        Frame(2);
    }
    // Writes the sector as both the current and the highest one, then announces it so that the HUD
    // looks again. Leaving out the dimension puts it back to 1.
    void ReachSector(int sector, int dimension = 1) {
        Statistics().progress.SetSector(sector);
        Statistics().progress.SetHighestSector(sector);
        Statistics().progress.Dimension = dimension;
        progress.NotifySectorChanged();
    }
    // Brings the stock to exactly count by adding the difference: going from 100 to 101 adds 1,
    // and a smaller count adds a negative number.
    void Own(ConsumableItemType item, int count) {
        Inventory().Consumables.AddItemToInventory(item, count - wallet.GetItemCount(item));
        wallet.NotifyInventoryChanged();
    }
    // Asks the button component whether its feature is unlocked. This differs from the object
    // being visible, since a locked button can still be tapped and explains itself.
    bool IsOpen(const char* button) { return Find(button).Get<TopHudButton>()->IsActive(); }

    NotedShops shops;
    // Kept as a pointer because the tests compare it with the parent of a counter or button.
    Object* icons;
};

TEST_F(MenuBarTest, TheEventOfNextWeekStandsFirstAmongThoseToCome) {
    ReachSector(90, 2);
    std::string next;
    for (int week = 0; week < 5; ++week) {
        Tap("Top/EliteBosses");
        std::string running, coming;
        const Object& headline = Find("EliteBosses/Window/Content/List/Content/Later");
        const auto& list = headline.Parent()->Children();
        // Entries after the headline are split by whether their face is shown. Each name ends in a
        // space, so counting spaces counts entries.
        for (size_t i = headline.SiblingIndex() + 1; i < list.size(); ++i)
            (list[i]->Find("Face")->IsActive() ? coming : running) += list[i]->Name() + " ";
        EXPECT_EQ(std::ranges::count(coming, ' '), 3);
        // The first week has no prediction to compare with. Later on, running must equal next as a
        // whole, so a second running event would fail the test too.
        if (week > 0) {
            EXPECT_EQ(running, next);
        }
        // Takes the first name with its trailing space, the same form that running has: \"A B C \"
        // gives \"A \".
        next = coming.substr(0, coming.find(' ') + 1);
        // The list has to be closed before the clock moves on, so that the next tap opens it anew
        // for the new week.
        ScreenController::MenuInstance()->ClearScreens();
        test.platform.clock.Advance(engine::TimeSpan::FromDays(7));
    }
}

TEST_F(MenuBarTest, FeaturesComeWithProgress) {
    ReachSector(9);
    EXPECT_FALSE(IsOpen("Boosters"));
    Tap("Boosters");
    EXPECT_EQ(shops.opened, "");
    EXPECT_TRUE(test.world.FindObject("LockedBoosterShop"));
    // The explanation of a locked feature halts the game. Time runs again after the window is
    // closed and has had some frames to disappear.
    EXPECT_EQ(TimeManager::DeltaTime(), 0);
    Tap("LockedBoosterShop/Window/Content/Buttons/Close");
    Frame(4);
    EXPECT_GT(TimeManager::DeltaTime(), 0);

    ReachSector(21);
    EXPECT_TRUE(IsOpen("Boosters"));
    EXPECT_FALSE(IsOpen("DarkMatterShop"));
    // One sector makes the difference here: the dark matter shop is closed at 21 and open at 22.
    ReachSector(22);
    Tap("Boosters");
    Tap("DarkMatterShop");
    EXPECT_EQ(shops.opened, "HUD_BoosterShopButton HUD_DDriveButton ");

    // The boundary lies between these two amounts: 100 keys aren't enough, 101 are.
    Own(ConsumableItemType::Techtree_Event_Keys, 100);
    EXPECT_FALSE(IsOpen("Minerals"));
    Own(ConsumableItemType::Techtree_Event_Keys, 101);
    EXPECT_TRUE(IsOpen("Minerals"));
    EXPECT_TRUE(Find("Minerals/Badge").IsActive());
}

TEST_F(MenuBarTest, CountersLeadToTheirShopsOnceThePlayerKnowsThem) {
    Tap("Crystals/Counter");
    EXPECT_EQ(shops.opened, "");
    tutorial.SetTutorialKey("ENABLED_CRYSTAL_UI", true);
    Tap("Crystals/Counter");
    EXPECT_EQ(shops.opened, "HUD_Crystals ");
}

TEST_F(MenuBarTest, ActiveItemsShowWhatIsLeftOfThem) {
    // A reference to the row's own children, so each call of shown counts the icons as they are at
    // that moment.
    const auto& row = Find("Hud/ActiveItems").Children();
    const auto shown = [&] {
        return std::ranges::count_if(row, [](const auto& icon) { return icon->IsActive(); });
    };
    EXPECT_EQ(shown(), 0);
    Ship().boosts.AddTemporaryBoost(TemporaryBoostType::Credits_x2, 65);
    Ship().boosts.BountyRushCount = 5;
    BoostManager::Instance().NotifyUpdatedBoosts();
    BountyRushContext::Instance().NotifyChanged();
    Frame(2);
    EXPECT_EQ(shown(), 2);
    EXPECT_TRUE(Shows("1m 05s") && Shows("5")) << engine::ScreenReader::Describe();

    // Uses up the 65 seconds without notifying anyone. The icon has to notice the expiry during
    // the frames that follow, while the bounty rush below is announced.
    Ship().boosts.ReduceTemporaryBoostTime(65);
    Frame(2);
    EXPECT_EQ(shown(), 1) << "the icon of an expired boost disappears without an event";
    Ship().boosts.BountyRushCount = 0;
    BountyRushContext::Instance().NotifyChanged();
    Frame(2);
    EXPECT_EQ(shown(), 0);
}

TEST_F(MenuBarTest, ItTellsWhenAnUpgradeCanBePaid) {
    Object& hint = Find("Upgrades/Now");
    EXPECT_FALSE(hint.IsActive());
    ReachSector(1);
    Ship().upgrades.SetLevel(ShipPropertyType::Missile, 1);
    const double price = ship.GetShipPropertyUpgradeCost(ShipPropertyType::Missile, 1);
    const auto earn = [&](double amount) {
        Inventory().Currencies.Credits += amount;
        wallet.NotifyCreditsIncreased(amount);
        Frame();
    };
    earn(price);
    EXPECT_TRUE(hint.IsActive());
    // Nothing is spent in this test, so the balance even grows by one credit. The hint goes out
    // because the price now covers 100 levels, and earning that credit makes it compare again.
    ship.SetUpgradeFactor(UpgradeMultiplierType::Factor100);
    earn(1);
    EXPECT_FALSE(hint.IsActive()) << "the player can't afford 100 levels at once";
}

// ---- abilities ----

TEST_F(MenuBarTest, AnAbilityShowsWhyItCantBeUsed) {
    const auto& all = properties.AllAbilities();
    std::vector<const PlayerShipAbilityConfig*> shields;
    for (const auto* ability : all)
        if (ability->Category == AbilityCategory::Shield) shields.push_back(ability);
    // Stops the test here if there are fewer than two shields, since both are indexed below.
    ASSERT_GE(shields.size(), 2);
    EXPECT_FALSE(engine::ScreenReader::FindControl("Slots/First")) << "an empty slot can't be tapped";
    abilities.AssignAbility(0, shields[0], true);
    abilities.AssignAbility(1, shields[1], true);
    // The first ability has to be something other than a shield, or the third slot would be
    // blocked along with the second.
    abilities.AssignAbility(2, all[0], true);
    Frame();
    EXPECT_TRUE(engine::ScreenReader::FindControl("Slots/First"));
    EXPECT_EQ(Find("Slots/First").Get<TutorialAwareButton>()->TutorialId(),
              "ABILITY_" + shields[0]->Id + "_BUTTON");

    // Sums up a slot in a few words, such as \"busy 4.0s\". The Disabled object should be visible
    // exactly when the slot can't be tapped; if both agree in value, the text says that the look
    // is wrong.
    const auto state = [&](const char* slot) {
        const bool canTap = engine::ScreenReader::FindControl(slot).has_value();
        const Object& left = *Find(slot).Find("SecondsLeft");
        return (canTap ? std::string("ready") : "busy") +
               (left.IsActive() ? " " + left.Get<engine::Text>()->GetText() : "") +
               (Find(slot).Find("Disabled")->IsActive() == canTap ? " but looks different" : "");
    };
    // Copies, so that the template and the cooldown can be replaced without changing the shared
    // configs. The slots hold the originals and still react when a copy is used.
    PlayerShipAbilityConfig shield = *shields[0], bomb = *all[0];
    shield.Ability = bomb.Ability =
        AuthorTemplate("Patient", R"({ "Prefetchable": { "Id": "Patient" }, "PatientAbility": {} })");
    shield.Cooldown = 4;
    abilities.UseAbility(shield);
    EXPECT_EQ(state("Slots/First"), "busy");
    EXPECT_EQ(state("Slots/Second"), "busy") << "only one shield can be active at a time";
    EXPECT_EQ(state("Slots/Third"), "ready");
    // The cooldown starts when the ability ends, not when it is used, which is why no seconds were
    // shown before. The other shield is released at once.
    test.world.Find<PatientAbility>()->completed();
    EXPECT_EQ(state("Slots/First"), "busy 4.0s");
    EXPECT_EQ(state("Slots/Second"), "ready");
    Frame(2);
    EXPECT_EQ(state("Slots/First"), "busy 3.8s") << "3.75 seconds, rounded";
    // The cooldown follows game time: ten frames at factor 0 leave it where it was.
    TimeManager::Instance().SetTimeFactor(0);
    Frame(10);
    EXPECT_EQ(state("Slots/First"), "busy 3.8s");
    TimeManager::Instance().SetTimeFactor(1);
    // Two frames took 0.25 seconds, so 31 take 3.875, just more than the 3.75 that are left.
    Frame(31);
    EXPECT_EQ(state("Slots/First"), "ready");

    abilities.UseAbility(bomb);
    EXPECT_EQ(state("Slots/First"), "ready") << "only another shield blocks a shield";
    abilities.UseAbility(shield);
    // A reset drops the running shield without a cooldown, so the slot is neither busy nor
    // counting.
    abilities.ResetAbilities();
    EXPECT_EQ(state("Slots/First"), "ready");
}

TEST_F(MenuBarTest, AnAbilityIsInOneSlotOnly) {
    ReachSector(40);
    const auto& all = properties.AllAbilities();
    abilities.AssignAbility(0, all[0], true);
    // Opens the question for an ability and answers it with a slot, or dismisses it with the back
    // key when slot is null. The frames let the windows open and close before the next tap.
    const auto choose = [&](const char* slot) {
        Tap("AbilityEntry");
        Frame(3);
        slot ? Tap(slot) : static_cast<void>(BackKey::Press());
        Frame(3);
    };
    Tap("Bottom/Abilities");
    Frame(3);
    choose(nullptr);
    EXPECT_EQ(abilities.GetAbilityInSlot(0), all[0]) << "closing the question leaves the ability in its slot";
    choose("SelectSlot/Window/Content/Slots/Third");
    // Assigning the ability to the third slot also empties the first.
    EXPECT_EQ(abilities.GetAbilityInSlot(0), nullptr);
    EXPECT_EQ(abilities.GetAbilityInSlot(2), all[0]);
    EXPECT_EQ(Find("Bottom/Slots/Third").Get<AbilityButton>()->Ability(), all[0]);

    // While the tutorial blocks buttons, the back key is ignored as well and the abilities screen
    // stays open.
    tutorial.BlockButtons();
    BackKey::Press();
    Frame(4);
    EXPECT_EQ(ScreenController::MenuInstance()->ScreenCount(), 1);
    tutorial.UnblockButtons();
    BackKey::Press();
    Frame(8);
    EXPECT_EQ(ScreenController::MenuInstance()->ScreenCount(), 0);
    EXPECT_GT(TimeManager::DeltaTime(), 0);
}

// ---- flying rewards ----

TEST_F(MenuBarTest, RewardsFlyToWhatCountsThem) {
    const auto icon = engine::Assets::Load<engine::Template>("hud/FlyingCredits");
    int arrived = 0;
    const auto count = Callback<>::Do([&] { ++arrived; });
    const auto let = [&](int icons, HudPositionType target) {
        HudParticleManager::Instance()->SpawnParticles(icon, {300, 500, 0}, icons, target, nullptr, count);
    };
    Object& counter = Find("Top/Credits/Counter");
    Object* const home = counter.Parent();
    const engine::vec3 place = counter.Position();
    const engine::vec2 size = engine::Rectangle::Of(counter).Size(), screen = engine::Canvas::ScreenSize();
    let(5, HudPositionType::CreditsUI);
    // A second batch for the same counter, launched while the first is under way. The counter may
    // go home only after both, and the callback runs once per icon, hence 6.
    let(1, HudPositionType::CreditsUI);
    Frame(2, 1.0f / 64);
    EXPECT_EQ(counter.Parent(), icons) << "the counter lies above all menus while icons fly to it";
    // The width doubles in mid-flight and is put back before the measurements, so place and size
    // can be compared with the values from the start.
    engine::Canvas::SetScreenSize({screen.x * 2, screen.y});
    Frame(300, 1.0f / 64);
    engine::Canvas::SetScreenSize(screen);
    EXPECT_EQ(arrived, 6);
    EXPECT_EQ(counter.Parent(), home);
    EXPECT_LT(glm::distance(counter.Position(), place), 0.1f);
    EXPECT_LT(glm::distance(engine::Rectangle::Of(counter).Size(), size), 0.1f)
        << "resizing the window meanwhile doesn't change the counter's size";

    arrived = 0;
    let(3, HudPositionType::AdvancedTokenUI);
    Frame(50);
    EXPECT_EQ(arrived, 0) << "no icons fly to an element that the HUD doesn't have";

    let(3, HudPositionType::CreditsUI);
    Frame(2);
    counter.SetActive(false);
    Frame(20);
    EXPECT_EQ(counter.Parent(), home) << "the counter returns even if it is hidden before the icons arrive";
}

// Both kinds of reward lead to the same button. Two pushes need two pops: after the first pop the
// button is still on the icon layer, and the second sends it home.
TEST_F(MenuBarTest, AButtonStaysOnTheIconLayerUntilAllKindsOfRewardsHaveArrived) {
    HudPositionManager& instruments = HudPositionManager::Instance();
    const Object& button = Find("Top/Boosters");
    const Object* const home = button.Parent();
    const auto kinds = {HudPositionType::BoosterButton, HudPositionType::EliteTokenIcon};
    for (const HudPositionType kind : kinds) instruments.PushToTop(kind, *icons);
    for (const HudPositionType kind : kinds) {
        EXPECT_EQ(button.Parent(), icons);
        instruments.PopFromTop(kind, false);
    }
    EXPECT_EQ(button.Parent(), home);
}

TEST_F(MenuBarTest, RewardCardsBlockTheButtonsOnTheIconLayer) {
    ReachSector(30);
    HudPositionManager::Instance().PushToTop(HudPositionType::BoosterButton, *icons);
    EXPECT_TRUE(engine::ScreenReader::FindControl("IconLayer/Boosters"))
        << "a button on the icon layer can still be tapped";
    // A canvas of order 10 with a touch target over the whole screen stands in for the reward
    // cards and takes the taps.
    AuthorTemplate("Cards", R"({ "Canvas": { "Order": 10 }, "All": { "at": "fill", "TouchTarget": true } })")
        ->Instantiate();
    EXPECT_FALSE(engine::ScreenReader::FindControl("IconLayer/Boosters"));
    HudPositionManager::Instance().PopFromTop(HudPositionType::BoosterButton, false);
}

TEST_F(MenuBarTest, EnergyComesBackUnitByUnit) {
    Object& display = AuthorTemplate("Energy", R"({
        "Canvas": {}, "EnergyUI": {
            "EnergyType": "DailyEnergy", "EnergyCount": "Count", "EnergyProgress": "Bar", "Timer": "Left" },
        "Count": { "at": "fill", "LocalizableText": {} }, "Left": { "at": "fill", "Text": {} },
        "Bar": { "at": "fill", "ProgressBar": { "Fill": "Fill", "FillSize": [100, 10] }, "Fill": { "at": "left 0 0 1 1" } } })")
                          ->Instantiate();
    const auto rules = items.GetConfigByType(EnergyTypes::DailyEnergy);
    // 1.75 is one whole unit and three quarters of the next. The bar, 100 wide, is filled to 75,
    // and a quarter of the regeneration time remains.
    Inventory().energy.AddEnergy(EnergyTypes::DailyEnergy, 1.75f, engine::TheClock().UtcNow());
    Frame(1, 1.0f / 64);
    EXPECT_EQ(engine::Rectangle::Of(*display.Find("Bar/Fill")).Size().x, 75);
    EXPECT_EQ(
        display.Find("Left")->Get<engine::Text>()->GetText(),
        util::GameUtil::TimeSpanToShortCountdown(engine::TimeSpan::FromSeconds(rules->RegenerationTime / 4)));
    Inventory().energy.AddEnergy(EnergyTypes::DailyEnergy, 20, engine::TheClock().UtcNow());
    Frame();
    EXPECT_FALSE(display.Find("Bar")->IsActive()) << "the progress bar is hidden when the energy is full";
}

}  // namespace
}  // namespace velmora::ui
