#pragma once

// Gives players their games back: to a device that has lost its own, and to another device, which shows a
// pass instead of the account's password. A device asks for the game part by part. The first one, "ship",
// keeps the game as it is at that moment, and all others come from there. Where that isn't possible any more,
// since the backend was started anew, the pass belongs to another game by now or too many others came after
// it, they are refused, and the device begins again.

#include <deque>
#include <memory>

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
    void Keep(Session& session, engine::Bytes game);

    Accounts& accounts;
    Games& games;
    LinkedPasses &community, &gameService;
    std::deque<std::shared_ptr<const engine::Bytes>> kept;  // oldest first
    size_t keptBytes = 0;
};

}  // namespace velmora::backend
