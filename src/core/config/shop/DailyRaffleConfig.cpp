/*
 * Registers the raffle record, turns an authored entry into the Reward that the player gets, and
 * checks the list. Given maps the raffle's own types to currencies and items, and Check makes sure
 * that the list is as long as some month.
 */
#include "core/config/shop/DailyRaffleConfig.h"

namespace velmora {

REGISTER_RECORD(DailyRaffleConfig);

Reward DailyRaffleReward::Given() const {
    using enum DailyRaffleRewardType;
    switch (Type) {
        case Credits:
            return {Currency::Credits, Amount};
        case Crystals:
            return {Currency::Crystals, Amount};
        case RepairKit:
            return {ConsumableItemType::RepairKit, Amount};
        // The raffle type settles which size of the item is given, and Amount is passed on
        // unchanged: an Amount of 2 becomes a reward of 2 HyperDrive_120sec.
        case HyperDrive:
            return {ConsumableItemType::HyperDrive_120sec, Amount};
        case Scrap:
            return {ConsumableItemType::Scrap, Amount};
        case DoubleMGDamage:
            return {ConsumableItemType::MG_Damage_x2_4h, Amount};
        case DoubleCredits:
            return {ConsumableItemType::Credits_x2_4h, Amount};
        case BountyRush:
            return {ConsumableItemType::BountyRush_x5, Amount};
        case AdvancedToken:
            return {ConsumableItemType::ShipToken_Advanced, Amount};
        // The two enums name this token differently.
        case EliteToken:
            return {ConsumableItemType::ShipToken_Ultimate, Amount};
        case TimeWarp:
            return {ConsumableItemType::TimeWarp_4h, Amount};
    }
    // Reached by a type without a case. As the switch has no default, compilers can warn when a
    // new type isn't handled.
    return {};
}

void DailyRaffleConfig::Check(std::vector<std::string>& complaints) const {
    if (Rewards.size() < 28 || Rewards.size() > 31)
        complaints.push_back("no month has " + std::to_string(Rewards.size()) + " days");
    // Given would convert credits, so this check is what keeps them out of the lists. Each such
    // entry adds a complaint of its own.
    for (const DailyRaffleReward& reward : Rewards)
        if (reward.Type == DailyRaffleRewardType::Credits)
            complaints.push_back("the raffle can't give credits");
}

}  // namespace velmora
