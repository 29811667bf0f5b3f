#pragma once

// Who may see and change which game. An account has a random name and a random password, of which only a slow
// salted hash is stored; each further device of the player gets a password of its own. A login gives a
// session, known to this process alone; it remembers the password that opened it, because a restored game
// needs it. A password that was right before needn't be hashed again.

#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <unordered_map>

#include "backend/Line.h"
#include "backend/Sqlite.h"
#include "gamedb/TransactionDB.h"

namespace velmora::backend {

struct Credentials {
    std::string userId, password;
};

struct Session {
    int64_t account = 0;
    Credentials credentials;
    double lastUse = 0;
    /// A restore asks for the game part by part, and must get all of them from one moment.
    std::shared_ptr<const transaction::TransactionDB> restored;
};

class Accounts {
public:
    /// One mutex guards the database and the sessions. Hashing a password takes long and holds no lock.
    Accounts(Database& database, std::mutex& mutex);

    Credentials Register();
    /// By its name, or by the last eight letters of it, which the game shows as "ABCD-2345". None when nobody
    /// has it, or two have.
    std::optional<int64_t> FindByName(std::string name);
    /// With the lock held, as the next two.
    std::optional<int64_t> NumberOf(const std::string& userId);
    std::string NameOf(int64_t account);
    /// An account for somebody who plays here, without a device. Nobody can log in to it.
    int64_t AddResident();
    /// The new session's id; none when the backend doesn't know the two.
    std::optional<std::string> LogIn(const Credentials& credentials);
    /// Makes the account that a device says it has. One of that name with another password is kept under
    /// another name.
    void Adopt(const Credentials& credentials);
    /// The session of a device that shows a token instead, which the caller has checked. Its credentials hold
    /// a new password, since nobody knows the old ones.
    std::string OpenFor(const std::string& token, int64_t account);
    /// Runs with the lock held, for a session that is known; others are told to log in again.
    template <class Work>
    Answer InSession(const std::string& sessionId, Work work) {
        const std::lock_guard lock(mutex);
        const auto session = Find(sessionId);
        return session ? work(*session) : Answer{401, "ERR_SESSION"};
    }

private:
    int64_t Add(const std::string& userId, engine::ByteView salt, engine::ByteView hash);
    std::shared_ptr<Session> Find(const std::string& sessionId);
    struct Known {
        int64_t account;
        std::string password;
        double lastUse;
    };
    void AddPlayer(const Credentials& credentials);
    void Remember(const Credentials& credentials, int64_t account);
    /// The account; none when the backend doesn't know the two.
    std::optional<int64_t> Check(const Credentials& credentials);
    std::optional<int64_t> CheckSlowly(const Credentials& credentials);

    Database& database;
    std::mutex& mutex;
    std::unordered_map<std::string, Known> known;  // by name
    std::unordered_map<std::string, std::shared_ptr<Session>> sessions;
    double nextCleaning = 0;
};

}  // namespace velmora::backend
