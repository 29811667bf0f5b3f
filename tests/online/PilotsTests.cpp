// The simulated pilots of a local backend, over some days.

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

#include "backend/Clock.h"
#include "backend/PilotSimulator.h"
#include "backend/Pilots.h"
#include "engine/Assets.h"
#include "engine/Log.h"
#include "rules/ItemManager.h"
#include "rules/ShipPartManager.h"
#include "support/TestPlatform.h"

namespace velmora::backend {
namespace {

// A backend in memory, driven by hand: a test moves the clock, lets the player come, and then
// reads with SQL what the pilots have done.
struct PilotsTest : testing::Test {
    PilotsTest() {
        engine::RunToEnd(ItemManager::Instance().InitCo());
        engine::RunToEnd(ShipPartManager::Instance().InitCo());
        // The player's account is made by AddPilot() as well, but it gets no row in the table of
        // pilots, so that table is still empty until Settle().
        player = accounts.AddPilot();
    }
    // The clock moves before PlayerCame(), so the pilots react to the later time. Fractions
    // matter: 0.01 hours are 36 seconds, 0.1 hours are six minutes, and 0 is a visit without
    // delay.
    void Come(double hoursLater) {
        platform.clock.Advance(engine::TimeSpan::FromHours(hoursLater));
        Change change(database);
        friends.PlayerCame(player);
        change.Keep();
    }
    std::vector<int64_t> Numbers(const char* sql) { return database(sql).With().Numbers(); }
    // A query without rows makes at() throw, which fails the test instead of reading past the end.
    int64_t Number(const char* sql) { return Numbers(sql).at(0); }
    // Counts what lies in the player's messages now, not what is new since the last visit, so the
    // expected numbers grow during a test.
    int Messages(MQCategory category, int command) {
        return static_cast<int>(
            *database(
                 "SELECT count(*) FROM playerMessages WHERE receiver = ?1 AND category = ?2 AND command = ?3")
                 .With(player, static_cast<int>(category), command)
                 .OnlyNumber());
    }
    int Gifts() { return Messages(MQCategory::Mailbox, 1); }

    // The order of these members matters: they are built from top to bottom, and the later ones
    // are handed the earlier ones.
    TestPlatform platform;
    engine::LogRecorder log;
    engine::Assets assets;
    Database database{":memory:"};
    Passwords passwords{database};
    Accounts accounts{database, passwords};
    Games games{database};
    Friends friends{database, accounts};
    Discovery discovery{database, accounts, games};
    Pilots pilots{database, accounts, games, friends, discovery};
    int64_t player = 0;
};

TEST_F(PilotsTest, PilotsPlayAndAcceptInvitationsAndSendGifts) {
    Come(0);
    EXPECT_EQ(Number("SELECT count(*) FROM pilots"), 0)
        << "without Settle(), as on a public backend, there are no pilots";

    pilots.Settle();
    Come(0);
    // Sorted by account, so that front() is the same pilot here and in the second query at the end
    // of the test.
    const auto sectors = Numbers("SELECT highestSector FROM profiles ORDER BY account");
    ASSERT_EQ(sectors.size(), 20u);
    EXPECT_GT(std::set(sectors.begin(), sectors.end()).size(), 5u)
        << "the pilots have reached different sectors";

    int armed = 0;
    for (const int64_t account : Numbers("SELECT account FROM pilots")) {
        const auto game = games.Load(account);
        const auto& ship = game->state.ShipData;
        EXPECT_GT(ship.upgrades.GetLevel(ShipPropertyType::MachineGun), 5)
            << "each pilot has upgraded the ship";
        // The comparison adds 1 for a pilot with something in the first slot and 0 for one whose
        // slot is empty.
        armed += ship.techs.GetAssignedTech(0) != nullptr;
    }
    EXPECT_GT(armed, 15) << "only beginners have no abilities";

    const int64_t pilot = Number("SELECT account FROM pilots ORDER BY account LIMIT 1");
    friends.Invite(player, pilot);
    // 36 seconds after the invitation is too early for an answer; the six minutes that follow are
    // enough.
    Come(0.01);
    EXPECT_EQ(Messages(MQCategory::Friends_Mgmt, 3), 0)
        << "a pilot accepts an invitation only after three minutes";
    Come(0.1);
    EXPECT_EQ(Messages(MQCategory::Friends_Mgmt, 3), 1);
    EXPECT_EQ(Gifts(), 1);
    Come(0.1);
    EXPECT_EQ(Gifts(), 1) << "a pilot sends one gift a day";
    Come(24);
    EXPECT_EQ(Gifts(), 2);
    EXPECT_EQ(Messages(MQCategory::Friends_Mgmt, 1), 1) << "one pilot has invited the player";

    // One visit a day, during which the player leaves the pilot's invitation unanswered.
    for (int day = 0; day < 5; ++day) Come(24);
    EXPECT_EQ(Messages(MQCategory::Friends_Mgmt, 1), 1)
        << "no pilot invites the player while an invitation is unanswered";
    const auto later = Numbers("SELECT highestSector FROM profiles ORDER BY account");
    EXPECT_GT(later.front(), sectors.front());

    // After months the game starts again, and shows the pilots before it reads their messages.
    platform.clock.Advance(engine::TimeSpan::FromDays(182));
    pilots.Settle();
    // The minimum belongs to the profile that was seen longest ago, so this equality means that no
    // profile has stayed behind.
    EXPECT_EQ(Number("SELECT min(lastLogin) FROM profiles"), SecondsNow());
}

/// The player comes often, so each pilot has only one flight to make up for at a time.
TEST_F(PilotsTest, PilotsAdvanceFlightByFlight) {
    PilotSimulator::LoadRules();
    transaction::TransactionDB game("PILOT");
    // A new simulator for each flight carries nothing over, so the progress has to come from what
    // is kept in the game itself.
    for (int flight = 0; flight < 150; ++flight) PilotSimulator(game, 1).Play();
    EXPECT_GT(game.Statistics.progress.HighestSector(), 300);
    EXPECT_GT(game.ShipData.upgrades.GetLevel(ShipPropertyType::MachineGun), 100);
}

TEST_F(PilotsTest, PilotsActAgainAfterAWrongClockIsCorrected) {
    pilots.Settle();
    const auto others = Numbers("SELECT account FROM pilots ORDER BY account LIMIT 2");
    // A friendship is counted as two rows, one for each side. The lambda runs the query anew at
    // each call.
    const auto answers = [&] { return Number("SELECT count(*) FROM friendships") / 2; };
    friends.Invite(player, others[0]);
    Come(0.1);
    platform.clock.Advance(engine::TimeSpan::FromDays(300));
    // This invitation is dated 300 days ahead. Come(0) leaves the pilot no three minutes to accept
    // it, so there is one answer so far, that of the first pilot.
    friends.Invite(player, others[1]);
    Come(0);
    ASSERT_EQ(answers(), 1);
    ASSERT_GT(Gifts(), 0);

    platform.clock.Advance(engine::TimeSpan::FromDays(-300));  // and the next start of the game
    // New objects on the same database know only what was stored, including times that now lie in
    // the future.
    Friends friendsToday{database, accounts};
    Pilots pilotsToday{database, accounts, games, friendsToday, discovery};
    const int gifts = Gifts();
    // A day is long enough both for the second pilot's answer and for another gift.
    Come(24);
    EXPECT_EQ(answers(), 2);
    EXPECT_GT(Gifts(), gifts);
    // One distinct value that is also the maximum, and equals the present, means that no pilot
    // keeps a time from the wrong future.
    EXPECT_EQ(Number("SELECT count(DISTINCT lastPlayed) FROM pilots"), 1);
    EXPECT_EQ(Number("SELECT max(lastPlayed) FROM pilots"), SecondsNow())
        << "the pilots play again after the clock was corrected";
}

TEST_F(PilotsTest, ListsAgreeAgainAfterRecordsWereLost) {
    // The names say what the game and the backend disagree about. A misspelt name would silently
    // add an account number 0 to the map.
    std::map<std::string, int64_t> others;
    for (const char* name :
         {"friend", "accepted", "never a friend", "left", "invited", "withdrawn", "refused", "new"})
        others[name] = accounts.AddPilot();
    const auto befriend = [&](int64_t other) {
        friends.Invite(player, other), friends.Invite(other, player), friends.Accept(player, other);
    };
    befriend(others["friend"]);
    befriend(others["left"]);
    // The backend knows just an invitation here, while the game's list below has this pilot as a
    // friend already; Compare() has to make the friendship.
    friends.Invite(others["accepted"], player);
    friends.Invite(player, others["withdrawn"]);
    friends.SendGift(others["friend"], player, 1, 1);
    friends.Invite(others["refused"], player);
    transaction::db::MQMessages handled;
    // The messages so far count as handled by the game, matched by the number after the
    // underscore. The invitation from "new" comes after this loop, so it has to survive, while the
    // one from "refused" has to go.
    for (const int64_t number : Numbers("SELECT number FROM playerMessages"))
        handled.AddMsgId("1700000000_" + std::to_string(number));
    friends.Invite(others["new"], player);

    transaction::db::InventoryFriends game;
    for (const char* name : {"friend", "accepted", "never a friend"})
        game.AcceptIncomingInvite(accounts.UserIdOf(others[name]));
    // The backend has never heard of this invitation, and "withdrawn" is the reverse: known to the
    // backend but missing from the game. The game's list wins in both cases.
    game.AddOutgoingInvite(accounts.UserIdOf(others["invited"]), {});
    friends.Compare(player, game, handled);
    friends.Compare(player, game, handled);  // once more changes nothing

    const auto sorted = [](std::vector<int64_t> list) { return std::ranges::sort(list), list; };
    // No gift can be later than INT64_MAX, so this lists the player's friends whatever they were
    // given. "left" is missing because the game no longer lists it.
    EXPECT_EQ(sorted(friends.WithoutGiftSince(player, INT64_MAX)),
              sorted({others["friend"], others["accepted"]}));
    EXPECT_EQ(friends.InvitedBy(player, INT64_MAX), std::vector{others["invited"]});
    EXPECT_EQ(Messages(MQCategory::Friends_Mgmt, 5), 1)
        << "the game is told that \"never a friend\" is no friend";
    EXPECT_EQ(friends.InvitedBy(others["refused"], INT64_MAX), std::vector<int64_t>());
    EXPECT_EQ(friends.InvitedBy(others["new"], INT64_MAX), std::vector{player});
    EXPECT_EQ(Messages(MQCategory::Friends_Mgmt, 1), 1);
    EXPECT_EQ(Gifts(), 0) << "a gift that the game has taken is deleted";

    accounts.BelongToPlayer();
    game = {};
    // These ids belong to no account, unlike those from UserIdOf() above.
    game.AcceptIncomingInvite("GONE");
    game.AddOutgoingInvite("GONE, TOO", {});
    friends.Compare(player, game, handled);
    EXPECT_EQ(Messages(MQCategory::Friends_Mgmt, 5), 2) << "a friend whose account is gone is removed, too";
    EXPECT_EQ(Messages(MQCategory::Friends_Mgmt, 4), 1)
        << "an invitation to an account that is gone is refused";
}

}  // namespace
}  // namespace velmora::backend
