/*
 * Turns rewards into cards, grouped by kind, each with an amount, an action and sometimes extra
 * data. A general reward is sorted by the type it holds, then CardOf picks the card, and every
 * path ends in the same basic Add. Nothing is paid out while the list is filled: the actions are
 * only stored, for GetEntry to hand out one by one or for TakeAll to run together.
 */
#include "ui/PremiumRewardConfig.h"

#include "core/config/items/ItemConfig.h"
#include "engine/Numbers.h"
#include "rules/ItemManager.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartBoosterSimulator.h"
#include "rules/ShipPartManager.h"
#include "rules/WalletManager.h"

namespace velmora {

namespace {

using AnimOrder = RewardAnimOrder;

/// The card that all items of a kind share.
AnimOrder CardOf(ConsumableItemType item) {
    using enum ConsumableItemType;
    // Variants that differ only in duration or length share a card, so the card alone doesn't
    // identify the item. SetItem therefore stores the item itself next to it.
    switch (item) {
        case Credits_x2_4h:
        case Credits_x2_20min:
        case Credits_x2_12h:
            return AnimOrder::Creditsx2Item;
        case MG_Damage_x2_4h:
        case MG_Damage_x2_20min:
        case MG_Damage_x2_12h:
            return AnimOrder::MGDamagex2Item;
        case HyperDrive_120sec:
        case HyperDrive_4min:
        case HyperDrive_30sec:
            return AnimOrder::HyperDrive;
        case RepairKit:
            return AnimOrder::ReapirKit;
        case BountyRush_x5:
            return AnimOrder::BountyRush;
        case TimeWarp_24h:
        case TimeWarp_4h:
        case TimeWarp_12h:
            return AnimOrder::TimeWarp;
        case ShipToken_Advanced:
            return AnimOrder::AdvancedToken;
        case ShipToken_Ultimate:
            return AnimOrder::EliteToken;
        case Scrap:
            return AnimOrder::Scrap;
        // EventToken doubles as the answer for "no card of its own"; SetItem relies on this to
        // look up the item's config.
        default:
            return AnimOrder::EventToken;
    }
}

// Any currency other than credits and crystals gets the dark matter card.
AnimOrder CardOf(Currency currency) {
    return currency == Currency::Credits    ? AnimOrder::Credits
           : currency == Currency::Crystals ? AnimOrder::Crystals
                                            : AnimOrder::DarkMatter;
}

// Any energy other than event energy gets the daily card.
AnimOrder CardOf(EnergyTypes energy) {
    return energy == EnergyTypes::EventEnergy ? AnimOrder::EventEnergy : AnimOrder::DailyEnergy;
}

}  // namespace

void PremiumRewardConfig::Add(const Reward& reward) {
    const double amount = reward.Amount;
    // The reward is captured by copy, because the action runs when the card is taken, and the
    // caller's reward may be gone by then.
    const Action seen = [reward] { WalletManager::Instance().Announce(reward); };
    std::visit(ForEach{[&](Currency currency) { Add(CardOf(currency), amount, seen); },
                       [&](ConsumableItemType item) { SetItem(item, amount, seen); },
                       [&](EnergyTypes energy) { Add(CardOf(energy), amount, seen); },
                       [&](const ShipPartConfig* part) {
                           // A reward without a part adds no card, since SetShipPart needs a
                           // reference.
                           if (part) SetShipPart(*part, amount, seen);
                       },
                       [&](PermanentPremiumBoostType boost) {
                           // The three boosts named here have cards; for any other boost nothing
                           // is added.
                           if (boost == PermanentPremiumBoostType::CreditsDoubler)
                               SetPermanentCredits2x(seen);
                           if (boost == PermanentPremiumBoostType::DamageDoubler) SetPermanentDamage2x(seen);
                           if (boost == PermanentPremiumBoostType::ChristmasEPDoubler2017)
                               SetPermanenChristmasEP2x(nullptr, nullptr, seen);
                       }},
               reward.What);
}

void PremiumRewardConfig::SetItem(ConsumableItemType item, double amount, Action action) {
    const AnimOrder card = CardOf(item);
    if (card != AnimOrder::EventToken) {
        EPExtraData picture;  // tells apart items that share a card: for 20 minutes or 4 hours
        picture.EPItemType = item;
        return Add(card, amount, std::move(action), std::move(picture));
    }
    // The card needs the picture, particle and name from the config, so without one the item is
    // skipped and its action is never stored. The amount becomes a whole number here, as the
    // token's count is an int.
    if (const ItemConfig* config = ItemManager::Instance().GetConfigByType(item))
        SetEventToken({config->Image, config->HudParticle, engine::ToInteger<int>(amount),
                       config->HudParticleTarget, config->Name.LocalizedText()},
                      std::move(action));
}

void PremiumRewardConfig::SetEventToken(EventTokenExtraData token, Action action) {
    // Read before the token is moved: arguments are evaluated in no fixed order, so the call must
    // not both read and move it.
    const int count = token.Count;
    Add(AnimOrder::EventToken, count, std::move(action), std::move(token));
}

void PremiumRewardConfig::SetEP(double points, ConsumableItemType pointsType, Action action) {
    EPExtraData extra;
    extra.EPItemType = pointsType;
    // The particle is optional: without a config the card is still added.
    if (const ItemConfig* config = ItemManager::Instance().GetConfigByType(pointsType))
        extra.Particle = config->HudParticle;
    Add(AnimOrder::EP, points, std::move(action), std::move(extra));
}

void PremiumRewardConfig::SetEPReward(EPExtraData points, ConsumableItemType reward, int rewardAmount,
                                      Action action) {
    // Reaching the goal exactly counts. With From 30, Increment 20 and Needed 50 the sum is 50 and
    // WithReward is true; with Increment 19 it is 49 and false. A value set by the caller is
    // overwritten.
    points.WithReward = points.Needed <= points.From + points.Increment;
    if (const ItemConfig* config = ItemManager::Instance().GetConfigByType(reward)) {
        points.RewardImage = config->Image;
        points.Particle = config->HudParticle;
        points.Target = config->HudParticleTarget;
    }
    Add(AnimOrder::EPCircle, rewardAmount, std::move(action), std::move(points));
}

void PremiumRewardConfig::SetPermanenChristmasEP2x(std::shared_ptr<engine::Sprite> image,
                                                   std::shared_ptr<engine::Template> particle,
                                                   Action action) {
    EPExtraData extra;
    extra.RewardImage = std::move(image);
    extra.Particle = std::move(particle);
    Add(AnimOrder::PermanentChristmasXP, 1, std::move(action), std::move(extra));
}

int PremiumRewardConfig::GetEntryCount(AnimOrder kind) const {
    // Find gives null for a kind that was never added, which counts as zero entries.
    const auto* list = entries.Find(kind);
    return list ? static_cast<int>(list->size()) : 0;
}

const PremiumRewardConfig::ConfigEntry* PremiumRewardConfig::GetEntry(AnimOrder kind, int index) const {
    // The count is checked first, so Find can't give null when it is dereferenced. With two
    // entries, indexes 0 and 1 are valid, while -1 and 2 give null.
    return index >= 0 && index < GetEntryCount(kind) ? &(*entries.Find(kind))[static_cast<size_t>(index)]
                                                     : nullptr;
}

void PremiumRewardConfig::TakeAll() const {
    // Goes through the kinds in the order of the enum, not in the order of adding; within a kind
    // the order of adding holds. Done only marks the end and is left out. The inner loop stops at
    // the first null entry.
    for (int kind = 0; kind < static_cast<int>(AnimOrder::Done); ++kind)
        for (int i = 0; const ConfigEntry* entry = GetEntry(static_cast<AnimOrder>(kind), i); ++i)
            if (entry->Transaction) entry->Transaction();
    // These run last, as they do after the last card on the screen. The list isn't emptied, so a
    // second call would run all actions again.
    for (const Action& action : otherTransactions) action();
}

}  // namespace velmora
