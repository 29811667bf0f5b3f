// Plays the game's economy as a sensible player would, with the real content, rules and transactions, and
// tells how it went. Run it after changing a price, a curve or a reward:
//
//     play-economy              a year with two hours of play a day
//     play-economy 14 0.5       two weeks with half an hour a day
//
// The player buys whatever is cheapest, fights a boss as soon as he can be beaten, and jumps into the next
// dimension when nothing moves any more. Abilities, chests, gifts and bought items would make it faster.
// Gifts are taken, but their crystals only counted: they tell what the shops' prices mean. A second player
// buys both doublers in the store, and shows what the first one misses.

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <numeric>
#include <optional>
#include <string>
#include <vector>

#include "actions/HangarTransactions.h"
#include "actions/InitGameTransactions.h"
#include "actions/PremiumPurchaseTransactions.h"
#include "actions/SectorTransactions.h"
#include "actions/SessionTransactions.h"
#include "core/config/GlobalConfig.h"
#include "economy/Gifts.h"
#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostHelper.h"
#include "rules/BoostManager.h"
#include "rules/GameProgressManager.h"
#include "rules/OfflineEarnings.h"
#include "rules/PlayerFacts.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"
#include "rules/WalletManager.h"

using namespace velmora;
using namespace velmora::transaction;
using balancing::SectorBalancing;
using balancing::SectorBalancingType;
using engine::TimeSpan;

namespace {

constexpr double kHour = 3600, kDay = 24 * kHour;
constexpr double kSecondsPerEnemy = 1.5;  // however strong the ship is: they have to come first
constexpr double kSecondsPerSector = 4;   // the jump to the next one
constexpr double kSecondsPerBoss = 8;     // his entrance, and the reward
constexpr double kSkill = 1.5;            // who dodges and uses shields survives longer
constexpr double kMissilesPerSecond = 4;  // automatic fire
constexpr double kPatience = 20 * 60;     // of play without a new boss, before a jump is considered
constexpr int kSessionsPerDay = 3;
constexpr double kSleep = 9 * kHour;  // between the last session of a day and the first of the next

/// A new installation whose clock the tool moves.
class Installation {
public:
    Installation() : clock(engine::DateTime::FromDate(2026, 3, 2, 9)), files(folder) {
        engine::Platform& platform = engine::Platform::Current();
        platform.clock = &clock;
        platform.random = &random;
        platform.files = &files;
        platform.assetFolder = SOURCE_DIR "/assets";
        platform.version = "1.6.0";
        platform.headless = true;
        engine::SetLogLevel(engine::LogLevel::Error);
        RunToEnd(database.Initialize());
        database.ApplyTransaction(InitGameTransaction_v4(1, "", "Linux", "", clock.UtcNow()));
        RunToEnd(PlayerShipConfigManager::Instance().InitCo());
        RunToEnd(ShipPartManager::Instance().InitCo());
        RunToEnd(TechtreeManager::Instance().InitCo());
        RunToEnd(BoostManager::Instance().InitCo());
        RunToEnd(SectorBalancing::Instance().InitCo());
        RunToEnd(ShipManager::Instance().InitCo());
    }
    ~Installation() { std::filesystem::remove_all(folder); }

    std::string folder =
        std::filesystem::temp_directory_path() / ("play-economy-" + std::to_string(getpid()));
    engine::ManualClock clock;
    engine::Random random{1};
    engine::FolderFiles files;
    engine::Assets assets;
    TransactionDBManager database;
    PlayerFacts facts;
};

/// All that one day brought, or several together.
struct Day {
    int upgrades = 0;
    int poorestSession = 0;  // the upgrades of that session, with those that its player found money for
    double playTime = 0;
    std::vector<double> waits;  // for the next upgrade, while playing
    double earnedPlaying = 0, earnedOffline = 0;
    Gifts gifts;
    int highestSector = 0;
};

struct Jump {
    double time, playTime;
    int sector;
    double darkMatter, damageBefore, damageAfter;
};

class Player {
public:
    explicit Player(Installation& game) : game(game), start(game.clock.UtcNow()) {}

    void PlayDay(double hours) {
        days.emplace_back();
        const double session = hours * kHour / kSessionsPerDay;
        const double pause = (kDay - kSleep - hours * kHour) / (kSessionsPerDay - 1);
        for (int i = 0; i < kSessionsPerDay; ++i) {
            Play(session);
            Day& day = days.back();
            day.gifts.Add(collector.Collect());
            day.poorestSession = i == 0 ? sessionUpgrades : std::min(day.poorestSession, sessionUpgrades);
            sessionUpgrades = 0;
            BeAway(i + 1 < kSessionsPerDay ? pause : kSleep);
        }
        days.back().highestSector = GameProgressManager::Instance().HighestSector();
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
    };
    std::vector<Boss> firstBosses;
    std::vector<Jump> jumps;
    std::vector<Day> days;
    std::string fault;  // the first number that wasn't one

private:
    static int Sector() { return GameProgressManager::Instance().CurrentSector(); }
    static double Boosted(ShipPropertyType property, BoostQueryType query) {
        return BoostHelper::CalculateBoostedValue(ShipManager::Instance().GetShipPropertyValue(property),
                                                  query);
    }
    double Damage() {
        const double damage =
            Boosted(ShipPropertyType::MachineGun, BoostQueryType::MachineGunDamage) +
            kMissilesPerSecond * Boosted(ShipPropertyType::Missile, BoostQueryType::MissileDamage);
        return Checked(damage, "damage");
    }
    double Checked(double number, const char* name) {
        if (fault.empty() && !std::isfinite(number))
            fault = std::string(name) + " on day " + std::to_string(days.size()) + ", sector " +
                    std::to_string(Sector());
        return number;
    }
    double SinceStart() const { return (game.clock.UtcNow() - start).Seconds(); }

    void Spend(double seconds) {
        game.clock.Advance(TimeSpan::FromSeconds(seconds));
        playTime += seconds;
        sinceUpgrade += seconds;
        sinceBoss += seconds;
        days.back().playTime += seconds;
    }

    void Play(double seconds) {
        const double end = playTime + seconds;
        while (playTime < end && fault.empty()) {
            if (GameProgressManager::Instance().LeftEnemiesInSector() > 0)
                KillEnemies(GameProgressManager::Instance().LeftEnemiesInSector());
            else if (!SectorBalancing::Instance().HasBoss(Sector()))
                CompleteSector();
            else if (CanBeatBoss())
                BeatBoss();
            else if (WantsToJump())
                JumpDimension();
            else
                KillEnemies(5);
            BuyUpgrades();
        }
    }

    double SecondsPerEnemy() {
        return std::max(kSecondsPerEnemy, SectorBalancing::Instance().GetEnemyHealth(Sector()) / Damage());
    }

    void KillEnemies(int count) {
        // One by one, since the first ones pay for the first upgrades.
        const int atOnce = playTime < kHour ? 1 : count;
        const double credits = BoostHelper::CalculateBoostedValue(
            SectorBalancing::Instance().GetEnemyCredits(Sector()) * atOnce, BoostQueryType::CreditsDropLevel);
        Spend(SecondsPerEnemy() * atOnce);
        days.back().earnedPlaying += Checked(credits, "credits");
        game.database.ApplyTransaction(
            KillLevelEnemyTransaction(atOnce, credits, KillLevelEnemyTransaction::Context::Default, false));
    }

    void CompleteSector() {
        Spend(kSecondsPerSector);
        game.database.ApplyTransaction(CompleteSectorTransaction_v2());
    }

    double BossTime() { return SectorBalancing::Instance().GetBossHealth(Sector()) / Damage(); }
    bool CanBeatBoss() {
        return BossTime() <= kSkill * Boosted(ShipPropertyType::Hull, BoostQueryType::Hull) /
                                 SectorBalancing::Instance().GetBossDPS(Sector());
    }
    void BeatBoss() {
        const SectorBalancing& sectors = SectorBalancing::Instance();
        const int sector = Sector();
        Spend(kSecondsPerBoss + BossTime());
        const double credits = BoostHelper::CalculateBoostedValue(
            sectors.GetEnemyCredits(sector) * GlobalConfig::Instance().SectorConfig.BossRewardFactor,
            BoostQueryType::CreditsDropLevel);
        days.back().earnedPlaying += credits;
        if (firstBosses.empty() || sector > firstBosses.back().sector)
            firstBosses.push_back({sector, playTime, BossTime()});
        sinceBoss = 0;
        CompleteSectorTransaction_v2 won;
        won.SetBoss(true);
        won.SetCredits(credits);
        won.SetCollectedDarkMatter(BoostHelper::CalculateBoostedValue(sectors.GetBossDarkMatter(sector),
                                                                      BoostQueryType::DarkMatter));
        game.database.ApplyTransaction(won);
    }

    void BuyUpgrades() {
        const ShipManager& ship = ShipManager::Instance();
        while (true) {
            std::optional<ShipPropertyType> cheapest;
            double price = 0;
            for (const auto property :
                 {ShipPropertyType::MachineGun, ShipPropertyType::Missile, ShipPropertyType::Abilities}) {
                // The first machine gun is bought, too.
                if (!ship.IsShipPropertyUnlocked(property) && property != ShipPropertyType::MachineGun)
                    continue;
                const double cost = Checked(ship.GetShipPropertyUpgradeCost(property, 1), "price");
                if (cheapest && cost >= price) continue;
                cheapest = property;
                price = cost;
            }
            if (!cheapest || WalletManager::Instance().Credits() < price) return;
            if (!game.database.ApplyTransaction(UpgradeShipPropertyTransaction(*cheapest, 1, price, true)))
                return;
            ++days.back().upgrades;
            ++sessionUpgrades;
            if (sinceUpgrade > 0) days.back().waits.push_back(sinceUpgrade);
            sinceUpgrade = 0;
        }
    }

    double Payout() const {
        return WalletManager::Instance().CollectedDrakMatter() *
               SectorBalancing::Instance().GetGenericBalancing(SectorBalancingType::DarkMatterMultiplicator,
                                                               Sector());
    }
    bool WantsToJump() const {
        const double spent = game.database.Statistics().currencies.SpentDarkMatter;
        return Sector() >= GlobalConfig::Instance().DDrive.UnlockSector && sinceBoss > kPatience &&
               Payout() > spent / 2;
    }
    void JumpDimension() {
        const int sector = Sector();
        const double darkMatter = Checked(Payout(), "dark matter"), before = Damage();
        const double factor = SectorBalancing::Instance().GetGenericBalancing(
            SectorBalancingType::DarkMatterMultiplicator, sector);
        // To compare like with like, the boosts are bought while the ship is as it was.
        DimensionJumpTransaction jump(GameProgressManager::Instance().Dimension(), sector,
                                      WalletManager::Instance().CollectedDrakMatter(), factor);
        const double bare = BoostHelper::CalculateBoostedValue(1, BoostQueryType::MachineGunDamage);
        if (!game.database.ApplyTransaction(jump)) return;
        BuyBoosts();
        const double boosted = BoostHelper::CalculateBoostedValue(1, BoostQueryType::MachineGunDamage);
        jumps.push_back({SinceStart(), playTime, sector, darkMatter, before, before * boosted / bare});
        sinceBoss = 0;
        Spend(kSecondsPerBoss);
    }
    void BuyBoosts() {
        BoostManager& boosts = BoostManager::Instance();
        while (true) {
            const auto& offers = boosts.GetShopList();
            const auto cheapest = std::ranges::min_element(offers, {}, &PermanentBoostShopEntry::Cost);
            if (cheapest == offers.end()) return;
            const double price = Checked(cheapest->Cost(), "boost price");
            if (WalletManager::Instance().DarkMatter() < price) return;
            BuyDarkMatterUpgradeTransaction purchase(true);
            purchase.AddUpgrade(cheapest->Type, 1, price);
            const auto slot = static_cast<size_t>(cheapest - offers.begin());
            if (!game.database.ApplyTransaction(purchase)) return;
            boosts.OnPremanentBoostBought(slot);
        }
    }

    void BeAway(double seconds) {
        game.database.ApplyTransaction(SuspendTransaction_v2(game.clock.UtcNow()));
        game.clock.Advance(TimeSpan::FromSeconds(seconds));
        if (GameProgressManager::Instance().HighestSector() <
            GlobalConfig::Instance().OfflineProgression.UnlockSector)
            return;
        const double before = WalletManager::Instance().Credits();
        if (!OfflineEarnings::Take()) return;
        days.back().earnedOffline += Checked(WalletManager::Instance().Credits() - before, "earnings");
        BuyUpgrades();
    }

    Installation& game;
    GiftCollector collector;
    engine::DateTime start;
    double playTime = 0;
    double sinceUpgrade = 0;
    double sinceBoss = 0;
    int sessionUpgrades = 0;
};

std::string Duration(double seconds) {
    char text[32];
    if (seconds < kHour)
        std::snprintf(text, sizeof text, "%d:%02d min", int(seconds / 60), int(seconds) % 60);
    else if (seconds < 2 * kDay)
        std::snprintf(text, sizeof text, "%.1f h", seconds / kHour);
    else
        std::snprintf(text, sizeof text, "%.1f days", seconds / kDay);
    return text;
}

Day Together(const std::vector<Day>& days) {
    Day all = days.front();
    for (size_t i = 1; i < days.size(); ++i) {
        const Day& day = days[i];
        all.upgrades += day.upgrades;
        all.poorestSession = std::min(all.poorestSession, day.poorestSession);
        all.playTime += day.playTime;
        all.waits.insert(all.waits.end(), day.waits.begin(), day.waits.end());
        all.earnedPlaying += day.earnedPlaying;
        all.earnedOffline += day.earnedOffline;
        all.gifts.Add(day.gifts);
    }
    return all;
}

/// At any moment of that time, the upgrades before and after it are usually that far apart.
double UsualWait(std::vector<double> waits) {
    std::ranges::sort(waits);
    double half = std::accumulate(waits.begin(), waits.end(), 0.0) / 2;
    for (const double wait : waits)
        if ((half -= wait) <= 0) return wait;
    return 0;
}

/// Days one by one at first, then in longer periods.
size_t PeriodEnd(size_t first, size_t count) {
    return std::min(first < 7 ? first + 1 : first < 30 ? 30 : first + 30, count);
}

/// In the last month.
double DarkMatterPerDay(const Player& player) {
    const double end = static_cast<double>(player.days.size()) * kDay, length = std::min(end, 30 * kDay);
    double sum = 0;
    for (const Jump& jump : player.jumps)
        if (jump.time > end - length) sum += jump.darkMatter;
    return sum / length * kDay;
}

void ReportGifts(const Player& player) {
    std::puts("\nCrystals a day for nothing:  raffle  wheel  chests  adverts  achievements    all");
    Gifts all;
    for (size_t first = 0, next = 0; first < player.days.size(); first = next) {
        next = PeriodEnd(first, player.days.size());
        const Gifts gifts = Together({player.days.begin() + first, player.days.begin() + next}).gifts;
        const double days = static_cast<double>(next - first);
        all.Add(gifts);
        std::printf("  %3zu - %3zu  %23.1f  %5.1f  %6.1f  %7.1f  %12.1f  %5.1f\n", first + 1, next,
                    gifts.raffle / days, gifts.wheel / days, gifts.chests / days, gifts.adverts / days,
                    gifts.achievements / days, gifts.Sum() / days);
    }
    if (all.Sum() <= 0) return;
    const double days = static_cast<double>(player.days.size());
    const PriceList prices(all.Sum() / days, DarkMatterPerDay(player));
    prices.PrintBundles();
    prices.PrintStore();
}

void ReportDoublers(const Player& player, const std::vector<int>& sectorsWithDoublers) {
    std::puts("\nHighest sector:  for nothing  with both doublers");
    for (const size_t day : {1, 2, 7, 30, 90, 180, 365})
        if (day <= player.days.size() && day <= sectorsWithDoublers.size())
            std::printf("  day %3zu  %16d  %18d\n", day, player.days[day - 1].highestSector,
                        sectorsWithDoublers[day - 1]);
}

void Report(const Player& player) {
    std::puts("New bosses, by time played:");
    const auto& bosses = player.firstBosses;
    for (size_t i = 0; i < bosses.size(); i += i < 12 ? 1 : i < 40 ? 7 : 40)
        std::printf("  sector %4d  %10s  (a fight of %s)\n", bosses[i].sector,
                    Duration(bosses[i].playTime).c_str(), Duration(bosses[i].fight).c_str());

    std::puts("\nDimension jumps:");
    double last = 0;
    for (size_t i = 0; i < player.jumps.size(); ++i) {
        const Jump& jump = player.jumps[i];
        if (i < 10 || i % 20 == 0 || i + 1 == player.jumps.size())
            std::printf(
                "  %3zu. after %10s (%9s since the last) from sector %4d: %10.4g dark matter, damage x "
                "%.2f\n",
                i + 1, Duration(jump.time).c_str(), Duration(jump.time - last).c_str(), jump.sector,
                jump.darkMatter, jump.damageAfter / jump.damageBefore);
        last = jump.time;
    }

    std::puts(
        "\nDays:     upgrades an hour  usual wait for one  longest wait  poorest session  earned offline");
    for (size_t first = 0, next = 0; first < player.days.size(); first = next) {
        next = PeriodEnd(first, player.days.size());
        const Day period = Together({player.days.begin() + first, player.days.begin() + next});
        const double longest = period.waits.empty() ? period.playTime : std::ranges::max(period.waits);
        std::printf("  %3zu - %3zu  %14.0f  %18s  %12s  %15d  %12.0f %%\n", first + 1, next,
                    period.upgrades * kHour / period.playTime, Duration(UsualWait(period.waits)).c_str(),
                    Duration(longest).c_str(), period.poorestSession,
                    100 * period.earnedOffline / (period.earnedOffline + period.earnedPlaying));
    }
    std::printf("%s\n", player.fault.empty() ? "All numbers stayed finite."
                                             : ("NOT A NUMBER: " + player.fault).c_str());
}

/// In a process of its own, since the rules remember their player. Gives the highest sector of each day.
std::vector<int> PlayWithDoublers(int days, double hours) {
    int ends[2];
    std::vector<int> sectors(static_cast<size_t>(days));
    const auto size = sectors.size() * sizeof(int);
    if (pipe(ends) != 0) return {};
    const pid_t other = fork();
    if (other == 0) {
        {
            Installation game;
            Player player(game);
            player.BuyDoublers();
            for (int& sector : sectors) player.PlayDay(hours), sector = player.days.back().highestSector;
        }
        _exit(write(ends[1], sectors.data(), size) == static_cast<ssize_t>(size) ? 0 : 1);
    }
    close(ends[1]);
    size_t got = 0;
    while (got < size) {
        const ssize_t more = read(ends[0], reinterpret_cast<char*>(sectors.data()) + got, size - got);
        if (more <= 0) break;
        got += static_cast<size_t>(more);
    }
    close(ends[0]);
    if (other > 0) waitpid(other, nullptr, 0);
    sectors.resize(got / sizeof(int));
    return sectors;
}

}  // namespace

int main(int count, char** words) {
    const int days = count > 1 ? std::atoi(words[1]) : 365;
    const double hours = count > 2 ? std::atof(words[2]) : 2;
    if (days < 1 || hours <= 0 || hours > 12)
        return std::puts("play-economy [DAYS [HOURS A DAY, up to 12]]"), 2;
    const std::vector<int> sectorsWithDoublers = PlayWithDoublers(days, hours);
    Installation game;
    Player player(game);
    for (int i = 0; i < days && player.fault.empty(); ++i) player.PlayDay(hours);
    Report(player);
    ReportGifts(player);
    ReportDoublers(player, sectorsWithDoublers);
    return player.fault.empty() ? 0 : 1;
}
