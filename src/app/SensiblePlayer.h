#pragma once

// An automatic player for scripts, tests and long runs. It fires missiles at the nearest enemy, uses
// abilities as soon as they are ready, buys the cheapest upgrades, calls a boss again once the ship is
// clearly stronger than when he won, and jumps into the next dimension when it makes no more progress. Call
// Play once a frame.
//
// The decisions are also used without the rest by tools/play-economy, which simulates the economy without
// fights.

#include <string>
#include <vector>

#include "core/GameStates.h"
#include "core/scene/CachedCamera.h"

namespace velmora {

class SensiblePlayer {
public:
    // ---- decisions ----

    static constexpr double kMissilesPerSecond = 4;

    /// The damage that all weapons together do in a second.
    static double Damage();
    /// The ship's strength against the boss of this sector: 1 when its hull lasts as long as his.
    static double StrengthAgainstBoss();
    static double StrengthAgainstBoss(int sector);
    /// Takes into account that a ship with a shield ability can beat a boss who is a good deal stronger.
    static bool CanBeatBoss();
    /// Buys the cheapest upgrades while there are enough credits. Returns how many levels were bought.
    static int BuyUpgrades();
    /// Whether the ship should jump into the next dimension if the next boss is too strong.
    static bool WantsToJump(double secondsWithoutNewBoss);
    /// Whether the highest sector is more than one boss ahead. Then a hyper drive saves time, since the ship
    /// has beaten the next boss before.
    static bool IsOnKnownWay();
    /// Spends the dark matter that a jump has brought.
    static void BuyBoosts();

    // ---- the real fight ----

    /// Notes about one stay in a sector.
    struct Visit {
        int dimension = 0;
        int sector = 0;
        double seconds = 0;
        double credits = 0;
        int deaths = 0;
        int lostBosses = 0;
        double leastHealth = 1;  // the lowest state of the hull, from 0 to 1
        double strength = 0;     // against the boss, at the start of his last fight
    };

    /// Notes about one fight with a boss, until he or the ship is destroyed.
    struct BossFight {
        int sector = 0;
        double strength = 0;  // against the boss, at the start
        double seconds = 0;
        double healthLeft = 0;  // of the hull, from 0 to 1
        double bossHealth = 1;  // the boss's health at the end, from 0 to 1
        bool won = false;
    };

    /// Notes about ten minutes of play. The hull isn't watched during fights with bosses.
    struct Stretch {
        int sector = 0;        // at the end
        double leastHull = 1;  // the hull's lowest state, from 0 to 1; 0 when the ship was lost
        int deaths = 0;
        double credits = 0;
    };

    void Play(float seconds);
    /// Only takes notes for the diary, and doesn't play.
    void Watch(float seconds);
    /// Three tables with an empty line between them: the visits, of which the last one still goes on, the
    /// fights with bosses, and the stretches of ten minutes.
    std::string Diary() const;

private:
    void WatchHull(LevelState state, float seconds, double earned);
    void WatchBoss(LevelState state, float seconds);
    static bool FollowLesson();
    /// Collects rewards, and closes screens that cover the fight.
    void ClearTheView();
    void Fire();
    void UseAbilities() const;
    /// Whether the sector's boss has to be called: he has destroyed the ship, or was already there when the
    /// game started.
    static bool BossWaits();
    void CallBoss();
    void Jump();
    void UseHyperDrives() const;

    std::vector<Visit> visits;
    std::vector<BossFight> bossFights;
    std::vector<Stretch> stretches;
    double stretchLeft = 0;  // seconds
    LevelState lastState = LevelState::Init;
    double creditsBefore = 0;
    double untilNextMissile = 0;
    double untilNextThought = 0;
    double sinceNewBoss = 0;
    double screenOpen = 0;  // seconds
    double strengthWhenLost = 0;
    int highestSector = 0;
    util::CachedCamera camera;
};

}  // namespace velmora
