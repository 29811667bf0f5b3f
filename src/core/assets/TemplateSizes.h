#pragma once

// Estimates how many objects a template creates, with all templates that it uses, before it is loaded.
// Otherwise a few short files, each of which uses the next one ten times, could fill the memory.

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
