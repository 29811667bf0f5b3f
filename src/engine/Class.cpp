#include "engine/Class.h"

#include <algorithm>
#include <map>
#include <unordered_map>

namespace engine {

namespace {
std::map<std::string_view, const ClassInfo*>& Registry() {
    static std::map<std::string_view, const ClassInfo*> registry;
    return registry;
}
std::unordered_map<std::type_index, const ClassInfo*>& RegistryByType() {
    static std::unordered_map<std::type_index, const ClassInfo*> registry;
    return registry;
}
}  // namespace

void ClassInfo::Register(const ClassInfo& info) {
    Registry()[info.name] = &info;
    RegistryByType()[info.type] = &info;
}

const ClassInfo& ClassInfo::Of(std::type_index type) { return *RegistryByType().at(type); }

const ClassInfo* ClassInfo::Find(std::string_view name) {
    const auto found = Registry().find(name);
    return found == Registry().end() ? nullptr : found->second;
}

std::vector<const ClassInfo*> ClassInfo::All() {
    std::vector<const ClassInfo*> all;
    for (const auto& [name, info] : Registry()) all.push_back(info);
    return all;
}

}  // namespace engine
