#pragma once

// The game service's leaderboards and awards, which all players can see.

#include "backend/Passes.h"

namespace velmora::backend {

class Ranks : public Service {
public:
    Ranks(Database& database, Passes& passes);
    void Serve(Router& router) override;

private:
    Answer Submit(const Form& form);
    Answer Unlock(const Form& form);
    /// The best pilots. If the player who asks isn't among them, that player's own place follows.
    Answer GetBoard(const Form& form);
    Answer GetAwards(const Form& form);

    int64_t PilotIn(const Form& form) { return passes.PassOf(Passes::kGameService, Field(form, "token")); }

    Database& database;
    Passes& passes;
};

}  // namespace velmora::backend
