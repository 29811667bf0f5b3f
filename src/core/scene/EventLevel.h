#pragma once

#include "engine/World.h"

namespace velmora {

/// The fight is one for an event's bosses, not one through the sectors.
inline bool IsEventLevel() { return engine::World::Current().SceneName() == "eventBosses"; }

}  // namespace velmora
