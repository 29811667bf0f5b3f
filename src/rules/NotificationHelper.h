#pragma once

// Reminds the player of the game when they have left it: energy is full, research is done, a boss stops the
// ship, an event begins. The plan is made anew each time the application is paused, and cancelled when the
// player comes back.

namespace velmora::NotificationHelper {

void ScheduleLocalNotifications();

}  // namespace velmora::NotificationHelper
