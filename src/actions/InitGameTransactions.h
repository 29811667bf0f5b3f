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

template <class Self>
class NewGameOf : public TransactionOf<Self>, protected NewGame {
public:
    bool BeginsGame() const override { return true; }
    bool CheckPreConditions(const TransactionDB& db) const override { return IsFirst(db); }
};

class InitGameTransaction_v4 : public NewGameOf<InitGameTransaction_v4> {
public:
    InitGameTransaction_v4() = default;
    InitGameTransaction_v4(int version, std::string abGroup, std::string platform,
                           std::string installReferrer, engine::DateTime utcNow);

    void Fields(auto& f) {
        f("v", version), f("ab", abGroup), f("pl", platform), f("ir", installReferrer), f("time", time);
    }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    NullableText abGroup, platform, installReferrer;
    int32_t time = 0;  // Unix seconds
};

// Only read from old records: these versions stored fewer facts about the installation.

class InitGameTransaction : public NewGameOf<InitGameTransaction> {
public:
    void Fields(auto& f) { f("v", version); }
    void Apply(TransactionDB& db, bool reApply) override;
};

class InitGameTransaction_v2 : public NewGameOf<InitGameTransaction_v2> {
public:
    void Fields(auto& f) { f("v", version), f("ab", abGroup); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    NullableText abGroup;
};

class InitGameTransaction_v3 : public NewGameOf<InitGameTransaction_v3> {
public:
    void Fields(auto& f) { f("v", version), f("ab", abGroup), f("pl", platform), f("ir", installReferrer); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    NullableText abGroup, platform, installReferrer;
};

}  // namespace velmora::transaction
