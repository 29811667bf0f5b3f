#pragma once

// The order in which the game's components update within a frame. Whoever reads another's results stands
// behind it; components of one phase keep the order in which they were created.

namespace velmora::Phase {

enum : int {
    Time = 10,       // everybody reads this frame's time
    Tasks = 20,      // timers and queues
    Lifecycle = 30,  // pause, back key, changes of scene
    Level = 40,      // scripts, waves and bosses
    Ships = 50,      // ships and their guns
    Projectiles = 60,
    Interface = 110,  // behind components without a phase of their own
};

}  // namespace velmora::Phase
