#include "backend/Broadcasts.h"

#include <filesystem>

#include "backend/Authored.h"
#include "core/assets/AssetBundle.h"
#include "core/texts/GameUtil.h"
#include "engine/Assets.h"
#include "engine/Digests.h"
#include "engine/Template.h"
#include "screens/messages/BroadcastMessageScreen.h"

using engine::Json;

namespace velmora::backend {

namespace {

using util::GameUtil::ParseVersion;

bool IsFor(const Json& content, const Form& form) {
    const std::string& platform = content["platform"].Text();
    if (!platform.empty() && platform != Field(form, "platform")) return false;
    const auto version = ParseVersion(Field(form, "version"));
    const auto from = ParseVersion(content["from"].Text()), to = ParseVersion(content["to"].Text());
    return (!from || (version && *version >= *from)) && (!to || (version && *version <= *to));
}

/// Opens it as a player's game would. A sentence about the first fault; none when the screen can be shown.
std::optional<std::string> TryOut(const std::string& name, engine::ByteView packed,
                                  const std::string& screen) {
    const auto bundle = AssetBundle::Open(name, packed);
    if (!bundle) return "The folder can't be packed.";
    const engine::Faults& faults = engine::Assets::Current().Problems();
    const size_t before = faults.size();
    const auto loaded = engine::Assets::Load<engine::Template>(name + "/" + screen);
    if (faults.size() > before) {
        const engine::Fault& first = faults[before];
        return first.file + ", line " + std::to_string(first.line) + ": " + first.what;
    }
    if (!loaded || !loaded->Get<ui::BroadcastMessageScreen>())
        return "\"" + screen + "\" must be a template with a BroadcastMessageScreen.";
    return std::nullopt;
}

}  // namespace

Broadcasts::Broadcasts(Database& database, const std::string& publicFolder)
    : database(database), publicFolder(publicFolder) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS broadcasts"
        "(number INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE, content TEXT NOT NULL)");
}

void Broadcasts::Serve(Line& line) { line.Get("/v2/broadcast", this, &Broadcasts::GetBroadcasts); }

std::optional<std::string> Broadcasts::Publish(const std::string& folder) {
    const std::string name = std::filesystem::absolute(folder + "/.").parent_path().filename().string();
    std::string fault;
    auto content = ReadAuthored(folder, "broadcast.json", fault);
    if (!content) return fault;
    const auto packed = AssetBundle::Pack(folder);
    if (!packed) return "The folder can't be read.";
    if (const auto problem = TryOut(name, *packed, (*content)["screen"].Text())) return problem;

    const std::string hash = engine::HexText(engine::Md5(*packed));
    const std::string_view bytes(reinterpret_cast<const char*>(packed->data()), packed->size());
    for (const char* platform : {"/android/", "/ios/"}) {
        const std::string file = publicFolder + platform + name + "_" + hash;
        if (!PublishFile(file, bytes)) return file + " can't be written.";
    }
    content->Set("hash", hash);
    content->Set("crc", std::to_string(engine::Crc32(*packed)));
    database("REPLACE INTO broadcasts(name, content) VALUES(?1, ?2)").With(name, content->Write()).Run();
    return std::nullopt;
}

Answer Broadcasts::GetBroadcasts(const Form& form) {
    Json messages = Json::List();
    Statement& row = database("SELECT name, content FROM broadcasts ORDER BY number").With();
    while (row.Next()) {
        const std::string name = row.Text(0);
        const auto content = Json::Parse(row.Text(1));
        if (!content || !IsFor(*content, form)) continue;
        const std::string hash = (*content)["hash"].Text();
        messages.Add(Json::Object(
            {{"id", name + "_" + hash},
             {"bundleId", Json::Object({{"name", name}, {"hash", hash}, {"crc", (*content)["crc"]}})},
             {"assetId", (*content)["screen"]}}));
    }
    return Json::Object({{"messages", std::move(messages)}});
}

}  // namespace velmora::backend
