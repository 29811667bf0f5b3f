#pragma once

// Which game account belongs to whose pass, so that players find their game again on another device. Each
// door of the passes has a list of its own.

#include <optional>
#include <string>

#include "backend/Accounts.h"
#include "backend/Passes.h"

namespace velmora::backend {

class LinkedPasses : public Service {
public:
    /// How the game speaks about one of the doors.
    struct Words {
        const char *door, *path, *tokenField, *linkAction, *wrongToken, *notLinked;
    };

    LinkedPasses(Words words, Database& database, Passes& passes, Accounts& accounts);
    void Serve(Line& line) override;

    /// Throws kUnknownToken when the token is wrong, and without a link.
    int64_t AccountOf(const std::string& token);
    /// What the account's pictures are found by; empty without a link.
    std::string PassOf(int64_t account);

private:
    Answer GetInfo(const Form& form);
    Answer Link(const Form& form);
    /// Savegames from before there was a database. No account of this backend is that old.
    Answer SyncSavegames(const Form& form);
    /// Throws when the token is wrong.
    int64_t PassIn(const Form& form);
    std::optional<int64_t> FindAccount(int64_t pass);

    const Words words;
    Database& database;
    Passes& passes;
    Accounts& accounts;
};

}  // namespace velmora::backend
