/*
 * Connects once to the attribution service, asks for the deferred link and hands the answer as
 * JSON to AttributionHub, whose listeners must have subscribed by then because it keeps nothing
 * for later ones.
 */
#include "online/tracking/TenjinManager.h"

#include "core/config/InitializorFunctionsConfig.h"
#include "engine/Assets.h"
#include "engine/Json.h"
#include "online/tracking/AttributionHub.h"

namespace velmora {

REGISTER_RECORD(TenjinConfig);
REGISTER_INITIALIZER(TenjinManager, InitTrackingLib);

void TenjinManager::Initialize() {
    InstallAttribution* service = InstallAttribution::Current.Get();
    // Without a service the flag stays false, so a later call can still connect.
    if (initialized || !service) return;
    log.Info("Initializing Tenjin SDK");
    const auto config = engine::Assets::Load<TenjinConfig>("TenjinConfig");
    service->Connect(config ? config->ApiKey : "");
    service->GetDeferredDeeplink(
        engine::Callback<const InstallAttribution::DeepLink&>::Of<&TenjinManager::DeferredDeeplinkCallback>(
            this));
    initialized = true;
}

// An empty link is passed on too, as an object without members.
void TenjinManager::DeferredDeeplinkCallback(const InstallAttribution::DeepLink& link) {
    engine::Json data = engine::Json::Object();
    for (const auto& [name, value] : link) data.Append(name, value);
    AttributionHub::Instance().NotifyAttribution("Tenjin", data.Write());
}

}  // namespace velmora
