#pragma once

// For components with requirements, such as a certain layer or another component on the same object. The
// content check calls these functions for each poolable template; the running game doesn't.

#include <string>
#include <vector>

#include "engine/Fields.h"

namespace velmora {

class ISanityCheck {
public:
    virtual ~ISanityCheck() = default;
    virtual void Check(std::vector<std::string>& complaints) const { (void)complaints; }
    /// Faults that belong to a line of the template's file. The content check adds the file's name.
    virtual void CheckLines(engine::Faults& faults) const { (void)faults; }
};

}  // namespace velmora
