#pragma once

// Under which id a screen is known, by the GUID of its template. None has an id of its own so far.

#include <string>
#include <unordered_map>

namespace velmora {

class ScreenIdCache {
public:
    static ScreenIdCache& Instance() {
        static ScreenIdCache cache;
        return cache;
    }

    /// Nothing has to be prepared.
    void Init() {}
    /// A GUID without an entry stands for itself.
    std::string Lookup(const std::string& guid) const {
        const auto found = lookup.find(guid);
        return found == lookup.end() ? guid : found->second;
    }

private:
    std::unordered_map<std::string, std::string> lookup;
};

}  // namespace velmora
