/*
 * Turns JSON that people write by hand into parsed content or into one sentence for its author,
 * and puts finished files where players fetch them. A parser's complaint and a mismatch with an
 * example are both a Json::Fault, which Sentence joins with the file's name.
 */
#include "backend/Authored.h"

#include <filesystem>

#include "engine/Assets.h"
#include "engine/SafeFiles.h"

using engine::Json;

namespace velmora::backend {

std::optional<Json> ReadAuthored(const std::string& folder, const std::string& file, std::string& fault) {
    const auto text = engine::ReadTextFile(folder + "/" + file);
    if (!text) return fault = file + " can't be read.", std::nullopt;
    Json::Fault found;
    auto content = Json::ParseAuthored(*text, found);
    if (!content) fault = Sentence(file, found);
    return content;
}

std::optional<Json::Fault> FindOddField(const Json& object, const Json& example) {
    if (!object.Is(Json::Kind::Object))
        return Json::Fault{object.Line(), "this is written " + example.Write()};
    // Only names and types of the top level are compared, so a missing field passes, and so does a
    // mistake inside a nested object.
    for (const auto& [name, value] : object.Members()) {
        const Json* known = example.Find(name);
        if (!known)
            return Json::Fault{value.Line(), "there is no field \"" + name + "\" in " + example.Write()};
        if (value.Type() != known->Type() && !(value.IsNumber() && known->IsNumber()))
            return Json::Fault{value.Line(), "\"" + name + "\" is written like " + known->Write()};
    }
    return std::nullopt;
}

std::string Sentence(const std::string& file, const Json::Fault& fault) {
    return file + (fault.line ? ", line " + std::to_string(fault.line) : "") + ": " + fault.what;
}

bool PublishFile(const std::string& path, std::string_view content) {
    const std::filesystem::path place(path);
    engine::FolderFiles folder(place.parent_path().string());
    const std::string name = place.filename().string();
    if (!engine::ReplaceFile(folder, name, engine::BytesOf(content)) || !folder.Sync(name)) return false;
    // The author may publish as another user than the one who runs the backend, which must be able to read
    // the file.
    using std::filesystem::perms;
    std::error_code error;
    // The option "add" keeps the permissions that the file already has. By now the file is in
    // place, so false can also mean that it was replaced but may be unreadable for others.
    std::filesystem::permissions(place, perms::group_read | perms::others_read,
                                 std::filesystem::perm_options::add, error);
    return !error;
}

}  // namespace velmora::backend
