// A gateway in front of a busy backend refuses clients that send too many requests (429). For the game that
// is no answer: it asks again later, loses nothing, and shows nothing wrong.

#include <algorithm>
#include <functional>

#include "online/OnlineTest.h"
#include "online/SignIns.h"
#include "online/messages/NimbraBroadcastService.h"
#include "online/requests/NimbraVersionService.h"
#include "online/savegame/NimbraSavegameService.h"
#include "online/tracking/NimbraTrackingService.h"
#include "online/tracking/TrackingManager.h"
#include "screens/friends/PlayerPictures.h"

namespace velmora {
namespace {

using Fault = FaultyProxy::Fault;

// The game of a test is uploaded and its sign-in services speak through `line`, so a test decides
// there which request is refused, and reads there how often it was asked again.
struct BusyTest : OnlineTest {
    BusyTest() {
        Start();
        // The new game is uploaded first. Otherwise its requests could use up faults that a test
        // sets for a later step.
        UntilUploaded();
        signIns.emplace(line.Address());
    }
    // Both texts may stand anywhere in the path or the body, so "/graph/" counts whatever lies
    // below it. An empty action is found in any body, even an empty one.
    int Asked(const std::string& path, const std::string& action = {}) const {
        return static_cast<int>(std::ranges::count_if(line.Heard(), [&](const auto& question) {
            return question.path.find(path) != std::string::npos &&
                   question.body.find(action) != std::string::npos;
        }));
    }
    /// Signs in with a new pass.
    void SignIn() {
        player.intent = {PassWish::Create, device->account.UserId(), "long enough"};
        FBManager::Instance().LogIn({});
    }

    Player player;
    std::optional<SignIns> signIns;
};

TEST_F(BusyTest, SigningInShowsThatTheBackendDidntAnswer) {
    // Canned answers are used up one by one: the first attempt and the repeated one get a 429,
    // hence NoAnswer twice, and a third attempt would reach the backend.
    for (int i = 0; i < 2; ++i) line.Answer("/v2/pass", 429, "<html>429</html>", "create");
    SignIn();
    Frames(2);
    player.answer(*player.intent);
    Frames(2);
    EXPECT_EQ(player.faults, (std::vector{PassFault::NoAnswer, PassFault::NoAnswer}));
    EXPECT_TRUE(player.isOpen);
    // By now both canned answers are gone. None lets the pass through, and the four Busy strike
    // the requests that follow it.
    line.Expect({Fault::None, Fault::Busy, Fault::Busy, Fault::Busy, Fault::Busy});
    player.answer(*player.intent);
    FBManager& network = FBManager::Instance();
    Until([&] { return network.UserDataAvailable(); }, "name and picture arrive without another request");
    EXPECT_GE(Asked("/graph/"), 4);
    Until([&] { return signIns->facebook.ConnectedUserId() == device->account.UserId(); },
          "the game is the player's");

    // The services are taken down and built anew, as at the next start. The 429 has to be in place
    // before that, or the pass could be resumed without a refusal.
    signIns.reset();
    line.Answer("/v2/pass", 429, "<html>429</html>", "resume");
    signIns.emplace(line.Address());
    Frames(3);
    EXPECT_TRUE(FBManager::Instance().IsLoggedIn())
        << "a 429 response at the next start doesn't sign the player out";
}

TEST_F(BusyTest, EachKindOfRequestIsRepeatedUntilItIsAnswered) {
    SignIn();
    Until([] { return FBManager::Instance().IsLoggedIn(); }, "the player is signed in");
    // Kept for the end, where the same session must still be in use. The member is known once the
    // player is signed in, and is part of the picture's path.
    const std::string session = device->account.SessionId(), user = device->account.UserId(),
                      member = FBManager::Instance().FBUserId();
    std::optional<Friendships> friends;
    ui::PlayerPictures pictures;
    NimbraVersionService versions;
    NimbraBroadcastService news;
    NimbraSavegameService savegames;
    TrackingManager events;
    NimbraTrackingService tracker;
    bool hasSavegames = false;

    struct Case {
        std::string path, action;
        std::function<void()> ask;
        std::function<bool()> isDone;
    };
    // The order matters: the first case creates `friends`, which the next two use. The functions
    // hold references to the variables above, so these have to outlive the loop.
    const Case cases[] = {
        {"/v2/discover", "suggest", [&] { friends.emplace(); },
         [&] { return friends->users.SuggestedUsersAreUpdated(); }},
        {"/v2/messagequeue", "get", [&] { friends->queue.ResetCachedData(); },
         [&] { return friends->queue.HasMessagesReceived(); }},
        {"/v2/discover", "query", [&] { friends->users.RequestUserInfo({user}); },
         [&] { return friends->users.AreCached({user}); }},
        {"/graph/" + member + "/picture", "", [&] { pictures.Get(member); },
         [&] { return pictures.Get(member).texture != nullptr; }},
        {"/v2/devmsg", "", [&] { Support().SendMessage(user, R"({"message": "Hello"})"); },
         [&] { return device->messages.HasPendingDevMessages(); }},
        {"/v2/broadcast", "",
         [&] {
             // Added after the two 429 of the loop below, and so used after them: 429, 429, 200.
             line.Answer("/v2/broadcast", 200, R"({"messages":[{"id":"1","assetId":"a","bundleId":{}}]})");
             news.PullBroadcastMessages();
         },
         [&] { return !news.PendingMessages().empty(); }},
        {"/v2/appversion", "",
         [&] {
             line.Answer("/v2/appversion", 200, R"({"version":"99.0.0"})");
             versions.CheckVersions();
         },
         [&] { return versions.NewVersionAvailable(); }},
        {"/v2/savegame", "sync",
         [&] {
             // An answer without files leaves the flag false, and the wait goes on.
             savegames.SyncFiles(engine::Callback<const NimbraSavegameService::Files&>::Do(
                 [&](const auto& files) { hasSavegames = files.has_value(); }));
         },
         [&] { return hasSavegames; }},
        {"/v1/tracker", "track",
         [&] {
             line.Answer("/v1/tracker", 200, R"({"ackSeq":1})");
             // The event is stored before the tracker starts, so that there is something to send.
             // The empty queue then shows that the event was acknowledged.
             events.persistTrackingEvent(BasicTrackingEvent<SessionStartEvent>());
             tracker.Initialize();
         },
         [&] { return events.GetQueuedEvents(1).empty(); }},
        {"/v2/gamedb", "applyTransactions", [&] { Kill(1); },
         [&] { return device->upload.LastServerTransaction() == device->database.LatestLiveTransaction(); }},
    };
    for (const Case& next : cases) {
        SCOPED_TRACE(next.path + " " + next.action);
        for (int i = 0; i < 2; ++i) line.Answer(next.path, 429, "<html>429</html>", next.action);
        // Counted before asking, as several cases share a path. Two refusals and one answer make
        // at least three more: from 4 to 7, say.
        const int before = Asked(next.path, next.action);
        next.ask();
        Until(next.isDone, "the answer comes");
        EXPECT_GE(Asked(next.path, next.action), before + 3);
    }
    EXPECT_EQ(device->account.SessionId(), session);
    EXPECT_TRUE(FBManager::Instance().IsLoggedIn());
}

TEST_F(BusyTest, TheGameServiceGetsAllAchievementsInTheEnd) {
    player.intent = {PassWish::Create, device->account.UserId(), "long enough"};
    GooglePlayPlugin::Instance().SignIn({});
    Until([] { return GooglePlayPlugin::IsSignedIn(); }, "the player is signed in");
    for (int i = 0; i < 2; ++i) line.Answer("/v2/ranks", 429, "<html>429</html>");
    // Two frames follow each award, so requests can go out, and be refused, in between. No award
    // is unlocked a second time; what was refused has to be sent again.
    for (const char* award : {"a", "b", "c"}) GooglePlayPlugin::UnlockAchievement(award), Frames(2);
    const auto known = Ask("/v2/ranks", {{"action", "awards"}, {"token", GooglePlayPlugin::IdToken()}});
    EXPECT_EQ(known.text, R"({"awards":["a","b","c"]})");
}

}  // namespace
}  // namespace velmora
