// A lost game comes back from the backend: all of it, or nothing changes.

#include <filesystem>

#include "actions/HangarTransactions.h"
#include "actions/PremiumPurchaseTransactions.h"
#include "actions/SectorTransactions.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "online/OnlineTest.h"
#include "online/messages/NimbraBroadcastService.h"
#include "online/savegame/SyncDownContext.h"
#include "rules/Deliveries.h"
#include "rules/PaidGoods.h"

namespace velmora {
namespace {

using Fault = FaultyProxy::Fault;
using util::InterSceneContext;
namespace SceneKeys = util::SceneKeys;

// Plays a game, uploads it, loses or changes something and checks what a restore leaves on the
// device. Tests compare Game() with the uploaded text in stored, or with a text taken just before
// the restore. What steers a restore passes through InterSceneContext, and bad answers are queued
// on the line, so both must be in place before Restore runs the cycle through to the restart.
// Restore starts the database again but not the account; a test that wants uploads afterwards
// calls account.Initialize first.
struct RestoreTest : OnlineTest {
    RestoreTest() {
        Start();
        Kill(300);
        UntilUploaded();
        stored = Game();
    }
    // Returns after the restart whether or not a game was restored, so the caller has to compare
    // Game() itself. A null kind leaves SyncAuth as it is. The ASSERT below ends this helper
    // alone; the test goes on.
    void Restore(const char* kind = "SESSIONID", double secondsAway = 0) {
        Lifecycle::Instance().Owner().Destroy();  // it may know of an earlier restore
        Frames();
        if (kind) InterSceneContext::Instance().Set(SceneKeys::SyncAuth, kind);
        engine::Object::Create("Restore").Add<SyncDownContext>();
        Frames();
        platform.clock.Advance(engine::TimeSpan::FromSeconds(secondsAway));
        Until([&] { return Lifecycle::Instance().State() == LifecycleState::Boot; }, "the game restarts");
        EXPECT_TRUE(device->upload.SyncAllowed());
        EXPECT_FALSE(NimbraService::Instance().IsExclusiveMode());
        EXPECT_FALSE(device->upload.HasValidationError());
        engine::RunToEnd(device->database.Initialize());
        ASSERT_TRUE(device->database.IsReady());
        // Needs the ready database: goods paid for on this device and absent from the restored
        // game are booked here.
        savegame::BookKeptGoods();
    }
    /// Books a purchase that the store has delivered.
    void Buy(const std::string& number, double crystals) {
        using transaction::PremiumPurchaseTransaction_v5;
        PremiumPurchaseTransaction_v5 purchase(PremiumPurchaseTransaction_v5::AppStoreId::GooglePlay,
                                               "Crystals", "crystals", number, "receipt",
                                               engine::TheClock().UtcNow());
        purchase.AddCrystals(crystals);
        Book(purchase);
    }
    double Crystals() const { return device->database.Inventory().Currencies.Crystals; }

    std::string stored;
};

TEST_F(RestoreTest, AnEmptyDeviceWithItsCredentialsGetsEverythingBack) {
    const auto user = device->database.User();
    device.reset();
    std::filesystem::remove_all(platform.folder + "/device");
    Start("device", user);
    device->upload.StopSyncing();
    Restore();
    EXPECT_EQ(Game(), stored);

    Kill(20);  // and goes on from there
    device->account.Initialize();
    UntilUploaded();
    EXPECT_TRUE(IsStored());
}

TEST_F(RestoreTest, TheSupportGivesALostGameToThePlayersNewAccount) {
    const std::string lost = device->account.UserId();
    // The receiver keeps its own account, so the text is compared from the currencies on. A text
    // without them would make find return npos and substr throw.
    const auto parts = [](const std::string& game) { return game.substr(game.find("\"currencies\"")); };
    for (const std::string& receiver : {std::string("NOBODY"), lost})
        EXPECT_FALSE(Support().GiveGame(lost, receiver)) << receiver;
    for (const int kills : {20, 2000}) {  // fewer and more than the lost game had
        Start("new-" + std::to_string(kills));
        Until([&] { return device->account.HasSessionId(); }, "there is an account");
        EXPECT_FALSE(Support().GiveGame(device->account.UserId(), lost))
            << "a new account has no game to give away";
        Kill(kills);
        UntilUploaded();
        // The id is passed in a shortened spelling: the first four characters dropped and a dash
        // after the next four, so ABCDEFGHIJKL becomes EFGH-IJKL. The backend has to find the same
        // account by it.
        ASSERT_TRUE(Support().GiveGame(lost.substr(4, 4) + "-" + lost.substr(8), device->account.UserId()));
        Frames();
        // The gift has replaced the game on the backend, so the next upload from this device no
        // longer fits and is refused.
        Kill(1);
        Until([&] { return device->upload.HasValidationError(); }, "the backend refuses the game");
        Restore();
        EXPECT_EQ(parts(Game()), parts(stored));
        EXPECT_NE(device->account.UserId(), lost);
        device->account.Initialize();
        Kill(1);
        UntilUploaded();
    }
}

TEST_F(RestoreTest, FailuresOnTheLineOnlyTakeTime) {
    for (const Fault fault : {Fault::Cut, Fault::LostAnswer, Fault::Twice, Fault::Timeout, Fault::Busy}) {
        SCOPED_TRACE(testing::Message() << "fault " << static_cast<int>(fault));
        std::deque<Fault> faults;  // each request fails, and succeeds when it is repeated
        for (int request = 0; request < 8; ++request) faults.insert(faults.end(), {fault, Fault::None});
        line.Expect(faults);
        const int before = line.Count();
        Restore();
        // Eight requests that fail once and are then repeated make 16 tries. A request sent twice
        // succeeds without a repeat, so 8 are enough there.
        EXPECT_GE(line.Count() - before, fault == Fault::Twice ? 8 : 16);
        EXPECT_EQ(Game(), stored);
    }
}

TEST_F(RestoreTest, WhatIsNotWholeChangesNothing) {
    // The five kills stay off the backend, so the local game differs from stored and the
    // comparison below can tell that a restore took place.
    device->upload.StopSyncing();
    Kill(5);
    line.Answer("/v2/gamedb", 401, "ERR_SESSION");
    line.Answer("/v2/gamedb", 200, "{}");
    line.Answer("/v2/gamedb", 200, "nonsense");
    Restore();
    EXPECT_EQ(Game(), stored) << "after the bad responses, the next attempt restores the game";

    Kill(5);
    const std::string again = Game();
    // Readable JSON that still isn't a usable part: empty credentials, a number of 1e99 that no
    // 64-bit integer holds, and currencies that are a number instead of an object.
    for (const char* part :
         {R"({"partitionId":"user","userId":"","password":""})", R"({"partitionId":"ship","v":{"h":1e99}})",
          R"({"partitionId":"inventory","currencies":7,"v":{"h":0,"l":1,"u":1}})"})
        for (int i = 0; i < 7; ++i) line.Answer("/v2/gamedb", 200, part);
    // The backend still has the stored game, so the failures must outlast the attempts of this
    // restore; a good set of answers would bring it back and drop the five kills.
    for (int i = 0; i < 200; ++i) line.Answer("/v2/gamedb", 500, "");
    Restore();
    EXPECT_EQ(Game(), again);
    Restore("NOBODY_KNOWS");
    EXPECT_EQ(Game(), again);
    Restore(nullptr);
    EXPECT_EQ(Game(), again);
}

/// A backend may give each part a version of its own.
TEST_F(RestoreTest, TheHighestVersionOfThePartsCounts) {
    const auto fetchParts = [&] {
        std::map<std::string, std::string> parts;
        for (const char* part : ReceivedGame::kParts)
            parts[part] = Ask("/v2/gamedb", {{"action", "getDB"},
                                             {"authType", "session"},
                                             {"token", device->account.SessionId()},
                                             {"partitionId", part}})
                              .text;
        return parts;
    };
    const auto restoreFrom = [&](const std::map<std::string, std::string>& parts) {
        for (const auto& [name, text] : parts) line.Answer("/v2/gamedb", 200, text, "getDB");
        Restore();
    };
    const auto missiles = [&] {
        return device->database.ShipData().upgrades.GetLevel(ShipPropertyType::Missile);
    };
    const auto older = fetchParts();
    const int before = missiles();
    Book(transaction::UpgradeShipPropertyTransaction(ShipPropertyType::Missile, 1, 1, false));
    UntilUploaded();
    const std::string played = Game();
    const uint64_t version = device->database.LatestLiveTransaction();
    auto parts = fetchParts();
    // A mixed set: the ship from before the upgrade, the rest from after it. The restored game
    // must show the old missile level and yet have the newer version.
    parts["ship"] = older.at("ship");
    restoreFrom(parts);
    EXPECT_EQ(missiles(), before);
    EXPECT_EQ(device->database.LatestLiveTransaction(), version);

    // The faked user part belongs to another account. The device has the old missile level at this
    // point, so equality with played shows that the game came from the backend's own answers
    // afterwards.
    parts["user"] = R"({"partitionId":"user","userId":"SOMEBODYELSE","password":"theirs"})";
    restoreFrom(parts);
    EXPECT_EQ(Game(), played)
        << "parts of another account are refused, so the next attempt restores the game";
}

/// Two devices of one player: what was bought on one of them, while the backend was away, isn't in the game
/// of the other.
TEST_F(RestoreTest, WhatWasPaidForFollowsIntoTheRestoredGame) {
    device.reset();
    std::filesystem::copy(platform.folder + "/device", platform.folder + "/other",
                          std::filesystem::copy_options::recursive);
    Start("other");
    Kill(40);
    Buy("first", 7);
    UntilUploaded();
    const double others = Crystals();

    Start("device");
    device->upload.StopSyncing();
    Buy("second", 100);
    Buy("third", 20);
    // In the first round the backend's game lacks the 100 and 20, and they have to be added to it.
    // In the second they are uploaded already, and adding them again would give 240 instead of
    // 120.
    for (const bool isUploaded : {false, true}) {
        device->upload.ResumeSyncing();
        Restore();
        EXPECT_EQ(Crystals(), others + 120);
        // Restore has booked the goods already; booking once more must not pay them out twice,
        // which the next check of the balance would show.
        savegame::BookKeptGoods();
        device->account.Initialize();
        if (!isUploaded) UntilUploaded();
    }
    UntilUploaded();
    Start("device");
    EXPECT_EQ(Crystals(), others + 120);
    EXPECT_TRUE(IsStored());
}

TEST_F(RestoreTest, ItWaitsUntilTheBackendHasEverything) {
    Kill(40);
    Book(transaction::BossFailedTransaction(1.5));
    const std::string played = Game();
    InterSceneContext::Instance().Set(SceneKeys::SyncDownWaitForSync, true);
    Restore();
    EXPECT_EQ(Game(), played);

    // It waits however long the upload takes, as long as that gets on.
    std::deque<Fault> faults;
    for (int batch = 0; batch < 15; ++batch) {
        // Over the 15 batches this books 165 kills and 165 lost boss fights, while the queue below
        // makes 15 requests fail on the way.
        for (int i = 0; i < 11; ++i) Kill(1), Book(transaction::BossFailedTransaction(1.5));
        faults.insert(faults.end(), {Fault::Cut, Fault::None});
    }
    const std::string playedOn = Game();
    device->account.Initialize();
    line.Expect(faults);
    InterSceneContext::Instance().Set(SceneKeys::SyncDownWaitForSync, true);
    Restore();
    EXPECT_EQ(Game(), playedOn);

    // But it doesn't wait for ever when the backend refuses.
    Kill(1);
    device->account.Initialize();
    line.Answer("/v2/gamedb", 400, "ERR_VALIDATION", "applyTransactions");
    InterSceneContext::Instance().Set(SceneKeys::SyncDownWaitForSync, true);
    InterSceneContext::Instance().Set(SceneKeys::SyncAuth, "SESSIONID");
    // Started without the helper, which would wait for the restart and expect no validation error;
    // here the refusal itself is the end to reach.
    engine::Object::Create("Restore").Add<SyncDownContext>();
    Until([&] { return device->upload.HasValidationError(); }, "the backend refuses the game");
}

TEST_F(RestoreTest, TheBackendMayBeAwayForMinutesAndNothingIsGivenUp) {
    for (const int minutes : {5, 15}) {
        Kill(40);
        const std::string played = Game();
        device->account.Initialize();
        // Six failures stand for a minute of absence: 30 for the five minutes, 90 for the fifteen.
        for (int i = 0; i < minutes * 6; ++i) line.Answer("/v2/gamedb", 500, "", "applyTransactions");
        InterSceneContext::Instance().Set(SceneKeys::SyncDownWaitForSync, true);
        Restore();
        // Equal for two reasons: after 5 minutes the upload gets through and the restored game
        // holds the kills; after 15 the restore gives up and the local game stays.
        EXPECT_EQ(Game(), played);
        EXPECT_EQ(log.Has("nothing is restored"), minutes == 15);
        EXPECT_FALSE(InterSceneContext::Instance().Has(SceneKeys::SyncAuth));
    }
}

TEST_F(RestoreTest, NewsForTheGameBeforeAreForgotten) {
    NimbraBroadcastService news;
    line.Answer("/v2/broadcast", 200, R"({"messages":[{"id":"1","assetId":"a","bundleId":{}}]})");
    news.PullBroadcastMessages();
    Until([&] { return !news.PendingMessages().empty(); }, "the message arrives");
    Deliveries::Instance().Add({{Currency::Crystals, 5}});
    Restore();
    EXPECT_FALSE(Deliveries::Instance().Any())
        << "rewards of the replaced game aren't shown after the restore";
    EXPECT_TRUE(news.PendingMessages().empty())
        << "old news are dropped, as another device may have shown them already";
}

TEST_F(RestoreTest, ThePlayerMayBeAwayMeanwhile) {
    device->upload.StopSyncing();
    Kill(5);
    // 600 seconds pass in one jump while the restore runs. The five kills were kept off the
    // backend, so equality with stored means that it finished.
    Restore("SESSIONID", 600);
    EXPECT_EQ(Game(), stored);
}

TEST_F(RestoreTest, AnAccountWithoutAGameTakesNothingAway) {
    const std::string played = Game();
    const auto account = Ask("/v2/auth", {{"action", "register"}}).Read();
    InterSceneContext::Instance().Set(SceneKeys::SyncDownUser, account["userId"].Text());
    InterSceneContext::Instance().Set(SceneKeys::SyncDownPassword, account["password"].Text());
    // This kind takes the user and password from the context instead of using the device's
    // session.
    Restore("DEVMSG_CREDENTIALS");
    EXPECT_EQ(Game(), played);
}

TEST_F(RestoreTest, AWrongPasswordLeadsNowhere) {
    const std::string played = Game();
    InterSceneContext::Instance().Set(SceneKeys::SyncDownUser, "SOMEBODYELSE");
    InterSceneContext::Instance().Set(SceneKeys::SyncDownPassword, "guess");
    Restore("DEVMSG_CREDENTIALS");
    EXPECT_EQ(Game(), played);
    EXPECT_FALSE(InterSceneContext::Instance().Has(SceneKeys::SyncDownPassword))
        << "the password is deleted after the attempt";
}

}  // namespace
}  // namespace velmora
