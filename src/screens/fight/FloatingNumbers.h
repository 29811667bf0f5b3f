#pragma once

// Numbers that rise from the fight and fade: what a hit took, what a kill paid. Their clips move them, and
// with the clip's end they go back to their pool.

#include "engine/ui/Text.h"
#include "ui/Decorations.h"

namespace velmora::ui {

class DamageText : public SelfReleasingAnimation {
public:
    void Fields(engine::FieldList& f) { f.Required("Label", Label); }
    void SetDamage(double value);

private:
    engine::Ref<engine::Text> Label;
};

class CreditText : public SelfReleasingAnimation {
public:
    void Fields(engine::FieldList& f) { f.Required("Label", Label); }
    void SetCredits(double value);

private:
    engine::Ref<engine::Text> Label;
};

}  // namespace velmora::ui
