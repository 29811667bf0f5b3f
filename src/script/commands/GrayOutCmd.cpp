/*
 * Passes one action to the shared TutorialGrayOut and ends at once, even if there is none.
 */
#include "script/commands/GrayOutCmd.h"

#include "ui/TutorialGrayOut.h"

namespace velmora::statemachine {

REGISTER_COMMAND(GrayOutCmd);

void GrayOutCmd::OnEnter() {
    if (TutorialGrayOut* darkness = TutorialGrayOut::Instance()) {
        if (Action == GrayOutCmdType::FadeIn) darkness->FadeIn();
        if (Action == GrayOutCmdType::FadeOut) darkness->FadeOut();
        if (Action == GrayOutCmdType::Set) darkness->SetObjectId(ObjectId, top, left, right, bottom);
    }
    Finished();
}

void GrayOutCmd::OnKill() {
    TutorialGrayOut* darkness = TutorialGrayOut::Instance();
    // Only a FadeOut command acts on a kill; FadeIn and Set leave the darkness as it is.
    if (darkness && Action == GrayOutCmdType::FadeOut) darkness->FadeOut();
}

}  // namespace velmora::statemachine
