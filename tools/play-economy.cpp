// Simulates the game's economy for a sensible player, with the real content, rules and transactions, and
// prints the results. Run it after changing a price, a curve or a reward:
//
//     play-economy              a year with two hours of play a day
//     play-economy 14 0.5       two weeks with half an hour a day
//     play-economy events       eight weeks with events and research, half an hour a day
//     play-economy sources 56 0.5       where money and items come from, and what stays unused
//     play-economy news 28 0.5          what is new in each session
//     play-economy save FOLDER 10 0.5 8 saves the player of day 10 into a data folder, 8 hours after the
//                               last session: starward-drift --data FOLDER continues from there
//     play-economy fight 1      one simulated hour, compared with one hour of the real game
//     play-economy bosses 1 20 60 150    real fights with the bosses of these sectors, at strength 1, where
//                               ship and boss would destroy each other in the same time
//     play-economy hull 2       the hull's lowest health outside boss fights, for every ten minutes of two
//                               hours: for a player who plays, and for players who only watch
//
// The simulated player buys the cheapest upgrade, fights a boss as soon as the ship can beat it, and jumps
// into the next dimension when there is no more progress. Gifts are taken but not used, so real players are
// faster; the gifts' crystals are compared with the shops' prices. Only "sources", "news" and "save" use
// gifts and items; these and "events" also play events. The standard report also simulates a second player,
// who has bought both doublers in the store.

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <numeric>

#include "economy/EventPlayer.h"
#include "economy/News.h"
#include "economy/RealGame.h"
#include "economy/SavedPlayer.h"

using namespace velmora;

namespace {

using Player = SimulatedPlayer;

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
        all.farming += day.farming;
        all.dullSessions += day.dullSessions;
        all.waits.insert(all.waits.end(), day.waits.begin(), day.waits.end());
        all.earnedPlaying += day.earnedPlaying;
        all.earnedOffline += day.earnedOffline;
        all.gifts.Add(day.gifts);
    }
    return all;
}

/// The median of the waits between upgrades, weighted by their length: half of the time is spent in longer
/// waits.
double UsualWait(std::vector<double> waits) {
    std::ranges::sort(waits);
    double half = std::accumulate(waits.begin(), waits.end(), 0.0) / 2;
    for (const double wait : waits)
        if ((half -= wait) <= 0) return wait;
    return 0;
}

/// The end of the reported period that begins with this day: single days at first, then longer periods.
size_t PeriodEnd(size_t first, size_t count) {
    return std::min(first < 7 ? first + 1 : first < 30 ? 30 : first + 30, count);
}

/// The time played from a jump in these days to the next new boss: median and maximum.
std::pair<double, double> ReplayTimes(const Player& player, size_t firstDay, size_t endDay) {
    std::vector<double> times;
    for (const Jump& jump : player.jumps)
        if (const double day = jump.time / kDay;
            jump.replay > 0 && day >= static_cast<double>(firstDay) && day < static_cast<double>(endDay))
            times.push_back(jump.replay);
    if (times.empty()) return {};
    std::ranges::sort(times);
    return {times[times.size() / 2], times.back()};
}

/// The average of the last 30 days.
double DarkMatterPerDay(const Player& player) {
    const double end = static_cast<double>(player.days.size()) * kDay, length = std::min(end, 30 * kDay);
    double sum = 0;
    for (const Jump& jump : player.jumps)
        if (jump.time > end - length) sum += jump.darkMatter;
    return sum / length * kDay;
}

void ReportGifts(const Player& player) {
    std::puts("\nCrystals a day for nothing:  raffle  wheel  chests  friends  adverts  achievements    all");
    Gifts all;
    for (size_t first = 0, next = 0; first < player.days.size(); first = next) {
        next = PeriodEnd(first, player.days.size());
        const Gifts gifts = Together({player.days.begin() + first, player.days.begin() + next}).gifts;
        const double days = static_cast<double>(next - first);
        all.Add(gifts);
        std::printf("  %3zu - %3zu  %23.1f  %5.1f  %6.1f  %7.1f  %7.1f  %12.1f  %5.1f\n", first + 1, next,
                    gifts.raffle / days, gifts.wheel / days, gifts.chests / days, gifts.friends / days,
                    gifts.adverts / days, gifts.achievements / days, gifts.Sum() / days);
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

/// Shows whether the first two weeks are rewarding: farming, sessions without anything new, earnings.
void ReportPace(const Player& player) {
    const auto first = player.days.begin();
    const auto count = static_cast<ptrdiff_t>(std::min<size_t>(player.days.size(), 14));
    const Day day = *first, weeks = Together({first, first + count});
    const auto share = [](double part, double other) { return 100 * part / (part + other); };
    std::puts("\nPace:");
    std::printf(
        "  %2.0f %% of the first day, %2.0f %% of the first %td: farming before a boss who is too strong\n",
        share(day.farming, day.playTime - day.farming), share(weeks.farming, weeks.playTime - weeks.farming),
        count);
    std::printf("  %d of the first %td sessions brought no new boss, ability or part\n", weeks.dullSessions,
                count * kSessionsPerDay);
    std::printf("  credits earned by playing: %2.0f %% on the first day, %2.0f %% in the first %td\n",
                share(day.earnedPlaying, day.earnedOffline), share(weeks.earnedPlaying, weeks.earnedOffline),
                count);
    double longest = 0;
    for (const Jump& jump : player.jumps) longest = std::max(longest, jump.replay);
    if (longest > 0)
        std::printf("  at most %s of play from a jump to the next new boss\n", Duration(longest).c_str());
}

/// Prints whether a number became too large, and returns the exit code.
int Verdict(const Player& player) {
    std::puts(player.fault.empty() ? "No number reached its end." : ("AT ITS END: " + player.fault).c_str());
    return player.fault.empty() ? 0 : 1;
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
                "%.2f, new boss after %s\n",
                i + 1, Duration(jump.time).c_str(), Duration(jump.time - last).c_str(), jump.sector,
                jump.darkMatter, jump.damageAfter / jump.damageBefore, Duration(jump.replay).c_str());
        last = jump.time;
    }

    std::puts(
        "\nDays:     upgrades an hour  usual wait for one  longest wait  poorest session  earned offline  "
        "new boss after a jump");
    for (size_t first = 0, next = 0; first < player.days.size(); first = next) {
        next = PeriodEnd(first, player.days.size());
        const Day period = Together({player.days.begin() + first, player.days.begin() + next});
        const double longest = period.waits.empty() ? period.playTime : std::ranges::max(period.waits);
        const auto [usual, most] = ReplayTimes(player, first, next);
        std::printf("  %3zu - %3zu  %14.0f  %18s  %12s  %15d  %12.0f %%  %9s, %9s\n", first + 1, next,
                    period.upgrades * kHour / period.playTime, Duration(UsualWait(period.waits)).c_str(),
                    Duration(longest).c_str(), period.poorestSession,
                    100 * period.earnedOffline / (period.earnedOffline + period.earnedPlaying),
                    Duration(usual).c_str(), Duration(most).c_str());
    }
    Verdict(player);
}

/// Simulates a player in a child process, since the game's managers are singletons that keep the state of one
/// player. Returns the highest sector of each day.
std::vector<int> PlayInChildProcess(int days, double hours, const std::function<void(Player&)>& prepare) {
    int ends[2];
    std::vector<int> sectors(static_cast<size_t>(days));
    const auto size = sectors.size() * sizeof(int);
    if (pipe(ends) != 0) return {};
    const pid_t other = fork();
    if (other == 0) {
        {
            Installation game;
            Player player(game);
            prepare(player);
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

// ---- with gifts, items and events ----

/// Makes the player use every source of gifts and items except this one.
void TakePart(Player& player, const std::string& refused) {
    constexpr int friends = 5;
    player.gifts.friends = friends;
    player.gifts.refused = refused;
    player.belongings = std::make_unique<Belongings>(refused != "offers");
}

void ReportBosses(const Player& player) {
    std::puts(
        "\nWeeks:  highest sector  new bosses  jumps  longest without a new boss: of play  of all time");
    constexpr double week = 7 * kDay;
    const auto& bosses = player.firstBosses;
    for (size_t day = 0; day < player.days.size(); day += 7) {
        const double begin = static_cast<double>(day) * kDay;
        const auto isInWeek = [&](const auto& event) {
            return event.time >= begin && event.time < begin + week;
        };
        double play = 0, all = 0;
        for (size_t i = 1; i < bosses.size(); ++i)
            if (isInWeek(bosses[i])) {
                play = std::max(play, bosses[i].playTime - bosses[i - 1].playTime);
                all = std::max(all, bosses[i].time - bosses[i - 1].time);
            }
        std::printf("  %3zu  %16d  %10td  %5td  %35s  %11s\n", day / 7 + 1,
                    player.days[std::min(day + 6, player.days.size() - 1)].highestSector,
                    std::ranges::count_if(bosses, isInWeek), std::ranges::count_if(player.jumps, isInWeek),
                    Duration(play).c_str(), Duration(all).c_str());
    }
}

void ReportEvents(const EventPlayer& events) {
    std::puts("Weeks:  event        fights  farthest  boss of sector  keys  researches  longest standstill");
    for (const auto& week : events.weeks)
        std::printf("        %-11s  %6d  %8d  %14d  %4d  %10d  %18s\n", week.event.c_str(), week.fights,
                    week.farthest, week.strongest, week.keys, week.researches,
                    Duration(week.standstill).c_str());
}

int CompareSources(int days, double hours) {
    const auto print = [&](const char* name, const std::vector<int>& sectors) {
        std::printf("  %-12s", name);
        for (const size_t day : {1, 7, 14, 28, 56})
            if (day <= sectors.size()) std::printf("  %6d", sectors[day - 1]);
        std::puts("");
        std::fflush(stdout);
    };
    std::puts("Highest sector without  day 1       7      14      28      56");
    for (const char* source :
         {"nothing", "events", "offers", "calendar", "wheel", "chests", "friends", "adverts", "awards"}) {
        std::unique_ptr<EventPlayer> events;
        print(source, PlayInChildProcess(days, hours, [&](Player& player) {
                  TakePart(player, source);
                  events = std::make_unique<EventPlayer>(player.game, player);
                  if (source == std::string("events")) player.AtEvents = nullptr;
              }));
    }
    print("any of them",
          PlayInChildProcess(days, hours, [](Player& player) { player.gifts.refused = "all"; }));

    Installation game;
    Player player(game);
    TakePart(player, "");
    EventPlayer events(game, player);
    for (int day = 1; day <= days && player.fault.empty(); ++day) {
        player.PlayDay(hours);
        if (day != 7 && day != 28 && day != days) continue;
        std::printf("\nAfter %2d days:", day);
        player.ledger.Print();
    }
    std::puts("\nOffers bought:");
    for (const auto& [offer, count] : player.belongings->bought)
        std::printf("  %-20s %5d\n", offer.c_str(), count);
    ReportBosses(player);
    std::puts("");
    ReportEvents(events);
    return 0;
}

/// Prints one line per session, so that sessions without anything new are easy to see.
int TellNews(int days, double hours) {
    Installation game;
    Player player(game);
    TakePart(player, "");
    EventPlayer events(game, player);
    News news;
    int session = 0;
    player.AfterSession = [&] {
        std::printf("day %2d.%d  sector %4d  ", session / kSessionsPerDay + 1, session % kSessionsPerDay + 1,
                    GameProgressManager::Instance().HighestSector());
        ++session;
        for (const std::string& piece : news.SinceLastTime()) std::printf("%s; ", piece.c_str());
        std::puts("");
    };
    for (int i = 0; i < days && player.fault.empty(); ++i) player.PlayDay(hours);
    return Verdict(player);
}

/// Saves a player who has used everything. The simulation starts in the past, so that it is now `hoursAway`
/// hours after the last session.
int Save(const std::string& folder, int days, double hours, double hoursAway) {
    const double untilLastSession = days * kDay - kSleep + hoursAway * kHour;
    Installation game(engine::SystemClock().UtcNow() - TimeSpan::FromSeconds(untilLastSession));
    Player player(game);
    TakePart(player, "");
    EventPlayer events(game, player);
    News news;
    int sessions = 0;
    bool isSaved = false;
    player.AfterSession = [&] {
        news.SinceLastTime();  // also starts the offers that are due
        if (++sessions == days * kSessionsPerDay) isSaved = SavePlayer(game, player.PlayTime(), folder);
    };
    for (int i = 0; i < days && player.fault.empty(); ++i) player.PlayDay(hours);
    return isSaved ? 0 : 1;
}

// ---- the real fight ----

using Visit = SensiblePlayer::Visit;

/// Compares the simulation with the real game, from boss to boss, as long as both players are in the first
/// dimension.
int CompareFights(double hours) {
    const std::vector<Visit> real =
        RealGame()
            .Play("until AcceptButton 60\ntap AcceptButton\nuntil \"Sector 1\" 90\nplay " +
                  std::to_string(static_cast<int>(hours * kHour)))
            .visits;
    if (real.empty()) return std::puts("Build starward-drift first."), 1;
    Installation game;
    Player player(game);
    player.Play(hours * kHour);

    std::puts(
        "Sectors     seconds: real  reckoned  ratio      credits: real  reckoned  ratio  deaths  lost "
        "bosses");
    Visit there, here;
    int first = 1;
    for (size_t i = 0; i + 1 < std::min(real.size(), player.visits.size()) && real[i + 1].dimension == 1;
         ++i) {
        const Visit& visit = real[i];
        there.seconds += visit.seconds, there.credits += visit.credits;
        there.deaths += visit.deaths, there.lostBosses += visit.lostBosses;
        here.seconds += player.visits[i].seconds, here.credits += player.visits[i].credits;
        if (!SectorBalancing::Instance().HasBoss(visit.sector)) continue;
        std::printf("  %2d - %2d  %14.0f  %8.0f  %5.2f  %17.4g  %8.4g  %5.2f  %6d  %11d\n", first,
                    visit.sector, there.seconds, here.seconds, there.seconds / here.seconds, there.credits,
                    here.credits, there.credits / here.credits, there.deaths, there.lostBosses);
        first = visit.sector + 1;
        there = here = {};
    }
    return 0;
}

/// Fights each boss twice, with different random seeds.
int FightBosses(double strength, const std::vector<int>& sectors) {
    Installation installation;
    Player player(installation);
    std::puts("Sector  dimension  strength     length  hull left  boss left");
    for (const int sector : sectors) {
        player.PlayToBoss(sector, 2);
        if (!player.fault.empty()) return std::puts(player.fault.c_str()), 1;
        const RealGame before;
        SaveBeforeBoss(installation, strength, before.Data());
        for (int seed = 1; seed <= 2; ++seed) {
            const RealGame game;
            CopyFolder(before.Data(), game.Data());
            const Diary diary = game.Play("until Report/Take 60\nback\nplay 600", seed);
            if (diary.bossFights.empty()) return std::puts("The boss didn't come."), 1;
            const auto& fight = diary.bossFights.front();
            std::printf("%6d  %9d  %8.2f  %9s  %7.0f %%  %7.0f %%  %s\n", fight.sector,
                        GameProgressManager::Instance().Dimension(), fight.strength,
                        Duration(fight.seconds).c_str(), 100 * fight.healthLeft, 100 * fight.bossHealth,
                        fight.won ? "won" : "lost");
            std::fflush(stdout);
        }
    }
    return 0;
}

/// Compares a player who starts in the first sector with two who only watch, while the ship is stuck before a
/// boss that is too strong.
int CompareHulls(double hours) {
    constexpr double tooWeak = 0.3;
    const std::string seconds = std::to_string(static_cast<int>(hours * kHour));
    std::vector<std::vector<SensiblePlayer::Stretch>> hulls = {
        RealGame()
            .Play("until AcceptButton 60\ntap AcceptButton\nuntil \"Sector 1\" 90\nplay " + seconds)
            .stretches};
    Installation installation;
    Player player(installation);
    std::printf("Minutes      plays, sector");
    for (const int sector : {15, 40}) {  // in later ones, the lesson about the jump would wait for a tap
        player.PlayToBoss(sector, 2);
        const RealGame game;
        SaveBeforeBoss(installation, tooWeak, game.Data());
        hulls.push_back(game.Play("until Report/Take 60\nback\nwatch " + seconds).stretches);
        std::printf("  watches in %d", sector);
    }
    std::puts("   (least hull, lost ships, credits)");
    for (size_t i = 0; i < static_cast<size_t>(hours * 6); ++i) {
        std::printf("%7zu", i * 10);
        for (const auto& stretches : hulls) {
            if (i >= stretches.size()) return std::puts("  The game ended too early."), 1;
            const auto& stretch = stretches[i];
            std::printf("  %4d: %3.0f %% %2d %8.3g", stretch.sector, 100 * stretch.leastHull, stretch.deaths,
                        stretch.credits);
        }
        std::puts("");
    }
    return 0;
}

/// Shows whether events and research sustain each other: fights bring keys, keys bring minerals, minerals pay
/// for research.
int PlayEvents(int days, double hours) {
    Installation game;
    Player player(game);
    EventPlayer events(game, player);
    for (int i = 0; i < days && player.fault.empty(); ++i) player.PlayDay(hours);
    std::printf("The first research begins after %s of play in the second dimension.\n\n",
                Duration(events.untilFirstResearch).c_str());
    ReportEvents(events);
    std::puts("\nLeft over:");
    for (const auto item : engine::EnumValues<ConsumableItemType>())
        if (const int left = WalletManager::Instance().GetItemCount(item))
            std::printf("  %-20s %6d\n", std::string(engine::EnumName(item)).c_str(), left);
    return Verdict(player);
}

/// The standard report, with a second player for comparison who has bought both doublers.
int PlayPlainly(int days, double hours) {
    const std::vector<int> sectorsWithDoublers =
        PlayInChildProcess(days, hours, [](Player& player) { player.BuyDoublers(); });
    Installation game;
    Player player(game);
    for (int i = 0; i < days && player.fault.empty(); ++i) player.PlayDay(hours);
    Report(player);
    ReportPace(player);
    ReportGifts(player);
    ReportDoublers(player, sectorsWithDoublers);
    return player.fault.empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** words) {
    struct Study {
        std::string name;
        double days, hours;
        int (*play)(int days, double hours);
    };
    const Study studies[] = {{"", 365, 2, PlayPlainly},
                             {"events", 56, 0.5, PlayEvents},
                             {"sources", 56, 0.5, CompareSources},
                             {"news", 28, 0.5, TellNews}};
    const bool isNamed = count > 1 && std::isalpha(words[1][0]);
    const std::string name = isNamed ? words[1] : "";
    const int first = isNamed ? 2 : 1;
    const auto number = [&](int place, double usual) {
        return count > first + place ? std::atof(words[first + place]) : usual;
    };
    if (name == "bosses" && count > 3) {
        std::vector<int> sectors;
        for (int i = 3; i < count; ++i) sectors.push_back(std::atoi(words[i]));
        return FightBosses(number(0, 1), sectors);
    }
    if (name == "save" && count > 2)
        return Save(words[2], static_cast<int>(number(1, 10)), number(2, 0.5), number(3, 8));
    if (name == "fight") return CompareFights(number(0, 1));
    if (name == "hull") return CompareHulls(number(0, 2));
    const auto study = std::ranges::find(studies, name, &Study::name);
    if (study != std::end(studies)) {
        const int days = static_cast<int>(number(0, study->days));
        const double hours = number(1, study->hours);
        if (days >= 1 && hours > 0 && hours <= 12) return study->play(days, hours);
    }
    std::puts(
        "play-economy [events | sources | news] [DAYS [HOURS A DAY, up to 12]], fight [HOURS],\n"
        "hull [HOURS], "
        "bosses STRENGTH SECTOR..., or save FOLDER [DAYS [HOURS [HOURS AWAY]]]");
    return 2;
}
