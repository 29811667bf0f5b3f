#pragma once

// What one run of a script knows: the object that it moves, the place from which its ways are measured, its
// variables, and how strong what it spawns has to be. Commands read and change it; the run itself listens
// for what they ask of it.

#include <functional>
#include <set>
#include <string>
#include <unordered_map>

#include "core/assets/WeakReference.h"
#include "core/conditions/GameCondition.h"
#include "engine/Object.h"

namespace velmora::statemachine {

class StateMachineContext : public engine::Living, public ConditionContext {
public:
    using CheckSubGroupDelegate = std::function<bool(const std::string& id)>;

    /// To a label of the script.
    engine::Event<const std::string&> JumpSignal;
    /// Its id, what it is, and whether it ends together with the run's object.
    engine::Event<const std::string&, const WeakCommandGroupReference&, bool> NewSubCommandGroup;
    /// The object is gone, and not because the script has ended: it was shot, tapped, or has faded out.
    engine::Event<> ObjectDestroyedExternally;

    // The object. A script has one at a time.

    engine::Object* ContextGameObject() const { return gameObject.Get(); }
    /// A ship joins the fight with this. Unless it is kept, the object goes back to its pool when the script
    /// ends. An object that the script had before leaves first.
    void SetGameObject(engine::Object& object, bool dontAutoCleanup, bool enableWeapons);
    /// All guns but those that the script switches on by name.
    void EnableWeapons();
    void DisableWeapons();
    void MakeInvincible(bool invincible);
    /// Takes the object out of the fight: a ship fades out first. True when ObjectDestroyedExternally tells
    /// the end of it, maybe at once.
    bool KillGameObject();
    void CleanupObject();

    // Its place, as seen from the anchor; without one, in the world.

    void SetTransform(engine::Object* anchor) { transform = anchor; }
    void ApplyPosition(const engine::vec3& position, const engine::quat& rotation);
    /// The same without passing what lies between.
    void TeleportTo(const engine::vec3& position, const engine::quat& rotation);
    engine::vec3 GetPosition() const;
    engine::quat GetRotation() const;

    // Bosses

    void SetBossGroup(bool isBoss, double dps, std::set<std::string> weapons);
    void SetEliteBoss(bool elite) { isEliteBoss = elite; }
    bool IsBossGroup() const { return isBossGroup; }
    bool IsEliteBoss() const { return isBossGroup && isEliteBoss; }
    /// This run's share of the boss's damage a second, for the guns of these names.
    double BossDps() const { return bossDps; }
    const std::set<std::string>& BossWeapons() const { return bossWeapons; }

    // What commands keep for later steps

    /// The object that was kept under that key is forgotten.
    void StoreInContext(const std::string& key, engine::Object& object) { contextData[key] = &object; }
    engine::Object* GetFromContext(const std::string& key) const;
    void StoreVariable(const std::string& name, double value) { contextVariables[name] = value; }
    std::optional<double> GetVariable(const std::string& name) const;
    std::optional<double> Variable(const std::string& name) const override { return GetVariable(name); }
    std::optional<double> HealthFraction() const override;

    // What commands ask of the run

    void Jump(const std::string& label) { JumpSignal(label); }
    void SpawnSubCommandGroup(const std::string& id, const WeakCommandGroupReference& group,
                              bool destroyChilds) {
        NewSubCommandGroup(id, group, destroyChilds);
    }
    void SetCheckSubGroupDelegate(CheckSubGroupDelegate check) { checkSubGroupDelegate = std::move(check); }
    bool IsSubGroupActive(const std::string& id) const {
        return checkSubGroupDelegate && checkSubGroupDelegate(id);
    }

private:
    void Unbind();
    void OnObjectEnded();
    void OnFadedOut();
    engine::vec3 ToWorld(const engine::vec3& position) const;
    engine::quat ToWorld(const engine::quat& rotation) const;

    CheckSubGroupDelegate checkSubGroupDelegate;
    engine::Ref<engine::Object> gameObject;
    engine::Ref<engine::Object> transform;  // the anchor
    bool isBossGroup = false;
    double bossDps = 0;
    std::set<std::string> bossWeapons;
    bool isEliteBoss = false;
    bool dontAutoCleanup = false;
    std::unordered_map<std::string, engine::Ref<engine::Object>> contextData;
    std::unordered_map<std::string, double> contextVariables;
};

/// An event's boss is as strong as those of a sector that the event names.
class EventBossFight {
public:
    virtual ~EventBossFight() = default;
    /// None while no such fight is on.
    static inline engine::Ref<EventBossFight> Current;

    virtual int Sector() const = 0;
};

/// The sector whose numbers bosses take now.
int BossSector();

}  // namespace velmora::statemachine
