#pragma once

// Pilot's passes: with a name and a password of their own choice, players show on any device who they are.
// A pass opens two doors, the community and the game service, and each sign-in gives a token for one of them
// only. Devices keep their token; here lie digests of tokens, and slow salted hashes of passwords.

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
    void Serve(Line& line) override;

    /// Whose token this is; none when it isn't for that door, or has expired.
    std::optional<int64_t> Find(const std::string& door, const std::string& token);
    /// Throws kUnknownToken instead.
    int64_t PassOf(const std::string& door, const std::string& token);

private:
    Answer Create(const Form& form);
    Answer SignIn(const Form& form);
    /// From a device that kept its token, which is then good for another while.
    Answer Resume(const Form& form);
    Answer SignOut(const Form& form);
    Answer GetProfile(const Form& form);
    Answer GetPicture(const Form& form);

    /// None when it is wrong. Throws when there were too many tries.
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
    std::map<std::string, Tries> tries;  // wrong passwords, by the name and who tried it
    /// Who tried wrong passwords, of whatever names, and when all of them will be forgotten.
    std::map<std::string, double> guessers;
};

}  // namespace velmora::backend
