#pragma once

// The robot says something: a message above everything else, or the end of it. Where the script waits, the
// message is read first, and goes with the player's tap.
//
//     { "TutorialPopup": { "PopupReference": "tutorials/messages/Welcome", "Wait": true } }

#include "core/assets/WeakReference.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class TutorialPopupCmd : public StateCmd<TutorialPopupCmd, StateCmdType::TutorialPopup, 3>,
                         public IHasWeakReference {
public:
    enum class TutorialPopupActionType : int32_t { Push, Pop };

    void Fields(auto& f) {
        if (f.Version() >= 2) f("PopupReference", PopupReference);
        f("Wait", Wait), f("ActionType", ActionType);
    }
    void OnEnter() override;
    void OnKill() override { CloseOwn(); }
    std::vector<AnyWeakReference> GetWeakReferences() const override { return {PopupReference}; }

    WeakPrefetchableReference PopupReference;
    bool Wait = false;
    TutorialPopupActionType ActionType{};

private:
    void Push();
    void OnTapped();
    void CloseOwn();

    bool popupVisible = false;  // the message that this command waits for
};

}  // namespace velmora::statemachine
