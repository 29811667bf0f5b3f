/*
 * Defines plain value types that describe themselves: each has a Fields template that hands a key
 * and a reference for each of its values to a visitor. An event becomes the data of a
 * BasicTrackingEvent and goes to TrackingManager::persistTrackingEvent, which numbers it and has
 * JsonFields turn it into text. Nested types such as AbilityUsageEntry list their values in the
 * same way. A member that isn't named in Fields isn't visited, so a new value needs both the
 * member and an entry there.
 */
#pragma once

// Events that could be tracked while a player plays. Each record is one line of JSON for the backend's
// tracker: the common fields, and the event's own values in "data".

#include <cstdint>
#include <string>
#include <vector>

#include "rules/BoostManager.h"
#include "rules/ShipManager.h"

namespace velmora {

struct BasicTrackingInfo {
    std::string ev;   // the event: "session_start"
    std::string env;  // the name of the backend's environment
    std::string ab;   // the player's test group
    int32_t ts = 0;   // Unix seconds
    // Overwritten by TrackingManager::persistTrackingEvent with its running number, which starts
    // at 1, so a value set earlier is lost.
    int32_t seq = 0;
    std::string v, iv;  // the game's version now, and when it was installed
    std::string p, ip;  // the platform now, and when it was installed

    // The strings are the keys that the visitor gets, so a member can be renamed without changing
    // them.
    void Fields(auto& f) {
        f("ev", ev), f("env", env), f("ab", ab), f("ts", ts), f("seq", seq);
        f("v", v), f("iv", iv), f("p", p), f("ip", ip);
    }
};

template <class T>
struct BasicTrackingEvent : BasicTrackingInfo {
    T data;

    // Names the base class explicitly, since this Fields hides the inherited one and a plain call
    // would call itself. The common values come first, then data as one nested value.
    void Fields(auto& f) { BasicTrackingInfo::Fields(f), f("data", data); }
};

// Has no values, but still needs an empty Fields, because it is visited as the data of an event
// like the others.
struct SessionStartEvent {
    void Fields(auto&) {}
};
struct SessionEndEvent {
    double duration = 0;  // seconds
    void Fields(auto& f) { f("duration", duration); }
};
struct InstallEvent {
    void Fields(auto&) {}
};

// An element of the abilityUsage lists below; its own Fields lets a visitor go into each element.
struct AbilityUsageEntry {
    std::string ability;
    int32_t count = 0;
    void Fields(auto& f) { f("ability", ability), f("count", count); }
};

struct BossFightEvent {
    int32_t sector = 0, dimension = 0;
    double gameTime = 0, realTime = 0;
    bool result = false;
    ShipLevelData shipLevel;
    int32_t clicks = 0, autoTaps = 0, missileStorms = 0, repairs = 0;
    std::vector<AbilityUsageEntry> abilityUsage;
    // BoostManager::GetPermanantBoostTrackingData builds such a list and leaves out boosts at
    // level 0, so a missing type means that none is owned.
    std::vector<PermanantBoostEntry> boosts;

    void Fields(auto& f) {
        f("sector", sector), f("dimension", dimension), f("gameTime", gameTime), f("realTime", realTime);
        f("result", result), f("shipLevel", shipLevel), f("clicks", clicks), f("autoTaps", autoTaps);
        f("missileStorms", missileStorms), f("repairs", repairs), f("abilityUsage", abilityUsage);
        f("boosts", boosts);
    }
};

// Has no result and no repairs, unlike BossFightEvent; the other values carry the same keys.
struct SectorCompletedEvent {
    int32_t sector = 0, dimension = 0;
    double gameTime = 0, realTime = 0;
    ShipLevelData shipLevel;
    int32_t clicks = 0, autoTaps = 0, missileStorms = 0;
    std::vector<AbilityUsageEntry> abilityUsage;
    std::vector<PermanantBoostEntry> boosts;

    void Fields(auto& f) {
        f("sector", sector), f("dimension", dimension), f("gameTime", gameTime), f("realTime", realTime);
        f("shipLevel", shipLevel), f("clicks", clicks), f("autoTaps", autoTaps);
        f("missileStorms", missileStorms), f("abilityUsage", abilityUsage), f("boosts", boosts);
    }
};

/// The jump into the next dimension.
struct AscensionEvent {
    int32_t dimension = 0, sector = 0;
    double gameTime = 0, realTime = 0, collectedDarkMatter = 0;
    ShipLevelData shipLevel;
    std::vector<PermanantBoostEntry> boosts;

    void Fields(auto& f) {
        f("dimension", dimension), f("sector", sector), f("gameTime", gameTime), f("realTime", realTime);
        f("collectedDarkMatter", collectedDarkMatter), f("shipLevel", shipLevel), f("boosts", boosts);
    }
};
struct PremiumAscensionEvent {
    int32_t dimension = 0, sector = 0;
    std::string type;
    void Fields(auto& f) { f("dimension", dimension), f("sector", sector), f("type", type); }
};

struct AdViewEvent {
    std::string context;
    // Four separate flags that start as false, so one that is never set is reported as false.
    bool dismissed = false, available = false, successful = false, gemsPayed = false;
    void Fields(auto& f) {
        f("context", context), f("dismissed", dismissed), f("available", available);
        f("successful", successful), f("gemsPayed", gemsPayed);
    }
};

struct CurrencyGivenEvent {
    std::string context, currency;
    // A float holds whole numbers exactly up to 16,777,216; above that they are rounded, so
    // 16,777,217 becomes 16,777,216.
    float amount = 0;
    void Fields(auto& f) { f("context", context), f("currency", currency), f("amount", amount); }
};
struct CurrencySpentEvent {
    std::string context, item, currency;
    float amount = 0;
    void Fields(auto& f) {
        f("context", context), f("item", item), f("currency", currency), f("amount", amount);
    }
};
struct PurchaseEvent {
    std::string pid;
    bool sandbox = false;
    std::string currency;
    float amount = 0;
    std::string orderId;
    void Fields(auto& f) {
        f("pid", pid), f("sandbox", sandbox), f("currency", currency), f("amount", amount);
        f("orderId", orderId);
    }
};
/// A pack that each player can buy once.
struct PackPurchaseEvent {
    std::string origin;  // see TrackingContext
    void Fields(auto& f) { f("origin", origin); }
};
struct ShopEvent {
    int32_t dimension = 0, sector = 0;
    std::string context;
    bool purchased = false, premium = false;
    std::vector<std::string> items;
    void Fields(auto& f) {
        f("dimension", dimension), f("sector", sector), f("context", context), f("purchased", purchased);
        f("premium", premium), f("items", items);
    }
};

struct RatingEvent {
    std::string rating;
    int32_t count = 0;
    void Fields(auto& f) { f("rating", rating), f("count", count); }
};
struct BetaUpgradeEvent {
    bool succeed = false;
    void Fields(auto& f) { f("succeed", succeed); }
};
struct DailyRaffleEvent {
    int32_t day = 0;
    std::string type;
    double amount = 0;
    void Fields(auto& f) { f("day", day), f("type", type), f("amount", amount); }
};

}  // namespace velmora
