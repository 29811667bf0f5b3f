/*
 * Registers the energy record and complains about a regenerating energy without a positive time
 * for one unit.
 */
#include "core/config/items/EnergyConfig.h"

namespace velmora {

REGISTER_RECORD(EnergyConfig);

void EnergyConfig::Check(std::vector<std::string>& complaints) const {
    // RegenrationRate() gives 0 for such a time, so nothing would come back.
    if (IsRegenerating && RegenerationTime <= 0)
        complaints.push_back("\"RegenerationTime\" must be above 0 for an energy that regenerates");
}

}  // namespace velmora
