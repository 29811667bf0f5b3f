/*
 * Loads, writes and copies objects by following the list of their class's fields. The list holds
 * offsets, not addresses: Add() measures them on a sample object, and Read(), Write() and Copy()
 * apply them to any object of that same class. Each value goes to its FieldType, which for a
 * record inside a record leads to another FieldList. A fault doesn't end the reading of an object;
 * it goes to the reader, and the next field follows.
 */
#include "engine/Fields.h"

#include <algorithm>
#include <cstring>

namespace engine {

void FieldReader::Report(const Json& where, std::string what) const {
    // Lenient reading has no list of faults, so the message is dropped.
    if (faults) faults->push_back({file, where.Line(), std::move(what)});
}

std::shared_ptr<void> FieldType::Make() const {
    // The deleter keeps a plain pointer to this type, which stays valid because FieldTypeOf()
    // holds its instance in a static.
    return {New(), [this](void* value) { Delete(value); }};
}

FieldList::Field& FieldList::Add(const char*& names, const void* member, const FieldType& type) {
    // From "Fill, Label" this takes "Fill" and leaves names at "Label" for the next member. The
    // returned reference holds only until the next Add(), which may move the fields.
    const std::string name(names, std::strcspn(names, ","));
    names += name.size();
    names += std::strspn(names, ", ");
    return fields.emplace_back(Field{name, static_cast<const char*>(member) - object, &type});
}

const FieldList::Field* FieldList::Find(std::string_view name) const {
    const auto found =
        std::find_if(fields.begin(), fields.end(), [&](const Field& field) { return field.name == name; });
    return found == fields.end() ? nullptr : &*found;
}

void FieldList::Read(void* target, const Json& json, FieldReader& reader, bool fresh) const {
    if (!json.Is(Json::Kind::Object)) return reader.Report(json, "an object in { } belongs here");
    for (const auto& [name, value] : json.Members())
        if (!ReadPath(target, name, value, reader)) reader.Report(value, "unknown field \"" + name + "\"");
    // An object that already has inherited values isn't fresh, and may leave required fields out.
    if (!fresh || !reader.IsStrict()) return;
    for (const Field& field : fields)
        if (field.required && !json.Find(field.name))
            reader.Report(json, "the field \"" + field.name + "\" is missing");
}

bool FieldList::ReadPath(void* target, std::string_view path, const Json& json, FieldReader& reader) const {
    if (const Field* field = Find(path)) {
        field->type->Read(static_cast<char*>(target) + field->offset, json, reader);
        return true;
    }
    // "Config.Speed" changes one value of an inherited record.
    const size_t dot = path.find('.');
    if (dot == std::string_view::npos) return false;
    const Field* field = Find(path.substr(0, dot));
    if (!field) return false;
    // Only the first dot is split off: for "A.B.C", the type of A looks for "B.C" in its own list.
    // A type that isn't a record answers false.
    return field->type->ReadPath(static_cast<char*>(target) + field->offset, path.substr(dot + 1), json,
                                 reader);
}

Json FieldList::Write(const void* source) const {
    Json object = Json::Object();
    for (const Field& field : fields)
        object.Append(field.name, field.type->Write(static_cast<const char*>(source) + field.offset));
    return object;
}

void FieldList::Copy(void* target, const void* source, FieldCopier& copier) const {
    for (const Field& field : fields) {
        if (field.own && copier.inherits) continue;
        field.type->Copy(static_cast<char*>(target) + field.offset,
                         static_cast<const char*>(source) + field.offset, copier);
    }
}

void ReadBool(bool& field, const Json& json, FieldReader& reader) {
    // Received JSON may also have 0 or 1.
    if (json.Is(Json::Kind::Bool))
        field = json.Bool();
    else if (!reader.IsStrict() && json.IsNumber())
        field = json.Double() != 0;
    else
        reader.Report(json, "true or false belongs here");
}

void ReadText(std::string& field, const Json& json, FieldReader& reader) {
    if (json.Is(Json::Kind::Text))
        field = json.Text();
    else
        reader.Report(json, "a text in quotes belongs here");
}

bool ReadNumber(double& field, const Json& json, FieldReader& reader) {
    if (json.IsNumber())
        field = json.Double();
    else
        reader.Report(json, "a number belongs here");
    return json.IsNumber();
}

bool ReadInteger(int64_t& field, const Json& json, FieldReader& reader, int64_t low, int64_t high) {
    const bool whole = json.Is(Json::Kind::Integer) || (json.IsNumber() && !reader.IsStrict());
    // This is set even when the result is false, so callers pass a local and use it only on true.
    // For an 8-bit unsigned field the range is 0 to 255, and 300 is reported as not fitting.
    field = json.Long();
    if (whole && field >= low && field <= high) return true;
    reader.Report(json, whole ? "this number doesn't fit here" : "a whole number belongs here");
    return false;
}

void ReportUnknownValue(const Json& json, FieldReader& reader) {
    reader.Report(json, json.Is(Json::Kind::Text) ? "unknown value \"" + json.Text() + "\""
                                                  : "the name of a value belongs here");
}

}  // namespace engine
