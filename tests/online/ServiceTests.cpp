// The smaller services: messages from the developers, the newest version, signed savegames, the tracker.

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "gamedb/model/Inventory.h"
#include "legacy/GraphWriter.h"
#include "online/OnlineTest.h"
#include "online/messages/DevMsg.h"
#include "online/requests/AdminHelper.h"
#include "online/requests/BackendKeys.h"
#include "online/requests/NimbraVersionService.h"
#include "online/savegame/NimbraSavegameService.h"
#include "online/tracking/NimbraTrackingService.h"
#include "online/tracking/TrackingManager.h"
#include "rules/BoostManager.h"

namespace velmora {
namespace {

// Checks how the game deals with what the smaller services of the backend tell it. The fixture
// starts a device and waits for its upload, so that the account exists on the backend before a
// test begins. Some tests go the whole way through the backend and wait until the device hears of
// it; others put answers on the line or call a service directly to choose the exact content.
// Rewards are measured as differences: a test notes Money() before processing a message and
// compares afterwards.
struct ServiceTest : OnlineTest {
    ServiceTest() {
        Start();
        UntilUploaded();
    }
    const transaction::db::Currencies& Money() const { return device->database.Inventory().Currencies; }
};

TEST_F(ServiceTest, AMessageBringsItsGiftsOnce) {
    const std::string file = platform.folder + "/message.json", user = device->account.UserId();
    std::ofstream(file) << R"({"message": "Sorry!", "actions": [
        {"type": "GiveDiamonds", "payload": {"Amount": 10}}, {"type": "GiveDiamonds", "payload": {"Amount": 5}},
        {"type": "1", "payload": {"Amount": 7}}, {"type": "GivePremiumBoost", "payload": {"BoostType": 2}}, {"type": "GiveItems", "payload": {"ItemType": 2, "Amount": 3}}]})";
    const std::string command =
        "\"" BACKEND_PROGRAM "\" --data " + backend.folder + " --message " + user + " " + file;
    ASSERT_EQ(std::system(command.c_str()), 0);
    ASSERT_EQ(Support().SendMessage(user, R"({"message": "Second"})"), std::nullopt);
    const double crystals = Money().Crystals, darkMatter = Money().DarkMatter;
    bool isPlayerTold = false;
    device->messages.DevMsgReceived += engine::Callback<>::Do([&] { isPlayerTold = true; });
    Until([&] { return isPlayerTold; }, "the message arrives");
    const auto message = device->messages.GetNextDevMessage();
    ASSERT_TRUE(message);
    EXPECT_EQ(message->message, "Sorry!");
    bool isShipTold = false;
    engine::Event<>& boostsUpdated = BoostManager::Instance().BoostsUpdated;
    // Kept in a variable because the same callback has to be removed again: BoostManager is shared
    // beyond this test, and the callback refers to a local variable.
    const auto tellShip = engine::Callback<>::Do([&] { isShipTold = true; });
    boostsUpdated += tellShip;
    device->messages.ProcessDevMsgActions(*message);
    boostsUpdated -= tellShip;
    EXPECT_TRUE(isShipTold) << "BoostsUpdated is called when a message gives a boost";
    // Processing the same message again must add nothing. The gains stay at 10 + 5 crystals, 7
    // dark matter from the action with type "1", and 3 items.
    device->messages.ProcessDevMsgActions(*message);
    EXPECT_EQ(Money().Crystals, crystals + 15);
    EXPECT_EQ(Money().DarkMatter, darkMatter + 7);
    EXPECT_EQ(device->database.Inventory().Consumables.GetItemCount(ConsumableItemType(2)), 3);
    EXPECT_EQ(device->messages.GetNextDevMessage()->message, "Second");
    UntilUploaded();
    Frames(130);
    EXPECT_EQ(device->messages.GetNextDevMessage()->message, "Second")
        << "the first message doesn't come again";

    device->messages.Reset();  // another account has taken this one's place
    EXPECT_FALSE(device->messages.HasPendingDevMessages());
}

/// The game has handled a message that isn't in the copy. The next one must not get the same id.
TEST_F(ServiceTest, AMessageArrivesAlsoAfterTheBackendWentBackToACopyOfItsData) {
    // Message ids begin with the time. Other tests may have sent messages at the real time, so this test uses
    // the real time, too.
    platform.clock.Advance(engine::SystemClock().UtcNow() - platform.clock.UtcNow());
    const std::string copy = platform.folder + "/copy";
    const auto replace = [](const std::string& folder, const std::string& source) {
        std::filesystem::remove_all(folder);
        std::filesystem::copy(source, folder, std::filesystem::copy_options::recursive);
    };
    // Waits for the upload at the end, so that the backend knows the message was handled before
    // the next step stops it.
    const auto sendAndTake = [&] {
        ASSERT_EQ(Support().SendMessage(
                      device->account.UserId(),
                      R"({"message": "", "actions": [{"type": "GiveDiamonds", "payload": {"Amount": 10}}]})"),
                  std::nullopt);
        Until([&] { return device->messages.HasPendingDevMessages(); }, "the message arrives");
        const auto message = device->messages.GetNextDevMessage();
        ASSERT_TRUE(message);
        device->messages.ProcessDevMsgActions(*message);
        UntilUploaded();
    };
    const double crystals = Money().Crystals;
    backend.End();
    replace(copy, backend.folder);
    RestartBackend();
    sendAndTake();
    backend.End();
    replace(backend.folder, copy);
    RestartBackend();
    // The backend now knows nothing of the first message. Were its id given out again, the game
    // would take the new message for one already handled, and the gain would stop at 10 instead of
    // 20.
    sendAndTake();
    EXPECT_EQ(Money().Crystals, crystals + 20);
}

TEST_F(ServiceTest, WhatAMessageCantDoIsLeftOut) {
    // SendMessage returns an error text, or nothing when the message was accepted. Turning nothing
    // into "sent" lets the tables below state refusals and acceptances in the same way.
    const auto send = [&](const std::string& text) {
        return Support().SendMessage(device->account.UserId(), text).value_or("sent");
    };
    const std::pair<const char*, const char*> messages[] = {
        {"{", "line 1"},
        {R"({"actions": []})", "\"message\" is missing"},
        {R"({"message": "", "action": []})", "no field \"action\""},
        {R"({"message": "", "actions": {"type": "GiveDiamonds"}})", "\"actions\" is written like"}};
    for (const auto& [text, expected] : messages) EXPECT_THAT(send(text), testing::HasSubstr(expected));

    // An entry is the inside of an action from the type's value on; the loop puts it into a whole
    // message. So "NewIdea", "payload": {} becomes {"type": "NewIdea", "payload": {}}.
    const std::pair<const char*, const char*> actions[] = {
        {R"("giveDiamonds", "payload": {"Amount": 100})", "no action \"giveDiamonds\""},
        {R"("NewIdea", "payload": {})", "no action"},
        {R"("GiveDiamonds")", "\"payload\" is missing"},
        {R"("GiveDiamonds", "payload": {"amount": 10})", "no field \"amount\""},
        {R"("GiveDiamonds", "payload": {"Amount": "10"})", "\"Amount\" is written like"},
        {R"("GiveDiamonds", "payload": {})", "gives nothing"},
        {R"("GiveItems", "payload": {"ItemType": 2, "Amount": 0.5})", "gives nothing"},
        {R"("GiveItems", "payload": {"ItemType": 120, "Amount": 1})", "good \"ItemType\""},
        {R"("GiveDarkMatter", "payload": "nonsense")", "\"payload\" is written like"},
        {R"("GiveEnergy", "payload": {"EnergyType": 0, "Amount": 99999999999})", "too large"},
        {R"("RestoreGameDB", "payload": {"NewAccount": true, "Pass": "secret"})", "password"},
        {R"("RestoreGameDB", "payload": {})", "sent"},
        {R"("ResetObjectives", "payload": {})", "sent"}};
    for (const auto& [action, expected] : actions)
        EXPECT_THAT(send(R"({"message": "", "actions": [{"type": )" + std::string(action) + "}]}"),
                    testing::HasSubstr(expected));
    // Built by hand, because the backend refuses the first four of these actions when they are
    // sent through Support().
    DevMsgGetResultEntry message;
    message.msgId = "odd";
    // Newer tools may send actions that this game doesn't know.
    message.actions = {{"giveDiamonds", R"({"Amount":100})"},
                       {"NewIdea", "{}"},
                       {"GiveDarkMatter", "nonsense"},
                       {"GiveEnergy", R"({"Amount":99999999999})"},
                       {"GiveDiamonds", R"({"Amount":1})"}};
    EXPECT_TRUE(DevMsg::DevMsgRegistry::Get("ResetObjectives")->FromJson(""))
        << "ResetObjectives needs no payload";
    const double crystals = Money().Crystals, darkMatter = Money().DarkMatter;
    device->messages.ProcessDevMsgActions(message);
    // Only the last of the five actions counts, which shows that an unknown or unreadable one is
    // skipped and doesn't end the processing.
    EXPECT_EQ(Money().Crystals, crystals + 1);
    EXPECT_EQ(Money().DarkMatter, darkMatter);
}

TEST_F(ServiceTest, AMessageCanLeadToTheRestore) {
    util::InterSceneContext& next = util::InterSceneContext::Instance();
    // The payload serves as the message id too, so the two messages differ in id and the check at
    // the end can ask for "{}".
    const auto action = [](const char* payload) {
        DevMsgGetResultEntry message;
        message.msgId = payload;
        message.actions = {{"RestoreGameDB", payload}};
        return message;
    };
    device->messages.ProcessDevMsgActions(
        action(R"({"NewAccount":true,"Env":"Test","User":"a","Pass":"b"})"));
    EXPECT_FALSE(next.Has(util::SceneKeys::SyncAuth));
    // With an empty payload the restore uses the device's own session and first waits for the
    // upload, so what this device has played can reach the backend before the game is fetched.
    device->messages.ProcessDevMsgActions(action("{}"));
    EXPECT_EQ(next.Get<std::string>(util::SceneKeys::SyncAuth), "SESSIONID");
    EXPECT_TRUE(next.Get<bool>(util::SceneKeys::SyncDownWaitForSync));
    EXPECT_TRUE(device->database.Messages().devMessages.hasAckedMsgId("{}"));
}

TEST_F(ServiceTest, OnlyANewerVersionIsToldOf) {
    NimbraVersionService versions;
    int told = 0;
    versions.NewVersionDetected += engine::Callback<>::Do([&] { ++told; });
    for (const char* text :
         {R"({"version":"1.6.0"})", R"({"version":"1.5.12"})", R"({"version":"new"})", "{}"}) {
        line.Answer("/v2/appversion", 200, text);
        versions.CheckVersions();
        versions.CheckVersions();
        Frames(3);
        EXPECT_FALSE(versions.NewVersionAvailable()) << text;
    }
    const int before = line.Count();
    // 1.10.0 must count as newer although 1.6.0 above did not: the parts are compared as numbers,
    // 10 against 6, whereas a text comparison would put 1.10.0 first.
    line.Answer("/v2/appversion", 200, R"({"version":"1.10.0","link":"https://example.org"})");
    versions.CheckVersions();
    versions.CheckVersions();
    Frames(3);
    EXPECT_EQ(line.Count(), before + 1);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(versions.NewestVersion(), "1.10.0");
    EXPECT_EQ(versions.UpdateLink(), "https://example.org");
}

TEST_F(ServiceTest, ASignedRequestIsBelievedAndAChangedOneIsNot) {
    NimbraSavegameService savegames;
    std::vector<bool> answers;
    const auto note = engine::Callback<const NimbraSavegameService::Files&>::Do(
        [&](const NimbraSavegameService::Files& files) { answers.push_back(files.has_value()); });
    savegames.SyncFiles(note);
    Frames(3);
    EXPECT_EQ(answers, std::vector{true});

    using admintool::AdminHelper::GetSignedBody;
    const auto time = util::DateTimeUtil::FromUTCUnixtime(1'700'000'000);
    // The fields come out sorted by name although they are given the other way round, and
    // percent-encoded: a b/C becomes a%20b%2FC. The timestamp follows and the signature ends the
    // text, so the check stops at auth=.
    const std::string body = GetSignedBody("key", {{"sessionId", "a b/C"}, {"action", "sync"}}, time);
    EXPECT_TRUE(body.starts_with("action=sync&sessionId=a%20b%2FC&timestamp=1700000000&auth=")) << body;
    // Each pair breaks one thing: a wrong key with the current time, then the right key with a
    // time long past. Both have to be answered with 403.
    for (const auto& [key, when] :
         {std::pair<std::string, engine::DateTime>{"wrong key", engine::SystemClock().UtcNow()},
          {BackendKeys::Instance().SigningKey, time}}) {
        NimbraService::Instance().QueueRawRequest(
            "/v2/savegame",
            GetSignedBody(key, {{"sessionId", device->account.SessionId()}, {"action", "sync"}}, when),
            RequestQueue::AnswerCallback::Do([](int status, const std::string&) { EXPECT_EQ(status, 403); }));
        Frames(3);
    }

    EXPECT_EQ(savegames.GetServerStateMeta("Dimension"), std::nullopt);
    // The service has been told of no such file yet, so the backend's side counts as outdated and
    // not as newer.
    EXPECT_TRUE(savegames.isOutdatedOnServer("SHIP", "a", 5));
    EXPECT_FALSE(savegames.isNewerOnServer("SHIP", "a", 5));
    // From here the state is hash a with playtime 7. For a different hash the playtime decides: 5
    // is behind the backend, 9 ahead of it. With the same hash neither side is newer, though 5 and
    // 9 differ from 7.
    savegames.updateServerState("SHIP", "a", 7);
    EXPECT_TRUE(savegames.isNewerOnServer("SHIP", "b", 5));
    EXPECT_TRUE(savegames.isOutdatedOnServer("SHIP", "b", 9));
    EXPECT_FALSE(savegames.isNewerOnServer("SHIP", "a", 5) || savegames.isOutdatedOnServer("SHIP", "a", 9));
}

TEST_F(ServiceTest, ANewerSavegameOfTheBackendIsToldOf) {
    WriteSavegame("SHIP-A.dat",
                  Graph::Object("velmora.SaveGameV3Container", {{"PlayTime", int64_t{60}}, {"Hash", "a"}}));
    WriteSavegame("PROG-A.dat", Graph::Object("velmora.GameProgressManager+SaveData_v06",
                                              {{"Sector", 12}, {"playTime", int64_t{60}}}));
    struct Case {
        const char *file, *hash;
        int64_t playtime;
        bool isTold;
    };
    // Both local files have a playtime of 60. The same hash isn't told of, even at 90; with a
    // different hash the backend needs more playtime, so 60 isn't enough and 61 is.
    for (const Case& next : {Case{"SHIP", "a", 90, false},
                             {"SHIP", "b", 60, false},
                             {"SHIP", "b", 61, true},
                             {"PROG", "b", 59, false},
                             {"PROG", "b", 61, true},
                             {"CUR", "b", 90, false}}) {  // migrated: the database is newer
        NimbraSavegameService savegames;
        int told = 0;
        savegames.NewerCloudSaveGameStateDetected += engine::Callback<>::Do([&] { ++told; });
        savegames.updateServerState(next.file, next.hash, next.playtime);
        savegames.checkIfServerStateIsNewer();
        // isTold turns into 0 or 1 here, so an expected event must come exactly once.
        EXPECT_EQ(told, next.isTold) << next.file << next.hash << next.playtime;
        EXPECT_EQ(savegames.HasNewerCloudSaveState(), next.isTold);
    }
}

TEST_F(ServiceTest, TheTrackerConfirmsWhatItHas) {
    TrackingManager events;
    events.persistTrackingEvent(BasicTrackingEvent<SessionStartEvent>());
    events.persistTrackingEvent(BasicTrackingEvent<SessionEndEvent>());
    NimbraTrackingService tracker;
    tracker.Initialize();
    // In exclusive mode the tracker has to hold its events back; the unchanged count shows it, and
    // the public mode releases them.
    NimbraService::Instance().SwitchExclusiveMode();
    const int before = line.Count();
    Frames(30);
    EXPECT_EQ(line.Count(), before);
    NimbraService::Instance().SwitchPublicMode();
    // The 500 must not cost any events: they are sent again, and ackSeq 2 then confirms both.
    line.Answer("/v1/tracker", 500, "");
    line.Answer("/v1/tracker", 200, R"({"ackSeq":2})");
    Frames(30);
    EXPECT_TRUE(events.GetQueuedEvents(10).empty());
    const std::string form = line.Heard()[before].body;
    // Decoded, the body has data={"ev" at the start and }}##{"ev" between the two events, so they
    // travel in one request, joined by ##.
    EXPECT_NE(form.find("&action=track&data=%7B%22ev%22"), std::string::npos) << form;
    EXPECT_NE(form.find("%7D%7D%23%23%7B%22ev%22"), std::string::npos) << form;
}

}  // namespace
}  // namespace velmora
