// Invites, friendships, gifts, and the messages that tell of them.

#include "actions/Database.h"
#include "actions/FriendTransactions.h"
#include "actions/MessageTransactions.h"

namespace velmora::transaction {
namespace {

using engine::TimeSpan;

// Books friend transactions on a rich player and checks his friend lists, the counters by day and
// the messages marked as dealt with. The times are passed in, so the next day is simply noon plus
// one day. The member friends refers into db, which must therefore be declared before it; some
// tests also change the lists through it to prepare a case.
class Friends : public testing::Test {
protected:
    TestPlatform platform;
    Listener listener;
    TransactionDB db = RichPlayer();
    db::InventoryFriends& friends = db.Inventory.friends;
    const engine::DateTime noon = Day(20000) + TimeSpan::FromHours(12);
};

TEST_F(Friends, InvitesAndEndsAreCountedByLocalDay) {
    Book(db, InviteFriendTransaction("ada", noon, noon));
    Book(db, InviteFriendTransaction("ada", noon, noon));
    // The second invite to the same friend adds no second request, but it does count for the day.
    EXPECT_EQ(friends.OutgoingRequestCount(), 1);
    EXPECT_EQ(friends.inviteCount.GetCount(noon), 2);
    // Only the third argument moves on a day, and that is the one the counter goes by: the two
    // invites of the day before are gone from it.
    Book(db, InviteFriendTransaction("bob", noon, noon + TimeSpan::FromDays(1)));
    EXPECT_EQ(friends.inviteCount.Count(), 1);

    Book(db, AbortFriendInviteTransaction("bob"));
    EXPECT_FALSE(friends.IsInvited("bob"));
    // Ending a friendship counts for the day even if there was none.
    Book(db, CancelFriendshipTransaction("stranger", noon));
    EXPECT_EQ(friends.deleteCount.GetCount(noon), 1);
}

TEST_F(Friends, AnswersChangeTheListsAndCloseTheirMessage) {
    Book(db, MQFriendsMgmtInviteAcceptedTransaction("ada", "1728000000_1"));
    EXPECT_FALSE(friends.IsFriend("ada")) << "an acceptance without an invite is ignored";
    Book(db, InviteFriendTransaction("ada", noon, noon));
    Book(db, MQFriendsMgmtInviteAcceptedTransaction("ada", "1728000001_1"));
    EXPECT_TRUE(friends.IsFriend("ada"));
    EXPECT_EQ(friends.OutgoingRequestCount(), 0);
    Book(db, MQFriendsMgmtFriendshipCanceledTransaction("ada", "1728000002_1"));
    EXPECT_FALSE(friends.IsFriend("ada"));

    friends.AddIncomingInvite("bob", noon);
    Book(db, AcceptFriendInviteTransaction_v2("bob", "1728000003_1"));
    EXPECT_TRUE(friends.IsFriend("bob"));
    // Denying also ends the friendship that the acceptance has just made.
    Book(db, DenyFriendInviteTransaction_v2("bob", "1728000004_1"));
    EXPECT_FALSE(friends.IsFriend("bob"));
    EXPECT_TRUE(friends.IsPendingInvite("bob"))
        << "version 2 of the transaction leaves the invite in the list";
    Book(db, DenyFriendInviteTransaction("bob"));
    EXPECT_FALSE(friends.IsPendingInvite("bob"));

    // Cleo is in both lists at once, so that each answer can be seen to clear its own: an aborted
    // invite leaves the incoming list, a denied one the outgoing list.
    friends.AddOutgoingInvite("cleo", noon);
    friends.AddIncomingInvite("cleo", noon);
    Book(db, MQFriendsMgmtInviteAbortedTransaction("cleo", "1728000005_1"));
    EXPECT_FALSE(friends.IsPendingInvite("cleo"));
    EXPECT_TRUE(friends.IsInvited("cleo"));
    Book(db, MQFriendsMgmtInviteDeniedTransaction("cleo", "1728000006_1"));
    EXPECT_FALSE(friends.IsInvited("cleo"));

    // One for each id from 1728000000_1 to 1728000006_1. The acceptance that was ignored closed
    // its message too.
    EXPECT_EQ(db.MQMessages.Count(), 7);
    // The number before the underscore is compared with the limit. An id that equals it stays, and
    // the six lower ones go.
    Book(db, RemoveExpiredMQMessagesTransaction(1728000006));
    EXPECT_EQ(db.MQMessages.Messages(), std::vector<std::string>{"1728000006_1"});
}

TEST_F(Friends, OneGiftADay) {
    const auto token = ConsumableItemType::Friend_Token;
    SendFriendGiftTransaction today("ada", 5, noon, true);
    const SendFriendGiftTransaction tomorrow("ada", 5, noon + TimeSpan::FromDays(1), true);
    ASSERT_TRUE(today.CheckPreConditions(db));
    Book(db, today);
    // The limit holds for one friend on one day: the same gift is refused now, but another friend
    // or the next day is fine.
    EXPECT_FALSE(today.CheckPreConditions(db));
    EXPECT_TRUE(SendFriendGiftTransaction("bob", 5, noon, true).CheckPreConditions(db));
    EXPECT_TRUE(tomorrow.CheckPreConditions(db));
    // The sender gets the 5 tokens as well, 20 + 5. Taking a gift below adds another 5.
    EXPECT_EQ(db.Inventory.Consumables.GetItemCount(token), 25);
    EXPECT_EQ(listener.Heard(), "inventory");
    Book(db, TakeFriendGiftTransaction("1728000000_9", 5));
    EXPECT_EQ(db.Inventory.Consumables.GetItemCount(token), 30);
    EXPECT_TRUE(db.MQMessages.Contains("1728000000_9"));
}

TEST_F(Friends, SuggestionsStayForADayAndNewsIsReadOnce) {
    Book(db, CacheSuggestedFriendsTransaction(noon, {"ada"}));
    // A second list for the same day is ignored, so "ada" stays until the next day.
    Book(db, CacheSuggestedFriendsTransaction(noon, {"bob"}));
    EXPECT_EQ(friends.suggested.SuggestedFriends(), std::vector<std::string>{"ada"});
    Book(db, CacheSuggestedFriendsTransaction(noon + TimeSpan::FromDays(1), {"bob"}));
    EXPECT_EQ(friends.suggested.SuggestedFriends(), std::vector<std::string>{"bob"});

    ViewBroadcastTransaction news, again;
    news.AddMessage("n-1");
    again.AddMessage("n-1");
    news.Merge(again);
    // The id is kept once, but the increment counts both views, so the version moves on by 2.
    EXPECT_NE(news.ToJson().find(R"("me":["n-1"],"dbi":2)"), std::string::npos);
    Book(db, news);
    EXPECT_TRUE(db.Messages.broadcast.HasViewed("n-1"));
}

}  // namespace
}  // namespace velmora::transaction
