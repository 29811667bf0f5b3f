// Two devices that are often offline, and act on what they have read so far. However their records and the
// backend's messages cross, in the end both show the same.

#include <gtest/gtest.h>

#include <random>

#include "actions/FriendTransactions.h"
#include "actions/MessageTransactions.h"
#include "backend/Friends.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"
#include "support/TestPlatform.h"

namespace velmora::backend {
namespace {

using namespace transaction;

// Plays two phones against a backend and checks what both show once their records and messages
// have gone through. An action is booked at once in the phone's own game and waits as JSON in
// `unsent`. Upload replays that text on the backend's stored game and hands it to the friends
// service, and Read turns rows of playerMessages into new bookings or open requests. A message
// that was read can therefore give a record that needs another Upload. `phones[i]` and `stored[i]`
// belong to the same player.
struct FriendshipTest : testing::Test {
    struct Phone {
        int64_t player;
        std::string name;
        TransactionDB game{"PHONE"};
        std::vector<std::string> unsent;
        // Holds only ids of invitations, as of the last Read. An answer in Act empties it until
        // Read fills it again.
        std::vector<std::string> requests;  // the messages in the mailbox

        const db::InventoryFriends& Friends() const { return game.Inventory.friends; }
        template <class Action>
        void Book(Action action) {
            action.Apply(game, false);
            unsent.push_back(action.ToJson());
        }
    };

    FriendshipTest() {
        for (Phone& phone : phones)
            phone.player = accounts.AddPilot(), phone.name = accounts.UserIdOf(phone.player);
    }

    void Upload(Phone& phone) {
        for (const std::string& text : std::exchange(phone.unsent, {})) {
            const auto record = *engine::Json::Parse(text);
            const auto known =
                TransactionV1Manager::Instance().Make(static_cast<TransactionV1Type>(record["cmd"].Int()));
            ASSERT_TRUE(known->fromJson(text));
            // Comparing addresses gives the index 0 or 1, so `phone` must be one of the fixture's
            // own two and not a copy. Apply comes first because OnRecord is given the friends as
            // they stand after this record.
            known->Apply(stored[&phone == &phones[1]], true);
            friends.OnRecord(phone.player, record, stored[&phone == &phones[1]].Inventory.friends);
        }
    }
    /// Handles the messages as FriendsManager and MailboxManager do.
    void Read(Phone& phone, const std::string& other) {
        struct Message {
            std::string id;
            FriendsCommand command;
        };
        std::vector<Message> messages;
        Statement& row =
            database("SELECT number, command FROM playerMessages WHERE receiver = ?1 ORDER BY number")
                .With(phone.player);
        while (row.Next())
            messages.push_back({"1700000000_" + std::to_string(row.Integer(0)),
                                static_cast<FriendsCommand>(row.Integer(1))});
        // Reading an invitation books nothing, so an unanswered one can turn up in every Read.
        // Without this the list would hold its id twice.
        phone.requests.clear();
        for (const auto& [id, command] : messages) {
            if (phone.game.MQMessages.Contains(id)) continue;
            if (command == FriendsCommand::InviteAborted)
                phone.Book(MQFriendsMgmtInviteAbortedTransaction(other, id));
            if (command == FriendsCommand::InviteAccepted)
                phone.Book(MQFriendsMgmtInviteAcceptedTransaction(other, id));
            if (command == FriendsCommand::InviteDenied)
                phone.Book(MQFriendsMgmtInviteDeniedTransaction(other, id));
            if (command == FriendsCommand::Canceled)
                phone.Book(MQFriendsMgmtFriendshipCanceledTransaction(other, id));
            // Messages are handled in the order of their numbers, so this check sees what earlier
            // ones in the same Read have changed.
            if (command == FriendsCommand::Invited && !phone.Friends().IsFriend(other))
                phone.requests.push_back(id);
        }
    }
    /// Does one of the things that the screens offer now.
    void Act(Phone& phone, const std::string& other, int choice) {
        // With a request open, choice 0 accepts and 1 denies. Choice 2 leaves it and goes on to
        // invite or to withdraw the phone's own invitation, which lets two invitations cross. The
        // list may still hold an id from before the friendship, hence the test of `isFriend`.
        const bool isFriend = phone.Friends().IsFriend(other), isInvited = phone.Friends().IsInvited(other);
        if (!phone.requests.empty() && choice < 2 && !isFriend) {
            const std::string request = phone.requests.front();
            phone.requests.clear();
            if (choice == 0) return phone.Book(AcceptFriendInviteTransaction_v2(other, request));
            return phone.Book(DenyFriendInviteTransaction_v2(other, request));
        }
        if (isFriend) return phone.Book(CancelFriendshipTransaction(other, {}));
        if (isInvited) return phone.Book(AbortFriendInviteTransaction(other));
        phone.Book(InviteFriendTransaction(other, {}, {}));
    }
    // Friendship hides any request that is left. Otherwise both parts can apply at once, as "has
    // invited is invited", so callers search for the parts.
    std::string Shown(size_t i) const {
        const Phone &phone = phones[i], &other = phones[1 - i];
        if (phone.Friends().IsFriend(other.name)) return "friends";
        std::string text = phone.Friends().IsInvited(other.name) ? "has invited" : "";
        if (!phone.requests.empty()) text += " is invited";
        return text;
    }

    // Members are built in this order and destroyed in reverse. The database has to come before
    // the services that are given a reference to it.
    TestPlatform platform;
    Database database{":memory:"};
    Passwords passwords{database};
    Accounts accounts{database, passwords};
    backend::Friends friends{database, accounts};
    Phone phones[2];
    TransactionDB stored[2] = {TransactionDB("STORED"), TransactionDB("STORED")};
};

TEST_F(FriendshipTest, HoweverTheirMessagesCrossBothShowTheSame) {
    std::mt19937 random(1);
    int met = 0;
    // Nothing is reset between games: each one starts from the state and the mailbox that the last
    // one left. The fixed seed makes every run the same.
    for (int game = 0; game < 700; ++game) {
        std::string story;
        for (int step = 0; step < 12; ++step) {
            const size_t who = random() % 2;
            Phone& phone = phones[who];
            const std::string& other = phones[1 - who].name;
            const auto what = random() % 4;
            story += (who ? " Ben:" : " Ann:") + std::to_string(what);
            if (what == 0) Upload(phone);
            if (what == 1) Read(phone, other);
            if (what >= 2) Act(phone, other, static_cast<int>(random() % 3));
        }
        // One round is not enough. Ann reads before Ben uploads, so Ben's last record reaches her
        // in round 2, her record of it goes up in round 3, and Ben reads the outcome there.
        for (int quiet = 0; quiet < 4; ++quiet)
            for (const size_t who : {0, 1}) Upload(phones[who]), Read(phones[who], phones[1 - who].name);
        SCOPED_TRACE(story);
        const std::string ann = Shown(0), ben = Shown(1);
        met += ann == "friends";
        if (ann == "friends" || ben == "friends") {
            ASSERT_EQ(ann, ben);
        } else {
            // An invitation must be seen from both ends: one phone shows it as sent exactly when
            // the other shows it as received.
            ASSERT_EQ(ann.find("has invited") != ann.npos, ben.find("is invited") != ben.npos)
                << ann << "|" << ben;
            ASSERT_EQ(ben.find("has invited") != ben.npos, ann.find("is invited") != ann.npos)
                << ann << "|" << ben;
        }
    }
    // Without a single friendship the loop would have compared little more than open invitations.
    EXPECT_GT(met, 0);
}

/// A modified game can put any date on its gifts.
TEST_F(FriendshipTest, AFriendGivesOneGiftADay) {
    phones[0].Book(InviteFriendTransaction(phones[1].name, {}, {}));
    Upload(phones[0]), Read(phones[1], phones[0].name), Act(phones[1], phones[0].name, 0), Upload(phones[1]);
    const auto gifts = [&] {
        return *database("SELECT count(*) FROM playerMessages WHERE category = ?1")
                    .With(static_cast<int64_t>(MQCategory::Mailbox))
                    .OnlyNumber();
    };
    // Spreads `count` gifts over the last `days` dates, today included, and returns the total so
    // far, not the number just added. The checks below build on each other.
    const auto send = [&](int count, int days) {
        for (int i = 0; i < count; ++i)
            phones[0].Book(SendFriendGiftTransaction(
                phones[1].name, kFriendGift, platform.clock.LocalNow() - engine::TimeSpan::FromDays(i % days),
                false));
        Upload(phones[0]);
        return gifts();
    };
    EXPECT_EQ(send(300, 1), 1);
    // Today's gift was already counted, so only the two earlier dates add to it: 1 + 2 = 3.
    EXPECT_EQ(send(3, 3), 3) << "a device that was offline for two days sends those gifts, too";
    EXPECT_EQ(send(300, 300), 8);
    platform.clock.Advance(engine::TimeSpan::FromDays(8));
    // Eight days on, today and yesterday are both dates without a gift, which makes 8 + 2.
    EXPECT_EQ(send(2, 2), 10);
}

/// The invited player's game keeps the id of each message that it has handled, and those must not pile up.
TEST_F(FriendshipTest, WhoInvitesAndWithdrawsAgainAndAgainLeavesNothingBehind) {
    Phone &asking = phones[0], &asked = phones[1];
    for (int i = 0; i < 200; ++i) {
        asking.Book(InviteFriendTransaction(asked.name, {}, {}));
        Upload(asking);
        // In even rounds the invitation is read before it is withdrawn, in odd rounds the phone
        // first reads after the withdrawal. Neither way may leave a request or an id.
        if (i % 2 == 0) Read(asked, asking.name);
        asking.Book(AbortFriendInviteTransaction(asked.name));
        Upload(asking), Read(asked, asking.name), Upload(asked);
        ASSERT_EQ(Shown(1), "");
    }
    EXPECT_EQ(asked.game.MQMessages.Count(), 0);

    // In the end the invitation stays, and the answer to it counts.
    asking.Book(InviteFriendTransaction(asked.name, {}, {}));
    Upload(asking), Read(asked, asking.name), Act(asked, asking.name, 0), Upload(asked);
    Read(asking, asked.name);
    EXPECT_EQ(Shown(0), "friends");
    EXPECT_EQ(Shown(1), "friends");
}

// Of 60 invitations 50 stay, and the other 10 come back as messages sent in the player's name.
// Looking at the first and the last stranger shows that old invitations give way to new ones.
TEST_F(FriendshipTest, NobodyFillsTheMailboxOfOthers) {
    std::vector<int64_t> strangers;
    for (int i = 0; i < 60; ++i) {
        strangers.push_back(accounts.AddPilot());
        friends.Invite(strangers.back(), phones[0].player);
    }
    const auto count = [&](const char* sql) { return *database(sql).With(phones[0].player).OnlyNumber(); };
    EXPECT_EQ(count("SELECT count(*) FROM playerMessages WHERE receiver = ?1"), 50);
    EXPECT_EQ(count("SELECT count(*) FROM playerMessages WHERE sender = ?1"), 10)
        << "the ten oldest invitations are refused, and their senders get a message";
    EXPECT_TRUE(friends.InvitedBy(strangers.front(), INT64_MAX).empty());
    EXPECT_FALSE(friends.InvitedBy(strangers.back(), INT64_MAX).empty());
}

/// Devices ignore messages whose number they have handled already, so a backend that went back to a copy of
/// its data must not give such a number again.
TEST(FriendMessages, NumbersAreNotReusedAfterAReturnToACopy) {
    TestPlatform platform;
    // Each call opens its own file, so the second database knows nothing of the first one's
    // numbers. A count starting afresh in each file would give the same number twice and fail the
    // check below.
    const auto invite = [&](const char* file, int64_t player) {
        Database database(platform.folder + file);
        Passwords passwords(database);
        Accounts accounts(database, passwords);
        Friends(database, accounts).Invite(player, 9);
        return *database("SELECT max(number) FROM playerMessages").With().OnlyNumber();
    };
    const int64_t handled = invite("/data.db", 1);
    platform.clock.Advance(engine::TimeSpan::FromSeconds(1));
    EXPECT_GT(invite("/copy.db", 2), handled)
        << "after a return to an older copy, the next message has a higher number";
}

}  // namespace
}  // namespace velmora::backend
