#include "core/BackKey.h"
#include "engine/ui/Rectangle.h"
#include "rules/AchievementConfigManager.h"
#include "rules/AchievementManager.h"
#include "screens/Hud.h"
#include "screens/achievements/AchievementContext.h"
#include "screens/achievements/AchievementEntryUI.h"
#include "screens/hud/MenuConfigs.h"
#include "support/Allocations.h"

namespace velmora::ui {
namespace {

struct AchievementTest : Hud {
    AchievementTest() {
        RunToEnd(configs.InitCo());
        Statistics().progress.SetSector(1);
        Show("screens/layers/Menu");
        Show("screens/layers/UiFxOverlay");
        Frame(2);
    }
    void OpenList() {
        OpenScreen(ScreenReference<AchievementScreenConfig>("screens/Achievements"),
                   std::make_shared<AchievementScreenConfig>(), &AchievementScreenConfig::ClosedCallback);
        Frame(4);
    }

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
    ship.ShipPropertyUpgraded(ShipPropertyType::Missile);
    ship.ShipPropertyUpgraded(ShipPropertyType::Missile);
    EXPECT_EQ(announced.Take(), 2);
    EXPECT_EQ(achievements.HasUnlocked(), AchievementType::None);
    const size_t allocations = AllocationCount();
    wallet.CreditsIncreased(5);
    progress.SectorProgressChanged();
    EXPECT_EQ(AllocationCount(), allocations) << "every kill asks";

    const auto shown = [](AchievementType type) {
        return Shows(AchievementConfigManager::Instance().GetByType(type)->Name.LocalizedText());
    };
    Frame(4);
    EXPECT_TRUE(shown(AchievementType::Upgrade_MG));
    EXPECT_FALSE(shown(AchievementType::Upgrade_Missile));
    Frame(24);  // three seconds
    EXPECT_FALSE(shown(AchievementType::Upgrade_MG));
    EXPECT_TRUE(shown(AchievementType::Upgrade_Missile));
    Frame(24);
    EXPECT_EQ(ScreenController::UiFxOverlayInstance()->ScreenCount(), 0);
}

TEST_F(AchievementTest, ANewRankWaitsForTheLessonAndTheEntranceOfABoss) {
    struct EndlessLesson : engine::Component, ITutorialGroups {
        engine::Ref<engine::Object> CreateNext() override { return &engine::Object::Create("Lesson"); }
        void Activate(engine::Object&, engine::Callback<>) override {}
    };
    auto& context = engine::Object::Create("Achievements").Add<AchievementContext>();
    context.AchievementNotification =
        ScreenReference<AchievementUnlockedConfig>("screens/AchievementUnlocked");
    const auto bannerComes = [this] {
        Frame(4);
        return ScreenController::UiFxOverlayInstance()->ScreenCount() > 0;
    };
    ITutorialGroups::Current = &engine::Object::Create("Lessons").Add<EndlessLesson>();
    TutorialManager::Instance().TriggerTutorial();
    Ship().upgrades.SetLevel(ShipPropertyType::MachineGun, 10);
    Ship().upgrades.SetLevel(ShipPropertyType::Missile, 10);
    ship.ShipPropertyUpgraded(ShipPropertyType::MachineGun);
    EXPECT_FALSE(bannerComes());
    TimeManager::SetCutsceneActive(true);
    TutorialManager::Instance().Reset();
    EXPECT_FALSE(bannerComes());
    TimeManager::SetCutsceneActive(false);
    EXPECT_TRUE(bannerComes());
    EXPECT_EQ(achievements.HasUnlocked(), AchievementType::Upgrade_Missile) << "one at a time";
    Frame(28);
    EXPECT_EQ(achievements.HasUnlocked(), AchievementType::None);
}

TEST_F(AchievementTest, AMenuThatOpensKeepsItsTitleAndTheNextRankWaits) {
    auto& context = engine::Object::Create("Achievements").Add<AchievementContext>();
    context.AchievementNotification =
        ScreenReference<AchievementUnlockedConfig>("screens/AchievementUnlocked");
    const auto isTitleFree = [this] {
        const engine::Rect notice = engine::Rectangle::Of(Find("Notice")).OnScreen();
        const engine::Rect title = engine::Rectangle::Of(Find("Window/Title")).OnScreen();
        return notice.to.y <= title.from.y || notice.from.y >= title.to.y;
    };
    Ship().upgrades.SetLevel(ShipPropertyType::MachineGun, 10);
    Ship().upgrades.SetLevel(ShipPropertyType::Abilities, 10);
    ship.ShipPropertyUpgraded(ShipPropertyType::MachineGun);
    Frame(4);
    OpenList();
    EXPECT_TRUE(isTitleFree());
    Frame(8);
    ASSERT_EQ(ScreenController::UiFxOverlayInstance()->ScreenCount(), 1) << "the other rank of the fight";
    EXPECT_TRUE(isTitleFree());

    TimeManager::SetCutsceneActive(true);
    Ship().upgrades.SetLevel(ShipPropertyType::Missile, 10);
    ship.ShipPropertyUpgraded(ShipPropertyType::Missile);
    TimeManager::SetCutsceneActive(false);
    Statistics().kills.enemies = 50;
    progress.SectorProgressChanged();
    Frame(10);
    EXPECT_EQ(ScreenController::UiFxOverlayInstance()->ScreenCount(), 0) << "gone early, and no other came";
    BackKey::Press();
    Frame(6);
    EXPECT_EQ(ScreenController::UiFxOverlayInstance()->ScreenCount(), 1);
}

TEST_F(AchievementTest, CrystalsAreTakenRankByRank) {
    const AchievementConfig& sectors = *configs.GetByType(AchievementType::Reach_Sector);
    Statistics().progress.SetHighestSector(static_cast<int>(sectors.GetValue(AchievementRank::Bronce2)));
    OpenList();
    // What can be taken comes first, and the others keep their order.
    const auto names = [] {
        std::vector<std::string> all;
        for (const auto* entry : ScreenController::MenuInstance()
                                     ->CurrentScreen()
                                     ->Owner()
                                     .GetAllInChildren<AchievementEntryUI>())
            all.push_back(entry->Owner().Find("Name")->Get<engine::Text>()->GetText());
        return all;
    };
    EXPECT_EQ(names()[0], sectors.Name.LocalizedText());
    EXPECT_EQ(names().size(), configs.Achievements().size() - 1) << "nobody upgrades the hull any more";

    const double first = sectors.GetReward(AchievementRank::Bronce1);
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
    EXPECT_FALSE(entry.Find("Take")->Get<engine::Button>()->IsInteractable());

    while (Statistics().achievements.GetTakenRank(sectors.Id) < 10)
        Statistics().achievements.IncTakenRank(sectors.Id);
    entry.Get<AchievementEntryUI>()->SetConfig(sectors);
    EXPECT_TRUE(Shows("All ranks reached!"));
    EXPECT_FALSE(entry.Find("Take")->IsActive());
}

}  // namespace
}  // namespace velmora::ui
