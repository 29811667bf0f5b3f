/*
 * Registers the balancing record and leaves its check to CheckOneDefault, which is told to go by
 * BalancingType and the Default flag.
 */
#include "core/config/level/SectorBalancingConfig.h"

#include "core/config/SanityChecks.h"

namespace velmora {

REGISTER_RECORD(SectorBalancingConfig);

void SectorBalancingConfig::Check(std::vector<std::string>& complaints) const {
    CheckOneDefault(*this, &SectorBalancingConfig::BalancingType, &SectorBalancingConfig::Default,
                    complaints);
}

}  // namespace velmora
