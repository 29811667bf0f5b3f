// What is played on a device arrives at the backend: all of it, once, in its order, whatever happens on the
// way.

#include <filesystem>
#include <fstream>

#include "actions/HangarTransactions.h"
#include "actions/Records.h"
#include "actions/SectorTransactions.h"
#include "backend/Sqlite.h"
#include "engine/Digests.h"
#include "gamedb/TransactionV1Manager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "online/OnlineTest.h"

namespace velmora {
namespace {

using Fault = FaultyProxy::Fault;
using transaction::TransactionDB;
using transaction::TransactionManager;

// Adds to OnlineTest a way to book every kind of record and a view of the uploads that went over
// the line. The tests play, disturb the line, the disk or the backend, and then wait until
// everything is uploaded or the backend has refused the game.
struct UploadTest : OnlineTest {
    /// One record of each kind, in the form in which the backend has always received them.
    void PlayEverything() {
        // A set of kinds, so several samples of one kind count once.
        std::set<transaction::TransactionV1Type> booked;
        for (const transaction::Record& sample : transaction::Records()) {
            auto record = transaction::TransactionV1Manager::Instance().Make(sample.type);
            // Each record needs a version and a time, which the samples leave out. A sample with
            // fields is joined by a comma. An empty one gets none, since a comma before the
            // closing brace wouldn't be valid JSON.
            const std::string common = R"({"db":{"h":0,"l":0,"u":1},"ts":{"h":1,"l":2,"u":0})";
            ASSERT_TRUE(record->fromJson(common + (sample.json.empty() ? "" : ",") + sample.json + "}"))
                << sample.json;
            if (device->database.ApplyTransaction(*record)) booked.insert(sample.type);
        }
        // A sample that the game refuses in its present state is no failure by itself. The lower
        // limit makes sure that nearly all of this isn't refused unnoticed.
        EXPECT_GE(booked.size(), 80u);
    }
    // Lists the uploads in the order in which the line heard them. Logins and questions for the
    // version don't count, so tests can compare the size before and after.
    std::vector<std::string> Uploads() const {
        std::vector<std::string> uploads;
        for (const auto& exchange : line.Heard())
            if (exchange.body.starts_with("action=applyTransactions")) uploads.push_back(exchange.body);
        return uploads;
    }
};

TEST_F(UploadTest, TheFirstGameGetsAnAccountAndArrivesWhole) {
    Start();
    EXPECT_TRUE(log.Has("No Credentials found!"));
    EXPECT_EQ(device->account.UserId(), "N/A");
    // There is no account yet, so these records have to wait until one has been made.
    Kill(700);
    PlayEverything();
    Kill(300);
    UntilUploaded();
    EXPECT_EQ(device->database.LatestAckTransaction(), device->database.LatestLiveTransaction());
    Frames(3);
    EXPECT_EQ(TransactionManager::Instance().GetTransactions(0, 1).size(), 0u)
        << "confirmed records are deleted from the log";
    EXPECT_TRUE(IsStored());
}

TEST_F(UploadTest, SmallChangesAreCollectedAndManyAreUploadedInARow) {
    Start();
    UntilUploaded();
    // Counted after the first upload is done, so that the numbers below contain just what this
    // test causes.
    const size_t before = Uploads().size();
    for (int i = 0; i < 3; ++i) Kill(1), Book(transaction::BossFailedTransaction(1.5));
    Frames(2);
    EXPECT_EQ(Uploads().size(), before) << "small changes wait for the next regular upload";
    // Together with the two frames above, this makes 20, enough for one regular upload that takes
    // all six records.
    Frames(18);
    EXPECT_EQ(Uploads().size(), before + 1);
    Kill(1);
    device->upload.SetFastSyncMode(true);
    Frames(2);
    EXPECT_EQ(Uploads().size(), before + 2) << "in fast mode, a single kill is uploaded at once";
    device->upload.SetFastSyncMode(false);

    for (int i = 0; i < 60; ++i) Kill(1), Book(transaction::BossFailedTransaction(1.5));
    Frames(20);
    // Two uploads came before. The 120 records fill five batches of 21, which are 105, and a sixth
    // takes the remaining 15: 2 + 6 = 8.
    EXPECT_EQ(Uploads().size(), before + 8) << "120 records in batches of 21, one behind the other";
}

TEST_F(UploadTest, FailuresOnTheLineCostNothing) {
    for (const Fault fault : {Fault::Cut, Fault::LostAnswer, Fault::Twice, Fault::Timeout, Fault::Busy}) {
        SCOPED_TRACE(testing::Message() << "fault " << static_cast<int>(fault));
        line.Expect({fault, Fault::None, fault});  // the account, and the login
        // Each fault gets a new device, so that registration and login are struck as well as the
        // uploads.
        Start("device-" + std::to_string(static_cast<int>(fault)));
        for (size_t place = 0; place < 3; ++place) {
            Kill(30);
            Book(transaction::BossFailedTransaction(1.5));
            Frames(place);
            // Moves the fault along the conversation: places 0 and 2 fail three times in a row,
            // while place 1 lets one exchange pass and then fails twice.
            line.Expect({place % 2 ? Fault::None : fault, fault, fault});
            for (int i = 0; i < 10; ++i) Kill(1), Book(transaction::BossFailedTransaction(1.5));
            UntilUploaded();
            EXPECT_EQ(device->database.LatestAckTransaction(), device->database.LatestLiveTransaction());
        }
        EXPECT_TRUE(IsStored());
    }
}

TEST_F(UploadTest, ABackendThatDiesKeepsWhatItHasConfirmed) {
    Start();
    UntilUploaded();
    engine::Random random(4);
    // Atomic, because it is shared between the thread that ends the backend and the line's
    // callback.
    std::atomic<bool> hasArrived = false;
    line.beforeEach = [&] {
        hasArrived = true;
        hasArrived.notify_all();
    };
    for (int round = 0; round < 6; ++round) {
        Kill(40);
        Book(transaction::BossFailedTransaction(1.5));
        // Must be reset before the thread starts, or the thread would take the last round's
        // request for this one's.
        hasArrived = false;
        // The delay, below 8 milliseconds, is drawn here and not in the thread, so that the
        // generator is used by one thread and gives the same delays each time.
        std::thread death([&, wait = random.Int(0, 8000)] {
            // Sleeps as long as the value is false. The frames that run below are what makes the
            // request come, so the test must not join before they have run.
            hasArrived.wait(false);
            // Somewhere between the request's arrival and its answer.
            std::this_thread::sleep_for(std::chrono::microseconds(wait));
            backend.End();
        });
        while (!hasArrived) Frames();
        // The backend has to be completely ended before it is started again.
        death.join();
        RestartBackend();
    }
    UntilUploaded();
    EXPECT_TRUE(IsStored());
}

TEST_F(UploadTest, ALogThatLostRecordsDoesntStopTheUpload) {
    Start();
    const std::string file = TransactionManager::GetFileName();
    for (const bool isGone : {false, true}) {
        SCOPED_TRACE(isGone);
        Kill(100);
        UntilUploaded();
        // These 100 records are in no upload yet when the log is damaged, so the backend can't
        // have them from before.
        for (int i = 0; i < 50; ++i) Kill(1), Book(transaction::BossFailedTransaction(1.5));
        device->database.SaveNow();
        // The game has to be gone before its log is changed, or it could still write to the file.
        device.reset();

        auto& files = *folders["device"];
        auto bytes = *files.Read(file);
        // Blanks 100 bytes from the middle on, so the records before and after them stay readable.
        // The file must have at least 200 bytes.
        std::fill(bytes.begin() + bytes.size() / 2, bytes.begin() + bytes.size() / 2 + 100, 0);
        isGone ? files.Delete(file) : files.Write(file, bytes);
        Start();
        Kill(10);
        UntilUploaded();
    }
    // The gap can't be filled from the log, so the whole game is sent in place of single records.
    EXPECT_TRUE(log.Has("the backend gets the whole game"));
    EXPECT_TRUE(IsStored());
}

TEST_F(UploadTest, ADeviceThatLostItsConfirmedCopyStillUploads) {
    Start();
    for (const bool isLogEmpty : {false, true}) {
        SCOPED_TRACE(isLogEmpty);
        Kill(30);
        UntilUploaded();
        // Gives the game time to delete the confirmed records. One round thus starts with an empty
        // log, the other with three kills in it that the backend doesn't have.
        Frames(3);
        if (!isLogEmpty) Kill(3);
        device->database.SaveNow();
        device.reset();
        // The confirmed game is stored in two copies. Both have to go, since the one that is left
        // could stand in for the other.
        for (const int copy : {0, 1}) folders["device"]->Delete(TransactionDB::GetDBFilePath("ACK", copy));
        Start();
        Kill(1);
        UntilUploaded();
        EXPECT_EQ(GameAtBackend(), Game());
    }
}

TEST_F(UploadTest, AStoredGameThatItsDiskHasDamagedComesAnew) {
    Start();
    Kill(100);
    UntilUploaded();
    const std::string user = device->account.UserId();
    // The state keeps its length but becomes all zeros. The database itself stays sound, so just
    // this one game is unreadable.
    backend::Database(backend.folder + "/backend.db")(
        "UPDATE games SET state = zeroblob(length(state)) "
        "WHERE account = (SELECT number FROM accounts WHERE userId = ?1)")
        .With(user)
        .Run();
    EXPECT_EQ(Ask("/v2/discover", {{"action", "query"},
                                   {"sessionId", device->account.SessionId()},
                                   {"query", "[\"" + user + "\"]"}})
                  .status,
              200)
        << "a damaged stored game doesn't stop queries about its player";
    // New records make the device upload again, and the backend then needs the game that it can no
    // longer read.
    Kill(10);
    UntilUploaded();
    EXPECT_TRUE(IsStored());
}

TEST_F(UploadTest, TheGameOfAnotherDeviceIsNeverReplacedUnasked) {
    Start("first");
    Kill(50);
    UntilUploaded();
    device->database.SaveNow();
    device.reset();
    // The copy takes the account along, so both folders are devices of the same player with the
    // same 50 kills behind them.
    std::filesystem::copy(platform.folder + "/first", platform.folder + "/second",
                          std::filesystem::copy_options::recursive);

    Start("second");
    // The second device uploads first, so from here on the backend has a game that the first one
    // doesn't know.
    Kill(20);
    UntilUploaded();
    const std::string second = Game();
    device->database.SaveNow();

    for (const int kills : {5, 20, 100}) {  // behind the other device, even with it, and beyond it
        SCOPED_TRACE(kills);
        Start("first");
        // Uploads are held back until the game has been written down, so that the comparison below
        // starts from a state the backend hasn't touched.
        device->upload.StopSyncing();
        Kill(kills);
        const std::string first = Game();
        device->upload.ResumeSyncing();
        Until([&] { return device->upload.HasValidationError(); }, "the backend refuses the game");
        // The refusal alone proves little. These frames would show a game that is replaced a while
        // later.
        Frames(100);
        EXPECT_EQ(Game(), first) << "this device's game stays as it is until the player decides";
    }
    // The backend must still have the second device's game, untouched by the three attempts of the
    // first.
    Start("second");
    UntilUploaded();
    EXPECT_EQ(Game(), second);
    EXPECT_TRUE(IsStored());
}

TEST_F(UploadTest, TwoDevicesAtTheSameMomentDontMix) {
    Start();
    Kill(50);
    UntilUploaded();
    // This device knows the backend's version. Now another device uploads first.
    const uint64_t version = device->upload.LastServerTransaction();
    // A record made by hand that builds on the version the device knows. It goes past the device
    // with the same session, so the device doesn't hear of it.
    const std::string kill = R"([{"cmd":2,"db":{"h":0,"l":)" + std::to_string(version) +
                             R"(,"u":1},"ts":{"h":5,"l":5,"u":0},"cr":1,"en":1,"c":0,"dbi":3,"te":0}])";
    EXPECT_EQ(Ask("/v2/gamedb", {{"action", "applyTransactions"},
                                 {"sessionId", device->account.SessionId()},
                                 {"transactions", engine::Base64(engine::BytesOf(kill))}})
                  .status,
              200);
    // These kills build on a version that is no longer the newest at the backend. Adding them
    // would mix two games.
    Kill(30);
    const std::string played = Game();
    Until([&] { return device->upload.HasValidationError(); }, "the backend refuses the game");
    EXPECT_EQ(Game(), played);
}

/// The power went when half of a record was on the disk, and all of it at the backend.
TEST_F(UploadTest, ADeviceThatForgotHalfARecordDoesntMixAnotherInItsPlace) {
    const std::string folder = platform.folder + "/device", disk = platform.folder + "/disk";
    Start();
    UntilUploaded();
    Kill(1);
    // Copied while the game runs and without SaveNow, so the folder holds what had reached the
    // disk at that moment. The next kill is uploaded but isn't in the copy.
    std::filesystem::copy(folder, disk, std::filesystem::copy_options::recursive);
    Kill(1);
    UntilUploaded();
    device.reset();
    std::filesystem::remove_all(folder);
    std::filesystem::rename(disk, folder);
    Start();
    // A record of another kind now follows the half that the device remembers, where the backend
    // already has something else. The versions alone might fit, so the content has to tell the
    // difference.
    transaction::UseBoosterTransaction found;
    found.AddShipPart("wing", 1);
    Book(found);
    Kill(5);
    Until([&] { return device->upload.HasValidationError(); }, "the backend refuses the game");
}

TEST_F(UploadTest, ADeviceThatSleptForLongDoesntMixItsGameIntoANewerOne) {
    Start();
    Kill(50);
    UntilUploaded();
    // The other device has sent more records meanwhile than the backend remembers singly.
    const uint64_t version = device->upload.LastServerTransaction();
    for (uint64_t i = 0; i < 40; ++i) {
        // Each record builds on the one before, so the versions go up by one. Starting at 70, the
        // 40 requests carry 70 to 109.
        const std::string record = R"([{"cmd":37,"db":{"h":0,"l":)" + std::to_string(version + i) +
                                   R"(,"u":1},"ts":{"h":5,"l":5,"u":0},"te":1}])";
        EXPECT_EQ(Ask("/v2/gamedb", {{"action", "applyTransactions"},
                                     {"sessionId", device->account.SessionId()},
                                     {"transactions", engine::Base64(engine::BytesOf(record))}})
                      .status,
                  200);
    }
    // Far more than the 40 records of the other device, so the refusal can't come from this device
    // merely being behind.
    Kill(1000);
    const std::string played = Game();
    Until([&] { return device->upload.HasValidationError(); }, "the backend refuses the game");
    EXPECT_EQ(Game(), played);
    // Nothing of the new play may count as confirmed.
    EXPECT_EQ(device->database.LatestAckTransaction(), version);
}

TEST_F(UploadTest, AFullDiskOnlyKeepsTheLogLong) {
    // Refuses both ways of writing while it is full and leaves the other file operations as they
    // are.
    struct FullDisk : engine::FolderFiles {
        using FolderFiles::FolderFiles;
        bool Write(const std::string& name, engine::ByteView bytes) override {
            return !isFull && FolderFiles::Write(name, bytes);
        }
        bool WriteFromStart(const std::string& name, engine::ByteView bytes) override {
            return !isFull && FolderFiles::WriteFromStart(name, bytes);
        }
        bool isFull = false;
    };
    auto disk = std::make_unique<FullDisk>(platform.folder + "/device");
    // The reference stays valid after the move below, because that moves the pointer and not the
    // disk. The test needs it to switch the disk while the game owns it.
    bool& isFull = disk->isFull;
    folders["device"] = std::move(disk);
    Start();
    isFull = true;  // already when the account comes
    Until([&] { return device->account.HasSessionId(); }, "the device is logged in");
    isFull = false;
    Kill(10);
    UntilUploaded();
    isFull = true;
    for (int i = 0; i < 100; ++i) Kill(1), Book(transaction::BossFailedTransaction(1.5));
    UntilUploaded();
    const std::string played = Game();
    device.reset();  // nothing of it was ever saved
    isFull = false;
    Start();
    EXPECT_EQ(Game(), played);
    Kill(1);
    UntilUploaded();
    // With room on the disk again, the confirmed records can be deleted at last.
    Frames(3);
    EXPECT_EQ(TransactionManager::Instance().GetTransactions(0, 1).size(), 0u);
    EXPECT_TRUE(IsStored());
}

TEST_F(UploadTest, AFirstGameThatIsRefusedArrivesWhole) {
    // Set up before the start, so that it meets the first upload. The action is named so that
    // other requests to the same path don't use up the answer.
    line.Answer("/v2/gamedb", 400, "ERR_VALIDATION", "applyTransactions");
    Start();
    Kill(30);
    UntilUploaded();
    EXPECT_TRUE(IsStored());
}

/// For instance by a backend that takes nothing but records.
TEST_F(UploadTest, ThePlayerDecidesWhenTheWholeGameIsRefused) {
    // First the records are refused and then, as the way out, the whole game. With both ways
    // closed, the question goes to the player.
    line.Answer("/v2/gamedb", 400, "ERR_VALIDATION", "applyTransactions");
    line.Answer("/v2/gamedb", 400, "ERR_UNKNOWN_ACTION", "putDB");
    Start();
    Kill(30);
    Until([&] { return device->upload.HasValidationError(); }, "the backend refuses the game");
}

TEST_F(UploadTest, TheClockMayBeWrong) {
    Start();
    UntilUploaded();
    // The clock jumps ahead, far back and ahead again, so new records can be older than those
    // before them.
    for (const int year : {2031, 1999, 2026}) {
        platform.clock.SetUtc(engine::DateTime::FromDate(year, 1, 1));
        Kill(10);
        Book(transaction::BossFailedTransaction(1.5));
        // A fixed number of frames in place of UntilUploaded: the regular upload has to come in
        // its usual time, even when the clock has gone backwards.
        Frames(25);
        EXPECT_EQ(device->upload.LastServerTransaction(), device->database.LatestLiveTransaction()) << year;
    }
}

TEST_F(UploadTest, StrangeAnswersStopNothingAndChangeNothing) {
    Start();
    Kill(100);
    UntilUploaded();
    // Nothing at all, JSON without the version, JSON that isn't an object, a version of the wrong
    // type, a number that fits no integer, and plain text.
    for (const char* text : {"", "{}", "[1]", R"({"latestTransaction":5})",
                             R"({"latestTransaction":{"h":1e99}})", "ERR_SOMETHING"}) {
        SCOPED_TRACE(text);
        Kill(10);
        Book(transaction::BossFailedTransaction(1.5));
        const std::string played = Game();
        // The same text comes as a success, as a refusal and as a server error, since the status
        // decides how an answer is read.
        line.Answer("/v2/gamedb", 200, text);
        line.Answer("/v2/gamedb", 400, text);
        line.Answer("/v2/gamedb", 500, text);
        Frames(60);
        UntilUploaded();
        EXPECT_EQ(Game(), played);
    }
    // A version beyond all that was played: another device has played on, or the answer is wrong. The player
    // decides.
    Kill(10);
    const std::string played = Game();
    line.Answer("/v2/gamedb", 200, R"({"latestTransaction":{"h":2147483647,"l":-1,"u":1}})");
    Frames(20);
    EXPECT_TRUE(device->upload.HasValidationError());
    EXPECT_EQ(Game(), played);
}

TEST_F(UploadTest, TwoUnexpectedVersionsInARowDontStopTheUpload) {
    Start();
    UntilUploaded();
    // Has the given number of uploads refused in a row because of an unexpected version. Each
    // round plays a little, so that there is something to send, and waits until the device has
    // dropped its version.
    const auto surprise = [&](int count) {
        for (int i = 0; i < count; ++i) {
            Kill(1);
            line.Answer("/v2/gamedb", 400, "ERR_UNEXPECTED_TRANSACTION_ID");
            // The version is asked for again before the next attempt.
            Until(
                [&] {
                    return !device->upload.HasReceivedLastServerTransaction() ||
                           device->upload.HasValidationError();
                },
                "the answer arrives");
            // After the last refusal the caller wants to look at the state itself, so it doesn't
            // wait for the version to come back.
            if (i + 1 < count)
                Until([&] { return device->upload.HasReceivedLastServerTransaction(); },
                      "the backend sends its version of the game");
        }
    };
    surprise(2);
    EXPECT_FALSE(device->upload.HasValidationError());
    UntilUploaded();
    // Two more after a successful upload. They must not be added to the first two, which would
    // make four.
    surprise(2);
    UntilUploaded();

    Kill(1);
    line.Answer("/v2/gamedb", 400, "ERR_VALIDATION");
    Until([&] { return device->upload.HasValidationError(); }, "the backend refuses the game");
    const size_t before = Uploads().size();
    // Plenty to upload, so the silence that follows comes from the open question and not from a
    // lack of records.
    Kill(100);
    Frames(50);
    EXPECT_EQ(Uploads().size(), before) << "nothing is sent until the player has decided";
    device->upload.ClearValidationError();
    UntilUploaded();
}

TEST_F(UploadTest, AResponseForThePreviousAccountIsIgnored) {
    Start();
    UntilUploaded();
    Kill(20);
    const std::string played = Game();
    // Another account takes this one's place while its upload is on the way.
    line.Answer("/v2/gamedb", 200, R"({"latestTransaction":{"h":0,"l":9000,"u":1}})", "applyTransactions");
    const size_t before = Uploads().size();
    // Fast mode makes the upload leave within the single frame below, before Reset.
    device->upload.SetFastSyncMode(true);
    device->world.RunFrame(0.1f);
    // The answer is still on its way here. It arrives in the next frames and must neither set a
    // version nor raise an error for the account that comes after.
    device->upload.Reset();
    Frames();
    EXPECT_EQ(Uploads().size(), before + 1);
    EXPECT_FALSE(device->upload.HasReceivedLastServerTransaction() || device->upload.HasValidationError());
    EXPECT_EQ(Game(), played);

    // A login that names another user must not give this device a session, or its game would go to
    // somebody else's account.
    line.Answer("/v2/auth", 200, R"({"userId":"SOMEBODYELSE","sessionId":"theirs"})", "login_password");
    device->account.InvalidateSession();
    Frames(3);
    EXPECT_FALSE(device->account.HasSessionId());
    device->account.Initialize();
    UntilUploaded();
}

TEST_F(UploadTest, AnEndedSessionIsRenewed) {
    Start();
    UntilUploaded();
    RestartBackend();  // it knows no session any more
    Kill(10);
    UntilUploaded();
    EXPECT_EQ(device->database.LatestAckTransaction(), device->database.LatestLiveTransaction());
}

TEST_F(UploadTest, ARefusedRegistrationOrLoginIsTriedAgain) {
    // Set before the start, because registering is the first thing that a new device does. The
    // login gets its own refusal further down.
    line.Answer("/v2/auth", 500, "ERR_INTERNAL", "register");
    Start();
    Kill(30);
    UntilUploaded();
    line.Answer("/v2/auth", 500, "ERR_INTERNAL", "login_password");
    device->account.InvalidateSession();
    Kill(1);
    UntilUploaded();
    EXPECT_TRUE(IsStored());
}

/// Damages the database of the backend that all tests share. The next tests create new accounts there.
struct OwnBackendTest : UploadTest {
    // Earlier tests may have left such files in the shared folder, so callers compare the number
    // before and after.
    int64_t FilesSetAside() const {
        return std::ranges::count_if(
            std::filesystem::directory_iterator(backend.folder),
            [](const auto& file) { return file.path().string().find("damaged") != std::string::npos; });
    }
    // Ends the backend, lets the caller change the bytes of its database and starts it again. The
    // backend must not run meanwhile, as it would write to the same file.
    void Damage(const std::function<void(std::string&)>& change) {
        backend.End();
        // SQLite keeps recent changes in these two files. If they stayed, it could repair the
        // damaged pages from them.
        for (const char* rest : {"/backend.db-wal", "/backend.db-shm"})
            std::filesystem::remove(backend.folder + rest);
        const std::string path = backend.folder + "/backend.db";
        std::ifstream in(path, std::ios::binary);
        std::string bytes(std::istreambuf_iterator<char>(in), {});
        change(bytes);
        // The stream is a temporary, so the file is written and closed before the backend starts
        // on the next line.
        std::ofstream(path, std::ios::binary) << bytes;
        backend.Start();
        // The backend may listen at another address after a start, and the line has to know it.
        line.ConnectTo(backend.address);
    }
};

TEST_F(OwnBackendTest, ItGetsTheGameAnewWhenItsDiskHasLostIt) {
    // An SQLite file begins with a header of 100 bytes, and without it the file isn't recognised
    // as a database. An empty file, in contrast, opens without an error as a database without
    // tables, so the loss shows in another way.
    const std::pair<const char*, std::function<void(std::string&)>> damages[] = {
        {"its first page", [](std::string& bytes) { bytes.replace(0, 100, 100, 'x'); }},
        {"everything", [](std::string& bytes) { bytes.clear(); }}};
    for (const auto& [what, damage] : damages) {
        SCOPED_TRACE(what);
        Start();
        Kill(30);
        UntilUploaded();
        Damage(damage);
        Kill(10);
        UntilUploaded();
        EXPECT_TRUE(IsStored());
    }
}

TEST_F(OwnBackendTest, ATemporarilyUnreadableDatabaseIsKeptAndReadLater) {
    Start();
    Kill(30);
    UntilUploaded();
    backend.End();
    const auto before = FilesSetAside();
    const std::string changes = backend.folder + "/backend.db-wal", elsewhere = backend.folder + "/elsewhere";
    std::filesystem::rename(changes, elsewhere);
    // A folder in the place of the change log makes the database impossible to open, though
    // nothing in it is damaged.
    std::filesystem::create_directory(changes);
    backend.Start();
    // The obstacle is removed once the backend has met it. The folder has to go first, because the
    // file takes its name.
    std::filesystem::remove(changes);
    std::filesystem::rename(elsewhere, changes);
    // The loop hands the program made-up seconds in steps of five and waits 10 milliseconds for
    // each, so up to 1000 seconds pass in about two real ones.
    for (int second = 0; second < 1000 && !log.Has("starts again"); second += 5) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        backend.program.KeepRunning(second);
    }
    EXPECT_EQ(backend.program.WaitForAddress(), backend.address);
    line.ConnectTo(backend.address);
    EXPECT_TRUE(IsStored());
    // A database that is readable again must not have been put away as damaged.
    EXPECT_EQ(FilesSetAside(), before);
}

TEST_F(OwnBackendTest, OnlyTheGamesThatAreDamagedBeginAnew) {
    Start();
    Kill(30);
    UntilUploaded();
    backend.End();
    const auto before = FilesSetAside();
    const auto friends = [&] {
        backend::Database database(backend.folder + "/backend.db");
        // Sorted by account, so that two calls give the same text if nothing has changed.
        return database("SELECT group_concat(name) FROM (SELECT name FROM profiles ORDER BY account)")
            .With()
            .OnlyText();
    };
    const auto known = friends();
    // Cuts the first byte from every stored game and leaves the other tables alone.
    backend::Database(backend.folder + "/backend.db").Run("UPDATE games SET state = substr(state, 2)");
    backend.Start();
    line.ConnectTo(backend.address);
    Kill(10);
    UntilUploaded();
    EXPECT_TRUE(IsStored());
    // The games come anew one by one. The database file as a whole stays in use, and so do the
    // profiles in it.
    EXPECT_EQ(FilesSetAside(), before);
    EXPECT_EQ(friends(), known);
}

TEST_F(UploadTest, AnUpgradeForTheLastCreditsArrives) {
    Start();
    // The order of adding matters with doubles. The device computes (0.1 + 0.2) + 0.3, which is
    // 0.6000000000000001. The backend has 0.1 and adds the sum of the last two, 0.1 + 0.5, which
    // is 0.6.
    const auto earn = [&](double credits) { Book(transaction::KillLevelEnemyTransaction(credits, true)); };
    earn(0.1);
    UntilUploaded();
    earn(0.2), earn(0.3);
    const double left = device->database.Inventory().Currencies.Credits;
    // Makes sure that the two sums really differ here, since the test would prove nothing
    // otherwise.
    ASSERT_GT(left, 0.1 + (0.2 + 0.3)) << "the backend, which adds the last two first, has a little less";
    // Costs all that the device has, a tiny bit more than the backend has counted. It must be
    // accepted all the same.
    Book(transaction::UpgradeShipPropertyTransaction(ShipPropertyType::Missile, 1, left, false));
    UntilUploaded();
    const auto missiles = [&] {
        return device->database.ShipData().upgrades.GetLevel(ShipPropertyType::Missile);
    };
    const int bought = missiles();
    // A new device knows just what the backend has, so its level and its credits show how the
    // upgrade was booked there.
    MoveToNewDevice();
    EXPECT_EQ(missiles(), bought);
    EXPECT_EQ(device->database.Inventory().Currencies.Credits, 0);
}

}  // namespace
}  // namespace velmora
