#pragma once

// What most transactions have in common, so that one more kind costs only what is special about it. A class
// lists its fields in the order in which they are stored, each with its JSON key; that list writes and reads
// the log's record and the JSON:
//
//     class UseBountyRushTransaction : public TransactionOf<UseBountyRushTransaction> {
//     public:
//         void Fields(auto& f) { f("it", item), f("co", rushCount); }
//         bool CheckPreConditions(const TransactionDB& db) const override;
//         void Apply(TransactionDB& db, bool reApply) override;
//     private:
//         ItemTypes item = ItemTypes::None;
//         int32_t rushCount = 0;
//     };
//
// Where the JSON has other fields, or another order, give BinaryFields and JsonFields instead of Fields.
// Entries of lists are small structs with such lists of their own. Enumerations and int32_t take 4 bytes;
// NullableText keeps a missing text apart from an empty one. The wrappers below name the exceptions.

#include <concepts>
#include <cstdint>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "core/DataStream.h"
#include "core/DateTimeUtil.h"
#include "core/OrderedMap.h"
#include "gamedb/JsonRecords.h"
#include "gamedb/TransactionV1.h"

namespace velmora::transaction {

/// An enumeration that is stored in one byte.
template <class Enum>
struct AsByte {
    Enum& value;
    explicit AsByte(Enum& value) : value(value) {}
};

/// A dictionary whose JSON entries don't call their parts "k" and "v".
template <class K, class V>
struct Pairs {
    OrderedMap<K, V>& map;
    const char *key, *value;
    Pairs(OrderedMap<K, V>& map, const char* key, const char* value) : map(map), key(key), value(value) {}
};

/// The same, where the key is an enumeration that is stored in one byte.
template <class K, class V>
struct ByteKeyPairs {
    OrderedMap<K, V>& map;
    const char *key, *value;
    ByteKeyPairs(OrderedMap<K, V>& map, const char* key, const char* value)
        : map(map), key(key), value(value) {}
};

/// A time whose JSON keeps the parts of a second.
struct ExactSeconds {
    engine::DateTime& time;
    explicit ExactSeconds(engine::DateTime& time) : time(time) {}
};

namespace fields {

template <class T, class Walker>
concept HasFields = requires(T& object, Walker& walker) {
    object.Fields(walker);
};

template <class T, class Walker>
void WalkBinary(T& object, Walker& walker) {
    if constexpr (HasFields<T, Walker>)
        object.Fields(walker);
    else
        object.BinaryFields(walker);
}

template <class T, class Walker>
void WalkJson(T& object, Walker& walker) {
    if constexpr (HasFields<T, Walker>)
        object.Fields(walker);
    else
        object.JsonFields(walker);
}

class BinaryWriter {
public:
    explicit BinaryWriter(DataStream& stream) : stream(stream) {}

    template <class T>
    void operator()(const char*, T&& field) {
        Put(field);
    }
    template <class T>
    void operator()(T&& field) {
        Put(field);
    }
    void JsonOnly(const char*, const auto&) {}

private:
    template <class T>
    void Put(T& value) {
        if constexpr (std::is_enum_v<T>)
            stream.Write(static_cast<int32_t>(value));
        else if constexpr (std::same_as<std::remove_const_t<T>, GenericValue>)
            stream.WriteGenericObject(value);
        else if constexpr (requires { stream.Write(value); })
            stream.Write(value);
        else
            WalkBinary(value, *this);
    }
    template <class Enum>
    void Put(AsByte<Enum>& field) {
        stream.Write(static_cast<uint8_t>(field.value));
    }
    void Put(ExactSeconds& field) { stream.Write(field.time); }
    template <class K, class V>
    void Put(OrderedMap<K, V>& map) {
        stream.Write(static_cast<int32_t>(map.Size()));
        for (auto& [key, value] : map) Put(key), Put(value);
    }
    template <class K, class V>
    void Put(Pairs<K, V>& field) {
        Put(field.map);
    }
    template <class K, class V>
    void Put(ByteKeyPairs<K, V>& field) {
        stream.Write(static_cast<int32_t>(field.map.Size()));
        for (auto& [key, value] : field.map) stream.Write(static_cast<uint8_t>(key)), Put(value);
    }
    template <class T>
    void Put(std::vector<T>& list) {
        stream.Write(static_cast<int32_t>(list.size()));
        for (T& entry : list) Put(entry);
    }

    DataStream& stream;
};

/// Reads what BinaryWriter wrote. Counts that the rest of the record can't hold fail the stream.
class BinaryReader {
public:
    explicit BinaryReader(DataStream& stream) : stream(stream) {}

    template <class T>
    void operator()(const char*, T&& field) {
        Get(field);
    }
    template <class T>
    void operator()(T&& field) {
        Get(field);
    }
    void JsonOnly(const char*, const auto&) {}

private:
    void Get(uint8_t& value) { value = stream.ReadByte(); }
    void Get(bool& value) { value = stream.ReadBool(); }
    void Get(int32_t& value) { value = stream.ReadInt(); }
    void Get(int64_t& value) { value = stream.ReadLong(); }
    void Get(uint64_t& value) { value = stream.ReadULong(); }
    void Get(float& value) { value = stream.ReadFloat(); }
    void Get(double& value) { value = stream.ReadDouble(); }
    void Get(NullableText& value) { value = stream.ReadString(); }
    void Get(std::string& value) { value = stream.ReadText(); }
    void Get(engine::DateTime& value) { value = stream.ReadDateTime(); }
    void Get(GenericValue& value) { value = stream.ReadGenericObject(); }
    void Get(ExactSeconds& field) { Get(field.time); }
    template <class Enum>
    void Get(AsByte<Enum>& field) {
        field.value = static_cast<Enum>(stream.ReadByte());
    }
    template <class T>
    void Get(T& value) {
        if constexpr (std::is_enum_v<T>)
            value = static_cast<T>(stream.ReadInt());
        else
            WalkBinary(value, *this);
    }
    template <class K, class V>
    void Get(OrderedMap<K, V>& map) {
        GetEntries(map, 2, [this](K& key) { Get(key); });
    }
    template <class K, class V>
    void Get(Pairs<K, V>& field) {
        Get(field.map);
    }
    template <class K, class V>
    void Get(ByteKeyPairs<K, V>& field) {
        GetEntries(field.map, 2, [this](K& key) { key = static_cast<K>(stream.ReadByte()); });
    }
    template <class K, class V>
    void GetEntries(OrderedMap<K, V>& map, size_t smallestEntry, auto&& getKey) {
        map.Clear();
        for (int32_t left = stream.ReadCount(smallestEntry); left > 0 && !stream.Failed(); --left) {
            K key{};
            getKey(key);
            Get(map[key]);
        }
    }
    template <class T>
    void Get(std::vector<T>& list) {
        list.clear();
        for (int32_t left = stream.ReadCount(1); left > 0 && !stream.Failed(); --left)
            Get(list.emplace_back());
    }

    DataStream& stream;
};

class JsonWriter {
public:
    explicit JsonWriter(engine::Json& object) : object(object) {}

    template <class T>
    void operator()(const char* key, T&& field) {
        object.Append(key, Put(field));
    }
    /// A key that repeats something the record holds elsewhere.
    void JsonOnly(const char* key, const auto& value) { object.Append(key, WriteJson(value)); }

private:
    template <class T>
    engine::Json Put(T& value) {
        if constexpr (requires { WriteJson(value); }) {
            return WriteJson(value);
        } else {
            engine::Json entry = engine::Json::Object();
            JsonWriter writer(entry);
            WalkJson(value, writer);
            return entry;
        }
    }
    template <class Enum>
    engine::Json Put(AsByte<Enum>& field) {
        return WriteJson(field.value);
    }
    engine::Json Put(ExactSeconds& field) {
        return (field.time - util::DateTimeUtil::kUnixStart).Seconds();
    }
    template <class K, class V>
    engine::Json PutMap(const OrderedMap<K, V>& map, const char* keyName, const char* valueName) {
        engine::Json list = engine::Json::List();
        for (const auto& [key, value] : map)
            list.Add(engine::Json::Object({{keyName, WriteJson(key)}, {valueName, WriteJson(value)}}));
        return list;
    }
    template <class K, class V>
    engine::Json Put(OrderedMap<K, V>& map) {
        return PutMap(map, "k", "v");
    }
    template <class K, class V>
    engine::Json Put(Pairs<K, V>& field) {
        return PutMap(field.map, field.key, field.value);
    }
    template <class K, class V>
    engine::Json Put(ByteKeyPairs<K, V>& field) {
        return PutMap(field.map, field.key, field.value);
    }
    template <class T>
    engine::Json Put(std::vector<T>& items) {
        engine::Json list = engine::Json::List();
        for (T& item : items) list.Add(Put(item));
        return list;
    }

    engine::Json& object;
};

/// Reads what JsonWriter wrote. A missing key leaves its field as it was; a value that doesn't fit is a
/// fault.
class JsonReader {
public:
    explicit JsonReader(const engine::Json& object) : object(object) {}

    template <class T>
    void operator()(const char* key, T&& field) {
        const engine::Json* value = object.Find(key);
        fits = fits && (!value || Get(*value, field));
    }
    void JsonOnly(const char*, const auto&) {}
    bool Fits() const { return fits; }

private:
    template <class T>
    bool Get(const engine::Json& json, T& value) {
        if constexpr (requires { ReadJson(json, value); }) {
            return ReadJson(json, value);
        } else {
            JsonReader reader(json);
            WalkJson(value, reader);
            return json.Is(engine::Json::Kind::Object) && reader.Fits();
        }
    }
    template <class Enum>
    bool Get(const engine::Json& json, AsByte<Enum>& field) {
        return ReadJson(json, field.value);
    }
    bool Get(const engine::Json& json, ExactSeconds& field) {
        field.time = util::DateTimeUtil::kUnixStart +
                     engine::TimeSpan{engine::ToInteger<int64_t>(json.Double() * engine::kTicksPerSecond)};
        return json.IsNumber();
    }
    template <class K, class V>
    bool GetMap(const engine::Json& json, OrderedMap<K, V>& map, const char* keyName, const char* valueName) {
        map.Clear();
        for (const engine::Json& entry : json.Items()) {
            K key{};
            V value{};
            if (!ReadJson(entry[keyName], key) || !ReadJson(entry[valueName], value)) return false;
            map[key] = std::move(value);
        }
        return json.Is(engine::Json::Kind::List);
    }
    template <class K, class V>
    bool Get(const engine::Json& json, OrderedMap<K, V>& map) {
        return GetMap(json, map, "k", "v");
    }
    template <class K, class V>
    bool Get(const engine::Json& json, Pairs<K, V>& field) {
        return GetMap(json, field.map, field.key, field.value);
    }
    template <class K, class V>
    bool Get(const engine::Json& json, ByteKeyPairs<K, V>& field) {
        return GetMap(json, field.map, field.key, field.value);
    }
    template <class T>
    bool Get(const engine::Json& json, std::vector<T>& list) {
        list.clear();
        for (const engine::Json& item : json.Items())
            if (!Get(item, list.emplace_back())) return false;
        return json.Is(engine::Json::Kind::List);
    }

    const engine::Json& object;
    bool fits = true;
};

}  // namespace fields

/// A transaction that stands for itself: it never merges, and can always be booked unless it says otherwise.
template <class Self>
class TransactionOf : public TransactionV1 {
public:
    int DBIncrement() const override { return 1; }
    bool CanBeMerged(const TransactionV1&) const override { return false; }
    void Merge(const TransactionV1&) override {}
    bool CheckPreConditions(const TransactionDB&) const override { return true; }

    void Serialize(DataStream& stream) const override {
        TransactionV1::Serialize(stream);
        fields::BinaryWriter writer(stream);
        fields::WalkBinary(Listed(), writer);
    }
    void Deserialize(DataStream& stream) override {
        TransactionV1::Deserialize(stream);
        fields::BinaryReader reader(stream);
        fields::WalkBinary(static_cast<Self&>(*this), reader);
    }
    std::string ToJson() const override {
        engine::Json json = Envelope();
        fields::JsonWriter writer(json);
        fields::WalkJson(Listed(), writer);
        return json.Write();
    }
    bool fromJson(const std::string& text) override {
        const auto json = engine::Json::Parse(text);
        if (!json || !ReadEnvelope(*json)) return false;
        fields::JsonReader reader(*json);
        fields::WalkJson(static_cast<Self&>(*this), reader);
        return reader.Fits();
    }

private:
    // One list serves reading and writing, so it takes the fields as changeable; writing leaves them alone.
    Self& Listed() const { return const_cast<Self&>(static_cast<const Self&>(*this)); }
};

/// A transaction whose neighbours in the log can travel to the backend as one record. The class lists dbInc
/// among its fields, says in Agrees which records fit together, and sums the rest in Add.
template <class Self, int kLimit = 255>
class MergingTransactionOf : public TransactionOf<Self> {
public:
    int DBIncrement() const override { return dbInc; }
    bool CanBeMerged(const TransactionV1& other) const override {
        return IsSameKind(other) && dbInc + other.DBIncrement() < kLimit &&
               static_cast<const Self&>(*this).Agrees(static_cast<const Self&>(other));
    }
    void Merge(const TransactionV1& other) override {
        if (!IsSameKind(other)) return;
        dbInc = static_cast<uint8_t>(dbInc + other.DBIncrement());
        static_cast<Self&>(*this).Add(static_cast<const Self&>(other));
    }
    bool Agrees(const Self&) const { return true; }

protected:
    uint8_t dbInc = 1;

private:
    bool IsSameKind(const TransactionV1& other) const { return typeid(*this) == typeid(other); }
};

}  // namespace velmora::transaction
