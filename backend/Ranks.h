#pragma once

// What the game service shows to all players: who has come how far, and who has earned which awards.

#include <mutex>
#include <string>

#include "backend/Passes.h"

namespace velmora::backend {

class Ranks {
public:
    Ranks(Database& database, std::mutex& mutex, Passes& passes);
    void Serve(Line& line);

private:
    Answer Submit(const Form& form);
    Answer Unlock(const Form& form);
    /// The best, and the asking pilot wherever he stands.
    Answer GetBoard(const Form& form);
    Answer GetAwards(const Form& form);

    /// Runs with the lock held, for a pilot whose token is right.
    template <class Work>
    Answer ForPilot(const Form& form, Work work) {
        const std::lock_guard lock(mutex);
        const auto pass = passes.Find(Passes::kGameService, Field(form, "token"));
        return pass ? work(*pass) : Answer{401, "ERR_TOKEN"};
    }

    Database& database;
    std::mutex& mutex;
    Passes& passes;
};

}  // namespace velmora::backend
