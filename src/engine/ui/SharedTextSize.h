#pragma once

// All texts below this element have letters of one size: when one has to shrink to fit, the others do, too.
// For things of equal rank, such as the buttons of a row.

#include "engine/ui/Rectangle.h"

namespace engine {

class SharedTextSize : public Element {
public:
    void Fields(FieldList&) {}
    /// The nearest one on this element or its parents; none for most elements.
    static const SharedTextSize* Around(const Rectangle& element);
    /// The smallest scale that any of the texts needs to fit.
    float Scale() const;

protected:
    void OnJoin() override { Place().sharedTextSize = this; }
};

}  // namespace engine
