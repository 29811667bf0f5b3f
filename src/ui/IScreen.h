#pragma once

// A screen, overlay or popup that a ScreenController shows. Who opens it hands in a config with the data and
// the callbacks of this opening. A screen never closes itself: it calls back, and its opener takes it away.
//
// A screen that another one covers is not kept. Its state goes into a record; later a fresh object gets the
// same config and that record:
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

    /// Called when the screen isn't shown because its like is open already, or when somebody else takes it
    /// away before it has answered. One without it waits until its like has closed.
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
    /// The first time it was opened; otherwise the screen that covered it is gone.
    virtual void Show(bool firstTime) = 0;
    /// The last time it was closed; otherwise it was covered. Not called when the whole layer is cleared.
    virtual void OnHide(bool lastTime) { (void)lastTime; }
    /// Both call back exactly once. The layer waits for it.
    virtual void FadeIn(engine::Callback<> callback) = 0;
    virtual void FadeOut(engine::Callback<> callback) = 0;
    virtual SerializableData Serialize() { return SerializableData(1); }
    virtual void Deserialize(SerializableData data) { (void)data; }

    /// The controller that shows it.
    velmora::ScreenController* ScreenController() const { return screenController.Get(); }
    void SetScreenController(velmora::ScreenController* controller);
    /// The id of its pool, which tells one class of screens from another; empty when it has none.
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

/// Marks the screens that are opened with that class of configs. Who opens one needn't know its own class,
/// which may lie in a room above.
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

/// Holds the place of a screen in templates.
class EmptyScreen : public PlainScreen {};

}  // namespace velmora
