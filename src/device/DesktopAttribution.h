#pragma once

// On a desktop, an installer can leave a file in the data folder that says where the installation came from:
// { "campaign": "spring", "ad": "12" }. It is reported once, and deleted.

#include "device/InstallAttribution.h"
#include "engine/World.h"

namespace velmora {

class DesktopAttribution : public engine::Living, public InstallAttribution, public engine::FrameSystem {
public:
    static constexpr const char* kNote = "installed-from.json";

    void Connect(const std::string&) override {}
    void GetDeferredDeeplink(engine::Callback<const DeepLink&> callback) override { waiting = callback; }
    void Poll() override;

private:
    engine::Callback<const DeepLink&> waiting;
};

}  // namespace velmora
