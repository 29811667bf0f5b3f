/*
 * Registers the temporary boost record and passes its Type to CheckUnique, which receives the list
 * of complaints.
 */
#include "core/config/boosts/TemporaryBoostConfig.h"

#include "core/config/SanityChecks.h"

namespace velmora {

REGISTER_RECORD(TemporaryBoostConfig);

void TemporaryBoostConfig::Check(std::vector<std::string>& complaints) const {
    CheckUnique(*this, &TemporaryBoostConfig::Type, "Type", complaints);
}

}  // namespace velmora
