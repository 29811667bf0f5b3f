#pragma once

// On a desktop, whoever installs the game for somebody can leave a note in the data folder about where it
// came from: { "campaign": "spring", "ad": "12" }. It is told once.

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
