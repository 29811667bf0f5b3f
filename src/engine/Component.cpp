#include "engine/Component.h"

#include "engine/World.h"

namespace engine {

Component::~Component() = default;

void Component::SetEnabled(bool on) {
    enabled = on;
    RefreshActive();
}

void Component::RefreshActive() {
    const bool now = enabled && owner->active && !doomed && created;
    if (now == active) return;
    active = now;
    if (now) {
        owner->world->Arrive(*this);
        OnActivate();
    } else {
        OnDeactivate();
        wakefulness.BeginNewLife();
    }
}

void Component::StartRoutine(Routine routine) {
    auto& routines = owner->world->routines;
    routines.emplace_back(new World::RunningRoutine{this, std::move(routine)});
    routines.back()->Run();
}

void Component::StopRoutines() {
    for (const auto& running : owner->world->routines)
        if (running->owner == this) running->stopped = true;
}

}  // namespace engine
