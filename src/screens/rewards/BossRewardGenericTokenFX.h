#pragma once

// The card of keys, minerals and all other items without a card of their own. Its picture and name come with
// the reward's data.

#include "engine/ui/Image.h"
#include "screens/rewards/RewardCard.h"

namespace velmora::ui {

class BossRewardGenericTokenFX : public RewardCard {
public:
    void Fields(engine::FieldList& f) {
        RewardCard::Fields(f);
        f.Required(FIELDS(Icon, Count));
        f(FIELDS(MaxParticles, Name));
    }

protected:
    void Fill(const Gain& gain) override;
    void SendIcons() override;

    void SetTokenImage(std::shared_ptr<engine::Sprite> picture, int count);
    void SetParticle(std::shared_ptr<engine::Template> icon, int count, HudPositionType target);

private:
    engine::Ref<engine::Image> Icon;
    engine::Ref<engine::Text> Count, Name;
    int MaxParticles = 20;
    std::shared_ptr<engine::Template> Particle;
    int ParticleCount = 0;
    HudPositionType ParticleTarget{};
};

}  // namespace velmora::ui
