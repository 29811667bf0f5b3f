#pragma once

// Player accounts: they decide who may read and change which game. An account has a random name and a random
// password, of which only a slow salted hash is stored; each further device of the player gets a password of
// its own. A login opens a session, which is kept in memory only and remembers its password, because a
// restored game contains it. Passwords that were right before are cached, so that they needn't be hashed
// again.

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
    /// The serialized game that this device is downloading part by part (Restores.h).
    std::weak_ptr<const engine::Bytes> restored;
};

class Accounts : public Service {
public:
    Accounts(Database& database, Passwords& passwords);
    void Serve(Router& router) override;
    /// For a backend that serves a single player on their own machine: an account that is missing here is
    /// created when its device logs in, and the device then uploads its whole game.
    void BelongToPlayer() { belongsToPlayer = true; }

    /// Finds an account by its whole user id or by the last eight letters, which the game shows as
    /// "ABCD-2345". None when there is no such account, or more than one.
    std::optional<int64_t> FindByHandle(std::string handle);
    std::optional<int64_t> FindByUserId(const std::string& userId);
    /// The account of a friend or an invited player. A backend that serves a single player creates a missing
    /// one, since it needs a sender for the message that the friendship or invitation has ended.
    std::optional<int64_t> FindOrAddFriend(const std::string& userId);
    std::string UserIdOf(int64_t account);
    /// Creates an account for a simulated pilot (Pilots.h). It has no password, so nobody can log in to it.
    int64_t AddPilot();
    /// The session in the field "sessionId". Throws when it is unknown: the device has to log in again.
    Session& SessionIn(const Form& form) { return FindSession(Field(form, "sessionId")); }
    Session& FindSession(const std::string& id);
    /// Opens a session for a device that has sent a pass's token instead of a password; the caller has
    /// checked it. The session's credentials hold a new password, since only hashes of the old ones are
    /// stored.
    Session& OpenSessionFor(const std::string& token, int64_t account);
    /// The session that OpenSessionFor has opened for this token; null without one, or if it is another
    /// account's.
    Session* FindSessionFor(const std::string& token, int64_t account);

private:
    Answer Register(const Form& form);
    Answer LogIn(const Form& form);

    struct Known {
        int64_t account;
        std::string password;
        double lastUse;
    };
    void AddPlayer(const Credentials& credentials);
    /// Creates the account whose name and password a device has sent. An existing account of that name has
    /// another password, so it is renamed and kept.
    void Adopt(const Credentials& credentials);
    int64_t Add(const std::string& userId, const PasswordDigest& password);
    /// The number of sessions of an account is limited: the oldest one is closed, and its device logs in
    /// again.
    Session& Open(const std::string& id, int64_t account, const Credentials& credentials);
    Session* Find(const std::string& id);
    void Remember(const Credentials& credentials, int64_t account);
    /// The account of these credentials; none when the name or the password is wrong.
    std::optional<int64_t> Check(const Credentials& credentials);
    std::optional<int64_t> CheckSlowly(const Credentials& credentials);

    Database& database;
    Passwords& passwords;
    std::unordered_map<std::string, Known> known;  // cached passwords, by account name
    std::unordered_map<std::string, std::unique_ptr<Session>> sessions;
    std::unordered_map<int64_t, std::deque<std::string>> sessionsOf;  // by account, oldest first
    double nextCleaning = 0;
    bool belongsToPlayer = false;
};

}  // namespace velmora::backend
