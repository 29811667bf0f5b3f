#pragma once

// The transaction log: every change of the player's state that the backend hasn't confirmed yet, oldest
// first. What is in here counts, whatever happens to the databases.

#include <cstdint>
#include <optional>
#include <string>

#include "engine/Files.h"
#include "engine/Routine.h"
#include "gamedb/TransactionVerifier.h"
#include "gamedb/TransactionWriter.h"

namespace velmora::transaction {

class TransactionManager {
public:
    /// The log of the database manager.
    static TransactionManager& Instance();

    static std::string GetFileName() { return "transactions.dat"; }
    static std::string GetBackupFileName() { return "transactions.bak"; }

    /// False, and nothing written, when the disk or the registry refuses.
    bool StoreTransaction(const TransactionV1& transaction);
    /// Takes the last stored transaction off the log: it could not be applied.
    bool TakeBack();
    /// Returns once everything stored so far is safe from a power cut.
    bool Sync() const;
    static bool Sync(engine::Files& files);

    /// Reads the log from its start.
    TransactionReader GetTransactionReader() const { return TransactionReader(GetFileName()); }
    /// The records from that version on for the upload, at most count + 1 of them; neighbours are merged
    /// where their classes allow it.
    TransactionList GetTransactions(uint64_t minTransaction, int count) const;
    /// Drops the records below that version, which the backend has confirmed. Kept records are copied as they
    /// are. When the log is long and little of it would go, it waits for a later call.
    bool DeleteTransaction(uint64_t dbVersion);
    /// The same in two steps, for a game that can't wait for the disk. Rewrite may run on another thread
    /// while new records are written; AdoptRewrite then puts the shorter log in place. False when there are
    /// records that the rewrite hasn't seen: then run it again.
    struct Rewrite {
        uint64_t dbVersion = 0;
        int cuts = 0;  // how often the log had been shortened when this began
        uint64_t copied = 0;
        bool hasBegun = false, isNeeded = false;
    };
    Rewrite BeginRewrite(uint64_t dbVersion) const { return {dbVersion, cuts}; }
    static bool RunRewrite(engine::Files& files, Rewrite& rewrite);
    bool AdoptRewrite(Rewrite& rewrite);

    /// A rewrite is under way, or was cut short.
    bool HasTransactionBackup() const;

    /// Starts an empty log.
    bool DeleteTransactions();
    /// Starts an empty log, too, but keeps the old file under another name.
    bool SetTransactionsAside();

    /// Makes the log end behind its last good record, after a hard end of the program. The verifier, made on
    /// the log's file, then holds what the log holds. False in "repaired" when the disk refuses.
    engine::Routine EnsureValidTransactionFile(TransactionVerifier& verifier, bool& repaired);

    /// A kind of transaction in the log that this program hasn't learned, though the kind is known.
    std::optional<TransactionV1Type> FindUnbuiltType() const;

private:
    static bool CopyRest(engine::Files& files, Rewrite& rewrite);

    std::optional<TransactionWriter> writer;
    int cuts = 0;
};

}  // namespace velmora::transaction
