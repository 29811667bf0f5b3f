#include "backend/Accounts.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <stdexcept>
#include <vector>

#include "engine/Digests.h"
#include "engine/Platform.h"

using engine::Bytes;
using engine::ByteView;

namespace velmora::backend {

namespace {

constexpr double kSecondsOfASession = 24 * 3600;
constexpr double kSecondsBetweenCleanings = 3600;

double Now() { return engine::TheClock().SinceStart(); }

Bytes RandomBytes(size_t count) {
    Bytes bytes(count);
    if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) throw std::runtime_error("no random bytes");
    return bytes;
}

/// Without letters that look like digits: players read it out to the support.
std::string NewUserId() {
    static constexpr std::string_view kSigns = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    std::string id;
    for (const uint8_t byte : RandomBytes(12)) id += kSigns[byte % kSigns.size()];
    return id;
}

Bytes SlowHash(const std::string& password, ByteView salt) {
    Bytes hash(32);
    if (EVP_PBE_scrypt(password.data(), password.size(), salt.data(), salt.size(), 1 << 14, 8, 1, 32 << 20,
                       hash.data(), hash.size()) != 1)
        throw std::runtime_error("no memory to hash a password");
    return hash;
}

}  // namespace

bool IsSameSecret(ByteView one, ByteView other) {
    return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}

Accounts::Accounts(Database& database, std::mutex& mutex) : database(database), mutex(mutex) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS accounts"
        "(number INTEGER PRIMARY KEY, userId TEXT NOT NULL UNIQUE, salt BLOB NOT NULL, hash BLOB NOT NULL)");
}

Credentials Accounts::Register() {
    const Credentials credentials{NewUserId(), engine::HexText(RandomBytes(16))};
    AddPlayer(credentials);
    return credentials;
}

void Accounts::Adopt(const Credentials& credentials) {
    {
        const std::lock_guard lock(mutex);
        database("UPDATE accounts SET userId = userId || '/' || number WHERE userId = ?1")
            .With(credentials.userId)
            .Run();
    }
    AddPlayer(credentials);
}

void Accounts::AddPlayer(const Credentials& credentials) {
    const Bytes salt = RandomBytes(16), hash = SlowHash(credentials.password, salt);
    const std::lock_guard lock(mutex);
    Remember(credentials, Add(credentials.userId, salt, hash));
}

/// No password has an empty hash.
int64_t Accounts::AddResident() { return Add(NewUserId(), {}, {}); }

int64_t Accounts::Add(const std::string& userId, ByteView salt, ByteView hash) {
    Statement& added =
        database("INSERT INTO accounts(userId, salt, hash) VALUES(?1, ?2, ?3) RETURNING number")
            .With(userId, salt, hash);
    added.Next();
    const int64_t account = added.Integer(0);
    added.Run();  // to its end, which keeps it
    return account;
}

std::optional<int64_t> Accounts::NumberOf(const std::string& userId) {
    Statement& found = database("SELECT number FROM accounts WHERE userId = ?1").With(userId);
    const std::optional<int64_t> number = found.Next() ? std::optional(found.Integer(0)) : std::nullopt;
    found.Close();
    return number;
}

std::string Accounts::NameOf(int64_t account) {
    Statement& found = database("SELECT userId FROM accounts WHERE number = ?1").With(account);
    const std::string name = found.Next() ? found.Text(0) : "";
    found.Close();
    return name;
}

std::optional<std::string> Accounts::LogIn(const Credentials& credentials) {
    const auto account = Check(credentials);
    if (!account) return std::nullopt;
    const std::string id = engine::HexText(RandomBytes(32));
    const std::lock_guard lock(mutex);
    Remember(credentials, *account);
    sessions[id] = std::make_shared<Session>(Session{*account, credentials, Now(), nullptr});
    return id;
}

std::optional<int64_t> Accounts::FindByName(std::string name) {
    std::erase(name, '-');
    Statement& found =
        database("SELECT number FROM accounts WHERE userId = ?1 OR substr(userId, -8) = ?1 LIMIT 2")
            .With(name);
    std::vector<int64_t> numbers;
    while (found.Next()) numbers.push_back(found.Integer(0));
    return numbers.size() == 1 ? std::optional(numbers.front()) : std::nullopt;
}

/// And forgets who hasn't been here for long.
void Accounts::Remember(const Credentials& credentials, int64_t account) {
    const double now = Now(), oldest = now - kSecondsOfASession;
    if (now >= nextCleaning) {
        std::erase_if(sessions, [&](const auto& entry) { return entry.second->lastUse < oldest; });
        std::erase_if(known, [&](const auto& entry) { return entry.second.lastUse < oldest; });
        nextCleaning = now + kSecondsBetweenCleanings;
    }
    known[credentials.userId] = {account, credentials.password, now};
}

std::optional<int64_t> Accounts::Check(const Credentials& credentials) {
    {
        const std::lock_guard lock(mutex);
        const auto found = known.find(credentials.userId);
        if (found != known.end() &&
            IsSameSecret(engine::BytesOf(found->second.password), engine::BytesOf(credentials.password)))
            return found->second.account;
    }
    return CheckSlowly(credentials);
}

std::optional<int64_t> Accounts::CheckSlowly(const Credentials& credentials) {
    int64_t account = 0;
    Bytes salt, hash;
    {
        const std::lock_guard lock(mutex);
        Statement& found =
            database("SELECT number, salt, hash FROM accounts WHERE userId = ?1").With(credentials.userId);
        if (found.Next()) {
            account = found.Integer(0);
            const ByteView storedSalt = found.Blob(1), storedHash = found.Blob(2);
            salt.assign(storedSalt.begin(), storedSalt.end());
            hash.assign(storedHash.begin(), storedHash.end());
        }
        found.Close();
    }
    // An unknown name takes as long as a wrong password.
    return IsSameSecret(SlowHash(credentials.password, salt), hash) ? std::optional(account) : std::nullopt;
}

std::shared_ptr<Session> Accounts::Find(const std::string& sessionId) {
    const auto found = sessions.find(sessionId);
    if (found == sessions.end()) return nullptr;
    found->second->lastUse = Now();
    return found->second;
}

}  // namespace velmora::backend
