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
    World& world = *owner->world;
    auto running = std::make_shared<World::RunningRoutine>();
    running->owner = this;
    running->routine = std::move(routine);
    world.routines.push_back(running);
    world.RunRoutine(running);
}

void Component::StopRoutines() {
    for (const auto& running : owner->world->routines)
        if (running->owner == this) running->stopped = true;
}

}  // namespace engine
