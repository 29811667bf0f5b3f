#include "core/config/ship/ShipPartConfig.h"

#include "core/config/SanityChecks.h"

namespace velmora {

REGISTER_RECORD(ShipPartConfig);

void ShipPartConfig::Fields(engine::FieldList& f) {
    f.Own("Id", Id);
    f.Required("Type", Type);
    f.Required("Rarity", Rarity);
    f("IsDefault", IsDefault);
    f("Order", Order);
    f("NeededUnlocked", NeededUnlocked);
    f("DropEnabledDate", DropEnabledDate);
    f.Required("PartIcon", PartIcon);
    f.Required("Template", Template);
    f.Required("Modifier", Modifier);
    f("DefaultStyle", DefaultStyle);
    f("ColorMapping", ColorMapping);
    f.Required("Name", Name);
}

std::vector<AnyWeakReference> ShipPartConfig::GetWeakReferences() const {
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
