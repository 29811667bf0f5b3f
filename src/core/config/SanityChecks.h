#pragma once

// Rules that concern all records of a kind together. Each record checks itself against the others.

#include <string>
#include <vector>

#include "core/config/ConfigIndexManager.h"
#include "engine/EnumNames.h"

namespace velmora {

/// Complains about each other record that has the same value in that field.
template <class T, class Key>
void CheckUnique(const T& record, Key T::*key, const char* name, std::vector<std::string>& complaints) {
    for (const auto& other : ConfigIndexManager::LoadAll<T>())
        if (other.get() != &record && (*other).*key == record.*key)
            complaints.push_back("\"" + other->Path() + "\" has the same \"" + name + "\"");
}

/// Of all records with the same group exactly one must be the default. Only the first of them complains, so
/// that a fault is reported once.
template <class T, class Key>
void CheckOneDefault(const T& record, Key T::*group, bool T::*isDefault,
                     std::vector<std::string>& complaints) {
    int defaults = 0;
    const T* first = nullptr;
    for (const auto& other : ConfigIndexManager::LoadAll<T>()) {
        if ((*other).*group != record.*group) continue;
        if (!first) first = other.get();
        defaults += (*other).*isDefault;
    }
    if (first == &record && defaults != 1)
        complaints.push_back("there must be one default for \"" +
                             std::string(engine::EnumName(record.*group)) + "\", not " +
                             std::to_string(defaults));
}

}  // namespace velmora
