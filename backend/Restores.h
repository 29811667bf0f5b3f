#pragma once

// Gives players their games back: to a device that has lost its own, and to another device, which shows a
// pass instead of the account's password.

#include "backend/Accounts.h"
#include "backend/Games.h"
#include "backend/LinkedPasses.h"

namespace velmora::backend {

class Restores : public Service {
public:
    Restores(Accounts& accounts, Games& games, LinkedPasses& community, LinkedPasses& gameService);
    void Serve(Line& line) override;

private:
    Answer GetPart(const Form& form);
    /// A short look at a pass's game, before the player decides whether to take it.
    Answer Describe(const Form& form);

    Session& SessionFor(const Form& form);

    Accounts& accounts;
    Games& games;
    LinkedPasses &community, &gameService;
};

}  // namespace velmora::backend
