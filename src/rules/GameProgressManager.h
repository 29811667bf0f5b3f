#pragma once

// How far the player has come: sector, dimension, enemies destroyed in this sector. Transactions change it.
// They and the level notify this manager, which notifies the displays.

#include <optional>

#include "engine/Callback.h"
#include "rules/Manager.h"

namespace velmora {

class GameProgressManager : public Manager<GameProgressManager> {
public:
    GameProgressManager();

    int CurrentSector() const;
    int HighestSector() const;
    int Dimension() const;  // the first one is 1
    int Ascensions() const { return Dimension() - 1; }

    int KilledEnemiesInSector() const;
    int EnemiesInSector() const;
    int LeftEnemiesInSector() const;
    float KilledEnemiesInSectorPerCent() const;  // from 0 to 1
    bool SectorCompleted() const { return LeftEnemiesInSector() <= 0; }

    /// Whether the player had lost to the sector's boss when the game was started: all other enemies were
    /// destroyed, but the sector wasn't left.
    bool LastBossFailed() const;
    bool IsBossFightInProgress() const { return bossFightInProgress; }
    void OnBossFightStarted();
    void OnBossFightEnded();
    /// For the start of a level: raises no event.
    void ResetBossFightState() { bossFightInProgress = false; }

    engine::Event<> SectorProgressChanged;  // enemies destroyed, or the boss fight ended
    engine::Event<> SectorChanged;
    engine::Event<> BossStateChanged;
    void NotifySectorProgressChanged() { SectorProgressChanged(); }
    void NotifySectorChanged() { SectorChanged(); }
    void NotifyBossStateChanged() { BossStateChanged(); }

private:
    mutable std::optional<bool> lastBossFailed;
    bool bossFightInProgress = false;
};

}  // namespace velmora
