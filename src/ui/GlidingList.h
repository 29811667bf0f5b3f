#pragma once

// Scrolls a list smoothly to one of its entries.

#include <optional>

#include "core/easing/Easing.h"
#include "engine/ui/ScrollView.h"

namespace velmora {

class GlidingList : public engine::Component {
public:
    using Needs = engine::ScrollView;

    void Fields(engine::FieldList& f) { f(FIELDS(Sideways)); }
    /// The index of the first entry is 0. All entries must have the same size.
    void GlideTo(size_t entry, size_t entries);
    void OnUpdate() override;

    bool Sideways = false;

private:
    std::optional<util::ValueEasing> scrollEasing;
};

}  // namespace velmora
