#pragma once

// The tutorial steers the player through the interface: its scripts highlight and reveal controls, block all
// buttons but a few, and wait until one is tapped. This manager knows the controls by their tutorial ids,
// starts one script after the other, and keeps what the player has seen or done as tutorial keys.
//
// Controls and scripts belong to rooms above this one, which implement the two interfaces below.

#include <set>
#include <string>
#include <vector>

#include "core/OrderedMap.h"
#include "engine/Callback.h"
#include "gamedb/model/TutorialData.h"
#include "rules/Manager.h"

namespace engine {
class Object;
class Rectangle;
}  // namespace engine

namespace velmora {

/// An element of the interface that the tutorial can point at.
class ITutorialControl {
public:
    virtual ~ITutorialControl() = default;

    virtual const std::string& TutorialId() const = 0;  // empty: it has none
    /// The highlight can go by itself at the next tap.
    virtual void SetHighlight(bool on, bool disableOnClick) = 0;
    /// Shows what is hidden until the tutorial comes to it.
    virtual void ActivateUI() = 0;
    virtual engine::Ref<engine::Rectangle> Place() const = 0;
};

/// The tutorial's scripts.
class ITutorialGroups {
public:
    virtual ~ITutorialGroups() = default;
    static inline engine::Ref<ITutorialGroups> Current;

    /// Makes an object of the first script whose conditions hold; none when there is none.
    virtual engine::Ref<engine::Object> CreateNext() = 0;
    virtual void Activate(engine::Object& group, engine::Callback<> completed) = 0;
};

class TutorialManager : public Manager<TutorialManager> {
public:
    // Tutorial keys

    bool ExistsTutorialKey(const std::string& key) const { return Keys().ExistsTutorialKey(key); }
    /// The key exists, and its value has that type.
    template <class T>
    bool ExistsTutorialKey(const std::string& key) const {
        return Keys().ExistsTutorialKey<T>(key);
    }
    template <class T>
    T GetTutorialKey(const std::string& key, T defaultValue) const {
        return Keys().GetTutorialKey<T>(key, std::move(defaultValue));
    }
    void SetTutorialKey(const std::string& key, GenericValue value);

    // Controls. Those without an id are none of the tutorial's business.

    void RegisterUI(ITutorialControl& control);
    void UnregisteUI(ITutorialControl& control);
    /// Controls that appear later are highlighted, too.
    void HighlightTutorialUI(const std::string& id, bool on, bool disableOnClick);
    void ActivateUI(const std::string& id);
    /// None when no such control is there.
    engine::Ref<engine::Rectangle> GetUIPosition(const std::string& id) const;

    // Buttons. Each asks whether its tap is allowed, and if so tells the tutorial first, then everybody else.

    /// Blocks all of them, also those that were allowed before.
    void BlockButtons();
    void AllowBlockedButton(const std::string& buttonId) { allowedButtons.insert(buttonId); }
    void UnblockButtons() { blockButtons = false; }
    bool IsButtonAllowed(const std::string& buttonId) const;
    void SimulateButtonClick(const std::string& buttonId);
    /// Calls back once, at the next tap.
    void WaitForTutorialButton(const std::string& buttonId, engine::Callback<> callback);
    void RemoveWaiTForButonCallback(const std::string& buttonId, const engine::Callback<>& callback);

    // Signals, with which two scripts wait for each other

    void SetSignal(const std::string& name) { signals.insert(name); }
    void ClearSignal(const std::string& name) { signals.erase(name); }
    bool CheckSignal(const std::string& name) const { return signals.contains(name); }

    // Scripts

    /// From now on credits and new sectors can start one. Each level calls this.
    void RegisterToGameEvents();
    /// Starts the next one, unless one runs.
    void TriggerTutorial();
    bool TutorialActive() const { return static_cast<bool>(activeGroup); }
    /// At the start of a level: ends the running script and all it did to the controls. Signals stay.
    void Reset();

private:
    using Controls = std::vector<engine::Ref<ITutorialControl>>;
    using Callbacks = std::vector<engine::Callback<>>;

    static const transaction::db::TutorialData& Keys();
    Controls ControlsOf(const std::string& id) const { return uiObjects.Get(id); }
    void OnCreditsIncreased() { TriggerTutorial(); }
    void OnTutorialGroupCompleted();

    OrderedMap<std::string, Controls> uiObjects;
    std::set<std::string> activeUIHighlights;
    OrderedMap<std::string, Callbacks> buttonCallbacks;
    std::set<std::string> allowedButtons;
    bool blockButtons = false;
    std::set<std::string> signals;
    engine::Ref<engine::Object> activeGroup;
    bool startingGroups = false;
};

}  // namespace velmora
