#include "backend/Pilots.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "actions/FriendTransactions.h"
#include "backend/Clock.h"
#include "backend/PilotSimulator.h"

namespace velmora::backend {

namespace {

constexpr int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

struct SimulatedPilot {
    const char* name;
    int timesPlayed;  // flights before the player's first start
};
/// Existing backends assign their pilots to this list by position: add new ones at the end, and remove none.
constexpr SimulatedPilot kSimulatedPilots[] = {
    {"Mira", 1},       {"Old Tobias", 2}, {"Sakura_77", 2},    {"Nils H.", 3},     {"Комета", 3},
    {"Luz", 4},        {"Beatrix", 4},    {"Captain Moss", 5}, {"하늘별", 6},      {"Zoé", 7},
    {"Dr. Quasar", 8}, {"Ivo", 10},       {"Marlene", 12},     {"StarryJoao", 14}, {"Ada", 17},
    {"Giulia R", 20},  {"Falk", 24},      {"Vera Volt", 30},   {"Ruben", 38},      {"Grandma Orbit", 50}};

}  // namespace

Pilots::Pilots(Database& database, Accounts& accounts, Games& games, Friends& friends, Discovery& discovery)
    : database(database), accounts(accounts), games(games), friends(friends), discovery(discovery) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS pilots(account INTEGER PRIMARY KEY, lastPlayed INTEGER NOT NULL);"
        "CREATE TABLE IF NOT EXISTS pilotInvitations(player INTEGER PRIMARY KEY, last INTEGER NOT NULL)");
    for (const char* late : {"UPDATE pilots SET lastPlayed = ?1 WHERE lastPlayed > ?1",
                             "UPDATE pilotInvitations SET last = ?1 WHERE last > ?1"})
        database(late).With(SecondsNow()).Run();  // times in the future, as in Friends.cpp
}

void Pilots::Settle() {
    Change change(database);
    Register();
    CatchUp();  // the player may see their profiles before fetching any message
    change.Keep();
    friends.PlayerCame.Add<&Pilots::OnPlayerCame>(this);
}

void Pilots::OnPlayerCame(int64_t player) {
    CatchUp();
    MeetPlayer(player);
}

// ---- their own games ----

/// Creates all pilots at the first start. A pilot whose game was lost through damage starts again.
void Pilots::Register() {
    const auto known = database("SELECT account FROM pilots ORDER BY account").With().Numbers();
    for (size_t i = 0; i < std::size(kSimulatedPilots); ++i) {
        if (i < known.size() && games.Load(known[i])->state.LatestTransaction() > 0) continue;
        const int64_t pilot = i < known.size() ? known[i] : accounts.AddPilot();
        database("INSERT OR REPLACE INTO pilots(account, lastPlayed) VALUES(?1, ?2)")
            .With(pilot, SecondsNow())
            .Run();
        Play(pilot, kSimulatedPilots[i].timesPlayed, kSimulatedPilots[i].name);
    }
}

/// Makes the flights since the last time, one every four hours, but at most those of three days.
void Pilots::CatchUp() {
    constexpr int64_t flight = 4 * kHour, most = 18;
    const int64_t now = SecondsNow();
    std::vector<std::pair<int64_t, int64_t>> due;
    Statement& row =
        database("SELECT account, lastPlayed FROM pilots WHERE lastPlayed <= ?1").With(now - flight);
    while (row.Next()) due.emplace_back(row.Integer(0), std::min((now - row.Integer(1)) / flight, most));
    for (const auto& [pilot, times] : due) {
        database("UPDATE pilots SET lastPlayed = ?2 WHERE account = ?1").With(pilot, now).Run();
        Play(pilot, static_cast<int>(times));
    }
}

void Pilots::Play(int64_t pilot, int times, const std::string& name) {
    if (!std::exchange(knowsRules, true)) PilotSimulator::LoadRules();
    const auto game = games.Load(pilot);
    PilotSimulator(game->state, times).Play();
    if (!name.empty()) game->state.Statistics.meta.Name = name;
    games.Store(pilot, *game);
    discovery.Update(pilot, game->state);
}

// ---- with the player ----

void Pilots::MeetPlayer(int64_t player) {
    const int64_t now = SecondsNow(), today = now - now % kDay;
    for (const int64_t invited : friends.InvitedBy(player, now - 3 * kMinute))
        if (IsPilot(invited)) friends.Accept(invited, player);
    for (const int64_t giver : friends.WithoutGiftSince(player, today))
        if (IsPilot(giver)) friends.SendGift(giver, player, transaction::kFriendGift, today);
    InvitePlayer(player, now);
}

/// Lets a pilot invite the player, but not at the player's first visit, nor while an invitation is
/// unanswered.
void Pilots::InvitePlayer(int64_t player, int64_t now) {
    constexpr int64_t pause = 2 * kDay, firstPause = 20 * kMinute;
    const auto last =
        database("SELECT last FROM pilotInvitations WHERE player = ?1").With(player).OnlyNumber();
    if (last && now - *last < pause) return;
    database("INSERT OR REPLACE INTO pilotInvitations(player, last) VALUES(?1, ?2)")
        .With(player, last ? now : now - pause + firstPause)
        .Run();
    if (!last) return;
    // The pilot whose strength is closest to the player's.
    const auto pilot =
        database(
            "SELECT p.account FROM pilots JOIN profiles p ON p.account = pilots.account "
            "WHERE NOT EXISTS(SELECT 1 FROM friendships WHERE player = ?1 AND other = p.account) "
            "AND NOT EXISTS(SELECT 1 FROM invitations WHERE player = ?1 AND other = p.account) "
            "AND NOT EXISTS(SELECT 1 FROM invitations WHERE other = ?1 AND created > ?2) "
            "ORDER BY abs(p.power - ifnull((SELECT power FROM profiles WHERE account = ?1), 0)) LIMIT 1")
            .With(player, now - 7 * kDay)
            .OnlyNumber();
    if (pilot) friends.Invite(*pilot, player);
}

bool Pilots::IsPilot(int64_t account) {
    return database("SELECT 1 FROM pilots WHERE account = ?1").With(account).OnlyNumber().has_value();
}

}  // namespace velmora::backend
