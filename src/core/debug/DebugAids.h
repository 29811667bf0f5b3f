#pragma once

// Debugging aids for developers. All are switched off: they destroy themselves or do nothing, so the player
// never sees them. No scene or template contains one at present.

#include "core/assets/WeakReference.h"
#include "engine/Object.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"

namespace velmora::debug {

/// Marks where a program that taps at random would tap next. The game has none, so the marker is destroyed at
/// once. Scripts that play the game (app/ScriptPlayer.h) don't need it.
class BotUI : public engine::Component {
public:
    static BotUI* Instance() { return nullptr; }

    void Fields(engine::FieldList& f) { f(FIELDS(Marker)); }
    void OnCreate() override;

private:
    engine::Ref<engine::Rectangle> Marker;
};

/// Tells the test program about a popup of the tutorial. Never sent.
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

/// Skips to the next sector when it is tapped. Switched off: it destroys its object.
class SkipSectorButton : public engine::Component {
public:
    void OnCreate() override { Owner().Destroy(); }
};

/// Taps at random places. Switched off: it does nothing.
class MonkeyTest : public engine::Component {};

}  // namespace velmora::debug

/// Marks an object, and does nothing else.
class ScreenPreviewProxy : public engine::Component {};
