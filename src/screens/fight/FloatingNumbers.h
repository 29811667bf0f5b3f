#pragma once

// Numbers that rise from the fight and fade: the damage of a hit, the credits for a kill. An animation moves
// them, and when it ends they return to their pool.

#include "engine/ui/Text.h"
#include "ui/Decorations.h"

namespace velmora::ui {

class DamageText : public SelfReleasingAnimation {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Label)); }
    void SetDamage(double value);

private:
    engine::Ref<engine::Text> Label;
};

class CreditText : public SelfReleasingAnimation {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Label)); }
    void SetCredits(double value);

private:
    engine::Ref<engine::Text> Label;
};

}  // namespace velmora::ui
