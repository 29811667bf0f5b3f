#pragma once

// Asks the device's attribution service once where this installation came from, and passes the answer on.

#include "core/logging/LogManager.h"
#include "device/InstallAttribution.h"
#include "engine/Record.h"
#include "rules/Manager.h"

namespace velmora {

class TenjinConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) { f.Required("apiKey", ApiKey); }
    std::string ApiKey;  // the game's, at the service
};

class TenjinManager : public Manager<TenjinManager> {
public:
    static void InitTrackingLib() { Instance().Initialize(); }
    void Initialize();

private:
    void DeferredDeeplinkCallback(const InstallAttribution::DeepLink& link);

    const logging::Logger& log = logging::LogManager::Instance().GetLogger("velmora.TenjinManager", true);
    bool initialized = false;
};

}  // namespace velmora
