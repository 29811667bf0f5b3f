/*
 * Runs one fight against an event's boss, from the scene's start to the return to the event's map.
 * OnStart picks up the event and perhaps a friend's ship and calls BeginAnew, whose routine later
 * reaches Fight. From there either a completed group or an escape ends the fight: both endings
 * switch the state first, book one transaction through PayFor and start a routine that finishes in
 * EndLevel. The event, its id and the start times are set in OnStart and read by everything later,
 * so they must be complete before BeginAnew.
 */
#include "level/EventLevelContext.h"

#include "actions/EventFightTransactions.h"
#include "combat/abilities/AbilityManager.h"
#include "core/Phase.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "core/scene/ScreenFader.h"
#include "core/time/TimeManager.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "level/InGameTransitionManager.h"
#include "level/LevelHud.h"
#include "online/friends/UserInfoManager.h"
#include "rules/BoostManager.h"
#include "rules/EventConfigManager.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"

using engine::Answer;
using engine::Callback;
using engine::Routine;
using velmora::transaction::TransactionDBManager;
using velmora::util::InterSceneContext;

namespace velmora {

REGISTER_COMPONENT(EventLevelContext, Phase::Level);

namespace {

const transaction::db::StatisticsEventProgress& Progress() {
    return TransactionDBManager::Instance().Statistics().eventProgress;
}

}  // namespace

// A finished fight can only lead to a new BossIntro, so BossWon and BossLost exclude each other:
// whichever ending comes first is the one that is booked.
bool EventLevelContext::IsAllowed(ContextState from, ContextState to) const {
    using enum EventLevelState;
    switch (from) {
        case BossIntro:
            return to == BossFight;
        case BossFight:
            return to == BossWon || to == BossLethalDamage || to == BossLost;
        case BossLethalDamage:
            return to == BossLost || to == BossFight;
        case Init:
        case BossWon:
        case BossLost:
        case PlayerDied:
            return to == BossIntro;
    }
    return false;
}

int EventLevelContext::GetEventBossSector() const {
    // Without an event the sector is 1, so callers get a usable number even when the id was
    // unknown.
    return event ? event->GetEventBossSector(Progress().getEventProgress(eventId)) : 1;
}

// ---- the start of the fight ----

void EventLevelContext::OnStart() {
    // PayFor books the energy with the UTC time and the friend's ship with the local time, so both
    // are taken at the same moment.
    startTime = engine::TheClock().UtcNow();
    localStartTime = engine::TheClock().LocalNow();
    InterSceneContext& scenes = InterSceneContext::Instance();
    eventId = scenes.Get<std::string>(util::SceneKeys::GameEventId);
    event = EventConfigManager::Instance().GetById(eventId);
    const bool isOwnShip = scenes.Take<bool>(util::SceneKeys::GameEventPlayerSelected, true);
    const auto friendId = scenes.Take<std::string>(util::SceneKeys::GameEventFriendId);
    if (!isOwnShip) friendConfigurationId = friendId;

    // Old overrides go first; clearing them after FlyShipOf would remove the friend's ship again.
    // If nothing is known about the friend, no override is set and the player's own ship flies.
    ForgetFriendsShip();
    if (const auto* pilot = isOwnShip ? nullptr : UserInfoManager::Instance().GetUserInfo(friendId))
        FlyShipOf(*pilot);
    if (SectorProgressDisplay::Current) SectorProgressDisplay::Current->HideProgressBar();
    BeginAnew();
}

// Writes the friend's values as overrides into the shared managers, where they stay until
// ForgetFriendsShip clears them. A new kind of override needs its counterpart there, or it would
// outlast the fight.
void EventLevelContext::FlyShipOf(const SearchUserEntry& pilot) {
    ShipManager& ship = ShipManager::Instance();
    for (const auto place : kExchangeableParts) {
        const std::string part = pilot.GetShipPart(place);
        ship.OverrideShipPart(place, part);
        // Fragments are stored under the part's name, not its place, so they must use the friend's
        // part read above.
        ship.OverrideFragments(part, pilot.GetShipFragments(place));
        ship.OverrideShipStyle(place, pilot.GetShipStyle(place));
    }
    for (const auto property : {ShipPropertyType::MachineGun, ShipPropertyType::Missile,
                                ShipPropertyType::Abilities, ShipPropertyType::Hull})
        ship.OverrideShipPropertyValue(property, pilot.GetUpgrade(property));
    for (int slot = 0; slot < AbilityManager::kSlots; ++slot) {
        const std::string* ability = pilot.GetTech(slot);
        // A slot the friend has left empty is overridden too, with an empty string; skipping it
        // would leave that slot without an override.
        AbilityManager::Instance().OverrideAssignedTech(slot, ability ? *ability : std::string());
    }
    for (const auto boost : {BoostType::MachineGunDamageInc, BoostType::MissileDamageInc, BoostType::HullInc,
                             BoostType::AbilityValueInc})
        BoostManager::Instance().OverridePermanentBoost(boost, pilot.GetBoost(boost));
    // Announced once, after all four boosts are set, so that listeners don't see a mixture of two
    // pilots.
    BoostManager::Instance().NotifyUpdatedBoosts();
}

Routine EventLevelContext::Fight() {
    // The ship stays invincible from here until OpenFire, so nothing can harm it during the
    // introduction.
    if (!switchState(ContextState::BossIntro)) co_return;
    SetInvincible(true);
    co_await AnnounceBoss();

    const auto boss =
        event ? event->GetEventBoss(Progress().getEventProgress(eventId)) : WeakCommandGroupReference();
    engine::LogInfo(std::string("Boss Group is : ") + (boss.IsAssigned() ? "True" : "False"));
    if (!boss.IsAssigned()) {
        engine::LogError("There is no boss to fight in this event", eventId);
        co_await EndLevel();  // without booking anything, so it costs nothing
        co_return;
    }
    Answer<> active;
    commandGroupHandler.ActivateGroup(boss, -1, active);
    co_await active;
    // The damage of earlier fights is set only after the group has reported that it is active, and
    // before the state changes to BossFight.
    commandGroupHandler.SetBossDamage(Progress().GetBossDamage(eventId));
    BeginBossFight(GetEventBossSector());
}

void EventLevelContext::onCommandGroupCompleted() {
    HealShip();
    // Only a group completed during BossFight is a victory. In any other state the ship is healed
    // and nothing is booked.
    if (state == ContextState::BossFight) switchToBossWonState();
}

/// Books the energy and the use of a friend's ship with the time at which the fight began.
void EventLevelContext::PayFor(transaction::EventFight& fight) const {
    // The event needs no null check: the endings start from BossFight or BossLethalDamage, and
    // Fight gets that far only with a boss taken from an event.
    fight.SetEnergyUsage(event->EnergyType(), static_cast<float>(event->EnergyAmount()), startTime);
    if (!friendConfigurationId.empty()) fight.SetFriendId(friendConfigurationId, localStartTime);
}

// ---- the boss escapes ----

void EventLevelContext::onEscapeBossButtonClicked() {
    // The check also stops a second tap. switchState accepts the state it is already in, so
    // without the check the loss would be booked twice.
    if (state == ContextState::BossFight) switchToBossLostState();
}

void EventLevelContext::switchToBossLostState() {
    if (!switchState(ContextState::BossLost)) return;
    LetBossEscape();

    transaction::EventBossDamageTransaction lost(eventId);
    // Read after LetBossEscape, which has made the boss invincible, so later hits no longer change
    // the booked amount.
    lost.SetDamage(commandGroupHandler.GetBossDamage());
    PayFor(lost);
    if (!TransactionDBManager::Instance().ApplyTransaction(lost))
        engine::LogError("The damage done to the event's boss can't be booked.");
    StartRoutine(LeaveLostFight());
}

Routine EventLevelContext::LeaveLostFight() {
    // After a declined repair the time factor is still 0 from onBeforeLethalDamage, so time has to
    // run again before the ship's exit is shown.
    TimeManager::Instance().FadeTimeFactor(1, 0.3f, util::SplineEasing::CubicOut);
    if (auto* transitions = InGameTransitionManager::Instance()) {
        Answer<> ended;
        transitions->ShowPlayerRespawn(Callback<>::Of<&EventLevelContext::destroyPlayerShip>(this), ended);
        co_await ended;
    }
    co_await EndLevel();
}

// ---- the boss is beaten ----

void EventLevelContext::switchToBossWonState() {
    if (!switchState(ContextState::BossWon)) return;
    EndBossFight();

    auto rewards = std::make_shared<PremiumRewardConfig>();
    transaction::EventBossDestroyedTransaction_v5 won(eventId);
    PayFor(won);
    // Must come before ApplyTransaction: it reads the event's progress and the wallet as they were
    // before the victory. Afterwards the points just won could be counted twice.
    calculateBossReward(*event, *rewards, won);
    TutorialManager::Instance().TriggerTutorial();
    if (!TransactionDBManager::Instance().ApplyTransaction(won)) {
        engine::LogError("The victory over the event's boss can't be booked.");
        rewards = nullptr;  // no reward was booked, so none is shown
    }
    StartRoutine(ShowBossReward(rewards));
}

/// The same values are shown and booked. If the points are enough for the event's next boss reward, it is
/// paid out at once: only the step's first item, and at most one step per fight.
void EventLevelContext::calculateBossReward(const EventConfig& event, PremiumRewardConfig& shown,
                                            transaction::EventBossDestroyedTransaction_v5& booked) {
    using enum ConsumableItemType;
    const WalletManager& wallet = WalletManager::Instance();
    shown.Intro = PremiumRewardConfig::IntroType::BossDefeated;
    // The points double only if the event names a doubler and the player holds at least one. A
    // boss worth 50 points then gives 100, and the doubler is passed to the booking; otherwise
    // None is.
    const bool isDoubled = event.EPDoubler != None && wallet.GetItemCount(event.EPDoubler) > 0;
    const int points = event.getBossEP(Progress().getEventProgress(event.Id)) * (isDoubled ? 2 : 1);
    booked.SetEP(points, event.XPItem, isDoubled ? event.EPDoubler : None);
    shown.SetEP(points, event.XPItem, [] {});

    const EventReward* step =
        event.GetEventBossReward(event.GetEventBossRewardIdx(TransactionDBManager::Instance().Statistics()));
    // Without a further step, the points set above are still shown and booked, just without an
    // item.
    if (!step || step->Rewards.empty()) return;
    const EventRewardEntry& reward = step->Rewards.front();
    const int amount = engine::ToInteger<int>(reward.Amount);
    const int held = wallet.GetItemCount(event.XPItem);
    PremiumRewardConfig::EPExtraData circle;
    circle.From = static_cast<float>(held);
    circle.Increment = static_cast<float>(points);
    circle.Needed = static_cast<float>(step->NeededTokens);
    circle.EPItemType = event.XPItem;
    circle.EPDoublerType = event.EPDoubler;
    circle.EPDoublerUsed = isDoubled;
    shown.SetEPReward(circle, reward.ItemType, amount,
                      [] { WalletManager::Instance().NotifyInventoryChanged(); });
    // The display is prepared in any case, the item is booked only when the step is reached. With
    // 80 points held and 100 needed, a win of 15 makes 95 and only shows progress; doubled to 30
    // it makes 110 and pays out.
    if (held + points < step->NeededTokens) return;
    booked.AddItemReward(reward.ItemType, amount, step->NeededTokens);
    booked.SetBossRewardInc(event.BossRewards->Id, 1);
}

// The pointer is passed by value, so the routine keeps the rewards alive while it waits. Null
// means the booking failed, and the level ends at once.
Routine EventLevelContext::ShowBossReward(std::shared_ptr<PremiumRewardConfig> rewards) {
    if (rewards) co_await ShowRewards(rewards);
    co_await EndLevel();
}

// ---- back to the event's map ----

Routine EventLevelContext::EndLevel() {
    Answer<> dark;
    ScreenFader::ToBlack(2, dark);
    co_await dark;
    // The menus close only once the screen is black, so the player doesn't see them vanish. This
    // also sets time back to its normal speed.
    CloseMenus();
    InterSceneContext::Instance().Set(util::SceneKeys::GameOpenEventMenu, eventId);
    Lifecycle::Instance().switchState(LifecycleState::Level);
}

void EventLevelContext::OnDestroy() {
    // An instance that isn't the current one must not clear overrides and the event id, which the
    // current one still uses.
    if (Instance() != this) return;
    ForgetFriendsShip();  // the player's earnings while away are calculated with their own ship
    InterSceneContext::Instance().Clear(util::SceneKeys::GameEventId);
}

}  // namespace velmora
