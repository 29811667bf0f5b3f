#pragma once

// The backend's own database file. Statements are prepared once and cached; values are bound, and never
// become part of the SQL text. Errors throw, and an open change is then rolled back.
//
//     Change change(database);
//     database("UPDATE games SET state = ?2 WHERE account = ?1").With(account, state).Run();
//     change.Keep();
//
// Threads use the database in turn (RunLocked). Router takes a turn for each request before it calls the
// service.

#include <sqlite3.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "backend/SafeLog.h"
#include "backend/Turns.h"
#include "engine/Files.h"

namespace velmora::backend {

/// The database file is corrupt: unlike a lock or a full disk, this doesn't pass.
struct Damaged : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Statement {
public:
    Statement(sqlite3* database, const char* sql);
    ~Statement() { sqlite3_finalize(statement); }
    Statement(const Statement&) = delete;
    Statement& operator=(const Statement&) = delete;

    template <class... Values>
    Statement& With(const Values&... values) {
        sqlite3_reset(statement);
        [[maybe_unused]] int place = 0;
        (Bind(++place, values), ...);
        return *this;
    }
    /// Goes to the next row; false behind the last one.
    bool Next();
    void Run();
    // The value of a statement that returns at most one row. It runs to its end, so its changes take effect.
    std::optional<int64_t> OnlyNumber();
    std::optional<std::string> OnlyText();
    /// The first column of all rows.
    std::vector<int64_t> Numbers();
    /// Ends a query of which not all rows were read.
    void Close() { sqlite3_reset(statement); }

    int64_t Integer(int column) const { return sqlite3_column_int64(statement, column); }
    std::string Text(int column) const;
    /// Valid until the statement is used again.
    engine::ByteView Blob(int column) const;
    engine::Bytes CopyOfBlob(int column) const;

private:
    void Bind(int place, int64_t value) { sqlite3_bind_int64(statement, place, value); }
    void Bind(int place, std::string_view text);
    void Bind(int place, engine::ByteView bytes);

    sqlite3_stmt* statement = nullptr;
};

class Database {
public:
    explicit Database(const std::string& file);
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    /// The statement is cached under this text, which must be a literal: the cache doesn't copy it.
    Statement& operator()(const char* sql);
    void Run(const char* sql);
    /// For the start: the changes of an earlier process may be only in the system's memory, and its log
    /// incomplete on the disk. Writes all of them into the database file itself.
    void Checkpoint();

    /// Runs the work while no other thread uses the database or the services' members. Returns its result
    /// once everything that it can have read is safe from a power cut: no client may be told what could be
    /// lost again.
    template <class Work>
    auto RunLocked(const Work& work, const std::string& caller = {}) {
        uint64_t seen = 0;
        auto result = [&] {
            const Turn turn(turns, caller);
            auto done = work();
            seen = Changes();
            return done;
        }();
        log.WaitFor(seen);
        return result;
    }
    /// Whether the caller sends too many requests (Turns.h).
    bool IsRateLimited(const std::string& caller) { return turns.IsRateLimited(caller); }
    /// Runs slow work that needs no data, in the middle of a turn: other threads have theirs meanwhile, and
    /// may read and change anything. Throws within an open change.
    template <class Work>
    auto RunUnlocked(const Work& work) {
        ExpectNoOpenChange();
        const Turns::Pause pause(turns);
        return work();
    }

private:
    struct Turn {
        Turn(Turns& turns, const std::string& caller) : turns(turns) { turns.Take(caller); }
        ~Turn() { turns.End(); }
        Turns& turns;
    };
    /// The number of changes since the file was opened. Opening counts as one, so that older data, too, is
    /// safe on the disk before a client is told about it.
    uint64_t Changes() const { return 1 + static_cast<uint64_t>(sqlite3_total_changes64(database.get())); }
    void ExpectNoOpenChange() const;

    Turns turns;
    SafeLog log;
    std::unique_ptr<sqlite3, decltype(&sqlite3_close)> database{nullptr, sqlite3_close};
    std::unordered_map<std::string_view, std::unique_ptr<Statement>> statements;
};

/// A transaction: Keep commits it, and without Keep it is rolled back.
class Change {
public:
    explicit Change(Database& database) : database(database) { database.Run("BEGIN IMMEDIATE"); }
    ~Change();
    void Keep();

private:
    Database& database;
    bool isOpen = true;
};

}  // namespace velmora::backend
