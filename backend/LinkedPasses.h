#pragma once

// Which game account belongs to whose pass, so that players find their game again on another device. Each
// door of the passes has a list of its own.

#include <mutex>
#include <optional>
#include <string>

#include "backend/Accounts.h"
#include "backend/Passes.h"

namespace velmora::backend {

class LinkedPasses {
public:
    /// How the game speaks about one of the doors.
    struct Words {
        const char *door, *path, *tokenField, *linkAction, *wrongToken, *notLinked;
    };

    LinkedPasses(Words words, Database& database, std::mutex& mutex, Passes& passes, Accounts& accounts,
                 SafeLog& log);
    void Serve(Line& line);

    /// None without a link, or when the token is wrong. With the lock held.
    std::optional<int64_t> AccountOf(const std::string& token);
    /// What the account's pictures are found by; empty without a link. With the lock held.
    std::string PassOf(int64_t account);

private:
    Answer GetInfo(const Form& form);
    Answer Link(const Form& form);
    /// Savegames from before there was a database. No account of this backend is that old.
    Answer SyncSavegames(const Form& form);
    /// Throws when the token is wrong.
    int64_t PassIn(const Form& form);

    const Words words;
    Database& database;
    std::mutex& mutex;
    Passes& passes;
    Accounts& accounts;
    SafeLog& log;
};

}  // namespace velmora::backend
