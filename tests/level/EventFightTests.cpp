/*
 * Plays event boss fights in the running game and compares the savegame before and after. A fight
 * test notes energy, damage or progress, enters through the scene context, waits for the boss,
 * deals its blows or lets the boss win, and goes home. Enter has to come first, because the level
 * context that the helpers use doesn't exist before it. Energy, boss damage and progress are
 * booked when a fight ends, not while it runs. Further tests stay in the menus and look at maps,
 * the ladder of bosses, the chest and the notifications.
 */
#include <set>

#include "actions/EventFightTransactions.h"
#include "boot/StartedGame.h"
#include "combat/enemies/Enemy.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/weapons/ProjectileGun.h"
#include "core/BackKey.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/events/EventBus.h"
#include "core/events/GameEvents.h"
#include "core/time/TimeManager.h"
#include "engine/ui/ScreenReader.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "level/EventLevelContext.h"
#include "level/HyperDriveContext.h"
#include "level/LevelHud.h"
#include "online/savegame/NimbraGameDBService.h"
#include "rules/BoostManager.h"
#include "rules/EventConfigManager.h"
#include "rules/EventRewards.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/WalletManager.h"
#include "screens/events/BossMapV2Screen.h"
#include "screens/events/EventChestBannerButton.h"
#include "screens/events/EventContext.h"
#include "screens/events/EventScreen.h"
#include "screens/hud/NotificationsPanelUI.h"
#include "support/Hits.h"
#include "support/Lessons.h"
#include "ui/ScreenController.h"
#include "ui/ShopOpener.h"

namespace velmora {
namespace {

/// Fights against the bosses of an event, in the real game.
struct EventFights : StartedGame {
    EventFights() {
        ConsentAndPlay();
        Statistics().progress.Dimension = 2;
        // A lesson that waits for a tap could get between the tests and the buttons they click.
        TeachAllLessons();
        // The loop doesn't stop at the first match, so if several events run at once, the last
        // active one in the list is used.
        for (const auto& config : EventConfigManager::Instance().EventConfigs())
            if (config->IsActive()) event = config->Id;
    }
    /// A fight that wasn't left would open its map in the next test.
    ~EventFights() override { util::InterSceneContext::Instance().Clear(util::SceneKeys::GameOpenEventMenu); }

    // Enter waits for this instance, so use it only after Enter and before the fight's scene is
    // left.
    static EventLevelContext& Level() { return *EventLevelContext::Instance(); }
    int Count(ConsumableItemType item) { return Inventory().Consumables.GetItemCount(item); }
    // Energy is counted for a given moment. The moment comes from the platform's clock, the one
    // that tests move with Advance, so the same call can give more after time has passed.
    int Energy() {
        return static_cast<int>(
            Inventory().energy.GetEnergyCount(EnergyTypes::EventEnergy, platform.clock.UtcNow()));
    }
    // Progress starts at 1, not at 0: a lost first fight leaves it at 1, and a won one moves it to
    // 2.
    int Progress() { return Statistics().eventProgress.getEventProgress(event); }
    // The damage that is booked in the savegame. What the running fight has done so far is held by
    // the level's CommandGroupHandler, and the two differ until the fight ends.
    double Damage() { return Statistics().eventProgress.GetBossDamage(event); }

    // The orders for the fight go into the scene context before the state is switched, so that
    // they are there when the scene starts. Without a pilot the player's own ship is selected.
    // This returns as soon as the level context exists, which can be before the boss has come, so
    // wait with ReachFight before hitting it.
    void Enter(const std::string& id, const std::string& pilot = {}) {
        util::InterSceneContext::Instance().Set(util::SceneKeys::GameEventId, id);
        util::InterSceneContext::Instance().Set(util::SceneKeys::GameEventPlayerSelected, pilot.empty());
        util::InterSceneContext::Instance().Set(util::SceneKeys::GameEventFriendId, pilot);
        Life().switchState(LifecycleState::BossDimension);
        Until([] { return EventLevelContext::Instance() != nullptr; });
    }
    // Gives the game 64 * 20 = 1280 frames and looks at the state between them. If the state is
    // already there, no frame runs.
    bool Reach(EventLevelState state) {
        for (int i = 0; i < 64 * 20 && Level().State() != state; ++i) Frames();
        return Level().State() == state;
    }
    bool ReachFight() { return Reach(EventLevelState::BossFight); }
    /// Takes that part of the boss's health.
    void HitBoss(double part) {
        const auto bosses = EnemyManager::Instance().GetAll();
        // An ASSERT leaves only this helper, so without a boss the test is marked as failed but
        // goes on after the call. The blow lands on the first enemy in the list: a part of 0.4
        // takes 40 percent of its full health, and 2 is more than enough to destroy it.
        ASSERT_FALSE(bosses.empty());
        Destructible& boss = *bosses.front()->Get<Destructible>();
        Hit(boss, boss.MaxHealth() * part);
    }
    static bool BossHasMissiles() {
        // Looks at the guns that are really in the scene, children of the enemies included, so the
        // answer doesn't depend on what the boss's description claims.
        for (Enemy* enemy : EnemyManager::Instance().GetAll())
            for (const ProjectileGun* gun : enemy->Owner().GetAllInChildren<ProjectileGun>())
                if (gun->Type() == WeaponType::Missile) return true;
        return false;
    }
    void ComeHome() {
        // State and scene are both awaited, since one can change before the other. The presses of
        // the back key end as soon as the main scene has been reached, so a map that opens there
        // stays open for ExpectMap.
        for (int i = 0; i < 64 * 60 && !(State() == LifecycleState::Level && world.SceneName() == "main");
             ++i) {
            Frames();
            if (i % 32 == 0) engine::Input::Current().PressBack();  // takes the rewards
        }
        ASSERT_EQ(world.SceneName(), "main");
    }

    /// The event's map must be open, above the list of all events.
    void ExpectMap() {
        // The long wait gives the map time to open and also shows that nothing closes it again.
        Frames(64 * 20);
        const ScreenController& menus = *ScreenController::MenuInstance();
        EXPECT_EQ(menus.ScreenCount(), 2);
        EXPECT_EQ(menus.GetCurrentScreenId(), event + "Map");
    }

    std::string event;  // the one that runs
};

TEST_F(EventFights, OnlyTheEndOfAFightIsBooked) {
    const int energy = Energy();
    Enter(event);
    ASSERT_TRUE(ReachFight());
    HitBoss(0.4);
    const double damage = Level().CommandGroupHandler().GetBossDamage();
    EXPECT_GT(damage, 0);

    // The clock isn't moved between the two calls, so no time passes for the game. The test about
    // a long absence advances it by 400 seconds and expects the fight to be gone.
    application.SetPaused(true);
    application.SetPaused(false);
    Frames();
    EXPECT_EQ(Level().State(), EventLevelState::BossFight)
        << "a short pause of the app doesn't end the fight";
    EXPECT_EQ(Damage(), 0);
    EXPECT_EQ(Energy(), energy);

    Click("Sector/Escape");
    EXPECT_EQ(Level().State(), EventLevelState::BossLost);
    ComeHome();
    EXPECT_EQ(Energy(), energy - 10);
    // At least that much, since the ship may have hit the boss again between the reading and the
    // escape.
    EXPECT_GE(Damage(), damage);
    EXPECT_EQ(Progress(), 1);

    Enter(event);
    ASSERT_TRUE(ReachFight());
    EXPECT_GE(Level().CommandGroupHandler().GetBossDamage(), damage)
        << "the boss keeps the damage of the fight before";
    // The blow took 0.4 of the health, so about 1 - 0.4 = 0.6 is left at the start of the second
    // fight. The margin leaves room for the ship's own shots.
    EXPECT_NEAR(EventBus::Instance().GetLastEvent<eventbus::BossHealthChangedEvent>()->Health, 0.6, 0.05);
}

TEST_F(EventFights, ARunningHyperDriveHelps) {
    Ship().boosts.AddTemporaryBoost(TemporaryBoostType::HyperDrive, 100);
    Enter(event);
    ASSERT_TRUE(ReachFight());
    EXPECT_TRUE(HyperDriveContext::IsRunning());
}

TEST_F(EventFights, AVictoryLeadsOnAndItsPointsPayForTheReward) {
    using enum ConsumableItemType;
    const int energy = Energy();
    const auto config = EventConfigManager::Instance().GetById(event);
    const int points = config->getBossEP(1), needed = config->GetEventBossReward(0)->NeededTokens;
    Inventory().Consumables.SetItemCount(Regular_EP_Doubler, 1);
    // Leaves the player short by exactly one doubled win. If the reward cost 100 and the boss gave
    // 30 points, the player would start with 100 - 60 = 40, win 2 * 30 = 60 and have 0 left after
    // paying. Without the doubler the points wouldn't reach.
    Inventory().Consumables.SetItemCount(config->XPItem, needed - 2 * points);
    Enter(event);
    ASSERT_TRUE(ReachFight());
    HitBoss(2);
    ComeHome();
    EXPECT_EQ(Progress(), 2);
    // The next boss must start unharmed, so the damage booked for the beaten one has to be gone.
    EXPECT_EQ(Damage(), 0);
    EXPECT_EQ(Energy(), energy - 10);
    EXPECT_EQ(Count(Regular_EP_Doubler), 0);
    EXPECT_EQ(Count(config->XPItem), 0) << "the boss reward costs all the points that the player has";
    EXPECT_EQ(Count(config->Token), config->GetEventBossReward(0)->Rewards.front().Amount);
    ExpectMap();
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
}

/// Calculates the rewards on the first way up each map, without fights: at any boss a single doubler must
/// fill the circle.
TEST_F(EventFights, DoubledPointsFillTheCircle) {
    for (const auto& config : EventConfigManager::Instance().EventConfigs()) {
        int wins = 0, fullOnlyWhenDoubled = 0;
        for (const EventMapEntry& stop : config->EventMap->MapStructure) {
            if (stop.Type != EventMapEntryTypes::Boss) {
                // Nothing is calculated at a stop without a boss, so the progress is moved by
                // hand. At a boss the applied transaction has to do that.
                Statistics().eventProgress.IncEventProgress(config->Id);
                continue;
            }
            SCOPED_TRACE(config->Id + ", win " + std::to_string(++wins));
            // Two results for the same win. The doubled one is just looked at; the plain one is
            // applied below, so the player climbs the map with undoubled points and every boss is
            // judged from that state.
            transaction::EventBossDestroyedTransaction_v5 plain(config->Id), doubled(config->Id);
            const auto fillsCircle = [&](int doublers, auto& won) {
                // The calculation takes no number of doublers, so the inventory must be set before
                // it runs. Setting it in each call keeps the two calls below independent of each
                // other.
                Inventory().Consumables.SetItemCount(config->EPDoubler, doublers);
                PremiumRewardConfig shown;
                EventLevelContext::calculateBossReward(*config, shown, won);
                const auto* circle = shown.GetEntry(RewardAnimOrder::EPCircle, 0);
                return std::get<PremiumRewardConfig::EPExtraData>(circle->Extra).WithReward;
            };
            EXPECT_TRUE(fillsCircle(1, doubled));
            fullOnlyWhenDoubled += !fillsCircle(0, plain);
            EXPECT_TRUE(database.ApplyTransaction(plain));
        }
        // The division drops the remainder, and that still gives a true "more than a third": with
        // 8 wins, 8 / 3 is 2, so at least 3 are needed.
        EXPECT_GT(fullOnlyWhenDoubled, wins / 3)
            << config->Id << ": a doubler must decide more than a third of the wins";
    }
}

TEST_F(EventFights, AFightWithoutABossEndsAndCostsNothing) {
    const int energy = Energy();
    // Enter waits for the level context and not for a boss, so it returns here too. ReachFight
    // would just use up its frames.
    Enter("an event that was taken out of the game");
    ComeHome();
    EXPECT_EQ(Energy(), energy);
    EXPECT_TRUE(log.Has("There is no boss to fight"));
}

TEST_F(EventFights, WhoIsAwayForLongLosesNothingButTheFight) {
    const int energy = Energy();
    // The report about the time away is clicked below, and it depends on this sector having been
    // reached.
    Statistics().progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
    Enter(event);
    ASSERT_TRUE(ReachFight());
    HitBoss(0.5);
    application.SetPaused(true);
    platform.clock.Advance(engine::TimeSpan::FromSeconds(400));
    application.SetPaused(false);
    Click("Report/Take");
    Until([&] { return world.SceneName() == "main"; });
    Frames(64 * 20);
    EXPECT_EQ(ScreenController::MenuInstance()->ScreenCount(), 0)
        << "the event's map stays closed after the time away";
    // Unlike after an escape, the blow of 0.5 isn't booked, and in return the fight costs no
    // energy.
    EXPECT_EQ(Damage(), 0);
    EXPECT_EQ(Energy(), energy);
}

TEST_F(EventFights, ARefusedUploadStopsTheFightUntilTheGameIsRestored) {
    const int energy = Energy();
    Enter(event);
    ASSERT_TRUE(ReachFight());
    HitBoss(0.4);
    NimbraGameDBService::Instance().ValidationError();
    Frames(60);
    // The fight stands still while the player has to decide, so nothing can end it and get booked
    // in the meantime.
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
    Click("Buttons/Restore");
    Until([&] { return world.SceneName() == "syncDownScene"; });
    EXPECT_EQ(Damage(), 0);
    EXPECT_EQ(Energy(), energy) << "nothing is booked into a savegame that is about to be replaced";
}

TEST_F(EventFights, ABossChosenBeforeTheEventEndsCanStillBeFoughtWithBoughtEnergy) {
    const auto config = EventConfigManager::Instance().GetById(event);
    ui::OpenEventScreen(config, config->EventBossScreen);
    Until([&] { return world.FindObject("Stops/Stop1") != nullptr; });
    // The screen is opened while the event still runs, and then the clock passes its end. The
    // energy is emptied only after that, because it is counted by time and seven days could refill
    // it.
    platform.clock.Advance(engine::TimeSpan::FromDays(7));
    EXPECT_FALSE(config->IsActive());
    Inventory().energy.ReduceEnergy(EnergyTypes::EventEnergy, Energy(), platform.clock.UtcNow());
    Inventory().Currencies.Crystals = 100;
    const auto attack = [&] {
        Click("Stops/Stop1");
        Click("BossInfo/Window/Content/Attack");
    };
    attack();
    Click("NotEnoughEnergy/Window/Content/Buttons/YesButton");
    EXPECT_EQ(Energy(), 50);
    // The purchase turned 100 - 40 = 60 crystals into 50 energy, which covers the 10 that a fight
    // costs.
    EXPECT_EQ(Inventory().Currencies.Crystals, 40);
    Until([] { return engine::ScreenReader::Shows("Event energy"); });
    Frames(64);
    Press(&engine::Input::PressBack);  // takes it
    attack();
    Click("ShipChoice/Window/Content/Attack");
    Until([&] { return State() == LifecycleState::BossDimension; });
}

TEST_F(EventFights, EachBossOfEachEventComesAndCanBeBeaten) {
    std::set<std::string> seen;
    for (const auto& config : EventConfigManager::Instance().EventConfigs()) {
        const auto& stops = config->EventMap->MapStructure;
        for (size_t i = 0; i < stops.size(); ++i) {
            // Events can share bosses, so a group that has been fought before is skipped. The
            // insertion runs only for boss stops, and its second value is false when the path is
            // already known.
            if (stops[i].Type != EventMapEntryTypes::Boss || !seen.insert(stops[i].BossGroup.Path()).second)
                continue;
            SCOPED_TRACE(config->Id + ", stop " + std::to_string(i + 1));
            auto& progress = Statistics().eventProgress;
            // The stop with index i is the current one at progress i + 1. For i = 2 the loop
            // raises the progress to 3, which also passes stops that were skipped. Where the win
            // before has already led here, it adds nothing.
            while (progress.getEventProgress(config->Id) <= static_cast<int>(i))
                progress.IncEventProgress(config->Id);
            Enter(config->Id);
            ASSERT_TRUE(ReachFight());
            const auto traits = stops[i].BossGroup.Get()->Get<BossGroupInfo>()->GetStats();
            EXPECT_EQ(BossHasMissiles(),
                      std::ranges::count(traits, BossGroupInfo::BossGroupStats::Missile) > 0)
                << "the map warns of missiles exactly when the boss fires them";
            // Hits everyone on the field with full health again in each frame until the fight is
            // over, so a boss that one round of blows doesn't finish, or enemies that come later,
            // are covered too.
            for (int hits = 0; hits < 64 * 20 && Level().State() == EventLevelState::BossFight; ++hits) {
                for (Enemy* enemy : EnemyManager::Instance().GetAll())
                    Hit(*enemy->Get<Destructible>(), enemy->Get<Destructible>()->MaxHealth());
                Frames();
            }
            EXPECT_EQ(Level().State(), EventLevelState::BossWon);
            ComeHome();
        }
    }
    EXPECT_EQ(seen.size(), 16) << "eight bosses, each also as an elite";
}

TEST_F(EventFights, AbilitiesAreListedButStayInTheirSlots) {
    Statistics().progress.SetHighestSector(100);
    Enter(event);
    ASSERT_TRUE(ReachFight());
    Click("Bottom/Abilities");
    Frames(60);
    const PlayerShipAbilityConfig* first = PlayerShipConfigManager::Instance().AllAbilities().front();
    EXPECT_TRUE(engine::ScreenReader::Shows(first->Name.LocalizedText()));
    // The name may be read, but the entry must not be a control, as abilities can't be moved
    // between slots during an event fight.
    EXPECT_FALSE(engine::ScreenReader::FindControl("AbilityEntry"));
    Press(&engine::Input::PressBack);
    SectorProgressDisplay::Current->EscapeButtonClicked();
    ComeHome();
}

TEST_F(EventFights, AFriendsShipFliesAsItIsAndOnlyInTheFight) {
    using enum ShipPartType;
    const std::string wing = ShipPartManager::Instance().GetByType(Wing).back()->Id;
    // Reads the ship through the managers and not from the savegame, so it sees a borrowed ship as
    // well as the player's own. Calling it before, during and after the fight shows which one is
    // in force.
    const auto build = [&] {
        const ShipManager& ship = ShipManager::Instance();
        return std::tuple(ship.GetLevel(ShipPropertyType::MachineGun), ship.GetAssignedShipPart(Wing),
                          ship.GetAssignedColorStyle(Wing), ship.GetCollectedFragments(wing),
                          BoostManager::Instance().GetPermanentBoostCount(BoostType::HullInc, false));
    };
    const auto own = build();
    SearchUserEntry pilot;
    pilot.shipUpgrades[ShipPropertyType::MachineGun] = 71;
    pilot.shipParts[Wing] = wing;
    pilot.shipStyles[Wing] = ShipColorStyle::Red;
    pilot.shipFragments[Wing] = 9;
    pilot.shipBoosts[BoostType::HullInc] = 5;
    pilot.shipTechs[1] = PlayerShipConfigManager::Instance().AllAbilities().back()->Id;
    Enter(event);
    EventLevelContext::FlyShipOf(pilot);
    EXPECT_EQ(build(), std::tuple(71, wing, ShipColorStyle::Red, 9, 5));
    // The pilot has an ability in slot 1 and none in slot 0. The player's own ability must not
    // fill the gap.
    EXPECT_EQ(Level().AbilityInSlot(1), pilot.shipTechs[1]);
    EXPECT_EQ(Level().AbilityInSlot(0), "");

    ASSERT_TRUE(ReachFight());
    SectorProgressDisplay::Current->EscapeButtonClicked();
    ComeHome();
    Frames(2);
    EXPECT_EQ(build(), own);

    Statistics().progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
    Enter(event);
    ASSERT_TRUE(ReachFight());
    EventLevelContext::FlyShipOf(pilot);
    application.SetPaused(true);
    platform.clock.Advance(engine::TimeSpan::FromSeconds(400));
    application.SetPaused(false);
    // The comparison comes while the report is still open, before the reward is taken. The
    // friend's ship must already be gone by then.
    Until([&] { return world.FindObject("Report/Take") != nullptr; });
    EXPECT_EQ(build(), own) << "the time away is paid by the player's own ship, not by the friend's";
    Click("Report/Take");
    ComeHome();
}

TEST_F(EventFights, AShipThatTheBossDestroysIsRepairedOrGivenUp) {
    const int energy = Energy();
    Inventory().Consumables.SetItemCount(ConsumableItemType::RepairKit, 1);
    Enter(event, "nobody knows this one");
    // The test deals no blows here: the idle ship is left to the boss in both rounds. The single
    // kit pays for the first answer, which must lead back to the fight, and the second answer ends
    // it.
    for (const char* answer : {"Answers/Repair", "Answers/GiveUp"}) {
        ASSERT_TRUE(Reach(EventLevelState::BossFight));
        ASSERT_TRUE(Reach(EventLevelState::BossLethalDamage));
        Click(answer);
    }
    EXPECT_EQ(Level().State(), EventLevelState::BossLost);
    ComeHome();
    // The repair prolongs the same fight, so the energy is taken once and not twice.
    EXPECT_EQ(Energy(), energy - 10);
    const auto& uses = Inventory().friends.friendsCounter;
    EXPECT_EQ(uses.GetCount("useship_nobody knows this one", platform.clock.LocalNow()), 1)
        << "the ship of an unknown friend still counts as used today";
}

TEST_F(EventFights, AnEventWithoutAMapShowsItsBossesAsALadder) {
    const auto ladder = std::make_shared<EventConfig>();
    ladder->Id = "Ladder";
    ladder->EventBosses = std::make_shared<EventBossConfig>();
    for (const int sector : {15, 20, 25}) {
        EventBossEntry boss;
        boss.Sector = sector;
        boss.XP = sector * 2;
        ladder->EventBosses->Bosses.push_back(boss);
    }
    // The progress is raised in the loop's step, after the checks, so the rounds see 0, 1, 2 and 3
    // beaten bosses. In the last round no boss is left to mark or to attack.
    for (int beaten = 0; beaten <= 3; ++beaten, Statistics().eventProgress.IncEventProgress("Ladder")) {
        SCOPED_TRACE(beaten);
        ui::OpenEventScreen(ladder, WeakPrefetchableReference("events/BossListScreen"));
        Frames(10);
        const engine::Object* list = world.FindObject("BossListScreen/Window/Content/List/Content");
        ASSERT_TRUE(list);
        int active = 0, markers = 0;
        for (const auto& entry : list->Children()) {
            if (!entry->IsActive()) continue;
            ++active;
            markers += entry->Find("Here")->IsActive();
        }
        EXPECT_EQ(active, 3);
        EXPECT_EQ(markers, beaten < 3 ? 1 : 0);
        EXPECT_EQ(world.FindObject("Buttons/Attack")->Get<engine::Button>()->IsInteractable(), beaten < 3);
        // Closes the list before the next round opens a new one, so that the paths above can't
        // lead to an old screen.
        ScreenController::MenuInstance()->ClearScreens();
        Frames(10);
    }
}

TEST_F(EventFights, EachMapShowsThePicturesOfItsBosses) {
    for (const auto& config : EventConfigManager::Instance().EventConfigs()) {
        SCOPED_TRACE(config->Id);
        ui::OpenEventScreen(config, config->EventBossScreen);
        Until([&] { return ScreenController::MenuInstance()->GetCurrentScreenId() == config->Id + "Map"; });
        const auto& stops = config->EventMap->MapStructure;
        const auto* map =
            dynamic_cast<ui::BossMapV2Screen*>(ScreenController::MenuInstance()->CurrentScreen());
        const auto shown = map->Owner().GetAllInChildren<ui::BossMapV2EntryUI>();
        // The pictures are matched to the stops by index, so the numbers must agree before the
        // loop reads shown[i].
        ASSERT_EQ(shown.size(), stops.size());
        for (size_t i = 0; i < stops.size(); ++i) {
            if (stops[i].Type != EventMapEntryTypes::Boss) continue;
            const auto* info = stops[i].BossGroup.Get()->Get<BossGroupInfo>();
            EXPECT_EQ(shown[i]->Owner().Find("Picture")->Get<engine::Image>()->GetSprite(), info->BossImage)
                << "stop " << i + 1;
        }
        ScreenController::MenuInstance()->ClearScreens();
        Until([] { return ScreenController::MenuInstance()->ScreenCount() == 0; });
    }
}

TEST_F(EventFights, TheChestTakesItsKeysAndGivesWhatItHolds) {
    ShopOpener::Open(ShopType::Mineral, "Test");
    Until([&] { return world.Find<ui::EventChestBannerButton>() != nullptr; });
    const auto* chest = world.Find<ui::EventChestBannerButton>();
    ASSERT_TRUE(chest);
    const auto isGrey = [&] { return chest->Owner().Find("Open")->Get<engine::Button>()->LooksDisabled(); };
    EXPECT_TRUE(isGrey());
    for (const int missing : {1, 0}) {
        // The chest may belong to whichever event runs, so the tokens of all events are set. One
        // token short must leave the button grey, and the exact price must be enough.
        for (const auto& config : EventConfigManager::Instance().EventConfigs())
            Inventory().Consumables.SetItemCount(config->Token, config->GetReward(0)->NeededTokens - missing);
        // The counts were written straight into the inventory, so the menus have to be told. The
        // check follows without a frame in between.
        WalletManager::Instance().NotifyInventoryChanged();
        EXPECT_EQ(isGrey(), missing > 0);
    }
    const auto config = EventConfigManager::Instance().GetById(event);
    for (int taken = 0; taken < 2; ++taken) {  // minerals, then a part of the ship
        const EventReward& next = *EventRewards::Next(*config);
        // Exactly the price is put in, so the count must be 0 after taking. The entry is read
        // again after TakeNext, so it has to stay valid while the reward is handed over.
        Inventory().Consumables.SetItemCount(config->Token, next.NeededTokens);
        const auto rewards = EventRewards::TakeNext(*config);
        ASSERT_TRUE(rewards);
        EXPECT_EQ(rewards->size(), next.Rewards.size());
        for (const Reward& each : *rewards) {
            const auto* part = each.If<const ShipPartConfig*>();
            // A reward is either a ship part, counted in fragments, or an item. Comparing the
            // total with the amount works only because the player had none before.
            EXPECT_EQ(part ? ShipManager::Instance().GetCollectedFragments((*part)->Id)
                           : Count(*each.If<ConsumableItemType>()),
                      each.Amount);
        }
        EXPECT_EQ(Count(config->Token), 0);
    }
}

TEST_F(EventFights, TheBossListCallsItsCallbackOnce) {
    for (const bool withMap : {true, false}) {
        std::string answers;
        ui::EventContext::Instance()->OnBossButtonWithCallback(
            event, withMap, engine::Callback<bool>::Do([&](bool yes) { answers += yes ? 'y' : 'n'; }));
        Frames(10);
        EXPECT_EQ(ScreenController::MenuInstance()->ScreenCount(), withMap ? 2 : 1);
        // Three presses are more than the one or two open screens need. The surplus must not call
        // the callback again, as a second call would make the answer "nn".
        for (int i = 0; i < 3; ++i) BackKey::Press(), Frames(60);
        EXPECT_EQ(ScreenController::MenuInstance()->ScreenCount(), 0);
        EXPECT_EQ(answers, "n");
    }
}

TEST_F(EventFights, ANeglectedEventCallsForAttentionUntilItEnds) {
    const auto* icons = world.Find<ui::NotificationsPanelUI>();
    Frames(5);
    EXPECT_TRUE(icons->HasEventNotification(event));
    EXPECT_TRUE(engine::ScreenReader::Shows("6 days"));
    platform.clock.Advance(engine::TimeSpan::FromDays(7));
    Frames(5);
    EXPECT_FALSE(icons->HasEventNotification(event));
}

}  // namespace
}  // namespace velmora
