/*
 * Shows a won amount as a number and sends icons to a place in the HUD. The base class does all
 * the work in Fill and SendIcons; a subclass adds nothing but the target, which it passes to the
 * constructor.
 */
#pragma once

// The cards for credits, crystals, dark matter and scrap. Their amounts are large, so the number of flying
// icons is fixed.

#include "screens/rewards/RewardCard.h"

namespace velmora::ui {

class BossRewardCurrencyFX : public RewardCard {
public:
    void Fields(engine::FieldList& f) {
        RewardCard::Fields(f);
        f.Required(FIELDS(Amount, Particle));
        f(FIELDS(ParticleCount));
    }

protected:
    // Protected, so that a card is made through a subclass, which has to choose the target.
    explicit BossRewardCurrencyFX(HudPositionType counter) : counter(counter) {}
    void Fill(const Gain& gain) override { Amount->SetText(NumberText(gain.Amount)); }
    void SendIcons() override { Fly(Particle, ParticleCount, counter); }

private:
    engine::Ref<engine::Text> Amount;
    std::shared_ptr<engine::Template> Particle;
    // Independent of the amount: 50 and 50,000 both send 12 icons, unless the field is set
    // otherwise.
    int ParticleCount = 12;
    HudPositionType counter;
};

struct BossRewardCrystalsFX : BossRewardCurrencyFX {
    BossRewardCrystalsFX() : BossRewardCurrencyFX(HudPositionType::CrystalUI) {}
};
struct BossRewardDarkMatterFX : BossRewardCurrencyFX {
    BossRewardDarkMatterFX() : BossRewardCurrencyFX(HudPositionType::DarkMatterUI) {}
};
struct BossRewardCreditsFX : BossRewardCurrencyFX {
    BossRewardCreditsFX() : BossRewardCurrencyFX(HudPositionType::CreditsUI) {}
};
struct BossRewardScrapFX : BossRewardCurrencyFX {
    BossRewardScrapFX() : BossRewardCurrencyFX(HudPositionType::BoosterButton) {}
};

}  // namespace velmora::ui
