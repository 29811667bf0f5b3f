#pragma once

// The card of research that ends sooner: how much time the player saves.

#include "screens/rewards/RewardCard.h"

namespace velmora::ui {

class BossRewardGenericSpeedupFX : public RewardCard {
public:
    void Fields(engine::FieldList& f) {
        RewardCard::Fields(f);
        f(FIELDS(Text));
    }

protected:
    void Fill(const Gain& gain) override;

private:
    engine::Ref<engine::Text> Text;
};

}  // namespace velmora::ui
