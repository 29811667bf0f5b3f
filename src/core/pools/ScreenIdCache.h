#pragma once

// The ids of screens, by the GUID of their template. No screen has an id that differs from its GUID so far.

#include <string>
#include <unordered_map>

namespace velmora {

class ScreenIdCache {
public:
    static ScreenIdCache& Instance() {
        static ScreenIdCache cache;
        return cache;
    }

    void Init() {}
    /// A GUID without an entry is returned unchanged.
    std::string Lookup(const std::string& guid) const {
        const auto found = lookup.find(guid);
        return found == lookup.end() ? guid : found->second;
    }

private:
    std::unordered_map<std::string, std::string> lookup;
};

}  // namespace velmora
