/*
 * Registers the colour record and checks it, partly alone and partly against the other records of
 * its type.
 */
#include "core/config/ship/ShipColorStyleConfig.h"

#include <algorithm>

#include "core/config/SanityChecks.h"

namespace velmora {

REGISTER_RECORD(ShipColorStyleConfig);

void ShipColorStyleConfig::Check(std::vector<std::string>& complaints) const {
    if (!Image) complaints.push_back("the colour has no \"Image\"");
    CheckUnique(*this, &ShipColorStyleConfig::Style, "Style", complaints);

    const auto all = ConfigIndexManager::LoadAll<ShipColorStyleConfig>();
    const auto defaults =
        std::count_if(all.begin(), all.end(), [](const auto& one) { return one->IsDefault; });
    // The number of defaults concerns the whole list, so the record at the front reports it for
    // the others. With two defaults among five colours there is one complaint, not five.
    if (!all.empty() && all.front().get() == this && defaults != 1)
        complaints.push_back("there must be one default colour, not " + std::to_string(defaults));
}

}  // namespace velmora
