#pragma once

// Links pilot's passes to game accounts, so that players find their game again on another device, whether
// they sign in to the community or to the game service.

#include <optional>
#include <string>

#include "backend/Accounts.h"
#include "backend/Passes.h"

namespace velmora::backend {

class LinkedPasses : public Service {
public:
    /// The names that the game's requests use for one of the doors (Passes.h).
    struct Words {
        const char *door, *path, *tokenField, *linkAction, *wrongToken, *notLinked;
    };

    LinkedPasses(Words words, Database& database, Passes& passes, Accounts& accounts);
    void Serve(Router& router) override;

    /// The account that is linked to the token's pass. Throws kUnknownToken when the token is wrong or there
    /// is no link.
    int64_t AccountOf(const std::string& token);

private:
    Answer GetInfo(const Form& form);
    Answer Link(const Form& form);
    /// The pass whose token is in the form. Throws when the token is wrong.
    int64_t PassIn(const Form& form);
    std::optional<int64_t> FindAccount(int64_t pass);

    const Words words;
    Database& database;
    Passes& passes;
    Accounts& accounts;
};

}  // namespace velmora::backend
