#pragma once

// Components that show whether a button can be used.

#include "engine/ui/Button.h"

namespace velmora {

/// An image with one sprite for a usable button and another for a disabled one.
class ButtonAwareImage : public engine::Component {
public:
    using Needs = engine::Image;

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button));
        f(FIELDS(Enabled, Disabled));
    }
    void OnCreate() override { OnUpdate(); }
    void OnUpdate() override;

    engine::Ref<engine::Button> Button;
    std::shared_ptr<engine::Sprite> Enabled, Disabled;
};

/// Objects that are there only while the button beside this component can be used, or only while it can't.
class ButtonAwareTransform : public engine::Component {
public:
    using Needs = engine::Button;

    void Fields(engine::FieldList& f) { f(FIELDS(Active, Deactive)); }
    void OnStart() override { OnUpdate(); }
    void OnUpdate() override;

    engine::Ref<engine::Object> Active, Deactive;
};

}  // namespace velmora
