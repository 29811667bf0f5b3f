/*
 * Describes an item by name, purpose and amount. The first card takes its texts through SetItem
 * and its number through Fill; the second derives from it and adds icons that fly to the
 * inventory.
 */
#pragma once

// Cards that say in words what an item is good for.

#include "screens/rewards/RewardCard.h"

namespace velmora {
class ItemConfig;
}

namespace velmora::ui {

class BossRewardMedKitFX : public RewardCard {
public:
    void Fields(engine::FieldList& f) {
        RewardCard::Fields(f);
        f.Required(FIELDS(ItemName, ItemDescription, ItemCount));
    }
    // For callers that have an item instead of a Gain: builds the gain itself and adds both texts.
    void SetItem(const ItemConfig& item, double count, PremiumRewardConfig::Action action);

protected:
    void Fill(const Gain& gain) override { ItemCount->SetText(NumberText(gain.Amount)); }

private:
    engine::Ref<engine::Text> ItemName, ItemDescription, ItemCount;
};

class BossRewardMissileStormFX : public BossRewardMedKitFX {
public:
    void Fields(engine::FieldList& f) {
        BossRewardMedKitFX::Fields(f);
        f(FIELDS(Particle));
    }

protected:
    void Fill(const Gain& gain) override;
    void SendIcons() override { Fly(Particle, itemCount, HudPositionType::InventoryButton); }

private:
    std::shared_ptr<engine::Template> Particle;
    // Set by Fill, which therefore has to run before SendIcons.
    int itemCount = 0;
};

}  // namespace velmora::ui
