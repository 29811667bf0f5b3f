#pragma once

// What the game service shows to all players: who has come how far, and who has earned which awards.

#include "backend/Passes.h"

namespace velmora::backend {

class Ranks : public Service {
public:
    Ranks(Database& database, Passes& passes);
    void Serve(Line& line) override;

private:
    Answer Submit(const Form& form);
    Answer Unlock(const Form& form);
    /// The best, and the asking pilot wherever he stands.
    Answer GetBoard(const Form& form);
    Answer GetAwards(const Form& form);

    int64_t PilotIn(const Form& form) { return passes.PassOf(Passes::kGameService, Field(form, "token")); }

    Database& database;
    Passes& passes;
};

}  // namespace velmora::backend
