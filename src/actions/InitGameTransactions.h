#pragma once

// The first record of every player: where the game was installed, and what a new player starts with.

#include <string>

#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// What the records of all versions share. Refused by a database that has seen any transaction.
class NewGame {
protected:
    static bool IsFirst(const TransactionDB& db);
    void StartGame(TransactionDB& db, const std::string& installVersion) const;

    int32_t version = 0;  // 1 for a new game
};

class InitGameTransaction_v4 : public TransactionOf<InitGameTransaction_v4>, NewGame {
public:
    InitGameTransaction_v4() = default;
    InitGameTransaction_v4(int version, std::string abGroup, std::string platform,
                           std::string installReferrer, engine::DateTime utcNow);

    void Fields(auto& f) {
        f("v", version), f("ab", abGroup), f("pl", platform), f("ir", installReferrer), f("time", time);
    }
    bool BeginsGame() const override { return true; }
    bool CheckPreConditions(const TransactionDB& db) const override { return IsFirst(db); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    NullableText abGroup, platform, installReferrer;
    int32_t time = 0;  // Unix seconds
};

// Only in stored records, from the times when less was known of an installation.

class InitGameTransaction : public TransactionOf<InitGameTransaction>, NewGame {
public:
    void Fields(auto& f) { f("v", version); }
    bool BeginsGame() const override { return true; }
    bool CheckPreConditions(const TransactionDB& db) const override { return IsFirst(db); }
    void Apply(TransactionDB& db, bool reApply) override;
};

class InitGameTransaction_v2 : public TransactionOf<InitGameTransaction_v2>, NewGame {
public:
    void Fields(auto& f) { f("v", version), f("ab", abGroup); }
    bool BeginsGame() const override { return true; }
    bool CheckPreConditions(const TransactionDB& db) const override { return IsFirst(db); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    NullableText abGroup;
};

class InitGameTransaction_v3 : public TransactionOf<InitGameTransaction_v3>, NewGame {
public:
    void Fields(auto& f) { f("v", version), f("ab", abGroup), f("pl", platform), f("ir", installReferrer); }
    bool BeginsGame() const override { return true; }
    bool CheckPreConditions(const TransactionDB& db) const override { return IsFirst(db); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    NullableText abGroup, platform, installReferrer;
};

}  // namespace velmora::transaction
