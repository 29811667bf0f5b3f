/*
 * Registers the boost definitions and complains about each other record that has the same Type.
 */
#include "core/config/boosts/BoostDefinitionConfig.h"

#include "core/config/SanityChecks.h"

namespace velmora {

REGISTER_RECORD(BoostDefinitionConfig);

void BoostDefinitionConfig::Check(std::vector<std::string>& complaints) const {
    CheckUnique(*this, &BoostDefinitionConfig::Type, "Type", complaints);
}

}  // namespace velmora
