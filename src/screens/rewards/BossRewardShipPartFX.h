#pragma once

// The card of a ship part's new fragments. Its bar fills tier by tier, a star lights up for each that is
// reached, and the card shines in the colour of the part's rarity. It waits for a tap even in fast-forward
// mode, since new stars are rare.

#include <array>
#include <vector>

#include "core/config/ship/ShipPartConfig.h"
#include "engine/ui/Image.h"
#include "screens/rewards/RewardCard.h"
#include "ui/ProgressBarWithText.h"
#include "ui/UnlockStar.h"

namespace velmora::ui {

class BossRewardShipPartFX : public RewardCard {
public:
    void Fields(engine::FieldList& f);

protected:
    void Fill(const Gain& gain) override;
    void SendIcons() override;
    void OnFadedIn() override;

private:
    void SetShipPart(const ShipPartConfig& part, double fragments);
    void ShowIcon(const ShipPartConfig& part);
    void ShowRarity(ShipPartRarity rarity);
    void ShowTier(int tier);
    bool IsComplete() const { return currentTier >= ShipPartModifierList::TierCount - 1; }
    /// The fragments that this tier needs in addition to the one below.
    int NeededFor(int tier) const;
    void TweenNextTier();
    void OnTierTweened();

    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Text> ItemName, ItemCount;
    engine::Ref<ProgressBarWithText> Progress;
    std::vector<engine::Ref<UnlockStar>> Stars;  // one for each tier
    engine::Ref<engine::Object> CommonGlow, AdvancedGlow, RareGlow, EliteGlow, UniqueGlow;
    std::shared_ptr<engine::Template> Particle;
    int MaxParticleCount = 20;

    const ShipPartConfig* shipPart = nullptr;  // from the configuration, which is never unloaded
    int amount = 0;                            // fragments won
    int amountLeft = 0;                        // of them, not shown on the bar yet
    int currentTier = -1;                      // reached so far; the bar shows the way to the next
    int progress = 0;                          // fragments on that way
};

}  // namespace velmora::ui
