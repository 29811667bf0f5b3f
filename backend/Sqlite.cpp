/*
 * Wraps SQLite's C interface so that errors become exceptions and a transaction ends rolled back
 * unless it is kept. Database prepares a statement at its first use and hands out the same one
 * afterwards; With binds its values, and Next steps through the rows and resets it at the end. So
 * one statement can't serve two queries at once.
 */
#include "backend/Sqlite.h"

#include <sys/stat.h>

namespace velmora::backend {

namespace {

// Has to follow the checked call directly, since SQLite keeps only the code and message of the
// connection's latest call. Damage gets a type of its own, so that a caller can tell it from
// errors that may pass.
void Expect(bool done, sqlite3* database) {
    if (done) return;
    const int code = sqlite3_errcode(database);
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw Damaged(sqlite3_errmsg(database));
    throw std::runtime_error(sqlite3_errmsg(database));
}

}  // namespace

Statement::Statement(sqlite3* database, const char* sql) {
    Expect(sqlite3_prepare_v3(database, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) == SQLITE_OK,
           database);
}

bool Statement::Next() {
    const int result = sqlite3_step(statement);
    if (result == SQLITE_ROW) return true;
    // Needed after the last row and after an error alike: a statement that isn't reset keeps its
    // read transaction open and can't be bound again. After a failed step, the reset reports the
    // same error, so the message is still there for Expect.
    sqlite3_reset(statement);
    Expect(result == SQLITE_DONE, sqlite3_db_handle(statement));
    return false;
}

void Statement::Run() {
    while (Next()) {
    }
}

std::optional<int64_t> Statement::OnlyNumber() {
    if (!Next()) return std::nullopt;
    // Read before Run, because the next step invalidates the row's columns.
    const int64_t number = Integer(0);
    Run();
    return number;
}

std::optional<std::string> Statement::OnlyText() {
    if (!Next()) return std::nullopt;
    std::string text = Text(0);
    Run();
    return text;
}

std::vector<int64_t> Statement::Numbers() {
    std::vector<int64_t> numbers;
    while (Next()) numbers.push_back(Integer(0));
    return numbers;
}

std::string Statement::Text(int column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    // NULL becomes an empty string. The length is asked for after the text, since fetching the
    // text may convert the value, and it keeps zero bytes inside the text.
    return text ? std::string(text, sqlite3_column_bytes(statement, column)) : std::string();
}

engine::ByteView Statement::Blob(int column) const {
    const auto* bytes = static_cast<const uint8_t*>(sqlite3_column_blob(statement, column));
    return {bytes, static_cast<size_t>(sqlite3_column_bytes(statement, column))};
}

engine::Bytes Statement::CopyOfBlob(int column) const {
    const engine::ByteView bytes = Blob(column);
    return {bytes.begin(), bytes.end()};
}

void Statement::Bind(int place, std::string_view text) {
    // SQLITE_TRANSIENT makes SQLite copy the text, so the caller's string may be gone before the
    // statement runs.
    sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
}

void Statement::Bind(int place, engine::ByteView bytes) {
    // The data pointer of an empty view may be null, which would be bound as NULL.
    if (bytes.empty()) return void(sqlite3_bind_zeroblob(statement, place, 0));
    sqlite3_bind_blob64(statement, place, bytes.data(), bytes.size(), SQLITE_TRANSIENT);
}

Database::Database(const std::string& file) : log(file + "-wal") {
    sqlite3* opened = nullptr;
    // Only the user who runs the backend may read the file; its log gets the same permissions. Older versions
    // created both readable for everybody.
    const mode_t usual = umask(077);
    const int result = sqlite3_open(file.c_str(), &opened);
    umask(usual);
    for (const char* end : {"", "-wal", "-shm"}) chmod((file + end).c_str(), 0600);
    // Owned before the check: SQLite usually hands out a connection even when opening fails, and
    // that one must be closed too.
    database.reset(opened);
    Expect(result == SQLITE_OK, opened);
    sqlite3_busy_timeout(opened, 5000);  // another process may be writing, such as --message
    // With a write-ahead log, NORMAL commits without a sync, which leaves the syncing to SafeLog.
    Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
}

Statement& Database::operator()(const char* sql) {
    // If preparing throws, the entry stays null, and the next call with this text tries again.
    auto& statement = statements[sql];
    if (!statement) statement = std::make_unique<Statement>(database.get(), sql);
    return *statement;
}

void Database::Run(const char* sql) {
    Expect(sqlite3_exec(database.get(), sql, nullptr, nullptr, nullptr) == SQLITE_OK, database.get());
}

void Database::Checkpoint() {
    // The first column is 0 when the checkpoint went through, and 1 when another connection
    // blocked it for longer than the busy timeout.
    if ((*this)("PRAGMA wal_checkpoint(TRUNCATE)").With().OnlyNumber() != 0)
        throw std::runtime_error("somebody else has been at work there for too long");
}

void Database::ExpectNoOpenChange() const {
    if (!sqlite3_get_autocommit(database.get()))
        throw std::logic_error("others would write into an open change");
}

Change::~Change() {
    if (!isOpen) return;
    try {
        database.Run("ROLLBACK");
    } catch (const std::exception&) {
        // SQLite has already rolled it back by itself.
    }
}

void Change::Keep() {
    database.Run("COMMIT");
    // Reached only when COMMIT succeeded; if it throws, the destructor still rolls back.
    isOpen = false;
}

}  // namespace velmora::backend
