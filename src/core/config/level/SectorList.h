/*
 * Holds ranges of sectors and tells whether a sector lies in one of them, with both ends counted.
 */
#pragma once

// Sectors, as configurations name them: "from 3 to 5".

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/Fields.h"

namespace velmora {

/// Both ends included.
struct SectorRange {
    int32_t From = 0;
    int32_t To = 0;

    void Fields(auto& f) { f(FIELDS(From, To)); }
    // From 3 to 5 contains 3, 4 and 5. A range whose From is above its To contains nothing.
    bool Contains(int32_t sector) const { return From <= sector && sector <= To; }
    std::string Text() const { return std::to_string(From) + " to " + std::to_string(To); }
};

struct SectorList {
    std::vector<SectorRange> Ranges;
    int32_t DataVersion = 0;

    void Fields(auto& f) { f(FIELDS(Ranges, DataVersion)); }
    // Ranges may overlap or stand in any order, as one match is enough. An empty list contains no
    // sector.
    bool ContainsSector(int32_t sector) const {
        return std::any_of(Ranges.begin(), Ranges.end(),
                           [&](const SectorRange& range) { return range.Contains(sector); });
    }
};

}  // namespace velmora
