/*
 * Turns a record's JSON file into an object of the class it names. The base is loaded first, since
 * it can supply both the class and the starting values; the file's own fields are read on top, and
 * afterLoading runs last.
 */
#include "engine/Record.h"

namespace engine {

namespace {

std::shared_ptr<Asset> LoadRecord(const std::string& file, const std::string& path, Faults& faults) {
    const auto json = ReadJsonFile(file, path + ".json", faults);
    if (!json) return nullptr;
    FieldReader reader(path + ".json", faults);

    std::shared_ptr<Record> base;
    if (const Json* inherited = json->Find("base")) {
        FieldTraits<std::shared_ptr<Record>>::Read(base, *inherited, reader);
        if (!base) return nullptr;
        if (Assets::Current().IsLoading(RecordFiles(), inherited->Text()))
            reader.Report(*inherited,
                          "\"" + inherited->Text() + "\" needs this one, so it can't be its base");
    }
    const Json& type = (*json)["type"];
    // A file with a base may leave out "type" and gets the class of its base; a "type" that is
    // given wins.
    const ClassInfo* info = base && type.Is(Json::Kind::Null) ? &base->Class() : ClassInfo::Find(type.Text());
    if (!info || !info->makeRecord) {
        reader.Report(*json, "\"type\" must name a class of records, not \"" + type.Text() + "\"");
        return nullptr;
    }

    std::shared_ptr<Record> record = info->makeRecord();
    Assets::Current().Announce(RecordFiles(), path, record);
    if (base && &base->Class() == info) {
        FieldCopier copier;
        copier.inherits = true;
        info->fields().Copy(record.get(), base.get(), copier);
    } else if (base) {
        reader.Report(*json, "\"base\" is of another class");
    }
    // "type" and "base" steer the loading and aren't fields of the class, so the field reader
    // doesn't get them.
    Json fields = Json::Object();
    for (const auto& [name, value] : json->Members())
        if (name != "type" && name != "base") fields.Append(name, value);
    info->fields().Read(record.get(), fields, reader, !base);
    info->afterLoading(*record);
    return record;
}

}  // namespace

const AssetClass& RecordFiles() {
    static const AssetClass type{"record", "", {".json"}, LoadRecord};
    return type;
}

void Record::ReleaseReferences() {
    FieldCopier copier;
    // Copies a newly made record over this one, so that shared pointers among the listed fields
    // are let go.
    info->fields().Copy(this, info->makeRecord().get(), copier);
}

}  // namespace engine
