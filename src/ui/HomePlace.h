#pragma once

// Where an element belongs while it lies on another layer, above what would cover it:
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

    /// None when there is none to go back to.
    engine::Object* Parent() const { return parent.Get(); }
    void TakeBack(engine::Object& element) const;

private:
    engine::Ref<engine::Object> parent;
    int index = 0;
    engine::vec2 position{0}, size{0};  // as the parent counts them, which may be resized meanwhile
    engine::quat rotation{1, 0, 0, 0};
    engine::vec3 scale{1};
};

}  // namespace velmora
