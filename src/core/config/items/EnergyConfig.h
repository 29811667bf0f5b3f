#pragma once

// An energy that event fights cost, and how fast it comes back.

#include "core/ItemTypes.h"
#include "engine/Record.h"

namespace velmora {

class EnergyConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Type));
        f(FIELDS(IsRegenerating, RegenerationTime, Maximum));
    }
    void Check(std::vector<std::string>& complaints) const override;

    /// Units a second.
    float RegenrationRate() const { return RegenerationTime > 0 ? 1 / RegenerationTime : 0; }

    EnergyTypes Type = EnergyTypes::EventEnergy;
    bool IsRegenerating = false;
    float RegenerationTime = 0;  // seconds for one unit
    int32_t Maximum = 0;         // what it regenerates to
};

}  // namespace velmora
