#pragma once

// Who may see and change which game. An account has a random name and a random password, of which only a slow
// salted hash is stored; each further device of the player gets a password of its own. A login gives a
// session, known to this process alone; it remembers the password that opened it, because a restored game
// needs it. A password that was right before needn't be hashed again.

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "backend/Secrets.h"
#include "backend/Service.h"

namespace velmora::backend {

struct Credentials {
    std::string userId, password;
};

struct Session {
    int64_t account = 0;
    Credentials credentials;
    double lastUse = 0;
    /// The game that is on its way to this device (Restores.h).
    std::weak_ptr<const engine::Bytes> restored;
};

class Accounts : public Service {
public:
    Accounts(Database& database, Passwords& passwords);
    void Serve(Line& line) override;
    /// Serves one player, on their own machine: an account that isn't here any more is made anew, and its
    /// device then sends the whole game.
    void BelongToPlayer() { belongsToPlayer = true; }

    /// By its name, or by the last eight letters of it, which the game shows as "ABCD-2345". None when nobody
    /// has it, or two have.
    std::optional<int64_t> FindByName(std::string name);
    std::optional<int64_t> NumberOf(const std::string& userId);
    /// Of somebody whom a device has befriended or invited. For the player's own device, an account that
    /// isn't here any more is made anew, so that the device can hear that nobody is there.
    std::optional<int64_t> NumberOfFriend(const std::string& userId);
    std::string NameOf(int64_t account);
    /// An account for somebody who plays here, without a device. Nobody can log in to it.
    int64_t AddResident();
    /// That of the field "sessionId". Throws when it isn't known: the device has to log in again.
    Session& SessionIn(const Form& form) { return FindSession(Field(form, "sessionId")); }
    Session& FindSession(const std::string& id);
    /// The session of a device that shows a token instead, which the caller has checked. Its credentials hold
    /// a new password, since nobody knows the old ones.
    Session& OpenFor(const std::string& token, int64_t account);
    /// The one that is open; none when there is no such, or it is another account's.
    Session* FindFor(const std::string& token, int64_t account);

private:
    Answer Register(const Form& form);
    Answer LogIn(const Form& form);

    struct Known {
        int64_t account;
        std::string password;
        double lastUse;
    };
    void AddPlayer(const Credentials& credentials);
    /// Makes the account that a device says it has. One of that name with another password is kept under
    /// another name.
    void Adopt(const Credentials& credentials);
    int64_t Add(const std::string& userId, const PasswordDigest& password);
    /// An account has only some at the same time; the oldest one ends, and its device logs in again.
    Session& Open(const std::string& id, int64_t account, const Credentials& credentials);
    Session* Find(const std::string& id);
    void Remember(const Credentials& credentials, int64_t account);
    /// The account; none when the backend doesn't know the two.
    std::optional<int64_t> Check(const Credentials& credentials);
    std::optional<int64_t> CheckSlowly(const Credentials& credentials);

    Database& database;
    Passwords& passwords;
    std::unordered_map<std::string, Known> known;  // by name
    std::unordered_map<std::string, std::unique_ptr<Session>> sessions;
    std::unordered_map<int64_t, std::deque<std::string>> sessionsOf;  // by account, oldest first
    double nextCleaning = 0;
    bool belongsToPlayer = false;
};

}  // namespace velmora::backend
