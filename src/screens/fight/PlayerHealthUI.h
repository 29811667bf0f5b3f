#pragma once

// The quarter rings beside the ship: what is left of its hull, and of a shield that is up.

#include "combat/ShieldRing.h"
#include "core/scene/OnlyOne.h"
#include "engine/ui/AlphaGroup.h"
#include "engine/ui/Image.h"
#include "ui/Highlight.h"

namespace velmora::ui {

class PlayerHealthUI : public engine::Component {
public:
    using Needs = engine::AlphaGroup;

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ProgressImage));
        f(FIELDS(Warning));
    }
    void OnUpdate() override;

private:
    engine::Ref<engine::Image> ProgressImage;
    engine::Ref<Highlight> Warning;  // flashes while the hull is low
};

/// Visible only while a shield is bound.
class PlayerShieldUI : public OnlyOne<PlayerShieldUI, engine::Component, ShieldRing> {
public:
    using Needs = engine::AlphaGroup;

    void Fields(engine::FieldList& f) { f.Required(FIELDS(ProgressImage)); }

    void Bind(IShield& bound) override;
    void Unbind() override;

    void OnCreate() override;
    void OnUpdate() override;

private:
    engine::Ref<engine::Image> ProgressImage;
    engine::Ref<IShield> shield;
};

}  // namespace velmora::ui
