#pragma once

#include "engine/World.h"

namespace velmora {

/// Whether the current level is the fight against an event's bosses, not one of the sectors.
inline bool IsEventLevel() { return engine::World::Current().SceneName() == "eventBosses"; }

}  // namespace velmora
