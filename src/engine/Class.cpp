#include "engine/Class.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {
std::map<std::string_view, const ClassInfo*>& Registry() {
    static std::map<std::string_view, const ClassInfo*> registry;
    return registry;
}
}  // namespace

void ClassInfo::Register(const ClassInfo& info) { Registry()[info.name] = &info; }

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
