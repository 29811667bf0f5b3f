#pragma once

// Settings that don't belong to any single thing: the sectors that unlock features, factors, limits, and the
// times of reminders on the phone. There is one such record, assets/Config/Global.json.

#include "core/assets/WeakReference.h"
#include "core/config/ship/ShipFragmentConfig.h"
#include "core/time/TimeAmounts.h"
#include "device/NotificationUtil.h"
#include "engine/Record.h"

namespace velmora {

struct ChangelogConfig {
    WeakPrefetchableReference Popup;

    void Fields(auto& f) { f(FIELDS(Popup)); }
    std::vector<AnyWeakReference> GetWeakReferences() const { return {Popup}; }
};

struct GlobalSectorConfig {
    double BossRewardFactor = 0;
    double LevelHealthFactor = 0;
    double LevelDPSFactor = 0;
    double LevelDamageFactor = 0;

    void Fields(auto& f) {
        f.Required(FIELDS(BossRewardFactor, LevelHealthFactor, LevelDPSFactor, LevelDamageFactor));
    }
};

/// The jump into the next dimension, and the premium jump, which costs more and keeps more. No screen offers
/// the premium jump.
struct DDriveConfig {
    int32_t UnlockSector = 0;
    int32_t PremiumUnlockSector = 0;
    double PremiumSectorFactor = 0;
    double PremiumCost = 0;

    void Fields(auto& f) {
        f.Required(FIELDS(UnlockSector));
        f(FIELDS(PremiumUnlockSector, PremiumSectorFactor, PremiumCost));
    }
};

struct DailyRaffleGlobalConfig {
    int32_t UnlockSector = 0;

    void Fields(auto& f) { f.Required(FIELDS(UnlockSector)); }
};

struct FlyingChestGlobalConfig {
    int32_t UnlockSector = 0;
    float CooldownSeconds = 0;
    float CooldownVariation = 0;

    void Fields(auto& f) {
        f.Required(FIELDS(UnlockSector, CooldownSeconds));
        f(FIELDS(CooldownVariation));
    }
};

struct ObjectivesGlobalConfig {
    int32_t UnlockSector = 0;

    void Fields(auto& f) { f.Required(FIELDS(UnlockSector)); }
};

/// What happens while the player is away, and the reminders of it. Delays are whole hours.
struct OfflineProgressionConfig {
    struct BossNotification {
        int32_t Delay = 0;              // after the ship was stopped; ignored for the first one
        LocalizableTextProperty Fight;  // when the ship lost against a boss
        LocalizableTextProperty New;    // when a boss waits that the player hasn't met

        void Fields(auto& f) {
            f(FIELDS(Delay));
            f.Required(FIELDS(Fight, New));
        }
    };
    struct RewardNotification {
        int32_t Delay = 0;  // from when the player left
        LocalizableTextProperty Text;

        void Fields(auto& f) { f.Required(FIELDS(Delay, Text)); }
    };

    int32_t UnlockSector = 0;
    int32_t MaxSkipableBosses = 0;
    int32_t NotificationMinMinutes = 0;  // no boss reminder comes earlier
    LocalizableTextProperty BossNotificationHeader;
    LocalizableTextProperty BossNotificationHeaderIos;
    std::array<BossNotification, 5> BossNotifications;
    std::array<RewardNotification, 5> RewardNotifications;

    void Fields(auto& f) {
        f.Required(FIELDS(UnlockSector, MaxSkipableBosses, NotificationMinMinutes, BossNotificationHeader,
                          BossNotificationHeaderIos, BossNotifications, RewardNotifications));
    }
};

/// Settings of a program that taps at random, which the game doesn't have. Times are in seconds, the distance
/// is in pixels.
struct GameBotConfig {
    float UpdateCycle = 0;
    float MonkeyTestDistance = 0;
    float TapTime = 0;

    void Fields(auto& f) { f(FIELDS(UpdateCycle, MonkeyTestDistance, TapTime)); }
};

/// Free crystals for watching adverts.
struct AdPackageConfig {
    int32_t CrystalUnlockSector = 0;
    float CrystalAmount = 0;       // not read: WalletManager::FreeGift is always the same
    int32_t CrystalViewCount = 0;  // in each period; at most 10, since no more views are remembered
    float TimeoutHours = 0;        // of a period

    void Fields(auto& f) {
        f.Required(FIELDS(CrystalUnlockSector));
        f(FIELDS(CrystalAmount));
        f.Required(FIELDS(CrystalViewCount, TimeoutHours));
    }
};

struct GlobalPromoConfig {
    int32_t UnlockSector = 0;

    void Fields(auto& f) { f.Required(FIELDS(UnlockSector)); }
};

/// Prices in crystals. Not used.
struct GlobalShopConfig {
    int32_t HyperDrive_2m_Cost = 0;
    int32_t BountyRush_x3_Cost = 0;
    int32_t TimeWarp_24h_Cost = 0;

    void Fields(auto& f) { f(FIELDS(HyperDrive_2m_Cost, BountyRush_x3_Cost, TimeWarp_24h_Cost)); }
};

struct FriendsConfig {
    int32_t MaxFriends = 0;
    int32_t MaxInvitesPerDay = 0;
    int32_t MaxDeletesPerDay = 0;

    void Fields(auto& f) { f.Required(FIELDS(MaxFriends, MaxInvitesPerDay, MaxDeletesPerDay)); }
};

/// Full-screen adverts between two parts of the game. The game shows none at present.
class InterstitialConfig {
public:
    void Fields(auto& f) { f(FIELDS(interstitialCappingTimeSpan, idleTimeSpan, unlockSektor)); }
    /// From unlockSektor on, and only for players of one test group who have never bought anything.
    bool IsUnlocked() const;
    /// The minimum time between two adverts.
    engine::TimeSpan InterstitialCappingTimeSpan() const { return interstitialCappingTimeSpan.Timespan(); }
    /// Without a touch for that long the player counts as idle.
    engine::TimeSpan IdleTimeSpan() const { return idleTimeSpan.Timespan(); }

private:
    datatypes::GameTimeSpan interstitialCappingTimeSpan;
    datatypes::GameTimeSpan idleTimeSpan;
    int32_t unlockSektor = 0;
};

class GlobalConfig : public engine::Record, public IHasWeakReference {
public:
    /// The game can't do without it; the content check makes sure that it is there and whole.
    static const GlobalConfig& Instance();

    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    std::vector<AnyWeakReference> GetWeakReferences() const override { return Changelog.GetWeakReferences(); }

    ChangelogConfig Changelog;
    GlobalSectorConfig SectorConfig;
    DDriveConfig DDrive;
    DailyRaffleGlobalConfig DailyRaffle;
    ShipFragmentConfig ShipFragments;
    FlyingChestGlobalConfig FlyingChests;
    ObjectivesGlobalConfig Objectives;
    OfflineProgressionConfig OfflineProgression;
    GameBotConfig GameBot;
    velmora::AdPackageConfig AdPackageConfig;
    GlobalPromoConfig PromoConfig;
    GlobalShopConfig ShopConfig;
    velmora::FriendsConfig FriendsConfig;
    velmora::InterstitialConfig InterstitialConfig;
    std::shared_ptr<NotificationStyle> DefaultNotificationStyle;
};

}  // namespace velmora
