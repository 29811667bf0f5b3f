/*
 * Leads the level through its start, the groups of enemies, the replacement of a lost ship, and
 * the beginning and end of the fast modes. switchLevelEnemyState is the hub to which the phases
 * return; through onCommandGroupCompleted it chooses the jump, the boss or another group. Each
 * phase begins with switchState and gives up if that refuses, so two events can't both lead the
 * level on. The coroutines wait for menus, fades and groups, and meanwhile other events may change
 * the state, so it is tested again before they act.
 */
#include "level/LevelContext.h"

#include "combat/abilities/AbilityManager.h"
#include "core/Phase.h"
#include "core/config/events/EventConfig.h"
#include "core/scene/InterSceneContext.h"
#include "core/scene/ScreenFader.h"
#include "core/time/TimeManager.h"
#include "engine/Log.h"
#include "level/AchievementNotice.h"
#include "level/BountyRushContext.h"
#include "level/HyperDriveContext.h"
#include "level/LevelHud.h"
#include "rules/AchievementManager.h"
#include "rules/EventConfigManager.h"
#include "rules/FightBookings.h"
#include "rules/GameProgressManager.h"
#include "rules/PromotionManager.h"
#include "rules/SectorBalancing.h"
#include "rules/TutorialManager.h"
#include "script/CommandGroupHelper.h"
#include "ui/ShopOpener.h"

using engine::Answer;
using engine::Routine;
using velmora::balancing::SectorBalancing;
using velmora::statemachine::CommandGroupHelper;

namespace velmora {

REGISTER_COMPONENT(LevelContext, Phase::Level);

// ---- states ----

bool LevelContext::IsAllowed(ContextState from, ContextState to) const {
    using enum LevelState;
    // A pair that isn't listed is refused, and from == to is among those. A new phase needs its
    // own case and also a place in the list of the phase before it.
    switch (from) {
        case Init:
            return to == IdleLoot;
        case IdleLoot:
            return to == PromoPopup;
        case PromoPopup:
            return to == Achievements;
        case Achievements:
            return to == LevelEnemies || to == BossIntro;
        case LevelEnemies:
            return to == BossIntro || to == JumpSector || to == PlayerDied;
        case BossIntro:
            return to == BossFight;
        case BossFight:
            return to == BossWon || to == BossLethalDamage || to == BossLost || to == BossEscaped;
        // The only phase after BossFight that can return to it directly.
        case BossLethalDamage:
            return to == BossLost || to == BossEscaped || to == BossFight;
        case BossWon:
            return to == JumpSector;
        case BossLost:
        case BossEscaped:
        case JumpSector:
        case PlayerDied:
            return to == LevelEnemies;
    }
    return false;
}

bool LevelContext::fastMode() const {
    return HyperDriveContext::IsRunning() || BountyRushContext::Instance().IsActive();
}

// ---- the start of the fight ----

void LevelContext::OnStart() {
    ForgetFriendsShip();
    if (const auto& display = SectorProgressDisplay::Current) {
        Listen<&LevelContext::onFightBossButtonClicked>(display->BossButtonClicked);
        display->ShowProgressBar();
    }
    // Must be set before onCommandGroupCompleted first runs, since that reads it to decide whether
    // the boss comes without a tap. IntroduceBoss resets it.
    oneTimePreventBossAutoTrigger = GameProgressManager::Instance().SectorCompleted();
    updateLeaderboard();
    if (HyperDriveContext* drive = HyperDriveContext::Instance())
        Listen<&LevelContext::onHyperDriveChanged>(drive->Changed);
    BeginAnew();
}

Routine LevelContext::Fight() {
    if (!switchState(ContextState::IdleLoot)) co_return;
    co_await ShowRewardsOfLastScene();
    if (!switchState(ContextState::PromoPopup)) co_return;
    co_await ShowPromotion();
    if (!switchState(ContextState::Achievements)) co_return;
    co_await AnnounceAchievements();

    const GameProgressManager& progress = GameProgressManager::Instance();
    // In a fast mode, a cleared sector with a boss goes straight from Achievements to the boss,
    // without the tutorial trigger and the choice of a group that LevelEnemies brings.
    if (fastMode() && progress.SectorCompleted() &&
        SectorBalancing::Instance().HasBoss(progress.CurrentSector()))
        switchToBossIntroState();
    else
        switchLevelEnemyState();
    OpenEventMenu();
}

void LevelContext::OpenEventMenu() {
    const auto id = util::InterSceneContext::Instance().Take<std::string>(util::SceneKeys::GameOpenEventMenu);
    const auto event = EventConfigManager::Instance().GetById(id);
    if (event && event->IsActive() && EventMenus::Current) EventMenus::Current->OpenBossMap(id);
}

Routine LevelContext::ShowRewardsOfLastScene() {
    util::InterSceneContext& scenes = util::InterSceneContext::Instance();
    // The first reward found ends the loop. Ascension therefore goes before the idle reward, whose
    // key isn't even taken in that case.
    for (const char* key : {util::SceneKeys::AscensionFxConfig, util::SceneKeys::IdleRewardFxConfig}) {
        const auto rewards = scenes.Take<std::shared_ptr<PremiumRewardConfig>>(key);
        if (!rewards) continue;
        Answer<> taken;
        ShopOpener::ShowRewards(rewards, taken);
        co_await taken;
        co_return;
    }
}

Routine LevelContext::ShowPromotion() {
    // Taken before the other conditions are tested, so the flag is read at each start even if no
    // popup may be shown.
    const bool wasAway =
        util::InterSceneContext::Instance().Take<bool>(util::SceneKeys::IdleRewardSceneActive);
    if (!wasAway || !ShopOpener::Current || !PromotionManager::Instance().CanShowPopupToday()) co_return;
    Answer<> closed;
    ShopOpener::Current->OpenPromoShop(true, false, closed);
    co_await closed;
}

Routine LevelContext::AnnounceAchievements() {
    AchievementManager& achievements = AchievementManager::Instance();
    // Shows one notice at a time. The notice object is looked up again in each round, because it
    // may be gone after the wait.
    while (AchievementNotice::Current) {
        const AchievementType type = achievements.HasUnlocked();
        if (type == AchievementType::None) co_return;
        const AchievementRank rank = achievements.HasUnlocked(type);
        Answer<> seen;
        AchievementNotice::Current->ShowNotify(type, rank, seen);
        co_await seen;
        if (achievements.HasUnlocked(type) == rank) co_return;  // not saved as seen: would repeat for ever
    }
}

// ---- the sector ----

void LevelContext::OnUpdate() {
    FightContext::OnUpdate();
    // The state test keeps the drive from counting kills during a boss fight or a jump.
    if (state != ContextState::LevelEnemies || !HyperDriveContext::IsRunning()) return;
    HyperDriveContext::Instance()->UpdateContext(TimeManager::DeltaTime());
    // During a drive no group is fought whose end could trigger the decision, so it is triggered
    // here as soon as the booked kills complete the sector.
    if (GameProgressManager::Instance().SectorCompleted()) onCommandGroupCompleted();
}

void LevelContext::EnableAutoTriggerLevelEnemies() {
    autoTriggerLevelEnemies = true;
    if (state == ContextState::LevelEnemies) switchLevelEnemyState();  // other states lead to it later
}

void LevelContext::switchLevelEnemyState() {
    if (!switchState(ContextState::LevelEnemies)) return;
    EndCutscene();
    // Comes before the decision below, which reads flags that scripts can change.
    TutorialManager::Instance().TriggerTutorial();
    onCommandGroupCompleted();
}

/// Also called when the fight starts or continues: decides what comes next.
void LevelContext::onCommandGroupCompleted() {
    HealShip();
    // In a boss fight the completed group was the boss, so its end is the victory.
    if (state == ContextState::BossFight) return switchToBossWonState();
    if (state != ContextState::LevelEnemies || !autoTriggerLevelEnemies) return;
    if (BountyRushContext::Instance().IsActive()) return bountyRushToNextBoss();

    const bool isDriving = HyperDriveContext::IsRunning();
    const bool hasBoss = SectorBalancing::Instance().HasBoss(GameProgressManager::Instance().CurrentSector());
    const bool isCleared = GameProgressManager::Instance().SectorCompleted();
    // After a lost fight the result is false, and the boss waits for his button. In a drive it is
    // true whatever the two flags say.
    const bool bossComesByHimself = isDriving || (!lastBossFailed && !oneTimePreventBossAutoTrigger);

    if (isCleared && !hasBoss) {
        // If the booking fails, the fight goes on: with another group, or in a drive with the next
        // frame, when OnUpdate gets here again.
        if (FightBookings::CompleteSector()) return switchToJumpSectorState();
    } else if (isCleared && bossComesByHimself) {
        return switchToBossIntroState();
    }
    if (isDriving) return;  // the hyper drive clears the sector without groups
    // The boss waits for a tap, and groups keep coming behind the active button until then.
    if (isCleared && hasBoss && SectorProgressDisplay::Current)
        SectorProgressDisplay::Current->ActivateFightBossButton();
    StartRoutine(FightNextGroup());
}

Routine LevelContext::FightNextGroup() {
    while (commandGroupHandler.State() == HandlerState::Killing) co_await engine::EndOfFrame{};
    // The wait may have taken many frames. A group may already be on the field, since more than
    // one call can start this routine, or a drive may have begun, which needs an empty field.
    if (state != ContextState::LevelEnemies || !IsFieldClear() || HyperDriveContext::IsRunning()) co_return;
    const Group group = CommandGroupHelper::Instance().GetRandomLevelGroup();
    if (!group) {
        engine::LogError("There is no group of enemies for sector " +
                         std::to_string(GameProgressManager::Instance().CurrentSector()));
        co_return;
    }
    const int left = GameProgressManager::Instance().LeftEnemiesInSector();
    Answer<> active;
    // With 7 enemies left the group gets 7. In a cleared sector 0 are left, and it gets -1, the
    // same value as a boss group.
    commandGroupHandler.ActivateGroup(group, left > 0 ? left : -1, active);
    co_await active;
    if (state != ContextState::LevelEnemies) co_return;
    // A fresh counter for each group, based on the current sector. It has to be ready before the
    // ship becomes vulnerable, since IsDamageAllowedForGroup asks it about each hit.
    dpsCounter = util::DPSCounter(
        SectorBalancing::Instance().GetEnemyDPS(GameProgressManager::Instance().CurrentSector()));
    SetInvincible(false);
}

// A boss may do any damage, enemies of a group only as much as the counter admits. In the other
// states no damage is allowed.
bool LevelContext::IsDamageAllowedForGroup(double damage) const {
    if (state == ContextState::BossFight) return true;
    return state == ContextState::LevelEnemies && dpsCounter.IsDamgeAllowed(damage);
}

// For scripts. A group that comes while another is on the field is refused, not queued; a null
// group is ignored.
void LevelContext::TriggerGroup(const Group& group) {
    if (!IsFieldClear())
        return engine::LogError(
            "[LevelContext:TriggerGroup] Cannot trigger CommandGroup, because another one is active.");
    if (group) commandGroupHandler.ActivateGroup(group, -1, {});
}

// ---- the ship ----

void LevelContext::onPlayerDied(Destructible&) {
    // PlayerDied can be reached only from LevelEnemies, so a ship lost to a boss is not replaced
    // this way.
    if (switchState(ContextState::PlayerDied)) StartRoutine(ReplaceShip());
}

Routine LevelContext::ReplaceShip() {
    // A fade here would replace the fade to black of a scene change, whose callback would then never come.
    while (IsLeaving()) co_await engine::EndOfFrame{};
    Answer<> dark, light;
    StartCutscene();
    if (ShipLost) ShipLost->Play();
    ScreenFader::ToBlack(2, dark);
    co_await dark;
    // Started beside the loop instead of being awaited, because the loop has to reset the time
    // factor in each frame until the field is clear.
    StartRoutine(ClearField());
    while (!IsFieldClear()) {
        // The player may open a menu on the dark screen. It would pause the game, and the enemies would never
        // finish fading out.
        TimeManager::Instance().SetTimeFactor(1);
        co_await engine::EndOfFrame{};
    }
    CloseMenus();

    if (MenuHints::Current) MenuHints::Current->TriggerUpgradeNowHighlight();
    AbilityManager::Instance().ResetAbilities();
    // The ships are exchanged while the screen is still dark, so the change isn't seen.
    destroyPlayerShip();
    ensurePlayerShip();
    ScreenFader::ToTransparent(2, light);
    co_await light;
    switchLevelEnemyState();
}

// ---- modes ----

void LevelContext::onHyperDriveChanged() {
    // Other phases need no reaction: when they return to LevelEnemies, onCommandGroupCompleted
    // asks for itself whether the drive runs.
    if (state != ContextState::LevelEnemies) return;
    if (HyperDriveContext::IsRunning())
        StartRoutine(ClearField());
    else
        switchLevelEnemyState();
}

void LevelContext::onBountyRushChanged() {
    FightContext::onBountyRushChanged();
    if (state == ContextState::LevelEnemies && BountyRushContext::Instance().IsActive())
        StartRoutine(StartRush());
}

Routine LevelContext::StartRush() {
    // Set before the wait, so that the ship can't be lost while the field is being cleared.
    SetInvincible(true);
    co_await ClearField();
    if (state == ContextState::LevelEnemies) bountyRushToNextBoss();
}

}  // namespace velmora
