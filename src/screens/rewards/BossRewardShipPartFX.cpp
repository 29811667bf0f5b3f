/*
 * Plays the gain of ship part fragments on a bar. Fill sets the card to the state before the gain,
 * and has to come before OnFadedIn, as no tween starts without a part. TweenNextTier then fills
 * the bar up to the next tier or until the fragments run out; OnTierTweened lights the star and
 * starts another round while fragments are left. currentTier, progress and amountLeft carry the
 * position from round to round, while SendIcons uses the whole amount.
 */
#include "screens/rewards/BossRewardShipPartFX.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/assets/AssetCache.h"
#include "engine/Numbers.h"
#include "rules/OwnShip.h"
#include "rules/ShipManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(BossRewardShipPartFX, Phase::Interface);

void BossRewardShipPartFX::Fields(engine::FieldList& f) {
    RewardCard::Fields(f);
    f.Required(FIELDS(Image, ItemName, ItemCount, Progress, Stars, CommonGlow, AdvancedGlow, RareGlow,
                      EliteGlow, UniqueGlow));
    f(FIELDS(Particle, MaxParticleCount));
}

void BossRewardShipPartFX::Fill(const Gain& gain) {
    if (const auto* part = std::get_if<const ShipPartConfig*>(&gain.Extra)) SetShipPart(**part, gain.Amount);
}

/// The fragments are booked already; the card begins with what was there before them.
void BossRewardShipPartFX::SetShipPart(const ShipPartConfig& part, double fragments) {
    shipPart = &part;
    amount = amountLeft = engine::ToInteger<int>(fragments);
    ItemName->SetText(part.Name.LocalizedText());
    ItemCount->SetText(NumberText(amount));
    ItemCount->Owner().SetActive(amount >= 2);
    ShowIcon(part);
    ShowRarity(part.Rarity);
    const OwnShip own;
    // Say tiers 1 and 2 take 10 and 30 fragments in total, and 20 of the 35 collected are new:
    // before is 15, the tier is 1 and progress is 15 - 10 = 5. The lower limit of 0 holds if fewer
    // are collected than were won.
    const int before = std::max(0, ShipManager::Instance().GetCollectedFragments(part.Id) - amount);
    const int tier = part.Modifier.GetTier(before);
    progress = before - part.Modifier.GetFragmentsForTier(tier);
    ShowTier(tier);
}

/// Hides the image until the icon is ready: without a sprite it would be a white square.
void BossRewardShipPartFX::ShowIcon(const ShipPartConfig& part) {
    Image->Owner().SetActive(false);
    AssetCache::Instance().Ensure(part.PartIcon, engine::Callback<>::Do(this, [this, &part] {
                                      // The card may have been given another part while this icon
                                      // was loading; a late icon must not replace the new one.
                                      if (shipPart != &part) return;
                                      Image->SetSprite(AssetCache::Instance().GetObject(part.PartIcon));
                                      Image->Owner().SetActive(true);
                                  }));
}

void BossRewardShipPartFX::ShowRarity(ShipPartRarity rarity) {
    const engine::Ref<engine::Object> glows[] = {CommonGlow, AdvancedGlow, RareGlow, EliteGlow, UniqueGlow};
    // The order of the array has to match the values of ShipPartRarity, since the number picks the
    // glow.
    for (size_t i = 0; i < std::size(glows); ++i) glows[i]->SetActive(i == static_cast<size_t>(rarity));
}

void BossRewardShipPartFX::ShowTier(int tier) {
    currentTier = tier;
    // Tiers count from 0: tier 1 lights the first two stars, tier -1 none.
    for (size_t i = 0; i < Stars.size(); ++i) Stars[i]->SetState(static_cast<int>(i) <= tier);
    if (IsComplete())
        Progress->SetMaxed();
    else
        Progress->SetValues(progress, NeededFor(tier + 1));
}

int BossRewardShipPartFX::NeededFor(int tier) const {
    const ShipPartModifierList& tiers = shipPart->Modifier;
    return tiers.GetFragmentsForTier(tier) - tiers.GetFragmentsForTier(tier - 1);
}

// ---- the bar ----

void BossRewardShipPartFX::OnFadedIn() {
    // Set before the bar starts, because TweenNextTier reports this state at once if the last tier
    // has been reached already.
    state = LoopingFXState::Loop;
    playAnimation(LoopAnim, Speed());
    TweenNextTier();
}

void BossRewardShipPartFX::TweenNextTier() {
    if (!shipPart) return;
    if (IsComplete()) {
        Progress->SetMaxed();
        return Report(state);
    }
    const int needed = NeededFor(currentTier + 1);
    const int before = progress;
    // In the example of SetShipPart, tier 2 needs 20 and 5 are there, so 15 of the 20 new
    // fragments go in now and 5 are left for the next round.
    const int added = std::min(amountLeft, needed - before);
    amountLeft -= added;
    // Advanced before the tween runs, so OnTierTweened already sees the values at its end.
    progress += added;
    Progress->TweenValues(before, progress, needed, 1 / Speed(),
                          engine::Callback<>::Of<&BossRewardShipPartFX::OnTierTweened>(this));
}

void BossRewardShipPartFX::OnTierTweened() {
    const int next = currentTier + 1;
    if (progress < NeededFor(next)) return;
    // Guards the access in case the card has fewer stars than there are tiers.
    if (next < static_cast<int>(Stars.size())) {
        Stars[static_cast<size_t>(next)]->SetState(true);
        Stars[static_cast<size_t>(next)]->Pulse();
    }
    if (amountLeft <= 0) return Report(state);
    // The way to the following tier begins empty. If this was the last tier, TweenNextTier shows
    // the bar as maxed and the fragments left over stay off it.
    currentTier = next;
    progress = 0;
    TweenNextTier();
}

void BossRewardShipPartFX::SendIcons() {
    if (!shipPart) return;
    // ShowIcon only asked for the icon and may still be waiting for it, but the flying icons need
    // it now.
    AssetCache::Instance().EnsureSync(shipPart->PartIcon);
    Fly(Particle, std::min(MaxParticleCount, amount), HudPositionType::GameMenuButton,
        AssetCache::Instance().GetObject(shipPart->PartIcon));
}

}  // namespace velmora::ui
