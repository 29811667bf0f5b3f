#pragma once

#include <string>

namespace velmora {

/// Has an id that never changes: the player's data refers to it.
class HasUUID {
public:
    virtual ~HasUUID() = default;
    virtual const std::string& GetUUID() const = 0;
};

}  // namespace velmora
