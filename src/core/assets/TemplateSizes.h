#pragma once

// How much templates come to, with all that they use, before anything is made of them. A few short files,
// each of which uses the next one ten times, would otherwise fill the memory.

#include <string>
#include <unordered_map>

#include "engine/Json.h"

namespace velmora {

class TemplateSizes {
public:
    static constexpr int kTooMuch = 1'000'000;

    /// About how many objects, components and records. 0 when there is no such template.
    int Of(const std::string& path);

private:
    void Count(const engine::Json& json, int& size);

    std::unordered_map<std::string, int> known;
    int depth = 0;
};

}  // namespace velmora
