/*
 * Examines the whole asset folder and returns a sorted list of faults. A first pass reads each
 * JSON file raw, to note names, bases and line numbers, and loads each file as an asset.
 * Templates, text tables, pictures and videos are checked at once. Records and content that must
 * be mentioned elsewhere wait until the pass is over, because any later file can name them or
 * build on them. All checks add to one shared report, which is cleared of repetitions at the end.
 */
#include "core/config/ContentCheck.h"

#include <algorithm>
#include <map>
#include <set>

#include "core/HasUUID.h"
#include "core/ISanityCheck.h"
#include "core/config/ButtonTextCheck.h"
#include "core/config/ConfigIndexManager.h"
#include "core/config/GlobalConfig.h"
#include "core/pools/Prefetchable.h"
#include "core/texts/TextTable.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/audio/AudioClip.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/PaintSet.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Sprite.h"
#include "engine/video/VideoDecoder.h"

using engine::AssetClass;
using engine::AssetTraits;
using engine::Json;
using engine::Record;
using engine::Template;

namespace velmora {

namespace {

class ContentCheck {
public:
    // Meant for one call on a fresh object: the collections are filled as it goes, and the report
    // is moved out at the end.
    ContentReport Run() {
        const engine::LogRecorder silence;  // every problem is in the report
        std::error_code error;
        for (const std::string& file : engine::FilesBelow(engine::Platform::Current().assetFolder, error)) {
            // Comes before Load because checks use what it notes, such as the lines of ids and
            // index entries.
            if (file.ends_with(".json")) ReadRaw(file);
            Load(file);
        }
        if (!assets.TryLoad<GlobalConfig>("Config/Global"))
            Report("Config/Global.json", 1, "the game can't do without it");
        // Waits for the end of the loop, when bases holds the bases of all files.
        for (const auto& record : records) CheckRecord(*record);
        // Being mentioned anywhere outside an index, or serving as a base, is enough to count as
        // used.
        for (const auto& [file, need] : needed)
            if (!named.contains(need.path) && !bases.contains(need.path)) Report(file, 1, need.complaint);
        report.faults.insert(report.faults.end(), assets.Problems().begin(), assets.Problems().end());

        const auto place = [](const engine::Fault& fault) {
            return std::tie(fault.file, fault.line, fault.what);
        };
        // Sorting by file, line and text puts equal faults next to each other, which std::unique
        // needs to remove them. The same fault can arrive by two ways, for instance from a check
        // here and from the asset loader.
        std::sort(report.faults.begin(), report.faults.end(),
                  [&](const auto& a, const auto& b) { return place(a) < place(b); });
        const auto same = std::unique(report.faults.begin(), report.faults.end(),
                                      [&](const auto& a, const auto& b) { return place(a) == place(b); });
        report.faults.erase(same, report.faults.end());
        return std::move(report);
    }

private:
    // The first place where an id was seen, for the message about a second one.
    struct Owner {
        std::string file;
        int line;
    };

    void Report(const std::string& file, int line, std::string what) {
        report.faults.push_back({file, line, std::move(what)});
    }

    /// Collects what the loaded asset no longer tells, such as line numbers.
    void ReadRaw(const std::string& file) {
        engine::Faults alreadyKnown;  // reported when the file is loaded
        const auto json =
            engine::ReadJsonFile(engine::Platform::Current().assetFolder + "/" + file, file, alreadyKnown);
        if (!json) return;
        if ((*json)["base"].Is(Json::Kind::Text)) bases.insert((*json)["base"].Text());
        // Both spellings are accepted as the id's field.
        for (const auto& [name, value] : json->Members())
            if (name == "Id" || name == "id") idLines[file] = value.Line();
        if (file.starts_with("templates/") || file.starts_with("scenes/"))
            ReportMissingTexts(*json, engine::FieldReader(file, report.faults));
        // The entries of an index go to indexLines and not to named. Otherwise being listed would
        // already count as being used, and FindNeed's content would hardly ever be reported as
        // unused.
        if ((*json)["type"].Text() == "ConfigAssetIndex")
            for (const Json& path : (*json)["files"].Items()) indexLines[file][path.Text()] = path.Line();
        else
            FindNames(*json);
        FindNeed(file, *json);
    }

    void FindNeed(const std::string& file, const Json& json) {
        // The field can be written in either of two ways.
        const std::string group = json["CommandGroup"]["Type"].Text() + json["CommandGroup.Type"].Text();
        // These groups need a mention in some other file, which can't be judged yet; Run compares
        // them with the names later.
        if (group == "Default" || group == "Boss" || group == "EliteBoss")
            needed[file] = {PathOf(file, "templates/"), "no stretch of sectors and no event flies it"};
        // These are looked for in the index of CommandGroup, so they can be checked right away.
        if (group == "Tutorial" || group == "GoldChest" || group == "SilverChest")
            CheckListed(file, PathOf(file, "templates/"), "CommandGroup");
        if (json["type"].Text() == "TechtreeEntryConfig")
            needed[file] = {PathOf(file, ""), "no tile of the research screen shows it"};
    }

    // Cuts off the folder and ".json": "templates/enemies/A.json" becomes "enemies/A". The file
    // must really begin and end with them, since the lengths alone are used.
    static std::string PathOf(const std::string& file, std::string_view folder) {
        return file.substr(folder.size(), file.size() - folder.size() - std::string_view(".json").size());
    }

    // Gathers texts at any depth without asking what they mean, so a text that happens to equal a
    // path counts as a mention of it.
    void FindNames(const Json& json) {
        if (json.Is(Json::Kind::Text)) named.insert(json.Text());
        for (const Json& item : json.Items()) FindNames(item);
        for (const auto& [name, value] : json.Members())
            if (name != "use") FindNames(value);  // a template that is only built upon isn't shown
    }

    void Load(const std::string& file) {
        if (file.ends_with(".mp4")) {
            ++report.assetCount;
            if (!engine::VideoDecoder::Open(engine::Platform::Current().assetFolder + "/" + file))
                Report(file, 0, "the video can't be played");
            return;
        }
        // Records come last: they can be in any folder, so they match every JSON file.
        static const AssetClass* const classes[] = {
            &AssetTraits<Template>::Class(),          &AssetTraits<engine::AnimationClip>::Class(),
            &AssetTraits<engine::SceneFile>::Class(), &AssetTraits<TextTable>::Class(),
            &AssetTraits<engine::Sprite>::Class(),    &AssetTraits<engine::AudioClip>::Class(),
            &AssetTraits<engine::Mesh>::Class(),      &AssetTraits<engine::PaintSet>::Class(),
            &AssetTraits<engine::Shader>::Class(),    &engine::RecordFiles()};
        // A file without a dot gives its full length here, so its ending is empty and substr stays
        // in range.
        const size_t dot = std::min(file.rfind('.'), file.size());
        for (const AssetClass* type : classes) {
            const auto& endings = type->endings;
            // Both the folder and the ending must fit. A file that fits no class is neither
            // counted nor inspected.
            if (!file.starts_with(type->folder) ||
                std::find(endings.begin(), endings.end(), file.substr(dot)) == endings.end())
                continue;
            ++report.assetCount;
            // In the folder "templates/", "templates/ui/Shop.json" becomes "ui/Shop", the form in
            // which assets are asked for.
            const std::string path = file.substr(type->folder.size(), dot - type->folder.size());
            // The return ends the search, so the first fitting class in the list wins.
            return Inspect(file, assets.Get(*type, path));
        }
    }

    // An asset that is null fails all the casts and passes without a fault from here.
    void Inspect(const std::string& file, const std::shared_ptr<engine::Asset>& asset) {
        if (const auto record = std::dynamic_pointer_cast<Record>(asset)) {
            records.push_back(record);
        } else if (const auto table = std::dynamic_pointer_cast<TextTable>(asset)) {
            CheckTranslations(file, *table);
        } else if (const auto made = std::dynamic_pointer_cast<Template>(asset)) {
            // Pooled templates share the kind "pool", so no two of them may have the same id.
            if (const auto* pooled = made->Get<Prefetchable>()) CheckId("pool", pooled->GetUUID(), file, 1);
            made->Root().ForEachInChildren<engine::ClipPlayer>(
                [&](const engine::ClipPlayer& player) { player.Check(report.faults); });
            CheckReferences(file, *made);
            if (made->Get<Prefetchable>()) CheckParts(file, *made);
            CheckButtonTexts(file, *made, report.faults);
        } else if (const auto picture = std::dynamic_pointer_cast<engine::Sprite>(asset)) {
            if (!picture->CanBeRead()) Report(file, 1, "the picture can't be read");
        }
    }

    /// References to a child or component that a template leaves out or replaces are lost.
    void CheckReferences(const std::string& file, const Template& made) {
        made.Root().ForEachInChildren<engine::Component>([&](const engine::Component& component) {
            const engine::ClassInfo& info = component.Class();
            for (const auto& field : info.fields().All()) {
                // A new one for each field, so that hasLost tells which field is meant.
                engine::FieldCopier copier;
                // Adds the field's offset in bytes to the component's address, which gives the
                // field without knowing its type.
                const char* value = reinterpret_cast<const char*>(&component) + field.offset;
                // The temporary from Make lives until the end of this statement, so the copy has a
                // place to go.
                field.type->Copy(field.type->Make().get(), value, copier);
                if (copier.hasLost)
                    Report(file, 1,
                           "\"" + component.Owner().Name() + "\": what \"" + field.name +
                               "\" refers to was left out or replaced");
            }
        });
    }

    /// Only for poolable templates. The others are bases, which may be incomplete.
    void CheckParts(const std::string& file, const Template& made) {
        std::vector<std::string> complaints;
        made.Root().ForEachInChildren<ISanityCheck>(
            [&](const ISanityCheck& component) { component.Check(complaints); });
        for (std::string& complaint : complaints) Report(file, 1, std::move(complaint));
        engine::Faults faults;
        made.Root().ForEachInChildren<ISanityCheck>(
            [&](const ISanityCheck& component) { component.CheckLines(faults); });
        for (engine::Fault& fault : faults) Report(file, fault.line, std::move(fault.what));
    }

    void CheckTranslations(const std::string& file, const TextTable& table) {
        for (const auto& [name, entry] : table.Entries()) {
            std::string missing;
            // Starts at 1, so the text in the first language isn't asked for. All missing
            // languages of an entry go into one fault.
            for (size_t i = 1; i < kLanguageCount; ++i)
                if (entry.texts[i].empty()) missing += " " + std::string(kLanguageCodes[i]);
            if (!missing.empty()) Report(file, entry.line, "\"" + name + "\" isn't translated:" + missing);
        }
    }

    // Ids must be unique within a kind: a promotion and an achievement may share one. The first
    // file keeps the id, and each later one is reported with the first one's name.
    void CheckId(const std::string& kind, const std::string& id, const std::string& file, int line) {
        if (id.empty()) return Report(file, line, "the \"Id\" is missing");
        const auto [owner, isNew] = idOwners.try_emplace(kind + " " + id, Owner{file, line});
        if (!isNew) Report(file, line, "\"" + owner->second.file + "\" has the same \"Id\"");
    }

    void CheckRecord(const Record& record) {
        const std::string file = record.Path() + ".json";
        const std::string& className = record.Class().name;
        // A base that its index also lists is used by the game itself, so it gets the full check.
        const bool isOnlyBase = bases.contains(record.Path()) && !IsListed(record.Path(), className);
        if (isOnlyBase) return;  // a base may be incomplete

        if (const auto* known = dynamic_cast<const HasUUID*>(&record))
            CheckId(className, known->GetUUID(), file, std::max(idLines[file], 1));
        if (ConfigIndexManager::IsIndexedType(className)) CheckListed(file, record.Path(), className);
        if (className == "ConfigAssetIndex") CheckIndex(file, record.Path());

        std::vector<std::string> complaints;
        // The record's own rules come last, so a record that is just a base isn't held to them.
        record.Check(complaints);
        for (std::string& complaint : complaints) Report(file, 1, std::move(complaint));
    }

    static bool IsListed(const std::string& path, const std::string& className) {
        const auto files = ConfigIndexManager::GetIndexedFiles(className);
        return std::find(files.begin(), files.end(), path) != files.end();
    }

    // The class needs an index; callers make sure of that, or the message would name none.
    void CheckListed(const std::string& file, const std::string& path, const std::string& className) {
        if (!IsListed(path, className))
            Report(file, 1,
                   "the game won't find it: \"" + ConfigIndexManager::GetIndexFileForType(className) +
                       "\" doesn't list it");
    }

    /// Whatever an index lists must exist and be of its class.
    void CheckIndex(const std::string& file, const std::string& indexPath) {
        std::string className;
        // Looks the table up backwards: it tries the registered classes until the end and keeps
        // the one whose index has this path.
        for (const engine::ClassInfo* info : engine::ClassInfo::All())
            if (ConfigIndexManager::GetIndexFileForType(info->name) == indexPath) className = info->name;
        if (className.empty()) return Report(file, 1, "no class of configuration has this index");
        // Takes the paths from the raw reading, where each still has its line, so the fault points
        // at the entry itself.
        for (const auto& [path, line] : indexLines[file])
            if (!IsOfClass(path, className))
                Report(file, line, "\"" + path + "\" isn't there, or is no " + className);
    }

    // Shared by all loading in this check; Problems is read from it once everything has been
    // loaded.
    engine::Assets assets;
    ContentReport report;
    std::vector<std::shared_ptr<Record>> records;
    std::set<std::string> bases;  // paths of records that others build on
    /// Content that the player sees only when another file refers to it.
    struct Need {
        std::string path, complaint;
    };
    // A later need for the same file replaces the earlier one.
    std::map<std::string, Need> needed;  // by file
    std::set<std::string> named;         // all texts of all files but the indexes
    // By file. Asking with [] adds a 0 for files without an id.
    std::map<std::string, int> idLines;
    // By index file, then by listed path. A path listed twice keeps the later line; the repetition
    // itself is reported by ConfigAssetIndex::Check.
    std::map<std::string, std::map<std::string, int>> indexLines;
    // The key is the kind, a space and the id.
    std::map<std::string, Owner> idOwners;
};

}  // namespace

// A text that starts with "@" refers to an entry of the text table: "@Shop" looks up "Shop". Goes
// through lists and members at any depth and reports each reference without an entry at its own
// place.
void ReportMissingTexts(const Json& json, const engine::FieldReader& reader) {
    if (json.Text().starts_with('@') && !TextTable::FindText(json.Text().substr(1)))
        reader.Report(json, "there is no text \"" + json.Text() + "\"");
    for (const Json& item : json.Items()) ReportMissingTexts(item, reader);
    for (const auto& [name, value] : json.Members()) ReportMissingTexts(value, reader);
}

bool IsOfClass(const std::string& path, std::string_view className) {
    // If a record is there, its class decides and no template is tried. Names are compared
    // exactly, so a derived class doesn't pass for its base.
    if (const auto record = engine::Assets::TryLoad<Record>(path)) return record->Class().name == className;
    const auto made = engine::Assets::TryLoad<Template>(path);
    const auto isIt = [&](const auto& component) { return component->Class().name == className; };
    // Looks at the components on the root alone, not at those of its children.
    return made && std::ranges::any_of(made->Root().Components(), isIt);
}

ContentReport CheckContent() { return ContentCheck().Run(); }

std::string ContentReport::Text() const {
    std::string text;
    for (const engine::Fault& fault : faults) text += fault.Text() + "\n";
    // Adds the plural: 1 gives "1 asset", while 0 and 3 give "0 faults" and "3 faults".
    const auto count = [](auto number, const char* one) {
        return std::to_string(number) + " " + one + (number == 1 ? "" : "s");
    };
    return text + count(assetCount, "asset") + ", " + count(faults.size(), "fault") + "\n";
}

}  // namespace velmora
