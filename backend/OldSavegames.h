#pragma once

// Answers requests for savegame files, which the game used before it had a database. No account of this
// backend is old enough to have any.

#include "backend/Accounts.h"
#include "backend/Games.h"
#include "backend/LinkedPasses.h"

namespace velmora::backend {

class OldSavegames : public Service {
public:
    OldSavegames(Accounts& accounts, Games& games, LinkedPasses& community);
    void Serve(Router& router) override;

private:
    Answer Sync(const Form& form);
    /// Returns no files, but the progress of the game in the database.
    Answer Describe(const Form& form);

    Accounts& accounts;
    Games& games;
    LinkedPasses& community;
};

}  // namespace velmora::backend
