/*
 * Registers the description record and checks that descriptions and modifier types match: no Type
 * twice, and no type up to MissileCount left out.
 */
#include "core/config/ship/ShipPartModifierDescriptionConfig.h"

#include <algorithm>

#include "core/config/SanityChecks.h"

namespace velmora {

REGISTER_RECORD(ShipPartModifierDescriptionConfig);

void ShipPartModifierDescriptionConfig::Check(std::vector<std::string>& complaints) const {
    CheckUnique(*this, &ShipPartModifierDescriptionConfig::Type, "Type", complaints);

    const auto all = ConfigIndexManager::LoadAll<ShipPartModifierDescriptionConfig>();
    if (all.empty() || all.front().get() != this) return;  // the first one complains for all
    // Walks the enum by number, from 0 to MissileCount. A type numbered above MissileCount isn't
    // looked at, so the bound must move when one is added behind it.
    for (int32_t i = 0; i <= static_cast<int32_t>(ShipPartModifierType::MissileCount); ++i) {
        const auto type = static_cast<ShipPartModifierType>(i);
        if (std::none_of(all.begin(), all.end(), [&](const auto& other) { return other->Type == type; }))
            complaints.push_back("\"" + std::string(engine::EnumName(type)) + "\" has no description");
    }
}

}  // namespace velmora
