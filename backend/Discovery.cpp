#include "backend/Discovery.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <set>

#include "backend/Clock.h"
#include "backend/Passes.h"
#include "engine/Utf8.h"
#include "gamedb/TransactionDB.h"
#include "rules/GameContext.h"
#include "rules/PlayerPower.h"

using engine::Json;

namespace velmora::backend {

namespace {

constexpr size_t kFoundAtMost = 20;
constexpr int kSuggested = 10;
constexpr size_t kAskedAtOnce = 10;       // the game asks for five
constexpr size_t kLargestProfile = 8192;  // bytes

void DescribeShip(SearchUserEntry& user, const transaction::db::ShipData& ship) {
    constexpr int slots = 3;
    for (const auto type : {ShipPropertyType::MachineGun, ShipPropertyType::Abilities,
                            ShipPropertyType::Missile, ShipPropertyType::Hull})
        user.shipUpgrades[type] = ship.upgrades.GetLevel(type);
    for (int slot = 0; slot < slots; ++slot)
        if (const std::string* ability = ship.techs.GetAssignedTech(slot)) user.shipTechs[slot] = *ability;
    user.shipBoosts = ship.boosts.PermanentBoosts();
    for (int i = 0; i <= static_cast<int>(ShipPartType::Missile); ++i) {
        const auto type = static_cast<ShipPartType>(i);
        user.shipStyles[type] = ship.config.GetAssignedStyle(type);
        if (const std::string* part = ship.config.GetAssignedPart(type)) user.shipParts[type] = *part;
        // GetShipPart returns the standard part if the player hasn't chosen one, so its fragments are
        // counted, too.
        user.shipFragments[type] = ship.fragments.GetCount(user.GetShipPart(type));
    }
}

std::string NameOf(const transaction::TransactionDB& game, const std::string& userId) {
    return PlayerNameFrom(GameContext::NameOf(game.Statistics.meta.Name, userId));
}

/// Old versions of the game write the number with the decimal comma of the player's language.
double PowerIn(std::string text) {
    std::ranges::replace(text, ',', '.');
    double power = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), power);
    if (read.ec != std::errc() || !std::isfinite(power)) throw kInvalid;
    return power;
}

/// A LIKE pattern that finds the text anywhere, with the wildcards in it escaped.
std::string Anywhere(const std::string& text) {
    std::string pattern = "%";
    for (const char letter : text) {
        if (letter == '%' || letter == '_' || letter == '\\') pattern += '\\';
        pattern += letter;
    }
    return pattern + '%';
}

/// The text as a quoted phrase, for a MATCH in the full-text table "names".
std::string AsPhrase(const std::string& text) {
    std::string phrase = "\"";
    for (const char letter : text) phrase.append(letter == '"' ? 2 : 1, letter);
    return phrase + '"';
}

}  // namespace

Discovery::Discovery(Database& database, Accounts& accounts, Games& games)
    : database(database), accounts(accounts), games(games) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS profiles"
        "(account INTEGER PRIMARY KEY, name TEXT NOT NULL, highestSector INTEGER NOT NULL, power INTEGER NOT "
        "NULL, lastLogin INTEGER NOT NULL);"  // the power in thousandths
        "CREATE INDEX IF NOT EXISTS powers ON profiles(power);"
        "CREATE INDEX IF NOT EXISTS lastLogins ON profiles(lastLogin, name)");
    if (database("SELECT 1 FROM sqlite_schema WHERE name = 'names'").With().OnlyNumber()) return;
    Change change(database);
    database.Run(
        "CREATE VIRTUAL TABLE names USING fts5(name, tokenize = 'trigram');"
        "INSERT INTO names(rowid, name) SELECT account, name FROM profiles");
    change.Keep();
}

void Discovery::Serve(Router& router) {
    router.Post(
        "/v2/discover", this,
        {{"query", &Discovery::Query}, {"suggest", &Discovery::Suggest}, {"search", &Discovery::Search}});
}

void Discovery::Update(int64_t player, const transaction::TransactionDB& game) {
    const float power = PowerOf(game.Statistics.progress, game.ShipData.boosts);
    const std::string name = NameOf(game, accounts.UserIdOf(player));
    database(
        "INSERT OR REPLACE INTO profiles(account, name, highestSector, power, lastLogin) "
        "VALUES(?1, ?2, ?3, ?4, ?5)")
        .With(player, name, game.Statistics.progress.HighestSector(), std::llround(power * 1000),
              SecondsNow())
        .Run();
    database(
        "INSERT OR REPLACE INTO names(rowid, name) "
        "SELECT ?1, ?2 WHERE ?2 IS NOT (SELECT name FROM names WHERE rowid = ?1)")
        .With(player, name)
        .Run();
}

Json Discovery::Describe(const std::string& userId) {
    using transaction::db::JsonFields;
    SearchUserEntry user{userId};
    user.name = GameContext::NameOf({}, userId);
    const auto player = accounts.FindByUserId(userId);
    const auto game = player ? games.Find(*player) : nullptr;
    if (!game) return JsonFields::Write(user);
    user.fbId = FindPicture(*player);
    user.name = NameOf(game->state, userId);
    user.highestSector = game->state.Statistics.progress.HighestSector();
    user.power = PowerOf(game->state.Statistics.progress, game->state.ShipData.boosts);
    const auto lastLogin =
        database("SELECT lastLogin FROM profiles WHERE account = ?1").With(*player).OnlyNumber();
    user.lastLogin = static_cast<int32_t>(lastLogin.value_or(0));
    const Json withoutShip = JsonFields::Write(user);
    DescribeShip(user, game->state.ShipData);
    Json profile = JsonFields::Write(user);
    // A real profile is never that large. A manipulated game can make one up, which is sent without its ship.
    return profile.Write().size() > kLargestProfile ? withoutShip : profile;
}

std::string Discovery::FindPicture(int64_t player) {
    return database("SELECT pass FROM links WHERE door = ?1 AND account = ?2 LIMIT 1")
        .With(Passes::kCommunity, player)
        .OnlyText()
        .value_or("");
}

Answer Discovery::Query(const Form& form) {
    accounts.SessionIn(form);
    const auto ids = Json::Parse(Field(form, "query"));
    if (!ids || !ids->Is(Json::Kind::List) || ids->Items().size() > kAskedAtOnce) throw kInvalid;
    std::set<std::string> players;
    for (const Json& id : ids->Items()) players.insert(id.Text());
    Json found = Json::List();
    for (const std::string& player : players) found.Add(Describe(player));
    return Json::Object({{"result", std::move(found)}});
}

Answer Discovery::Suggest(const Form& form) {
    const int64_t player = accounts.SessionIn(form).account;
    const double power = std::clamp(PowerIn(Field(form, "power")), -1e9, 1e9);
    // With an index on the power, the nearest players above and below are found without reading all others.
    Statement& row = database(
                         "WITH strangers AS NOT MATERIALIZED (SELECT account, power FROM profiles p "
                         "WHERE account <> ?1 "
                         "AND NOT EXISTS(SELECT 1 FROM friendships WHERE player = ?1 AND other = p.account) "
                         "AND NOT EXISTS(SELECT 1 FROM invitations WHERE player = ?1 AND other = p.account)) "
                         "SELECT userId FROM "
                         "(SELECT * FROM (SELECT * FROM strangers WHERE power >= ?2 ORDER BY power LIMIT ?3) "
                         "UNION ALL SELECT * FROM "
                         "(SELECT * FROM strangers WHERE power < ?2 ORDER BY power DESC LIMIT ?3)) "
                         "JOIN accounts ON number = account ORDER BY abs(power - ?2) LIMIT ?3")
                         .With(player, std::llround(power * 1000), kSuggested);
    std::vector<Json> nearest;
    while (row.Next()) nearest.emplace_back(row.Text(0));
    std::ranges::reverse(nearest);  // the game lists the last one first
    return Json::Object({{"users", Json::List(std::move(nearest))}});
}

/// The players who logged in last come first.
std::vector<int64_t> Discovery::FindByPartOfName(const std::string& text) {
    // The table "names" only finds parts of three letters and more. Shorter ones occur in so many names that
    // it is enough to search the latest players.
    const bool isShort = engine::CountCharacters(text).value_or(0) < 3;
    Statement& row =
        isShort ? database(
                      "SELECT account FROM "
                      "(SELECT account, name FROM profiles ORDER BY lastLogin DESC LIMIT 10000) "
                      "WHERE name LIKE ?1 ESCAPE '\\' LIMIT ?2")
                      .With(Anywhere(text), kFoundAtMost)
                : database(
                      "SELECT account FROM profiles WHERE account IN "
                      "(SELECT rowid FROM names WHERE names MATCH ?1 ORDER BY rowid DESC LIMIT 1000) "
                      "ORDER BY lastLogin DESC LIMIT ?2")
                      .With(AsPhrase(text), kFoundAtMost);
    return row.Numbers();
}

/// Searches by a part of the name, or by the last letters of the account's id, which players tell each other.
Answer Discovery::Search(const Form& form) {
    accounts.SessionIn(form);
    std::string text = Field(form, "query");
    text.erase(0, text.find_first_not_of(' '));  // a phone's keyboard adds blanks
    text.erase(text.find_last_not_of(' ') + 1);
    // No name is longer, and a long text makes the search slow.
    if (engine::CountCharacters(text).value_or(SIZE_MAX) > kLongestPlayerName ||
        text.find('\0') != std::string::npos)
        throw kInvalid;
    std::vector<int64_t> players;
    if (!text.empty()) players = FindByPartOfName(text);
    if (const auto named = accounts.FindByHandle(text)) {
        std::erase(players, *named);
        players.insert(players.begin(), *named);
        players.resize(std::min(players.size(), kFoundAtMost));
    }
    std::ranges::reverse(players);  // the game lists the last one first
    Json found = Json::List();
    for (const int64_t player : players) {
        Statement& row = database(
                             "SELECT a.userId, p.highestSector, p.power, p.name, p.lastLogin "
                             "FROM profiles p JOIN accounts a ON a.number = p.account WHERE p.account = ?1")
                             .With(player);
        while (row.Next())
            found.Add(Json::Object({{"userId", row.Text(0)},
                                    {"highestSector", row.Integer(1)},
                                    {"power", static_cast<double>(row.Integer(2)) / 1000},
                                    {"fbId", FindPicture(player)},
                                    {"name", row.Text(3)},
                                    {"lastLogin", row.Integer(4)}}));
    }
    return Json::Object({{"result", std::move(found)}});
}

}  // namespace velmora::backend
