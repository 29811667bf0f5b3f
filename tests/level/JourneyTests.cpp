/*
 * Plays the game from its first start with a simulated player, or leaves it alone and watches.
 * Journey adds graphics and controls to the started game and plays frame by frame until a
 * condition holds. LeftAlone builds on it: it makes a player who lacks one lesson, runs frames
 * without input and taps just what the lesson asks for. The conditions are polled between frames,
 * and most helpers return false when the time runs out, so tests must check their results. The
 * last test mixes random events with play and expects the fight to recover after every round.
 */
#include <functional>

#include "actions/FightItemTransactions.h"
#include "app/SensiblePlayer.h"
#include "boot/StartedGame.h"
#include "combat/abilities/AbilityManager.h"
#include "combat/ship/PlayerShip.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/time/TimeManager.h"
#include "engine/graphics/Graphics.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScreenReader.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "level/LevelContext.h"
#include "rules/GameProgressManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipManager.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"
#include "support/Hits.h"
#include "support/Lessons.h"
#include "ui/TutorialGrayOut.h"

namespace velmora {
namespace {

/// Lets fingers reach the controls, and effects come to their end. A base class, since the world uses both
/// until its own destruction.
struct WholeFrame {
    engine::Graphics graphics;
    engine::Interface interface;
};

/// The whole game as a player lives it, from the first start on.
struct Journey : WholeFrame, StartedGame {
    Journey() {
        world.Add(graphics);
        world.Add(interface);
    }

    static LevelContext& Level() { return *LevelContext::Instance(); }
    static const GameProgressManager& Progress() { return GameProgressManager::Instance(); }

    /// False when it takes longer than that many seconds.
    template <class Condition>
    bool PlayUntil(const Condition& isTrue, int seconds) {
        // Looks before each frame and once more after the last, so a condition that already holds
        // costs no time. The player acts first and the game then runs the frame; 60 seconds are 60
        // * 64 = 3840 frames.
        for (int frame = 0; frame < seconds * 64; ++frame) {
            if (isTrue()) return true;
            player.Play(1 / 64.0f);
            Frames();
        }
        return isTrue();
    }
    bool PlayToSector(int sector) {
        return PlayUntil([&] { return Progress().CurrentSector() >= sector; }, 600);
    }
    static bool IsInWave() {
        // The context is missing while scenes change and the ship while it is being replaced, so
        // both are asked for before they are used. An invincible ship doesn't count, because
        // DestroyShip could do nothing to it.
        return LevelContext::Instance() && Level().State() == LevelState::LevelEnemies &&
               Level().PlayerShip() && !Level().PlayerShip()->Destructible().IsInvincible();
    }
    bool PlayToNextWave() { return PlayUntil(IsInWave, 60); }
    static void DestroyShip() {
        // Needs a level with a ship in it that can be harmed, which is why the tests usually wait
        // for a wave or a boss fight before.
        Destructible& ship = Level().PlayerShip()->Destructible();
        Hit(ship, ship.MaxHealth());
    }
    /// Uses the ability once, and plays until it has ended.
    void UseAbility(const char* id) {
        const auto* ability = PlayerShipConfigManager::Instance().GetAbilityConfigById(id);
        ASSERT_TRUE(ability && PlayToNextWave()) << id;
        AbilityManager& abilities = AbilityManager::Instance();
        // Makes the ability available whatever was used before. Without it the check below
        // couldn't tell a use that just began from an earlier one.
        abilities.ResetAbilities();
        abilities.UseAbility(*ability);
        EXPECT_NE(abilities.GetState(ability), AbilityState::Available) << id;
        EXPECT_TRUE(PlayUntil([&] { return abilities.GetState(ability) != AbilityState::Active; }, 60)) << id;
    }

    SensiblePlayer player;
};

TEST_F(Journey, LeadsFromTheFirstStartToSectorTwelveAndIntoAnotherDimension) {
    ConsentAndPlay();
    ASSERT_TRUE(PlayToNextWave());
    DestroyShip();
    // Checked without a frame in between: the blow itself must change the state.
    ASSERT_EQ(Level().State(), LevelState::PlayerDied);
    ASSERT_TRUE(PlayToNextWave()) << "a destroyed ship is replaced and meets the next wave";

    ASSERT_TRUE(PlayToSector(4)) << "the first boss can be beaten";
    EXPECT_TRUE(AbilityManager::Instance().GetAbilityInSlot(0)) << "the first boss leaves an ability";
    const auto reaches = [&](LevelState state) {
        return PlayUntil([state] { return Level().State() == state; }, 300);
    };
    ASSERT_TRUE(reaches(LevelState::BossFight));
    // Nobody answers for the player here, so the simulated one decides what happens after the ship
    // is lost. The boss must still be beatable later, which the next sector goal shows.
    DestroyShip();
    EXPECT_TRUE(reaches(LevelState::BossLost)) << "without a repair the boss fight is lost";
    ASSERT_TRUE(PlayToSector(7)) << "after more upgrades the player beats that boss";
    for (const char* ability :
         {"Laser_Gatling", "Laser_Beam", "Bomb_Bomb", "Shield_Absorb", "Modifier_Crystalization_Device"})
        UseAbility(ability);
    ASSERT_TRUE(PlayToSector(12));

    ASSERT_TRUE(PlayToNextWave());
    Statistics().progress.SetHighestSector(40);  // players come this far before they change dimensions
    const double promised = 100;
    ASSERT_TRUE(Level().Ascent(promised, 1));
    // The level is torn down and built again on the way to the other dimension, so the new context
    // is awaited along with the number.
    ASSERT_TRUE(PlayUntil([] { return Progress().Dimension() == 2 && LevelContext::Instance(); }, 30));
    EXPECT_GT(WalletManager::Instance().DarkMatter(), 0);
    EXPECT_TRUE(PlayToSector(5)) << "the player can clear the first sectors again in the new dimension";
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
}

TEST_F(Journey, WhoLosesTheShipOnTheWayToTheHangarArrivesThere) {
    ConsentAndPlay();
    ASSERT_TRUE(PlayToNextWave());
    Life().switchState(LifecycleState::Hangar);
    // The state changes before the scene does. In this gap the old level and its ship still exist,
    // and the loss of the ship must not stop the way to the hangar.
    Until([&] { return State() == LifecycleState::Hangar; });
    DestroyShip();
    Until([&] { return world.SceneName() == "hangar"; });
}

TEST_F(Journey, TheMachineGunHitsBehindTheUpgradeMenuToo) {
    ConsentAndPlay();
    ASSERT_TRUE(PlayToSector(2));
    Ship().upgrades.SetLevel(ShipPropertyType::MachineGun, 40);
    // The level was written straight into the savegame data, so the manager has to be told before
    // the stronger gun counts.
    ShipManager::Instance().ShipBoostChanged();
    ASSERT_TRUE(PlayToNextWave());
    const auto button = engine::ScreenReader::FindControl("Bottom/Upgrades");
    ASSERT_TRUE(button);
    engine::Input::Current().Tap(*button);
    Frames(128);  // the camera makes room for the menu
    ASSERT_TRUE(engine::ScreenReader::FindControl("Window/CloseButton"));

    const uint64_t killed = Statistics().kills.enemies;
    // Runs frames without the simulated player, so no taps help: at least three kills in these 20
    // * 64 frames must come from the ship alone, with the menu open until the end.
    Frames(20 * 64);
    EXPECT_GE(Statistics().kills.enemies, killed + 3);
    EXPECT_TRUE(engine::ScreenReader::FindControl("Window/CloseButton"));
}

// ---- lessons that begin while nobody is there ----

struct WaitingLesson {
    // One lesson and the player who is due to get it. The fields after the taps describe that
    // player, and their defaults are a ship that is well on its way; a table entry names just what
    // differs.
    const char* key;  // stored when the lesson is over
    const char* words;
    std::vector<const char*> taps;  // the controls that it waits for
    int sector = 10, dimension = 1, levels = 60;
    double credits = 0;
    bool followsDefeat = false;
    bool comesAgain = false;  // when the player leaves in the middle
};
// Found by googletest through the type's namespace. Failure messages and test lists then show the
// key instead of the raw bytes of the struct.
void PrintTo(const WaitingLesson& lesson, std::ostream* out) { *out << lesson.key; }

// Serves both kinds of tests. Only those written with TEST_P have a parameter; the TEST_F ones
// must not call GetParam and make their lesson themselves.
struct LeftAlone : Journey, testing::WithParamInterface<WaitingLesson> {
    /// Makes the player somebody who knows all lessons but this one.
    void BecomePupil(const WaitingLesson& lesson) {
        // Storing the other keys keeps other lessons from starting first and covering the one
        // under test.
        for (const std::string& key : AllLessons())
            if (key != lesson.key) TutorialManager::Instance().SetTutorialKey(key, true);
        Statistics().progress.SetSector(lesson.sector);
        Statistics().progress.Dimension = lesson.dimension;
        auto& upgrades = Ship().upgrades;
        // The first four properties of the ship get the same level. With 0 the ship has no gun,
        // and enemies don't fall by themselves.
        for (int property = 0; property < 4; ++property)
            upgrades.SetLevel(static_cast<ShipPropertyType>(property), lesson.levels);
        auto& money = Inventory().Currencies;
        // These values replace what the player had, so a test that wants other amounts must set
        // them after this call.
        money.Credits = lesson.credits;
        money.Crystals = 5;  // the first daily gift
        money.DarkMatter = lesson.dimension > 1 ? 60 : 0;
        database.ApplyTransaction(transaction::AssignTechTransaction(0, "Bomb_Bomb", true));
        GameProgressManager::Instance().SectorChanged();  // unlocks the buttons
    }
    /// Runs frames without any input until the condition holds. False when it never does.
    bool WatchUntil(const std::function<bool()>& isTrue, int seconds = 60) {
        // One frame at a time at 32 frames a second, so 60 seconds are at most 1920 frames. Unlike
        // PlayUntil it never lets the simulated player act.
        for (int frame = 0; frame < seconds * 32 && !isTrue(); ++frame) Frames(1, 1 / 32.0);
        return isTrue();
    }
    static std::function<bool()> IsOnShow(const char* words) {
        // The copy is of the pointer and not of the text, so the words must outlive the returned
        // function. String literals do.
        return [=] { return engine::ScreenReader::Shows(words); };
    }
    bool Reaches(LevelState state) {
        return WatchUntil([state] { return Level().State() == state; });
    }
    bool WatchToNextWave() { return WatchUntil(IsInWave); }
    /// Goes to the hangar and back, so that the fight begins anew.
    bool ComeBack() {
        Life().switchState(LifecycleState::Hangar);
        // Waits for the hangar's scene and not just for the state, since otherwise the old level
        // might not have been left when the way back begins.
        if (!WatchUntil([this] { return world.SceneName() == "hangar"; })) return false;
        Life().switchState(LifecycleState::Level);
        return WatchUntil([this] { return world.SceneName() == "main"; }) && WatchToNextWave();
    }
    bool LoseToBoss() {
        const int sector = Progress().CurrentSector();
        // Rounds up to the next multiple of 5, where a boss waits: 12 becomes (12 + 4) / 5 * 5 =
        // 15, while 10 becomes 14 / 5 * 5 = 10 and stays.
        Statistics().progress.SetSector((sector + 4) / 5 * 5);  // the ship may have flown past its boss
        // Far more kills than a sector asks for, so no enemies are missing before the boss.
        Statistics().progress.KilledEnemiesInSector = 1000;
        Level().SwitchToBossIntroState();
        if (!Reaches(LevelState::BossFight)) return false;
        DestroyShip();
        return Reaches(LevelState::BossLost) && WatchToNextWave();
    }
    bool Tap(const char* control) {
        Frames(64);  // to read it
        // Waits for the control and then looks it up again for the tap, because it may have moved
        // in the meantime. False means that it didn't appear in time; nothing has been tapped
        // then.
        if (!WatchUntil([&] { return engine::ScreenReader::FindControl(control).has_value(); }, 10))
            return false;
        engine::Input::Current().Tap(*engine::ScreenReader::FindControl(control));
        Frames(64);
        return true;
    }
};

TEST_P(LeftAlone, TheFightGoesOnBehindTheLessonWhichCanStillBeFinished) {
    const WaitingLesson& lesson = GetParam();
    const auto isOnShow = IsOnShow(lesson.words);
    ConsentAndPlay();
    BecomePupil(lesson);
    ASSERT_TRUE(WatchToNextWave());
    if (lesson.followsDefeat) {
        Statistics().progress.KilledEnemiesInSector = 1000;
        ASSERT_TRUE(ComeBack());
        // With the kills complete, the ship comes back to a boss that waits to be called. That
        // alone must not start the lesson; only the defeat below may.
        EXPECT_FALSE(WatchUntil(isOnShow, 5)) << "the lesson comes only after a lost boss fight";
        ASSERT_TRUE(LoseToBoss());
    }
    ASSERT_TRUE(WatchUntil(isOnShow)) << engine::ScreenReader::Describe();
    // Reads as "if the lesson comes again, then": for the other lessons the left side is already
    // true and the way to the hangar and back is skipped.
    ASSERT_TRUE(!lesson.comesAgain || (ComeBack() && WatchUntil(isOnShow)));

    Frames(64);
    const double credits = WalletManager::Instance().Credits();
    const bool hasGun = lesson.levels > 0;
    // Rising credits prove that enemies are destroyed behind the lesson. A ship without a gun
    // earns nothing by itself, so it is exempt.
    ASSERT_TRUE(!hasGun || WatchUntil([&] { return WalletManager::Instance().Credits() > credits; }));
    // The lesson must neither stop nor slow down the fight while it waits.
    ASSERT_EQ(TimeManager::Instance().TimeFactor(), 1);
    ASSERT_TRUE(WatchToNextWave());
    DestroyShip();
    ASSERT_TRUE(Reaches(LevelState::PlayerDied) && WatchToNextWave())
        << "the destroyed ship is replaced while the lesson waits";
    ASSERT_TRUE(LoseToBoss()) << "a boss fight begins and ends while the lesson waits";
    // Starts another boss fight and doesn't end it, so the taps below have to work in the middle
    // of one.
    Level().SwitchToBossIntroState();
    ASSERT_TRUE(Reaches(LevelState::BossFight));

    ASSERT_TRUE(isOnShow());
    // The taps follow the order of the table, and each waits for its control, which may appear
    // only because of the tap before.
    for (const char* control : lesson.taps)
        ASSERT_TRUE(Tap(control)) << control << "\n" << engine::ScreenReader::Describe();
    EXPECT_TRUE(WatchUntil([] { return !TutorialManager::Instance().TutorialActive(); }, 15));
    // The key must be stored along with the end of the lesson, or it would begin again at the next
    // start.
    EXPECT_TRUE(TutorialManager::Instance().ExistsTutorialKey(lesson.key));
    EXPECT_FALSE(isOnShow());
    EXPECT_EQ(TutorialGrayOut::Instance()->GetState(), TutorialGrayOut::State::Off);
    EXPECT_TRUE(WatchUntil([] { return TimeManager::Instance().TimeFactor() == 1; }, 15));
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
}

// Designated initializers must keep the order of the fields in the struct. An entry without
// further fields, such as the one for TAUGHT_ABILITY, means sector 10, dimension 1, level 60 and
// no credits; TAUGHT_UPGRADE sets level 0 and 20 credits, so its player can pay but has no gun
// yet.
const WaitingLesson kWaitingLessons[] = {
    {.key = "TAUGHT_UPGRADE",
     .words = "We can afford a machine gun",
     .taps = {"Bottom/Upgrades", "Unlocked/Upgrade", "Window/CloseButton"},
     .levels = 0,
     .credits = 20},
    {.key = "TAUGHT_ABILITY", .words = "The boss dropped a bomb", .taps = {"Slots/First"}},
    {.key = "ENABLED_CRYSTAL_UI", .words = "Rare, shiny", .taps = {"Top/Settings", "Window/CloseButton"}},
    {.key = "TAUGHT_REMATCH",
     .words = "Nobody saw that",
     .taps = {"Bottom/Upgrades", "Window/CloseButton"},
     .levels = 20,
     .credits = 200,
     .followsDefeat = true},
    {.key = "JUMP_SUGGESTED",
     .words = "jump to another dimension",
     .taps = {"ClickCatcher", "Top/DarkMatterShop", "Window/CloseButton"},
     .sector = 50,
     .levels = 100,
     .followsDefeat = true},
    {.key = "TAUGHT_DIMENSION",
     .words = "Sector 1 again",
     .taps = {"Top/DarkMatterShop", "Window/CloseButton"},
     .sector = 50,
     .dimension = 2,
     .levels = 100,
     .comesAgain = true},
    {.key = "TAUGHT_ELITE_BOSSES",
     .words = "Event bosses live here",
     .taps = {"Top/EliteBosses", "Window/CloseButton"},
     .sector = 30,
     .dimension = 2,
     .comesAgain = true}};
// Makes one test out of each entry. A lesson added to the table is covered without further code.
INSTANTIATE_TEST_SUITE_P(Lessons, LeftAlone, testing::ValuesIn(kWaitingLessons));

TEST_F(LeftAlone, WhoLeavesInTheMiddleOfALessonStillLearnsIt) {
    ConsentAndPlay();
    // Takes the real way from the first start and doesn't use BecomePupil, so the lesson is
    // interrupted at a later line than its first. After the return it must begin again with that
    // first line.
    ASSERT_TRUE(PlayUntil(IsOnShow("This one. Please"), 120));
    ASSERT_TRUE(ComeBack());
    EXPECT_TRUE(WatchUntil(IsOnShow("We can afford a machine gun")));

    ASSERT_TRUE(PlayUntil([] { return Level().State() == LevelState::BossFight; }, 300));
    ASSERT_TRUE(ComeBack());
    // Asked without waiting, since the name has to be on show as soon as the first wave is there.
    EXPECT_TRUE(IsOnShow("Sector 3")()) << "the boss fight was left, so the sector's name is shown again";
    EXPECT_TRUE(WatchUntil(IsOnShow("call the boss back")));
    // Calls the boss, which is what the hint asked for, so the hint must go within a few frames.
    Level().SwitchToBossIntroState();
    Frames(8);
    EXPECT_FALSE(IsOnShow("call the boss back")());
}

TEST_F(LeftAlone, WhoUsesTheAbilityUnaskedNeedsNoLesson) {
    ConsentAndPlay();
    BecomePupil({.key = "TAUGHT_ABILITY", .words = "", .taps = {}});
    ASSERT_TRUE(WatchToNextWave() && Tap("Slots/First"));
    // The ability was used before the lesson could ask for it. The key must be stored all the
    // same, or the lesson would teach something the player has just done.
    ASSERT_TRUE(WatchUntil(IsOnShow("I love my job"), 5));
    EXPECT_TRUE(TutorialManager::Instance().ExistsTutorialKey("TAUGHT_ABILITY"));
    DestroyShip();
    Frames(32);
    EXPECT_FALSE(IsOnShow("I love my job")())
        << "the line about recharging disappears when the ship is destroyed";
}

TEST_F(LeftAlone, WhoHasSpentTheDarkMatterIsNotToldWhereToSpendIt) {
    ConsentAndPlay();
    BecomePupil({.key = "TAUGHT_DIMENSION", .words = "", .taps = {}, .sector = 50, .dimension = 2});
    // Comes after BecomePupil, which hands out 60. Since nobody taps here, a lesson that started
    // would go on waiting; that the key gets stored shows that it was skipped.
    Inventory().Currencies.DarkMatter = 3;
    ASSERT_TRUE(WatchUntil([] { return TutorialManager::Instance().ExistsTutorialKey("TAUGHT_DIMENSION"); }));
    EXPECT_FALSE(WatchUntil(IsOnShow("Sector 1 again"), 5));
}

TEST_F(LeftAlone, WhoMissedSectorTwoStillLearnsOfTheMissileBlast) {
    ConsentAndPlay();
    // Level 0 leaves the ship without a gun, so the fight doesn't go on by itself and a hint about
    // tapping would suggest itself. That is the case in which the lesson must have the last word.
    BecomePupil({.key = "TAUGHT_MISSILE_BLAST", .words = "", .taps = {}, .sector = 3, .levels = 0});
    ASSERT_TRUE(WatchUntil(IsOnShow("This button taps for you")));
    ASSERT_TRUE(ComeBack());
    ASSERT_TRUE(WatchUntil(IsOnShow("This button taps for you")))
        << "the lesson comes again after the player left in the middle";
    EXPECT_FALSE(WatchUntil(IsOnShow("Tap the screen!"), 5))
        << "no hint asks for taps while the lesson shows the button that taps";
    EXPECT_TRUE(IsOnShow("This button taps for you")());
    ASSERT_TRUE(Tap("Hud/MissileBlast"));
    EXPECT_FALSE(IsOnShow("This button taps for you")());
}

TEST_F(LeftAlone, TheLessonAboutBossesEndsWithTheFight) {
    ConsentAndPlay();
    BecomePupil({.key = "TAUGHT_BOSS", .words = "", .taps = {}, .levels = 30});
    ASSERT_TRUE(WatchToNextWave());
    // One kill is missing, so the next enemy that the gun destroys brings the boss. If a sector
    // had 10 enemies, the count would stand at 9.
    Statistics().progress.KilledEnemiesInSector = static_cast<int>(Progress().EnemiesInSector()) - 1;
    ASSERT_TRUE(WatchUntil(IsOnShow("bigger than me")));
    ASSERT_TRUE(Tap("Sector/Escape"));
    EXPECT_FALSE(IsOnShow("bigger than me")());
}

/// After a restart the boss's health isn't known.
TEST_F(LeftAlone, CrystalsAreExplainedWhileABossWaitsToBeCalled) {
    ConsentAndPlay();
    BecomePupil({.key = "ENABLED_CRYSTAL_UI", .words = "", .taps = {}});
    // Together with the return from the hangar this gives a boss that waits and a fight that has
    // not begun.
    Statistics().progress.KilledEnemiesInSector = 1000;
    ASSERT_TRUE(ComeBack());
    EXPECT_TRUE(WatchUntil(IsOnShow("Rare, shiny")));
}

TEST_F(LeftAlone, WhoHasCrystalsIsNotSentToTakeTheFirstOnes) {
    ConsentAndPlay();
    BecomePupil({.key = "ENABLED_CRYSTAL_UI", .words = "", .taps = {}});
    // More than the 5 crystals that BecomePupil gives, and set after it for that reason. The
    // lesson is then marked as known without its words being shown.
    Inventory().Currencies.Crystals = 15;
    ASSERT_TRUE(
        WatchUntil([] { return TutorialManager::Instance().ExistsTutorialKey("ENABLED_CRYSTAL_UI"); }));
    EXPECT_FALSE(WatchUntil(IsOnShow("Rare, shiny"), 5));
}

TEST_F(LeftAlone, ARichShipAsksForUpgradesThreeTimesADayOrUntilItIsHeard) {
    ConsentAndPlay();
    BecomePupil({.key = "", .words = "", .taps = {}});
    ASSERT_TRUE(WatchToNextWave() && LoseToBoss());  // now no boss interrupts it
    Inventory().Currencies.Credits = 1e9;
    const auto speaks = IsOnShow("We are rich");
    int requests = 0;
    // Each round waits up to 20 seconds for the line and then up to 7 for its end. The loop stops
    // at the first long silence, so 3 means that no fourth request came; the limit of 9 just keeps
    // an endless series from running on.
    for (; requests < 9 && WatchUntil(speaks, 20); ++requests) WatchUntil([&] { return !speaks(); }, 7);
    EXPECT_EQ(requests, 3);
    EXPECT_FALSE(TutorialManager::Instance().TutorialActive());

    // Twenty hours must be enough for a new day's requests. This time the player opens the
    // upgrades, and one visit silences the line.
    platform.clock.Advance(engine::TimeSpan::FromHours(20));
    ASSERT_TRUE(WatchUntil(speaks));
    ASSERT_TRUE(Tap("Bottom/Upgrades") && Tap("Window/CloseButton"));
    EXPECT_FALSE(WatchUntil(speaks, 20));
}

/// Some desktops show a covered window only once a second.
TEST_F(LeftAlone, TheShipFightsAsWellInLongFrames) {
    ConsentAndPlay();
    BecomePupil({.key = "", .words = "", .taps = {}, .sector = 20});
    ASSERT_TRUE(WatchToNextWave() && LoseToBoss());  // now no boss interrupts it
    const auto killsInFiveMinutes = [&](double frame) {
        const uint64_t before = Statistics().kills.enemies;
        // The same five minutes cut differently: 300 / (1 / 64) = 19200 short frames or 300 frames
        // of a whole second.
        Frames(static_cast<int>(300 / frame), frame);
        return static_cast<double>(Statistics().kills.enemies - before);
    };
    const double usual = killsInFiveMinutes(1 / 64.0);
    // Guards the comparison below, which would also hold if the ship hardly destroyed anything in
    // either run. With 200 kills as usual, the long frames may give 150 to 250.
    EXPECT_GT(usual, 100);
    EXPECT_NEAR(killsInFiveMinutes(1), usual, 0.25 * usual);
}

/// Taps, items, deaths and pauses at random moments, a few in a row. Afterwards the fight must go on by
/// itself.
TEST_F(Journey, SurvivesWhateverHappensAtAnyMoment) {
    using transaction::UseBountyRushTransaction;
    using transaction::UseHyperDriveTransaction;
    ConsentAndPlay();
    Statistics().progress.SetSector(30);
    auto& upgrades = Ship().upgrades;
    for (int property = 0; property < 4; ++property)
        upgrades.SetLevel(static_cast<ShipPropertyType>(property), 60);

    // The fixed seed gives the same series of draws in each run, so a failing round can be played
    // again. Adding, removing or reordering events changes what the numbers stand for.
    engine::Random random(7);
    const auto tap = [](const char* control) {
        // Buttons come and go with the state of the game, so a missing one is no failure here; the
        // tap is simply left out.
        if (const auto place = engine::ScreenReader::FindControl(control))
            engine::Input::Current().Tap(*place);
    };
    const std::vector<std::function<void()>> events = {
        [&] {
            database.ApplyTransaction(
                UseHyperDriveTransaction(ConsumableItemType::HyperDrive_30sec, 15, 0, true));
        },
        [&] { database.ApplyTransaction(UseBountyRushTransaction(ConsumableItemType::BountyRush_x5, 2)); },
        [&] {
            // Asks for everything that the blow needs, since this can run while a scene changes or
            // while the ship can't be harmed.
            if (LevelContext::Instance() && Level().PlayerShip() && Level().IsDamageAllowedForGroup(0))
                DestroyShip();
        },
        [&] {
            application.SetPaused(true);
            // Sometimes a short absence and sometimes a long one, since the game treats them
            // differently: 400 seconds are enough to end an event fight.
            platform.clock.Advance(engine::TimeSpan::FromSeconds(random.Int(0, 2) ? 20 : 400));
            application.SetPaused(false);
        },
        [&] {
            if (LevelContext::Instance() && random.Int(0, 5) == 0) Level().Ascent(1, 1);
        },
        [&] { tap("Sector/FightBoss"), tap("Sector/Escape"); },
        [&] { tap("Top/Settings"); },
        [&] { tap("Hud/Inventory"); },
        [&] { tap("TimeWarp/Use"), tap("First/Use"); },
        [&] { tap("Bottom/Upgrades"); },
        [&] { engine::Input::Current().PressBack(); }};
    const auto fightGoesOn = [&] {
        // A condition with a side effect: every 640th frame it also presses back, because a menu
        // that was left open could hold the game up for good. It doesn't ask for a certain level
        // state, so a boss fight counts as well as a wave.
        if (world.FrameNumber() % 640 == 0) engine::Input::Current().PressBack();  // out of any menu
        return State() == LifecycleState::Level && LevelContext::Instance() && Level().PlayerShip() &&
               !Level().PlayerShip()->Destructible().IsInvincible() &&
               TimeManager::Instance().TimeFactor() == 1;
    };
    for (int round = 0; round < 60; ++round) {
        std::string what = "round " + std::to_string(round) + ":";
        // Filled up again in each round, so that the items used before don't leave later rounds
        // with nothing to use.
        for (const auto item : {ConsumableItemType::HyperDrive_30sec, ConsumableItemType::BountyRush_x5,
                                ConsumableItemType::TimeWarp_4h})
            Inventory().Consumables.SetItemCount(item, 3);
        for (int i = random.Int(1, 8); i > 0; --i) {
            // The upper bound has to be exclusive, as the number is used as an index. It is also
            // written into the text that a failing round prints, in the order in which things
            // happened.
            const int event = random.Int(0, static_cast<int>(events.size()));
            what += " " + std::to_string(event);
            events[static_cast<size_t>(event)]();
            const int frames = random.Int(1, random.Int(0, 2) ? 20 : 400);
            // The end is fixed when the condition is made. The limit of 10 seconds is 640 frames,
            // more than the at most 400 that are drawn, so the pause between two events ends by
            // its frame count.
            PlayUntil([end = world.FrameNumber() + frames, this] { return world.FrameNumber() >= end; }, 10);
        }
        ASSERT_TRUE(PlayUntil(fightGoesOn, 240)) << what;
    }
    // Goes through the lines one by one instead of counting them, so that a failure shows the text
    // of the error.
    for (const auto& line : log.Lines()) EXPECT_NE(line.level, engine::LogLevel::Error) << line.text;
}

}  // namespace
}  // namespace velmora
