// Players who meet through the backend. Only one of them plays at a time; everything has to wait for the
// other.

#include <chrono>
#include <ctime>
#include <filesystem>
#include <thread>

#include "actions/FriendTransactions.h"
#include "actions/HangarTransactions.h"
#include "actions/ProfileTransactions.h"
#include "core/scene/LayerUtil.h"
#include "engine/ui/TextField.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/MQMessages.h"
#include "gamedb/model/ShipData.h"
#include "online/OnlineTest.h"
#include "rules/GameContext.h"
#include "rules/ShipPartManager.h"
#include "screens/friends/FriendEntryUI.h"
#include "ui/IScreen.h"

namespace velmora {
namespace {

using namespace transaction;
using engine::Json;
using ui::FriendEntryUI;
using Fault = FaultyProxy::Fault;

// The players take turns on one fixture: Play() changes to the game of another, and what one does
// reaches the other through the backend. So an action has to be uploaded before the other player
// can see it.
struct FriendsTest : OnlineTest {
    ~FriendsTest() override { services.reset(); }

    /// Starts that player's game anew, which reads the new messages. Returns the player's id.
    std::string Play(const std::string& name) {
        // These belong to the previous player's game, so they go before Start() changes it.
        services.reset();
        Start(name);
        services = std::make_unique<Friendships>();
        UntilUploaded();
        ReadMessages();
        return device->account.UserId();
    }
    void ReadMessages() {
        // Without the reset, messages received earlier could already fulfil the condition.
        services->queue.ResetCachedData();
        Until([&] { return services->queue.HasMessagesReceived(); }, "the messages arrive", 60);
    }
    template <class Action>
    void Do(Action&& action) {
        // Books the action and waits until it is uploaded; otherwise the other player might start
        // too early to see it.
        Book(action);
        UntilUploaded();
    }
    void Invite(const std::string& id) { Do(InviteFriendTransaction(id, Today(), Today())); }
    /// Accepts the first request in the mailbox.
    void Accept() {
        // at() throws if the mailbox is empty, so a missing request ends the test here.
        const auto request = services->mailbox.Messages().at(0);
        Do(AcceptFriendInviteTransaction_v2(request->UserId(), request->MessageId()));
    }
    /// Makes friends of two players, and returns their ids. Afterwards the second one plays.
    std::pair<std::string, std::string> Befriend(const std::string& one, const std::string& other) {
        // The second player is started last and sends the invitation. After the first has
        // accepted, the second has to play again to hear of it.
        const std::string id = Play(one), otherId = Play(other);
        Invite(id);
        Play(one);
        Accept();
        Play(other);
        EXPECT_EQ(Friends().GetFriends(), std::vector{id});
        return {id, otherId};
    }
    static engine::DateTime Today() { return engine::TheClock().LocalNow(); }

    const db::InventoryFriends& Friends() const { return device->database.Inventory().friends; }
    int Tokens() const {
        return device->database.Inventory().Consumables.GetItemCount(ConsumableItemType::Friend_Token);
    }
    /// "gift", "request"
    std::vector<std::string> Mail() const {
        std::vector<std::string> kinds;
        // Whatever isn't a gift counts as a request; the order is that of the mailbox.
        for (const auto& entry : services->mailbox.Messages())
            kinds.push_back(dynamic_cast<const MailboxManager::FriendsTokenGift*>(entry.get()) ? "gift"
                                                                                               : "request");
        return kinds;
    }
    std::vector<std::string> Search(const std::string& text) {
        // Asks the backend itself with the current session, past the search screen. An unreadable
        // answer looks like an empty result.
        const auto answer = Json::Parse(
            Ask("/v2/discover",
                {{"action", "search"}, {"sessionId", device->account.SessionId()}, {"query", text}})
                .text);
        std::vector<std::string> ids;
        if (answer)
            for (const Json& user : (*answer)["result"].Items()) ids.push_back(user["userId"].Text());
        return ids;
    }
    std::vector<std::string> Asked(const std::string& path) const {
        std::vector<std::string> bodies;
        // Compares the end of the whole target, so a request with a query string isn't found.
        for (const auto& exchange : line.Heard())
            if (exchange.path.ends_with(path)) bodies.push_back(exchange.body);
        return bodies;
    }

    std::unique_ptr<Friendships> services;
};

using Names = std::vector<std::string>;

TEST_F(FriendsTest, TwoPlayersFindAndInviteAndLeaveEachOther) {
    // Quotes, markup and the wildcards of SQL: they have to survive as plain text on the way to
    // the backend, in the search and in the friend's game.
    const std::string ann = Play("ann"), odd = "An\"n <b>100%_";
    Do(SetPlayerNameTransaction(odd));
    const std::string ben = Play("ben");
    EXPECT_EQ(Search("100%_"), Names{ann});
    EXPECT_EQ(Search(GameContext::HandleOf(ann)), Names{ann});
    std::string handle = GameContext::HandleOf(ann);
    // Turns the handle into small letters with spaces for dashes; the spaces around it are added
    // below.
    std::ranges::transform(handle, handle.begin(),
                           [](char letter) { return letter == '-' ? ' ' : std::tolower(letter); });
    EXPECT_EQ(Search(' ' + handle + ' '), Names{ann}) << "as somebody writes it down who hears it";
    EXPECT_EQ(Search("' OR 1=1 --"), Names{});
    // As a pattern this would fit any name that isn't empty. As text, ann's alone contains it.
    EXPECT_EQ(Search("%_"), Names{ann});
    EXPECT_EQ(Search(GameContext::HandleOf(ben)), Names{ben})
        << "the name of a new player contains the id, so both find it";
    EXPECT_EQ(Search("Old Tobias").size(), 1u) << "a local backend has pilots of its own";
    Invite(ann);

    Play("ann");
    ASSERT_EQ(Mail(), Names{"request"});
    // The profile comes with a request of its own, later than the message.
    Until([&] { return services->mailbox.DataLoaded(); }, "the sender is known");
    EXPECT_EQ(services->users.GetUserInfo(ben)->name, "Player-" + GameContext::HandleOf(ben));
    Accept();
    EXPECT_EQ(Mail(), Names{});

    Play("ben");
    EXPECT_EQ(Friends().GetFriends(), Names{ann});
    EXPECT_EQ(Friends().GetOutgoingInvites(), Names{});
    Until([&] { return services->friends.DataLoaded(); }, "the friend is known");
    EXPECT_EQ(services->users.GetUserInfo(ann)->name, odd);
    // The answer gets lost, and the same record is sent again.
    Book(SendFriendGiftTransaction(ann, kFriendGift, Today(), false));
    // The backend gets the gift, but the game doesn't hear of it and repeats the record. Ann must
    // still find a single gift.
    line.Expect({Fault::LostAnswer});
    UntilUploaded();

    Play("ann");
    ASSERT_EQ(Mail(), Names{"gift"});
    const auto gift = services->mailbox.Messages().front();
    const int tokens = Tokens();
    Do(TakeFriendGiftTransaction(gift->MessageId(), kFriendGift));
    EXPECT_EQ(Tokens(), tokens + kFriendGift);
    ReadMessages();
    EXPECT_EQ(Mail(), Names{}) << "a gift that was taken doesn't come again";
    const auto queue =
        Ask("/v2/messagequeue", {{"action", "get"}, {"sessionId", device->account.SessionId()}});
    // In seconds: a week is 604800 and a seventh of it 86400, so the limit must lie more than
    // eight days back.
    const int64_t week = 7 * 24 * 3600, now = std::time(nullptr);
    EXPECT_LT(queue.Read()["expired"].Long(), now - week - week / 7)
        << "games remember handled messages longer than the week that messages wait";
    Do(CancelFriendshipTransaction(ben, Today()));

    Play("ben");
    EXPECT_EQ(Friends().GetFriends(), Names{});
    // Today's gift to ann has been sent already, so this one is dated a day later. Ann must not
    // get it, as she has ended the friendship.
    const auto tomorrow = Today() + engine::TimeSpan::FromDays(1);
    Do(SendFriendGiftTransaction(ann, kFriendGift, tomorrow, false));  // by a game that hasn't heard it yet
    Play("ann");
    EXPECT_EQ(Mail(), Names{});
}

TEST_F(FriendsTest, OutdatedAnswersToInvitationsDoNoHarm) {
    const std::string ann = Play("ann"), ben = Play("ben");
    Invite(ann);
    Play("ann");
    // Kept from the time before ben takes the invitation back, to be answered after that.
    const auto request = services->mailbox.Messages().at(0);
    Play("ben");
    Do(AbortFriendInviteTransaction(ann));
    Play("ann");
    EXPECT_EQ(Mail(), Names{});
    // The game books the friendship at once. Reading the messages then brings the backend's view,
    // in which the invitation was gone.
    Do(AcceptFriendInviteTransaction_v2(ben, request->MessageId()));  // was still on the screen
    EXPECT_EQ(Friends().GetFriends(), Names{ben});
    ReadMessages();
    EXPECT_EQ(Friends().GetFriends(), Names{});

    // Both ask; one answer is enough.
    Invite(ben);
    Play("ben");
    // Ann has just asked ben, and now he asks her, too, before he accepts. His own request must
    // not stay in her mailbox.
    Invite(ann);
    Accept();
    Play("ann");
    EXPECT_EQ(Friends().GetFriends(), Names{ben});
    EXPECT_EQ(Mail(), Names{});

    Do(CancelFriendshipTransaction(ben, Today()));
    Invite(ben);
    Play("ben");
    EXPECT_EQ(Mail(), Names{"request"});
    // Ben refuses, and ann's game drops the open invitation with its next messages.
    Do(DenyFriendInviteTransaction_v2(ann, services->mailbox.Messages().at(0)->MessageId()));
    Play("ann");
    EXPECT_EQ(Friends().GetOutgoingInvites(), Names{});
}

TEST_F(FriendsTest, AnInvitationThatNobodyAnswersGivesItsPlaceBack) {
    const std::string ann = Play("ann");
    Play("ben");
    Invite(ann);
    // Makes the invitations older in the backend's database instead of waiting. The days add up:
    // 9, then 2 more, so the second reading is after 11.
    const auto readAfterDays = [&](int days) {
        backend::Database(backend.folder + "/backend.db")("UPDATE invitations SET created = created - ?1")
            .With(days * 24 * 3600)
            .Run();
        ReadMessages();
        return Friends().GetOutgoingInvites();
    };
    EXPECT_EQ(readAfterDays(9), Names{ann})
        << "an answer that was given offline may still arrive after nine days";
    EXPECT_EQ(readAfterDays(2), Names{});
}

TEST_F(FriendsTest, WhoGetsALostGameBackInvitesTheFriendsOfIt) {
    const auto [ann, ben] = Befriend("ann", "ben");
    // Ann starts over under another name and id. The support then hands her lost game to this
    // account.
    const std::string annAgain = Play("new");
    platform.clock.SetUtc(engine::SystemClock().UtcNow());  // the support uses the real time
    ASSERT_TRUE(Support().GiveGame(ann, annAgain));

    Play("ben");
    EXPECT_EQ(Friends().GetFriends(), Names{}) << "the lost account is no friend any more";
    ASSERT_EQ(Mail(), Names{"request"});
    Accept();
    EXPECT_EQ(Friends().GetFriends(), Names{annAgain});

    services.reset();
    Start("new");
    MoveToNewDevice();
    // The game that was given back holds an open invitation to ben. He has accepted it above, and
    // reading the messages turns it into a friendship.
    EXPECT_EQ(Friends().GetOutgoingInvites(), Names{ben});
    services = std::make_unique<Friendships>();
    device->account.Initialize();
    ReadMessages();
    EXPECT_EQ(Friends().GetFriends(), Names{ben});
}

/// A player's local backend can lose its data.
TEST_F(FriendsTest, WhomTheBackendHasLostIsNoFriendAnyMore) {
    Befriend("ann", "ben");
    // Taken after the last message of the old backend, so the wait below ends in a later second
    // than that of any old id.
    const std::time_t lostAt = std::time(nullptr);
    backend.End();
    // SQLite keeps recent changes in the files beside the database, so all three have to go, and
    // not before the backend has ended.
    for (const char* file : {"/backend.db", "/backend.db-wal", "/backend.db-shm"})
        std::filesystem::remove(backend.folder + file);
    RestartBackend();
    // The ids of messages begin with the second. In the same one, the new backend would use ids again that
    // the games have already handled.
    while (std::time(nullptr) == lostAt) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    for (const char* player : {"ben", "ann"}) {
        Play(player);
        EXPECT_EQ(Friends().GetFriends(), Names{});
    }
}

TEST_F(FriendsTest, TheQueueIsReadPageByPageEveryTenMinutes) {
    const std::string ann = Play("ann");
    const auto polls = [&] { return Asked("/v2/messagequeue").size(); };
    // `data` is itself JSON inside a JSON string, which is why its quotes come with a backslash in
    // `x` and `y`.
    const auto message = [](const char* id, int category, int command, const char* data) {
        return R"({"msgId": ")" + std::string(id) + R"(", "category": )" + std::to_string(category) +
               R"(, "cmd": )" + std::to_string(command) + R"(, "data": ")" + data + "\"}";
    };
    const std::string x = R"({\"sender\": \"X\"})", y = R"({\"sender\": \"Y\", \"count\": 5})";
    // Five messages on two pages: two requests of X, a gift of Y, one with unreadable data and one
    // of a category that the mailbox doesn't show. One request and the gift are left.
    const std::string first = message("1700000100_1", 1, 1, x.c_str()) + "," +
                              message("1700000101_2", 1, 1, x.c_str()),
                      second = message("1700000200_3", 2, 1, y.c_str()) + "," +
                               message("odd", 2, 1, "nonsense") + "," + message("1700000000_4", 7, 1, "{}");
    // The mark of the next page contains an & to show that the game encodes it. The second page
    // has no mark, so the reading ends there.
    line.Answer("/v2/messagequeue", 200, R"({"messages": [)" + first + R"(], "nextMsgId": "a&b"})");
    line.Answer("/v2/messagequeue", 200, R"({"messages": [)" + second + R"(], "expired": 1})");
    const size_t before = polls();
    int updates = 0;
    // One update is expected for both pages: listeners hear of the queue when it is complete.
    services->queue.QueueUpdated += engine::Callback<>::Do([&] { ++updates; });
    ReadMessages();
    EXPECT_EQ(updates, 1);
    ASSERT_EQ(polls(), before + 2);
    EXPECT_NE(Asked("/v2/messagequeue").back().find("nextMsgId=a%26b"), std::string::npos);
    EXPECT_EQ(Mail(), (Names{"request", "gift"})) << "the oldest first, and one request of each player";

    EXPECT_TRUE(services->mailbox.HasNewMessages());
    services->mailbox.MarkMessagesSeen();
    EXPECT_FALSE(services->mailbox.HasNewMessages());

    // 540 frames bring no poll; the 70 after them make 610, just past the 600 seconds of ten
    // minutes.
    Frames(9 * 60);
    EXPECT_EQ(polls(), before + 2);
    Frames(70);
    EXPECT_EQ(polls(), before + 3);
    EXPECT_EQ(Mail(), Names{}) << "messages that the backend no longer lists disappear";

    // Counts from 1 to 120 and joins that with ann's account, which gives 120 gifts from ann to
    // herself, so no second account is needed.
    backend::Database(backend.folder + "/backend.db")(
        "WITH RECURSIVE many(n) AS (VALUES(1) UNION ALL SELECT n + 1 FROM many WHERE n < 120) "
        "INSERT INTO playerMessages(receiver, sender, created, category, command, count) "
        "SELECT number, number, ?2, 2, 1, 5 FROM accounts, many WHERE userId = ?1")
        .With(ann, std::time(nullptr))
        .Run();
    ReadMessages();
    EXPECT_EQ(Mail().size(), 120u) << "the backend sends every page";
}

TEST_F(FriendsTest, ProfilesComeFiveAtATimeAndAreKeptForAnHour) {
    const std::string ann = Play("ann");
    // The parts have to be loaded before the id of the standard wing is asked for.
    engine::RunToEnd(ShipPartManager::Instance().InitCo());
    UseBoosterTransaction found;
    found.AddShipPart(ShipPartManager::Instance().GetDefaultPartId(ShipPartType::Wing), 7);
    Do(found);
    const size_t before = Asked("/v2/discover").size();
    Names ids{ann, "odd\"id&"};
    // Twelve ids in all, so three requests of 5, 5 and 2. The last one holds Nobody8 and Nobody9.
    for (int i = 0; i < 10; ++i) ids.push_back("Nobody" + std::to_string(i));
    services->users.RequestUserInfo(ids);
    EXPECT_FALSE(services->users.AreCached(ids));
    Until([&] { return services->users.AreCached(ids); }, "all profiles are cached, also of an unknown id");
    const auto asked = Asked("/v2/discover");
    ASSERT_EQ(asked.size(), before + 3);
    EXPECT_TRUE(asked.back().ends_with("query=%5B%22Nobody8%22%2C%22Nobody9%22%5D")) << asked.back();

    const auto* profile = services->users.GetUserInfo(ann);
    EXPECT_GT(profile->lastLogin, 1'700'000'000);
    EXPECT_EQ(profile->GetUpgrade(ShipPropertyType::MachineGun),
              device->database.ShipData().upgrades.GetLevel(ShipPropertyType::MachineGun));
    EXPECT_EQ(profile->GetShipFragments(ShipPartType::Wing), 7)
        << "without a chosen wing, the standard wing's fragments are shown";
    Names sorted{"Nobody1", "unknown", ann};
    services->users.SortByPower(sorted);
    EXPECT_EQ(sorted.front(), ann);
    // 61 frames of a minute each, just over the hour.
    Frames(61, 60);
    EXPECT_FALSE(services->users.AreCached({ann}));

    const size_t gifts = Asked("/v2/discover").size();
    // Eight times the same id has to become a single request.
    services->users.RequestUserInfo(Names(8, ann));
    Until([&] { return services->users.AreCached({ann}); }, "the sender of eight gifts is known");
    Frames(5);
    EXPECT_EQ(Asked("/v2/discover").size(), gifts + 1);
    Frames(61, 60);

    // Without a session the query waits, and no request is sent.
    device->account.ClearSession();
    const size_t offline = Asked("/v2/discover").size();
    services->users.RequestUserInfo({ann});
    // Asked twice without a session, but a single request follows once there is one.
    services->users.RequestUserInfo({ann});
    Frames(5);
    EXPECT_EQ(Asked("/v2/discover").size(), offline);
    device->account.Initialize();
    Until([&] { return services->users.AreCached({ann}); }, "the profile is requested again");
    EXPECT_EQ(Asked("/v2/discover").size(), offline + 1);

    // A lost session is renewed, and the query is sent again.
    Frames(61, 60);
    // One 401: the next session is accepted, so the caller notices nothing.
    line.Answer("/v2/discover", 401, "ERR_SESSION");
    services->users.RequestUserInfo({ann});
    Until([&] { return services->users.AreCached({ann}); }, "the answer comes with the next session");

    // When the new session is refused, too, the query is only sent again for the next caller.
    Frames(61, 60);
    for (int refusal = 0; refusal < 2; ++refusal) line.Answer("/v2/discover", 401, "ERR_SESSION");
    const size_t refused = Asked("/v2/discover").size();
    services->users.RequestUserInfo({ann});
    // One request with the old session and one with the renewed. If a refusal alone led to a
    // third, this could go on without end.
    Until([&] { return Asked("/v2/discover").size() == refused + 2; }, "both sessions are refused");
    Frames(5);
    EXPECT_EQ(Asked("/v2/discover").size(), refused + 2);
    services->users.RequestUserInfo({ann});
    Until([&] { return services->users.AreCached({ann}); }, "there is an answer");
}

TEST_F(FriendsTest, AProfileThatIsInUseStaysCached) {
    const auto [ann, ben] = Befriend("ann", "ben");
    Until([&] { return services->users.AreCached({ann}); }, "the friend is known");
    int minutesUnknown = 0;
    // Three hours, minute by minute. Since a profile is kept for one hour, that of a friend has to
    // be renewed in time, without a single minute in which it is missing.
    for (int minute = 0; minute < 180; ++minute, Frames(1, 60))
        minutesUnknown += !services->users.AreCached({ann});
    EXPECT_EQ(minutesUnknown, 0);
}

/// The game lists the last one first.
TEST_F(FriendsTest, ThePilotsMostLikeThePlayerComeLast) {
    backend::Database database(backend.folder + "/backend.db");
    Names pilots;
    // From the farthest to the nearest, the order in which the backend must end its list.
    for (const int power : {903000, 900500, 900001}) {
        pilots.push_back(Play(std::to_string(power)));
        database(
            "UPDATE profiles SET power = ?1 WHERE account = (SELECT number FROM accounts WHERE userId = ?2)")
            .With(power, pilots.back())
            .Run();
    }
    Play("me");
    Until([&] { return !services->users.SuggestedFriends().empty(); }, "the game has suggestions");
    const Json answer =
        Ask("/v2/discover",
            {{"action", "suggest"}, {"sessionId", device->account.SessionId()}, {"power", "900"}})
            .Read();
    Names suggested;
    for (const Json& pilot : answer["users"].Items()) suggested.push_back(pilot.Text());
    // The backend has pilots of its own, so just the last three are compared; with fewer, stepping
    // back three would leave the list.
    ASSERT_GE(suggested.size(), 3u);
    EXPECT_EQ(Names(suggested.end() - 3, suggested.end()), pilots);
}

/// The real screens, without a fight behind them.
struct FriendsScreenTest : FriendsTest {
    FriendsScreenTest() {
        util::LayerUtil::DefineLayers();
        me = Play("ann");
    }
    engine::Object& Open(const char* path) {
        engine::Object& screen = engine::Assets::Load<engine::Template>(path)->Instantiate();
        screen.Get<IScreen>()->Init(nullptr);
        screen.Get<IScreen>()->Show(true);
        return screen;
    }
    static void Tap(engine::Object& screen, const char* path) {
        auto* button = screen.Find(path)->Get<TutorialAwareButton>();
        // Raises the button's event directly. That also works on a button which a finger couldn't
        // reach, so a tap here proves nothing about that.
        button->Clicked(*button);
    }
    std::string me;
};

TEST_F(FriendsScreenTest, NoGiftIsTakenTwice) {
    const auto gift = [](int number) {
        return R"({"msgId": "1700000000_)" + std::to_string(number) +
               R"(", "category": 2, "cmd": 1, "data": "{\"sender\": \"X\", \"count\": 5}"})";
    };
    line.Answer("/v2/messagequeue", 200, R"({"messages": [)" + gift(1) + "," + gift(2) + "]}");
    ReadMessages();
    engine::Object& mailbox = Open("screens/Mailbox");
    // This row stays in use below, even after the gift behind it has been taken.
    engine::Object& first = *mailbox.Find("Window/Content/List/Content")->Children().front();
    const int tokens = Tokens();
    Tap(first, "Take");
    // The second tap finds the gift taken: 5 more tokens, not 10.
    Tap(first, "Take");
    EXPECT_EQ(Tokens(), tokens + 5);

    // The mailbox stays open, and the next read lists both gifts again.
    line.Answer("/v2/messagequeue", 200,
                R"({"messages": [)" + gift(1) + "," + gift(2) + R"(], "expired": 1700000000})");
    // 700 seconds, enough for the next poll. `expired` equals the time in the gifts' ids, so the
    // game still has to remember the one it took.
    Frames(70, 10);
    EXPECT_EQ(Mail(), Names{"gift"});
    Tap(first, "Take");
    EXPECT_EQ(Tokens(), tokens + 5);
    Tap(mailbox, "Window/Content/TakeAll");
    Tap(mailbox, "Window/Content/TakeAll");
    EXPECT_EQ(Tokens(), tokens + 10);
    EXPECT_EQ(Mail(), Names{});

    // One second later than the gifts, so now both count as deleted.
    line.Answer("/v2/messagequeue", 200, R"({"messages": [], "expired": 1700000001})");
    Frames(70, 10);
    EXPECT_EQ(device->database.MQMessages().Count(), 0)
        << "the game forgets the gifts that the backend has deleted";
}

TEST_F(FriendsScreenTest, TheOpenMenuCountsMailFromAStranger) {
    // The menu is there before the mail comes, so its label has to follow the change.
    const auto* label = engine::Assets::Load<engine::Template>("screens/GameMenu")
                            ->Instantiate()
                            .Find("Window/Content/Ways/Players/Mailbox/Label")
                            ->Get<engine::Text>();
    // The profile has an id and no name. The answer has to be in place before the message makes
    // the game ask for its sender.
    line.Answer("/v2/discover", 200, R"({"result": [{"userId": "X"}]})");
    line.Answer(
        "/v2/messagequeue", 200,
        R"({"messages": [{"msgId": "1700000000_1", "category": 2, "cmd": 1, "data": "{\"sender\": \"X\"}"}]})");
    ReadMessages();
    Until([&] { return services->mailbox.DataLoaded(); }, "the sender's profile comes");
    Frames();
    EXPECT_EQ(label->GetText(), "Mail (1)");
}

TEST_F(FriendsScreenTest, TimesAreTheSameInEveryTimeZone) {
    // Nine hours would show at once if local and universal time were mixed: half an hour ago
    // wouldn't be 0h.
    platform.clock.SetLocalOffset(engine::TimeSpan::FromHours(9));
    const auto ago = [](double hours) {
        return std::to_string(std::time(nullptr) - static_cast<std::time_t>(hours * 3600));
    };
    Book(AcceptFriendInviteTransaction("X"));
    line.Answer("/v2/discover", 200, R"({"result": [{"userId": "X", "lastLogin": )" + ago(0.5) + "}]}");
    services->users.RequestUserInfo({"X"});
    Until([&] { return services->users.AreCached({"X"}); }, "the profile comes");
    const auto text = [](engine::Object& screen, const char* list, const char* name) {
        return screen.Find(list)->Children().front()->Find(name)->Get<engine::Text>()->GetText();
    };
    EXPECT_EQ(text(Open("screens/Friends"), "Window/Content/Friends/List/Content", "LastLogin"),
              "Last here: 0h ago");

    // Sent 164.5 hours ago. A message waits for a week of 168 hours, which leaves 3.5, so the text
    // begins with 03.
    line.Answer("/v2/messagequeue", 200,
                R"({"messages": [{"msgId": ")" + ago(6 * 24 + 20.5) +
                    R"(_1", "category": 2, "cmd": 1, "data": "{\"sender\": \"X\", \"count\": 5}"}]})");
    ReadMessages();
    engine::Object& mailbox = Open("screens/Mailbox");
    Frames();
    EXPECT_EQ(text(mailbox, "Window/Content/List/Content", "TimeLeft").substr(0, 3), "03:");
}

TEST_F(FriendsScreenTest, AHundredFriendsAreSortedAsTheirProfilesCome) {
    std::string profiles;
    for (int i = 0; i < 100; ++i) {
        const std::string id = "Friend" + std::to_string(i);
        Book(AcceptFriendInviteTransaction(id));
        // The power grows with the number, so Friend99 has to end up on top. Each name is 53
        // characters long and starts with a tag.
        profiles += std::string(i ? "," : "") + R"({"userId": ")" + id + R"(", "name": "<b>)" +
                    std::string(50, 'x') + R"(", "power": )" + std::to_string(i) + "}";
    }
    const auto start = std::chrono::steady_clock::now();
    engine::Object& screen = Open("screens/Friends");
    const std::chrono::duration<double, std::milli> opening = std::chrono::steady_clock::now() - start;
    // The time is printed, not checked, as it depends on the machine.
    std::printf("opened in %.1f ms\n", opening.count());
    engine::Object& list = *screen.Find("Window/Content/Friends/List/Content");
    const auto text = [&](const char* line) {
        return list.Children().front()->Find(line)->Get<engine::Text>()->GetText();
    };
    EXPECT_EQ(text("Name"), "???");
    EXPECT_TRUE(list.Children().front()->Find("LastLogin")->IsActive());
    EXPECT_EQ(text("LastLogin"), "Last here: ??? ago");
    // One answer brings all hundred profiles, though a single one is asked for. The game keeps the
    // others, too, as the wait for Friend99 shows.
    line.Answer("/v2/discover", 200, R"({"result": [)" + profiles + "]}");
    services->users.RequestUserInfo({"Friend0"});
    Until([&] { return services->users.AreCached({"Friend99"}); }, "the profiles come");
    Frames(2);
    EXPECT_EQ(list.Children().front()->Get<FriendEntryUI>()->UserId(), "Friend99");
    // Cut to 30 characters: 3 of the tag and 27 x. The first sign of the tag is replaced, so that
    // the label doesn't read it as markup.
    EXPECT_EQ(text("Name"), "‹b>" + std::string(27, 'x'));
}

TEST_F(FriendsScreenTest, AFriendsRequestIsNoLongerListed) {
    // The invitations are put straight into the game's data, without messages from the backend.
    auto& friends = const_cast<db::InventoryFriends&>(Friends());
    for (const char* pilot : {"A", "B"}) friends.AddIncomingInvite(pilot, Today());
    Book(AcceptFriendInviteTransaction("A"));
    engine::Object& screen = Open("screens/Friends");
    Tap(screen, "Window/Content/Tabs/Requests");
    Names asking;
    for (const auto& child : screen.Find("Window/Content/Requests/List/Content")->Children())
        if (const auto* entry = child->Get<FriendEntryUI>()) asking.push_back(entry->UserId());
    EXPECT_EQ(asking, Names{"B"});
}

/// When a request is answered, the next one moves to its place.
TEST_F(FriendsScreenTest, AQuickSecondTapDoesntAnswerTheNextRequest) {
    auto& friends = const_cast<db::InventoryFriends&>(Friends());
    for (const char* pilot : {"A", "B", "C"}) friends.AddIncomingInvite(pilot, Today());
    engine::Object& screen = Open("screens/Friends");
    Tap(screen, "Window/Content/Tabs/Requests");
    // Lets time pass, taps the first row, which is another request after each answer, and returns
    // how many are left.
    const auto refuse = [&](double secondsLater) {
        platform.clock.Advance(engine::TimeSpan::FromSeconds(secondsLater));
        Tap(screen.Find("Window/Content/Requests")->GetInChildren<FriendEntryUI>()->Owner(), "Buttons/Deny");
        return Friends().GetIncomingInvites().size();
    };
    EXPECT_EQ(refuse(1), 2u);
    // 0.3 seconds after the answer the tap is ignored. The next comes 0.6 seconds after it and
    // counts, so an ignored tap doesn't begin the pause anew.
    EXPECT_EQ(refuse(0.3), 2u);
    EXPECT_EQ(refuse(0.3), 1u);
}

TEST_F(FriendsScreenTest, FoundPlayersAreInvitedOnce) {
    engine::Object& screen = Open("screens/Friends");
    engine::Object& search = *screen.Find("Window/Content/Search");
    const auto found = [&] {
        Names ids;
        for (const auto& child : search.Find("List/Content")->Children()) {
            // What follows belongs to the suggestions, not to the search.
            if (child->Name() == "Suggested") break;
            if (const auto* entry = child->Get<FriendEntryUI>(); entry && child->IsActive())
                ids.push_back(entry->UserId());
        }
        return ids;
    };
    const auto invite = [&](const std::string& id) {
        // Leaves the loop with the first match, since an invitation changes the list it goes
        // through. An id that isn't listed does nothing.
        for (const auto& child : search.Find("List/Content")->Children())
            if (auto* entry = child->Get<FriendEntryUI>();
                entry && child->IsActive() && entry->UserId() == id)
                return entry->AddClicked(*entry);
    };
    const auto look = [&] {
        // Meant for the action "search" alone, so that a request for suggestions can't use it up.
        // One of the four results has no id and must not be shown.
        line.Answer("/v2/discover", 200,
                    R"({"result": [{"userId": "A"}, {"name": "nobody"}, {"userId": "B"}, {"userId": ")" + me +
                        "\"}]}",
                    "search");
        search.Find("Query")->Get<engine::TextField>()->SetText("x");
        Tap(search, "Go");
    };
    engine::TextField& query = *search.Find("Query")->Get<engine::TextField>();
    query.SetText("x");
    const size_t before = Asked("/v2/discover").size();
    query.Done("x");  // a touch beside the field, which doesn't mean a search
    Frames();
    EXPECT_EQ(Asked("/v2/discover").size(), before);
    look();
    Until([&] { return !found().empty(); }, "the search finds a player");
    // The last result is on top, and the one without an id is missing.
    EXPECT_EQ(found(), (Names{me, "B", "A"}));
    invite(me);
    EXPECT_FALSE(Friends().IsInvited(me));
    invite("A");
    EXPECT_EQ(found(), (Names{me, "B"}));
    EXPECT_EQ(Friends().GetOutgoingInvites(), Names{"A"});

    // The answer belongs to a search whose tab has been left by then, so it must not fill the
    // list.
    look();
    Tap(screen, "Window/Content/Tabs/Requests");  // the answer comes too late
    Frames(3);
    Tap(screen, "Window/Content/Tabs/Invite");
    EXPECT_EQ(found(), Names{});
}

}  // namespace
}  // namespace velmora
