#pragma once

// Phones give each of their owners an id for advertising, and let them forbid its use. Who gets it:
// online/tracking/Tracking.h

#include <string>

#include "engine/Callback.h"

namespace velmora {

class AdvertisingId {
public:
    virtual ~AdvertisingId() = default;
    /// None on a desktop, which has no such id.
    static inline engine::Ref<AdvertisingId> Current;

    /// The id, whether it may be used for tracking, and what went wrong. The answer comes later.
    using Answer = engine::Callback<const std::string&, bool, const std::string&>;
    virtual void Request(Answer answer) = 0;
};

}  // namespace velmora
