/*
 * Loads the device records asynchronously and keeps the first one that matches this device.
 */
#include "core/config/device/DeviceSpecificConfigManager.h"

#include "core/config/AsyncConfigLoader.h"

namespace velmora {

engine::Routine DeviceSpecificConfigManager::InitCo() {
    AsyncConfigLoader<DeviceSpecificConfig> loader;
    co_await loader.LoadCo();
    // Cleared only after loading, so a repeated run keeps its old result until then.
    currentConfig = nullptr;
    for (const auto& config : loader.Found())
        if (!currentConfig && config->Device.Matches()) currentConfig = config;
}

}  // namespace velmora
