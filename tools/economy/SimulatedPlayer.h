#pragma once

// Simulates a player's economy: content, rules and transactions are the real ones, but fights are only
// calculated. How long a fight takes was measured in the real game, with "play-economy fight".

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <string>
#include <vector>

#include "Belongings.h"
#include "Gifts.h"
#include "Ledger.h"
#include "actions/InitGameTransactions.h"
#include "actions/PremiumPurchaseTransactions.h"
#include "actions/SectorTransactions.h"
#include "actions/SessionTransactions.h"
#include "app/SensiblePlayer.h"
#include "core/config/GlobalConfig.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/scene/LayerUtil.h"
#include "engine/Assets.h"
#include "engine/Log.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "rules/BoostHelper.h"
#include "rules/BoostManager.h"
#include "rules/DimensionJumpOffer.h"
#include "rules/GameProgressManager.h"
#include "rules/ItemManager.h"
#include "rules/OfflineEarnings.h"
#include "rules/PlayerFacts.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartBoosterSimulator.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"
#include "rules/WalletManager.h"
#include "support/TestPlatform.h"

namespace velmora {

using namespace transaction;
using balancing::SectorBalancing;
using balancing::SectorBalancingType;
using engine::TimeSpan;

constexpr double kHour = 3600, kDay = 24 * kHour;
constexpr int kSessionsPerDay = 3;
constexpr double kSleep = 9 * kHour;  // between the last session of a day and the first of the next

/// A new installation of the game with a simulated clock.
class Installation : public TestPlatform {
public:
    explicit Installation(engine::DateTime start = engine::DateTime::FromDate(2026, 3, 2, 9)) {
        clock.SetUtc(start);
        engine::SetLogLevel(engine::LogLevel::Error);
        util::LayerUtil::DefineLayers();
        RunToEnd(ItemManager::Instance().InitCo());
        RunToEnd(database.Initialize());
        database.ApplyTransaction(InitGameTransaction_v4(1, "", "Linux", "", clock.UtcNow()));
        RunToEnd(PlayerShipConfigManager::Instance().InitCo());
        RunToEnd(ShipPartManager::Instance().InitCo());
        RunToEnd(TechtreeManager::Instance().InitCo());
        RunToEnd(BoostManager::Instance().InitCo());
        RunToEnd(SectorBalancing::Instance().InitCo());
        RunToEnd(ShipManager::Instance().InitCo());
    }

    engine::Assets assets;
    TransactionDBManager database;
    PlayerFacts facts;
};

/// The results of one or several days.
struct Day {
    int upgrades = 0;
    int poorestSession = 0;  // the fewest upgrades in a session, including the time away before it
    int dullSessions = 0;    // without a new boss, ability or part
    double playTime = 0;
    double farming = 0;         // seconds spent on enemies before a boss that is still too strong
    std::vector<double> waits;  // seconds of play between upgrades
    double earnedPlaying = 0, earnedOffline = 0;
    Gifts gifts;
    int highestSector = 0;
};

struct Jump {
    double time, playTime;
    int sector;
    double darkMatter, damageBefore, damageAfter;
    double replay = 0;  // seconds of play until the next new boss
};

class SimulatedPlayer {
public:
    explicit SimulatedPlayer(Installation& game) : game(game), start(game.clock.UtcNow()) {}

    Installation& game;

    void PlayDay(double hours) {
        const double morning = static_cast<double>(days.size()) * kDay;
        days.emplace_back();
        const double session = hours * kHour / kSessionsPerDay;
        const double pause = (kDay - kSleep - hours * kHour) / (kSessionsPerDay - 1);
        for (int i = 0; i < kSessionsPerDay; ++i) {
            const int newsBefore = News();
            if (belongings) belongings->StartDoublers();
            Play(AtEvents ? session * 2 / 3 : session);
            if (AtEvents) Play(session / 3 - AtEvents(session / 3));
            Day& day = days.back();
            UseAbilities(session);
            day.gifts.Add(gifts.Collect(ledger));
            if (belongings) belongings->Exchange(ledger);
            if (AfterSession) AfterSession();
            if (News() == newsBefore) ++day.dullSessions;
            day.poorestSession = i == 0 ? sessionUpgrades : std::min(day.poorestSession, sessionUpgrades);
            sessionUpgrades = 0;
            // The last fight of a session takes as long as it takes. The next session begins in time.
            const double next = i + 1 < kSessionsPerDay ? (i + 1) * (session + pause) : kDay;
            BeAway(morning + next - SinceStart());
        }
        days.back().highestSector = GameProgressManager::Instance().HighestSector();
        ledger.EndDay();
    }

    /// What the player does in the last third of each session, such as events. Returns the seconds that it
    /// took.
    std::function<double(double mostSeconds)> AtEvents;
    std::function<void()> AfterSession;
    double PlayTime() const { return playTime; }

    Ledger ledger;
    GiftCollector gifts;
    std::unique_ptr<Belongings> belongings;  // null for a player who never uses an item

    /// Plays until the player has reached the first new boss in this sector or a later one.
    void PlayToBoss(int sector, double hours) {
        goal = sector;
        while (!IsAtGoal() && fault.empty()) PlayDay(hours);
        goal = std::numeric_limits<int>::max();
    }

    /// Lets time pass, as part of the session.
    void Spend(double seconds) {
        game.clock.Advance(TimeSpan::FromSeconds(seconds));
        playTime += seconds;
        sinceUpgrade += seconds;
        sinceBoss += seconds;
        FightTime::AddTimePassed(static_cast<float>(seconds));
        days.back().playTime += seconds;
        if (visits.empty() || Sector() > visits.back().sector) visits.push_back({1, Sector()});
        if (visits.back().sector == Sector()) visits.back().seconds += seconds;
    }

    /// Plays without a break, as part of the current day.
    void Play(double seconds) {
        if (days.empty()) days.emplace_back();
        const double end = playTime + seconds;
        while (playTime < end && fault.empty() && !IsAtGoal()) {
            if (hyperDrive <= 0 && rushes == 0 && SensiblePlayer::IsOnKnownWay()) Hurry();
            if (GameProgressManager::Instance().LeftEnemiesInSector() > 0)
                KillEnemies(GameProgressManager::Instance().LeftEnemiesInSector());
            else if (!SectorBalancing::Instance().HasBoss(Sector()))
                CompleteSector();
            else if (SensiblePlayer::CanBeatBoss() || UseItemsAgainstBoss())
                BeatBoss();
            else if (SensiblePlayer::WantsToJump(sinceBoss))
                JumpDimension();
            else
                Farm();
            BuyUpgrades();
        }
        ledger.Note("fights");
    }

    void BuyDoublers() {
        for (const auto boost :
             {PermanentPremiumBoostType::CreditsDoubler, PermanentPremiumBoostType::DamageDoubler}) {
            PremiumPurchaseTransaction_v5 purchase;
            purchase.SetPremiumBoost(boost);
            game.database.ApplyTransaction(purchase);
        }
    }

    struct Boss {
        int sector;
        double playTime;
        double fight;
        double time;
    };
    std::vector<Boss> firstBosses;
    std::vector<Jump> jumps;
    std::vector<Day> days;
    std::vector<SensiblePlayer::Visit> visits;  // the first visit to each sector
    std::string fault;                          // the first number that became too large

private:
    // Measured in the real game with "play-economy fight".
    static constexpr double kSecondsPerEnemy = 1.3;  // at least: a strong ship waits for the next enemy
    static constexpr double kSecondsPerSector = 3;   // the jump to the next one
    static constexpr double kAbilities = 1.4;        // factor by which abilities raise the damage to a boss
    static constexpr double kSecondsPerBoss = 8;     // the boss's entrance and the reward
    static constexpr double kCreditsFactor = 5.5;    // for enemies shot without hyper drive or bounty rush
    static constexpr double kHyperKillsPerSecond = 20;
    static constexpr double kHyperSecondsPerSector = 1.1;
    static constexpr double kHyperSecondsPerBoss = 3.1;
    static constexpr double kRushSecondsPerBoss = 4.7;  // including the way to the boss, however far

    bool IsAtGoal() const {
        const GameProgressManager& progress = GameProgressManager::Instance();
        return Sector() >= goal && Sector() == progress.HighestSector() && progress.SectorCompleted() &&
               SectorBalancing::Instance().HasBoss(Sector());
    }
    static int Sector() { return GameProgressManager::Instance().CurrentSector(); }
    double Damage() { return Checked(SensiblePlayer::Damage(), "damage"); }
    double Checked(double number, const char* name) {
        if (fault.empty() && !(number < db::Currencies::kMostIncome))
            fault = std::string(name) + " on day " + std::to_string(days.size()) + ", sector " +
                    std::to_string(Sector());
        return number;
    }
    double SinceStart() const { return (game.clock.UtcNow() - start).Seconds(); }

    /// Counts what a session can bring other than higher numbers: part tiers and new bosses.
    int News() const {
        int tiers = 0;
        for (const auto type : kExchangeableParts)
            for (const ShipPartConfig* part : ShipPartManager::Instance().GetByType(type))
                tiers += part->Modifier.GetTier(ShipManager::Instance().GetCollectedFragments(part->Id));
        return tiers + static_cast<int>(firstBosses.size());  // abilities come with new bosses
    }

    /// Books the use of three abilities, different ones in each session. This only matters for achievements:
    /// the effect of abilities on fights is in kAbilities.
    void UseAbilities(double seconds) {
        constexpr size_t slots = 3;
        std::vector<const PlayerShipAbilityConfig*> abilities;
        for (const auto* ability : PlayerShipConfigManager::Instance().AllAbilities())
            if (ability->IsUnlocked(game.database.Statistics(), game.database.ShipData()))
                abilities.push_back(ability);
        for (size_t slot = 0; slot < std::min(slots, abilities.size()); ++slot) {
            const auto& ability = *abilities[nextAbility++ % abilities.size()];
            for (double used = 0; used < seconds; used += ability.Cooldown)
                game.database.ApplyTransaction(UseTechTransaction(ability.Id, game.clock.UtcNow(), false));
        }
    }

    void Earn(double credits) {
        days.back().earnedPlaying += Checked(credits, "credits");
        if (visits.back().sector == Sector()) visits.back().credits += credits;
    }

    double SecondsPerEnemy() {
        const double health = SectorBalancing::Instance().GetEnemyHealth(Sector());
        if (hyperDrive > 0)
            return std::max(1 / kHyperKillsPerSecond, health / ShipManager::Instance().CurrentDPS());
        return std::max(kSecondsPerEnemy, health / Damage());
    }

    void KillEnemies(int count) {
        // In the first hour one by one, since the credits of each enemy can pay for an upgrade.
        const int atOnce = playTime < kHour ? 1 : count;
        const double pay = hyperDrive > 0 || rushes > 0 ? 1 : kCreditsFactor;
        const double credits = BoostHelper::CalculateBoostedValue(
            SectorBalancing::Instance().GetEnemyCredits(Sector()) * atOnce * pay,
            BoostQueryType::CreditsDropLevel);
        const double seconds = rushes > 0 ? 0 : SecondsPerEnemy() * atOnce;  // a rush skips the enemies
        Spend(seconds);
        UseHyperDrive(seconds);
        Earn(credits);
        game.database.ApplyTransaction(
            KillLevelEnemyTransaction(atOnce, credits, KillLevelEnemyTransaction::Context::Default, false));
    }

    /// Uses items from the inventory against the current boss. False when they aren't enough.
    bool UseItemsAgainstBoss() {
        constexpr double enough = 0.65;
        constexpr double rush = 4, drive = 2, repair = 0.9;  // strength factors; repair: what each kit adds
        using Item = ConsumableItemType;
        if (!belongings) return false;
        const double strength = SensiblePlayer::StrengthAgainstBoss();
        // Long fights cost time, so the player only uses a second repair kit when there are plenty.
        constexpr int plenty = 15;
        const int kits = WalletManager::Instance().GetItemCount(Item::RepairKit);
        const int repairs = std::max(1, static_cast<int>(std::ceil((enough / strength - 1) / repair)));
        if (repairs <= std::min(kits, kits > plenty ? 2 : 1)) {
            for (int i = 0; i < repairs; ++i) game.database.ApplyTransaction(UseRepairKitTransaction());
            return true;
        }
        if (hyperDrive <= 0 && strength * drive >= enough) {
            StartHyperDrive({Item::HyperDrive_120sec, Item::HyperDrive_4min});
            if (hyperDrive > 0) return true;
        }
        if (rushes == 0 && strength * rush >= enough && StartRush()) return true;
        const Item warp = belongings->FirstOwned({Item::TimeWarp_4h, Item::TimeWarp_12h});
        if (warp != Item::None && OfflineEarnings(warp).Book(false)) BuyUpgrades();
        return SensiblePlayer::CanBeatBoss();
    }

    void SetRushes(int bosses) {
        rushes = bosses;
        if (rushes > 0)
            BoostManager::Instance().SetTemporaryMultiplicatorBoost(BoostType::BountyRushBoost, 1);
        else
            BoostManager::Instance().ClearTemporaryMultiplicatorBoost(BoostType::BountyRushBoost);
        ShipManager::Instance().SetDpsDirty();
    }

    /// After a jump: uses a bounty rush or a hyper drive to return quickly to the highest sector.
    void Hurry() {
        using Item = ConsumableItemType;
        constexpr int forStrongBosses = 3;
        if (belongings && WalletManager::Instance().GetItemCount(Item::BountyRush_x5) > forStrongBosses)
            StartRush();
        else if (belongings)
            StartHyperDrive({Item::HyperDrive_30sec, Item::HyperDrive_120sec, Item::HyperDrive_4min});
        else
            StartHyperDrive({Item::HyperDrive_120sec});  // those that come with jumps
    }

    bool StartRush() {
        constexpr auto item = ConsumableItemType::BountyRush_x5;
        constexpr double bosses = 5;
        const int count =
            static_cast<int>(BoostHelper::CalculateBoostedValue(bosses, BoostQueryType::BountyRushCount));
        if (!game.database.ApplyTransaction(UseBountyRushTransaction(item, count))) return false;
        SetRushes(count);
        return true;
    }

    void StartHyperDrive(std::initializer_list<ConsumableItemType> items) {
        for (const auto item : items) {
            if (WalletManager::Instance().GetItemCount(item) <= 0) continue;
            const double seconds = BoostHelper::CalculateBoostedValue(
                BoostManager::Instance().LookupConsumbaleBoostTypeAndDuration(item)->Duration.Seconds(),
                BoostQueryType::HyperDriveTime);
            if (game.database.ApplyTransaction(
                    UseHyperDriveTransaction(item, seconds, FightTime::SwapTimePassed(), false)))
                return SetHyperDrive(seconds);
        }
    }

    void Farm() {
        const double before = playTime;
        SetHyperDrive(0);  // a lost boss fight ends hyper drive and rush
        if (rushes > 0) SetRushes(0);
        KillEnemies(5);
        days.back().farming += playTime - before;
    }

    void CompleteSector() {
        if (rushes == 0) Spend(hyperDrive > 0 ? kHyperSecondsPerSector : kSecondsPerSector);
        game.database.ApplyTransaction(CompleteSectorTransaction_v2());
    }

    void BeatBoss() {
        const SectorBalancing& sectors = SectorBalancing::Instance();
        const int sector = Sector(), highest = GameProgressManager::Instance().HighestSector();
        const double fight = sectors.GetBossHealth(sector) / (kAbilities * Damage());
        Spend((rushes > 0       ? kRushSecondsPerBoss
               : hyperDrive > 0 ? kHyperSecondsPerBoss
                                : kSecondsPerBoss) +
              fight);
        UseHyperDrive(fight);
        const double credits = BoostHelper::CalculateBoostedValue(sectors.GetBossCredits(sector),
                                                                  BoostQueryType::CreditsDropLevel);
        Earn(credits);
        if (firstBosses.empty() || sector > firstBosses.back().sector) {
            firstBosses.push_back({sector, playTime, fight, SinceStart()});
            sinceBoss = 0;
            if (!jumps.empty() && jumps.back().replay == 0)
                jumps.back().replay = playTime - jumps.back().playTime;
        }
        CompleteSectorTransaction_v2 won;
        won.SetBoss(true);
        won.SetCredits(credits);
        won.SetCollectedDarkMatter(BoostHelper::CalculateBoostedValue(sectors.GetBossDarkMatter(sector),
                                                                      BoostQueryType::DarkMatter));
        ShipPartBoosterSimulator drops;
        drops.DrawInLevel(sector, highest);
        for (const auto& [part, count] : drops.DrawnShipParts()) won.AddShipPart(part, count);
        if (drops.Scrap() > 0) won.AddItem(ConsumableItemType::Scrap, static_cast<int>(drops.Scrap()));
        game.database.ApplyTransaction(won);
        if (rushes > 0) SetRushes(rushes - 1);
    }

    void BuyUpgrades() {
        const int bought = SensiblePlayer::BuyUpgrades();
        if (bought == 0) return;
        days.back().upgrades += bought;
        sessionUpgrades += bought;
        if (sinceUpgrade > 0) days.back().waits.push_back(sinceUpgrade);
        sinceUpgrade = 0;
    }

    void JumpDimension() {
        const int sector = Sector();
        const auto promised = DimensionJumpOffer::Now();
        const double before = Damage();
        // The jump resets the ship's upgrades, so the damage before and after it is compared by the boosts
        // alone.
        DimensionJumpTransaction jump(GameProgressManager::Instance().Dimension(), sector,
                                      promised.CollectedDarkMatter, promised.CurrentBonus);
        jump.AddItems(ConsumableItemType::HyperDrive_120sec, promised.MissileStormAmount);
        const double bare = BoostHelper::CalculateBoostedValue(1, BoostQueryType::MachineGunDamage);
        ledger.Note("fights");
        if (!game.database.ApplyTransaction(jump)) return;
        ledger.Note("jumps");
        SensiblePlayer::BuyBoosts();
        const double boosted = BoostHelper::CalculateBoostedValue(1, BoostQueryType::MachineGunDamage);
        jumps.push_back({SinceStart(), playTime, sector, Checked(promised.DarkMatterAmount, "dark matter"),
                         before, before * boosted / bare});
        sinceBoss = 0;
        Spend(kSecondsPerBoss);
    }

    /// Sets the same boosts as HyperDriveContext.
    void SetHyperDrive(double seconds) {
        BoostManager& boosts = BoostManager::Instance();
        if (hyperDrive <= 0 && seconds > 0) {
            boosts.AddTemporaryMultiplicatorBoost(
                BoostType::WeaponDamageInc,
                BoostHelper::CalculateBoostedValue(1, BoostQueryType::HyperDriveDamage));
            boosts.AddTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
        } else if (hyperDrive > 0 && seconds <= 0) {
            boosts.ClearTemporaryMultiplicatorBoost(BoostType::WeaponDamageInc);
            boosts.RemoveTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
        }
        hyperDrive = seconds;
        ShipManager::Instance().SetDpsDirty();
    }
    void UseHyperDrive(double seconds) {
        if (hyperDrive > 0) SetHyperDrive(hyperDrive - seconds);
    }

    void BeAway(double seconds) {
        SetHyperDrive(0);
        game.database.ApplyTransaction(SuspendTransaction_v2(game.clock.UtcNow()));
        game.clock.Advance(TimeSpan::FromSeconds(seconds));
        if (!OfflineEarnings::AreUnlocked()) return;
        const double before = WalletManager::Instance().Credits();
        if (!OfflineEarnings().Book(false)) return;
        ledger.Note("nights");
        days.back().earnedOffline += Checked(WalletManager::Instance().Credits() - before, "earnings");
        BuyUpgrades();
    }

    int goal = std::numeric_limits<int>::max();
    engine::DateTime start;
    double playTime = 0;
    double sinceUpgrade = 0;
    double sinceBoss = 0;
    int sessionUpgrades = 0;
    size_t nextAbility = 0;
    int rushes = 0;         // bosses left in the bounty rush
    double hyperDrive = 0;  // seconds left of the running hyper drive
};

}  // namespace velmora
