#pragma once

// A stored record lists its fields once for its binary form and once for its JSON form, and each list both
// writes and reads. So what was written always reads back:
//
//     void Statistics::Ship::Fields(BinaryFields& f) {
//         const int version = f.Version(2);
//         f(Scrap, Fragments);
//         if (version >= 2) f(ConvertedScrap);
//     }
//     void Statistics::Ship::Fields(JsonFields& f) {
//         f("scrap", Scrap), f("fragments", Fragments), f("convertedScrap", ConvertedScrap);
//     }
//
// Reading binary forms: fields that an older version lacks keep their value; an unknown version, an
// impossible count or a doubled key fails the stream. Reading JSON: a missing or null member keeps the
// field's value (but a time becomes 1970-01-01), a member of the wrong kind or a doubled key makes the whole
// record invalid.

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "core/DataStream.h"
#include "core/DateTimeUtil.h"
#include "core/OrderedMap.h"
#include "engine/Json.h"
#include "gamedb/JsonRecords.h"

namespace velmora::transaction::db {

/// The whole text as a decimal number of 32 bits; none when it is anything else.
std::optional<int32_t> ParseInt(std::string_view text);

/// The value when it is there and of that type, else the fallback.
template <class T>
T ValueOr(const GenericValue* value, T fallback) {
    const T* typed = value ? std::get_if<T>(value) : nullptr;
    return typed ? *typed : fallback;
}

class BinaryFields {
public:
    /// Writing doesn't change the record. The const_cast is needed since the same Fields also reads.
    template <class Record>
    static void Write(DataStream& stream, const Record& record) {
        BinaryFields fields(stream, false);
        const_cast<Record&>(record).Fields(fields);
    }
    template <class Record>
    static void Read(DataStream& stream, Record& record) {
        BinaryFields fields(stream, true);
        record.Fields(fields);
    }
    /// The same for a transaction of the log. Here the last value counts when a key occurs twice: a failure
    /// would lose this transaction and all that follow it.
    template <class Record>
    static void ReadTransaction(DataStream& stream, Record& record) {
        BinaryFields fields(stream, true);
        fields.lastKeyCounts = true;
        record.Fields(fields);
    }

    /// Writes and returns the newest version, or reads the stored one. Returns 0, and fails the stream, when
    /// the stored version is unknown. A record whose fields can change begins with its version.
    int Version(int newest);
    template <class... Values>
    requires(!std::is_array_v<Values> && ...) void operator()(Values&... values) { (Value(values), ...); }
    /// For lists that serve both forms and name each field's JSON key: the binary form ignores the key.
    template <class Field>
    void operator()(const char*, Field&& field) {
        Value(field);
    }
    /// Writes or reads a list's length. Fails if it exceeds the bytes left: each entry has at least one.
    int32_t Count(size_t count);

    bool IsReading() const { return reading; }
    bool Failed() const { return stream.Failed(); }
    void Fail() { stream.Fail(); }

private:
    BinaryFields(DataStream& stream, bool reading) : stream(stream), reading(reading) {}

    template <class Plain>
    void Value(Plain& value);
    template <class Item>
    void Value(std::vector<Item>& list);
    template <class Key, class Item>
    void Value(OrderedMap<Key, Item>& map);
    void ReadKey(std::string& key);
    template <class Key>
    void ReadKey(Key& key) {
        Value(key);
    }

    DataStream& stream;
    bool reading;
    bool lastKeyCounts = false;
};

class JsonFields {
public:
    using Json = engine::Json;

    template <class Record>
    static Json Write(const Record& record) {
        return Write(record, Json::Object(), false);
    }
    /// The same, appended to the object's existing members. Numeric keys of dictionaries stay numbers.
    template <class Record>
    static Json WriteNumbered(const Record& record, Json object) {
        return Write(record, std::move(object), true);
    }
    /// False when something in it doesn't fit; the record is then half filled.
    template <class Record>
    static bool Read(const Json& json, Record& record) {
        JsonFields fields(nullptr, &json, false);
        if (!json.Is(Json::Kind::Object)) return false;
        record.Fields(fields);
        return fields.valid;
    }

    /// Times are whole Unix seconds. A dictionary is a list of {k, v}, its numeric keys being decimal texts;
    /// entries whose key is no number are skipped.
    template <class Type>
    void operator()(const char* name, Type&& value) {
        if (target) return target->Append(name, ToJson(value));
        const Json& json = (*source)[name];
        if (!json.Is(Json::Kind::Null))
            valid &= FromJson(json, value);
        else if constexpr (std::is_same_v<std::remove_reference_t<Type>, engine::DateTime>)
            value = util::DateTimeUtil::kUnixStart;  // a missing time counts as 0 seconds
        else if constexpr (requires(JsonFields fields) { value.Fields(fields); })
            Read(Json::Object(), value);
    }
    /// A member that must be present, or the record is invalid.
    template <class Type>
    void Required(const char* name, Type&& value) {
        if (source && (*source)[name].Is(Json::Kind::Null)) Fail();
        (*this)(name, value);
    }
    /// A dictionary whose keys are written as numbers. Reading takes either form.
    template <class Item>
    void Numbered(const char* name, OrderedMap<int32_t, Item>& map) {
        const bool before = std::exchange(numericKeys, true);
        (*this)(name, map);
        numericKeys = before;
    }
    /// A member that repeats another field of the record. It is written, but never read.
    template <class Type>
    void Copy(const char* name, const Type& value) {
        if (target) target->Append(name, ToJson(value));
    }
    /// {name: {"data": ...}}, the usual place of a dictionary.
    template <class Type>
    void Data(const char* name, Type& value) {
        Inside(name, [&](JsonFields& inner) { inner("data", value); });
    }
    /// Fields of this record that are nested in an object of their own in the JSON.
    template <class List>
    void Inside(const char* name, List list);

    bool IsReading() const { return source; }
    void Fail() { valid = false; }

private:
    JsonFields(Json* target, const Json* source, bool numericKeys)
        : target(target), source(source), numericKeys(numericKeys) {}

    template <class Record>
    static Json Write(const Record& record, Json json, bool numericKeys) {
        JsonFields fields(&json, nullptr, numericKeys);
        const_cast<Record&>(record).Fields(fields);
        return json;
    }

    template <class Type>
    Json ToJson(const Type& value) const;
    template <class Item>
    Json ToJson(const std::vector<Item>& list) const;
    template <class Key, class Item>
    Json ToJson(const OrderedMap<Key, Item>& map) const;

    template <class Type>
    static bool FromJson(const Json& json, Type& value);
    template <class Item>
    static bool FromJson(const Json& json, std::vector<Item>& list);
    template <class Key, class Item>
    static bool FromJson(const Json& json, OrderedMap<Key, Item>& map);

    Json* target;
    const Json* source;
    bool numericKeys;
    bool valid = true;
};

// ---------------------------------------------------------------------------------------------------------

template <class Plain>
void BinaryFields::Value(Plain& value) {
    if constexpr (requires { value.Fields(*this); }) {
        value.Fields(*this);
    } else if constexpr (std::is_enum_v<Plain>) {
        auto number = static_cast<int32_t>(value);
        Value(number);
        value = static_cast<Plain>(number);
    } else if constexpr (std::is_same_v<Plain, GenericValue>) {
        if (reading)
            value = stream.ReadGenericObject();
        else
            stream.WriteGenericObject(value);
    } else if (!reading) {
        stream.Write(value);
    } else if constexpr (std::is_same_v<Plain, uint8_t>) {
        value = stream.ReadByte();
    } else if constexpr (std::is_same_v<Plain, bool>) {
        value = stream.ReadBool();
    } else if constexpr (std::is_same_v<Plain, int32_t>) {
        value = stream.ReadInt();
    } else if constexpr (std::is_same_v<Plain, int64_t>) {
        value = stream.ReadLong();
    } else if constexpr (std::is_same_v<Plain, uint64_t>) {
        value = stream.ReadULong();
    } else if constexpr (std::is_same_v<Plain, float>) {
        value = stream.ReadFloat();
    } else if constexpr (std::is_same_v<Plain, double>) {
        value = stream.ReadDouble();
    } else if constexpr (std::is_same_v<Plain, std::string>) {
        value = stream.ReadText();
    } else if constexpr (std::is_same_v<Plain, NullableText>) {
        value = stream.ReadString();
    } else {
        static_assert(std::is_same_v<Plain, engine::DateTime>, "this type has no binary form");
        value = stream.ReadDateTime();
    }
}

template <class Item>
void BinaryFields::Value(std::vector<Item>& list) {
    const int32_t count = Count(list.size());
    if (reading) list.clear();
    for (int32_t i = 0; i < count && !Failed(); ++i) Value(reading ? list.emplace_back() : list[i]);
}

template <class Key, class Item>
void BinaryFields::Value(OrderedMap<Key, Item>& map) {
    const int32_t count = Count(map.Size());
    if (!reading) {
        for (auto& [key, item] : map) (*this)(key, item);
        return;
    }
    map.Clear();
    for (int32_t i = 0; i < count && !Failed(); ++i) {
        Key key{};
        ReadKey(key);
        if (!lastKeyCounts && map.Has(key)) return Fail();
        Value(map[key]);
    }
}

template <class List>
void JsonFields::Inside(const char* name, List list) {
    if (target) {
        Json json = Json::Object();
        JsonFields inner(&json, nullptr, numericKeys);
        list(inner);
        return target->Append(name, std::move(json));
    }
    const Json& json = (*source)[name];
    if (json.Is(Json::Kind::Null)) return;
    JsonFields inner(nullptr, &json, false);
    list(inner);
    valid &= inner.valid && json.Is(Json::Kind::Object);
}

template <class Type>
engine::Json JsonFields::ToJson(const Type& value) const {
    if constexpr (requires { value.ToJson(); })
        return value.ToJson();
    else if constexpr (requires(Type record, JsonFields fields) { record.Fields(fields); })
        return Write(value, Json::Object(), numericKeys);
    else
        return WriteJson(value);
}

template <class Item>
engine::Json JsonFields::ToJson(const std::vector<Item>& list) const {
    Json json = Json::List();
    for (const Item& item : list) json.Add(ToJson(item));
    return json;
}

template <class Key, class Item>
engine::Json JsonFields::ToJson(const OrderedMap<Key, Item>& map) const {
    Json json = Json::List();
    for (const auto& [key, item] : map) {
        Json k = WriteJson(key);
        if (!numericKeys && k.IsNumber()) k = std::to_string(k.Int());
        json.Add(Json::Object({{"k", std::move(k)}, {"v", ToJson(item)}}));
    }
    return json;
}

template <class Item>
bool JsonFields::FromJson(const Json& json, std::vector<Item>& list) {
    if (!json.Is(Json::Kind::List)) return false;
    list.clear();
    for (const Json& item : json.Items())
        if (!FromJson(item, list.emplace_back())) return false;
    return true;
}

template <class Key, class Item>
bool JsonFields::FromJson(const Json& json, OrderedMap<Key, Item>& map) {
    if (!json.Is(Json::Kind::List)) return false;
    map.Clear();
    for (const Json& pair : json.Items()) {
        Key key{};
        if constexpr (std::is_same_v<Key, std::string>) {
            if (!pair["k"].Is(Json::Kind::Text)) return false;
            key = pair["k"].Text();
        } else {
            const Json& number = pair["k"];
            const auto parsed = number.IsNumber() ? number.Int() : ParseInt(number.Text());
            if (!parsed) continue;
            key = static_cast<Key>(*parsed);
        }
        if (map.Has(key)) return false;
        if (Item& item = map[key]; !pair["v"].Is(Json::Kind::Null) && !FromJson(pair["v"], item))
            return false;
    }
    return true;
}

template <class Type>
bool JsonFields::FromJson(const Json& json, Type& value) {
    if constexpr (requires { value.FromJson(json); })
        return value.FromJson(json);
    else if constexpr (requires(JsonFields fields) { value.Fields(fields); })
        return Read(json, value);
    else
        return ReadJson(json, value);
}

}  // namespace velmora::transaction::db
