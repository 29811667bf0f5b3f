#include "screens/achievements/AchievementContext.h"

#include "actions/RewardTransactions.h"
#include "combat/abilities/AbilityManager.h"
#include "gamedb/TransactionDBManager.h"
#include "online/account/GooglePlayPlugin.h"
#include "rules/AchievementConfigManager.h"
#include "rules/AchievementManager.h"
#include "rules/BoostManager.h"
#include "rules/GameProgressManager.h"
#include "rules/ShipManager.h"
#include "rules/WalletManager.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(AchievementContext);

void AchievementContext::OnActivate() {
    using Self = AchievementContext;
    Listen<&Self::OnShipUpgraded>(ShipManager::Instance().ShipPropertyUpgraded);
    Listen<&Self::OnSectorProgress>(GameProgressManager::Instance().SectorProgressChanged);
    Listen<&Self::OnSectorChanged>(GameProgressManager::Instance().SectorChanged);
    Listen<&Self::OnCreditsIncreased>(WalletManager::Instance().CreditsIncreased);
    Listen<&Self::OnInventoryChanged>(WalletManager::Instance().InventoryChanged);
    Listen<&Self::OnTechUsed>(AbilityManager::Instance().TechUsed);
    Listen<&Self::OnBoostsUpdated>(BoostManager::Instance().BoostsUpdated);
}

// ---- events that can raise a rank ----

void AchievementContext::OnShipUpgraded() {
    using enum AchievementType;
    for (const auto type : {Upgrade_MG, Upgrade_Missile, Upgrade_Tech, Upgrade_Hull}) Examine(type);
}

void AchievementContext::OnSectorChanged() {
    Examine(AchievementType::Reach_Sector);
    Examine(AchievementType::Dimension_Jumps);
}

void AchievementContext::OnTechUsed() {
    using enum AchievementType;
    for (const auto type : {Used_Bomb, Used_Laser_Beam, Used_Gatling, Used_Deflect, Used_Burst, Used_IonStorm,
                            Used_Drones, Used_Techs})
        Examine(type);
}

void AchievementContext::OnBossFightWon() {
    Examine(AchievementType::Bosses_Killed);
    Examine(AchievementType::Collected_Fragments);
}

void AchievementContext::Examine(AchievementType type) {
    const AchievementRank rank = AchievementManager::Instance().HasUnlocked(type);
    if (rank == AchievementRank::None) return;
    ShowNotify(type, rank, {});
    AchievementUnlocked();
}

// ---- the notice ----

/// The rank is marked as announced first, so that it isn't announced again while its notice waits in the
/// queue. If the mark can't be saved, the rank is announced another time.
void AchievementContext::ShowNotify(AchievementType type, AchievementRank rank, Callback<> callback) {
    const auto config = std::make_shared<AchievementUnlockedConfig>();
    config->achievement = AchievementConfigManager::Instance().GetByType(type);
    config->rank = rank;
    if (!transaction::TransactionDBManager::Instance().ApplyTransaction(
            transaction::MarkAchievementTransaction(config->achievement->Id, rank)))
        return callback();
    if (config->achievement->isExternal(rank))
        GooglePlayPlugin::UnlockAchievement(config->achievement->GetGoogleId(rank));
    ScreenController* layer = LayerFor(AchievementNotification, ScreenType::UI_FX_Overlay);
    if (!layer) return callback();

    config->EndedCallback = Callback<>::Do(layer, [layer, callback] { layer->PopScreen(callback); });
    layer->QueueScreen(AssetCache::Instance().GetObject(AchievementNotification), config);
}

}  // namespace velmora::ui
