#pragma once

// The first record of every player: where the game was installed, and what a new player starts with. Each
// version added some facts about the installation.

#include <string>

#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// The fields of all versions of the record.
class NewGame {
public:
    NewGame() = default;
    NewGame(int version, std::string abGroup, std::string platform, std::string installReferrer,
            engine::DateTime utcNow);

protected:
    static bool IsFirst(const TransactionDB& db);
    void Start(TransactionDB& db, const std::string& installVersion, int recordVersion) const;

    int32_t version = 0;  // 1 for a new game
    NullableText abGroup, platform, installReferrer;
    int32_t time = 0;  // Unix seconds
};

/// Refused by a database that has seen any transaction.
template <class Self, int kVersion>
class InitGameOf : public TransactionOf<Self>, public NewGame {
public:
    using NewGame::NewGame;

    void Fields(auto& f) {
        f("v", version);
        if (kVersion >= 2) f("ab", abGroup);
        if (kVersion >= 3) f("pl", platform), f("ir", installReferrer);
        if (kVersion >= 4) f("time", time);
    }
    bool BeginsGame() const override { return true; }
    bool CheckPreConditions(const TransactionDB& db) const override { return IsFirst(db); }
    void Apply(TransactionDB& db, bool) override { Start(db, this->gameVersion, kVersion); }
};

class InitGameTransaction_v4 : public InitGameOf<InitGameTransaction_v4, 4> {
public:
    using InitGameOf::InitGameOf;
};

// Only read from old records.
class InitGameTransaction : public InitGameOf<InitGameTransaction, 1> {};
class InitGameTransaction_v2 : public InitGameOf<InitGameTransaction_v2, 2> {};
class InitGameTransaction_v3 : public InitGameOf<InitGameTransaction_v3, 3> {};

}  // namespace velmora::transaction
