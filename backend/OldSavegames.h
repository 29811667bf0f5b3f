#pragma once

// What games ask that still know savegames from before there was a database. No account of this backend is
// that old.

#include "backend/Accounts.h"
#include "backend/Games.h"
#include "backend/LinkedPasses.h"

namespace velmora::backend {

class OldSavegames : public Service {
public:
    OldSavegames(Accounts& accounts, Games& games, LinkedPasses& community);
    void Serve(Line& line) override;

private:
    Answer Sync(const Form& form);
    /// There are no such files, but the game that took their place can be described.
    Answer Describe(const Form& form);

    Accounts& accounts;
    Games& games;
    LinkedPasses& community;
};

}  // namespace velmora::backend
