/*
 * Asks for the newest version through a queue of its own and announces it if it is higher than the
 * installed one. A reply without a usable or newer version leaves the earlier result as it was.
 */
#include "online/requests/NimbraVersionService.h"

#include "core/texts/GameUtil.h"
#include "engine/Platform.h"
#include "online/requests/NimbraService.h"

namespace velmora {

using util::GameUtil::ParseVersion;

struct NimbraVersionService::VersionResponse {
    std::string version, link;
    void Fields(JsonFields& f) { f.Required("version", version), f("link", link); }
};

void NimbraVersionService::CheckVersions() {
    // Zero is never a request's id, so the first call passes.
    if (networkQueue.IsPending(request)) return;
    // The queue is built without an address and would hold its requests until it gets one.
    networkQueue.SetURL(NimbraService::NimbraURL);
    NetworkQueueManager::Instance().AddQueue(networkQueue);
    request = networkQueue.Send("/v2/appversion", {{"platform", "android"}}, this,
                                &NimbraVersionService::OnVersion);
}

void NimbraVersionService::OnVersion(const Reply<VersionResponse>& reply) {
    if (!reply.answer) return;
    const auto newest = ParseVersion(reply.answer->version);
    const auto installed = ParseVersion(engine::Platform::Current().version);
    if (!newest || !installed || *newest <= *installed) return;
    newVersionAvailable = true;
    newestVersion = reply.answer->version;
    updateLink = reply.answer->link;
    // Comes last, so that listeners can already read the new version and link.
    NewVersionDetected();
}

}  // namespace velmora
