#pragma once

// Brings an entry of a list into sight.

#include <optional>

#include "core/easing/Easing.h"
#include "engine/ui/ScrollView.h"

namespace velmora {

class GlidingList : public engine::Component {
public:
    using Needs = engine::ScrollView;

    void Fields(engine::FieldList& f) { f("Sideways", Sideways); }
    /// The first one is 0. All entries are equally large.
    void GlideTo(size_t entry, size_t entries);
    void OnUpdate() override;

    bool Sideways = false;

private:
    std::optional<util::ValueEasing> scrollEasing;
};

}  // namespace velmora
