// Measures how fast the player's progress is saved, compared to something known on the same machine: booking
// a kill to an SQLite insert, verifying the transaction log to reading its bytes and computing their MD5
// hashes, and the longest frame to the 16 ms of a frame at 60 Hz.

#include <sqlite3.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <functional>
#include <vector>

#include "actions/InitGameTransactions.h"
#include "actions/SectorTransactions.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionDBManager.h"
#include "support/TestPlatform.h"

namespace velmora::transaction {
namespace {

// Measures elapsed time rather than CPU time, so waiting for the disk counts. Setting the system
// time doesn't disturb steady_clock.
double Milliseconds(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

/// The median of nine runs of each. They alternate, so that changes in the machine's load affect both.
std::pair<double, double> Compare(const std::function<void()>& ours, const std::function<void()>& known) {
    std::vector<double> first, second;
    for (int i = 0; i < 9; ++i) {
        // Both functions run nine times, so their side effects add up: with batches of 5000 kills,
        // a comparison leaves 45,000 more in the log.
        first.push_back(Milliseconds(ours));
        second.push_back(Milliseconds(known));
    }
    std::sort(first.begin(), first.end());
    std::sort(second.begin(), second.end());
    // Index 4 has four sorted times on either side. It must change along with the number of runs.
    return {first[4], second[4]};
}

// Returns the verdict instead of stopping, so that the later measurements still run once a limit
// is exceeded. A value equal to the limit passes.
bool Print(const char* what, double value, double limit, const char* unit) {
    std::printf("%-58s %8.2f %-3s (limit %g) %s\n", what, value, unit, limit,
                value <= limit ? "" : " TOO MUCH");
    return value <= limit;
}

// The yardstick for booking a kill: one prepared statement that is run again and again. As no
// transaction is opened around it, SQLite commits each insert separately.
class SqliteInsert {
public:
    explicit SqliteInsert(const std::string& path) {
        sqlite3_open(path.c_str(), &database);
        for (const char* sql :
             {"PRAGMA journal_mode=WAL", "PRAGMA synchronous=NORMAL",
              "CREATE TABLE kills(version INTEGER PRIMARY KEY, time INTEGER, game TEXT, build TEXT, "
              "credits REAL, enemies INTEGER, context INTEGER, elapsed REAL)"})
            sqlite3_exec(database, sql, nullptr, nullptr, nullptr);
        // The table must exist by now, as SQLite looks up its name while preparing the statement.
        sqlite3_prepare_v2(database, "INSERT INTO kills VALUES(?,?,?,?,?,?,?,?)", -1, &insert, nullptr);
    }
    ~SqliteInsert() {
        // The statement goes first, since sqlite3_close refuses to close a connection that still
        // has one.
        sqlite3_finalize(insert);
        sqlite3_close(database);
    }
    void Run() {
        sqlite3_bind_int64(insert, 1, ++version);
        sqlite3_bind_int64(insert, 2, 639080064000000000 + version);
        sqlite3_bind_text(insert, 3, "1.6.0", -1, SQLITE_STATIC);
        sqlite3_bind_text(insert, 4, "development", -1, SQLITE_STATIC);
        sqlite3_bind_double(insert, 5, 12.5);
        sqlite3_bind_int(insert, 6, 1);
        sqlite3_bind_int(insert, 7, 0);
        sqlite3_bind_double(insert, 8, 0.25);
        if (sqlite3_step(insert) != SQLITE_DONE) std::abort();
        // Without the reset, SQLite would reject the bindings of the next run.
        sqlite3_reset(insert);
    }

private:
    sqlite3* database = nullptr;
    sqlite3_stmt* insert = nullptr;
    int64_t version = 0;
};

/// Runs a routine frame by frame and returns the time of the longest frame.
double LongestFrame(engine::Routine routine) {
    double longest = 0;
    for (bool goesOn = true; goesOn;)
        longest = std::max(longest, Milliseconds([&] { goesOn = routine.Run(); }));
    return longest;
}

// Aborts if a kill is refused, since the later steps count on the exact number of records.
void Book(TransactionDBManager& manager, int kills) {
    for (int i = 0; i < kills; ++i)
        if (!manager.ApplyTransaction(KillLevelEnemyTransaction(12.5, true))) std::abort();
}

// The steps share one manager and one log and build on each other, so their order matters: the log
// grows to 100,000 records, is verified, loaded again, extended and finally acknowledged.
bool Run(const std::string& folder) {
    bool good = true;
    auto manager = std::make_unique<TransactionDBManager>();
    engine::RunToEnd(manager->Initialize());
    if (!manager->ApplyTransaction(InitGameTransaction_v4(1, "", "Linux", "", engine::TheClock().UtcNow())))
        std::abort();
    SqliteInsert sqlite(folder + "/sqlite.db");

    constexpr int kBatch = 5000;
    const auto [booking, insert] = Compare([&] { Book(*manager, kBatch); },
                                           [&] {
                                               for (int i = 0; i < kBatch; ++i) sqlite.Run();
                                           });
    std::printf("one kill: %.1f us, one insert: %.1f us\n", booking / kBatch * 1000, insert / kBatch * 1000);
    // Both times cover the same number of operations, so their ratio needs no division by kBatch.
    // "&=" still calls Print after an earlier failure, which "&&" wouldn't.
    good &= Print("booking a kill / SQLite insert", booking / insert, 0.5, "x");

    // As after a long time without a connection to the backend.
    Book(*manager, 100'000 - static_cast<int>(manager->LatestLiveTransaction()));
    const std::string log = TransactionManager::GetFileName();
    const auto [verifying, digesting] = Compare(
        [&] {
            TransactionVerifier verifier(log);
            while (verifier.Next()) {
            }
            if (verifier.ValidatedTransactions().size() != 100'000) std::abort();
        },
        [&] {
            const engine::Bytes bytes = *engine::TheFiles().Read(log);
            for (size_t at = 0; at < bytes.size();) {
                int32_t length;
                // A record is one byte, a length of four bytes, the content and its MD5 hash of 16
                // bytes. With a length of 100, the content starts at 5, the hash at 105 and the
                // next record at 121. The length may be unaligned, hence memcpy.
                std::memcpy(&length, &bytes[at + 1], sizeof length);
                const auto digest = engine::Md5(engine::ByteView(bytes).subspan(at + 5, length));
                if (std::memcmp(digest.data(), &bytes[at + 5 + length], 16) != 0) std::abort();
                at += 21 + length;
            }
        });
    std::printf("100,000 records: verified and decoded in %.0f ms, digested in %.0f ms\n", verifying,
                digesting);
    good &= Print("verifying the log / digesting its bytes", verifying / digesting, 4, "x");

    good &= Print("a start with that log, longest frame", LongestFrame(manager->Initialize()), 16, "ms");
    double longest = 0;
    // 3600 frames with three kills each add 10,800 records. Update gets a fixed step, so this
    // amounts to 60 seconds however fast the loop runs.
    for (int frame = 0; frame < 60 * 60; ++frame)
        longest = std::max(longest, Milliseconds([&] {
                               Book(*manager, 3);
                               savegame::SaveGameManager::Instance().Update(1 / 60.0f);
                           }));
    good &= Print("a minute's play with automatic saves, longest frame", longest, 16, "ms");

    // Reset, or the previous measurement's longest frame would count here too.
    longest = 0;
    for (int i = 1; i <= 22; ++i)
        for (int frame = 0; frame < 60; ++frame)
            longest = std::max(longest, Milliseconds([&] {
                                   // Acknowledges once per 60 frames, in steps of 5080, while play
                                   // goes on. The last number, 22 * 5080 = 111,760, stays below
                                   // the roughly 112,060 records booked by then.
                                   if (frame == 0) manager->ApplyAckTransactions(i * 5080);
                                   Book(*manager, 1);
                                   savegame::SaveGameManager::Instance().Update(1 / 60.0f);
                               }));
    good &= Print("110,000 records acknowledged during play, longest frame", longest, 16, "ms");
    return good;
}

}  // namespace
}  // namespace velmora::transaction

int main() {
    const TestPlatform platform;
    engine::Platform::Current().headless = false;  // so that saving runs beside the frames, as in the game
    engine::SetLogLevel(engine::LogLevel::Warning);
    // The exit code is 1 if a limit was exceeded, so that a script can notice it.
    return velmora::transaction::Run(platform.folder) ? 0 : 1;
}
