/*
 * Keeps the best score of each pass on each board, and the awards of each pass. The handlers turn
 * the form's token into a pass number, which is part of the key of both tables. Submit and Unlock
 * may be repeated: a score that is no better, or an award already held, changes nothing.
 * GetBoard's two queries must rank by the same three columns, or a player's own place wouldn't fit
 * the list above it.
 */
#include "backend/Ranks.h"

#include "backend/Clock.h"

using engine::Json;

namespace velmora::backend {

namespace {

// Ids come from the device and aren't compared with a list of known ones, so this length, in
// bytes, and the limits below bound what one pass can store.
constexpr size_t kLongestId = 64;
/// The game has one leaderboard and some sixty awards. GetAwards returns all of a pilot's awards at once.
constexpr int64_t kMostLists = 20, kMostAwards = 500;

const std::string& IdIn(const Form& form, const char* name) {
    const std::string& id = Field(form, name);
    if (id.empty() || id.size() > kLongestId) throw kInvalid;
    return id;
}

}  // namespace

Ranks::Ranks(Database& database, Passes& passes) : database(database), passes(passes) {
    // The index scoresOf serves Submit's count by pass, for which the primary key is no help
    // because it starts with board. The key of awards starts with pass, so it needs no second
    // index.
    database.Run(
        "CREATE TABLE IF NOT EXISTS scores"
        "(board TEXT NOT NULL, pass INTEGER NOT NULL, score INTEGER NOT NULL, reached INTEGER NOT NULL,"
        " PRIMARY KEY(board, pass));"
        "CREATE INDEX IF NOT EXISTS bestScores ON scores(board, score DESC, reached);"
        "CREATE INDEX IF NOT EXISTS scoresOf ON scores(pass);"
        "CREATE TABLE IF NOT EXISTS awards"
        "(pass INTEGER NOT NULL, award TEXT NOT NULL, PRIMARY KEY(pass, award))");
}

void Ranks::Serve(Router& router) {
    router.Post("/v2/ranks", this,
                {{"submit", &Ranks::Submit},
                 {"unlock", &Ranks::Unlock},
                 {"board", &Ranks::GetBoard},
                 {"awards", &Ranks::GetAwards}});
}

/// Of two equal scores, the earlier one ranks higher.
Answer Ranks::Submit(const Form& form) {
    const int64_t pilot = PilotIn(form);
    if (database("SELECT count(*) FROM scores WHERE pass = ?1").With(pilot).OnlyNumber() >= kMostLists)
        throw kInvalid;
    // A score that isn't higher leaves the time alone, too. A pilot who reached 900 at time 100
    // and sends 900 again at 200 stays ahead of one who reached it at 150.
    database(
        "INSERT INTO scores(board, pass, score, reached) VALUES(?1, ?2, ?3, ?4) "
        "ON CONFLICT DO UPDATE SET score = excluded.score, reached = excluded.reached "
        "WHERE excluded.score > score")
        .With(IdIn(form, "board"), pilot, NumberIn<int64_t>(form, "score"), SecondsNow())
        .Run();
    return Json::Object();
}

Answer Ranks::Unlock(const Form& form) {
    const int64_t pilot = PilotIn(form);
    if (database("SELECT count(*) FROM awards WHERE pass = ?1").With(pilot).OnlyNumber() >= kMostAwards)
        throw kInvalid;
    database("INSERT OR IGNORE INTO awards(pass, award) VALUES(?1, ?2)")
        .With(pilot, IdIn(form, "award"))
        .Run();
    return Json::Object();
}

Answer Ranks::GetBoard(const Form& form) {
    const int64_t pilot = PilotIn(form);
    const std::string& board = IdIn(form, "board");
    Json pilots = Json::List();
    bool isAmongThem = false;
    // Serves both queries below, so each must return pass, name and score as its first three
    // columns.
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
    if (isAmongThem) return Json::Object({{"pilots", std::move(pilots)}});
    // The place is the number of better rows plus one: with 20 scores above 500 and another 500
    // reached earlier, the player's 500 gets place 22. A player without a score on this board has
    // no row, and nothing is added.
    Statement& own =
        database(
            "SELECT pass, name, score, (SELECT count(*) FROM scores better WHERE better.board = ?1 "
            "AND (better.score > own.score OR better.score = own.score "
            "AND (better.reached, better.pass) < (own.reached, own.pass))) "
            "FROM scores own JOIN passes ON number = pass WHERE board = ?1 AND pass = ?2")
            .With(board, pilot);
    while (own.Next()) add(own.Integer(3) + 1, own);
    return Json::Object({{"pilots", std::move(pilots)}});
}

Answer Ranks::GetAwards(const Form& form) {
    Json awards = Json::List();
    Statement& row = database("SELECT award FROM awards WHERE pass = ?1 ORDER BY award").With(PilotIn(form));
    while (row.Next()) awards.Add(row.Text(0));
    return Json::Object({{"awards", std::move(awards)}});
}

}  // namespace velmora::backend
