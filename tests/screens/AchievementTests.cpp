/*
 * Checks that a new rank is announced once, that its notice leaves the menu readable, and that the
 * crystals for ranks are taken one rank at a time. The fixture loads the achievement configs and
 * shows the menu and overlay layers. The tests then change the player's upgrades or statistics
 * directly and raise a game event, upon which the ranks are checked, or they open the list and tap
 * its entries. Limits and rewards are read from the configs where possible, so most checks don't
 * depend on their numbers.
 */
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "engine/ui/Rectangle.h"
#include "rules/AchievementConfigManager.h"
#include "rules/AchievementManager.h"
#include "screens/Hud.h"
#include "screens/achievements/AchievementContext.h"
#include "screens/achievements/AchievementEntryUI.h"
#include "support/Allocations.h"

namespace velmora::ui {
namespace {

struct AchievementTest : Hud {
    AchievementTest() {
        // Runs the loading coroutine to its end, so that the configs are there before a test looks
        // one up by type.
        RunToEnd(configs.InitCo());
        Statistics().progress.SetSector(1);
        Show("screens/layers/Menu");
        Show("screens/layers/UiFxOverlay");
        Frame(2);
    }
    void OpenList() {
        OpenScreen(ScreenReference<SimpleScreenConfig>("screens/Achievements"));
        Frame(4);
    }

    // Declared before the manager below, so it is built first and destroyed last.
    AchievementConfigManager configs;
    AchievementManager achievements;
};

TEST_F(AchievementTest, EachNewRankIsAnnouncedOnceOneAfterTheOther) {
    auto& context = engine::Object::Create("Achievements").Add<AchievementContext>();
    context.AchievementNotification =
        ScreenReference<AchievementUnlockedConfig>("screens/AchievementUnlocked");
    Counter announced(AchievementContext::AchievementUnlocked);
    Ship().upgrades.SetLevel(ShipPropertyType::MachineGun, 10);
    Ship().upgrades.SetLevel(ShipPropertyType::Missile, 10);
    // Both upgrades have reached a rank, but the event names just the missile and comes twice. Two
    // announcements are expected: one event finds both ranks, and the repeated one finds nothing
    // new.
    ship.ShipPropertyUpgraded(ShipPropertyType::Missile);
    ship.ShipPropertyUpgraded(ShipPropertyType::Missile);
    EXPECT_EQ(announced.Take(), 2);
    EXPECT_EQ(achievements.HasUnlocked(), AchievementType::None);
    // Counted after the first checks, so what they allocate for the announcements stays out of the
    // comparison.
    const size_t allocations = AllocationCount();
    wallet.CreditsIncreased(5);
    progress.SectorProgressChanged();
    EXPECT_EQ(AllocationCount(), allocations)
        << "the check for new ranks runs at every kill, so it must not allocate";

    const auto shown = [](AchievementType type) {
        return Shows(AchievementConfigManager::Instance().GetByType(type)->Name.LocalizedText());
    };
    // The machine gun comes first although the event was about the missile. The second notice has
    // to wait until the first has gone.
    Frame(4);
    EXPECT_TRUE(shown(AchievementType::Upgrade_MG));
    EXPECT_FALSE(shown(AchievementType::Upgrade_Missile));
    Frame(16);  // two seconds
    EXPECT_FALSE(shown(AchievementType::Upgrade_MG));
    EXPECT_TRUE(shown(AchievementType::Upgrade_Missile));
    Frame(16);
    EXPECT_EQ(ScreenController::UiFxOverlayInstance()->ScreenCount(), 0);
}

TEST_F(AchievementTest, ANoticeComesOverAMenuAndLeavesItsTitleAndTheCreditsInSight) {
    auto& context = engine::Object::Create("Achievements").Add<AchievementContext>();
    context.AchievementNotification =
        ScreenReference<AchievementUnlockedConfig>("screens/AchievementUnlocked");
    // The credits are part of the HUD, which has to be there for their place to be compared below.
    Show("hud/Hud");
    OpenList();
    Statistics().kills.enemies = 50;
    progress.SectorProgressChanged();
    Frame(4);
    ASSERT_EQ(ScreenController::UiFxOverlayInstance()->ScreenCount(), 1);
    const engine::Rect notice = engine::Rectangle::Of(Find("AchievementUnlocked/Notice")).OnScreen();
    // The near edge of the notice is compared with the far edge of the title along y and of the
    // credits along x. Edges may touch, but not overlap.
    EXPECT_GE(notice.from.y, engine::Rectangle::Of(Find("Window/Title")).OnScreen().to.y);
    EXPECT_GE(notice.from.x, engine::Rectangle::Of(Find("Top/Credits")).OnScreen().to.x);
}

TEST_F(AchievementTest, CrystalsAreTakenRankByRank) {
    const AchievementConfig& sectors = *configs.GetByType(AchievementType::Reach_Sector);
    // Two ranks of this achievement are open to be taken and one of the bombs, so both move to the
    // front of the list.
    Statistics().progress.SetHighestSector(static_cast<int>(sectors.GetValue(AchievementRank::Bronce2)));
    const AchievementConfig& bombs = *configs.GetByType(AchievementType::Used_Bomb);
    Statistics().techsUsed.IncUsedTech(properties.GetAbilityConfigByType(ShipAbilityType::Bomb_Bomb)->Id,
                                       static_cast<uint64_t>(bombs.GetValue(AchievementRank::Bronce1)));
    OpenList();
    // What can be taken comes first, and the others keep their order.
    const auto names = [] {
        // Reads the names from the entries on each call, in the order in which the screen holds
        // them.
        std::vector<std::string> all;
        for (const auto* entry : ScreenController::MenuInstance()
                                     ->CurrentScreen()
                                     ->Owner()
                                     .GetAllInChildren<AchievementEntryUI>())
            all.push_back(entry->Owner().Find("Name")->Get<engine::Text>()->GetText());
        return all;
    };
    EXPECT_EQ(names()[0], sectors.Name.LocalizedText());
    EXPECT_EQ(names()[1], bombs.Name.LocalizedText());
    EXPECT_EQ(names().size(), configs.Achievements().size() - 1)
        << "the achievement for hull upgrades isn't listed";

    const double first = sectors.GetReward(AchievementRank::Bronce1);
    // The first entry is the one for sectors. The wallet starts empty, so its crystals equal the
    // sum of the rewards taken so far.
    Tap("Entry/Take");
    EXPECT_EQ(wallet.Crystals(), first);
    EXPECT_TRUE(Shows("Rank 2"));
    Tap("Entry/Take");
    const double both = first + sectors.GetReward(AchievementRank::Bronce2);
    EXPECT_EQ(wallet.Crystals(), both);
    engine::Object& entry = ScreenController::MenuInstance()
                                ->CurrentScreen()
                                ->Owner()
                                .GetInChildren<AchievementEntryUI>()
                                ->Owner();
    // Both reached ranks are taken now. The button stays visible but can't be used until the next
    // rank.
    EXPECT_FALSE(entry.Find("Take")->Get<engine::Button>()->IsInteractable());

    // Raises the taken rank to ten, the last one, without paying crystals. SetConfig then makes
    // the entry read the new state, and the button disappears altogether.
    while (Statistics().achievements.GetTakenRank(sectors.Id) < 10)
        Statistics().achievements.IncTakenRank(sectors.Id);
    entry.Get<AchievementEntryUI>()->SetConfig(sectors);
    EXPECT_TRUE(Shows("All ranks reached!"));
    EXPECT_FALSE(entry.Find("Take")->IsActive());
}

}  // namespace
}  // namespace velmora::ui
