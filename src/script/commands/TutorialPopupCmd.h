#pragma once

// The robot says something: a message above everything else, or the end of it. Where the script waits, the
// message is read first, and goes with the player's tap.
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

    std::shared_ptr<ScreenConfig> awaited;  // the message that waits for the player's tap
};

}  // namespace velmora::statemachine
