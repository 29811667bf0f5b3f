#pragma once

// The transaction log: every change of the player's state that the backend hasn't confirmed yet, oldest
// first. If the live database is lost, it is rebuilt from the acknowledged one and these records.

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

    /// False, and nothing written, when the file can't be written or the class isn't registered.
    bool StoreTransaction(const TransactionV1& transaction);
    /// Removes the last stored transaction from the log, since it could not be applied.
    bool TakeBack();
    /// Returns once everything stored so far is safe from a power cut.
    static bool Sync(engine::Files& files);

    TransactionReader GetTransactionReader() const { return TransactionReader(GetFileName()); }
    /// The newest record; none when the log is empty.
    std::unique_ptr<TransactionV1> LastTransaction() const;
    /// The records from that version on for the upload, at most count + 1 of them; neighbours are merged
    /// where their classes allow it.
    TransactionList GetTransactions(uint64_t minTransaction, int count) const;
    /// Drops the records below that version, which the backend has confirmed. Kept records are copied as they
    /// are. As long as less than half of a long log would be dropped, nothing is done.
    bool DeleteTransaction(uint64_t dbVersion);
    /// The same in two steps, for a game that can't wait for the disk. RunRewrite may run on another thread
    /// while new records are written; AdoptRewrite then puts the shorter log in place. AdoptRewrite returns
    /// false when the log has changed since: then call RunRewrite again with the same Rewrite.
    struct Rewrite {
        uint64_t dbVersion = 0;
        int cuts = 0;         // how often the log had been shortened when this began
        uint64_t copied = 0;  // up to here, the log's records are either dropped or copied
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

    /// Repairs the log after a crash: takes the backup if that reaches further, and cuts off what follows the
    /// last good record. The verifier must have been created for the log's file, and afterwards holds the
    /// log's records. When the disk fails, isValid becomes false and nothing is lost.
    engine::Routine EnsureValidTransactionFile(TransactionVerifier& verifier, bool& isValid);

private:
    static bool CopyRest(engine::Files& files, Rewrite& rewrite);
    static bool CutTail(const TransactionVerifier& verifier);

    std::optional<TransactionWriter> writer;
    int cuts = 0;
};

}  // namespace velmora::transaction
