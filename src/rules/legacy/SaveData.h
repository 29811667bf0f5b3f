#pragma once

// A savegame from before there was a database, in all versions that players may still have. Each version
// lists only the fields that it added, and inherits the others. Where a field changed its type, the new
// version starts a list of its own, and its TakeOver converts the old fields:
//
//     struct SaveData_v07 : Next<SaveData_v06> {
//         void Fields(auto& f) { Next::Fields(f), f("ShipFragments", ShipFragments); }
//         OrderedMap<std::string, int32_t> ShipFragments;
//     };
//     struct SaveData_v08 {
//         using Before = SaveData_v07;
//         static constexpr int kVersion = 8;
//         void TakeOver(const SaveData_v07& before);
//         ...
//
// ConvertSaveGame<SaveData_v10>(savegame) reads whichever version the file holds, and converts it step by
// step to that one. If a version has a Tidy(), it is called whether the record was read or converted.

#include <cstdlib>
#include <string>
#include <type_traits>

#include "core/CopyData.h"
#include "core/OrderedMap.h"
#include "engine/Fields.h"
#include "engine/Time.h"

namespace engine {

template <>
struct FieldTraits<DateTime> : PlainFieldTraits<DateTime> {
    static void Read(DateTime& field, const Json& json, FieldReader&) {
        const int64_t ticks = json["ticks"].Long();
        if (ticks >= 0 && ticks <= DateTime::Max().ticks) field = DateTime(ticks);
    }
    static Json Write(const DateTime& field) { return Json::Object({{"ticks", field.ticks}}); }
};

template <class Key, class Value>
struct FieldTraits<velmora::OrderedMap<Key, Value>> : PlainFieldTraits<velmora::OrderedMap<Key, Value>> {
    static void Read(velmora::OrderedMap<Key, Value>& field, const Json& json, FieldReader& reader) {
        if (!json.Is(Json::Kind::List)) return;
        field.Clear();
        for (const Json& entry : json.Items()) {
            if (entry.Items().size() != 2) continue;
            Key key{};
            FieldTraits<Key>::Read(key, entry.Items()[0], reader);
            FieldTraits<Value>::Read(field[key], entry.Items()[1], reader);
        }
    }
    static Json Write(const velmora::OrderedMap<Key, Value>&) { return {}; }  // only read
};

}  // namespace engine

namespace velmora::savegame {

/// The version that follows `Previous` and inherits its fields.
template <class Previous>
struct Next : Previous {
    using Before = Previous;
    static constexpr int kVersion = Previous::kVersion + 1;
};

/// The version that a savegame has; 0 when it is none.
inline int VersionOf(const engine::Json& savegame) {
    constexpr std::string_view mark = "SaveData_v";
    const std::string& name = savegame["class"].Text();
    const size_t place = name.rfind(mark);
    return place == std::string::npos ? 0 : std::atoi(name.c_str() + place + mark.size());
}

template <class Record>
Record ConvertVersion(const engine::Json& savegame, int version) {
    Record record;
    if (version == Record::kVersion) {
        engine::ReadRecord(record, savegame);
    } else if constexpr (requires { typename Record::Before; }) {
        const auto before = ConvertVersion<typename Record::Before>(savegame, version);
        if constexpr (std::is_base_of_v<typename Record::Before, Record>)
            static_cast<typename Record::Before&>(record) = before;
        else
            util::GameUtil::CopyData(before, record);
        if constexpr (requires { record.TakeOver(before); }) record.TakeOver(before);
    }
    if constexpr (requires { &Record::Tidy; }) record.Tidy();
    return record;
}

/// Converts commands of the old type to the new one, under the same keys.
template <class Old, class New, class Renew>
void MoveCommands(OrderedMap<std::string, Old>& from, OrderedMap<std::string, New>& to, Renew renew) {
    for (const auto& [key, command] : from)
        if (!to.Has(key)) to[key] = renew(command);
    from.Clear();
}

inline const engine::Json& UnwrapData(const engine::Json& savegame) {
    return savegame.Find("Data") ? savegame["Data"] : savegame;
}

/// Whether it is a savegame of a version up to this one.
template <class Newest>
bool CanConvert(const engine::Json& savegame) {
    const int version = VersionOf(UnwrapData(savegame));
    return version >= 1 && version <= Newest::kVersion;
}

/// What can't be converted gives a new player's record.
template <class Newest>
Newest ConvertSaveGame(const engine::Json& savegame) {
    const engine::Json& data = UnwrapData(savegame);
    return CanConvert<Newest>(savegame) ? ConvertVersion<Newest>(data, VersionOf(data)) : Newest();
}

}  // namespace velmora::savegame
