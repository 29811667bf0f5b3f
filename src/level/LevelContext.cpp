#include "level/LevelContext.h"

#include "combat/abilities/AbilityManager.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/ship/PlayerShipHelper.h"
#include "core/Phase.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/pools/PooledObjectManager.h"
#include "core/scene/InterSceneContext.h"
#include "core/scene/ScreenFader.h"
#include "core/time/TimeManager.h"
#include "engine/EnumNames.h"
#include "engine/Log.h"
#include "level/AchievementNotice.h"
#include "level/BountyRushContext.h"
#include "level/HyperDriveContext.h"
#include "level/InGameTransitionManager.h"
#include "level/LevelHud.h"
#include "level/SectorBookings.h"
#include "rules/AchievementManager.h"
#include "rules/BoostManager.h"
#include "rules/FightTime.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "rules/PromotionManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "rules/TutorialManager.h"
#include "script/CommandGroupHelper.h"
#include "ui/ScreenController.h"
#include "ui/ShopOpener.h"

using engine::Answer;
using engine::Callback;
using engine::Routine;
using velmora::balancing::SectorBalancing;
using velmora::statemachine::CommandGroupHelper;

namespace velmora {

REGISTER_COMPONENT(LevelContext, Phase::Level);

// ---- states ----

namespace {

bool IsAllowed(LevelState from, LevelState to) {
    using enum LevelState;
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

}  // namespace

bool LevelContext::switchState(ContextState next) {
    if (next == state) return true;
    if (!IsAllowed(state, next)) {
        engine::LogError("[LevelContext] Not allowed transition from " +
                         std::string(engine::EnumName(state)) + " to " + std::string(engine::EnumName(next)));
        return false;
    }
    state = next;
    StateChanged(next);
    return true;
}

bool LevelContext::fastMode() const {
    return HyperDriveContext::IsRunning() || BountyRushContext::Instance().IsActive();
}

void LevelContext::StartCutscene() { TimeManager::SetCutsceneActive(true); }
void LevelContext::EndCutscene() { TimeManager::SetCutsceneActive(false); }

void LevelContext::CloseMenus() {
    if (ScreenController* menus = ScreenController::MenuInstance()) {
        for (int i = menus->OverlayCount(); i > 0; --i) menus->PopOverlay();
        menus->ClearScreens();
    }
    TimeManager::Instance().SetTimeFactor(1);
}

Routine LevelContext::Play(Transition transition) {
    InGameTransitionManager* transitions = InGameTransitionManager::Instance();
    if (!transitions) co_return;
    Answer<> ended;
    (transitions->*transition)(fastMode(), ended);
    co_await ended;
}

std::string LevelContext::AbilityInSlot(int32_t slot) const {
    const PlayerShipAbilityConfig* ability = AbilityManager::Instance().GetAbilityInSlot(slot);
    return ability ? ability->Id : std::string();
}

// ---- the way into the fight ----

void LevelContext::OnCreate() {
    if (instance) return Owner().Destroy();
    instance = this;
    FireGate::Current = this;
    LevelWorld::Current = this;
}

void LevelContext::OnStart() {
    ForgetFriendsShip();
    TimeManager::Instance().SetTimeFactor(1);
    StartCutscene();

    EnemyManager::Instance().Reset();
    TutorialManager::Instance().RegisterToGameEvents();
    TutorialManager::Instance().Reset();
    BoostManager::Instance().ResetTemporaryBoosts();
    ShipManager::Instance().SetDpsDirty();
    PromotionManager::Instance().CheckActivePromotion();
    GameProgressManager::Instance().ResetBossFightState();

    commandGroupHandler.GroupCompleted +=
        Callback<statemachine::CommandGroupHandler&>::Of<&LevelContext::OnGroupCompleted>(this);
    if (const auto& display = SectorProgressDisplay::Current) {
        Listen<&LevelContext::onFightBossButtonClicked>(display->BossButtonClicked);
        Listen<&LevelContext::onEscapeBossButtonClicked>(display->EscapeButtonClicked);
        display->ShowProgressBar();
        display->ClearBossButtons();
    }
    oneTimePreventBossAutoTrigger = GameProgressManager::Instance().SectorCompleted();
    if (HyperDriveContext* drive = HyperDriveContext::Instance())
        Listen<&LevelContext::onHyperDriveChanged>(drive->Changed);
    Listen<&LevelContext::onBountyRushChanged>(BountyRushContext::Instance().Changed);
    UpdateRushBoost();
    // A player who came back while this scene was loading is on the way to the earnings of the time away.
    if (Lifecycle::Instance().State() == LifecycleState::Level)
        GameContext::Instance().ClearPendingIdleReward();
    StartRoutine(Begin());
}

/// It was lent for one event only.
void LevelContext::ForgetFriendsShip() {
    ShipManager& ship = ShipManager::Instance();
    ship.ClearOverriddenShipParts();
    ship.ClearOverriddenShipProperties();
    ship.ClearOverriddenFragments();
    AbilityManager::Instance().ClearOverriddenTechs();
    BoostManager::Instance().ClearOverridenPermanentBoost();
}

Routine LevelContext::Begin() {
    Answer<> assetsLoaded, poolsFilled, visible;
    PlayerShipHelper::EnsurePlayerShipAssets(assetsLoaded);
    co_await assetsLoaded;
    PooledObjectManager::Instance().AddPrefetchCompletedCallback(poolsFilled);
    co_await poolsFilled;
    ensurePlayerShip();
    if (GameProgressManager::Instance().HighestSector() <= 1) TutorialManager::Instance().TriggerTutorial();
    // Who leaves already has begun to draw the curtain, and waits for it.
    if (Lifecycle::Instance().State() != LifecycleState::Level) co_return;
    ScreenFader::ToTransparent(0.5f, visible);
    co_await visible;

    if (!switchState(ContextState::IdleLoot)) co_return;
    co_await ShowRewardsOfLastScene();
    if (!switchState(ContextState::PromoPopup)) co_return;
    co_await ShowPromotion();
    if (!switchState(ContextState::Achievements)) co_return;
    co_await AnnounceAchievements();

    const GameProgressManager& progress = GameProgressManager::Instance();
    if (fastMode() && progress.SectorCompleted() &&
        SectorBalancing::Instance().HasBoss(progress.CurrentSector()))
        switchToBossIntroState();
    else
        switchLevelEnemyState();
}

Routine LevelContext::ShowRewardsOfLastScene() {
    util::InterSceneContext& scenes = util::InterSceneContext::Instance();
    for (const char* key : {util::SceneKeys::AscensionFxConfig, util::SceneKeys::IdleRewardFxConfig}) {
        const auto rewards = scenes.Get<std::shared_ptr<PremiumRewardConfig>>(key);
        if (!rewards) continue;
        scenes.Clear(key);
        Answer<> taken;
        ShopOpener::ShowRewards(rewards, taken);
        co_await taken;
        co_return;
    }
}

Routine LevelContext::ShowPromotion() {
    util::InterSceneContext& scenes = util::InterSceneContext::Instance();
    const bool wasAway = scenes.Has(util::SceneKeys::IdleRewardSceneActive);
    scenes.Clear(util::SceneKeys::IdleRewardSceneActive);
    if (!wasAway || !ShopOpener::Current || !PromotionManager::Instance().CanShowPopupToday()) co_return;
    Answer<> closed;
    ShopOpener::Current->OpenPromoShop(true, false, closed);
    co_await closed;
}

Routine LevelContext::AnnounceAchievements() {
    AchievementManager& achievements = AchievementManager::Instance();
    for (AchievementType type;
         AchievementNotice::Current && (type = achievements.HasUnlocked()) != AchievementType::None;) {
        Answer<> seen;
        AchievementNotice::Current->ShowNotify(type, achievements.HasUnlocked(type), seen);
        co_await seen;
    }
}

// ---- the sector ----

void LevelContext::OnUpdate() {
    const float deltaTime = TimeManager::DeltaTime();
    if (!TimeManager::CutsceneActive()) FightTime::AddTimePassed(deltaTime);
    dpsCounter.IncrementTime(deltaTime);

    if (state != ContextState::LevelEnemies || !HyperDriveContext::IsRunning()) return;
    HyperDriveContext::Instance()->UpdateContext(deltaTime);
    if (GameProgressManager::Instance().SectorCompleted()) onCommandGroupCompleted();
}

void LevelContext::EnableAutoTriggerLevelEnemies() {
    autoTriggerLevelEnemies = true;
    if (state == ContextState::LevelEnemies) switchLevelEnemyState();  // all other ways lead there anyway
}

void LevelContext::switchLevelEnemyState() {
    if (!switchState(ContextState::LevelEnemies)) return;
    EndCutscene();
    TutorialManager::Instance().TriggerTutorial();
    onCommandGroupCompleted();
}

/// A group has ended, or the fight begins anew: what comes next?
void LevelContext::onCommandGroupCompleted() {
    SetInvincible(true);  // until the next group has come
    if (playerShip) playerShip->Destructible().RestoreHealth(1);
    TutorialManager::Instance().TriggerTutorial();
    if (state == ContextState::BossFight) return switchToBossWonState();
    if (state != ContextState::LevelEnemies || !autoTriggerLevelEnemies) return;
    if (BountyRushContext::Instance().IsActive()) return bountyRushToNextBoss();

    const bool isDriving = HyperDriveContext::IsRunning();
    const bool hasBoss = SectorBalancing::Instance().HasBoss(GameProgressManager::Instance().CurrentSector());
    const bool isCleared = GameProgressManager::Instance().SectorCompleted();
    const bool bossComesByHimself = isDriving || (!lastBossFailed && !oneTimePreventBossAutoTrigger);

    if (isCleared && !hasBoss) {
        if (SectorBookings::CompleteSector()) return switchToJumpSectorState();
    } else if (isCleared && bossComesByHimself) {
        return switchToBossIntroState();
    }
    if (isDriving) return;  // it clears the sector without any group
    if (isCleared && hasBoss && SectorProgressDisplay::Current)
        SectorProgressDisplay::Current->ActivateFightBossButton();
    StartRoutine(FightNextGroup());
}

Routine LevelContext::FightNextGroup() {
    while (commandGroupHandler.State() == HandlerState::Killing) co_await engine::EndOfFrame{};
    if (state != ContextState::LevelEnemies || !IsFieldClear() || HyperDriveContext::IsRunning()) co_return;
    const Group group = CommandGroupHelper::Instance().GetRandomLevelGroup();
    if (!group) {
        engine::LogError("There is no group of enemies for sector " +
                         std::to_string(GameProgressManager::Instance().CurrentSector()));
        co_return;
    }
    const int left = GameProgressManager::Instance().LeftEnemiesInSector();
    Answer<> active;
    commandGroupHandler.ActivateGroup(group, left > 0 ? left : -1, active);
    co_await active;
    if (state != ContextState::LevelEnemies) co_return;
    dpsCounter = util::DPSCounter(
        SectorBalancing::Instance().GetEnemyDPS(GameProgressManager::Instance().CurrentSector()));
    SetInvincible(false);
}

Routine LevelContext::ClearField() {
    if (IsFieldClear()) co_return;
    if (commandGroupHandler.State() != HandlerState::Killing) commandGroupHandler.KillActiveGroup({});
    while (!IsFieldClear()) co_await engine::EndOfFrame{};
    if (playerShip) playerShip->Destructible().RestoreHealth(1);  // as when a group ends by itself
}

bool LevelContext::IsDamageAllowedForGroup(double damage) const {
    if (state == ContextState::BossFight) return true;
    return state == ContextState::LevelEnemies && dpsCounter.IsDamgeAllowed(damage);
}

void LevelContext::TriggerGroup(const Group& group) {
    if (!IsFieldClear())
        return engine::LogError(
            "[LevelContext:TriggerGroup] Cannot trigger CommandGroup, because another one is active.");
    if (group) commandGroupHandler.ActivateGroup(group, -1, {});
}

// ---- the ship ----

void LevelContext::ensurePlayerShip() {
    if (playerShip) return;
    playerShip = PlayerShipHelper::CreatePlayerShip();
    if (!playerShip) return;
    playerShip->BeforeLethalPlayerDamage += Callback<>::Of<&LevelContext::onBeforeLethalDamage>(this);
    playerShip->Destructible().Died += Callback<Destructible&>::Of<&LevelContext::onPlayerDied>(this);
}

void LevelContext::destroyPlayerShip() {
    if (!playerShip) return;
    playerShip->BeforeLethalPlayerDamage -= Callback<>::Of<&LevelContext::onBeforeLethalDamage>(this);
    playerShip->Destructible().Died -= Callback<Destructible&>::Of<&LevelContext::onPlayerDied>(this);
    PlayerShipHelper::DestroyPlayerShip(*playerShip);
    playerShip = nullptr;
}

void LevelContext::SetInvincible(bool on) {
    if (playerShip) playerShip->SetInvincibleMode(on);
}

void LevelContext::onPlayerDied(Destructible&) {
    if (switchState(ContextState::PlayerDied)) StartRoutine(ReplaceShip());
}

Routine LevelContext::ReplaceShip() {
    Answer<> dark, light;
    StartCutscene();
    ScreenFader::ToBlack(2, dark);
    co_await dark;
    StartRoutine(ClearField());
    while (!IsFieldClear()) {
        // A finger finds the menus in the dark, too, and they would stop the time in which the field clears.
        TimeManager::Instance().SetTimeFactor(1);
        co_await engine::EndOfFrame{};
    }
    CloseMenus();

    if (MenuHints::Current) MenuHints::Current->TriggerUpgradeNowHighlight();
    AbilityManager::Instance().ResetAbilities();
    destroyPlayerShip();
    ensurePlayerShip();
    ScreenFader::ToTransparent(2, light);
    co_await light;
    switchLevelEnemyState();
}

// ---- modes ----

void LevelContext::onHyperDriveChanged() {
    if (state != ContextState::LevelEnemies) return;
    if (HyperDriveContext::IsRunning())
        StartRoutine(ClearField());
    else
        switchLevelEnemyState();
}

void LevelContext::onBountyRushChanged() {
    UpdateRushBoost();
    if (state == ContextState::LevelEnemies && BountyRushContext::Instance().IsActive())
        StartRoutine(StartRush());
}

Routine LevelContext::StartRush() {
    SetInvincible(true);
    co_await ClearField();
    if (state == ContextState::LevelEnemies) bountyRushToNextBoss();
}

void LevelContext::UpdateRushBoost() {
    if (BountyRushContext::Instance().IsActive())
        BoostManager::Instance().SetTemporaryMultiplicatorBoost(BoostType::BountyRushBoost, 1);
    else
        BoostManager::Instance().ClearTemporaryMultiplicatorBoost(BoostType::BountyRushBoost);
}

}  // namespace velmora
