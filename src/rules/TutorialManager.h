#pragma once

// The tutorial steers the player through the interface: its scripts highlight and reveal controls, block all
// buttons but a few, and wait until one is tapped. This manager knows the controls by their tutorial ids,
// starts one script after the other, and keeps what the player has seen or done as tutorial keys.
//
// Controls and scripts belong to higher layers of the code, which implement ITutorialControl and
// ITutorialGroups.

#include <set>
#include <string>
#include <vector>

#include "core/OrderedMap.h"
#include "engine/Callback.h"
#include "gamedb/model/TutorialData.h"
#include "rules/ITutorialControl.h"
#include "rules/Manager.h"

namespace engine {
class Object;
}

namespace velmora {

/// The tutorial's scripts.
class ITutorialGroups {
public:
    virtual ~ITutorialGroups() = default;
    static inline engine::Ref<ITutorialGroups> Current;

    /// Creates an object for the first script whose conditions hold; null when there is none.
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

    // Controls. Those without an id are ignored.

    void RegisterUI(ITutorialControl& control);
    void UnregisteUI(ITutorialControl& control);
    /// Controls that appear later are highlighted, too.
    void HighlightTutorialUI(const std::string& id, bool on, bool disableOnClick);
    void ActivateUI(const std::string& id);
    /// None when no such control is there.
    engine::Ref<engine::Rectangle> GetUIPosition(const std::string& id) const;

    // Buttons. When tapped, each calls IsButtonAllowed; if the tap is allowed, it calls SimulateButtonClick
    // first and then its other listeners.

    /// Blocks all of them, also those that were allowed before.
    void BlockButtons();
    void AllowBlockedButton(const std::string& buttonId) { allowedButtons.insert(buttonId); }
    void UnblockButtons() { blockButtons = false; }
    bool IsButtonAllowed(const std::string& buttonId) const;
    void SimulateButtonClick(const std::string& buttonId);
    /// Calls back once, at the next tap.
    void WaitForTutorialButton(const std::string& buttonId, engine::Callback<> callback);
    void RemoveWaiTForButonCallback(const std::string& buttonId, const engine::Callback<>& callback);

    // Signals, by which one script can wait for another

    void SetSignal(const std::string& name) { signals.insert(name); }
    void ClearSignal(const std::string& name) { signals.erase(name); }
    bool CheckSignal(const std::string& name) const { return signals.contains(name); }

    // Scripts

    /// From now on, earned credits and new sectors can start a script. Each level calls this.
    void RegisterToGameEvents();
    /// Starts the next script, unless one is running.
    void TriggerTutorial();
    bool TutorialActive() const { return static_cast<bool>(activeGroup); }
    /// For the start of a level: ends the running script, highlights and button blocks. Signals stay.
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
