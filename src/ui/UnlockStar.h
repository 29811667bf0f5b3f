#pragma once

// A star that is empty until something is unlocked, and pulses when that happens.

#include "engine/Object.h"
#include "ui/PulsingHighlight.h"

namespace velmora {

class UnlockStar : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Fill));
        f(FIELDS(Highlight));
    }
    void SetState(bool unlocked) { Fill->SetActive(unlocked); }
    void Pulse() {
        if (Highlight) Highlight->SetHighlight(true);
    }

    engine::Ref<engine::Object> Fill;
    engine::Ref<PulsingHighlight> Highlight;
};

}  // namespace velmora
