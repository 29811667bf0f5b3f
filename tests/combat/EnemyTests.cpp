/*
 * Takes enemies through their life: they come from a pool, can be found and shot at, are killed or
 * fade away, and return to the pool for the next use. Scripts are the second subject, since they
 * set an enemy's strength and command the bosses. Run wraps one command in a script of its own,
 * with or without an object. Several tests take an enemy from the pool again and compare
 * addresses, because a reused object must show no trace of its former life.
 */
#include "combat/Fight.h"
#include "combat/commands/BossActionCmd.h"
#include "combat/commands/SelfDestructCmd.h"
#include "combat/enemies/BossContext.h"
#include "combat/enemies/Chest.h"
#include "combat/weapons/Weapon.h"
#include "core/events/EventBus.h"
#include "core/events/GameEvents.h"
#include "script/MiniStateMachine.h"
#include "support/Hits.h"

using engine::Callback;
using engine::Object;

namespace velmora {

using statemachine::BossActionCmd;
using statemachine::MiniStateMachine;

namespace {

struct EnemyTest : Fight {
    /// Runs one command on an object, or on none.
    template <class Command>
    void Run(Object* object, Command command = {}) {
        std::vector<std::unique_ptr<statemachine::IStateCmd>> script;
        script.push_back(std::make_unique<Command>(std::move(command)));
        const auto run = MiniStateMachine::Create(std::move(script));
        // Has to come before the activation, since the command looks for its object when it runs.
        // Without an object, a boss command goes to all bosses.
        if (object) run->Context().SetGameObject(*object, true, false);
        run->Activate();
    }
    void Command(Object* boss, BossActionCmd::BossActionType action, const char* name = "") {
        BossActionCmd command;
        command.ActionType = action;
        command.Identifier = name;
        Run(boss, std::move(command));
    }
};

TEST_F(EnemyTest, AKilledEnemyPaysExplodesAndIsReused) {
    test.Author("templates/Rich.json",
                R"({ "use": "Enemy", "Prefetchable": { "Id": "Rich" }, "Enemy": { "CreditsFactor": 2 } })");
    // Gives the clock a value other than 0, so that its reset by the kill can be seen.
    FightTime::AddTimePassed(3);
    Enemy& enemy = Spawn({1, 0, 20}, "Rich");
    const double before = database.Inventory().Currencies.Credits;
    Run(&enemy.Owner(), statemachine::SelfDestructCmd());
    // The usual 5 credits times the factor 2.
    EXPECT_EQ(database.Inventory().Currencies.Credits, before + 10);
    EXPECT_EQ(progress.KilledEnemiesInSector(), 1);
    EXPECT_EQ(FightTime::TimePassed(), 0);
    EXPECT_EQ(Count("Bang"), 1);
    EXPECT_EQ(Count("Rich"), 0);
    EXPECT_TRUE(EnemyManager::Instance().GetAll().empty());

    Enemy& again = Spawn({1, 0, 20}, "Rich");
    // The dead enemy was only switched off, so the reference from before is still good and the
    // pool hands out the same object.
    EXPECT_EQ(&again, &enemy);
    EXPECT_TRUE(again.Destructible().IsAlive());
    again.Destructible().SelfDestruct();
    EXPECT_EQ(database.Inventory().Currencies.Credits, before + 20) << "a reused enemy pays again";
}

TEST_F(EnemyTest, AnEnemyIsAsStrongAsItsSector) {
    // Spawn would set the health to 100; Take leaves it to the script's context.
    Object& enemy = Take("Enemy");
    const auto run = MiniStateMachine::Create({});
    run->Context().SetGameObject(enemy, true, false);
    EXPECT_EQ(enemy.Get<Destructible>()->MaxHealth(), sectors.GetEnemyHealth(1));
    // The context passes these on when it gets its object, so SetGameObject has to be called once
    // more afterwards.
    run->Context().SetBossGroup(true, 5, {});
    run->Context().SetEliteBoss(true);
    run->Context().SetGameObject(enemy, true, false);
    EXPECT_EQ(enemy.Get<Destructible>()->MaxHealth(), sectors.GetBossHealth(1));
    EXPECT_TRUE(enemy.Get<Enemy>()->IsEliteBoss());
    EXPECT_EQ(hud.Read(), "bar bar ");
}

TEST_F(EnemyTest, SomeResearchHelpsOnlyAgainstEliteBosses) {
    AddResearch("Elite_Boss_Damage", 1);
    AddResearch("Elite_Boss_Resistance", 0.5);
    ShipRules::Load();
    // An ordinary boss comes first, then an elite one. A research value of 1 adds 100% to the
    // damage, so 10 become 20; a resistance of 0.5 halves 40 to 20. For the ordinary boss both
    // numbers stay as they are.
    for (const bool isElite : {false, true}) {
        SCOPED_TRACE(isElite);
        Object& boss = Take("Enemy");
        const auto run = MiniStateMachine::Create({});
        run->Context().SetBossGroup(true, 5, {});
        run->Context().SetEliteBoss(isElite);
        run->Context().SetGameObject(boss, true, false);
        Hit(*boss.Get<Destructible>(), 10);
        EXPECT_EQ(boss.Get<Destructible>()->ReceivedDamage(), isElite ? 20 : 10);

        DamageContext shot = SureShot();
        // Connects the shot with the boss. From the context alone, the player's side couldn't tell
        // who fired.
        shot.Aim(boss);
        player->SetDamage(0);
        player->AddDamage(40, shot, false, false);
        EXPECT_EQ(player->ReceivedDamage(), isElite ? 20 : 40);
    }
}

TEST_F(EnemyTest, GunsFindTheNearestEnemyThatIsWorthAShot) {
    EnemyManager& manager = EnemyManager::Instance();
    EXPECT_EQ(manager.GetNearestEnemy({}), nullptr);
    // The third enemy is far outside the camera's view. It stays in the list of all enemies but
    // isn't chosen as a target.
    Enemy &near = Spawn({0, 0, 10}), &far = Spawn({0, 0, 20}), &unseen = Spawn({0, 0, -900});
    near.Owner().SetName("near");
    EXPECT_EQ(manager.GetNearestEnemy({}), &near);
    // From here on "near" is the farther one, at 30 against 20.
    near.Owner().SetPosition({0, 0, 30});
    EXPECT_EQ(manager.GetNearestEnemy({}), &far) << "a move counts at once, also within the same frame";
    far.SetPlayerTargetable(false);
    EXPECT_EQ(manager.GetNearestEnemy({}), &near);
    // Reserves all of its 100 health, so it counts as good as dead. GetRandomEnemy then finds
    // nobody, while GetNearestEnemy falls back on it.
    near.Destructible().AddFutureDamage(100, WeaponType::Missile);
    EXPECT_EQ(manager.GetRandomEnemy(), nullptr);
    EXPECT_EQ(manager.GetNearestEnemy({}), &near)
        << "without another target, an enemy that is about to die is chosen";
    EXPECT_EQ(manager.GetAll(), (std::vector<Enemy*>{&near, &unseen}));
    EXPECT_EQ(manager.GetByName("near"), &near);
}

// The enemy leaves the list at once but stays visible until the fade ends, which is between the
// third and the fifth frame. The empty HUD shows that nothing was paid.
TEST_F(EnemyTest, AnEnemyThatLeavesFadesAwayUnpaid) {
    Enemy& enemy = Spawn({0, 0, 10});
    bool gone = false;
    enemy.FadeOut(Callback<>::Do([&] { gone = true; }));
    EXPECT_TRUE(EnemyManager::Instance().GetAll().empty());
    test.RunFrames(3);
    EXPECT_FALSE(gone);
    EXPECT_TRUE(enemy.Owner().IsActive());
    test.RunFrames(2);
    EXPECT_TRUE(gone);
    EXPECT_FALSE(enemy.Owner().IsActive());
    EXPECT_EQ(hud.Read(), "");
}

// The enemy returns to the pool with three leftovers: it is no target, its shield is up and its
// fade is still running. The next spawn has to clear all of them.
TEST_F(EnemyTest, AnEnemyThatLeftComesBackAsNew) {
    Enemy& enemy = Spawn({0, 0, 10});
    enemy.SetPlayerTargetable(false);
    enemy.ActivateShield();
    enemy.FadeOut({});
    test.RunFrames(2);
    PooledObjectManager::Instance().ReleaseObject(enemy.Owner());  // its script has ended during the fade

    // The rest says something only if the pool returns the same object.
    ASSERT_EQ(&Spawn({0, 0, 10}), &enemy);
    EXPECT_EQ(EnemyManager::Instance().GetAll().size(), 1u);
    EXPECT_EQ(enemy.EnemyCollider(), enemy.Get<engine::Collider>());
    // A whole second, longer than the fade takes.
    test.RunFrames(8);
    EXPECT_TRUE(enemy.Owner().IsActive()) << "the end of the old fade would remove it";
}

// A gun reduced to whether it is on, so that commands can be observed without shots. It is
// registered because the template below creates it by name.
struct Switch : Weapon {
    void SetDamage(double) override {}
    void SetDPS(double) override {}
    void ActivateWeapon() override { isOn = true; }
    void DeactivateWeapon() override { isOn = false; }
    bool isOn = false;
};
REGISTER_COMPONENT(Switch);

TEST_F(EnemyTest, AScriptCommandsItsBossOrAllOfThem) {
    using enum BossActionCmd::BossActionType;
    // Gun A can be addressed by its identifier; B has none and shows that a command for "a" leaves
    // other guns alone.
    test.Author("templates/Chief.json", R"({ "use": "Enemy", "Prefetchable": { "Id": "Chief" },
        "Enemy": { "IsBoss": true }, "A": { "Switch": { "Identifier": "a" } }, "B": { "Switch": {} } })");
    Enemy &one = Spawn({}, "Chief"), &two = Spawn({}, "Chief");
    EXPECT_EQ(BossContext::Instance().Bosses().size(), 2u);
    const auto isOn = [](Enemy& boss, const char* gun) {
        return boss.Owner().Find(gun)->Get<Switch>()->isOn;
    };

    // With an object, the command reaches that boss only. With none, it reaches both.
    Command(&one.Owner(), ActivateWeapon, "a");
    EXPECT_TRUE(isOn(one, "A"));
    EXPECT_FALSE(isOn(one, "B"));
    EXPECT_FALSE(isOn(two, "A"));
    Command(nullptr, ActivateWeapon, "a");
    EXPECT_TRUE(isOn(two, "A"));
    Command(nullptr, DeactivateWeapon, "a");
    EXPECT_FALSE(isOn(one, "A") || isOn(two, "A"));

    Command(nullptr, MarkNotTargetable);
    EXPECT_TRUE(EnemyManager::Instance().GetAll().empty());
    Command(&one.Owner(), MarkTargetable);
    Command(&one.Owner(), ActivateShield);
    EXPECT_EQ(one.EnemyCollider(), one.Owner().Find("Bubble")->Get<engine::Collider>());
    Command(nullptr, DeactivateShield);
    EXPECT_EQ(one.EnemyCollider(), one.Get<engine::Collider>());

    // The shield is down again by now, so all 25 count. The event carries the health as a
    // fraction: 75 of 100 is 0.75.
    one.Destructible().AddDamage(25, WeaponType::Bomb, false, false);
    EXPECT_EQ(EventBus::Instance().GetLastEvent<eventbus::BossHealthChangedEvent>()->Health, 0.75);
    PooledObjectManager::Instance().ReleaseObject(one.Owner());
    PooledObjectManager::Instance().ReleaseObject(two.Owner());
    EXPECT_TRUE(BossContext::Instance().Bosses().empty());

    // This boss is destroyed without going back to the pool. It must not stay in the list of
    // bosses, or the next one would be the second there.
    Spawn({}, "Chief").Owner().Destroy();  // as when its scene ends
    test.RunFrames(1);
    Spawn({}, "Chief");
    EXPECT_EQ(BossContext::Instance().Bosses().size(), 1u);
}

}  // namespace
}  // namespace velmora
