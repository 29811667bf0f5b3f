#pragma once

// The order in which the game's components update within a frame. A component that reads another one's
// results needs a later phase; within a phase, components update in the order in which they were created.

namespace velmora::Phase {

enum : int {
    Time = 10,       // sets this frame's time, which all others read
    Tasks = 20,      // timers and queues
    Lifecycle = 30,  // pause, back key, changes of scene
    Level = 40,      // scripts, waves and bosses
    Ships = 50,      // ships and their guns
    Projectiles = 60,
    Interface = 110,  // after components without a phase of their own
};

}  // namespace velmora::Phase
