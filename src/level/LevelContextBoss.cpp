/*
 * Takes the boss fight from the announcement to its result. switchToBossIntroState is the way in,
 * and IntroduceBoss brings the boss to the field. LoseBoss handles both defeat and escape and
 * leads back to the groups, while switchToBossWonState leads through the rewards to the jump. Each
 * result switches the state before anything else, so a fight can't be both won and lost. A victory
 * is booked before its rewards are shown, so the reward screen presents what is already stored.
 */
#include "combat/abilities/AbilityManager.h"
#include "combat/projectiles/ProjectileManager.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/events/EventBus.h"
#include "core/events/GameEvents.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDBManager.h"
#include "level/AchievementNotice.h"
#include "level/InGameTransitionManager.h"
#include "level/LevelContext.h"
#include "level/LevelHud.h"
#include "online/tracking/UserBehaviourTracker.h"
#include "rules/BoostHelper.h"
#include "rules/FightBookings.h"
#include "rules/GameProgressManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipPartBoosterSimulator.h"
#include "rules/TutorialManager.h"
#include "script/CommandGroupHelper.h"

using engine::Answer;
using engine::Routine;
using velmora::balancing::SectorBalancing;
using velmora::statemachine::CommandGroupHelper;
using velmora::transaction::TransactionDBManager;

namespace velmora {

namespace {

void SendBossResult(bool won, int repairsUsed) {
    eventbus::BossFightResultEvent result;
    result.Won = won;
    result.RepairKitCount = repairsUsed;
    EventBus::Instance().Send(result);
}

}  // namespace

// ---- the boss appears ----

void LevelContext::switchToBossIntroState() {
    if (!switchState(ContextState::BossIntro)) return;
    SetInvincible(true);  // shots may still be flying
    // With a delay the level stays in BossIntro, and the ship invincible, until ResumeBossSpawn
    // calls this method again. isChangingPhase keeps a repeated call from starting a second
    // routine.
    if (delayBossSpawn || isChangingPhase) return;
    isChangingPhase = true;
    StartRoutine(IntroduceBoss());
}

void LevelContext::ResumeBossSpawn() {
    delayBossSpawn = false;
    if (state == ContextState::BossIntro) switchToBossIntroState();
}

void LevelContext::onFightBossButtonClicked() {
    // The state is tested here because IsAllowed also permits BossIntro from Achievements. A tap
    // during the start would otherwise bring the boss while Fight still waits for a notice.
    if (state == ContextState::LevelEnemies) switchToBossIntroState();
}

Routine LevelContext::IntroduceBoss() {
    oneTimePreventBossAutoTrigger = false;
    co_await AnnounceBoss();

    const int sector = GameProgressManager::Instance().CurrentSector();
    const Group group = CommandGroupHelper::Instance().GetBossGroup(sector);
    if (group) {
        Answer<> active;
        commandGroupHandler.ActivateGroup(group, -1, active);
        co_await active;
    }
    // Reset before the exits below; if it stayed set, no later boss could be introduced.
    isChangingPhase = false;
    if (!BeginBossFight(sector)) co_return;
    // A missing boss is handled only after BeginBossFight, since BossEscaped can't be reached from
    // BossIntro.
    if (!group) {
        engine::LogError("There is no boss for sector " + std::to_string(sector));
        LoseBoss(ContextState::BossEscaped);
        co_return;
    }
    GameProgressManager::Instance().OnBossFightStarted();
}

// ---- the boss wins, or the player escapes ----

void LevelContext::onEscapeBossButtonClicked() {
    // Ignored in BossLethalDamage, although IsAllowed would permit the escape from there.
    if (state == ContextState::BossFight) LoseBoss(ContextState::BossEscaped);
}

// Records the result at once and leaves only the visible part to the routine, so the booking
// doesn't depend on a sequence reaching its end.
void LevelContext::LoseBoss(ContextState how) {
    if (!switchState(how)) return;
    UserBehaviourTracker::Instance().TrackBossFailed(GameProgressManager::Instance().CurrentSector(),
                                                     how == ContextState::BossEscaped);
    LetBossEscape();
    FightBookings::BossFailed();
    SendBossResult(false, repairsUsed);
    StartRoutine(LeaveBossFight());
}

Routine LevelContext::LeaveBossFight() {
    CloseMenus();
    // Not awaited: the enemies vanish while the escape sequence plays. If they take longer,
    // FightNextGroup waits until the handler has finished killing.
    if (commandGroupHandler.CurrentGroup()) commandGroupHandler.KillActiveGroup({});
    co_await Play(&InGameTransitionManager::ShowBossEscaped);
    ProjectileManager::Instance().KillAll();
    AbilityManager::Instance().ResetAbilities();
    // Must be set before switchLevelEnemyState, whose decision would otherwise bring the boss back
    // at once if the sector is cleared.
    lastBossFailed = true;
    GameProgressManager::Instance().OnBossFightEnded();
    ensurePlayerShip();
    switchLevelEnemyState();
}

// ---- the boss is beaten ----

void LevelContext::switchToBossWonState() {
    if (!switchState(ContextState::BossWon)) return;
    EndBossFight();
    lastBossFailed = false;
    GameProgressManager::Instance().OnBossFightEnded();
    UserBehaviourTracker::Instance().TrackBossCompleted(GameProgressManager::Instance().CurrentSector());

    const auto rewards = std::make_shared<PremiumRewardConfig>();
    rewards->fastMode = fastMode();
    transaction::CompleteSectorTransaction_v2 sector;
    sector.SetBoss(true);
    calculateBossReward(*rewards, sector);
    SendBossResult(true, repairsUsed);
    TutorialManager::Instance().TriggerTutorial();
    if (!TransactionDBManager::Instance().ApplyTransaction(sector)) {
        // No reward was booked, so none is shown. The sector stays cleared, and the player can call the boss
        // again.
        engine::LogError("The victory over the boss can't be booked.");
        // As after a defeat, the boss then doesn't come by himself. The emptied rewards make
        // ShowBossReward skip its screen.
        lastBossFailed = true;
        *rewards = {};
    }
    if (delayBossReward)
        delayedRewardConfig = rewards;
    else
        StartRoutine(ShowBossReward(rewards));
    if (AchievementNotice::Current) AchievementNotice::Current->OnBossFightWon();
}

void LevelContext::ResumeBossReward() {
    delayBossReward = false;
    // The exchange empties the field, so a second call can't show the same rewards again. If no
    // boss has been beaten yet, only the delay is lifted.
    if (state == ContextState::BossWon && delayedRewardConfig)
        StartRoutine(ShowBossReward(std::exchange(delayedRewardConfig, nullptr)));
}

/// Sets each reward twice: in the transaction, and as a card that updates the displays when the player takes
/// it.
void LevelContext::calculateBossReward(PremiumRewardConfig& shown,
                                       transaction::CompleteSectorTransaction_v2& booked) {
    const SectorBalancing& balancing = SectorBalancing::Instance();
    const int sector = GameProgressManager::Instance().CurrentSector();
    const int highest = GameProgressManager::Instance().HighestSector();
    shown.Intro = PremiumRewardConfig::IntroType::BossDefeated;
    // Only booked: no card is added for the dark matter here.
    booked.SetCollectedDarkMatter(
        BoostHelper::CalculateBoostedValue(balancing.GetBossDarkMatter(sector), BoostQueryType::DarkMatter));

    const double credits = BoostHelper::CalculateBoostedValue(balancing.GetBossCredits(sector),
                                                              BoostQueryType::CreditsDropLevel);
    booked.SetCredits(credits);
    shown.Add(Reward{Currency::Credits, credits});

    // Only a boss in the highest sector reached unlocks an ability, so beating an earlier one
    // again doesn't.
    const PlayerShipAbilityConfig* ability =
        sector == highest ? PlayerShipConfigManager::Instance().GetAbilityUnlock(sector) : nullptr;
    if (ability) {
        const int slot = AbilityManager::Instance().GetFreeTechSlot();
        // A negative slot means that none is free. The ability is then still shown, but assigned
        // to no slot, and the card's callback does nothing.
        if (slot >= 0) booked.AssignTech(slot, ability->Id);
        shown.SetAbility(*ability, [slot, id = ability->Id] {
            if (slot >= 0) AbilityManager::Instance().NotifyTechAssigned(slot, id);
        });
    }

    ShipPartBoosterSimulator draws;
    // Drawn once, and both the transaction and the cards read this one result. A second draw could
    // show other parts than those booked.
    draws.DrawInLevel(sector, highest);
    for (const auto& [id, count] : draws.DrawnShipParts()) booked.AddShipPart(id, count);
    if (draws.Scrap() > 0) booked.AddItem(ConsumableItemType::Scrap, engine::ToInteger<int>(draws.Scrap()));
    shown.Add(draws.Drawn());
}

// Takes the pointer by value, so the coroutine's own copy keeps the rewards alive while it waits.
// ResumeBossReward passes a temporary, to which a reference would dangle.
Routine LevelContext::ShowBossReward(std::shared_ptr<PremiumRewardConfig> rewards) {
    // Every boss gives credits. There are none only if the victory couldn't be booked: see
    // switchToBossWonState.
    if (rewards->HasType(RewardAnimOrder::Credits)) co_await ShowRewards(rewards);
    switchToJumpSectorState();
}

}  // namespace velmora
