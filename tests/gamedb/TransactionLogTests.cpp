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

class TransactionLog : public testing::Test {
protected:
    void Store(uint64_t version, int steps = 1) {
        EarnTransaction transaction(1, steps);
        transaction.SetDBVersion(version);
        ASSERT_TRUE(manager.StoreTransaction(transaction));
    }
    void StoreRange(uint64_t first, uint64_t end) {
        for (uint64_t version = first; version < end; ++version) Store(version);
    }
    std::vector<uint64_t> Versions(const std::string& name = kLog) {
        std::vector<uint64_t> versions;
        TransactionVerifier verifier(name);
        while (verifier.Next()) versions.push_back(verifier.ValidatedTransactions().back()->DBVersion());
        return versions;
    }
    std::vector<uint64_t> Repaired(const std::vector<uint64_t>& knownVersions = {}) {
        TransactionVerifier verifier(kLog);
        engine::RunToEnd(manager.EnsureValidTransactionFile(verifier, knownVersions, health));
        EXPECT_NE(health, LogHealth::Unknown);
        EXPECT_EQ(platform.files.Size(kLog).value_or(0), verifier.ValidSize());
        return Versions();
    }
    Bytes Log() { return platform.files.Read(kLog).value_or(Bytes()); }

    TestPlatform platform;
    engine::LogRecorder log;
    TransactionManager manager;
    LogHealth health{};
};

TEST_F(TransactionLog, RepairKeepsTheLongestGoodBeginning) {
    struct Case {
        const char* what;
        std::function<void(Bytes&, size_t record)> damage;
        size_t kept;
        LogHealth health;
    };
    const Case cases[] = {
        {"nothing wrong", [](Bytes&, size_t) {}, 4, LogHealth::Whole},
        {"the last digest lacks a byte", [](Bytes& bytes, size_t) { bytes.pop_back(); }, 3, LogHealth::Whole},
        {"zeros behind the end", [](Bytes& bytes, size_t) { bytes.resize(bytes.size() + 500); }, 4,
         LogHealth::Whole},
        {"a foreign byte between records",
         [](Bytes& bytes, size_t record) { bytes.insert(bytes.begin() + 2 * record, 7); }, 4,
         LogHealth::Mended},
        {"a changed byte", [](Bytes& bytes, size_t record) { bytes[record + 20] ^= 1; }, 1,
         LogHealth::CutShort},
        {"a length beyond the file", [](Bytes& bytes, size_t record) { bytes[record + 4] = 0x7f; }, 1,
         LogHealth::CutShort},
        {"a negative length", [](Bytes& bytes, size_t record) { bytes[record + 4] = 0xff; }, 1,
         LogHealth::CutShort},
        {"a record that is missing",
         [](Bytes& bytes, size_t record) { bytes.erase(bytes.begin() + record, bytes.begin() + 2 * record); },
         1, LogHealth::CutShort},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        ASSERT_TRUE(manager.DeleteTransactions());
        StoreRange(5000, 5004);
        const Bytes whole = Log();
        Bytes bytes = whole;
        const size_t record = bytes.size() / 4;
        test.damage(bytes, record);
        ASSERT_TRUE(platform.files.Write(kLog, bytes));
        EXPECT_EQ(Repaired().size(), test.kept);
        EXPECT_EQ(health, test.health);
        EXPECT_EQ(Log(), Bytes(whole.begin(), whole.begin() + test.kept * record));
        EXPECT_FALSE(platform.files.Exists(kBackup));
        Store(5000 + test.kept);
        EXPECT_EQ(Repaired().size(), test.kept + 1) << "a record that is added after the repair is kept";
    }
    EXPECT_EQ(platform.files.List().size(), 1 + std::size(cases) - 1)
        << "besides the log, one file keeps the damaged bytes of each damaged case";
}

TEST_F(TransactionLog, TheSecondCopyMakesUpForDamage) {
    const std::string second = LogCopy::GetFileName();
    StoreRange(0, 80);
    ASSERT_TRUE(manager.SecondCopy().Follow(platform.files, 80));  // as when a database is saved
    StoreRange(80, 100);
    const Bytes whole = Log(), copy = platform.files.Read(second).value();
    const size_t record = whole.size() / 100;
    ASSERT_EQ(copy.size(), 80 * record);

    engine::Random random(3);
    for (int i = 0; i < 300 && !HasFailure(); ++i) {
        Bytes log = whole, other = copy;
        // Never the same record in both: here the odd ones, there the even ones.
        for (int damage = random.Int(1, 4); damage > 0; --damage) {
            log[(2 * random.Int(0, 40) + 1) * record + random.Int(0, static_cast<int>(record))] ^=
                1 << random.Int(0, 8);
            other[2 * random.Int(0, 40) * record + random.Int(0, static_cast<int>(record))] ^=
                1 << random.Int(0, 8);
        }
        if (i % 10 == 0) log.resize(random.Int(0, static_cast<int>(copy.size())));
        const bool lostItsEnd = log.size() < whole.size();
        ASSERT_TRUE(platform.files.Write(kLog, log) &&
                    platform.files.Write(second, lostItsEnd ? copy : other));
        EXPECT_EQ(Repaired({80}).size(), lostItsEnd ? 80u : 100u);
        EXPECT_EQ(health, LogHealth::Mended);
        EXPECT_EQ(Log(), Bytes(whole.begin(),
                               whole.begin() + static_cast<ptrdiff_t>((lostItsEnd ? 80 : 100) * record)));
    }

    // Records that are damaged in both copies may be missing if a database covers them.
    Bytes log = whole, other = copy;
    log[30 * record + 40] ^= 1;
    other[30 * record + 50] ^= 1;
    ASSERT_TRUE(platform.files.Write(kLog, log) && platform.files.Write(second, other));
    EXPECT_EQ(Repaired({80}).front(), 80u);
    EXPECT_EQ(Versions().back(), 99u);
}

TEST_F(TransactionLog, TheSecondCopyFollowsThroughPrunings) {
    LogCopy& copy = manager.SecondCopy();
    const auto copied = [&] { return platform.files.Read(LogCopy::GetFileName()).value_or(Bytes()); };
    StoreRange(0, 20);
    ASSERT_TRUE(copy.Follow(platform.files, 15));
    ASSERT_TRUE(manager.DeleteTransaction(10) && copy.Prune(platform.files, 10));
    ASSERT_TRUE(copy.Follow(platform.files, 20));
    EXPECT_EQ(copied(), Log());
    StoreRange(20, 25);
    ASSERT_TRUE(copy.Follow(platform.files, 25));
    EXPECT_EQ(copied(), Log());

    // The next start notices damage, and half a record where the program ended while it wrote.
    Bytes damaged = Log(), fromTheFuture = Log(), cutShort = Log();
    damaged[damaged.size() / 2] ^= 1;
    fromTheFuture[5 + 4 + 7] ^= 1;  // in the first record's version
    cutShort.resize(cutShort.size() * 2 / 3 + 7);
    for (const Bytes& found : {damaged, fromTheFuture, cutShort}) {
        ASSERT_TRUE(platform.files.Write(LogCopy::GetFileName(), found));
        ASSERT_TRUE(LogCopy().Follow(platform.files, 25));
        EXPECT_EQ(copied(), Log());
    }

    ASSERT_TRUE(manager.DeleteTransaction(25) && copy.Prune(platform.files, 25));
    EXPECT_TRUE(platform.files.List().empty());
}

TEST_F(TransactionLog, ANewerSecondCopyBesideOlderFilesIsKept) {
    StoreRange(0, 10);
    const Bytes older = Log();
    StoreRange(10, 20);
    const Bytes newer = Log();
    ASSERT_TRUE(manager.SecondCopy().Follow(platform.files, 20));
    ASSERT_TRUE(platform.files.Write(kLog, older));  // from a copy that the player had made
    ASSERT_TRUE(LogCopy().Follow(platform.files, 10));
    EXPECT_EQ(platform.files.Read(LogCopy::GetFileName()), older);
    EXPECT_TRUE(std::ranges::any_of(
        platform.files.List(), [&](const std::string& name) { return platform.files.Read(name) == newer; }));
}

TEST_F(TransactionLog, APruningThatWasCutShortLeavesTheBackendItsRecords) {
    StoreRange(0, 100);
    LogCopy& copy = manager.SecondCopy();
    ASSERT_TRUE(copy.Follow(platform.files, 90) && copy.Prune(platform.files, 40));
    Bytes log = Log();
    log[log.size() / 10] ^= 1;  // the log itself still begins at 0
    ASSERT_TRUE(platform.files.Write(kLog, log));
    EXPECT_EQ(Repaired({90, 40}).front(), 40u) << "all records that the backend hasn't confirmed are kept";
    EXPECT_EQ(Versions().back(), 99u);
}

TEST_F(TransactionLog, OnlyTheRecordsThatAreNeededStayInMemory) {
    StoreRange(0, 100);
    TransactionVerifier verifier(kLog, 90);
    engine::RunToEnd(verifier.ReadAllCo());
    EXPECT_EQ(verifier.TransactionCount(), 100u);
    EXPECT_EQ(verifier.ValidatedTransactions().size(), 10u);
    EXPECT_EQ(verifier.HighestTransaction(), 99u);
}

TEST_F(TransactionLog, RecordsBehindAGapInTheVersionsAreCutOff) {
    Store(10);
    Store(11, 3);
    Store(14);
    Store(16);
    EXPECT_EQ(Repaired(), (std::vector<uint64_t>{10, 11, 14}));
}

TEST_F(TransactionLog, UploadMergesNeighbours) {
    StoreRange(10, 15);
    auto list = manager.GetTransactions(12, 1);
    ASSERT_EQ(list.size(), 1u);
    EXPECT_EQ(list[0]->DBVersion(), 12u);
    EXPECT_EQ(list[0]->DBIncrement(), 3);
    StoreRange(15, 10 + 600);
    list = manager.GetTransactions(10, 20);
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
    EXPECT_EQ(Log(), before);
    ASSERT_TRUE(manager.DeleteTransaction(110));
    EXPECT_EQ(Log(), Bytes(before.begin() + before.size() / 2, before.end()));
    Store(120);
    EXPECT_EQ(Versions().front(), 110u);
    EXPECT_EQ(Versions().back(), 120u);

    // A backup from a rewrite that was cut short must not come back when the log is done.
    ASSERT_TRUE(platform.files.Write(kBackup, before));
    ASSERT_TRUE(manager.DeleteTransaction(5000));
    EXPECT_TRUE(platform.files.List().empty());
    EXPECT_TRUE(Repaired().empty());
}

TEST_F(TransactionLog, PruningCatchesUpWithNewRecords) {
    StoreRange(0, 20);
    auto rewrite = manager.BeginRewrite(10);
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    Store(20);
    EXPECT_FALSE(manager.AdoptRewrite(rewrite));
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    EXPECT_TRUE(manager.AdoptRewrite(rewrite));
    Store(21);
    EXPECT_EQ(Versions().size(), 12u);

    // A record that was taken back must not return with the copy.
    rewrite = manager.BeginRewrite(15);
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    ASSERT_TRUE(manager.TakeBack());
    EXPECT_FALSE(manager.AdoptRewrite(rewrite));
    EXPECT_EQ(Versions().size(), 11u);
    EXPECT_FALSE(platform.files.Exists(kBackup));
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    EXPECT_TRUE(manager.AdoptRewrite(rewrite));
    EXPECT_EQ(Versions().size(), 6u);
}

TEST_F(TransactionLog, ADeletedLogDoesNotReturnWithAPruning) {
    StoreRange(0, 20);
    auto rewrite = manager.BeginRewrite(10);
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    ASSERT_TRUE(manager.DeleteTransactions());
    manager.RunRewrite(platform.files, rewrite);  // the background thread is late
    StoreRange(20, 25);
    EXPECT_FALSE(manager.AdoptRewrite(rewrite));
    EXPECT_FALSE(platform.files.Exists(kBackup));
    ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
    EXPECT_TRUE(manager.AdoptRewrite(rewrite));
    EXPECT_EQ(Repaired().size(), 5u);
}

TEST_F(TransactionLog, APruningEndsWhenTheLogIsDeletedOrShortened) {
    for (const bool isDeleted : {true, false}) {
        StoreRange(0, 20);
        auto rewrite = manager.BeginRewrite(10);
        ASSERT_TRUE(manager.RunRewrite(platform.files, rewrite));
        ASSERT_TRUE(isDeleted ? platform.files.Delete(kLog) : platform.files.Truncate(kLog, 100));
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
    EXPECT_TRUE(platform.files.Exists(kBackup));

    ASSERT_TRUE(platform.files.Write(kLog, shorter));
    ASSERT_TRUE(platform.files.Write(kBackup, longer));
    EXPECT_EQ(Repaired().size(), 10u);
    EXPECT_FALSE(platform.files.Exists(kBackup));
}

TEST_F(TransactionLog, VerifyingTakesManyFrames) {
    StoreRange(0, 50);
    platform.clock.SetRealSeconds(0);
    TransactionVerifier verifier(kLog);
    auto routine = verifier.ReadAllCo();
    EXPECT_FALSE(routine.Run()) << "while no time passes, one frame verifies all records";

    // With a clock that uses up each frame's time at once, one record is read in each frame.
    class LateClock : public engine::ManualClock {
    public:
        using ManualClock::ManualClock;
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
    EXPECT_EQ(frames, 51);
}

TEST_F(TransactionLog, AFullDiskLeavesNoHalfRecord) {
    CrashFiles files;
    engine::Platform full = engine::Platform::Current();
    full.files = &files;
    const engine::PlatformScope scope(full);
    TransactionManager manager;
    EarnTransaction transaction;
    ASSERT_TRUE(manager.StoreTransaction(transaction));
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
    files.EndAt(0, CrashFiles::Moment::Before);
    files.Write("anything", Bytes{1});
    EXPECT_FALSE(manager.StoreTransaction(EarnTransaction()));
    files.Restart();
    EXPECT_TRUE(manager.StoreTransaction(EarnTransaction()));
}

}  // namespace
}  // namespace velmora::transaction
