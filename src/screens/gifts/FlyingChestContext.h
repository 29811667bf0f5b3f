#pragma once

// Sends a chest through the sector from time to time, as long as an advertisement is ready to open it. A tap
// on the chest shows what is in it. If the player misses a chest, another one may follow at once; after a
// caught one there is a pause.

#include <vector>

#include "combat/enemies/Chest.h"
#include "core/Reward.h"
#include "core/scene/CachedCamera.h"
#include "core/scene/OnlyOne.h"
#include "engine/Instant.h"
#include "screens/gifts/FlyingChestScreen.h"
#include "script/CommandGroupHandler.h"
#include "ui/OpenScreen.h"

namespace velmora {
class FlyingChestConfig;
}

namespace velmora::ui {

class FlyingChestContext : public OnlyOne<FlyingChestContext, engine::Component, FlyingChests> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ChestScreen)); }

    void RegisterChest(Chest& chest) override;
    void UnregisterChest(Chest& chest) override;
    Chest* GetByName(const std::string& name) const override;
    void CheckTap(engine::vec2 pixel) override;

    void OnCreate() override;
    void OnUpdate() override;

private:
    Chest* FindChest(engine::vec2 pixel);
    void Open(const std::shared_ptr<FlyingChestConfig>& chest);
    void OnClosed(const Reward& content, std::optional<bool> isOpened);
    void OnGroupCompleted() { chestActive = false; }

    ScreenReference<FlyingChestOffer> ChestScreen;
    statemachine::CommandGroupHandler groupHandler;
    util::CachedCamera camera;
    bool chestActive = false;    // one is on its way
    engine::DateTime lastChest;  // UTC
    engine::Instant nextChest;   // the earliest time for the next chest
    engine::Instant lastFlight;
    std::vector<engine::Ref<Chest>> chests;
};

}  // namespace velmora::ui
