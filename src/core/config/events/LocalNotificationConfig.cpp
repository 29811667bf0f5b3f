#include "core/config/events/LocalNotificationConfig.h"

namespace velmora {

REGISTER_RECORD(LocalNotificationConfig);
REGISTER_RECORD(NotificationStyle);

}  // namespace velmora
