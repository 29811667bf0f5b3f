#pragma once

// Gives players their games back: to a device that has lost its own, and to another device, which shows a
// pass instead of the account's password. A device asks for the game part by part. The first one, "ship",
// keeps the game as it is at that moment, and all others come from there. Where that isn't possible any more,
// since the backend was started anew or the pass belongs to another game by now, they are refused, and the
// device begins again.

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
