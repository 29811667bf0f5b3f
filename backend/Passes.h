#pragma once

// Pilot's passes: the players' logins, with a name and a password of their own choice, for use on any device.
// A pass opens two "doors", the community and the game service, and each sign-in gives a token for one of
// them only. The device keeps the token; the backend stores only digests of tokens and slow salted hashes of
// passwords.

#include <map>
#include <optional>
#include <string>

#include "backend/Secrets.h"
#include "backend/Service.h"

namespace velmora::backend {

inline constexpr Refused kUnknownToken{"ERR_TOKEN", kUnknownCaller};

class Passes : public Service {
public:
    /// The doors.
    static constexpr const char *kCommunity = "community", *kGameService = "gameService";

    Passes(Database& database, Passwords& passwords);
    void Serve(Router& router) override;

    /// The pass that the token belongs to; none when it is unknown, expired or for the other door.
    std::optional<int64_t> Find(const std::string& door, const std::string& token);
    /// The same, but throws kUnknownToken when there is none.
    int64_t PassOf(const std::string& door, const std::string& token);

private:
    Answer Create(const Form& form);
    Answer SignIn(const Form& form);
    /// Extends the token of a device that was signed in before.
    Answer Resume(const Form& form);
    Answer SignOut(const Form& form);
    Answer GetProfile(const Form& form);
    Answer GetPicture(const Form& form);

    /// Signs in with the form's name and password; none when they are wrong. Throws after too many tries.
    std::optional<Answer> TryPassword(const Form& form);
    Answer Open(int64_t pass, const std::string& name, const std::string& door);
    void CountTry(const std::string& guesser);
    void CountTryOfAnyName(const std::string& caller);

    struct Tries {
        int count = 0;
        double nextAt = 0;
    };

    Database& database;
    Passwords& passwords;
    std::map<std::string, Tries> tries;  // wrong passwords, by pass name and client address
    /// Clients that tried wrong passwords, for any name, and when all of their tries will be forgotten.
    std::map<std::string, double> guessers;
};

}  // namespace velmora::backend
