#pragma once

// The log's second copy. Whenever a database is saved, the records that it covers are appended here in one
// write, so that damage in one of the two files costs nothing. Belongs to whoever works with the disk at the
// time, which may be another thread than the game's.

#include <cstdint>
#include <optional>
#include <string>

#include "engine/Files.h"

namespace velmora::transaction {

class LogCopy {
public:
    static std::string GetFileName() { return "transactions.copy"; }

    /// Takes over the log's records below that version. On a full disk it stays as it is.
    bool Follow(engine::Files& files, uint64_t dbVersion);
    /// Drops its records below that version.
    bool Prune(engine::Files& files, uint64_t dbVersion);
    /// The log has lost that many bytes at its beginning.
    void LogBeginsLater(uint64_t lost);
    /// Whether it has records of that version or later ones; none when the disk refuses to tell.
    static std::optional<bool> Holds(uint64_t dbVersion);
    /// Starts without records, like the log.
    bool Erase(engine::Files& files);
    /// The same, but keeps the file under another name.
    bool SetAside(engine::Files& files);

private:
    void CompareWithLog(engine::Files& files);
    /// May hold records that are newer than that database and all of the log.
    static bool IsAhead(uint64_t dbVersion);
    bool WriteAnew(engine::Files& files, uint64_t end);
    bool Append(engine::Files& files, uint64_t end);

    /// Up to where in the log it holds everything; unknown at the start, and after a fault.
    std::optional<uint64_t> copied;
};

}  // namespace velmora::transaction
