#pragma once

// The data of one run of a script: the object that it controls, the anchor of its positions, its variables,
// and the strength of what it spawns. Commands read and change it, and use its events to make the run jump or
// start groups.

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

    /// Jumps to the label with this name.
    engine::Event<const std::string&> JumpSignal;
    /// Starts another group: its id, its template, and whether it ends when the run's object is destroyed.
    engine::Event<const std::string&, const WeakCommandGroupReference&, bool> NewSubCommandGroup;
    /// The object was destroyed by something other than the script's end: it was shot, tapped, or has faded
    /// out.
    engine::Event<> ObjectDestroyedExternally;

    // The object. A script has one at a time.

    engine::Object* ContextGameObject() const { return gameObject.Get(); }
    /// The object's component of this class; null without one, or without an object.
    template <class T>
    T* Get() const {
        return gameObject ? gameObject->Get<T>() : nullptr;
    }
    /// Sets the run's object; a ship joins the fight. Unless dontAutoCleanup is set, the object returns to
    /// its pool when the script ends. A previous object is removed first.
    void SetGameObject(engine::Object& object, bool dontAutoCleanup, bool enableWeapons);
    /// Activates all guns whose IgnoresInitialActivation is false.
    void EnableWeapons();
    void DisableWeapons();
    void MakeInvincible(bool invincible);
    /// Removes the object from the fight; a ship fades out first. True when ObjectDestroyedExternally is
    /// raised once the object is gone, possibly within this call.
    bool KillGameObject();
    void CleanupObject();

    // The object's position and rotation, relative to the anchor; without one, in world coordinates.

    void SetTransform(engine::Object* anchor) { transform = anchor; }
    void ApplyPosition(const engine::vec3& position, const engine::quat& rotation);
    /// The same without a collision sweep: the object hits nothing on the way there.
    void TeleportTo(const engine::vec3& position, const engine::quat& rotation);
    engine::vec3 GetPosition() const;
    engine::quat GetRotation() const;

    // Bosses

    void SetBossGroup(bool isBoss, double dps, std::set<std::string> weapons);
    void SetEliteBoss(bool elite) { isEliteBoss = elite; }
    bool IsBossGroup() const { return isBossGroup; }
    bool IsEliteBoss() const { return isBossGroup && isEliteBoss; }
    /// This run's share of the boss's damage per second, for the guns named in BossWeapons.
    double BossDps() const { return bossDps; }
    const std::set<std::string>& BossWeapons() const { return bossWeapons; }

    // What commands store for later commands of the same run

    /// Replaces an object that was stored under the same key.
    void StoreInContext(const std::string& key, engine::Object& object) { contextData[key] = &object; }
    engine::Object* GetFromContext(const std::string& key) const;
    void StoreVariable(const std::string& name, double value) { contextVariables[name] = value; }
    std::optional<double> GetVariable(const std::string& name) const override;
    std::optional<double> HealthFraction() const override;

    // How commands control the run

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

/// The fight against an event's boss. src/level implements it.
class EventBossFight {
public:
    virtual ~EventBossFight() = default;
    /// Null outside such a fight.
    static inline engine::Ref<EventBossFight> Current;

    /// The sector whose boss has the same strength as the event's current boss.
    virtual int GetEventBossSector() const = 0;
};

/// The sector that sets the strength of bosses in the current fight.
int BossSector();

}  // namespace velmora::statemachine
