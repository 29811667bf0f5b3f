#pragma once

// The card of boosters, ship tokens, energy and event points: a picture that flashes up, and the amount. One
// icon flies for each piece, up to twenty.

#include "engine/ui/Image.h"
#include "screens/rewards/RewardCard.h"

namespace velmora::ui {

class BossRewardGenericItemFX : public RewardCard {
public:
    void Fields(engine::FieldList& f) {
        RewardCard::Fields(f);
        f.Required(FIELDS(ItemImage));
        f(FIELDS(FlashImage, Flash2Image, ItemCount, Particle, ParticleTarget));
    }

protected:
    void Fill(const Gain& gain) override;
    void SendIcons() override;

private:
    void SetCount(double count);
    void SetItemImage(const std::shared_ptr<engine::Sprite>& picture);
    void SetItemType(ConsumableItemType type);

    engine::Ref<engine::Image> ItemImage, FlashImage, Flash2Image;
    engine::Ref<engine::Text> ItemCount;
    std::shared_ptr<engine::Template> Particle;
    int ParticleCount = 0;
    HudPositionType ParticleTarget = HudPositionType::InventoryButton;
};

}  // namespace velmora::ui
