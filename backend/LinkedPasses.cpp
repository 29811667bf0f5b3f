/*
 * Keeps one table of links from passes to game accounts, which Link writes and the other requests
 * read. Each object speaks for one door in the words that it was given, and accepts only tokens of
 * that door. The link itself is looked up by the pass alone, so an account that was linked through
 * one door is also found through the other.
 */
#include "backend/LinkedPasses.h"

using engine::Json;

namespace velmora::backend {

LinkedPasses::LinkedPasses(Words words, Database& database, Passes& passes, Accounts& accounts)
    : words(words), database(database), passes(passes), accounts(accounts) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS links"
        "(door TEXT NOT NULL, pass INTEGER NOT NULL, account INTEGER NOT NULL, PRIMARY KEY(door, pass));"
        "CREATE INDEX IF NOT EXISTS linksOf ON links(door, account);"
        "CREATE INDEX IF NOT EXISTS linksOfPass ON links(pass)");
}

/// "sync" is refused, since no account here has savegames from before the game's database.
void LinkedPasses::Serve(Router& router) {
    router.Post(words.path, this,
                {{"info", &LinkedPasses::GetInfo}, {words.linkAction, &LinkedPasses::Link}});
}

// Asks Find and not PassOf, so that a wrong token is refused with this door's own word and status
// 400, not with kUnknownToken and 401.
int64_t LinkedPasses::PassIn(const Form& form) {
    const auto pass = passes.Find(words.door, Field(form, words.tokenField));
    if (!pass) throw Refused{words.wrongToken};
    return *pass;
}

std::optional<int64_t> LinkedPasses::FindAccount(int64_t pass) {
    // In older databases, a pass may have different links for the two doors; the newest one counts.
    return database("SELECT account FROM links WHERE pass = ?1 ORDER BY rowid DESC LIMIT 1")
        .With(pass)
        .OnlyNumber();
}

int64_t LinkedPasses::AccountOf(const std::string& token) {
    const auto account = FindAccount(passes.PassOf(words.door, token));
    if (!account) throw kUnknownToken;
    return *account;
}

Answer LinkedPasses::GetInfo(const Form& form) {
    const auto account = FindAccount(PassIn(form));
    if (!account) throw Refused{words.notLinked};
    return Json::Object({{"userId", accounts.UserIdOf(*account)}, {"meta", Json::List()}});
}

Answer LinkedPasses::Link(const Form& form) {
    const int64_t account = accounts.SessionIn(form).account, pass = PassIn(form);
    Change change(database);
    // Moves the links that the pass already has, for either door; the insert then gives this door
    // a row as well. If pass 7 has a community link to account 3 and is linked to account 5 at the
    // game service, both rows end with account 5.
    database("UPDATE links SET account = ?2 WHERE pass = ?1").With(pass, account).Run();
    database("INSERT OR REPLACE INTO links(door, pass, account) VALUES(?1, ?2, ?3)")
        .With(words.door, pass, account)
        .Run();
    change.Keep();
    return Json::Object();
}

}  // namespace velmora::backend
