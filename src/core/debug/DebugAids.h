#pragma once

// Debugging aids that the scene files still contain. The player never sees any of them: those that would show
// or do something destroy themselves.

#include "core/assets/WeakReference.h"
#include "engine/Object.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"

namespace velmora::debug {

/// Marked where a test program that played the game was about to tap. The marker is destroyed when the scene
/// is created.
class BotUI : public engine::Component {
public:
    /// Always null, since there is no such program any more.
    static BotUI* Instance() { return nullptr; }

    void Fields(engine::FieldList& f) { f("Marker", Marker); }
    void OnCreate() override;

private:
    engine::Ref<engine::Rectangle> Marker;
};

/// Told the test program about a popup of the tutorial.
struct Bot_TutorialPopupEvent {
    WeakPrefetchableReference Popup;
    bool Wait = false;
};

/// Shows the frames per second on the label of its object, but destroys that object in OnStart.
class FpsDisplay : public engine::Component {
public:
    void OnCreate() override { label = Get<engine::Text>(); }
    void OnStart() override { Owner().Destroy(); }
    void OnUpdate() override;

private:
    engine::Ref<engine::Text> label;
    int32_t frameCount = 0;
    float elapsedTime = 0;
};

/// Skipped to the next sector when it was tapped. Now it destroys its object.
class SkipSectorButton : public engine::Component {
public:
    void OnCreate() override { Owner().Destroy(); }
};

/// Tapped at random places. Now it does nothing.
class MonkeyTest : public engine::Component {};

}  // namespace velmora::debug

/// Marks an object, and does nothing else.
class ScreenPreviewProxy : public engine::Component {};
