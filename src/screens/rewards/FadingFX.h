#pragma once

// Effects that have been shown and still wait until they can go back to their pools.

#include <vector>

#include "screens/rewards/LoopingFX.h"

namespace velmora::ui {

class FadingFX {
public:
    void Add(engine::Ref<LoopingFX> fx) { waiting.push_back(std::move(fx)); }
    bool Empty() const { return waiting.empty(); }
    /// To be called once a frame. True when an effect went back to its pool.
    bool ReleaseEnded();
    void ReleaseAll();

private:
    std::vector<engine::Ref<LoopingFX>> waiting;
};

}  // namespace velmora::ui
