/*
 * Exercises the transaction log on disk: appending, checking, repairing, merging for upload and
 * pruning. TransactionManager writes the records, and TransactionVerifier reads them back until
 * the first one that is damaged or doesn't continue the versions before it. Pruning goes in three
 * steps, BeginRewrite, RunRewrite and AdoptRewrite, where the copy is built in the backup file and
 * replaces the log only if the log hasn't changed meanwhile. Several tests replace the platform's
 * files or clock to provoke failed writes, a crash or slow frames.
 */
#include <gtest/gtest.h>

#include "engine/Log.h"
#include "gamedb/EarnTransaction.h"
#include "gamedb/TransactionManager.h"
#include "gamedb/TransactionV1Manager.h"
#include "support/CrashFiles.h"

namespace velmora::transaction {
namespace {

using engine::Bytes;
const std::string kLog = TransactionManager::GetFileName(), kBackup = TransactionManager::GetBackupFileName();

// Gives each test its own files and an empty log. The platform is declared first, so it exists
// before the manager is built and outlives it.
class TransactionLog : public testing::Test {
protected:
    // `steps` is how far the record moves the version on: after version 11 with 3 steps the log
    // continues at 14.
    void Store(uint64_t version, int steps = 1) {
        EarnTransaction transaction(1, steps);
        transaction.SetDBVersion(version);
        ASSERT_TRUE(manager.StoreTransaction(transaction));
    }
    // `end` itself is not stored: 5000 to 5004 gives four records.
    void StoreRange(uint64_t first, uint64_t end) {
        for (uint64_t version = first; version < end; ++version) Store(version);
    }
    // Reads the file afresh with a new verifier, so it shows what is on disk and not what the
    // manager remembers. It ends at the first record that can't be accepted.
    std::vector<uint64_t> Versions(const std::string& name = kLog) {
        std::vector<uint64_t> versions;
        TransactionVerifier verifier(name);
        while (verifier.Next()) versions.push_back(verifier.ValidatedTransactions().back()->DBVersion());
        return versions;
    }
    // Runs the repair to its end as if all its frames had passed, checks that the file now ends
    // exactly with its last good record, and returns what a new reading finds. A log that doesn't
    // exist counts as valid with size 0.
    std::vector<uint64_t> Repaired() {
        TransactionVerifier verifier(kLog);
        bool isValid = false;
        engine::RunToEnd(manager.EnsureValidTransactionFile(verifier, isValid));
        EXPECT_TRUE(isValid);
        EXPECT_EQ(platform.files.Size(kLog).value_or(0), verifier.ValidSize());
        return Versions();
    }
    Bytes Log() { return platform.files.Read(kLog).value_or(Bytes()); }

    TestPlatform platform;
    engine::LogRecorder log;
    TransactionManager manager;
};

TEST_F(TransactionLog, RepairKeepsTheLongestGoodBeginning) {
    struct Case {
        const char* what;
        // Gets the size of one record, so that a case can aim at a certain record: `record + 20`
        // lies in the second, `2 * record` is the start of the third.
        std::function<void(Bytes&, size_t record)> damage;
        // How many of the four records must survive. What stands behind the first fault is lost,
        // even when it is intact.
        size_t kept;
    };
    // Offset 4 in a record is the highest byte of its length, so 0x7f makes the length huge and
    // 0xff makes it negative. Removing the second record leaves 5000 followed by 5002, which only
    // the check of the versions can notice.
    const Case cases[] = {
        {"nothing wrong", [](Bytes&, size_t) {}, 4},
        {"the last digest lacks a byte", [](Bytes& bytes, size_t) { bytes.pop_back(); }, 3},
        {"zeros behind the end", [](Bytes& bytes, size_t) { bytes.resize(bytes.size() + 500); }, 4},
        {"a foreign byte between records",
         [](Bytes& bytes, size_t record) { bytes.insert(bytes.begin() + 2 * record, 7); }, 2},
        {"a changed byte", [](Bytes& bytes, size_t record) { bytes[record + 20] ^= 1; }, 1},
        {"a length beyond the file", [](Bytes& bytes, size_t record) { bytes[record + 4] = 0x7f; }, 1},
        {"a negative length", [](Bytes& bytes, size_t record) { bytes[record + 4] = 0xff; }, 1},
        {"a record that is missing",
         [](Bytes& bytes, size_t record) { bytes.erase(bytes.begin() + record, bytes.begin() + 2 * record); },
         1},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        // Starts each case with an empty log. The files with damaged bytes from earlier cases
        // stay, which the count at the end relies on.
        ASSERT_TRUE(manager.DeleteTransactions());
        StoreRange(5000, 5004);
        const Bytes whole = Log();
        Bytes bytes = whole;
        // The four records have the same size, since they differ only in the version and that has
        // a fixed width.
        const size_t record = bytes.size() / 4;
        test.damage(bytes, record);
        ASSERT_TRUE(platform.files.Write(kLog, bytes));
        EXPECT_EQ(Repaired().size(), test.kept);
        EXPECT_EQ(Log(), Bytes(whole.begin(), whole.begin() + test.kept * record));
        EXPECT_FALSE(platform.files.Exists(kBackup));
        // The next version must follow the last one kept. If the repair left stray bytes behind
        // the end, this record would be unreachable and the count below too small.
        Store(5000 + test.kept);
        EXPECT_EQ(Repaired().size(), test.kept + 1) << "a record that is added after the repair is kept";
    }
    // One log and seven damaged cases make 8 files. The undamaged case adds none.
    EXPECT_EQ(platform.files.List().size(), 1 + std::size(cases) - 1)
        << "besides the log, one file keeps the damaged bytes of each damaged case";
}

TEST_F(TransactionLog, OnlyTheRecordsThatAreNeededStayInMemory) {
    constexpr uint64_t count = 10'000;  // more than are read from the disk at once
    StoreRange(0, count);
    // The second argument is the first version to keep in memory. Of the versions 0 to 9999 those
    // from 9990 on are held, while the older ones are still checked and counted.
    TransactionVerifier verifier(kLog, count - 10);
    engine::RunToEnd(verifier.ReadAllCo());
    EXPECT_EQ(verifier.TransactionCount(), count);
    EXPECT_EQ(verifier.ValidatedTransactions().size(), 10u);
    EXPECT_EQ(verifier.HighestTransaction(), count - 1);
}

TEST_F(TransactionLog, RecordsBehindAGapInTheVersionsAreCutOff) {
    Store(10);
    Store(11, 3);
    Store(14);
    // 10 leads to 11, 11 with 3 steps to 14, and 14 to 15. The 16 leaves a gap, so it is cut off
    // although the record itself is sound.
    Store(16);
    EXPECT_EQ(Repaired(), (std::vector<uint64_t>{10, 11, 14}));
}

TEST_F(TransactionLog, UploadMergesNeighbours) {
    StoreRange(10, 15);
    // Starts at version 12, so 12, 13 and 14 become one transaction with the first one's version
    // and a counter of 3.
    auto list = manager.GetTransactions(12, 1);
    ASSERT_EQ(list.size(), 1u);
    EXPECT_EQ(list[0]->DBVersion(), 12u);
    EXPECT_EQ(list[0]->DBIncrement(), 3);
    StoreRange(15, 10 + 600);
    list = manager.GetTransactions(10, 20);
    // A merged transaction holds at most 254 steps: 254 + 254 + 92 = 600. The second one therefore
    // starts at 10 + 254 = 264.
    ASSERT_EQ(list.size(), 3u) << "600 small records are merged into three for the upload";
    EXPECT_EQ(list[1]->DBVersion(), 10u + 254);
    EXPECT_EQ(manager.GetTransactions(10, 1).size(), 2u)
        << "GetTransactions returns up to one more than its count";
    EXPECT_TRUE(manager.GetTransactions(9999, 20).empty());
    EXPECT_EQ(Versions().size(), 600u) << "the log keeps the single records";
}

TEST_F(TransactionLog, PruningDropsWhatIsConfirmed) {
    StoreRange(100, 120);
    const Bytes before = Log();
    ASSERT_TRUE(manager.DeleteTransaction(0));
    // No record is older than version 0, so the file must stay as it is, byte for byte.
    EXPECT_EQ(Log(), before);
    ASSERT_TRUE(manager.DeleteTransaction(110));
    // Versions below 110 go and 110 itself stays. That is the first half of the twenty equal
    // records.
    EXPECT_EQ(Log(), Bytes(before.begin() + before.size() / 2, before.end()));
    // Appending must go to the new file after the rewrite, not to the one that was replaced.
    Store(120);
    EXPECT_EQ(Versions().front(), 110u);
    EXPECT_EQ(Versions().back(), 120u);

    // A backup from a rewrite that was cut short must not come back when the log is done.
    ASSERT_TRUE(platform.files.Write(kBackup, before));
    // With no record left, log and backup are both deleted. A backup left here would be taken for
    // the better log by the next repair.
    ASSERT_TRUE(manager.DeleteTransaction(5000));
    EXPECT_TRUE(platform.files.List().empty());
    EXPECT_TRUE(Repaired().empty());
}

TEST_F(TransactionLog, PruningCatchesUpWithNewRecords) {
    StoreRange(0, 20);
    // The steps are called one by one here, so that the log can change between the copying and the
    // adoption.
    auto rewrite = manager.BeginRewrite(10);
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    Store(20);
    // Version 20 is not in the copy yet, so adopting it would lose the record. False means that
    // RunRewrite has to run again to catch up.
    EXPECT_FALSE(manager.AdoptRewrite(rewrite));
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    EXPECT_TRUE(manager.AdoptRewrite(rewrite));
    Store(21);
    // Versions 10 to 21 remain.
    EXPECT_EQ(Versions().size(), 12u);

    // A record that was taken back must not return with the copy.
    rewrite = manager.BeginRewrite(15);
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    // Removes the newest record, 21, which the finished copy still contains. The copy is useless
    // now and its file is deleted; the next RunRewrite starts over.
    ASSERT_TRUE(manager.TakeBack());
    EXPECT_FALSE(manager.AdoptRewrite(rewrite));
    EXPECT_EQ(Versions().size(), 11u);
    EXPECT_FALSE(platform.files.Exists(kBackup));
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    EXPECT_TRUE(manager.AdoptRewrite(rewrite));
    // Versions 15 to 20: the pruning took effect and the record taken back is gone.
    EXPECT_EQ(Versions().size(), 6u);
}

TEST_F(TransactionLog, ADeletedLogDoesNotReturnWithAPruning) {
    StoreRange(0, 20);
    auto rewrite = manager.BeginRewrite(10);
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    ASSERT_TRUE(manager.DeleteTransactions());
    // Its result is left unchecked, since only the state after AdoptRewrite counts: the late copy
    // may neither be adopted nor remain as a backup.
    manager.RunRewrite(platform.files, rewrite);  // the background thread is late
    StoreRange(20, 25);
    EXPECT_FALSE(manager.AdoptRewrite(rewrite));
    EXPECT_FALSE(platform.files.Exists(kBackup));
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    EXPECT_TRUE(manager.AdoptRewrite(rewrite));
    // The new versions 20 to 24 alone, with nothing from the deleted log before them.
    EXPECT_EQ(Repaired().size(), 5u);
}

TEST_F(TransactionLog, APruningEndsWhenTheLogIsDeletedOrShortened) {
    for (const bool isDeleted : {true, false}) {
        StoreRange(0, 20);
        auto rewrite = manager.BeginRewrite(10);
        ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
        // Changes the file behind the manager's back, so the manager has had no chance to mark the
        // copy as outdated.
        ASSERT_TRUE(isDeleted ? platform.files.Delete(kLog) : platform.files.Truncate(kLog, 100));
        // True means here that the pruning is over, not that the copy was used. Asking for another
        // run would never lead to an end.
        EXPECT_TRUE(manager.AdoptRewrite(rewrite));
        EXPECT_FALSE(platform.files.Exists(kBackup));
        ASSERT_TRUE(manager.DeleteTransactions());
    }
}

TEST_F(TransactionLog, ABackupCountsOnlyWhenItGoesFurther) {
    StoreRange(100, 110);
    const Bytes longer = Log();
    const Bytes shorter(longer.begin(), longer.begin() + longer.size() / 2);
    ASSERT_TRUE(platform.files.Write(kBackup, shorter));
    EXPECT_EQ(Repaired().size(), 10u);
    // The backup reaches less far than the log, so the repair ignores it and leaves it where it
    // is.
    EXPECT_TRUE(platform.files.Exists(kBackup));

    ASSERT_TRUE(platform.files.Write(kLog, shorter));
    ASSERT_TRUE(platform.files.Write(kBackup, longer));
    EXPECT_EQ(Repaired().size(), 10u);
    // The backup took the log's place, so no second copy remains.
    EXPECT_FALSE(platform.files.Exists(kBackup));
}

TEST_F(TransactionLog, VerifyingTakesManyFrames) {
    StoreRange(0, 50);
    // Stops the clock that measures how long a frame has worked, so its time is never used up.
    platform.clock.SetRealSeconds(0);
    TransactionVerifier verifier(kLog);
    auto routine = verifier.ReadAllCo();
    EXPECT_FALSE(routine.Run()) << "while no time passes, one frame verifies all records";

    // With a clock that uses up each frame's time at once, one record is read in each frame.
    class LateClock : public engine::ManualClock {
    public:
        using ManualClock::ManualClock;
        // Each reading moves the time on by 0.02 seconds. The method is const, so `now` has to be
        // mutable.
        double RealSeconds() const override { return now += 0.02; }
        mutable double now = 0;
    } late(platform.clock.UtcNow());
    engine::Platform slow = engine::Platform::Current();
    slow.clock = &late;
    const engine::PlatformScope scope(slow);
    TransactionVerifier slowVerifier(kLog);
    auto slowRoutine = slowVerifier.ReadAllCo();
    int frames = 1;
    while (slowRoutine.Run()) ++frames;
    // Fifty runs read one record each and ask for another frame; the last finds the end. `frames`
    // starts at 1 to count that last run, which returns false.
    EXPECT_EQ(frames, 51);
}

TEST_F(TransactionLog, AFullDiskLeavesNoHalfRecord) {
    CrashFiles files;
    engine::Platform full = engine::Platform::Current();
    full.files = &files;
    const engine::PlatformScope scope(full);
    // Hides the fixture's manager, so that the one under test is built while the failing files are
    // in place.
    TransactionManager manager;
    EarnTransaction transaction;
    ASSERT_TRUE(manager.StoreTransaction(transaction));
    // Makes the next write fail part of the way. The manager has to cut off the fragment, or the
    // record stored afterwards would lie behind it and never be read.
    files.RefuseAt(0);
    EXPECT_FALSE(manager.StoreTransaction(transaction));
    transaction.SetDBVersion(1);
    EXPECT_TRUE(manager.StoreTransaction(transaction));
    EXPECT_EQ(Versions().size(), 2u);

    // Even when the half record can't be cut off at once, pruning doesn't bury it under new ones.
    files.RefuseAt(0, 2);
    transaction.SetDBVersion(2);
    EXPECT_FALSE(manager.StoreTransaction(transaction));
    EXPECT_TRUE(manager.DeleteTransaction(1));
    EXPECT_TRUE(manager.StoreTransaction(transaction));
    EXPECT_EQ(Versions().back(), 2u);
}

TEST_F(TransactionLog, ALogThatCouldNotBeOpenedIsTriedAgain) {
    CrashFiles files;
    engine::Platform broken = engine::Platform::Current();
    broken.files = &files;
    const engine::PlatformScope scope(broken);
    TransactionManager manager;
    // The crash is set for the next change to the files, and the write below triggers it. From
    // then on they refuse to work until Restart().
    files.EndAt(0, CrashFiles::Moment::Before);
    files.Write("anything", Bytes{1});
    EXPECT_FALSE(manager.StoreTransaction(EarnTransaction()));
    files.Restart();
    // The same manager is used again: one failed opening must not leave it unable to store for the
    // rest of its life.
    EXPECT_TRUE(manager.StoreTransaction(EarnTransaction()));
}

}  // namespace
}  // namespace velmora::transaction
