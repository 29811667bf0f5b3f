#pragma once

// For components that only work in certain surroundings: on a layer, beside another component. The content
// check asks those of each template; the running game doesn't.

#include <string>
#include <vector>

namespace velmora {

class ISanityCheck {
public:
    virtual ~ISanityCheck() = default;
    virtual void Check(std::vector<std::string>& complaints) const = 0;
};

}  // namespace velmora
