/*
 * Registers the ship part record, lists its fields, gathers its weak references and checks that
 * the part has a template, an icon and a proper default.
 */
#include "core/config/ship/ShipPartConfig.h"

#include "core/config/SanityChecks.h"

namespace velmora {

REGISTER_RECORD(ShipPartConfig);

void ShipPartConfig::Fields(engine::FieldList& f) {
    f.Own(FIELDS(Id));
    f.Required(FIELDS(Type, Rarity, PartIcon, Template, Modifier, Name));
    f(FIELDS(IsDefault, Order, NeededUnlocked, DropEnabledDate, DefaultStyle, ColorMapping));
}

std::vector<AnyWeakReference> ShipPartConfig::GetWeakReferences() const {
    // This list is a copy, so adding the icon leaves ColorMapping as it is. With three materials
    // the result has four entries, the icon at index 3.
    std::vector<AnyWeakReference> references = ColorMapping.GetWeakReferences();
    references.push_back(PartIcon);
    return references;
}

void ShipPartConfig::Check(std::vector<std::string>& complaints) const {
    if (!Template) complaints.push_back("the part has no \"Template\"");
    if (!PartIcon.IsAssigned()) complaints.push_back("the part has no \"PartIcon\"");
    CheckOneDefault(*this, &ShipPartConfig::Type, &ShipPartConfig::IsDefault, complaints);
}

}  // namespace velmora
