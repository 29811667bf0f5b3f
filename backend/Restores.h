#pragma once

// Sends stored games to devices: to one that has lost its own game, or to another one, which sends a pass's
// token instead of the account's password. The game is requested part by part. The request for the first
// part, "ship", takes a snapshot of the game, from which all others are read. If the snapshot is gone,
// because the backend was restarted, the pass was linked to another game or too many snapshots were taken
// since, the request is refused and the device starts again.

#include <deque>
#include <memory>

#include "backend/Accounts.h"
#include "backend/Games.h"
#include "backend/LinkedPasses.h"

namespace velmora::backend {

class Restores : public Service {
public:
    Restores(Accounts& accounts, Games& games, LinkedPasses& community, LinkedPasses& gameService);
    void Serve(Router& router) override;

private:
    Answer GetPart(const Form& form);
    /// A summary of the game that is linked to a pass, before the player decides whether to take it.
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
