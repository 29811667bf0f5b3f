/*
 * Finds an enemy or a chest by name and hangs a marker on it. The ring is kept in the script's
 * context under kMarkerKey, where RemoveMarker finds it even if another command put it there.
 */
#include "combat/commands/HighlightObjectCmd.h"

#include "combat/FightHud.h"
#include "combat/enemies/Chest.h"
#include "combat/enemies/EnemyManager.h"
#include "script/StateMachineContext.h"
#include "ui/TutorialTargetMarker.h"

namespace velmora::statemachine {

REGISTER_COMMAND(HighlightObjectCmd);

namespace {

constexpr const char* kMarkerKey = "OBJECT_HIGHLIGHT";

// Enemies are searched first, so an enemy takes precedence over a chest of the same name.
engine::Object* FindTarget(const std::string& name) {
    if (const Enemy* enemy = EnemyManager::Instance().GetByName(name)) return &enemy->Owner();
    const Chest* chest = FlyingChests::Current ? FlyingChests::Current->GetByName(name) : nullptr;
    return chest ? &chest->Owner() : nullptr;
}

}  // namespace

void HighlightObjectCmd::Apply() {
    if (!Highlight) return RemoveMarker();
    engine::Object* target = FindTarget(TargetName);
    // Checked before the old ring is removed, so a name that isn't found leaves the present ring
    // alone.
    if (!target || !Marker || !Marker->Get<TutorialTargetMarker>() || !FightHud::Current) return;
    RemoveMarker();
    engine::Object& ring = Marker->Instantiate();
    FightHud::Current->AddTargetMarker(ring);
    ring.Get<TutorialTargetMarker>()->SetTarget(target);
    context->StoreInContext(kMarkerKey, ring);
}

void HighlightObjectCmd::RemoveMarker() {
    const engine::Object* ring = context->GetFromContext(kMarkerKey);
    if (!ring) return;
    if (auto* marker = ring->Get<TutorialTargetMarker>())
        marker->FadeOut(engine::Callback<>::Do([ring = engine::Ref(&marker->Owner())] {
            if (ring) ring->Destroy();
        }));
}

}  // namespace velmora::statemachine
