#pragma once

// Uploads the tracking events that TrackingManager has queued to the backend's tracker, some at a time.

#include "online/requests/RequestQueue.h"
#include "rules/Manager.h"

namespace velmora {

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
