/*
 * Passes a script's wish to the HUD's icons and finishes in the same call. Without a HUD the icons
 * are skipped, yet the script still moves on.
 */
#include "level/commands/NotificationCmd.h"

#include "level/LevelHud.h"

namespace velmora::statemachine {

REGISTER_COMMAND(NotificationCmd);

void NotificationCmd::OnEnter() {
    if (const auto& icons = NotificationIcons::Current) {
        if (Action == NotificationCmdAction::Show) icons->AddNotification(Notification, true);
        if (Action == NotificationCmdAction::Hide) icons->RemoveNotification(Notification);
    }
    Finished();
}

}  // namespace velmora::statemachine
