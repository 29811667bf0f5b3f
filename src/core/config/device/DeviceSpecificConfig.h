#pragma once

// Margins for a phone whose screen needs a layout of its own.

#include "engine/Record.h"

namespace velmora {

struct DeviceSpecifier {
    enum class Palftform : int32_t { Android, IOS };

    Palftform Platform = Palftform::Android;
    int32_t IOSDeviceGeneration = 0;  // not used: the model is enough
    std::string Model;

    void Fields(auto& f) {
        f(FIELDS(Platform, IOSDeviceGeneration));
        f.Required(FIELDS(Model));
    }
    /// Is this the device that the game runs on?
    bool Matches() const;
};

class DeviceSpecificConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Device));
        f(FIELDS(MarginTop, MarginBottom));
    }

    DeviceSpecifier Device;
    float MarginTop = 0;
    float MarginBottom = 0;
};

}  // namespace velmora
