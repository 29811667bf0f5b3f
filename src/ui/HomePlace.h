#pragma once

// Remembers where an element belongs while it lies on another layer, above what would cover it:
//
//     home = HomePlace(Owner());
//     Owner().SetParent(&layer, true);
//     ...
//     home.TakeBack(Owner());

#include "engine/ui/Rectangle.h"

namespace velmora {

class HomePlace {
public:
    HomePlace() = default;
    explicit HomePlace(engine::Object& element);

    /// None when no place is stored, or its parent is gone.
    engine::Object* Parent() const { return parent.Get(); }
    void TakeBack(engine::Object& element) const;

private:
    engine::Ref<engine::Object> parent;
    int index = 0;
    engine::vec2 position{0}, size{0};  // relative to the anchors, since the parent may be resized meanwhile
    engine::quat rotation{1, 0, 0, 0};
    engine::vec3 scale{1};
};

}  // namespace velmora
