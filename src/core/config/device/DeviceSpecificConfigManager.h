#pragma once

// Finds the configuration that was made for this very device, if there is one.

#include <memory>

#include "core/config/device/DeviceSpecificConfig.h"
#include "engine/Routine.h"

namespace velmora {

class DeviceSpecificConfigManager {
public:
    static DeviceSpecificConfigManager& Instance() {
        static DeviceSpecificConfigManager manager;
        return manager;
    }

    engine::Routine InitCo();
    /// None for most devices.
    const DeviceSpecificConfig* CurrentConfig() const { return currentConfig.get(); }

private:
    std::shared_ptr<const DeviceSpecificConfig> currentConfig;
};

}  // namespace velmora
