/*
 * Registers the look of space as a record, sorts its fields into required and optional ones, and
 * gathers its weak references into one list.
 */
#include "core/config/level/LevelBackgroundConfig.h"

namespace velmora {

REGISTER_RECORD(LevelBackgroundConfig);

void LevelBackgroundConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(BackgroundMaterial1, BackgroundMaterial2));
    f(FIELDS(Sectors, Speed, AmbientLight, PlayerLight, EnemyLight, EnvironmentLight, Fog,
             BackgroundObjects));
}

void LevelBackgroundConfig::Check(std::vector<std::string>& complaints) const {
    // The list isn't among the required fields, so only this check reports an empty one.
    if (BackgroundObjects.empty()) complaints.emplace_back("There is nothing to see before this sky.");
}

std::vector<AnyWeakReference> LevelBackgroundConfig::GetWeakReferences() const {
    // A new weak reference in this class must be added here too, or callers of this method won't
    // learn of it.
    std::vector<AnyWeakReference> references = {BackgroundMaterial1, BackgroundMaterial2};
    references.insert(references.end(), BackgroundObjects.begin(), BackgroundObjects.end());
    return references;
}

}  // namespace velmora
