#pragma once

// The hyper drive: for some time the ship races through its sectors. No enemies come into sight; what its
// guns would have destroyed is counted, paid and shown as distant explosions. It runs down with the time
// fought.

#include <memory>
#include <vector>

#include "combat/ship/MissileLauncher.h"
#include "engine/Callback.h"
#include "engine/Template.h"

namespace velmora {

class HyperDriveContext : public engine::Component, public HyperDrive {
public:
    void Fields(engine::FieldList& f) { f("CreditParticles", CreditParticles), f("Explosions", Explosions); }
    /// None in scenes without fights.
    static HyperDriveContext* Instance() { return instance.Get(); }
    static bool IsRunning() { return instance && instance->Active(); }

    bool Active() const override { return isActive; }
    float SecondsLeft() const;
    engine::Event<> Changed;

    void StartHyperDrive();
    void StopHyperDrive();
    /// Counts what the guns destroy. The level calls it while the drive may clear its sector.
    void UpdateContext(float deltaTime);

    void OnCreate() override;
    void OnUpdate() override;

private:
    void ShowExplosion() const;

    std::shared_ptr<engine::Template> CreditParticles;
    std::vector<std::shared_ptr<engine::Template>> Explosions;

    bool isActive = false;
    float elapsedTime = 0;     // towards the next count
    double killedEnemies = 0;  // not yet a whole one
    static inline engine::Ref<HyperDriveContext> instance;
};

}  // namespace velmora
