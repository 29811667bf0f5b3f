#pragma once

// The world holds all living objects and moves them on, one frame at a time. RunFrame() is the whole order of
// a frame.

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/Callback.h"
#include "engine/Object.h"

namespace engine {

class Contacts;
class PlayingClips;

/// A part of the engine that has its own steps in each frame: animation, the interface, drawing.
class FrameSystem {
public:
    virtual ~FrameSystem() = default;
    virtual void Poll() {}             // device events, web responses
    virtual void DispatchTouches() {}  // before any update sees them
    virtual void Animate() {}
    virtual void Layout() {}
    virtual void Draw() {}
};

class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;
    /// The program has one; a test makes its own.
    static World& Current();
    static bool Exists();

    /// Systems take their steps in the order they were added. They must outlive the world.
    void Add(FrameSystem& system) { systems.push_back(&system); }

    /// Lets that much time pass. A long time passes in several short frames, of which only the last is drawn:
    /// a desktop may show a covered window only once a second, but the fight goes on behind it.
    void Pass(float seconds);
    void RunFrame(float frameSeconds, bool isDrawn = true);
    /// The length of this frame in seconds of the game's clock: never clamped, never slowed down, and without
    /// time spent paused.
    float FrameTime() const { return frameTime; }
    /// Pass runs several frames at one moment. What this one plays should be heard that many seconds later.
    float FrameDelay() const { return frameDelay; }
    uint64_t FrameNumber() const { return frame; }

    /// Loads scenes/NAME in one of the next frames. It replaces the current scene at the end of that frame,
    /// after all scenes requested before it.
    void LoadScene(const std::string& name);
    const std::string& SceneName() const { return sceneName; }

    /// The objects at the top, those that live across scenes included.
    const std::vector<std::unique_ptr<Object>>& Roots() const { return top.Children(); }
    /// The first component of that class or interface; by default only in active objects.
    template <class T>
    T* Find(bool inactiveToo = false) const {
        return top.GetInChildren<T>(inactiveToo);
    }
    Object* FindObject(std::string_view pathOrName);

private:
    friend class Component;
    friend class Contacts;
    friend class Object;
    friend class PlayingClips;

    struct RunningRoutine {
        Ref<Component> owner;
        Routine routine;
        bool stopped = false;
        void Run() { stopped |= !routine.Run(); }
    };

    struct SceneRequest {
        std::string name;
        AssetRequest asset;
    };

    void Arrive(Component& component);
    void StartNewcomers();
    void Update();
    void LateUpdate();
    void ContinueRoutines();
    void StopRoutinesBelow(const Object& object);
    void DestroyDoomed();
    void DestroyTree(std::unique_ptr<Object> object);
    void SwitchScene();

    Object top;  // the root of the tree: the parent of all Roots()
    std::unique_ptr<Contacts> contacts;
    std::unique_ptr<PlayingClips> playingClips;
    std::vector<FrameSystem*> systems;
    std::vector<Component*> updates;    // by phase, then by creation
    std::vector<Component*> newcomers;  // switched on since the last round
    std::vector<Component*> starting;
    std::vector<std::unique_ptr<RunningRoutine>> routines;
    std::vector<Ref<Object>> doomedObjects;
    std::deque<SceneRequest> sceneRequests;
    std::string sceneName;
    uint64_t frame = 0;
    uint64_t round = 0;  // of start hooks and updates
    uint64_t lastOrder = 0;
    float frameTime = 0;
    float frameDelay = 0;
    World* before;
};

}  // namespace engine
