/*
 * Turns values into JSON and reads them back, with small records standing in for what one JSON
 * number or text can't carry. 64-bit integers pass through jsonlong, a GenericValue through
 * GenericObjectJson, whose tag says which member counts, and times through 32-bit seconds. Readers
 * check the JSON's kind first. The records are read member by member until one doesn't fit, while
 * readers that need a record or number in between assign the caller's value only after success.
 */
#include "gamedb/JsonRecords.h"

#include "core/DateTimeUtil.h"

namespace velmora::transaction {

using engine::Json;
namespace DateTimeUtil = util::DateTimeUtil;

namespace {

/// Reads a member of a record: a missing one keeps its default.
template <class T>
bool ReadMember(const Json& json, const char* key, T& value) {
    const Json* member = json.Find(key);
    return !member || ReadJson(*member, value);
}

}  // namespace

jsonlong jsonlong::From(uint64_t value) {
    // Both halves are stored as signed numbers: 5000000000 becomes h = 1 and l = 705032704, while
    // 4294967295 becomes h = 0 and l = -1.
    return {static_cast<int32_t>(value >> 32), static_cast<int32_t>(value), 1};
}

// Takes the same bits as the unsigned form and differs only in u: -1 becomes h = -1, l = -1, u =
// 0.
jsonlong jsonlong::From(int64_t value) {
    jsonlong halves = From(static_cast<uint64_t>(value));
    halves.u = 0;
    return halves;
}

uint64_t jsonlong::ULongValue() const {
    // The inner casts to uint32_t matter for negative halves. With h = 1 and l = -1 the result is
    // 8589934591; without the cast, l would be sign-extended and set all upper bits. The u half
    // isn't consulted.
    return static_cast<uint64_t>(static_cast<uint32_t>(h)) << 32 | static_cast<uint32_t>(l);
}

GenericObjectJson GenericObjectJson::From(const GenericValue& value) {
    GenericObjectJson json;
    // The tag is the variant's index, so the alternatives of GenericValue must keep their order:
    // Value() expects bool at 1, int32_t at 2, a time at 3, double at 4 and text at 5.
    json.c = static_cast<uint8_t>(value.index());
    if (const auto* flag = std::get_if<bool>(&value)) json.vb = *flag;
    if (const auto* number = std::get_if<int32_t>(&value)) json.vi = *number;
    // Times share vi with plain integers, so only the tag tells them apart.
    if (const auto* time = std::get_if<engine::DateTime>(&value)) json.vi = DateTimeUtil::ToUnixtime(*time);
    if (const auto* number = std::get_if<double>(&value)) json.vd = *number;
    if (const auto* text = std::get_if<std::string>(&value)) json.vs = *text;
    return json;
}

GenericValue GenericObjectJson::Value() const {
    switch (c) {
        case 1:
            return vb;
        case 2:
            return vi;
        case 3:
            return DateTimeUtil::FromUnixtime(vi);
        case 4:
            return vd;
        case 5:
            // This is the default of vs, so a record tagged as text whose "vs" member is missing
            // yields no value.
            if (vs != "<EMPTY>") return vs;
            return {};
        default:
            // Tag 0 and unknown tags give an empty value instead of an error.
            return {};
    }
}

Json WriteJson(const jsonlong& value) {
    return Json::Object({{"h", value.h}, {"l", value.l}, {"u", value.u}});
}

Json WriteJson(const GenericObjectJson& value) {
    return Json::Object({{"c", static_cast<int>(value.c)},
                         {"vb", value.vb},
                         {"vi", value.vi},
                         {"vs", value.vs},
                         {"vd", value.vd}});
}

Json WriteJson(const NullableText& value) { return value ? Json(*value) : Json(); }
Json WriteJson(engine::DateTime value) { return DateTimeUtil::ToUnixtime(value); }

bool ReadJson(const Json& json, jsonlong& value) {
    return json.Is(Json::Kind::Object) && ReadMember(json, "h", value.h) && ReadMember(json, "l", value.l) &&
           ReadMember(json, "u", value.u);
}

bool ReadJson(const Json& json, GenericObjectJson& value) {
    return json.Is(Json::Kind::Object) && ReadMember(json, "c", value.c) &&
           ReadMember(json, "vb", value.vb) && ReadMember(json, "vi", value.vi) &&
           ReadMember(json, "vs", value.vs) && ReadMember(json, "vd", value.vd);
}

bool ReadJson(const Json& json, NullableText& value) {
    if (json.Is(Json::Kind::Text))
        value = json.Text();
    else if (json.Is(Json::Kind::Null))
        value.reset();
    else
        return false;
    return true;
}

bool ReadJson(const Json& json, std::string& value) {
    // Null is read as an empty text, since std::string can't tell the two apart.
    if (!json.Is(Json::Kind::Text) && !json.Is(Json::Kind::Null)) return false;
    value = json.Text();
    return true;
}

bool ReadJson(const Json& json, engine::DateTime& value) {
    // Reading through a local keeps the caller's time on failure. Numbers that don't fit into 32
    // bits are refused by the integer template.
    int32_t seconds = 0;
    if (!ReadJson(json, seconds)) return false;
    value = DateTimeUtil::FromUnixtime(seconds);
    return true;
}

bool ReadJson(const Json& json, GenericValue& value) {
    // Starting from a fresh record means that absent members take its defaults, not parts of the
    // caller's old value.
    GenericObjectJson record;
    if (!ReadJson(json, record)) return false;
    value = record.Value();
    return true;
}

}  // namespace velmora::transaction
