/*
 * Plays the game by simple rules and keeps a record of how it went. Play first calls Watch, then
 * shoots at enemies, and at most twice a second follows a lesson or else buys upgrades, uses
 * abilities, calls the boss or jumps. Watch also works alone: it compares the level's state with
 * that of the call before and fills the lists that Diary prints as tables. It keeps sinceNewBoss
 * and strengthWhenLost too, on which the decisions about jumps and bosses depend. Both do nothing
 * while there is no level.
 */
#include "app/SensiblePlayer.h"

#include <algorithm>
#include <cstdio>
#include <optional>

#include "actions/HangarTransactions.h"
#include "combat/abilities/AbilityManager.h"
#include "combat/enemies/BossContext.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/ship/PlayerShip.h"
#include "core/config/GlobalConfig.h"
#include "core/time/TimeManager.h"
#include "engine/input/Input.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScreenReader.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "level/LevelContext.h"
#include "level/LevelHud.h"
#include "rules/BoostManager.h"
#include "rules/DimensionJumpOffer.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"
#include "ui/ScreenController.h"
#include "ui/TutorialPopup.h"

namespace velmora {

using balancing::SectorBalancing;
using transaction::TransactionDBManager;

namespace {

constexpr double kPatience = 10 * 60;  // seconds without progress, before a jump is considered
constexpr double kWorthwhile = 0.5;    // a jump's dark matter, relative to all that was ever spent
constexpr double kThought = 0.5;       // seconds from one decision to the next
constexpr double kStretch = 10 * 60;   // seconds in each Stretch

int Sector() { return GameProgressManager::Instance().CurrentSector(); }

double Boosted(ShipPropertyType property) {
    return ShipManager::Instance().GetBoostedPropertyValue(property);
}

}  // namespace

// ---- decisions ----

double SensiblePlayer::Damage() {
    // An estimate of the damage per second. Fire paces its taps by the same kMissilesPerSecond, so
    // a change there affects both.
    return Boosted(ShipPropertyType::MachineGun) + kMissilesPerSecond * Boosted(ShipPropertyType::Missile);
}

double SensiblePlayer::StrengthAgainstBoss() { return StrengthAgainstBoss(Sector()); }

double SensiblePlayer::StrengthAgainstBoss(int sector) {
    const SectorBalancing& sectors = SectorBalancing::Instance();
    // The seconds the hull lasts, times the damage dealt meanwhile, relative to the boss's health;
    // 1 is a tie. A hull of 200 against 20 a second lasts 10 seconds, and 30 damage a second then
    // makes 300, so a boss with 200 health gives 1.5.
    const double survives = Boosted(ShipPropertyType::Hull) / sectors.GetBossDPS(sector);
    return survives * Damage() / sectors.GetBossHealth(sector);
}

bool SensiblePlayer::CanBeatBoss() {
    constexpr int firstShield = 10;
    // The estimate knows only hull, gun and missiles. Below sector 10 it has to show a clear lead;
    // from there on 0.65 is enough, which is less than a tie.
    return StrengthAgainstBoss() >= (Sector() < firstShield ? 1.6 : 0.65);
}

int SensiblePlayer::BuyUpgrades() {
    const ShipManager& ship = ShipManager::Instance();
    // Buys one level at a time and reads the prices anew each round, so the cheapest choice can
    // change after a purchase.
    for (int bought = 0;; ++bought) {
        std::optional<ShipPropertyType> cheapest;
        double price = 0;
        for (const auto property :
             {ShipPropertyType::MachineGun, ShipPropertyType::Missile, ShipPropertyType::Abilities}) {
            // The machine gun is unlocked by buying its first level.
            if (!ship.IsShipPropertyUnlocked(property) && property != ShipPropertyType::MachineGun) continue;
            const double cost = ship.GetShipPropertyUpgradeCost(property, 1);
            if (cheapest && cost >= price) continue;
            cheapest = property;
            price = cost;
        }
        // Written like this, the condition also ends the loop when the price is NaN.
        if (!cheapest || !(WalletManager::Instance().Credits() >= price)) return bought;
        transaction::UpgradeShipPropertyTransaction upgrade(*cheapest, 1, price, kTellNow);
        // Without this return, a refused purchase would be tried again and again.
        if (!TransactionDBManager::Instance().ApplyTransaction(upgrade)) return bought;
    }
}

bool SensiblePlayer::WantsToJump(double secondsWithoutNewBoss) {
    // With nothing spent yet, any positive offer is enough; after 200 spent, it must exceed 100.
    const double spent = TransactionDBManager::Instance().Statistics().currencies.SpentDarkMatter;
    return Sector() >= GlobalConfig::Instance().DDrive.UnlockSector && secondsWithoutNewBoss > kPatience &&
           DimensionJumpOffer::Now().DarkMatterAmount > kWorthwhile * spent;
}

bool SensiblePlayer::IsOnKnownWay() {
    constexpr int oneBoss = 5;  // sectors from one boss to the next
    // With a highest sector of 40, this holds up to sector 34.
    return Sector() + oneBoss < GameProgressManager::Instance().HighestSector();
}

void SensiblePlayer::BuyBoosts() {
    BoostManager& boosts = BoostManager::Instance();
    while (true) {
        const auto& offers = boosts.GetShopList();
        const auto cheapest = std::ranges::min_element(offers, {}, &PermanentBoostShopEntry::Cost);
        if (cheapest == offers.end() || !(WalletManager::Instance().DarkMatter() >= cheapest->Cost())) return;
        if (!BoostManager::Buy(*cheapest)) return;
        boosts.OnPremanentBoostBought(static_cast<size_t>(cheapest - offers.begin()));
    }
}

// ---- the real fight ----

void SensiblePlayer::Play(float seconds) {
    if (!LevelContext::Instance()) return;
    Watch(seconds);
    untilNextMissile -= seconds;
    untilNextThought -= seconds;
    // On a slow machine taps would queue up, and take effect long after the situation has changed.
    if (!engine::Input::Current().Touches().empty()) return;
    Fire();
    if (untilNextThought > 0) return;
    untilNextThought = kThought;
    if (FollowLesson()) return;
    ClearTheView();
    // Comes before CallBoss, so that the boss is judged by the strength after buying.
    BuyUpgrades();
    UseAbilities();
    if (LevelContext::Instance()->State() != LevelState::LevelEnemies) return;
    CallBoss();
    UseHyperDrives();
    // If no boss is in the way, the ship still gets further, and doesn't jump.
    if (BossWaits() && !CanBeatBoss() && WantsToJump(sinceNewBoss)) Jump();
}

void SensiblePlayer::Watch(float seconds) {
    if (!LevelContext::Instance()) return;
    const LevelContext& level = *LevelContext::Instance();
    const GameProgressManager& progress = GameProgressManager::Instance();
    // The credits for a beaten boss count for his sector, although the next one has begun.
    const double credits = TransactionDBManager::Instance().Statistics().currencies.Credits.Amount();
    // The first call has nothing to compare with; otherwise all credits from before it would count
    // as earned in the first sector.
    const double earned = visits.empty() ? 0 : credits - creditsBefore;
    creditsBefore = credits;
    if (!visits.empty()) visits.back().credits += earned;
    if (visits.empty() || visits.back().sector != Sector() ||
        visits.back().dimension != progress.Dimension()) {
        visits.push_back({progress.Dimension(), Sector()});
        // Only a sector beyond the highest so far counts as progress. On the way back through
        // known ones after a jump, sinceNewBoss goes on.
        if (Sector() > highestSector) {
            highestSector = Sector();
            sinceNewBoss = 0;
        }
    }
    // Taken only now, since push_back may move the visits in memory.
    Visit& visit = visits.back();
    visit.seconds += seconds;
    sinceNewBoss += seconds;
    // The upper limit of the clamp is the lowest value so far, which makes it a running minimum
    // that can't fall below 0: after 0.6, a reading of 0.8 leaves 0.6.
    if (const PlayerShip* ship = level.PlayerShip())
        visit.leastHealth = std::clamp<double>(ship->Destructible().HealthPercentage(), 0, visit.leastHealth);
    const LevelState state = level.State();
    WatchBoss(state, seconds);
    WatchHull(state, seconds, earned);
    // WatchBoss and WatchHull compare with the old lastState, so it may change only after them.
    // What follows runs once per change of state, so a death that lasts many frames counts once.
    if (state == lastState) return;
    lastState = state;
    if (state == LevelState::PlayerDied) ++visit.deaths;
    if (state == LevelState::BossFight) visit.strength = StrengthAgainstBoss();
    if (state != LevelState::BossLost) return;
    ++visit.lostBosses;
    strengthWhenLost = StrengthAgainstBoss();
}

void SensiblePlayer::WatchBoss(LevelState state, float seconds) {
    const bool isFighting = state == LevelState::BossFight;
    // Coming back from BossLethalDamage continues the same fight; from another state a new one
    // begins.
    if (isFighting && lastState != LevelState::BossFight && lastState != LevelState::BossLethalDamage)
        bossFights.push_back({Sector(), StrengthAgainstBoss()});
    if (bossFights.empty()) return;
    BossFight& fight = bossFights.back();
    if (isFighting) {
        fight.seconds += seconds;
        if (const PlayerShip* ship = LevelContext::Instance()->PlayerShip())
            fight.healthLeft = ship->Destructible().HealthPercentage();
        if (!BossContext::Instance().Bosses().empty())
            if (const auto& boss = BossContext::Instance().Bosses().front())
                fight.bossHealth = boss->Destructible().HealthPercentage();
    } else if (state == LevelState::BossLethalDamage) {
        // If the fight goes on after all, the next call in BossFight puts the real health back.
        fight.healthLeft = 0;
    } else if (state == LevelState::BossWon) {
        fight.won = true;
        fight.bossHealth = 0;
    }
}

void SensiblePlayer::WatchHull(LevelState state, float seconds, double earned) {
    // The first call has to open a stretch, as back() below needs one, so stretchLeft must start
    // no higher than the first frame's seconds.
    if ((stretchLeft -= seconds) <= 0) {
        stretches.emplace_back();
        // Added rather than set, so that the overrun counts for the next stretch: -0.02 becomes
        // 599.98, and the rows stay in step with the minutes in Diary.
        stretchLeft += kStretch;
    }
    Stretch& stretch = stretches.back();
    stretch.sector = Sector();
    stretch.credits += earned;
    if (state == LevelState::PlayerDied && lastState != state) ++stretch.deaths;
    const LevelContext& level = *LevelContext::Instance();
    const PlayerShip* ship = level.PlayerShip();
    // Boss fights are left out here; WatchBoss records the hull during those.
    const bool isFighting = state == LevelState::LevelEnemies || state == LevelState::PlayerDied;
    if (ship && isFighting && level.IsActive())  // a jump to another dimension resets the hull's levels
        stretch.leastHull = std::clamp<double>(ship->Destructible().HealthPercentage(), 0, stretch.leastHull);
}

std::string SensiblePlayer::Diary() const {
    std::string text = "dimension  sector  seconds     credits  deaths  lost bosses  least health  strength";
    for (const Visit& visit : visits) {
        char line[128];
        // The widths match the heading above, so both have to change together.
        std::snprintf(line, sizeof line, "\n%9d  %6d  %7.1f  %10.4g  %6d  %11d  %12.2f  %8.2f",
                      visit.dimension, visit.sector, visit.seconds, visit.credits, visit.deaths,
                      visit.lostBosses, visit.leastHealth, visit.strength);
        text += line;
    }
    text += "\n\nsector  strength  seconds  won  hull left  boss left";
    for (const BossFight& fight : bossFights) {
        char line[128];
        std::snprintf(line, sizeof line, "\n%6d  %8.2f  %7.1f  %3d  %9.2f  %9.2f", fight.sector,
                      fight.strength, fight.seconds, fight.won, fight.healthLeft, fight.bossHealth);
        text += line;
    }
    text += "\n\nminutes  sector  least hull  deaths     credits";
    for (size_t i = 0; i < stretches.size(); ++i) {
        const Stretch& stretch = stretches[i];
        char line[128];
        // The minutes tell when a stretch began: at 10 minutes each, the row with index 3 shows
        // 30.
        std::snprintf(line, sizeof line, "\n%7d  %6d  %10.2f  %6d  %10.4g",
                      static_cast<int>(i * kStretch / 60), stretch.sector, stretch.leastHull, stretch.deaths,
                      stretch.credits);
        text += line;
    }
    return text;
}

/// If the current lesson points at a button, taps it: the lesson waits for nothing else.
bool SensiblePlayer::FollowLesson() {
    const TutorialPopup* lesson = TutorialPopup::AwaitingButton();
    if (!lesson) return false;
    if (const auto button = TutorialManager::Instance().GetUIPosition(lesson->TutorialId))
        engine::Input::Current().Tap(button->OnScreen().Center());
    // True even when the button has no position, so that Play doesn't buy anything or press back
    // during the lesson.
    return true;
}

void SensiblePlayer::ClearTheView() {
    constexpr double longEnough = 5;  // seconds, as long as a player needs to read it
    if (const auto catcher = engine::ScreenReader::FindControl("ClickCatcher"))
        return engine::Input::Current().Tap(*catcher);
    const ScreenController* menus = ScreenController::MenuInstance();
    // Counts in steps of kThought because Play calls this at most once per thought. The tenth call
    // in a row with a screen open reaches 5 seconds and presses back.
    screenOpen = menus && menus->ScreenCount() > 0 ? screenOpen + kThought : 0;
    if (screenOpen < longEnough) return;
    engine::Input::Current().PressBack();
    // If another screen is still open after this, it gets its own 5 seconds.
    screenOpen = 0;
}

/// Taps on the nearest enemy, or on a place before the ship if a button covers the enemy.
void SensiblePlayer::Fire() {
    if (untilNextMissile > 0 || TimeManager::CutsceneActive() || !camera.Main()) return;
    const Enemy* enemy = EnemyManager::Instance().GetNearestEnemy({0, 0, 0});
    if (!enemy) return;
    // Set before a place is found, so if the interface covers both places, the next try comes a
    // full interval later. Without an enemy it isn't set, so the first one to appear needn't wait
    // for it.
    untilNextMissile = 1 / kMissilesPerSecond;
    for (const engine::vec3 place : {enemy->Position(), engine::vec3(0, 0, 15)}) {
        const engine::vec2 pixel(camera.Main()->WorldToScreen(place));
        if (!engine::Interface::Covers(pixel)) return engine::Input::Current().Tap(pixel);
    }
}

void SensiblePlayer::UseAbilities() const {
    AbilityManager& abilities = AbilityManager::Instance();
    const bool isPausing = TimeManager::Instance().TimeFactor() < 1;  // for a menu
    if (isPausing || TimeManager::CutsceneActive() || !EnemyManager::Instance().GetNearestEnemy({0, 0, 0}))
        return;
    for (int slot = 0; slot < AbilityManager::kSlots; ++slot) {
        const PlayerShipAbilityConfig* ability = abilities.GetAbilityInSlot(slot);
        if (ability && abilities.GetState(ability) == AbilityState::Available &&
            !abilities.IsAbilityBlocked(ability))
            abilities.UseAbility(*ability);
    }
}

bool SensiblePlayer::BossWaits() {
    return GameProgressManager::Instance().SectorCompleted() && SectorBalancing::Instance().HasBoss(Sector());
}

/// Calls the boss again once the ship is clearly stronger than when he destroyed it.
void SensiblePlayer::CallBoss() {
    // After a loss at strength 0.8, the ship needs more than 0.92. While there is no display to
    // click on, a later thought tries again.
    if (BossWaits() && StrengthAgainstBoss() > 1.15 * strengthWhenLost && SectorProgressDisplay::Current)
        SectorProgressDisplay::Current->BossButtonClicked();
}

void SensiblePlayer::Jump() {
    const auto jump = DimensionJumpOffer::Now();
    if (!LevelContext::Instance()->Ascent(jump.DarkMatterAmount, jump.MissileStormAmount)) return;
    BuyBoosts();
    // Gives the new dimension the full kPatience. highestSector stays as it is, so Watch resets
    // this time only beyond the old record.
    sinceNewBoss = 0;
}

void SensiblePlayer::UseHyperDrives() const {
    // One at a time: the next is used only when the last has run out.
    if (IsOnKnownWay() && BoostManager::Instance().GetRemainingTime(TemporaryBoostType::HyperDrive) <= 0)
        BoostManager::UseHyperDrive(ConsumableItemType::HyperDrive_120sec);
}

}  // namespace velmora
