#pragma once

// A desktop has no advertising id, so the game generates a random one and keeps it in the data folder.

#include <vector>

#include "device/AdvertisingId.h"
#include "engine/World.h"

namespace velmora {

class DesktopAdvertisingId : public engine::Living, public AdvertisingId, public engine::FrameSystem {
public:
    static constexpr const char* kFile = "advertising-id";

    void Request(Answer answer) override { waiting.push_back(std::move(answer)); }
    void Poll() override;

private:
    std::vector<Answer> waiting;
};

}  // namespace velmora
