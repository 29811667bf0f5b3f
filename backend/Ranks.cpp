#include "backend/Ranks.h"

#include "backend/Clock.h"
#include "engine/Json.h"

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
    return ForPilot(form, [&](int64_t pass) -> Answer {
        database(
            "INSERT INTO scores(board, pass, score, reached) VALUES(?1, ?2, ?3, ?4) "
            "ON CONFLICT DO UPDATE SET score = excluded.score, reached = excluded.reached "
            "WHERE excluded.score > score")
            .With(IdIn(form, "board"), pass, score, SecondsNow())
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
        const std::string& board = IdIn(form, "board");
        Json pilots = Json::List();
        bool isAmongThem = false;
        const auto add = [&](int64_t place, const Statement& row) {
            const bool isYou = row.Integer(0) == pilot;
            isAmongThem |= isYou;
            pilots.Add(Json::Object(
                {{"place", place}, {"name", row.Text(1)}, {"score", row.Integer(2)}, {"isYou", isYou}}));
        };
        Statement& best =
            database(
                "SELECT pass, name, score FROM scores JOIN passes ON number = pass WHERE board = ?1 "
                "ORDER BY score DESC, reached, pass LIMIT 20")
                .With(board);
        for (int64_t place = 1; best.Next(); ++place) add(place, best);
        if (isAmongThem) return {200, Json::Object({{"pilots", std::move(pilots)}}).Write()};
        Statement& own =
            database(
                "SELECT pass, name, score, (SELECT count(*) FROM scores better WHERE better.board = ?1 "
                "AND (-better.score, better.reached, better.pass) < (-own.score, own.reached, own.pass)) "
                "FROM scores own JOIN passes ON number = pass WHERE board = ?1 AND pass = ?2")
                .With(board, pilot);
        while (own.Next()) add(own.Integer(3) + 1, own);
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
