/*
 * Sends queued tracking events in batches of at most ten, one request at a time. A batch is joined
 * into one text and sent with a hash, and the acknowledged number in the reply moves
 * TrackingManager on to later events. Without such a reply the same events go out again.
 */
#include "online/tracking/NimbraTrackingService.h"

#include <utility>

#include "engine/Digests.h"
#include "online/ShortNames.h"
#include "online/requests/BackendKeys.h"
#include "online/tracking/TrackingManager.h"

namespace velmora {

struct NimbraTrackingService::TrackerResponse {
    int32_t ackSeq = 0;
    void Fields(JsonFields& f) { f.Required("ackSeq", ackSeq); }
};

void NimbraTrackingService::Initialize() {
    if (std::exchange(initialized, true)) return;
    Backend().AddIntervall10Callback(engine::Callback<>::Of<&NimbraTrackingService::Upload>(this));
}

void NimbraTrackingService::Upload() {
    // A second batch before the acknowledgement would repeat the events of the first.
    if (Backend().IsExclusiveMode() || !Account().HasSessionId() || Backend().IsPending(request)) return;
    std::string data;
    for (const std::string& event : TrackingManager::Instance().GetQueuedEvents(10))
        data += (data.empty() ? "" : "##") + event;
    if (data.empty()) return;
    // The hash covers the joined events followed directly by the key, so for two events it is
    // taken over "a##b" plus the key.
    const auto hash = engine::Sha256(engine::BytesOf(data + BackendKeys::Instance().TrackerKey));
    request = Backend().Send("/v1/tracker",
                             {{"sessionId", Account().SessionId()},
                              {"action", "track"},
                              {"data", data},
                              {"hash", engine::Base64(hash)}},
                             this, &NimbraTrackingService::OnUploaded);
}

void NimbraTrackingService::OnUploaded(const Reply<TrackerResponse>& reply) {
    if (reply.status == 401) Account().InvalidateSession();
    if (reply.answer) TrackingManager::Instance().SetAckSequenceNumber(reply.answer->ackSeq);
}

}  // namespace velmora
