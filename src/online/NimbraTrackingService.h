#pragma once

// Takes the events that wait to be counted to the backend's tracker, some at a time.

#include <string>
#include <vector>

#include "engine/Callback.h"
#include "online/RequestQueue.h"
#include "rules/Manager.h"

namespace velmora {

/// Whoever keeps the events until the tracker has them.
class TrackingEvents {
public:
    virtual ~TrackingEvents() = default;
    static inline engine::Ref<TrackingEvents> Current;

    /// The oldest ones that the tracker hasn't confirmed.
    virtual std::vector<std::string> GetQueuedEvents(int count) = 0;
    virtual void SetAckSequenceNumber(int number) = 0;
};

class NimbraTrackingService : public Manager<NimbraTrackingService> {
public:
    void Initialize();

private:
    struct TrackerResponse;
    void Upload();
    void OnUploaded(const Reply<TrackerResponse>& reply);

    bool initialized = false;
    RequestQueue::Id request = 0;
};

}  // namespace velmora
