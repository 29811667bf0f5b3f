/*
 * Compares the remaining time of a temporary boost with the running state in each update, and
 * starts or stops the drive when they differ. Start and stop are mirror images: both change the
 * same boosts, the background's speed and the speed lines, and both fire Changed last, so that a
 * listener already sees the new state. The counting of kills is separate: LevelContext::OnUpdate
 * calls UpdateContext, so the drive can be active while nothing is counted, as in a boss fight.
 */
#include "level/HyperDriveContext.h"

#include <algorithm>

#include "combat/visuals/Hyperspeed.h"
#include "combat/visuals/LevelBackgroundManager.h"
#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/Numbers.h"
#include "level/LevelHud.h"
#include "rules/BoostHelper.h"
#include "rules/BoostManager.h"
#include "rules/FightBookings.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "ui/ScreenController.h"

namespace velmora {

REGISTER_COMPONENT(HyperDriveContext, Phase::Level);

using balancing::SectorBalancing;

float HyperDriveContext::SecondsLeft() const {
    return static_cast<float>(BoostManager::Instance().GetRemainingTime(TemporaryBoostType::HyperDrive));
}

// Time added while the drive runs only prolongs it, because neither branch applies. A direct call
// of StopHyperDrive with time left lasts until the next update, which starts the drive again.
void HyperDriveContext::OnUpdate() {
    const bool shouldRun = SecondsLeft() > 0;
    if (shouldRun && !isActive) {
        StartHyperDrive();
    } else if (!shouldRun && isActive) {
        StopHyperDrive();
        if (MenuHints::Current) MenuHints::Current->SetAutoUpgradeBadge(false);
    }
}

void HyperDriveContext::StartHyperDrive() {
    if (isActive) return;
    isActive = true;
    BoostManager& boosts = BoostManager::Instance();
    boosts.AddTemporaryMultiplicatorBoost(
        BoostType::WeaponDamageInc, BoostHelper::CalculateBoostedValue(1, BoostQueryType::HyperDriveDamage));
    boosts.AddTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
    if (auto* background = LevelBackgroundManager::Instance()) background->SetSpeedFactor(5);
    if (Hyperspeed* lines = Hyperspeed::SpeedlinesInstance()) lines->FadeIn(false, {});
    Changed();
}

void HyperDriveContext::StopHyperDrive() {
    if (!isActive) return;
    isActive = false;
    BoostManager& boosts = BoostManager::Instance();
    boosts.ClearTemporaryMultiplicatorBoost(BoostType::WeaponDamageInc);
    boosts.RemoveTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
    if (auto* background = LevelBackgroundManager::Instance()) background->SetSpeedFactor(1);
    if (Hyperspeed* lines = Hyperspeed::SpeedlinesInstance()) lines->FadeOut(false, {});
    Changed();
}

void HyperDriveContext::UpdateContext(float deltaTime) {
    constexpr float step = 0.1f;
    constexpr double mostKills = 2;  // per step; with more, sectors would flash by
    elapsedTime += deltaTime;
    // At most one step is counted per call. After a frame of 0.25 s, 0.15 s remain, and the next
    // call counts the second step.
    if (elapsedTime <= step) return;
    elapsedTime -= step;

    const int sector = GameProgressManager::Instance().CurrentSector();
    const double health = SectorBalancing::Instance().GetEnemyHealth(sector);
    // The damage of one step in units of enemies: 500 DPS against 200 health gives 500 * 0.1 / 200
    // = 0.25, so the sum reaches one after four steps. 10000 DPS would give 5 and is cut to 2.
    // Without health there is nothing to divide by, and nothing is added.
    if (health > 0)
        killedEnemies += std::min(mostKills, ShipManager::Instance().CurrentDPS() * step / health);
    const int kills = engine::ToInteger<int>(killedEnemies);
    if (kills < 1) return;
    killedEnemies -= kills;
    // With 2 kills but 1 enemy left in the sector, 1 is booked and the other is dropped, since
    // both are already subtracted.
    FightBookings::Kill(std::min(kills, GameProgressManager::Instance().LeftEnemiesInSector()),
                        FightBookings::KillContext::HyperDrive);
    ShowExplosion();
}

void HyperDriveContext::ShowExplosion() const {
    if (Explosions.empty()) return;
    engine::Random& random = engine::TheRandom();
    const auto& explosion = random.OneOf(Explosions);
    const engine::vec3 place{random.Float(-25, 25), 0, random.Float(10, 50)};
    PooledObjectManager::Instance().GetObject(explosion, place);
    // Flying icons would raise the HUD element that they fly to above an open menu.
    const ScreenController* menus = ScreenController::MenuInstance();
    const bool isCovered = menus && menus->ScreenCount() > 0;
    if (CreditParticles && FlyingIcons::Current && !isCovered)
        FlyingIcons::Current->SpawnParticles(CreditParticles, place, random.Int(3, 5),
                                             HudPositionType::ShipUI);
}

}  // namespace velmora
