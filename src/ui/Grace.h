#pragma once

// Players tap fast, and go on while something opens under their finger. What costs them something takes no
// answer in its first second.

#include "engine/Instant.h"

namespace velmora::ui {

class Grace {
public:
    void Begin() { start = engine::Instant::Now(); }
    bool IsOver() const { return start.Elapsed().Seconds() >= 1; }

private:
    engine::Instant start;
};

}  // namespace velmora::ui
