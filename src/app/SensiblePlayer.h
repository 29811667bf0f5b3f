#pragma once

// Somebody who plays, for scripts, tests and long runs: fires missiles at whoever comes near, uses abilities
// as soon as they are ready, buys whatever upgrade is cheapest, calls a boss again once the ship can beat
// him, and jumps into the next dimension when nothing moves any more. Call Play once a frame.
//
// The decisions alone serve tools/play-economy, which plays without a fight.

#include <string>
#include <vector>

#include "core/GameStates.h"
#include "core/scene/CachedCamera.h"

namespace velmora {

class SensiblePlayer {
public:
    // ---- decisions ----

    static constexpr double kMissilesPerSecond = 4;

    /// A second of fire from all weapons.
    static double Damage();
    /// What the ship is worth against the boss of this sector: 1 when its hull lasts as long as his.
    static double StrengthAgainstBoss();
    static double StrengthAgainstBoss(int sector);
    /// With abilities he can be a good deal stronger.
    static bool CanBeatBoss();
    /// As long as there is money. Gives how many levels were bought.
    static int BuyUpgrades();
    /// Before a boss who is too strong.
    static bool WantsToJump(double secondsWithoutNewBoss);
    /// Here a hyper drive saves time: no boss ahead is new, and none is too strong.
    static bool IsOnKnownWay();
    /// With the dark matter that a jump has brought.
    static void BuyBoosts();

    // ---- the real fight ----

    /// What one sector was like, from its first enemy until the jump.
    struct Visit {
        int dimension = 0;
        int sector = 0;
        double seconds = 0;
        double credits = 0;
        int deaths = 0;
        int lostBosses = 0;
        double leastHealth = 1;  // of the ship, as a part
        double strength = 0;     // against the boss, when his last fight began
    };

    /// With a boss, from his first move to his end or the ship's.
    struct BossFight {
        int sector = 0;
        double strength = 0;  // against him, when it began
        double seconds = 0;
        double healthLeft = 0;  // of the ship, as a part
        double bossHealth = 1;  // what he had left
        bool won = false;
    };

    /// Ten minutes between the fights with bosses.
    struct Stretch {
        int sector = 0;        // at the end
        double leastHull = 1;  // as a part; 0 when the ship was lost
        int deaths = 0;
        double credits = 0;
    };

    void Play(float seconds);
    /// Only looks on, and takes notes.
    void Watch(float seconds);
    /// The visits as text, a line each; the last one goes on. Behind an empty line each, the fights with
    /// bosses, and the stretches between them.
    std::string Diary() const;

private:
    void WatchHull(LevelState state, float seconds, double earned);
    void WatchBoss(LevelState state, float seconds);
    static bool FollowLesson();
    /// Takes rewards, and closes what else lies before the fight.
    void ClearTheView();
    void Fire();
    void UseAbilities() const;
    /// One who has destroyed the ship, or was there before the player came back.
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
