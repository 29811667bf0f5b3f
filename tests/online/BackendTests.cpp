// How the backend answers requests that don't come from the game.

#include <atomic>
#include <csignal>
#include <deque>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/Digests.h"
#include "engine/Json.h"
#include "online/OnlineTest.h"

namespace velmora {
namespace {

using engine::Json;

// These tests mostly talk to a running backend as a device would, by sending web forms and
// checking the status, the error word and the version of the stored game afterwards. The
// constructor registers an account and logs in, and the user, password and session it keeps go
// into the later requests. Uploaded records form a chain in which each one names the version it
// starts from, so the order of uploads within a test matters. Other tests use the database, the
// stored games, the turns or the backend program directly, where a fault of the disk, a crash or a
// wait has to be staged.
struct BackendTest : OnlineTest {
    BackendTest() {
        const Json account = Ask("/v2/auth", {{"action", "register"}}).Read();
        user = account["userId"].Text();
        password = account["password"].Text();
        session = LogIn();
    }
    std::string LogIn() {
        const auto answer =
            Ask("/v2/auth", {{"action", "login_password"}, {"userId", user}, {"password", password}});
        return answer.Read()["sessionId"].Text();
    }
    // The text is encoded as it stands and isn't parsed here, so a test can also send broken JSON
    // through it.
    Answered Upload(const std::string& records) {
        return Ask("/v2/gamedb", {{"action", "applyTransactions"},
                                  {"sessionId", session},
                                  {"b64coding", "1"},
                                  {"transactions", engine::Base64(engine::BytesOf(records))}});
    }
    // Builds one record that starts from the given version. The fields follow a comma, so they
    // mustn't be empty: Record(999, 5, "\"a\":1") ends in "u":0},"a":1}. The time tells apart two
    // records that start from the same version.
    static std::string Record(int kind, int version, const std::string& fields, int time = 1) {
        return "{\"cmd\":" + std::to_string(kind) + ",\"db\":{\"h\":0,\"l\":" + std::to_string(version) +
               ",\"u\":1},\"ts\":{\"h\":1,\"l\":" + std::to_string(time) + ",\"u\":0}," + fields + "}";
    }
    // The count is also the number of versions that the record advances: Kills(0, 3) leads from 0
    // to 3, so the next record has to start from 3, and Kills(3, 2) then leads to 5.
    static std::string Kills(int version, int count, int time = 1) {
        return Record(2, version, R"("cr":10,"en":1,"c":0,"te":0,"dbi":)" + std::to_string(count), time);
    }
    int Version() {
        const auto answer = Ask("/v2/gamedb", {{"action", "getLastTransactionId"}, {"sessionId", session}});
        // An answer without a number gives -1, which can't be mistaken for version 0 of a new
        // account.
        return answer.Read()["latestTransaction"]["l"].Int(-1);
    }

    // Requests read these at the time of the call, so a test can switch to another account by
    // assigning to them.
    std::string user, password, session;
};

TEST_F(BackendTest, RecordsContinueTheGameOrAreRefused) {
    EXPECT_EQ(Version(), 0);
    EXPECT_EQ(Upload("[" + Kills(0, 3, 1) + "," + Kills(3, 2, 2) + "]").status, 200);
    EXPECT_EQ(Version(), 5);
    // One such amount still fits into a double, whose largest value is about 1.8e308, but the sum
    // of two doesn't. The versions 5 and 6 are in order, so the refusal comes from the amount and
    // not from the chain.
    const auto much = [](int version) {
        return Record(2, version, R"("cr":1e308,"en":1,"c":0,"te":0,"dbi":1)");
    };
    struct Case {
        // The version is the one expected after the upload, whether it was accepted or refused.
        std::string records;
        int status, version;
        const char* word;
    };
    // The cases share one account and build on each other, so their order matters: the version
    // stays 5 until a valid record starts from 5. An upload is taken as a whole or not at all:
    // Kills(5, 1) would be fine alone, but with Kills(7, 1) behind it the version doesn't become
    // 6.
    const Case cases[] = {
        {"[" + Kills(0, 3, 1) + "," + Kills(3, 2, 2) + "]", 200, 5, "latestTransaction"},  // sent again
        {"[" + Kills(3, 4, 2) + "]", 200, 5, "latestTransaction"},  // merged with newer ones meanwhile
        {"[]", 200, 5, "latestTransaction"},
        {"[" + Kills(6, 1) + "]", 400, 5, "ERR_UNEXPECTED_TRANSACTION_ID"},
        {"[" + Kills(5, 1) + "," + Kills(7, 1) + "]", 400, 5, "ERR_UNEXPECTED_TRANSACTION_ID"},
        {"[" + Kills(3, 2, 9) + "]", 400, 5, "ERR_VALIDATION"},  // another device's record
        {"[" + Kills(5, 0) + "]", 400, 5, "ERR_VALIDATION"},
        {"[" + Record(999, 5, "\"a\":1") + "]", 400, 5, "ERR_VALIDATION"},
        {"[" + Record(2, 5, "\"cr\":\"much\"") + "]", 400, 5, "ERR_VALIDATION"},
        {"[" + much(5) + "," + much(6) + "]", 400, 5, "ERR_VALIDATION"},  // infinite credits
        {"nonsense", 400, 5, "ERR_VALIDATION"},
        {std::string(100'000, '['), 400, 5, "ERR_VALIDATION"},
        {"[" + Kills(5, 1) + "]", 200, 6, "latestTransaction"},
        {"[" + Record(13, 6, R"("sid":"kits","cu":1,"co":25.5,"it":[{"t":3,"co":2}])") + "]", 200, 7,
         "latestTransaction"},  // the device has checked the balance: here it may fall below 0
    };
    for (const Case& next : cases) {
        // One case consists of 100,000 brackets, so the trace shows just the beginning.
        SCOPED_TRACE(next.records.substr(0, 200));
        const Answered answer = Upload(next.records);
        EXPECT_EQ(answer.status, next.status);
        EXPECT_NE(answer.text.find(next.word), std::string::npos) << answer.text;
        // This also shows that the backend still answers after the refused upload.
        EXPECT_EQ(Version(), next.version);
    }
}

TEST_F(BackendTest, AWholeGameReplacesOnlyTheVersionItWasMadeFor) {
    ASSERT_EQ(Upload("[" + Kills(0, 5) + "]").status, 200);
    transaction::TransactionDB game("TEST");
    game.Inventory.Currencies.Credits = 77;
    // The first number is the version that the device believes the backend to have, the second is
    // the version of the game it sends. The lambda changes the shared game, which keeps that
    // version after the call.
    const auto put = [&](int known, int made) {
        game.SetLatestTransaction(made);
        return Ask("/v2/gamedb", {{"action", "putDB"},
                                  {"sessionId", session},
                                  {"latestTransaction", std::to_string(known)},
                                  {"lastRecord", "8"},
                                  {"lastTimestamp", "5"},
                                  {"db", engine::Base64(game.Payload())}});
    };
    // The backend is at 5, so a device that knows 4 has missed something, and even its newer game
    // 9 is refused.
    EXPECT_EQ(put(4, 9).text, "ERR_UNEXPECTED_TRANSACTION_ID");
    EXPECT_EQ(put(5, 4).text, "ERR_VALIDATION") << "an older game doesn't replace a newer one";
    EXPECT_EQ(Version(), 5);
    EXPECT_EQ(put(5, 9).status, 200);
    EXPECT_EQ(Version(), 9);
    // Records go on from the version of the replaced game, from 9 to 10. The requests below name
    // 10 as the known version and rely on this.
    EXPECT_EQ(Upload("[" + Kills(9, 1) + "]").status, 200);
    game.SetLatestTransaction(10);
    // A game of the same version as the stored one is accepted. "AAAA" is valid Base64 for three
    // bytes, so it passes the decoding and fails as a game.
    for (const auto& [bytes, status] : {std::pair(engine::Base64(game.Payload()), 200), {"AAAA", 400}})
        EXPECT_EQ(Ask("/v2/gamedb", {{"action", "putDB"},
                                     {"sessionId", session},
                                     {"latestTransaction", "10"},
                                     {"lastRecord", "0"},
                                     {"lastTimestamp", "0"},  // the device has lost its whole log
                                     {"db", bytes}})
                      .status,
                  status);
    // The name alone has 262,144 characters. The versions 10 and 11 are in order, so the size is
    // what remains to be refused.
    game.Statistics.meta.Name = std::string(256 << 10, 'x');
    EXPECT_EQ(put(10, 11).text, "ERR_VALIDATION") << "a game larger than any real one is refused";
}

TEST_F(BackendTest, NobodySeesTheGameOfOthers) {
    const engine::WebForm version = {{"action", "getLastTransactionId"}};
    // Besides nonsense, these are real values in the wrong place, and a session that lacks just
    // its first character. Each is tried as a session and as the token for a whole game, as the
    // two requests name it differently.
    for (const std::string& wrong : {std::string(), std::string("x"), user, password, session.substr(1)}) {
        auto form = version;
        form.emplace_back("sessionId", wrong);
        EXPECT_EQ(Ask("/v2/gamedb", form).status, 401) << wrong;
        EXPECT_EQ(
            Ask("/v2/gamedb",
                {{"action", "getDB"}, {"authType", "session"}, {"token", wrong}, {"partitionId", "user"}})
                .status,
            401);
    }
    for (const char* wrong : {"", "x", "' OR 1=1 --"})
        EXPECT_EQ(
            Ask("/v2/auth", {{"action", "login_password"}, {"userId", user}, {"password", wrong}}).status,
            401);
    EXPECT_EQ(
        Ask("/v2/auth", {{"action", "login_password"}, {"userId", "' OR 1=1 --"}, {"password", password}})
            .status,
        401);
    // The new session isn't kept in the member, so the next line still asks with the older one.
    EXPECT_NE(LogIn(), session);
    EXPECT_EQ(Version(), 0) << "the older session stays valid after a new login";
    // An unknown action is a bad request even without a session, hence 400 and not 401.
    EXPECT_EQ(Ask("/v2/gamedb", {{"action", "dropEverything"}}).status, 400);
}

TEST_F(BackendTest, ItsFilesShowNoSecrets) {
    ASSERT_EQ(Upload("[" + Kills(0, 5) + "]").status, 200);
    int files = 0;
    // The backend is still running, so the search covers its files as they are during use, not
    // just after an orderly end.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(backend.folder)) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path(), std::ios::binary);
        const std::string content(std::istreambuf_iterator<char>(file), {});
        EXPECT_EQ(content.find(password), std::string::npos) << entry.path();
        EXPECT_EQ(content.find(session), std::string::npos) << entry.path();
        files += !content.empty();
    }
    // Without this, the test would pass if the folder were empty or the files couldn't be read.
    EXPECT_GE(files, 2);
}

TEST(StoredGameTest, ABitThatTheDiskHasLostIsNoticed) {
    const TestPlatform platform;
    backend::Database database(":memory:");
    backend::Games games(database);
    backend::StoredGame game;
    game.state.SetLatestTransaction(7);
    game.state.Inventory.Currencies.Credits = 1234.5;
    game.taken = {{6, 77}};
    games.Store(1, game);
    // The undamaged game has to be found first, or the failures below would prove nothing.
    ASSERT_TRUE(games.Find(1));
    for (const auto& [read, write] : {std::pair("SELECT state FROM games", "UPDATE games SET state = ?1"),
                                      {"SELECT taken FROM games", "UPDATE games SET taken = ?1"}}) {
        backend::Statement& row = database(read).With();
        ASSERT_TRUE(row.Next());
        const engine::Bytes whole = row.CopyOfBlob(0);
        row.Close();
        // Each round starts from the whole bytes and turns one bit, which moves with the place:
        // bit 0 in byte 0, bit 1 in byte 9. A digest has to notice each of them, even where the
        // changed bytes could still be read as a game.
        for (size_t place = 0; place < whole.size(); ++place) {
            engine::Bytes bytes = whole;
            bytes[place] ^= 1 << place % 8;
            database(write).With(bytes).Run();
            EXPECT_FALSE(games.Find(1)) << place;
        }
        // Puts the good bytes back, so that the second column is tested beside an intact first one
        // and the game can be loaded at the end.
        database(write).With(whole).Run();
    }
    EXPECT_EQ(games.Load(1)->state.Inventory.Currencies.Credits, 1234.5);
}

/// A game that a newer backend has stored isn't damaged, though this one can't read it.
TEST(StoredGameTest, OnlyADamagedOneIsPutAside) {
    const TestPlatform platform;
    engine::LogRecorder log;
    backend::Database database(":memory:");
    backend::Games games(database);
    backend::StoredGame game;
    game.state.SetLatestTransaction(7);
    games.Store(1, game);
    engine::Bytes state = game.state.Payload();
    state[0] = 99;  // the version of the format
    // The digest is computed anew to fit the changed bytes. The row therefore counts as intact,
    // and what stops the reading is the unknown format.
    const auto digest = engine::Sha256(engine::Sha256(state));
    database("UPDATE games SET state = ?1, digest = ?2").With(state, digest).Run();
    const auto count = [&](const char* sql) { return *database(sql).With().OnlyNumber(); };
    // The exception leaves the row where it is, so a backend that knows the format can still read
    // it.
    EXPECT_THROW(games.LoadOrSetAside(1), std::runtime_error);
    EXPECT_EQ(count("SELECT count(*) FROM games"), 1);

    // Now the digest doesn't fit the state. The row moves to the damaged games, and the caller
    // gets a new game at version 0 instead of an exception.
    database("UPDATE games SET digest = zeroblob(32)").With().Run();
    EXPECT_EQ(games.LoadOrSetAside(1)->state.LatestTransaction(), 0u);
    EXPECT_EQ(count("SELECT count(*) FROM games"), 0);
    EXPECT_EQ(count("SELECT count(*) FROM damagedGames"), 1);
}

TEST(SafeLogTest, WhatTheDiskRefusedIsNeverConfirmed) {
    const TestPlatform platform;
    const std::string file = platform.folder + "/backend.db", changes = file + "-wal";
    backend::Database database(file);
    // A link can't be created over an existing file, so a log that is already there has to go
    // first.
    std::filesystem::remove(changes);
    std::filesystem::create_symlink("/dev/null", changes);  // can't be synced
    // The check runs in a child process, since the database ends its process when the commit can't
    // reach the disk. Returning true from RunLocked would have confirmed the change.
    EXPECT_EXIT(database.RunLocked([] { return true; }), testing::ExitedWithCode(1),
                "can't be written to the disk");
}

/// The last run's write-ahead log may be complete only in the system's cache, and incomplete on the disk.
TEST_F(BackendTest, AStartMovesTheWriteAheadLogIntoTheDatabase) {
    const std::string before = backend.folder + "/backend.db", now = platform.folder + "/backend.db";
    // Copies the database together with its log while the first backend still has them open, as a
    // crash would leave them.
    for (const char* file : {"", "-wal"}) std::filesystem::copy(before + file, now + file);
    backend::Backend next(platform.folder, {});
    httplib::Server server;
    next.Serve(server);
    // The copy gets a new name and no log beside it. Whatever the start had left in the log alone
    // would be missing here, as after a power cut that lost it.
    std::filesystem::copy(now, now + " after a power cut");
    backend::Database left(now + " after a power cut");
    EXPECT_TRUE(left("SELECT number FROM accounts WHERE userId = ?1").With(user).OnlyNumber());
}

TEST(DamageTest, AReadThatTheDiskRefusesIsNoDamage) {
    const TestPlatform platform;
    engine::LogRecorder log;
    // These are static because the lambda below must capture nothing to become a plain function
    // pointer. Reads are counted from 1, so a refused number of 0 lets them all pass.
    static int refused = 0, reads = 0;
    sqlite3_vfs* disk = sqlite3_vfs_find(nullptr);
    const auto read = [](int file, void* to, size_t count, off_t from) -> ssize_t {
        if (++reads != refused) return pread(file, to, count, from);
        errno = EIO;
        return -1;
    };
    // SQLite reads its files through this entry. The replacement holds for the whole process, so
    // it has to be undone at the end of the test.
    disk->xSetSystemCall(disk, "pread64", reinterpret_cast<sqlite3_syscall_ptr>(+read));
    const auto isDamaged = [&] {
        // The count begins anew with each check, so that the same number means the same read in
        // each round.
        reads = 0;
        try {
            return backend::Backend::IsDamaged(platform.folder);
        } catch (const std::runtime_error&) {
            return false;  // the next start asks again
        }
    };
    // The second check reads an existing database, and its number of reads is the one kept below.
    for (int start = 0; start < 2; ++start) EXPECT_FALSE(isDamaged());  // the first one makes the database
    const int all = reads;
    // A count near 0 would mean that SQLite doesn't use the replaced call, and the loop below
    // would test nothing.
    EXPECT_GT(all, 20);
    // Lets the first read fail, then the second, and so on to the last. An error in reading must
    // not pass for damage, or a good database could be given up because of a passing fault.
    for (refused = 1; refused <= all; ++refused) EXPECT_FALSE(isDamaged()) << refused;
    // A null pointer makes SQLite return to its own call.
    disk->xSetSystemCall(disk, "pread64", nullptr);
}

TEST(LocalBackendTest, ABackendThatDiesComesBackAtItsAddress) {
    TestPlatform platform;
    engine::LogRecorder log;
    LocalBackend program{BACKEND_PROGRAM};
    program.Start(platform.folder);
    const std::string address = program.WaitForAddress();
    // Any answer will do, whatever its status; null means that nobody has answered.
    const auto isThere = [&] { return ClientOf(address).Post("/live/v2/appversion") != nullptr; };
    program.KeepRunning(1);
    EXPECT_TRUE(isThere());
    // This signal can't be caught, so the program has no chance to tidy up or to say goodbye.
    kill(program.Process(), SIGKILL);
    // The seconds are passed in and not measured, so the test runs through up to 198 of them in
    // about two real seconds.
    for (int second = 2; second < 200 && !log.Has("starts again"); ++second) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        program.KeepRunning(second);
    }
    // The game keeps using the address it got at first, so the new process has to take over the
    // same one.
    EXPECT_EQ(program.WaitForAddress(), address);
    EXPECT_TRUE(isThere());
}

TEST(LocalBackendTest, ThereIsNoWaitForABackendThatIsntInstalled) {
    TestPlatform platform;
    engine::LogRecorder log;
    LocalBackend program{""};
    program.Start(platform.folder);
    const auto start = std::chrono::steady_clock::now();
    // An empty path can't be started, so the wait ends with an empty address instead of running to
    // its limit.
    EXPECT_EQ(program.WaitForAddress(), "");
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
}

/// The backend inherits an ignored SIGTERM, for example from a script that is to outlive its terminal.
TEST(LocalBackendTest, TheBackendEndsEvenIfItInheritsAnIgnoredSigterm) {
    TestPlatform platform;
    LocalBackend program{BACKEND_PROGRAM};
    // A child process inherits an ignored signal even through exec, so it has to be set before the
    // start. It is put back straight afterwards to keep the rest of the test program unaffected.
    const auto before = std::signal(SIGTERM, SIG_IGN);
    program.Start(platform.folder);
    std::signal(SIGTERM, before);
    EXPECT_NE(program.WaitForAddress(), "");
    program.End();
    EXPECT_EQ(program.Process(), -1);
}

TEST_F(BackendTest, HostileRequestsDontStopIt) {
    httplib::Client client = ClientOf(backend.address);
    // Broken escapes, empty names and bodies of 9 MB and 1 MB. Their answers aren't checked; what
    // counts is that the backend still answers the requests below.
    for (const std::string& body : {std::string("%"), std::string("%zz=%&&&==&"), std::string("action"),
                                    std::string(9 << 20, 'a'), "action=" + std::string(1 << 20, '%')})
        client.Post("/live/v2/gamedb", body, "application/x-www-form-urlencoded");
    EXPECT_EQ(Ask("/v2/discover",
                  {{"action", "search"}, {"sessionId", session}, {"query", std::string(60'000, '_')}})
                  .status,
              400);
    // The smallest 64-bit number has no positive counterpart, so careless arithmetic with it would
    // overflow.
    EXPECT_EQ(Ask("/v2/savegame", {{"action", "sync"}, {"timestamp", std::to_string(INT64_MIN)}}).status,
              403);
    EXPECT_EQ(Version(), 0);
}

TEST_F(BackendTest, CostlyRequestsAreShortenedOrRefused) {
    const auto discover = [&](const char* action, const std::string& query) {
        return Ask("/v2/discover", {{"action", action}, {"sessionId", session}, {"query", query}});
    };
    // The same player is named ten times but may appear in the result once, so repeating a name
    // doesn't multiply the work.
    std::string tenTimes = "[\"" + user + "\"";
    for (int i = 1; i < 10; ++i) tenTimes += ",\"" + user + "\"";
    EXPECT_EQ(discover("query", tenTimes + "]").Read()["result"].Items().size(), 1u);

    std::string longest;  // the longest text that the game's search field takes
    // Each of these characters takes 4 bytes in UTF-8, so the text has 120 bytes. It is accepted,
    // while one further letter is too much.
    for (int i = 0; i < 30; ++i) longest += "\U0001F680";
    EXPECT_EQ(discover("search", longest).status, 200);
    // The second text is no valid UTF-8, as the bytes ff and fe don't occur in it.
    for (const std::string& text : {longest + "x", std::string("\xff\xfe")})
        EXPECT_EQ(discover("search", text).status, 400) << text;

    // With a valid session, such data would be refused with 400. The 401 shows that a stranger
    // can't make the backend decode anything.
    for (const auto& [action, field] : {std::pair("applyTransactions", "transactions"), {"putDB", "db"}})
        EXPECT_EQ(
            Ask("/v2/gamedb", {{"action", action}, {"sessionId", "unknown"}, {field, "nonsense"}}).status,
            401)
            << "the session is checked before the data is read";
}

/// That password may look like one of a further device, which begins with the device's number.
TEST_F(BackendTest, AnAccountOfAnEarlierBackendKeepsItsPassword) {
    // This is the number that the next further device would get: 1 while the table is empty, which
    // makes the password "1-secret".
    const auto number = backend::Database(backend.folder + "/backend.db")(
                            "SELECT 1 + ifnull(max(number), 0) FROM devicePasswords")
                            .With()
                            .OnlyNumber();
    // No account has this name yet, so the login below, marked as the device's own, creates it
    // with the given password.
    user += "-earlier";
    password = std::to_string(*number) + "-secret";
    const auto logIn = [&](const char* isOwn) {
        return Ask("/v2/auth", {{"action", "login_password"},
                                {"userId", user},
                                {"password", password},
                                {"isOwnAccount", isOwn}});
    };
    session = logIn("1").Read()["sessionId"].Text();
    const auto pass =
        Ask("/v2/pass",
            {{"action", "create"}, {"name", user}, {"password", "long enough"}, {"door", "community"}});
    const std::string token = pass.Read()["token"].Text();
    Ask("/v2/facebook", {{"action", "connect_v2"}, {"fbToken", token}, {"sessionId", session}});
    const engine::WebForm onAnotherDevice = {
        {"action", "getDB"}, {"authType", "facebook"}, {"token", token}, {"partitionId", "ship"}};
    EXPECT_EQ(Ask("/v2/gamedb", onAnotherDevice).status, 200);
    // The login after the restart has to rely on what was stored, and it isn't marked as the
    // device's own, so the password itself must fit.
    RestartBackend();
    EXPECT_EQ(logIn("").status, 200);
}

/// Other users of the machine can send requests to the backend, and so can pages in the player's browser.
TEST_F(BackendTest, OnlyThePlayersGameIsAnswered) {
    // The client takes just the scheme, host and port, so the path is cut off, and so is the login
    // that the address carries.
    httplib::Client stranger(
        engine::WithoutCredentials(backend.address.substr(0, backend.address.rfind('/'))));
    // The last one is a valid session, which still doesn't replace the login to the backend
    // itself.
    for (const char* secret : {"", "1", session.c_str()}) {
        stranger.set_basic_auth("player", secret);
        EXPECT_EQ(stranger.Post("/live/v2/appversion")->status, 403) << secret;
        // The 404 shows that the request got past the login and failed just because there is no
        // such file.
        EXPECT_EQ(stranger.Get("/starward-drift-assets/none")->status, 404)
            << "published files need no login";
    }
    const auto logIn = [&](const std::string& name, const char* isOwn) {
        return Ask("/v2/auth", {{"action", "login_password"},
                                {"userId", name},
                                {"password", "another"},
                                {"isOwnAccount", isOwn}})
            .status;
    };
    EXPECT_EQ(logIn(user, ""), 401) << "an account that isn't the device's own needs its right password";
    EXPECT_NE(LogIn(), "");
    // Being marked as the device's own doesn't help without a name: no account is created for an
    // empty one.
    EXPECT_EQ(logIn("", "1"), 401);
    EXPECT_EQ(logIn(user, "1"), 200) << "the device's own account is created anew with the device's password";
}

TEST(TurnsTest, ACallerThatUsesTooMuchTimeIsLimited) {
    backend::Turns turns;
    // The time between Take and End is charged to the caller, here 1.5 seconds against a
    // thousandth.
    for (const auto& [caller, milliseconds] : {std::pair("greedy", 1500), {"other", 1}}) {
        turns.Take(caller);
        std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
        turns.End();
    }
    EXPECT_TRUE(turns.IsRateLimited("greedy"));
    EXPECT_FALSE(turns.IsRateLimited("other"));
}

TEST(TurnsTest, ManyRequestsOfOneCallerHardlyDelayOthers) {
    backend::Turns turns;
    std::atomic<int> taken = 0;
    std::vector<std::thread> greedy;
    for (int i = 0; i < 60; ++i)
        greedy.emplace_back([&] {
            turns.Take("greedy");
            ++taken;
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            turns.End();
        });
    while (taken == 0) std::this_thread::yield();
    for (int i = 0; i < 200 && !turns.IsRateLimited("greedy"); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(turns.IsRateLimited("greedy"))
        << "a caller with many waiting requests is limited, as each holds a thread";
    const int before = taken;
    turns.Take("other");
    // If turns were given in order of arrival, up to 59 requests would come first. One or two may
    // slip in around the moment when the other caller joins the queue.
    EXPECT_LE(taken - before, 2);
    // The turn has to be given back before the join, as the remaining threads still wait for
    // theirs.
    turns.End();
    for (std::thread& thread : greedy) thread.join();
}

TEST(TurnsTest, PausedRequestsDontBlockOthersButStillCount) {
    backend::Turns turns;
    // A deque builds each pause in place and doesn't move it when it grows.
    std::deque<backend::Turns::Pause> pauses;
    for (int i = 0; i < 16; ++i) {
        EXPECT_FALSE(turns.IsRateLimited("greedy"));
        turns.Take("greedy");
        // The pause gives the turn to others although End hasn't been called. Without that, the
        // next Take on this same thread would wait forever.
        pauses.emplace_back(turns);
    }
    EXPECT_TRUE(turns.IsRateLimited("greedy")) << "paused requests count, too, as each holds a thread";
    turns.Take("other");
    turns.End();
    // Destroying a pause resumes its request, which then ends its turn, so each of the 16 calls of
    // Take gets its End.
    for (; !pauses.empty(); turns.End()) pauses.pop_back();
    EXPECT_FALSE(turns.IsRateLimited("greedy"));
}

TEST_F(BackendTest, AnAccountKeepsOnlyItsLastSessions) {
    const auto status = [this] {
        return Ask("/v2/gamedb", {{"action", "getLastTransactionId"}, {"sessionId", session}}).status;
    };
    // With the session of the constructor these make 20, which are all kept. The next login pushes
    // out the oldest, even though it has just been used.
    for (int i = 0; i < 19; ++i) LogIn();
    EXPECT_EQ(status(), 200);
    LogIn();
    EXPECT_EQ(status(), 401);
}

/// Other players see what a modified game has uploaded, or wait for a response that contains it.
TEST_F(BackendTest, AChangedGameSpoilsNoAnswerForOthers) {
    // The user's id makes the name easy to search for, and the length would make an answer ten
    // times larger than the test allows.
    const std::string name = "Zappa" + user + std::string(100'000, '_');
    ASSERT_EQ(Upload("[" + Record(55, 0, "\"dbi\":1,\"na\":\"" + name + "\"") + "]").status, 200);
    std::string boosts;
    // A comma goes before each entry but the first. The list has more than 50,000 characters, too
    // many for the answers below if they contained it whole.
    for (int i = 0; i < 3000; ++i) boosts += (i ? "," : "") + ("{\"bt\":" + std::to_string(i) + ",\"co\":1}");
    ASSERT_EQ(Upload("[" + Record(43, 1, "\"bo\":[" + boosts + "]") + "]").status, 200);
    for (const auto& [action, query] :
         {std::pair("search", "Zappa" + user), {"query", "[\"" + user + "\"]"}}) {
        const auto answer =
            Ask("/v2/discover", {{"action", action}, {"sessionId", session}, {"query", query}});
        EXPECT_EQ(answer.status, 200);
        EXPECT_NE(answer.text.find("Zappa"), std::string::npos);
        EXPECT_LT(answer.text.size(), 10'000);
    }
}

/// The backend keeps only a limited number of games in memory while devices restore them.
TEST_F(BackendTest, RestoringWithoutEndDoesntDisturbOtherRestores) {
    // The long name makes each game in memory large: 300 copies would take at least 75 MB.
    ASSERT_EQ(
        Upload("[" + Record(55, 0, R"("dbi":1,"na":")" + std::string(250'000, 'x') + "\"") + "]").status,
        200);
    const auto get = [this](const std::string& device, const char* part) {
        return Ask("/v2/gamedb",
                   {{"action", "getDB"}, {"authType", "session"}, {"token", device}, {"partitionId", part}})
            .status;
    };
    // A second session of the same account stands for another device, which begins to restore and
    // is then interrupted by the many requests of the first.
    const std::string other = LogIn();
    ASSERT_EQ(get(other, "ship"), 200);
    for (int i = 0; i < 300; ++i) ASSERT_EQ(get(session, "ship"), 200);
    // The other device must still get the next part of the game it began with.
    EXPECT_EQ(get(other, "inventory"), 200);
}

TEST_F(BackendTest, ATimeThatNoCalendarHasIsRefused) {
    // The highest bit of a time would be its sign.
    std::string record = Kills(0, 3);
    // The searched text has 10 characters, so this is the place of the single digit behind it.
    const size_t high = record.find("\"ts\":{\"h\":") + 10;
    // The number stays below 2 to the power of 31, so the sign isn't touched and the time is
    // refused for being far too late.
    record.replace(high, 1, "2000000000");
    EXPECT_EQ(Upload("[" + record + "]").status, 400);
    EXPECT_EQ(Version(), 0);
}

}  // namespace
}  // namespace velmora
