#pragma once

// A transaction is one change of the player's state: an upgrade bought, an enemy killed, a chest opened. It
// is written to the log first, then applied to the database, and can be replayed from the log at any time.

#include <cstdint>
#include <string>

#include "core/DataStream.h"
#include "engine/Json.h"

namespace velmora::transaction {

class TransactionDB;

class TransactionV1 {
public:
    /// Stamps the application's version, its build and the time.
    TransactionV1();
    virtual ~TransactionV1() = default;

    /// How many database versions this transaction accounts for: 1, or the number of merged records.
    virtual int DBIncrement() const = 0;
    /// Each class writes and reads the common part first, then its own fields.
    virtual void Serialize(DataStream& stream) const;
    virtual void Deserialize(DataStream& stream);
    virtual std::string ToJson() const = 0;
    /// False when the text is no record of this class.
    virtual bool fromJson(const std::string& text) = 0;
    virtual bool CanBeMerged(const TransactionV1& other) const = 0;
    virtual void Merge(const TransactionV1& other) = 0;
    /// A player's first record. An empty database accepts no other.
    virtual bool BeginsGame() const { return false; }
    virtual bool CheckPreConditions(const TransactionDB& db) const = 0;
    /// Changes only the given database, which may not be the live one. Notifies other code of the change
    /// through TransactionDB::AfterApply.
    virtual void Apply(TransactionDB& db, bool reApply) = 0;
    /// A hook for debugging tools. The game never calls it.
    virtual void Draw() {}

    const std::string& GameVersion() const { return gameVersion; }
    const std::string& GameHash() const { return gameHash; }
    uint64_t DBVersion() const { return dbVersion; }
    int64_t Timestamp() const { return timestamp; }
    void SetDBVersion(uint64_t version) { dbVersion = version; }

    /// Sets the build hash that all later transactions are stamped with. Called at program start with the
    /// value from ClientBuildConfig.
    static void SetBuildHash(std::string hash);

protected:
    /// What every record that is sent to the backend begins with; each class appends its own keys.
    engine::Json Envelope() const;
    bool ReadEnvelope(const engine::Json& json);

    std::string gameVersion;
    std::string gameHash;
    uint64_t dbVersion = 0;
    int64_t timestamp = 0;  // UTC ticks
};

}  // namespace velmora::transaction
