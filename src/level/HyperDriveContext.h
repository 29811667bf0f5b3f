#pragma once

// The hyper drive: for some time the ship races through its sectors. No enemies appear; the number that its
// guns would have destroyed is calculated, paid for, and shown as distant explosions. Only time spent
// fighting uses up the drive.

#include <memory>
#include <vector>

#include "combat/ship/MissileLauncher.h"
#include "core/scene/OnlyOne.h"
#include "engine/Callback.h"
#include "engine/Template.h"

namespace velmora {

class HyperDriveContext : public OnlyOne<HyperDriveContext, engine::Component, HyperDrive> {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(CreditParticles, Explosions)); }
    static bool IsRunning() { return Instance() && Instance()->Active(); }

    bool Active() const override { return isActive; }
    float SecondsLeft() const;
    engine::Event<> Changed;

    void StartHyperDrive();
    void StopHyperDrive();
    /// Counts the enemies that the guns would destroy. The level calls this in each frame in which the drive
    /// may clear the sector.
    void UpdateContext(float deltaTime);

    void OnUpdate() override;

private:
    void ShowExplosion() const;

    std::shared_ptr<engine::Template> CreditParticles;
    std::vector<std::shared_ptr<engine::Template>> Explosions;

    bool isActive = false;
    float elapsedTime = 0;     // seconds since the last count
    double killedEnemies = 0;  // the fraction of an enemy that isn't counted yet
};

}  // namespace velmora
