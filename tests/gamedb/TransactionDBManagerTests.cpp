/*
 * Puts the manager through restarts, damaged files, read errors and full disks, and checks what
 * the player still has. Earn books one credit per transaction, so in a game begun from nothing the
 * credits equal the number of the last transaction. That game is kept as a live and a confirmed
 * database, in two copies each, and as a log that is replayed on top of them. Restart starts a new
 * manager on the same files; Save comes first where a test wants the databases written.
 */
#include "gamedb/TransactionDBManager.h"

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <map>
#include <stdexcept>
#include <thread>

#include "device/SecureKeys.h"
#include "engine/Assets.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "gamedb/DiskWork.h"
#include "gamedb/EarnTransaction.h"
#include "gamedb/SaveGameManager.h"
#include "support/CrashFiles.h"

namespace velmora::transaction {
namespace {

using engine::Bytes;
using Manager = TransactionDBManager;

class TransactionDBManagerTest : public testing::Test {
protected:
    /// Ends the program without any clean-up, and starts it again.
    void Restart(bool expectReady = true) {
        // The old manager is gone before the next one is built; assigning alone would build the
        // new one while the old one still exists.
        manager.reset();
        manager = std::make_unique<Manager>();
        engine::RunToEnd(manager->Initialize());
        ASSERT_EQ(manager->IsReady(), expectReady);
    }
    void Earn(int times) {
        for (int i = 0; i < times; ++i) ASSERT_TRUE(manager->ApplyTransaction(EarnTransaction(1)));
    }
    void Save() { savegame::SaveGameManager::Instance().OnExit(); }
    double Credits() const { return manager->Inventory().Currencies.Credits; }
    // Flips one bit of the middle byte and keeps the size, so damaging the same file twice would
    // restore it. The file must exist and must not be empty.
    void Damage(const std::string& name) {
        Bytes bytes = files.Read(name).value();
        bytes[bytes.size() / 2] ^= 1;
        ASSERT_TRUE(files.Write(name, bytes));
    }
    bool HasState(const char* state) const { return log.Has(std::string("Switch DB State: ") + state); }

    TransactionDBManagerTest() {
        engine::Platform::Current().files = &files;
        files.Write(DesktopSecureKeys::kKeyFile, Bytes(32, 7));
    }

    TestPlatform platform;
    CrashFiles files;  // which also spares the real disk all the syncing
    engine::LogRecorder log;
    engine::Assets assets;  // for the texts that the player is shown
    // Declared last and so destroyed first, while the platform, the files and the log recorder
    // still exist.
    std::unique_ptr<Manager> manager;
};

TEST_F(TransactionDBManagerTest, TheFirstStartGoesThroughItsStates) {
    manager = std::make_unique<Manager>();
    EXPECT_FALSE(manager->ApplyTransaction(EarnTransaction()))
        << "a transaction is refused before Initialize";
    engine::RunToEnd(manager->Initialize());
    std::vector<std::string> states;
    for (const auto& line : log.Lines()) states.push_back(line.text);
    EXPECT_EQ(states, (std::vector<std::string>{
                          "Switch DB State: Initializing", "Switch DB State: Migrate_Old_DB",
                          "Switch DB State: Loading_DB", "Switch DB State: Verifying_Transactions",
                          "Switch DB State: Ready"}));
    EXPECT_EQ(manager->LatestLiveTransaction(), 0u);
    EXPECT_EQ(&Manager::Instance(), manager.get());
}

// The first ten credits have to come back from the log, as no save was asked for. Later the
// database is saved at 10 and records 11 to 20 are replayed on it, which is an ordinary start and
// not a recovery.
TEST_F(TransactionDBManagerTest, WhatWasAppliedIsThereAfterAHardEnd) {
    Restart();
    Earn(10);
    Restart();
    EXPECT_EQ(Credits(), 10);
    Save();
    Earn(10);
    Restart();
    EXPECT_EQ(Credits(), 20);
    EXPECT_FALSE(HasState("Recover_Live_DB"));
    EXPECT_FALSE(manager->ApplyTransaction(EarnTransaction(-1)))
        << "a transaction whose condition fails is refused";
    EXPECT_EQ(manager->LatestLiveTransaction(), 20u);
}

TEST_F(TransactionDBManagerTest, TheDatabaseIsSavedEveryTenSecondsOfPlay) {
    Restart();
    Earn(5);
    // Eleven seconds are more than the ten between saves. With the log deleted, the five credits
    // can come from the saved database alone.
    savegame::SaveGameManager::Instance().Update(11);
    ASSERT_TRUE(files.Delete("transactions.dat"));
    Restart();
    EXPECT_EQ(Credits(), 5);
}

TEST_F(TransactionDBManagerTest, RebuildsTheLiveDatabase) {
    Restart();
    Earn(100);
    manager->ApplyAckTransactions(100);
    Earn(20);
    Save();
    const Bytes fullLog = files.Read("transactions.dat").value();

    // One copy of the live database is enough.
    Damage("LIVEb.db");
    Restart();
    EXPECT_EQ(Credits(), 120);
    EXPECT_FALSE(HasState("Recover_Live_DB"));

    // Without any copy, the confirmed database and the log make up for it.
    Save();
    Damage("LIVEa.db");
    if (files.Exists("LIVEb.db")) Damage("LIVEb.db");
    Restart();
    EXPECT_EQ(Credits(), 120);
    EXPECT_TRUE(HasState("Recover_Live_DB"));
    EXPECT_TRUE(files.Exists("LIVEa.db.damaged-1"));

    // A log that lost its end doesn't take the live database back with it.
    ASSERT_TRUE(files.Write("transactions.dat", engine::ByteView(fullLog).first(fullLog.size() / 2)));
    Restart();
    EXPECT_EQ(Credits(), 120);
    EXPECT_FALSE(manager->WentBack());
    // The log has lost the records just before 120, but the live database is already there. The
    // next five transactions must still be stored so that a replay can follow on from 120.
    Earn(5);
    Restart();
    EXPECT_EQ(Credits(), 125);
}

TEST_F(TransactionDBManagerTest, ALogThatFitsNothingIsSetAside) {
    Restart();
    Earn(20);
    // Confirming 10 takes the earlier records out of the log, which then starts from 10. Without a
    // good database the game starts from 0, where those records can't be applied.
    manager->ApplyAckTransactions(10);
    Save();
    manager.reset();
    for (const char* name : {"LIVEa.db", "LIVEb.db", "ACKa.db", "ACKb.db"}) Damage(name);
    Restart();
    EXPECT_EQ(manager->LatestLiveTransaction(), 0u);
    EXPECT_TRUE(files.Exists("transactions.dat.damaged-1"));
    EXPECT_TRUE(files.Exists("ACKb.db.damaged-1"));
    Earn(3);
    Restart();
    EXPECT_EQ(Credits(), 3) << "the new game is saved like any other";
}

TEST_F(TransactionDBManagerTest, ADatabaseOfAnotherFormatIsKept) {
    Restart();
    Earn(5);
    Save();
    for (const char* name : {"LIVEa.db", "LIVEb.db"}) {
        TransactionDB newer("LIVE");
        newer.SetLatestTransaction(500);
        Bytes bytes = newer.FileBytes();
        // Changes a byte inside the digested part and then renews the digest, which covers
        // everything between the first 4 and the last 16 bytes, hence the 20. The file is thus
        // refused for what that byte says, not for a wrong digest.
        bytes[4] = 3;
        const auto digest = engine::Md5(engine::ByteView(bytes).subspan(4, bytes.size() - 20));
        std::copy(digest.begin(), digest.end(), bytes.end() - 16);
        ASSERT_TRUE(files.Write(name, bytes));
    }
    Restart();
    EXPECT_EQ(Credits(), 5);
    EXPECT_TRUE(files.Exists("LIVEa.db.damaged-1"));
}

TEST_F(TransactionDBManagerTest, AFileThatCannotBeReadPreventsTheStartAndIsKept) {
    Restart();
    Earn(5);
    manager->ApplyAckTransactions(2);
    Save();
    ASSERT_TRUE(manager->SetUserData("somebody", "secret"));
    Earn(5);
    const Bytes records = files.Read("transactions.dat").value();

    for (const std::vector<std::string>& closed :
         {std::vector<std::string>{"LIVEa.db", "LIVEb.db"},
          {"ACKa.db", "ACKb.db"},
          {"transactions.dat"},
          {DesktopSecureKeys::kKeyFile, DesktopSecureKeys::kSecondFile},
          {"a.db"},
          {"RESTORED.db"}}) {
        SCOPED_TRACE(closed.front());
        // A file that the game doesn't have at this point is created with one byte, because an
        // unreadable file must stop the start even where its absence is normal. It is deleted
        // again after its round.
        const bool isNew = !files.Exists(closed.front());
        if (isNew) files.Write(closed.front(), Bytes{7});
        std::map<std::string, Bytes> before;
        for (const std::string& name : files.List()) before[name] = files.Read(name).value();
        for (const std::string& name : closed) files.RefuseReading(name);
        Restart(false);
        EXPECT_FALSE(manager->SetUserData("nobody", ""))
            << "no change is accepted while the saved game isn't loaded";
        for (const std::string& name : closed) files.RefuseReading(name, 0);
        EXPECT_EQ(files.List().size(), before.size());
        for (const auto& [name, bytes] : before) EXPECT_EQ(files.Read(name), bytes) << name;
        if (isNew) files.Delete(closed.front());
    }
    // A read error in the middle of the log is no reason to cut it there.
    files.RefuseReading("transactions.dat", 3, 1);
    Restart(false);
    EXPECT_EQ(files.Read("transactions.dat"), records);
    Restart();
    EXPECT_EQ(Credits(), 10);
    EXPECT_EQ(manager->User().Password, "secret");
}

TEST_F(TransactionDBManagerTest, AFullDiskLeavesTheRestOfItsRoomToTheLog) {
    Restart();
    Earn(1);
    Save();
    const size_t size = files.Size("LIVEa.db").value();
    const size_t record = files.Size("transactions.dat").value();
    // The room is one byte too small for the database but, as asserted below, enough for five
    // records. Four are written: this one and the three after the failed save.
    files.LimitRoom(size - 1);
    Earn(1);
    EXPECT_FALSE(manager->SaveNow());
    ASSERT_GT(size, 5 * record);
    Earn(3);
    EXPECT_FALSE(manager->IsDiskFull());
    // Not even one record fits now. The refused transaction is missing from the final sum: 1 + 1 +
    // 3 + 1 = 6.
    files.LimitRoom(record / 2);
    EXPECT_FALSE(manager->ApplyTransaction(EarnTransaction(1)));
    manager->CheckDiskSpace();
    EXPECT_TRUE(manager->IsDiskFull());
    files.EndLimit();
    manager->CheckDiskSpace();
    EXPECT_FALSE(manager->IsDiskFull());
    Earn(1);
    Restart();
    EXPECT_EQ(Credits(), 6);
}

TEST_F(TransactionDBManagerTest, ATransactionSurvivesRefusedWrites) {
    Restart();
    for (const int refusals : {1, 2}) {  // the second keeps half a record in the log for a moment
        // One or two writes fail, yet Earn asserts success, so the manager itself has to try
        // again. The restart shows that nothing the failures left behind stops the replay.
        files.RefuseAt(0, refusals);
        Earn(1);
    }
    EXPECT_EQ(Credits(), 2);
    Restart();
    EXPECT_EQ(Credits(), 2);
}

TEST_F(TransactionDBManagerTest, NoTransactionInterruptsAnother) {
    Restart();
    EarnTransaction outer(1);
    bool inner = true, next = false;
    // This call comes in the middle of Apply, so its 100 must be missing at the end. The later one
    // gets a record of its own, and the replay gives 1 + 10 = 11.
    outer.whileApplying = [&] { inner = manager->ApplyTransaction(EarnTransaction(100)); };
    outer.afterwards = [&] {
        EXPECT_EQ(manager->LatestLiveTransaction(), 1u)
            << "the outer transaction is complete when this callback runs";
        next = manager->ApplyTransaction(EarnTransaction(10));
    };
    EXPECT_TRUE(manager->ApplyTransaction(outer));
    EXPECT_FALSE(inner);
    EXPECT_TRUE(next);
    EXPECT_TRUE(log.Has("Cannot interrupt current Transaction!"));
    Restart();
    EXPECT_EQ(Credits(), 11);
}

TEST_F(TransactionDBManagerTest, AFailingApplyLeavesNoTrace) {
    Restart();
    Earn(5);
    Save();
    Earn(5);
    EarnTransaction failing(1000);
    // Apply has already added the 1000 when this throws. The restart must find neither those
    // credits nor a record of them, and the next transaction must follow on from 10.
    failing.whileApplying = [] { throw std::runtime_error("no such thing"); };
    EXPECT_THROW(manager->ApplyTransaction(failing), std::runtime_error);
    Restart();
    EXPECT_EQ(Credits(), 10);
    Earn(1);
    Restart();
    EXPECT_EQ(Credits(), 11);
}

TEST_F(TransactionDBManagerTest, AcknowledgingPrunesOnlyWhatIsDone) {
    Restart();
    Earn(20);
    manager->ApplyAckTransactions(10);
    EXPECT_EQ(manager->LatestAckTransaction(), 10u);
    // DBVersion is the version that a transaction starts from: the first one left leads from 10 to
    // 11, and the last from 19 to 20.
    EXPECT_EQ(TransactionManager::Instance().GetTransactions(0, 0)[0]->DBVersion(), 10u);
    EXPECT_FALSE(manager->CanReapplyAcknowledgedDB(30)) << "the log ends at 20";
    EXPECT_TRUE(manager->CanReapplyAcknowledgedDB(20));
    manager->ApplyAckTransactions(30);
    EXPECT_FALSE(files.Exists("transactions.dat"));
    Restart();
    EXPECT_EQ(Credits(), 20);
    EXPECT_EQ(manager->LatestAckTransaction(), 20u);
}

TEST_F(TransactionDBManagerTest, TheOldestFilesMoveIntoBothDatabases) {
    TransactionDB old("old");
    old.SetLatestTransaction(77);
    ASSERT_TRUE(files.Write("a.db", old.FileBytes()));
    Restart();
    EXPECT_EQ(manager->LatestLiveTransaction(), 77u);
    EXPECT_EQ(manager->LatestAckTransaction(), 77u);
    EXPECT_FALSE(files.Exists("a.db"));

    // An empty file, which an old version has left, doesn't prevent the start.
    ASSERT_TRUE(files.Write("b.db", {}));
    Restart();
    EXPECT_EQ(manager->LatestLiveTransaction(), 77u);
}

TEST_F(TransactionDBManagerTest, ARestoreTakesEffectAsAWhole) {
    Restart();
    Earn(20);
    Save();
    manager->BeginServerRecovery();
    EXPECT_FALSE(manager->ApplyTransaction(EarnTransaction()));
    EXPECT_FALSE(manager->OverwriteInventoryData(engine::Json("nonsense")));
    // The rejected inventory spoils the whole restore: the id that follows can't rescue it, and
    // after the restart the 20 credits are as before.
    manager->OverwriteDBId(500);
    EXPECT_FALSE(manager->EndServerRecovery());
    EXPECT_FALSE(manager->EndServerRecovery()) << "no restore is in progress";
    Restart();
    EXPECT_EQ(Credits(), 20);

    manager->BeginServerRecovery();
    manager->OverwriteDBId(500);
    EXPECT_TRUE(manager->EndServerRecovery());
    EXPECT_FALSE(manager->IsReady()) << "the manager isn't ready before Initialize has run again";
    engine::RunToEnd(manager->Initialize());
    EXPECT_TRUE(manager->IsReady());
    EXPECT_EQ(manager->LatestLiveTransaction(), 500u);
    EXPECT_EQ(Credits(), 0);

    Earn(1);
    EXPECT_TRUE(manager->ResetDBs());
    EXPECT_TRUE(manager->SetUserData("somebody", "secret"));
    Restart();
    EXPECT_EQ(manager->LatestLiveTransaction(), 0u);
    EXPECT_EQ(manager->User().UserName, "somebody");
}

TEST_F(TransactionDBManagerTest, TheAccountOutlivesARebuild) {
    Restart();
    Earn(20);
    // The account is not set by a transaction, so the records can't bring it back. They only lead
    // the credits from the confirmed 5 to 20.
    ASSERT_TRUE(manager->SetUserData("somebody", "secret"));
    manager->ApplyAckTransactions(5);
    Damage("LIVEa.db");
    Damage("LIVEb.db");
    Restart();
    EXPECT_TRUE(HasState("Recover_Live_DB"));
    EXPECT_EQ(Credits(), 20);
    EXPECT_EQ(manager->User().UserName, "somebody");
    EXPECT_EQ(manager->User().Password, "secret");
}

TEST_F(TransactionDBManagerTest, ADamagedLogIsCutThereAndTheFurtherDatabaseStays) {
    Restart();
    Earn(20);
    manager->ApplyAckTransactions(5);
    Save();
    Earn(5);
    // Hits the middle of a record, counted from 0, in a log of twenty records of about equal size:
    // record 17 lies around 35/40 of the file.
    const auto damage = [&](size_t record) {
        Bytes bytes = files.Read("transactions.dat").value();
        bytes[bytes.size() * (2 * record + 1) / 40] ^= 1;
        ASSERT_TRUE(files.Write("transactions.dat", bytes));
    };
    // The log starts from 5, so record 17 leads from 22 to 23 and the replay ends at 22. That is
    // two further than the saved 20, and the records that stay span 22 - 5 = 17.
    damage(17);  // of 20 records
    Restart();
    EXPECT_EQ(Credits(), 22) << "the records before the damage are replayed";
    EXPECT_EQ(TransactionManager::Instance().GetTransactions(5, 1)[0]->DBIncrement(), 17);

    Earn(3);
    Save();
    // The log again leads from 5 to 25, and is now cut at 8. What is left doesn't reach the 25
    // that the live database has saved, so the log starts anew.
    damage(3);
    Restart();
    EXPECT_EQ(Credits(), 25);
    EXPECT_TRUE(TransactionManager::Instance().GetTransactions(0, 1).empty()) << "a new log begins";
    Earn(1);
    Restart();
    EXPECT_EQ(Credits(), 26);
}

/// Twenty records are saved, then something happens to the files. Each case tells what the player still has,
/// and whether the game reports a loss.
TEST_F(TransactionDBManagerTest, TheGameIsRebuiltFromAnyFilesThatAreLeft) {
    const std::string log = "transactions.dat";
    const std::vector<std::string> live = {"LIVEa.db", "LIVEb.db"}, acknowledged = {"ACKa.db", "ACKb.db"};
    const auto damageAll = [&] {
        // Here files is one of the two lists and hides the fixture's member of that name; Damage
        // still uses the member.
        for (const auto* files : {&live, &acknowledged})
            for (const std::string& name : *files) Damage(name);
    };
    // With 0 confirmed, the log still goes back to the beginning and can rebuild the game without
    // a database; damage in its middle leaves ten of the twenty records. With 5 confirmed, it
    // needs the confirmed database below it. An empty disk looks like a first start, so no loss is
    // reported.
    const struct {
        const char* name;
        uint64_t confirmed;
        std::function<void()> happens;
        double credits;
        bool wentBack;
    } cases[] = {
        {"only the log", 0, damageAll, 20, false},
        {"half of the log", 0, [&] { damageAll(), Damage(log); }, 10, true},
        {"the log and the confirmed database", 5,
         [&] {
             for (const std::string& name : live) Damage(name);
         },
         20, false},
        {"no good file", 0, [&] { damageAll(), files.Delete(log); }, 0, true},
        {"nothing but the confirmed database", 5,
         [&] {
             for (const std::string& name : live) Damage(name);
             files.Delete(log);
         },
         5, true},
        {"nothing at all", 0,
         [&] {
             for (const std::string& name : files.List())
                 if (name != DesktopSecureKeys::kKeyFile) files.Delete(name);
         },
         0, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        for (const std::string& name : files.List()) files.Delete(name);
        files.Write(DesktopSecureKeys::kKeyFile, Bytes(32, 7));
        Restart();
        Earn(10);
        manager->ApplyAckTransactions(each.confirmed);
        Earn(10);
        Save();
        manager.reset();
        each.happens();
        Restart();
        EXPECT_EQ(Credits(), each.credits);
        EXPECT_EQ(manager->WentBack(), each.wentBack);
        Earn(1);
        Restart();
        EXPECT_EQ(Credits(), each.credits + 1);
        EXPECT_FALSE(manager->WentBack()) << "a later start doesn't report the loss again";
    }
}

/// Reading each file fails at some moment. One failure must not prevent the start, several may. Either way
/// the next start has everything.
TEST_F(TransactionDBManagerTest, ReadErrorsAtTheStartLoseNothing) {
    Restart();
    Earn(10);
    manager->ApplyAckTransactions(5);
    Save();
    Earn(10);
    ASSERT_TRUE(manager->SetUserData("somebody", "secret"));
    manager.reset();
    std::map<std::string, Bytes> before;
    for (const std::string& name : files.List()) before[name] = files.Read(name).value();
    const std::vector<std::string> sound, damagedLog = {"transactions.dat"},
                                          damagedLive = {"LIVEa.db", "LIVEb.db"};
    const auto restore = [&](const std::vector<std::string>& damaged) {
        for (const std::string& name : files.List()) files.Delete(name);
        for (const auto& [name, bytes] : before) files.Write(name, bytes);
        for (const std::string& name : damaged) Damage(name);
    };
    // A log damaged in its middle can't be replayed up to 20, so the live copies must hold that
    // state. With these damaged, the confirmed 5 and the fifteen records after it make up the 20.
    for (const auto* damaged : {&sound, &damagedLog, &damagedLive})
        for (const auto& [name, bytes] : before)
            for (int after = 0; after < 20; ++after)
                for (const int times : {1, 3}) {
                    SCOPED_TRACE(name + " " + std::to_string(times) + " times from reading " +
                                 std::to_string(after) + " on, damaged " + testing::PrintToString(*damaged));
                    restore(*damaged);
                    files.RefuseReading(name, times, after);
                    // Restart would insist on one outcome, but with three refusals both are
                    // allowed.
                    manager = std::make_unique<Manager>();
                    engine::RunToEnd(manager->Initialize());
                    EXPECT_TRUE(manager->IsReady() || times > 1);
                    files.RefuseReading(name, 0);
                    Restart();
                    ASSERT_EQ(Credits(), 20);
                    ASSERT_EQ(manager->User().Password, "secret");
                }
}

TEST_F(TransactionDBManagerTest, ConfirmedRecordsAreNeverInOneDatabaseAlone) {
    Restart();
    Earn(20);
    // Confirming all 20 takes them out of the log, and no save is asked for. With both confirmed
    // copies damaged, the credits can only come from a live database that was stored by then.
    manager->ApplyAckTransactions(20);
    for (const char* name : {"ACKa.db", "ACKb.db"}) Damage(name);
    Restart();
    EXPECT_EQ(Credits(), 20);
}

TEST_F(TransactionDBManagerTest, AnEmptyDatabaseAcceptsOnlyATransactionThatBeginsAGame) {
    class Later : public EarnTransaction {
        bool BeginsGame() const override { return false; }
    };
    Restart();
    EXPECT_FALSE(manager->ApplyTransaction(Later()));
    EXPECT_FALSE(manager->IsDiskFull());
    EXPECT_FALSE(files.Exists("transactions.dat"));
}

TEST_F(TransactionDBManagerTest, TheDiskWorksInTheBackground) {
    engine::Platform::Current().headless = false;
    Restart();
    savegame::SaveGameManager& scheduler = savegame::SaveGameManager::Instance();
    for (int i = 0; i < 50; ++i) {
        Earn(20);
        scheduler.Update(10);
        // Each round adds 20, makes a save due and confirms all but the last 15: 5, then 25, and
        // so on up to 985 of 1000.
        manager->ApplyAckTransactions(manager->LatestLiveTransaction() - 15);
    }
    Save();
    TransactionDB live("LIVE"), acknowledged("ACK");
    ASSERT_TRUE(live.TryLoad("LIVE"));
    ASSERT_TRUE(acknowledged.TryLoad("ACK"));
    EXPECT_EQ(live.LatestTransaction(), 1000u);
    EXPECT_EQ(acknowledged.LatestTransaction(), 985u);
    EXPECT_EQ(TransactionManager::Instance().GetTransactions(0, 0)[0]->DBVersion(), 985u);
    Restart();
    EXPECT_EQ(Credits(), 1000);
    EXPECT_FALSE(HasState("Recover_Live_DB"));

    // The record from 1000 to 1001 stays in the log after the confirmation, so taking the first
    // entry below doesn't meet an empty list.
    Earn(1);
    manager->ApplyAckTransactions(1000);
    const auto start = [] { return TransactionManager::Instance().GetTransactions(0, 0)[0]->DBVersion(); };
    // The log may be shortened some time after the confirmation, so this polls, with a limit of
    // 10,000 rounds of at least a millisecond each. Meanwhile there are further transactions, but
    // neither a save nor an Update.
    for (int i = 0; i < 10'000 && start() < 1000; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Earn(1);
    }
    EXPECT_EQ(start(), 1000u) << "playing on is enough for the log to be shortened";
}

TEST(DiskWork, GoesOnAfterWorkThatThrows) {
    const TestPlatform platform;
    const engine::LogRecorder log;
    for (const bool headless : {true, false}) {
        engine::Platform::Current().headless = headless;
        DiskWork disk;
        std::vector<bool> results;
        const auto note = [&](bool done) { results.push_back(done); };
        // Work that throws counts as failed: its callback gets false, and the next work still
        // runs. Finish comes before the check, so that both results are there, in the order in
        // which the work was given.
        disk.Do([]() -> bool { throw std::bad_alloc(); }, note);
        disk.Do([] { return true; }, note);
        disk.Finish();
        EXPECT_EQ(results, (std::vector<bool>{false, true}));
    }
}

}  // namespace
}  // namespace velmora::transaction
