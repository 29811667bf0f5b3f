#pragma once

// Scripts that run without the fight: ships and guns that only note what was done to them.

#include "core/pools/PooledObjectManager.h"
#include "economy/Economy.h"
#include "engine/Log.h"
#include "rules/PlayerFacts.h"
#include "script/CommandGroupHandler.h"
#include "script/ScriptedObject.h"
#include "script/StateMachine.h"

namespace velmora::statemachine {

struct TestShip : engine::Component, IScriptedFighter, IScriptedBody, IScriptEnding {
    static inline std::vector<engine::Ref<TestShip>> InFight;

    void JoinFight(const StateMachineContext& context) override {
        InFight.emplace_back(this);
        bossDps = context.BossDps();
        isElite = context.IsEliteBoss();
        damage = 0;
    }
    void FadeOut(engine::Callback<> callback) override { fading = std::move(callback); }
    void Leave() {
        PooledObjectManager::Instance().ReleaseObject(Owner());
        std::exchange(fading, {})();
    }
    void Die() {
        PooledObjectManager::Instance().ReleaseObject(Owner());
        EndedByItself();
    }

    void SetInvincible(bool invincible) override { isInvincible = invincible; }
    float HealthPercentage() const override { return 0.5f; }
    double ReceivedDamage() const override { return damage; }
    void SetDamage(double received) override { damage = received; }

    engine::Callback<> fading;
    double bossDps = 0;
    double damage = 0;
    bool isElite = false;
    bool isInvincible = false;
};

struct TestGun : engine::Component, IScriptedWeapon {
    void Fields(engine::FieldList& f) { f(FIELDS(IsSilent)); }
    bool IgnoresInitialActivation() const override { return IsSilent; }
    void ActivateWeapon() override { isFiring = true; }
    void DeactivateWeapon() override { isFiring = false; }

    bool IsSilent = false;
    bool isFiring = false;
};

/// Uses the type of a command that the game no longer has. Logs its calls, and runs a test's code inside
/// OnEnter, for example to end the script there.
struct TestCmd : StateCmd<TestCmd, StateCmdType::WaitForBossCondition> {
    static inline std::string Log;
    static inline std::function<void()> OnStep;

    void Fields(auto& f) { f(FIELDS(Name, Waits)); }
    void OnEnter() override {
        Log += Name;
        if (OnStep) OnStep();
        if (!Waits) Finished();
    }
    void OnKill() override { Log += "-" + Name; }

    std::string Name;
    bool Waits = false;
};

class FlightTest : public Economy {
protected:
    FlightTest() {
        TestShip::InFight.clear();
        TestCmd::Log.clear();
        TestCmd::OnStep = nullptr;
        test.Author("templates/Ship.json", R"({ "Prefetchable": { "Id": "Ship" }, "TestShip": {},
            "Gun": { "TestGun": {} }, "SilentGun": { "TestGun": { "IsSilent": true } } })");
        test.Author("templates/Chest.json", R"({ "Prefetchable": { "Id": "Chest" } })");
    }

    /// Writes the template of a group that has these state machines, given as JSON, and loads it.
    std::shared_ptr<engine::Template> Group(const std::string& name, const std::string& stateMachines,
                                            const std::string& type = "Default") {
        test.Author("templates/" + name + ".json",
                    R"({ "CommandGroup": { "Type": ")" + type + R"(" }, )" + stateMachines + "}");
        auto group = engine::Assets::Load<engine::Template>(name);
        for (const auto& problem : test.assets.Problems()) ADD_FAILURE() << problem.Text();
        return group;
    }
    static TestShip& Ship(size_t index) { return *TestShip::InFight.at(index); }

    PlayerFacts facts;
};

}  // namespace velmora::statemachine
