/*
 * Runs the life of objects, from the start hooks through updates and routines to their
 * destruction, and swaps scenes. Pass divides time into frames, and RunFrame carries out the steps
 * of each in a fixed order. Components that are switched on wait in newcomers until StartNewcomers
 * starts them and sorts them into updates, which Update and LateUpdate walk through. Destruction
 * and scene changes come at the end of a frame, after its hooks and routines have run.
 */
#include "engine/World.h"

#include <algorithm>
#include <tuple>

#include "engine/Log.h"
#include "engine/Template.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/contacts/Contacts.h"

namespace engine {

namespace {

World* currentWorld = nullptr;
constexpr double kLoadingBudget = 0.008;  // seconds a frame

}  // namespace

// Worlds nest: the new one becomes current, and the destructor puts the former one back. They must
// therefore be destroyed in the reverse order of their creation.
World::World()
    : contacts(std::make_unique<Contacts>()),
      playingClips(std::make_unique<PlayingClips>()),
      systems{playingClips.get()},
      before(std::exchange(currentWorld, this)) {
    top.world = this;
    top.active = true;
}

World::~World() {
    while (!top.children.empty()) DestroyTree(top.children.front()->TakeFromParent());
    currentWorld = before;
}

// A world must exist; Exists() tells.
World& World::Current() { return *currentWorld; }
bool World::Exists() { return currentWorld != nullptr; }

void World::Pass(float seconds) {
    constexpr float kLongestFrame = 0.1f;
    constexpr int kMostFrames = 20;  // after a longer halt, the frames are longer
    // 0.25 seconds become 3 frames of about 0.083 seconds. 5 seconds would need 51 frames, so they
    // become 20 of 0.25 seconds.
    const int frames = std::min(static_cast<int>(seconds / kLongestFrame) + 1, kMostFrames);
    const float frameSeconds = seconds / static_cast<float>(frames);
    for (int i = 0; i < frames; ++i) {
        frameDelay = static_cast<float>(i) * frameSeconds;
        RunFrame(frameSeconds, i + 1 == frames);
    }
    frameDelay = 0;
}

void World::RunFrame(float frameSeconds, bool isDrawn) {
    ++frame;
    frameTime = frameSeconds;

    for (FrameSystem* system : systems) system->Poll();
    Assets::Current().LoadRequested(kLoadingBudget);
    for (FrameSystem* system : systems) system->DispatchTouches();

    StartNewcomers();
    Update();

    contacts->FindContacts();
    for (FrameSystem* system : systems) system->Animate();
    // Comes after Animate and before Layout, so late updates can adjust what was animated and
    // still affect this frame's layout and picture.
    LateUpdate();
    for (FrameSystem* system : systems) system->Layout();
    if (isDrawn)
        for (FrameSystem* system : systems) system->Draw();

    // Routines run after drawing, so what they change is first seen in the next drawn frame.
    ContinueRoutines();
    DestroyDoomed();
    SwitchScene();
}

// ---- updates ----

void World::Arrive(Component& component) {
    // StartNewcomers raises the round. What arrives before it in a frame is updated in that same
    // frame; what arrives in a start hook or an update waits for the next one.
    component.firstRound = round + 1;
    if (component.arriving || (component.updating && component.started)) return;
    component.arriving = true;
    newcomers.push_back(&component);
}

void World::StartNewcomers() {
    ++round;
    const auto earlier = [](const Component* a, const Component* b) {
        return std::tie(a->info->phase, a->order) < std::tie(b->info->phase, b->order);
    };
    // The swap leaves newcomers empty to collect what the start hooks switch on, so the list being
    // walked doesn't change.
    std::swap(starting, newcomers);
    std::sort(starting.begin(), starting.end(), earlier);
    for (Component* component : starting) {
        // An earlier start hook may have switched this one off or doomed it. One that was started
        // before and only switched on again doesn't get OnStart a second time.
        if (!component->active || component->started || component->doomed) continue;
        component->started = true;
        component->OnStart();
    }
    // A second pass, since a later hook can switch a skipped component on again. Its arriving flag
    // was still set then, so Arrive didn't queue it, and that has to happen here.
    for (Component* component : starting) {
        component->arriving = !component->started && component->active;
        if (component->arriving)
            newcomers.push_back(component);  // was off when its turn came, and is on again
        else if (component->started && !std::exchange(component->updating, true))
            updates.insert(std::upper_bound(updates.begin(), updates.end(), component, earlier), component);
    }
    starting.clear();
}

void World::Update() {
    for (size_t i = 0; i < updates.size(); ++i) {
        Component& component = *updates[i];
        if (component.active && component.hasUpdate && !component.doomed && component.firstRound <= round)
            component.OnUpdate();
    }
}

void World::LateUpdate() {
    for (size_t i = 0; i < updates.size(); ++i) {
        Component& component = *updates[i];
        if (component.active && component.hasLateUpdate && !component.doomed && component.firstRound <= round)
            component.OnLateUpdate();
    }
    // Drops components that are off or have neither hook. Clearing the updating flag lets Arrive
    // queue them when they are switched on again.
    std::erase_if(updates, [](Component* component) {
        component->updating = component->active && (component->hasUpdate || component->hasLateUpdate);
        return !component->updating;
    });
}

// ---- routines ----

void World::ContinueRoutines() {
    // Those that start meanwhile come behind them, and continue in the next frame.
    for (size_t i = 0, count = routines.size(); i < count; ++i) {
        // The reference stays valid when a routine starts another: the vector may move its
        // pointers, but not the routines they point to.
        RunningRoutine& running = *routines[i];
        const Component* owner = running.owner.Get();
        if (!owner || owner->doomed) running.stopped = true;
        if (!running.stopped) running.Run();
    }
    // Removal waits until the loop is over, so indices stay right while routines stop themselves
    // or others.
    std::erase_if(routines, [](const auto& running) { return running->stopped; });
}

// Only marks the routines, so it can be called from within one. ContinueRoutines skips and removes
// them.
void World::StopRoutinesBelow(const Object& object) {
    for (const auto& running : routines)
        if (const Component* owner = running->owner.Get(); owner && owner->Owner().IsBelow(object))
            running->stopped = true;
}

// ---- the end of objects and scenes ----

void World::DestroyDoomed() {
    // Hooks may destroy more objects, which are deleted in the same frame.
    while (!doomedObjects.empty())
        for (const Ref<Object>& object : std::exchange(doomedObjects, {}))
            if (object && object->parent) DestroyTree(object->TakeFromParent());
}

// Expects an object already taken from its parent, and deletes it on return.
void World::DestroyTree(std::unique_ptr<Object> object) {
    object->activeSelf = false;
    std::vector<Component*> gone;
    do {  // hooks may move objects away, or add others, which are destroyed, too
        object->MarkDoomed();
        gone = object->GetAllInChildren<Component>();
        object->RefreshActive();
        // Clearing the created flag first makes sure that OnDestroy runs once, and only for
        // components that have it set.
        for (Component* component : gone)
            if (std::exchange(component->created, false)) component->OnDestroy();
        gone = object->GetAllInChildren<Component>();
    } while (std::ranges::any_of(gone, &Component::created));
    for (Component* component : gone) component->EndLife();
    const auto isDoomed = [](const Component* component) { return component->doomed; };
    // The lists hold plain pointers, so these must go before the tree is deleted at the end of
    // this method.
    std::erase_if(updates, isDoomed);
    std::erase_if(newcomers, isDoomed);
}

void World::LoadScene(const std::string& name) {
    sceneRequests.push_back({name, Assets::LoadLater<SceneFile>(name)});
}

void World::SwitchScene() {
    // Only the oldest request is looked at, so a scene that loads faster waits for those requested
    // before it. At most one switch happens per frame.
    if (sceneRequests.empty() || !sceneRequests.front().asset.IsDone()) return;
    const SceneRequest request = sceneRequests.front();
    sceneRequests.pop_front();
    const auto scene = request.asset.Get<SceneFile>();
    // The failed request is already off the queue, so the current scene stays and later requests
    // aren't held up.
    if (!scene) return LogError("The scene \"" + request.name + "\" can't be loaded.");

    // Objects that the old scene's OnDestroy hooks create are destroyed with it.
    const auto leaves = [](const auto& object) { return !object->keepAcrossScenes; };
    for (auto& all = top.children;;) {
        // Searches from the beginning each time, since the hooks run by DestroyTree can change the
        // list and invalidate iterators.
        const auto next = std::find_if(all.begin(), all.end(), leaves);
        if (next == all.end()) break;
        DestroyTree((*next)->TakeFromParent());
    }

    // Set after the old objects are gone, so their OnDestroy hooks still see the old name.
    sceneName = request.name;
    FieldCopier copier;
    const std::unique_ptr<Object> copy = scene->Root().Copy(copier);
    std::vector<Ref<Object>> arrived;
    // All objects enter the world before the first creation hook runs, so hooks can find objects
    // that come later in the file. Activation follows once all those hooks are done. The
    // references notice objects destroyed meanwhile.
    while (!copy->children.empty()) {
        Object& object = top.Insert(copy->children.front()->TakeFromParent());
        object.EnterWorld(*this);
        arrived.emplace_back(&object);
    }
    for (const Ref<Object>& object : arrived)
        if (object) object->RunCreationHooks();
    for (const Ref<Object>& object : arrived)
        if (object) object->RefreshActive();
}

Object* World::FindObject(std::string_view path) {
    const size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    const std::string_view rest =
        slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
    // The path's first name may be at any depth, and occur more than once.
    const auto search = [&](const auto& self, Object& object) -> Object* {
        // Goes depth first. For "Panel/Label", a Panel without a Label doesn't end the search,
        // which goes on below it and then among its siblings.
        for (const auto& child : object.children) {
            if (child->name == first)
                if (Object* found = child->Find(rest)) return found;
            if (Object* found = self(self, *child)) return found;
        }
        return nullptr;
    };
    return search(search, top);
}

}  // namespace engine
