#pragma once

// Everything the game knows about the player: seven parts and the number of the transaction that comes next.
// There are two databases: "LIVE" with all that happened on this device, and "ACK" with what the backend has
// confirmed. A database lies on disk as two copies with the same bytes, so that one is always whole.

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/Files.h"
#include "engine/Routine.h"
#include "gamedb/TransactionVerifier.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/MQMessages.h"
#include "gamedb/model/Messages.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "gamedb/model/TutorialData.h"
#include "gamedb/model/UserData.h"

namespace velmora::transaction {

/// The player's state. Loading a file or a restore replaces all of it at once.
struct PlayerState {
    db::UserData User;
    db::Inventory Inventory;
    db::ShipData ShipData;
    db::TutorialData TutorialData;
    db::Statistics Statistics;
    db::Messages Messages;
    db::MQMessages MQMessages;
};

class TransactionDB : public PlayerState {
public:
    explicit TransactionDB(std::string name) : name(std::move(name)) {}

    uint64_t LatestTransaction() const { return latestTransaction; }
    uint64_t LastSavedTransaction() const { return lastSavedTransaction; }
    const std::string& Name() const { return name; }
    void SetLatestTransaction(uint64_t id) { latestTransaction = id; }

    /// Changes the player's state. False, and nothing changed, when the transaction isn't the next one, or
    /// when this is called from another transaction's Apply.
    bool applyTransaction(TransactionV1& transaction, bool isReapply);
    bool ApplyTransaction(TransactionV1& transaction) { return applyTransaction(transaction, false); }
    bool ReapplyTransaction(TransactionV1& transaction) { return applyTransaction(transaction, true); }
    bool CanApply(const TransactionV1& transaction) const { return transaction.CheckPreConditions(*this); }
    bool IsInTransaction() const { return inTransaction; }
    /// For use in a transaction's Apply: the callback runs once the change is complete and the database can
    /// take the next transaction. Callbacks run in the order in which they were added, before
    /// applyTransaction returns. When a transaction is replayed, none is called.
    void AfterApply(std::function<void()> notification) {
        if (!inReplay) AfterEveryApply(std::move(notification));
    }
    /// The same, but also called after a replay: for values that are cached elsewhere and must be read again.
    void AfterEveryApply(std::function<void()> notification) {
        notifications.push_back(std::move(notification));
    }
    /// Replays those of the log's transactions that continue this database, some milliseconds in each frame.
    engine::Routine ReapplyTransactionsCo(const TransactionList& list);
    void ReapplyTransactions(const TransactionList& list) { engine::RunToEnd(ReapplyTransactionsCo(list)); }

    /// Reads the newer of the two copies of that database into this one, or the other if that one is damaged.
    /// Damaged ones are set aside. False, and nothing changed, when no copy is any good.
    bool TryLoad(const std::string& from);
    /// TryLoad failed, but one of the copies couldn't be read from the disk and may be intact.
    bool CouldNotRead() const { return couldNotRead; }
    /// False when a file can't be written; each copy then holds either the old state or the new one.
    bool Save();
    /// Resets the player's state, except for the list of handled messages (MQMessages). Doesn't save.
    void ResetDB();

    /// The database in its binary form. Empty when the password can't be encrypted.
    engine::Bytes Payload() const;
    /// What a copy's file holds: length, payload and digest.
    engine::Bytes FileBytes() const;
    /// Writes both copies. Uses nothing but files, so it can run on another thread.
    static bool SaveCopies(engine::Files& files, const std::string& name, engine::ByteView fileBytes);
    void MarkSaved(uint64_t version) { lastSavedTransaction = version; }

    static std::string GetDBFilePath(const std::string& name, int backupIdx);
    static bool ExistsDBFiles(const std::string& name);

    /// Copies the other database's player state and version, but not its name.
    void TakeOver(const TransactionDB& other);

    /// False, and nothing changed, when the payload can't be read completely.
    bool deserialize(engine::ByteView payload);

private:
    uint64_t latestTransaction = 0;
    uint64_t lastSavedTransaction = 0;
    std::string name;
    bool inTransaction = false;
    bool inReplay = false;
    bool couldNotRead = false;
    std::vector<std::function<void()>> notifications;
};

}  // namespace velmora::transaction
