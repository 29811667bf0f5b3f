#include "boot/StartedGame.h"
#include "combat/enemies/Enemy.h"
#include "combat/enemies/EnemyManager.h"
#include "gamedb/model/Inventory.h"
#include "level/EventLevelContext.h"
#include "level/LevelHud.h"
#include "rules/EventConfigManager.h"
#include "rules/TutorialManager.h"
#include "support/Hits.h"
#include "support/Lessons.h"
#include "ui/ScreenController.h"

namespace velmora {
namespace {

/// Fights against the bosses of an event, in the real game.
struct EventFights : StartedGame {
    EventFights() {
        ConsentAndPlay();
        Statistics().progress.Dimension = 2;
        for (const char* lesson : kLessons) TutorialManager::Instance().SetTutorialKey(lesson, true);
        for (const auto& config : EventConfigManager::Instance().EventConfigs())
            if (config->IsActive()) event = config->Id;
    }

    static EventLevelContext& Level() { return *EventLevelContext::Instance(); }
    transaction::db::Inventory& Inventory() {
        return const_cast<transaction::db::Inventory&>(database.Inventory());
    }
    int Count(ConsumableItemType item) { return Inventory().Consumables.GetItemCount(item); }
    int Energy() {
        return static_cast<int>(
            Inventory().energy.GetEnergyCount(EnergyTypes::EventEnergy, platform.clock.UtcNow()));
    }
    int Progress() { return Statistics().eventProgress.getEventProgress(event); }
    double Damage() { return Statistics().eventProgress.GetBossDamage(event); }

    void Enter(const std::string& id) {
        util::InterSceneContext::Instance().Set(util::SceneKeys::GameEventId, id);
        util::InterSceneContext::Instance().Set(util::SceneKeys::GameEventPlayerSelected, true);
        Life().switchState(LifecycleState::BossDimension);
        Until([] { return EventLevelContext::Instance() != nullptr; });
    }
    bool ReachFight() {
        for (int i = 0; i < 64 * 20 && Level().CurrentState() != EventLevelState::BossFight; ++i) Frames();
        return Level().CurrentState() == EventLevelState::BossFight;
    }
    /// Of his health.
    void HitBoss(double part) {
        const auto bosses = EnemyManager::Instance().GetAll();
        ASSERT_FALSE(bosses.empty());
        Destructible& boss = *bosses.front()->Get<Destructible>();
        Hit(boss, boss.MaxHealth() * part);
    }
    void ComeHome() {
        for (int i = 0; i < 64 * 60 && !(State() == LifecycleState::Level && world.SceneName() == "main");
             ++i) {
            Frames();
            if (i % 32 == 0) engine::Input::Current().PressBack();  // takes the rewards
        }
        ASSERT_EQ(world.SceneName(), "main");
    }

    /// The map of the event, above the list of all.
    void ExpectMap() {
        Frames(64 * 20);
        const ScreenController& menus = *ScreenController::MenuInstance();
        EXPECT_EQ(menus.ScreenCount(), 2);
        EXPECT_EQ(menus.GetCurrentScreenId(), event + "Map");
    }

    std::string event;  // the one that runs
};

TEST_F(EventFights, ALostOneLeavesItsDamageAndCostsItsEnergyOnce) {
    const int energy = Energy();
    Enter(event);
    ASSERT_TRUE(ReachFight());
    HitBoss(0.4);
    const double damage = Level().CommandGroupHandler().GetBossDamage();
    EXPECT_GT(damage, 0);

    // Nobody knows whether a player who takes a call comes back.
    application.SetPaused(true);
    EXPECT_EQ(Damage(), damage);
    EXPECT_EQ(Energy(), energy - 10);
    application.SetPaused(false);
    Frames();
    EXPECT_EQ(Level().CurrentState(), EventLevelState::BossFight) << "he does";

    SectorProgressDisplay::Current->EscapeButtonClicked();
    ComeHome();
    EXPECT_EQ(Energy(), energy - 10);
    EXPECT_GE(Damage(), damage);
    EXPECT_EQ(Progress(), 1);

    Enter(event);
    ASSERT_TRUE(ReachFight());
    EXPECT_GE(Level().CommandGroupHandler().GetBossDamage(), damage) << "he still has his wounds";
}

TEST_F(EventFights, AWonOneLeadsOnAndPaysWithItsPoints) {
    using enum ConsumableItemType;
    const int energy = Energy();
    const auto config = EventConfigManager::Instance().GetById(event);
    const int points = config->getBossEP(1), needed = config->GetEventBossReward(0)->NeededTokens;
    Inventory().Consumables.SetItemCount(Regular_EP_Doubler, 1);
    Inventory().Consumables.SetItemCount(config->XPItem, needed - 2 * points);
    Enter(event);
    ASSERT_TRUE(ReachFight());
    HitBoss(2);
    ComeHome();
    EXPECT_EQ(Progress(), 2);
    EXPECT_EQ(Damage(), 0);
    EXPECT_EQ(Energy(), energy - 10);
    EXPECT_EQ(Count(Regular_EP_Doubler), 0);
    EXPECT_EQ(Count(config->XPItem), 0) << "all of them were needed";
    EXPECT_EQ(Count(config->Token), config->GetEventBossReward(0)->Rewards.front().Amount);
    ExpectMap();
}

TEST_F(EventFights, OneWithoutABossLeadsHomeForNothing) {
    const int energy = Energy();
    Enter("an event that was taken out of the game");
    ComeHome();
    EXPECT_EQ(Energy(), energy);
    EXPECT_TRUE(log.Has("There is no boss to fight"));
}

TEST_F(EventFights, WhoWasAwayForLongFindsTheDamageAndTheMapAgain) {
    Statistics().progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
    Enter(event);
    ASSERT_TRUE(ReachFight());
    HitBoss(0.5);
    application.SetPaused(true);
    platform.clock.Advance(engine::TimeSpan::FromSeconds(400));
    application.SetPaused(false);
    Until([&] { return world.FindObject("Report/Take") != nullptr; });
    EXPECT_GT(Damage(), 0);
    Click("Report/Take");
    ComeHome();
    ExpectMap();
}

}  // namespace
}  // namespace velmora
