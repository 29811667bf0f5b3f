#pragma once

// The advertising id that a phone gives its owner, who can forbid its use. online/tracking/Tracking.h lists
// who receives it.

#include <string>

#include "engine/Callback.h"

namespace velmora {

class AdvertisingId {
public:
    virtual ~AdvertisingId() = default;
    /// None where there is no id: on a desktop, when the game uses another backend than its own.
    static inline engine::Ref<AdvertisingId> Current;

    /// The id, whether it may be used for tracking, and what went wrong. The answer comes later.
    using Answer = engine::Callback<const std::string&, bool, const std::string&>;
    virtual void Request(Answer answer) = 0;
};

}  // namespace velmora
