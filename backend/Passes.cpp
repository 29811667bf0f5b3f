#include "backend/Passes.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>

#include "backend/Clock.h"
#include "engine/Digests.h"
#include "engine/Platform.h"
#include "engine/Utf8.h"

using engine::Json;

namespace velmora::backend {

namespace {

constexpr int64_t kSecondsOfAToken = 90 * 24 * 3600;
constexpr size_t kShortestName = 3, kLongestName = 20;
constexpr size_t kLongestNameBytes = 4 * kLongestName;
constexpr size_t kShortestPassword = 8, kLongestPassword = 200;
constexpr int kFreeTries = 5;
constexpr double kFirstPause = 30, kLongestPause = 900;  // seconds
constexpr size_t kRememberedNames = 100'000;
/// Many players may share an address, and each of them mistypes now and then.
constexpr int kFreeTriesOfAnyName = 30;
constexpr double kSecondsPerTry = 60;
constexpr Refused kTooManyTries{"ERR_TOO_MANY_TRIES"};
constexpr int kPictures = 6;
constexpr Refused kWrongPassword{"ERR_CREDENTIALS", kUnknownCaller};

bool IsDoor(const std::string& door) { return door == Passes::kCommunity || door == Passes::kGameService; }

/// Of a pass, as the rankings show it. Friends see the name from the game menu: GameContext::PlayerName.
bool IsName(const std::string& name) {
    const auto letters = engine::CountCharacters(name);
    const auto isControl = [](char sign) { return static_cast<uint8_t>(sign) < ' ' || sign == 127; };
    return letters && *letters >= kShortestName && *letters <= kLongestName && name.front() != ' ' &&
           name.back() != ' ' && std::ranges::none_of(name, isControl);
}

/// Only changes the letters A to Z, like the database when it compares names.
std::string InSmallLetters(std::string name) {
    for (char& sign : name)
        if (sign >= 'A' && sign <= 'Z') sign += 'a' - 'A';
    return name;
}

auto DigestOf(const std::string& token) { return engine::Sha256(engine::BytesOf(token)); }

}  // namespace

Passes::Passes(Database& database, Passwords& passwords) : database(database), passwords(passwords) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS passes"
        "(number INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE COLLATE NOCASE,"
        " salt BLOB NOT NULL, hash BLOB NOT NULL);"
        "CREATE TABLE IF NOT EXISTS tokens"
        "(digest BLOB PRIMARY KEY, pass INTEGER NOT NULL, door TEXT NOT NULL, expires INTEGER NOT NULL);"
        "CREATE INDEX IF NOT EXISTS oldTokens ON tokens(expires)");
}

void Passes::Serve(Router& router) {
    router.Post("/v2/pass", this,
                {{"create", &Passes::Create},
                 {"signIn", &Passes::SignIn},
                 {"resume", &Passes::Resume},
                 {"signOut", &Passes::SignOut}});
    router.Get("/graph/([0-9]{1,18})", this, &Passes::GetProfile);
    router.Get("/graph/([0-9]{1,18})/picture", this, &Passes::GetPicture);
}

// ---- signing in and out ----

Answer Passes::Create(const Form& form) {
    const std::string &name = Field(form, "name"), &password = Field(form, "password");
    if (!IsDoor(Field(form, "door"))) throw kInvalid;
    if (!IsName(name)) throw Refused{"ERR_NAME"};
    if (password.size() < kShortestPassword || password.size() > kLongestPassword)
        throw Refused{"ERR_PASSWORD"};
    const PasswordDigest digest = passwords.DigestOf(password);
    const auto pass =
        database(
            "INSERT INTO passes(name, salt, hash) VALUES(?1, ?2, ?3) ON CONFLICT DO NOTHING RETURNING number")
            .With(name, digest.salt, digest.hash)
            .OnlyNumber();
    if (pass) return Open(*pass, name, Field(form, "door"));
    // The name is taken, perhaps by the same player, whose first response got lost: then the password is
    // right.
    if (auto answer = TryPassword(form)) return *answer;
    throw Refused{"ERR_NAME_TAKEN"};
}

Answer Passes::SignIn(const Form& form) {
    if (!IsDoor(Field(form, "door"))) throw kInvalid;
    if (Field(form, "password").size() > kLongestPassword) throw kWrongPassword;
    if (auto answer = TryPassword(form)) return *answer;
    throw kWrongPassword;
}

std::optional<Answer> Passes::TryPassword(const Form& form) {
    const std::string guesser =
        InSmallLetters(Field(form, "name").substr(0, kLongestNameBytes)) + " " + form.caller;
    CountTry(guesser);
    CountTryOfAnyName(form.caller);
    int64_t pass = 0;
    std::string name;
    PasswordDigest stored;
    Statement& found =
        database("SELECT number, name, salt, hash FROM passes WHERE name = ?1").With(Field(form, "name"));
    if (found.Next()) {
        pass = found.Integer(0), name = found.Text(1);
        stored = {found.CopyOfBlob(2), found.CopyOfBlob(3)};
    }
    found.Close();
    // An unknown name takes as long as a wrong password, so that nobody can find out which names exist.
    if (!passwords.IsRight(Field(form, "password"), stored)) return std::nullopt;
    tries.erase(guesser);
    guessers[form.caller] -= kSecondsPerTry;
    return Open(pass, name, Field(form, "door"));
}

/// Counts a try before the password is checked, so that many tries at the same moment don't slip through.
/// Tries are counted for each name and address, so that an attacker doesn't lock out the pass's owner.
void Passes::CountTry(const std::string& guesser) {
    const double now = engine::TheClock().SinceStart();
    if (tries.size() >= kRememberedNames)
        std::erase_if(tries, [&](const auto& entry) { return entry.second.nextAt < now; });
    Tries& made = tries[guesser];
    if (now < made.nextAt) throw kTooManyTries;
    if (++made.count < kFreeTries) return;
    made.nextAt =
        now + std::min(kLongestPause, kFirstPause * std::exp2(std::min(made.count - kFreeTries, 10)));
}

/// An attacker who tries one common password on a thousand names soon has to wait a minute for each.
void Passes::CountTryOfAnyName(const std::string& caller) {
    const double now = engine::TheClock().SinceStart();
    if (guessers.size() >= kRememberedNames)
        std::erase_if(guessers, [&](const auto& entry) { return entry.second < now; });
    double& forgottenAt = guessers[caller];
    forgottenAt = std::max(forgottenAt, now);
    if (forgottenAt > now + (kFreeTriesOfAnyName - 1) * kSecondsPerTry) throw kTooManyTries;
    forgottenAt += kSecondsPerTry;
}

Answer Passes::Open(int64_t pass, const std::string& name, const std::string& door) {
    const std::string token = engine::HexText(RandomBytes(32));
    const int64_t now = SecondsNow();
    database("DELETE FROM tokens WHERE expires < ?1").With(now).Run();
    database("INSERT INTO tokens(digest, pass, door, expires) VALUES(?1, ?2, ?3, ?4)")
        .With(DigestOf(token), pass, door, now + kSecondsOfAToken)
        .Run();
    return Json::Object({{"id", std::to_string(pass)}, {"name", name}, {"token", token}});
}

Answer Passes::Resume(const Form& form) {
    const std::string& token = Field(form, "token");
    PassOf(Field(form, "door"), token);
    database("UPDATE tokens SET expires = ?2 WHERE digest = ?1")
        .With(DigestOf(token), SecondsNow() + kSecondsOfAToken)
        .Run();
    return Json::Object();
}

Answer Passes::SignOut(const Form& form) {
    database("DELETE FROM tokens WHERE digest = ?1").With(DigestOf(Field(form, "token"))).Run();
    return Json::Object();
}

std::optional<int64_t> Passes::Find(const std::string& door, const std::string& token) {
    return database("SELECT pass FROM tokens WHERE digest = ?1 AND door = ?2 AND expires >= ?3")
        .With(DigestOf(token), door, SecondsNow())
        .OnlyNumber();
}

int64_t Passes::PassOf(const std::string& door, const std::string& token) {
    const auto pass = Find(door, token);
    if (!pass) throw kUnknownToken;
    return *pass;
}

// ---- names and pictures ----

Answer Passes::GetProfile(const Form& form) {
    PassOf(kCommunity, Field(form, "access_token"));
    const auto name =
        database("SELECT name FROM passes WHERE number = ?1").With(NumberIn<int64_t>(form, "id")).OnlyText();
    if (!name) throw Refused{"ERR_UNKNOWN", 404};
    return Json::Object({{"id", Field(form, "id")}, {"name", *name}});
}

/// Needs no token: the picture is one of six from the game's assets, and says nothing about the player.
Answer Passes::GetPicture(const Form& form) {
    const int64_t number = NumberIn<int64_t>(form, "id") % kPictures + 1;
    std::ifstream file(engine::Platform::Current().assetFolder + "/pictures/characters/Pilot" +
                           std::to_string(number) + ".svg",
                       std::ios::binary);
    return {{std::istreambuf_iterator<char>(file), {}}, "image/svg+xml"};
}

}  // namespace velmora::backend
