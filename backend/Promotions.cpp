/*
 * Stores advertisements for other games, picks one for each asking device and counts the events
 * that devices report. Publish checks an author's folder, copies its two files and writes one row
 * per game. GetAd chooses among the rows by the counts in promotionEvents and sends the row's
 * number as adId, which Track expects back. Fetching an ad isn't counted by itself: only a
 * reported event moves a promotion down the order.
 */
#include "backend/Promotions.h"

#include <filesystem>

#include "backend/Authored.h"
#include "engine/Assets.h"
#include "engine/Digests.h"
#include "engine/EnumNames.h"
#include "engine/Object.h"
#include "online/ads/OrvexService.h"

using engine::Json;

namespace velmora::backend {

namespace {

constexpr const char* kFolder = "/promotions";
constexpr int kSecondsOfAnAd = 3600, kSecondsWithoutOne = 600;

/// A hash of the advertising id: enough to count devices, without storing their ids.
std::string DeviceOf(const Form& form) {
    return engine::HexText(engine::Sha256(engine::BytesOf(Field(form, "idfa"))));
}

}  // namespace

Promotions::Promotions(Database& database, const std::string& publicFolder)
    : database(database), publicFolder(publicFolder) {
    // Publish's ON CONFLICT(game) relies on game being UNIQUE. Repeated events of a device raise a
    // count instead of adding rows.
    database.Run(
        "CREATE TABLE IF NOT EXISTS promotions"
        "(number INTEGER PRIMARY KEY, game TEXT NOT NULL UNIQUE, content TEXT NOT NULL);"
        "CREATE TABLE IF NOT EXISTS promotionEvents"
        "(promotion INTEGER NOT NULL, device TEXT NOT NULL, event TEXT NOT NULL, count INTEGER NOT NULL,"
        " PRIMARY KEY(promotion, device, event)) WITHOUT ROWID");
}

void Promotions::Serve(Router& router) {
    router.Get("/getAd", this, &Promotions::GetAd);
    // The empty name matches forms without an "action" field.
    router.Post("/track", this, {{"", &Promotions::Track}});
}

std::optional<std::string> Promotions::Publish(const std::string& folder) {
    std::string fault;
    auto content = ReadAuthored(folder, "promotion.json", fault);
    if (!content) return fault;
    for (const char* name : {"game", "title", "subTitle", "header", "buttonText", "installLink", "bgColor"})
        if ((*content)[name].Text().empty()) return std::string("promotion.json needs a \"") + name + "\".";
    if (!(*content)["installLink"].Text().starts_with("https://")) return "The installLink must be https.";
    if (!engine::ParseColor((*content)["bgColor"].Text())) return "The bgColor is written \"#14123a\".";

    // Both files are written before the row, so a stored promotion never names a file that failed
    // to be written. A file's name is the digest of its contents, so a changed film gets a new
    // path.
    for (const auto& [name, file] : {std::pair("video", "film.mp4"), std::pair("icon", "icon.png")}) {
        const auto bytes = engine::ReadTextFile(folder + "/" + file);
        if (!bytes) return std::string(file) + " can't be read.";
        const std::string digest = engine::HexText(engine::Sha1(engine::BytesOf(*bytes)));
        const std::string path = kFolder + ("/" + digest) + std::filesystem::path(file).extension().string();
        if (!PublishFile(publicFolder + path, *bytes)) return publicFolder + path + " can't be written.";
        content->Set(name + std::string("URL"), path);
        content->Set(name + std::string("SHA1"), digest);
    }
    // A promotion that is published again keeps its number, so players who have tapped it don't see it again.
    database(
        "INSERT INTO promotions(game, content) VALUES(?1, ?2) "
        "ON CONFLICT(game) DO UPDATE SET content = excluded.content")
        .With((*content)["game"].Text(), content->Write())
        .Run();
    return std::nullopt;
}

Answer Promotions::GetAd(const Form& form) {
    // Without an impression the count is NULL, which SQLite sorts first; equal counts go to the
    // higher number. If promotion 1 has 3 impressions, 2 has one and 3 has none, 3 is sent, and
    // again after its first impression, when it ties with 2. 'Click' and 'Impression' must match
    // the names that Track stores.
    Statement& row =
        database(
            "SELECT number, content FROM promotions WHERE game <> ?1 AND NOT EXISTS (SELECT 1 FROM "
            "promotionEvents WHERE promotion = number AND device = ?2 AND event = 'Click')"
            " ORDER BY (SELECT count FROM promotionEvents WHERE promotion = number AND device = ?2"
            " AND event = 'Impression'), number DESC LIMIT 1")
            .With(Field(form, "gameId"), DeviceOf(form));
    if (!row.Next()) return Json::Object({{"expires", kSecondsWithoutOne}});
    Json ad = Json::Parse(row.Text(1)).value_or(Json::Object());
    ad.Set("adId", std::to_string(row.Integer(0)));
    row.Close();
    // The row holds only paths. The host is taken from each request, so stored promotions survive
    // a change of address.
    for (const char* file : {"videoURL", "iconURL"})
        ad.Set(file, form.ownAddress + kPublicPath + ad[file].Text());
    return Json::Object({{"adConfig", std::move(ad)}, {"expires", kSecondsOfAnAd}});
}

Answer Promotions::Track(const Form& form) {
    const auto event = engine::EnumFromName<OrvexService::EventType>(Field(form, "event"));
    const auto promotion = NumberIn<int64_t>(form, "adId");
    if (!event || Field(form, "idfa").empty()) throw kInvalid;
    // Selecting from promotions means that an unknown adId inserts nothing, though the answer is
    // the same.
    database(
        "INSERT INTO promotionEvents SELECT number, ?2, ?3, 1 FROM promotions WHERE number = ?1"
        " ON CONFLICT DO UPDATE SET count = count + 1")
        .With(promotion, DeviceOf(form), engine::EnumName(*event))
        .Run();
    return Json::Object();
}

}  // namespace velmora::backend
