#pragma once

// Effects that have been shown and still wait until they can go back to their pools.

#include <vector>

#include "screens/rewards/LoopingFX.h"

namespace velmora::ui {

class FadingFX {
public:
    void Add(engine::Ref<LoopingFX> fx) { waiting.push_back(std::move(fx)); }
    bool Empty() const { return waiting.empty(); }
    /// Once a frame. Whether any went.
    bool ReleaseEnded();
    void ReleaseAll();

private:
    std::vector<engine::Ref<LoopingFX>> waiting;
};

}  // namespace velmora::ui
