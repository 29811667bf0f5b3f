#pragma once

// The backend's own database file. Statements are prepared once and kept; values never become part of their
// text. What fails throws, and an open change is then taken back.
//
//     Change change(database);
//     database("UPDATE games SET state = ?2 WHERE account = ?1").With(account, state).Run();
//     change.Keep();
//
// All who work with it do so in turn (TakeTurn). The line has taken one for each answer that a service gives.

#include <sqlite3.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

#include "backend/SafeLog.h"
#include "backend/Turns.h"
#include "engine/Files.h"

namespace velmora::backend {

/// The file was read, and what it holds is no good: unlike a lock or a full disk, this doesn't pass.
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
    // The value of a statement that gives one at most. What it changes is kept.
    std::optional<int64_t> OnlyNumber();
    std::optional<std::string> OnlyText();
    /// For a reader who stops before the last row.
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

    Statement& operator()(const char* sql);
    void Run(const char* sql);
    /// For a start: what an earlier process has changed may be in the system's memory only, and its log in
    /// pieces on the disk. Afterwards all is in the file itself.
    void WriteAnew();

    /// For the data, and for whatever the services remember, one at a time. Returns what the work does, once
    /// all that it can have seen is safe from a power cut: nobody is told what may be lost again.
    template <class Work>
    auto TakeTurn(const Work& work, const std::string& caller = {}) {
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
    /// See Turns.h.
    bool IsTooMuchFor(const std::string& caller) { return turns.IsTooMuch(caller); }
    /// In the middle of a turn, for what takes long and needs no data: others have theirs meanwhile, and may
    /// read and change anything. Throws within an open change.
    template <class Work>
    auto LetOthersIn(const Work& work) {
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
    /// Since the file was opened. That counts as the first, so that nobody hears of what lay there before it
    /// is safe.
    uint64_t Changes() const { return 1 + static_cast<uint64_t>(sqlite3_total_changes64(database.get())); }
    void ExpectNoOpenChange() const;

    Turns turns;
    SafeLog log;
    std::unique_ptr<sqlite3, decltype(&sqlite3_close)> database{nullptr, sqlite3_close};
    std::unordered_map<std::string_view, std::unique_ptr<Statement>> statements;
};

/// Everything until Keep happens as a whole, or not at all.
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
