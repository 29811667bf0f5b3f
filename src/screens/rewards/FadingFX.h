#pragma once

// Effects that have been shown and still wait until they can go back to their pools.

#include <vector>

#include "screens/rewards/LoopingFX.h"

namespace velmora::ui {

class FadingFX {
public:
    /// From its pool, above everything else in there. None for an unpoolable template.
    template <class FX>
    static FX* Place(const std::shared_ptr<engine::Template>& source, engine::Object& content) {
        engine::Object* object = Take(source, content);
        return object ? object->Get<FX>() : nullptr;
    }

    void Add(engine::Ref<LoopingFX> fx) { waiting.push_back(std::move(fx)); }
    bool Empty() const { return waiting.empty(); }
    /// Once a frame. Whether any went.
    bool ReleaseEnded();
    void ReleaseAll();

private:
    static engine::Object* Take(const std::shared_ptr<engine::Template>& source, engine::Object& content);

    std::vector<engine::Ref<LoopingFX>> waiting;
};

}  // namespace velmora::ui
