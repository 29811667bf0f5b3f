#pragma once

// A second copy of the transaction log. Whenever a database is saved, the log's records up to its version are
// appended here, so that damage in one of the two files loses nothing. Used by one thread at a time: the one
// that does the file work (DiskWork.h), which may not be the game's.

#include <cstdint>
#include <optional>
#include <string>

#include "engine/Files.h"

namespace velmora::transaction {

class LogCopy {
public:
    static std::string GetFileName() { return "transactions.copy"; }

    /// Appends the log's records below that version that are missing here. On a full disk nothing changes.
    bool Follow(engine::Files& files, uint64_t dbVersion);
    /// Drops the copy's records below that version.
    bool Prune(engine::Files& files, uint64_t dbVersion);
    /// Call this when that many bytes were removed from the log's beginning.
    void OnLogPruned(uint64_t lost);
    /// Whether the copy has records of that version or later; none when it can't be read.
    static std::optional<bool> Holds(uint64_t dbVersion);
    /// Deletes the copy, for when the log is deleted, too.
    bool Erase(engine::Files& files);
    /// The same, but keeps the file under another name.
    bool SetAside(engine::Files& files);

private:
    void CompareWithLog(engine::Files& files);
    /// Whether the copy may hold records that are newer than that database version and than all of the log.
    static bool IsAhead(uint64_t dbVersion);
    bool Rewrite(engine::Files& files, uint64_t end);
    bool Append(engine::Files& files, uint64_t end);

    /// Up to which position in the log the copy is complete; none while that is unknown, as at the start.
    std::optional<uint64_t> copied;
};

}  // namespace velmora::transaction
