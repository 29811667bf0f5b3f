#pragma once

// The hyper drive: for some time the ship races through its sectors. No enemies come into sight; what its
// guns would have destroyed is counted, paid and shown as distant explosions. It runs down with the time
// fought.

#include <memory>
#include <vector>

#include "combat/ship/MissileLauncher.h"
#include "core/scene/OnlyOne.h"
#include "engine/Callback.h"
#include "engine/Template.h"

namespace velmora {

class HyperDriveContext : public OnlyOne<HyperDriveContext, engine::Component, HyperDrive> {
public:
    void Fields(engine::FieldList& f) { f("CreditParticles", CreditParticles), f("Explosions", Explosions); }
    static bool IsRunning() { return Instance() && Instance()->Active(); }

    bool Active() const override { return isActive; }
    float SecondsLeft() const;
    engine::Event<> Changed;

    void StartHyperDrive();
    void StopHyperDrive();
    /// Counts what the guns destroy. The level calls it while the drive may clear its sector.
    void UpdateContext(float deltaTime);

    void OnUpdate() override;

private:
    void ShowExplosion() const;

    std::shared_ptr<engine::Template> CreditParticles;
    std::vector<std::shared_ptr<engine::Template>> Explosions;

    bool isActive = false;
    float elapsedTime = 0;     // towards the next count
    double killedEnemies = 0;  // not yet a whole one
};

}  // namespace velmora
