#pragma once

// The latest moments at which something happened, oldest first.

#include <algorithm>
#include <vector>

#include "engine/Time.h"

namespace velmora::util {

struct TimestampMarkerList {
    std::vector<engine::DateTime> timestamps;

    /// Keeps the latest ones when there are more than maxCount.
    void MarkTimestamp(engine::DateTime time, int maxCount) {
        timestamps.insert(std::upper_bound(timestamps.begin(), timestamps.end(), time), time);
        const auto excess = static_cast<std::ptrdiff_t>(timestamps.size()) - std::max(maxCount, 0);
        if (excess > 0) timestamps.erase(timestamps.begin(), timestamps.begin() + excess);
    }
    int GetCountAfter(engine::DateTime time) const {
        return static_cast<int>(timestamps.end() -
                                std::upper_bound(timestamps.begin(), timestamps.end(), time));
    }
};

}  // namespace velmora::util
