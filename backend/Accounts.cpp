#include "backend/Accounts.h"

#include <charconv>

#include "engine/Digests.h"
#include "engine/Platform.h"

using engine::Json;

namespace velmora::backend {

namespace {

constexpr double kSecondsOfASession = 24 * 3600;
constexpr double kSecondsBetweenCleanings = 3600;
/// In bytes. The backend's own passwords are shorter. Each session keeps its password in memory, so longer
/// ones are refused.
constexpr size_t kLongestSecret = 100;

double Now() { return engine::TheClock().SinceStart(); }

/// Without letters that look like digits: players read it out to the support.
std::string NewUserId() {
    static constexpr std::string_view kSigns = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    std::string id;
    for (const uint8_t byte : RandomBytes(12)) id += kSigns[byte % kSigns.size()];
    return id;
}

/// The id of the session for a token. Nobody can find it out from the database, which has another digest of
/// the token.
std::string SessionOf(const std::string& token) {
    return engine::HexText(engine::Sha256(engine::BytesOf("session of " + token)));
}

}  // namespace

Accounts::Accounts(Database& database, Passwords& passwords) : database(database), passwords(passwords) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS accounts"
        "(number INTEGER PRIMARY KEY, userId TEXT NOT NULL UNIQUE, salt BLOB NOT NULL, hash BLOB NOT NULL);"
        "CREATE INDEX IF NOT EXISTS handles ON accounts(substr(userId, -8));"
        // Of an account's further devices.
        "CREATE TABLE IF NOT EXISTS devicePasswords"
        "(number INTEGER PRIMARY KEY, account INTEGER NOT NULL, salt BLOB NOT NULL, hash BLOB NOT NULL)");
}

void Accounts::Serve(Router& router) {
    router.Post("/v2/auth", this, {{"register", &Accounts::Register}, {"login_password", &Accounts::LogIn}});
}

// ---- registering and logging in ----

Answer Accounts::Register(const Form&) {
    const Credentials made{NewUserId(), engine::HexText(RandomBytes(16))};
    AddPlayer(made);
    return Json::Object({{"userId", made.userId}, {"password", made.password}});
}

Answer Accounts::LogIn(const Form& form) {
    const Credentials given{Field(form, "userId"), Field(form, "password")};
    if (given.password.size() > kLongestSecret) throw kInvalid;
    auto account = Check(given);
    if (!account && belongsToPlayer && Field(form, "isOwnAccount") == "1" && !given.userId.empty()) {
        Adopt(given);
        account = Check(given);
    }
    if (!account) throw Refused{"ERR_CREDENTIALS", kUnknownCaller};
    Remember(given, *account);
    const std::string id = engine::HexText(RandomBytes(32));
    Open(id, *account, given);
    return Json::Object({{"userId", given.userId}, {"sessionId", id}});
}

void Accounts::Adopt(const Credentials& credentials) {
    database("UPDATE accounts SET userId = userId || '/' || number WHERE userId = ?1")
        .With(credentials.userId)
        .Run();
    AddPlayer(credentials);
}

void Accounts::AddPlayer(const Credentials& credentials) {
    const PasswordDigest password = passwords.DigestOf(credentials.password);
    Remember(credentials, Add(credentials.userId, password));
}

int64_t Accounts::AddPilot() { return Add(NewUserId(), {}); }

int64_t Accounts::Add(const std::string& userId, const PasswordDigest& password) {
    return *database("INSERT INTO accounts(userId, salt, hash) VALUES(?1, ?2, ?3) RETURNING number")
                .With(userId, password.salt, password.hash)
                .OnlyNumber();
}

Session* Accounts::FindSessionFor(const std::string& token, int64_t account) {
    Session* session = Find(SessionOf(token));
    return session && session->account == account ? session : nullptr;
}

Session& Accounts::OpenSessionFor(const std::string& token, int64_t account) {
    if (Session* session = FindSessionFor(token, account)) return *session;
    const std::string secret = engine::HexText(RandomBytes(16));
    const PasswordDigest password = passwords.DigestOf(secret);
    // The device may have sent the request twice, and the other one was quicker.
    if (Session* session = FindSessionFor(token, account)) return *session;
    // A random number: accounts adopted from an earlier backend may have passwords that begin with a low one.
    const auto device = database(
                            "INSERT INTO devicePasswords(number, account, salt, hash) "
                            "VALUES(random() & 0xffffffffffff, ?1, ?2, ?3) RETURNING number")
                            .With(account, password.salt, password.hash)
                            .OnlyNumber();
    return Open(SessionOf(token), account, {UserIdOf(account), std::to_string(*device) + "-" + secret});
}

Session& Accounts::Open(const std::string& id, int64_t account, const Credentials& credentials) {
    constexpr size_t most = 20;
    auto& ids = sessionsOf[account];
    ids.push_back(id);
    if (ids.size() > most) {
        sessions.erase(ids.front());
        ids.pop_front();
    }
    auto& session = sessions[id];
    session = std::make_unique<Session>(Session{account, credentials, Now(), {}});
    return *session;
}

// ---- finding accounts and sessions ----

std::optional<int64_t> Accounts::FindByUserId(const std::string& userId) {
    return database("SELECT number FROM accounts WHERE userId = ?1").With(userId).OnlyNumber();
}

std::optional<int64_t> Accounts::FindOrAddFriend(const std::string& userId) {
    const auto number = FindByUserId(userId);
    return number || !belongsToPlayer || userId.empty() ? number : Add(userId, {});
}

std::string Accounts::UserIdOf(int64_t account) {
    return database("SELECT userId FROM accounts WHERE number = ?1").With(account).OnlyText().value_or("");
}

std::optional<int64_t> Accounts::FindByHandle(std::string handle) {
    std::erase_if(handle, [](char sign) { return sign == '-' || sign == ' '; });
    const auto numbers =
        database("SELECT number FROM accounts WHERE userId = ?1 OR substr(userId, -8) = upper(?1) LIMIT 2")
            .With(handle)
            .Numbers();
    return numbers.size() == 1 ? std::optional(numbers.front()) : std::nullopt;
}

/// Caches the password. Now and then, also drops sessions and passwords that weren't used for a day.
void Accounts::Remember(const Credentials& credentials, int64_t account) {
    const double now = Now(), oldest = now - kSecondsOfASession;
    if (now >= nextCleaning) {
        std::erase_if(sessions, [&](const auto& entry) { return entry.second->lastUse < oldest; });
        for (auto& [owner, ids] : sessionsOf)
            std::erase_if(ids, [&](const std::string& id) { return !sessions.contains(id); });
        std::erase_if(sessionsOf, [](const auto& entry) { return entry.second.empty(); });
        std::erase_if(known, [&](const auto& entry) { return entry.second.lastUse < oldest; });
        nextCleaning = now + kSecondsBetweenCleanings;
    }
    known[credentials.userId] = {account, credentials.password, now};
}

std::optional<int64_t> Accounts::Check(const Credentials& credentials) {
    const auto found = known.find(credentials.userId);
    if (found != known.end() &&
        ConstantTimeEqual(engine::BytesOf(found->second.password), engine::BytesOf(credentials.password)))
        return found->second.account;
    return CheckSlowly(credentials);
}

std::optional<int64_t> Accounts::CheckSlowly(const Credentials& credentials) {
    // "17-3fa9..." is the password of the further device 17. If an account was adopted with such a password,
    // the whole text is the account's own password.
    std::string secret = credentials.password;
    const size_t dash = secret.find('-');
    int64_t device = 0, account = 0;
    if (dash != std::string::npos) std::from_chars(secret.data(), secret.data() + dash, device);
    PasswordDigest stored;
    Statement& found =
        database(
            "SELECT a.number, ifnull(d.salt, a.salt), ifnull(d.hash, a.hash), d.number FROM accounts a "
            "LEFT JOIN devicePasswords d ON d.account = a.number AND d.number = ?2 WHERE a.userId = ?1")
            .With(credentials.userId, device);
    if (found.Next()) {
        account = found.Integer(0), stored = {found.CopyOfBlob(1), found.CopyOfBlob(2)};
        if (found.Integer(3) != 0) secret.erase(0, dash + 1);
    }
    found.Close();
    // An unknown name takes as long as a wrong password, so that nobody can find out which names exist.
    return passwords.IsRight(secret, stored) ? std::optional(account) : std::nullopt;
}

Session* Accounts::Find(const std::string& id) {
    const auto found = sessions.find(id);
    if (found == sessions.end()) return nullptr;
    found->second->lastUse = Now();
    return found->second.get();
}

Session& Accounts::FindSession(const std::string& id) {
    Session* session = Find(id);
    if (!session) throw Refused{"ERR_SESSION", kUnknownCaller};
    return *session;
}

}  // namespace velmora::backend
