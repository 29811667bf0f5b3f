#pragma once

// For components that only work in certain surroundings: on a layer, beside another component. The content
// check asks those of each template; the running game doesn't.

#include <string>
#include <vector>

#include "engine/Fields.h"

namespace velmora {

class ISanityCheck {
public:
    virtual ~ISanityCheck() = default;
    virtual void Check(std::vector<std::string>& complaints) const { (void)complaints; }
    /// What is wrong with single lines. The content check knows their file.
    virtual void CheckLines(engine::Faults& faults) const { (void)faults; }
};

}  // namespace velmora
