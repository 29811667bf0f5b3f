/*
 * Keeps the names and numbers of all kinds in one list macro. Whoever needs them passes in a macro
 * of two parameters, which is expanded once for each entry; the enum and the count below and the
 * cases in NameOf are made this way and can't drift apart. A new kind needs an entry here and a
 * class that registers itself under it.
 */
#pragma once

// The number of each kind of transaction. Logs and the backend know a kind by its number, so a number is
// never given to another kind, and kinds that are no longer booked stay readable.

#include <cstdint>
#include <string>

// clang-format off
#define VELMORA_TRANSACTION_TYPES(X) \
    X(InitGame, 1) X(KillLevelEnemy, 2) X(UpgradeShipProperty, 3) X(SetTutorial, 4) X(CompleteSector, 5)   \
    X(UseRepairKit, 6) X(CHEAT_FinishSector, 7) X(AssignTech, 8) X(DailyReward, 9)                         \
    X(CHEAT_SetCrystals, 10) X(CHEAT_SetCredits, 11) X(CHEAT_SetDarkMatter, 12) X(BuyShopBundle, 13)       \
    X(SelectShipPart, 14) X(MarkShipPart, 15) X(MarkTech, 16) X(PremiumPurchase, 17)                       \
    X(OfflineProgression, 18) X(Suspend, 19) X(ObjectiveReward, 20) X(UseTech, 21) X(OpenChest, 22)        \
    X(UseBooster, 23) X(DimensionJump, 24) X(BuyDarkMatterUpgrade, 25) X(CHEAT_SetItems, 26)               \
    X(FreeCrystalsAdViewed, 27) X(MigrateWallet, 28) X(MigrateTutorial, 29) X(MigrateProgress, 30)         \
    X(MigrateShip, 31) X(CHEAT_SetShipConfig, 32) X(MigrateDailyRaffle, 33) X(MigrateContext, 34)          \
    X(Rating, 35) X(UseDoubleCreditsItem, 36) X(BossFailed, 37) X(UseDoubleMGDamageItem, 38)               \
    X(TakeAchievement, 39) X(MarkAchievement, 40) X(DevMsg, 41) X(MigrateDevMsg, 42) X(MigrateBoosts, 43)  \
    X(UseHyperDrive, 44) X(UseBountyRush, 45) X(ReduceBountyRush, 46) X(SetSettings, 47)                   \
    X(MigrateSettings, 48) X(ViewBroadcast, 49) X(MarkPromoPopup, 50) X(ActivatePromo, 51)                 \
    X(DeactivatePromo, 52) X(OneTimeReward, 53) X(SetCurrentChest, 54) X(SetPlayerName, 55)                \
    X(ScrapConverter, 56) X(PremiumPurchase_v2, 57) X(Session, 58) X(CompleteSector_v2, 59)                \
    X(TakeEventReward, 60) X(Suspend_v2, 61) X(OfflineProgression_v2, 62) X(DevMsg_v2, 63)                 \
    X(PremiumPurchase_v3, 64) X(WheelOfFortune, 65) X(InitGame_v2, 66) X(InviteFriend, 67)                 \
    X(MQFriendsMgmtInvite, 68) X(AcceptFriendInvite, 69) X(DenyFriendInvite, 70)                           \
    X(MQFriendsMgmtInviteAccepted, 71) X(MQFriendsMgmtInviteDenied, 72) X(AbortFriendInvite, 73)           \
    X(MQFriendsMgmtInviteAborted, 74) X(CancelFriendship, 75) X(MQFriendsMgmtFriendshipCanceled, 76)       \
    X(SendFriendGift, 77) X(TakeFriendGift, 78) X(RemoveExpiredMQMessages, 79)                             \
    X(AcceptFriendInvite_v2, 80) X(DenyFriendInvite_v2, 81) X(CacheSuggestedFriends, 82)                   \
    X(TakeEventReward_v2, 83) X(EventBossDestroyed, 84) X(EventBossDamage, 85) X(RefillEnergy, 86)         \
    X(ResetEventProgress, 87) X(OpenChest_v2, 88) X(EventBossDestroyed_v2, 89)                             \
    X(CHEAT_ResetEventProgress, 90) X(PremiumPurchase_v4, 91) X(DevMsg_v3, 92)                             \
    X(EventBossDestroyed_v3, 93) X(TechtreeUpgrade, 94) X(OpenEventMapChestTransaction, 95)                \
    X(EventBossDestroyed_v4, 96) X(BuyMineralChest, 97) X(StartResearch, 98) X(ClaimResearch, 99)          \
    X(SpeedupResearch, 100) X(PremiumPurchase_v5, 101) X(BuyMineralChest_v2, 102) X(TrackAdId, 103)        \
    X(InitGame_v3, 104) X(ItemConverter, 105) X(AcceptDSGVO, 106) X(CustomTracking, 107)                   \
    X(EventBossDestroyed_v5, 108) X(UserBehaviour, 109) X(TrackAppsFlyerId, 110) X(TrackPlayerId, 111)     \
    X(InitGame_v4, 112) X(Attribution, 113) X(Attribution_v2, 114)
// clang-format on

namespace velmora::transaction {

// The fixed 32-bit type matches the four bytes that begin each body in the log. It also lets
// Deserialize cast any number it reads, even one without a name, and leave it to the lookup to
// refuse it.
enum class TransactionV1Type : int32_t {
    // Stands outside the list, so it isn't counted and no listed kind may use 0.
    // GetTypeOfTransaction returns it for a class that isn't registered, and Serialize then
    // refuses to write.
    Unknown = 0,
// X(Session, 58) becomes "Session = 58,". The enum itself would accept one number under two names;
// the switch in NameOf is what rejects that. InitGame is 1 and InitGame_v2 is 66: to the log these
// are unrelated kinds, each with its own number.
#define VELMORA_TYPE(name, id) name = id,
    VELMORA_TRANSACTION_TYPES(VELMORA_TYPE)
#undef VELMORA_TYPE
};

// Each entry adds one, whatever its number: two entries give "+1 +1", which is 2. The first plus
// is merely a sign.
#define VELMORA_COUNT(name, id) +1
// Equals the highest number, 114, only while the numbers run from 1 without a gap, so it is no
// safe bound for them after one is left out.
inline constexpr int kTransactionTypes = VELMORA_TRANSACTION_TYPES(VELMORA_COUNT);
#undef VELMORA_COUNT

/// "KillLevelEnemy"; the plain number of an unknown kind.
std::string NameOf(TransactionV1Type type);

}  // namespace velmora::transaction
