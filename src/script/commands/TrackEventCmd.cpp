/*
 * Raises the static TutorialEvent with EventData for its listeners, then ends.
 */
#include "script/commands/TrackEventCmd.h"

namespace velmora::statemachine {

REGISTER_COMMAND(TrackEventCmd);

void TrackEventCmd::OnEnter() {
    if (EventType == TrackEventType::Tutorial) TutorialEvent(EventData);
    Finished();
}

}  // namespace velmora::statemachine
