#pragma once

// The card of a new ability: what it is called and what it does. It flies to where abilities are chosen.

#include "engine/ui/Image.h"
#include "screens/rewards/RewardCard.h"

namespace velmora::ui {

class BossRewardUnlockAbilityFX : public RewardCard {
public:
    void Fields(engine::FieldList& f) {
        RewardCard::Fields(f);
        f.Required(FIELDS(ItemImage, ItemName, ItemDescription));
        f(FIELDS(Particle));
    }

protected:
    void Fill(const Gain& gain) override;
    void SendIcons() override { Fly(Particle, 1, HudPositionType::TechButton, ItemImage->GetSprite()); }

private:
    engine::Ref<engine::Image> ItemImage;
    engine::Ref<engine::Text> ItemName, ItemDescription;
    std::shared_ptr<engine::Template> Particle;
};

}  // namespace velmora::ui
