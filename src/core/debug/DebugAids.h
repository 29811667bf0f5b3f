#pragma once

// What developers put into scenes while they worked on them. Players never see any of it: whatever would show
// or do something leaves its scene by itself.

#include "core/assets/WeakReference.h"
#include "engine/Object.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"

namespace velmora::debug {

/// Marked where a program that played the game was about to tap. The marker goes as soon as the scene is
/// there.
class BotUI : public engine::Component {
public:
    /// None: no such program plays the game now.
    static BotUI* Instance() { return nullptr; }

    void Fields(engine::FieldList& f) { f("Marker", Marker); }
    void OnCreate() override;

private:
    engine::Ref<engine::Rectangle> Marker;
};

/// Told that program about a popup of the tutorial.
struct Bot_TutorialPopupEvent {
    WeakPrefetchableReference Popup;
    bool Wait = false;
};

/// Counts the frames of each second on the label beside it, until it starts.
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

/// Led to the next sector at a tap.
class SkipSectorButton : public engine::Component {
public:
    void OnCreate() override { Owner().Destroy(); }
};

/// Tapped anywhere at random. It doesn't any more.
class MonkeyTest : public engine::Component {};

}  // namespace velmora::debug

/// Marks an object, and does nothing else.
class ScreenPreviewProxy : public engine::Component {};
