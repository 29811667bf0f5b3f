/*
 * Carries a fight through the parts that sectors and events share. BeginAnew resets the managers
 * and starts Begin, which waits for assets, pools and the fade-in before it hands over to the
 * subclass's Fight. A lethal hit on the ship leads through onBeforeLethalDamage to AskForRepair,
 * which ends in GoOnAfterRepair or GiveUpBoss. The time factor, the cutscene flag and the boosts
 * belong to managers outside this class, so a path that changes them must also restore them.
 */
#include "level/FightContext.h"

#include "actions/FightItemTransactions.h"
#include "combat/abilities/AbilityManager.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/pools/PooledObjectManager.h"
#include "core/scene/ScreenFader.h"
#include "core/time/TimeManager.h"
#include "gamedb/TransactionDBManager.h"
#include "level/BountyRushContext.h"
#include "level/InGameTransitionManager.h"
#include "level/LevelHud.h"
#include "rules/BoostManager.h"
#include "rules/FightTime.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "rules/PromotionManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "rules/TutorialManager.h"
#include "ui/ScreenController.h"
#include "ui/ShopOpener.h"

using engine::Answer;
using engine::Routine;
using velmora::transaction::TransactionDBManager;

namespace velmora {

void FightContext::OnCreate() {
    // Both are static, so a level created later takes the place of this one.
    FireGate::Current = this;
    LevelWorld::Current = this;
}

void FightContext::OnUpdate() {
    const float deltaTime = TimeManager::DeltaTime();
    // Cutscenes don't count as fight time, but the damage counter below runs on through them.
    // OpenFire replaces the counter, so an introduction doesn't lower the average.
    if (!TimeManager::CutsceneActive()) FightTime::AddTimePassed(deltaTime);
    dpsCounter.IncrementTime(deltaTime);
}

std::string FightContext::AbilityInSlot(int32_t slot) const {
    const PlayerShipAbilityConfig* ability = AbilityManager::Instance().GetAbilityInSlot(slot);
    return ability ? ability->Id : std::string();
}

// ---- the start of the fight ----

void FightContext::BeginAnew() {
    TimeManager::Instance().SetTimeFactor(1);
    StartCutscene();

    EnemyManager::Instance().Reset();
    TutorialManager::Instance().RegisterToGameEvents();
    TutorialManager::Instance().Reset();
    BoostManager::Instance().ResetTemporaryBoosts();
    ShipManager::Instance().SetDpsDirty();
    PromotionManager::Instance().CheckActivePromotion();
    GameProgressManager::Instance().ResetBossFightState();

    commandGroupHandler.GroupCompleted.Add<&FightContext::onCommandGroupCompleted>(this);
    if (const auto& display = SectorProgressDisplay::Current)
        Listen<&FightContext::onEscapeBossButtonClicked>(display->EscapeButtonClicked);
    ClearBossButtons();
    Listen<&FightContext::onBountyRushChanged>(BountyRushContext::Instance().Changed);
    // Called directly because Changed reports only later changes. It has to follow
    // ResetTemporaryBoosts, which would otherwise remove the boost of a rush that is already
    // running.
    onBountyRushChanged();
    // If the game is leaving this level already, the player has returned to the app while it was loading, and
    // is about to be shown the earnings of the time away. They must not be cleared.
    if (!IsLeaving()) GameContext::Instance().ClearPendingIdleReward();
    StartRoutine(Begin());
}

bool FightContext::IsLeaving() const { return Lifecycle::Instance().State() != HomeState(); }

/// A friend's ship is lent for one fight only.
void FightContext::ForgetFriendsShip() {
    // Undoes FlyShipOf. It may also run when nothing is overridden, as at the start of an event's
    // fight.
    ShipManager& ship = ShipManager::Instance();
    ship.ClearOverriddenShipParts();
    ship.ClearOverriddenShipProperties();
    ship.ClearOverriddenFragments();
    AbilityManager::Instance().ClearOverriddenTechs();
    BoostManager::Instance().ClearOverridenPermanentBoost();
}

// Each step needs the one before: the ship is created only after its assets and the pools are
// ready, and Fight starts only when the player can see the field.
Routine FightContext::Begin() {
    Answer<> assetsLoaded, poolsFilled, visible;
    PlayerShipHelper::EnsurePlayerShipAssets(assetsLoaded);
    co_await assetsLoaded;
    PooledObjectManager::Instance().AddPrefetchCompletedCallback(poolsFilled);
    co_await poolsFilled;
    ensurePlayerShip();
    if (GameProgressManager::Instance().HighestSector() <= 1) TutorialManager::Instance().TriggerTutorial();
    // A fade here would replace the fade to black of a scene change, whose callback would then never come.
    // The wait can end, too: when the player has tapped a price on the dark screen and returns from the shop.
    while (IsLeaving()) co_await engine::EndOfFrame{};
    ScreenFader::ToTransparent(0.5f, visible);
    co_await visible;
    co_await Fight();
}

// ---- the ship and the field ----

void FightContext::ensurePlayerShip() {
    // An existing ship is kept, so its handlers are added only once. Creation can fail, which is
    // why the other methods check playerShip before they use it.
    if (playerShip) return;
    playerShip = PlayerShipHelper::CreatePlayerShip();
    if (!playerShip) return;
    playerShip->BeforeLethalPlayerDamage.Add<&FightContext::onBeforeLethalDamage>(this);
    playerShip->Destructible().Died.Add<&FightContext::onPlayerDied>(this);
}

void FightContext::destroyPlayerShip() {
    if (!playerShip) return;
    // The handlers go before the ship does, so that its removal can't be taken for a death in the
    // fight.
    playerShip->BeforeLethalPlayerDamage.Remove<&FightContext::onBeforeLethalDamage>(this);
    playerShip->Destructible().Died.Remove<&FightContext::onPlayerDied>(this);
    PlayerShipHelper::DestroyPlayerShip(*playerShip);
    playerShip = nullptr;
}

void FightContext::SetInvincible(bool on) {
    if (playerShip) playerShip->SetInvincibleMode(on);
}

void FightContext::HealShip() {
    SetInvincible(true);
    if (playerShip) playerShip->Destructible().RestoreHealth(1);
    TutorialManager::Instance().TriggerTutorial();
}

Routine FightContext::ClearField() {
    if (IsFieldClear()) co_return;
    // A group that is already being killed isn't killed again; the routine then only waits,
    // checking once per frame, until the handler has no active group.
    if (commandGroupHandler.State() != HandlerState::Killing) commandGroupHandler.KillActiveGroup({});
    while (!IsFieldClear()) co_await engine::EndOfFrame{};
}

// ---- the boss ----

Routine FightContext::AnnounceBoss() {
    // Repairs are counted per boss, so the count starts again with each introduction.
    repairsUsed = 0;
    ClearBossButtons();
    co_await ClearField();
    StartCutscene();
    co_await Play(&InGameTransitionManager::ShowBossIntroduction);
    AbilityManager::Instance().ResetAbilities();
}

void FightContext::OpenFire(int sector) {
    // A new counter starts at zero elapsed time. With a limit of 100, one second into the fight
    // the shots may add up to less than 100, and from five seconds on to less than 500 within the
    // window.
    dpsCounter = util::DPSCounter(balancing::SectorBalancing::Instance().GetBossDPS(sector));
    SetInvincible(false);
    if (SectorProgressDisplay::Current) SectorProgressDisplay::Current->ActivateExitBossButton();
}

void FightContext::MakeAllInvincible() {
    SetInvincible(true);
    commandGroupHandler.MakeInvincible(true);
}

void FightContext::LetBossEscape() {
    MakeAllInvincible();
    StartCutscene();
    EndBossFight();
}

void FightContext::EndBossFight() {
    ClearBossButtons();
    // The check keeps a fight outside a rush from booking a reduction when the count is already 0.
    if (BountyRushContext::Instance().IsActive())
        TransactionDBManager::Instance().ApplyTransaction(transaction::ReduceBountyRushTransaction());
}

void FightContext::onBeforeLethalDamage() {
    // Outside the boss fight this refuses, and nothing below protects the ship. During it, the
    // state changes first, so a second lethal hit can't open another offer.
    if (!EnterLethalDamage()) return;
    MakeAllInvincible();  // also prevents the lethal hit
    // Time stands still while the player decides. GoOnAfterRepair lets it run again, or else the
    // path behind GiveUpBoss has to.
    TimeManager::Instance().SetTimeFactor(0);
    StartCutscene();
    TutorialManager::Instance().TriggerTutorial();
    StartRoutine(AskForRepair());
}

Routine FightContext::AskForRepair() {
    // Without a transition manager nobody can be asked, so the repair counts as declined and the
    // fight can still end.
    bool isRepaired = false;
    if (auto* transitions = InGameTransitionManager::Instance()) {
        Answer<bool> repaired;
        transitions->ShowPlayerDied(repaired);
        isRepaired = co_await repaired;
    }
    if (isRepaired)
        GoOnAfterRepair();
    else
        GiveUpBoss();
}

void FightContext::GoOnAfterRepair() {
    ++repairsUsed;
    if (playerShip) playerShip->Destructible().RestoreHealth(1);
    AbilityManager::Instance().ResetAbilities();
    // The ship and the boss become vulnerable only once the state is BossFight again. If the
    // switch is refused, both stay invincible and the cutscene goes on.
    if (!ReturnToBossFight()) return;
    commandGroupHandler.MakeInvincible(false);
    SetInvincible(false);
    EndCutscene();
    TimeManager::Instance().HandleMenuScreenPopEvent();  // resumes time, unless an open menu pauses the game
}

void FightContext::ClearBossButtons() {
    if (SectorProgressDisplay::Current) SectorProgressDisplay::Current->ClearBossButtons();
}

Routine FightContext::ShowRewards(std::shared_ptr<PremiumRewardConfig> rewards) {
    StartCutscene();
    Answer<> taken;
    ShopOpener::ShowRewards(rewards, taken);
    co_await taken;
    EndCutscene();
}

void FightContext::onBountyRushChanged() {
    // Handles both directions, so it can run at the start as well as on any change, whatever was
    // set before.
    if (BountyRushContext::Instance().IsActive())
        BoostManager::Instance().SetTemporaryMultiplicatorBoost(BoostType::BountyRushBoost, 1);
    else
        BoostManager::Instance().ClearTemporaryMultiplicatorBoost(BoostType::BountyRushBoost);
}

// ---- cutscenes and menus ----

void FightContext::StartCutscene() { TimeManager::SetCutsceneActive(true); }
void FightContext::EndCutscene() { TimeManager::SetCutsceneActive(false); }

void FightContext::CloseMenus() {
    if (ScreenController* menus = ScreenController::MenuInstance()) {
        // The number of overlays is read once, so three open ones mean exactly three pops.
        for (int i = menus->OverlayCount(); i > 0; --i) menus->PopOverlay();
        menus->ClearScreens();
    }
    // Sets the speed without asking whether a menu pauses the game, since all of them have just
    // been closed.
    TimeManager::Instance().SetTimeFactor(1);
}

Routine FightContext::Play(Transition transition) {
    InGameTransitionManager* transitions = InGameTransitionManager::Instance();
    // Without a manager the routine ends at once, and the caller goes on as if the transition had
    // been shown.
    if (!transitions) co_return;
    Answer<> ended;
    (transitions->*transition)(fastMode(), ended);
    co_await ended;
}

}  // namespace velmora
