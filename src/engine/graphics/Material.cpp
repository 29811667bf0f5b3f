/*
 * Keeps a material's shader values in a list searched by id, filled from the named Values after
 * loading.
 */
#include "engine/graphics/Material.h"

namespace engine {

REGISTER_RECORD(Material);

void Material::OnLoaded() {
    // Of two entries with the same name, the later one wins.
    for (const Value& value : Values) SetValue(value.Name, value.Number);
}

void Material::SetValue(int id, float value) {
    for (IdValue& known : values)
        if (known.id == id) {
            known.value = value;
            return;
        }
    values.push_back({id, value});
}

float Material::GetValue(int id, float fallback) const {
    for (const IdValue& known : values)
        if (known.id == id) return known.value;
    return fallback;
}

}  // namespace engine
