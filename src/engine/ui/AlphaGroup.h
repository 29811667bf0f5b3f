#pragma once

// Fades an element together with all its children, and decides whether they react to touches. The three
// settings are independent: an invisible group may still block touches to what lies below.

#include "engine/ui/Rectangle.h"

namespace engine {

class AlphaGroup : public Element {
public:
    /// Off: buttons inside don't react, but still cover what lies below them.
    bool Interactable = true;
    /// Off: touches go through, to what lies below.
    bool BlocksTouches = true;

    void Fields(FieldList& f) {
        f("Alpha", alpha);
        f(FIELDS(Interactable, BlocksTouches));
    }
    void OnActivate() override { Place().Redraw(); }
    void OnDeactivate() override { Place().Redraw(); }
    void OnAnimated() override { Place().Redraw(); }

    float Alpha() const { return alpha; }
    void SetAlpha(float to) {
        if (to == alpha) return;
        alpha = to;
        Place().Redraw();
    }

protected:
    void OnJoin() override { Place().alphaGroup = this; }

private:
    float alpha = 1;
};

}  // namespace engine
