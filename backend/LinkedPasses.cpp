#include "backend/LinkedPasses.h"

#include "engine/Json.h"

using engine::Json;

namespace velmora::backend {

LinkedPasses::LinkedPasses(Words words, Database& database, std::mutex& mutex, Passes& passes,
                           Accounts& accounts, SafeLog& log)
    : words(words), database(database), mutex(mutex), passes(passes), accounts(accounts), log(log) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS links"
        "(door TEXT NOT NULL, pass INTEGER NOT NULL, account INTEGER NOT NULL, PRIMARY KEY(door, pass))");
}

void LinkedPasses::Serve(Line& line) {
    line.Post(words.path, this,
              {{"info", &LinkedPasses::GetInfo},
               {words.linkAction, &LinkedPasses::Link},
               {"sync", &LinkedPasses::SyncSavegames}});
}

int64_t LinkedPasses::PassIn(const Form& form) {
    const auto pass = passes.Find(words.door, Field(form, words.tokenField));
    if (!pass) throw Refused{words.wrongToken};
    return *pass;
}

std::optional<int64_t> LinkedPasses::AccountOf(const std::string& token) {
    const auto pass = passes.Find(words.door, token);
    if (!pass) return std::nullopt;
    return database("SELECT account FROM links WHERE door = ?1 AND pass = ?2")
        .With(words.door, *pass)
        .OnlyNumber();
}

std::string LinkedPasses::PassOf(int64_t account) {
    return database("SELECT pass FROM links WHERE door = ?1 AND account = ?2 LIMIT 1")
        .With(words.door, account)
        .OnlyText()
        .value_or("");
}

Answer LinkedPasses::GetInfo(const Form& form) {
    const std::lock_guard lock(mutex);
    PassIn(form);
    const auto account = AccountOf(Field(form, words.tokenField));
    if (!account) throw Refused{words.notLinked};
    return {200, Json::Object({{"userId", accounts.NameOf(*account)}, {"meta", Json::List()}}).Write()};
}

Answer LinkedPasses::Link(const Form& form) {
    const Answer answer = accounts.InSession(Field(form, "sessionId"), [&](Session& session) -> Answer {
        database("INSERT OR REPLACE INTO links(door, pass, account) VALUES(?1, ?2, ?3)")
            .With(words.door, PassIn(form), session.account)
            .Run();
        return {200, "{}"};
    });
    log.Wait();
    return answer;
}

Answer LinkedPasses::SyncSavegames(const Form& form) {
    const std::lock_guard lock(mutex);
    PassIn(form);
    return {200, Json::Object({{"files", Json::List()}}).Write()};
}

}  // namespace velmora::backend
