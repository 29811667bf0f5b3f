/*
 * Registers the margins record and compares its specifier with the platform the game runs on.
 */
#include "core/config/device/DeviceSpecificConfig.h"

#include "engine/Platform.h"

namespace velmora {

REGISTER_RECORD(DeviceSpecificConfig);

bool DeviceSpecifier::Matches() const {
    const engine::Platform& device = engine::Platform::Current();
    // Any value but Android is compared as iOS, and the model must match exactly.
    return device.name == (Platform == Palftform::Android ? "Android" : "iOS") && device.deviceModel == Model;
}

}  // namespace velmora
