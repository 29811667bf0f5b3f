#pragma once

// What a player is given, whoever gives it: a chest, the wheel, the calendar, an event, the store. Authored
// records tell it in forms of their own (their `Given` makes rewards of them). A transaction takes what its
// record can hold, and the interface shows all of them alike:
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

/// An amount of one thing. Of a part of the ship, these are fragments.
struct Reward {
    using Thing = std::variant<Currency, ConsumableItemType, EnergyTypes, const ShipPartConfig*,
                               PermanentPremiumBoostType>;

    Thing What;
    double Amount = 1;

    /// None when it is something else.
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
