#pragma once

// Shows or closes a message of the tutorial's robot, on top of everything else. With Wait, the script goes on
// when the player taps the message, which also closes it.
//
//     { "TutorialPopup": { "PopupReference": "tutorials/messages/Welcome", "Wait": true } }

#include <memory>

#include "core/assets/WeakReference.h"
#include "script/StateCmd.h"
#include "ui/IScreen.h"

namespace velmora::statemachine {

class TutorialPopupCmd : public StateCmd<TutorialPopupCmd, StateCmdType::TutorialPopup, 3>,
                         public IHasWeakReference {
public:
    enum class TutorialPopupActionType : int32_t { Push, Pop };

    void Fields(auto& f) {
        if (f.Version() >= 2) f(FIELDS(PopupReference));
        f(FIELDS(Wait, ActionType));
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

    std::shared_ptr<ScreenConfig> awaited;  // the message that waits for the player's tap
};

}  // namespace velmora::statemachine
