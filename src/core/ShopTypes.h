#pragma once

// What the shop sells, and what raffle, chests and the wheel of fortune give.
// Authored data and bought bundles refer to these numbers.

#include <cstdint>

namespace velmora {

enum class PromotionGroup : int32_t { None, StarterKit, CrystalPromo, DarkMatterPromo };

/// When a bundle is on sale. Aliased as `ShopBundleConfig::TimingType`.
enum class ShopBundleTiming : int32_t { None, Event, Specific, Disabled };

/// What a bundle of the booster shop holds. Aliased as `ShopBundleConfig::ShopItemType`.
enum class ShopBundleItemType : int32_t {
    Credits_x2_4h,
    Credits_x2_12h,
    MG_Damage_x2_4h,
    MG_Damage_x2_12h,
    HyperDrive_150s,
    HyperDrive_5min,
    BountyRush_5,
    RepairKit,
    TimeWarp_4h,
    TimeWarp_12h,
    Scrap,
    ShipToken_Advanced,
    ShipToken_Ultimate,
    Regular_EP_Doubler,
};

/// Aliased as `ShopBundleConfig::ShopItemCategories`.
enum class ShopBundleItemCategory : int32_t {
    Credits_x2,
    MG_Damage_x2,
    HyperDrive,
    TimeWarp,
    RepairKit,
    BountyRush,
    Scrap,
    ShipToken_Advanced,
    ShipToken_Ultimate,
    Regular_EP_Doubler,
};

/// What a single shop item gives. Aliased as `ShopItemConfig::ShopItemType`.
enum class ShopItemType : int32_t { MedKit, IdleCreditHour, MissileStorm, Diamond };

/// Aliased as `DailyRaffleConfig::DailyRaffleRewardType`.
enum class DailyRaffleRewardType : int32_t {
    Credits,
    Crystals,
    RepairKit,
    HyperDrive,
    Scrap,
    DoubleMGDamage,
    DoubleCredits,
    BountyRush,
    AdvancedToken,
    EliteToken,
    TimeWarp,
};

enum class FlyingChestType : int32_t { Currency, Item, UpgradeCredits, Energy };

enum class FlyingChestRarity : int32_t { Silver, Gold };

enum class GenericRewardType : int32_t { Currency, Items, UnlockedShipPart };

enum class EventRewardType : int32_t { Currency, Items, UnlockedShipPart, ShipParts };

}  // namespace velmora
