/*
 * Binds one object at a time to a script run, tells the run when that object is lost, and converts
 * between anchor-relative and world coordinates. SetGameObject subscribes to the object's ending
 * events, and Unbind removes the subscriptions and clears the reference. KillGameObject and
 * OnObjectEnded raise ObjectDestroyedExternally after the object is let go; CleanupObject lets go
 * of it silently.
 */
#include "script/StateMachineContext.h"

#include "core/pools/PooledObjectManager.h"
#include "engine/Log.h"
#include "rules/GameProgressManager.h"
#include "script/ScriptedObject.h"

namespace velmora::statemachine {

using engine::Callback;
using engine::Object;
using engine::quat;
using engine::vec3;

// The event's sector takes precedence over the player's current one while an event boss fight is
// set.
int BossSector() {
    return EventBossFight::Current ? EventBossFight::Current->GetEventBossSector()
                                   : GameProgressManager::Instance().CurrentSector();
}

// ---- the object ----

void StateMachineContext::SetGameObject(Object& object, bool keep, bool enableWeapons) {
    // This has to run before dontAutoCleanup changes, since CleanupObject needs the old object's
    // setting. The same object passed again isn't released, and Unbind drops its subscriptions so
    // that they aren't added twice.
    if (ContextGameObject() != &object) CleanupObject();
    Unbind();
    dontAutoCleanup = keep;
    gameObject = &object;
    if (auto* fighter = object.Get<IScriptedFighter>()) {
        if (isBossGroup) engine::LogInfo(std::string("Set Boss object: ") + (isEliteBoss ? "True" : "False"));
        fighter->JoinFight(*this);
    }
    for (const auto& component : object.Components())
        if (auto* ending = dynamic_cast<IScriptEnding*>(component.get()))
            ending->EndedByItself.Add<&StateMachineContext::OnObjectEnded>(this);
    if (enableWeapons) EnableWeapons();
}

void StateMachineContext::Unbind() {
    if (const Object* object = ContextGameObject())
        for (const auto& component : object->Components())
            if (auto* ending = dynamic_cast<IScriptEnding*>(component.get()))
                ending->EndedByItself.Remove<&StateMachineContext::OnObjectEnded>(this);
    gameObject = nullptr;
}

void StateMachineContext::EnableWeapons() {
    if (const Object* object = ContextGameObject())
        object->ForEachInChildren<IScriptedWeapon>(
            [](IScriptedWeapon& weapon) {
                if (!weapon.IgnoresInitialActivation()) weapon.ActivateWeapon();
            },
            false);
}

void StateMachineContext::DisableWeapons() {
    if (const Object* object = ContextGameObject())
        object->ForEachInChildren<IScriptedWeapon>([](IScriptedWeapon& weapon) { weapon.DeactivateWeapon(); },
                                                   false);
}

void StateMachineContext::MakeInvincible(bool invincible) {
    if (auto* body = Get<IScriptedBody>()) body->SetInvincible(invincible);
}

// A ship goes asynchronously, through FadeOut and OnFadedOut; another pooled object is released
// within this call, even with dontAutoCleanup. False means that nothing was removed and no event
// will follow.
bool StateMachineContext::KillGameObject() {
    Object* object = ContextGameObject();
    if (!object) return false;
    if (auto* fighter = object->Get<IScriptedFighter>()) {
        // The object stays bound during the fade, so an ending in that time still reaches
        // OnObjectEnded. OnFadedOut then finds no object and doesn't raise the event again.
        fighter->FadeOut(Callback<>::Of<&StateMachineContext::OnFadedOut>(this));
        return true;
    }
    if (!object->Get<Prefetchable>()) return false;
    // Unbinding first keeps an ending event raised during the release from notifying the run a
    // second time.
    Unbind();
    PooledObjectManager::Instance().ReleaseObject(*object);
    ObjectDestroyedExternally();
    return true;
}

void StateMachineContext::OnObjectEnded() {
    // The object returns to its pool and may be reused, so this run must not keep it.
    Unbind();
    ObjectDestroyedExternally();
}

void StateMachineContext::OnFadedOut() {
    if (gameObject) OnObjectEnded();  // null if it was shot during the fade
}

void StateMachineContext::CleanupObject() {
    Object* object = ContextGameObject();
    if (!object) return;
    Unbind();
    // With dontAutoCleanup the object is only unbound and stays where it is.
    if (!dontAutoCleanup) PooledObjectManager::Instance().ReleaseObject(*object);
}

// ---- position and rotation ----

vec3 StateMachineContext::ToWorld(const vec3& position) const {
    // Rotates before it adds the anchor's position: with an anchor at (10, 0, 0) turned 180
    // degrees about y, (0, 0, 5) becomes (0, 0, -5) and then (10, 0, -5).
    return transform ? transform->Rotation() * position + transform->Position() : position;
}

quat StateMachineContext::ToWorld(const quat& rotation) const {
    return transform ? transform->Rotation() * rotation : rotation;
}

void StateMachineContext::ApplyPosition(const vec3& position, const quat& rotation) {
    Object* object = ContextGameObject();
    if (!object) return;
    object->SetRotation(ToWorld(rotation));
    object->SetPosition(ToWorld(position));
}

void StateMachineContext::TeleportTo(const vec3& position, const quat& rotation) {
    Object* object = ContextGameObject();
    if (!object) return;
    object->SetRotation(ToWorld(rotation));
    object->Teleport(ToWorld(position));
}

vec3 StateMachineContext::GetPosition() const {
    const Object* object = ContextGameObject();
    if (!object) return vec3(0);
    if (!transform) return object->Position();
    // The inverse of ToWorld, so the steps are reversed: (10, 0, -5) minus the anchor's (10, 0, 0)
    // is (0, 0, -5), turned back to (0, 0, 5).
    return glm::inverse(transform->Rotation()) * (object->Position() - transform->Position());
}

quat StateMachineContext::GetRotation() const {
    const Object* object = ContextGameObject();
    // The identity rotation, w first.
    if (!object) return {1, 0, 0, 0};
    return transform ? glm::inverse(transform->Rotation()) * object->Rotation() : object->Rotation();
}

// ---- boss values and variables ----

void StateMachineContext::SetBossGroup(bool isBoss, double dps, std::set<std::string> weapons) {
    isBossGroup = isBoss;
    bossDps = dps;
    bossWeapons = std::move(weapons);
}

Object* StateMachineContext::GetFromContext(const std::string& key) const {
    const auto found = contextData.find(key);
    return found == contextData.end() ? nullptr : found->second.Get();
}

std::optional<double> StateMachineContext::GetVariable(const std::string& name) const {
    const auto found = contextVariables.find(name);
    // An unknown name gives nullopt rather than 0, so callers can tell it from a stored 0.
    if (found == contextVariables.end()) return std::nullopt;
    return found->second;
}

std::optional<double> StateMachineContext::HealthFraction() const {
    const auto* body = Get<IScriptedBody>();
    if (!body) return std::nullopt;
    return body->HealthPercentage();
}

}  // namespace velmora::statemachine
