#pragma once

// A screen, overlay or popup that a ScreenController shows. The code that opens it passes a config with the
// data and the callbacks of this opening. A screen never closes itself: it calls back, and its opener closes
// it.
//
// The object of a covered screen is released. Its state is serialized; later another object gets the same
// config and that state:
//
//     Reset, Init, Show(true), FadeIn ... FadeOut, Serialize, OnHide(false), onObjectReleased
//     Reset, Init, Deserialize, Show(false), FadeIn ... FadeOut, OnHide(true), onObjectReleased

#include <memory>
#include <string>

#include "core/SerializableData.h"
#include "engine/Callback.h"
#include "engine/Component.h"
#include "engine/Log.h"

namespace velmora {

class ScreenController;

/// What a screen is opened with. Each class of screens has its own, usually named Config.
class ScreenConfig {
public:
    virtual ~ScreenConfig() = default;

    /// Called when the screen isn't shown because the current one has the same id, or when other code closes
    /// it before it has answered. Without this callback, the screen waits until none with its id is open.
    engine::Callback<> Dismissed;
};
using ScreenConfigPtr = std::shared_ptr<ScreenConfig>;

/// For screens that need nothing else.
class SimpleScreenConfig : public ScreenConfig {
public:
    engine::Callback<> ClosedCallback;
};

class IScreen : public engine::Component {
public:
    /// See ScreenOf.
    virtual void Init(const ScreenConfigPtr& config) = 0;
    /// `firstTime`: the screen was opened. Otherwise it comes back, since the screen that covered it has
    /// closed.
    virtual void Show(bool firstTime) = 0;
    /// `lastTime`: the screen was closed. Otherwise another one covers it. Not called when the whole layer is
    /// cleared.
    virtual void OnHide(bool lastTime) { (void)lastTime; }
    /// Both must call back exactly once, since the layer waits for it.
    virtual void FadeIn(engine::Callback<> callback) = 0;
    virtual void FadeOut(engine::Callback<> callback) = 0;
    virtual SerializableData Serialize() { return SerializableData(1); }
    virtual void Deserialize(SerializableData data) { (void)data; }

    /// The controller that shows it.
    velmora::ScreenController* ScreenController() const { return screenController.Get(); }
    void SetScreenController(velmora::ScreenController* controller);
    /// The id of its pool, which identifies the kind of screen; empty when it has no pool.
    std::string GetScreenId() const;

private:
    engine::Ref<velmora::ScreenController> screenController;
};

/// Appears and goes without a fade, and has no state worth keeping.
class PlainScreen : public IScreen {
public:
    void Init(const ScreenConfigPtr&) override {}
    void Show(bool) override {}
    void FadeIn(engine::Callback<> callback) override { callback(); }
    void FadeOut(engine::Callback<> callback) override { callback(); }
};

/// Marks the screens that are opened with that class of configs. So the code that opens a screen needn't
/// include the screen's own header.
template <class ConfigClass>
class IScreenFor {
public:
    virtual ~IScreenFor() = default;
};

/// A screen that knows the class of its config. OpenScreen opens it with no other:
///
///     class SelectSlotScreen : public ScreenOf<SelectSlotConfig, Dialog> { ... config->EndedCalback ... };
template <class ConfigClass, class Base = PlainScreen>
class ScreenOf : public Base, public IScreenFor<ConfigClass> {
public:
    using Config = ConfigClass;

    /// Opened without a config, the screen gets an empty one.
    void Init(const ScreenConfigPtr& given) override {
        config = std::dynamic_pointer_cast<Config>(given);
        if (given && !config)
            engine::LogError("This screen was opened with the config of another", this->Owner().Name());
        if (!config) config = std::make_shared<Config>();
    }

protected:
    std::shared_ptr<Config> config = std::make_shared<Config>();
};

/// A placeholder for a screen in templates.
class EmptyScreen : public PlainScreen {};

}  // namespace velmora
