/*
 * Publishes a folder as a downloadable screen and tells each device which screens are meant for
 * it. Publish checks broadcast.json, packs the folder, tries the bundle out, writes it for both
 * platforms and only then stores the row that GetBroadcasts reads. The bundle's hash links these
 * steps: it is part of the file's name, of the row and of the id that the game receives.
 */
#include "backend/Broadcasts.h"

#include <filesystem>

#include "backend/Authored.h"
#include "core/assets/AssetBundle.h"
#include "core/assets/BundleSize.h"
#include "core/config/ContentCheck.h"
#include "core/texts/GameUtil.h"
#include "engine/Assets.h"
#include "engine/Digests.h"
#include "engine/Template.h"
#include "screens/messages/BroadcastMessageScreen.h"

using engine::Json;

namespace velmora::backend {

namespace {

using util::GameUtil::ParseVersion;

// Both limits are inclusive: from "1.5.0" to "1.6.9" includes 1.6.9 but not 1.7.0. A limit that
// isn't given restricts nothing. A device whose version can't be parsed gets only broadcasts
// without limits.
bool IsFor(const Json& content, const Form& form) {
    const std::string& platform = content["platform"].Text();
    if (!platform.empty() && platform != Field(form, "platform")) return false;
    const auto version = ParseVersion(Field(form, "version"));
    const auto from = ParseVersion(content["from"].Text()), to = ParseVersion(content["to"].Text());
    return (!from || (version && *version >= *from)) && (!to || (version && *version <= *to));
}

/// The broadcast is called like its folder, also when that is given as "." or with a slash at its end.
std::string NameOf(const std::string& folder) {
    // The empty part adds a slash at the end, so that parent_path removes just that:
    // "/news/Summer/." becomes "/news/Summer/", then "/news/Summer", and the name is "Summer". The
    // root folder yields an empty name, which Publish refuses.
    const std::filesystem::path whole = std::filesystem::absolute(folder) / "";
    return whole.lexically_normal().parent_path().filename().string();
}

/// Checks the fields that select the players. With a mistake there, the message would go to all, or to
/// nobody.
std::optional<Json::Fault> CheckReceivers(const Json& content) {
    // The example is both the list of allowed fields with their types and the text that the fault
    // quotes.
    static const Json example =
        Json::Object({{"screen", "News"}, {"platform", "android"}, {"from", "1.5.0"}, {"to", "1.6.9"}});
    if (auto fault = FindOddField(content, example)) return fault;
    const Json& platform = content["platform"];
    if (!platform.Text().empty() && platform.Text() != "android" && platform.Text() != "ios")
        return Json::Fault{platform.Line(), R"(the platform is "android" or "ios")"};
    // Find tells a missing limit, which is fine, from one that is there but can't be parsed. IsFor
    // would treat the latter as no limit and show the message to too many players.
    for (const char* limit : {"from", "to"})
        if (const Json* version = content.Find(limit); version && !ParseVersion(version->Text()))
            return Json::Fault{version->Line(), "a version is written like " + example[limit].Write()};
    const auto from = ParseVersion(content["from"].Text()), to = ParseVersion(content["to"].Text());
    // Equal limits pass, as they select exactly one version.
    if (from && to && *from > *to)
        return Json::Fault{content.Line(), "no version lies between \"from\" and \"to\""};
    return std::nullopt;
}

/// Reports texts that the folder's templates refer to and that don't exist.
void CheckTexts(const std::string& folder, engine::Faults& faults) {
    std::error_code error;
    for (const std::string& file : engine::FilesBelow(folder, error)) {
        // The paths are relative to the folder, so this takes only templates at its top level and
        // below "templates/".
        if (!file.starts_with("templates/") || !file.ends_with(".json")) continue;
        const auto json = engine::ReadJsonFile(folder + "/" + file, file, faults);
        if (json) ReportMissingTexts(*json, engine::FieldReader(file, faults));
    }
}

/// Loads the packed folder as a player's game would. Returns the first fault; none when the screen can be
/// shown.
std::optional<std::string> TryOut(const std::string& folder, const std::string& name, engine::ByteView packed,
                                  const std::string& screen) {
    const auto bundle = AssetBundle::Open(name, packed);
    if (!bundle) return "The folder can't be packed, or comes to more than a screen may.";
    const engine::Faults& problems = engine::Assets::Current().Problems();
    // The list of problems is shared and may hold older entries. If it has three now and five
    // after loading, only the last two belong to this folder.
    const auto before = static_cast<std::ptrdiff_t>(problems.size());
    engine::Faults faults;
    CheckTexts(folder, faults);
    const auto loaded = engine::Assets::Load<engine::Template>(name + "/" + screen);
    // The faults of the texts stand first, so one of them is reported before a fault from loading.
    faults.insert(faults.end(), problems.begin() + before, problems.end());
    if (!faults.empty()) return Sentence(faults[0].file, {faults[0].line, faults[0].what});
    if (!loaded || !loaded->Get<ui::BroadcastMessageScreen>())
        return "\"" + screen + "\" must be a template with a BroadcastMessageScreen.";
    return std::nullopt;
}

}  // namespace

Broadcasts::Broadcasts(Database& database, const std::string& publicFolder)
    : database(database), publicFolder(publicFolder) {
    // REPLACE in Publish relies on the unique name to find the broadcast's earlier row.
    database.Run(
        "CREATE TABLE IF NOT EXISTS broadcasts"
        "(number INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE, content TEXT NOT NULL)");
}

void Broadcasts::Serve(Router& router) { router.Get("/v2/broadcast", this, &Broadcasts::GetBroadcasts); }

std::optional<std::string> Broadcasts::Publish(const std::string& folder) {
    const std::string name = NameOf(folder);
    // A text's id is "@folder/file.text", so the folder's name can't contain a dot.
    if (name.empty() || name.find('.') != std::string::npos)
        return "The broadcast is called like its folder, which needs a name without dots.";
    std::string fault;
    auto content = ReadAuthored(folder, "broadcast.json", fault);
    if (!content) return fault;
    if (const auto odd = CheckReceivers(*content)) return Sentence("broadcast.json", *odd);
    const auto packed = AssetBundle::Pack(folder);
    if (!packed) return "The folder can't be read.";
    if (packed->size() > kMostBundleBytes)
        return "The folder is larger than the " + std::to_string(kMostBundleBytes >> 20) +
               " MB that players can load.";
    // The trial comes before anything is written, so a faulty folder leaves the published
    // broadcast as it was.
    if (const auto problem = TryOut(folder, name, *packed, (*content)["screen"].Text())) return problem;

    const std::string hash = engine::HexText(engine::Md5(*packed));
    // Both platforms get the same bytes, even if the broadcast is for one of them. The files are
    // written before the row, so that players are never sent to a bundle that couldn't be written.
    for (const char* platform : {"/android/", "/ios/"}) {
        const std::string file = publicFolder + platform + name + "_" + hash;
        if (!PublishFile(file, engine::AsText(*packed))) return file + " can't be written.";
    }
    // Added only after CheckReceivers, which refuses a "hash" or "crc" in the author's own file.
    content->Set("hash", hash);
    content->Set("crc", std::to_string(engine::Crc32(*packed)));
    // Replacing deletes the old row and inserts one with a new number, so a broadcast that is
    // published again moves to the end of the list.
    database("REPLACE INTO broadcasts(name, content) VALUES(?1, ?2)").With(name, content->Write()).Run();
    return std::nullopt;
}

Answer Broadcasts::GetBroadcasts(const Form& form) {
    Json messages = Json::List();
    Statement& row = database("SELECT name, content FROM broadcasts ORDER BY number").With();
    while (row.Next()) {
        const std::string name = row.Text(0);
        const auto content = Json::Parse(row.Text(1));
        // A row that can't be parsed is skipped, so the other broadcasts still arrive.
        if (!content || !IsFor(*content, form)) continue;
        const std::string hash = (*content)["hash"].Text();
        // The id contains the hash, so changed content gets a new id under the same name, while
        // identical bytes keep the old one.
        messages.Add(Json::Object(
            {{"id", name + "_" + hash},
             {"bundleId", Json::Object({{"name", name}, {"hash", hash}, {"crc", (*content)["crc"]}})},
             {"assetId", (*content)["screen"]}}));
    }
    return Json::Object({{"messages", std::move(messages)}});
}

}  // namespace velmora::backend
