#include "backend/Ranks.h"

#include "core/DateTimeUtil.h"
#include "engine/Json.h"
#include "engine/Platform.h"

using engine::Json;

namespace velmora::backend {

namespace {

constexpr size_t kLongestId = 64;

const std::string& IdIn(const Form& form, const char* name) {
    const std::string& id = Field(form, name);
    if (id.empty() || id.size() > kLongestId) throw kInvalid;
    return id;
}

}  // namespace

Ranks::Ranks(Database& database, std::mutex& mutex, Passes& passes)
    : database(database), mutex(mutex), passes(passes) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS scores"
        "(board TEXT NOT NULL, pass INTEGER NOT NULL, score INTEGER NOT NULL, reached INTEGER NOT NULL,"
        " PRIMARY KEY(board, pass));"
        "CREATE INDEX IF NOT EXISTS bestScores ON scores(board, score DESC, reached);"
        "CREATE TABLE IF NOT EXISTS awards"
        "(pass INTEGER NOT NULL, award TEXT NOT NULL, PRIMARY KEY(pass, award))");
}

void Ranks::Serve(Line& line) {
    line.Post("/v2/ranks", this,
              {{"submit", &Ranks::Submit},
               {"unlock", &Ranks::Unlock},
               {"board", &Ranks::GetBoard},
               {"awards", &Ranks::GetAwards}});
}

/// Who was there first stands above who came as far later.
Answer Ranks::Submit(const Form& form) {
    const int64_t score = NumberIn<int64_t>(form, "score");
    const int64_t now = util::DateTimeUtil::ToUnixtime(engine::TheClock().UtcNow());
    return ForPilot(form, [&](int64_t pass) -> Answer {
        database(
            "INSERT INTO scores(board, pass, score, reached) VALUES(?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE "
            "SET "
            "score = excluded.score, reached = excluded.reached WHERE excluded.score > score")
            .With(IdIn(form, "board"), pass, score, now)
            .Run();
        return {200, "{}"};
    });
}

Answer Ranks::Unlock(const Form& form) {
    return ForPilot(form, [&](int64_t pass) -> Answer {
        database("INSERT OR IGNORE INTO awards(pass, award) VALUES(?1, ?2)")
            .With(pass, IdIn(form, "award"))
            .Run();
        return {200, "{}"};
    });
}

Answer Ranks::GetBoard(const Form& form) {
    return ForPilot(form, [&](int64_t pilot) -> Answer {
        Json pilots = Json::List();
        Statement& row =
            database(
                "WITH placed AS (SELECT pass, score, row_number() OVER (ORDER BY score DESC, reached, "
                "pass) AS place FROM scores WHERE board = ?1) "
                "SELECT place, passes.name, score, pass = ?2 FROM placed JOIN passes ON number = pass "
                "WHERE place <= 50 OR pass = ?2 ORDER BY place")
                .With(IdIn(form, "board"), pilot);
        while (row.Next())
            pilots.Add(Json::Object({{"place", row.Integer(0)},
                                     {"name", row.Text(1)},
                                     {"score", row.Integer(2)},
                                     {"isYou", row.Integer(3) != 0}}));
        return {200, Json::Object({{"pilots", std::move(pilots)}}).Write()};
    });
}

Answer Ranks::GetAwards(const Form& form) {
    return ForPilot(form, [&](int64_t pilot) -> Answer {
        Json awards = Json::List();
        Statement& row = database("SELECT award FROM awards WHERE pass = ?1 ORDER BY award").With(pilot);
        while (row.Next()) awards.Add(row.Text(0));
        return {200, Json::Object({{"awards", std::move(awards)}}).Write()};
    });
}

}  // namespace velmora::backend
