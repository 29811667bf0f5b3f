#pragma once

// What the player is given by a chest, the wheel, the calendar, an event or the store. Configuration records
// have formats of their own, which their `Given` converts to rewards. AddTo removes the rewards that the
// transaction can't store, so that the interface shows only those that are given:
//
//     transaction::AddTo(opened, rewards);
//     if (TransactionDBManager::Instance().ApplyTransaction(opened))
//         ShopOpener::ShowRewards(std::make_shared<PremiumRewardConfig>(rewards), ...);

#include <memory>
#include <variant>
#include <vector>

#include "core/BoostTypes.h"
#include "core/ItemTypes.h"

namespace velmora {

class ShipPartConfig;

/// An amount of one thing. For a ship part, the amount counts fragments.
struct Reward {
    using Thing = std::variant<Currency, ConsumableItemType, EnergyTypes, const ShipPartConfig*,
                               PermanentPremiumBoostType>;

    Thing What;
    double Amount = 1;

    /// Null when the thing is of another type.
    template <class T>
    const T* If() const {
        return std::get_if<T>(&What);
    }
};

using Rewards = std::vector<Reward>;

/// One function for each kind of thing: std::visit(ForEach{[](Currency) {...}, [](auto) {...}}, reward.What).
template <class... Functions>
struct ForEach : Functions... {
    using Functions::operator()...;
};
template <class... Functions>
ForEach(Functions...) -> ForEach<Functions...>;

}  // namespace velmora
