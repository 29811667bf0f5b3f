#pragma once

// Estimates for a player who always buys the next level of whatever is cheapest. Each offer has a level and
// knows its NextPrice; where prices are equal, the first one is bought. There must be at least one offer.

#include <algorithm>

namespace velmora::CheapestFirst {

template <class Offers>
auto& Cheapest(Offers& offers) {
    return *std::ranges::min_element(offers, {}, [](const auto& offer) { return offer.NextPrice(); });
}

/// Buys until the money is spent, but no more than a good hundred levels.
template <class Offers>
void Spend(Offers& offers, double money) {
    constexpr int most = 101;
    for (int i = 0; i < most; ++i) {
        auto& next = Cheapest(offers);
        const double price = next.NextPrice();
        if (!(money >= price)) return;  // also when one of them is NaN
        money -= price;
        ++next.level;
    }
}

/// Buys that many levels and returns their total price.
template <class Offers>
double Buy(Offers& offers, int count) {
    double sum = 0;
    for (int i = 0; i < count; ++i) {
        auto& next = Cheapest(offers);
        sum += next.NextPrice();
        ++next.level;
    }
    return sum;
}

}  // namespace velmora::CheapestFirst
