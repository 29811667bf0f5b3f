#pragma once

// The common code of most transactions, so that a new kind needs only its own fields and effects. A class
// lists its fields in the order in which they are stored, each with its JSON key; that list writes and reads
// the log's record and the JSON:
//
//     class UseBountyRushTransaction : public TransactionOf<UseBountyRushTransaction> {
//     public:
//         void Fields(auto& f) { f("it", item), f("co", rushCount); }
//         bool CheckPreConditions(const TransactionDB& db) const override;
//         void Apply(TransactionDB& db, bool reApply) override;
//
//     private:
//         ConsumableItemType item = {};
//         int32_t rushCount = 0;
//     };
//
// Where the JSON has other fields, or another order, give two lists: Fields(BinaryFields& f) with the plain
// fields and Fields(JsonFields& f) with their keys. Entries of lists are small structs with such lists of
// their own. Enumerations and int32_t take 4 bytes; NullableText keeps a missing text apart from an empty
// one. For fields that are stored in another way, use the wrappers below.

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
#include "gamedb/RecordFields.h"
#include "gamedb/TransactionV1.h"

namespace velmora {

/// Values for the withEvents parameter of transactions: whether they notify the game of their changes
/// (actions/Notifications.h).
inline constexpr bool kTellNow = true, kTellLater = false;

}  // namespace velmora

namespace velmora::transaction {

using db::BinaryFields;
using db::JsonFields;

/// An enumeration that is stored in one byte.
template <class Enum>
struct AsByte {
    Enum& value;
    explicit AsByte(Enum& value) : value(value) {}

    void Fields(BinaryFields& f) {
        auto byte = static_cast<uint8_t>(value);
        f(byte);
        value = static_cast<Enum>(byte);
    }
    engine::Json ToJson() const { return WriteJson(value); }
    bool FromJson(const engine::Json& json) { return ReadJson(json, value); }
};

/// A time whose JSON is Unix seconds with their fraction.
struct ExactSeconds {
    engine::DateTime& time;
    explicit ExactSeconds(engine::DateTime& time) : time(time) {}

    void Fields(BinaryFields& f) { f(time); }
    engine::Json ToJson() const { return (time - util::DateTimeUtil::kUnixStart).Seconds(); }
    bool FromJson(const engine::Json& json) {
        const double ticks = json.Double() * engine::kTicksPerSecond;
        time = util::DateTimeUtil::kUnixStart + engine::TimeSpan{engine::ToInteger<int64_t>(ticks)};
        return json.IsNumber();
    }
};

/// A dictionary whose JSON is a list of entries that don't call their parts "k" and "v".
template <class K, class V>
struct Pairs {
    OrderedMap<K, V>& map;
    const char *key, *value;
    Pairs(OrderedMap<K, V>& map, const char* key, const char* value) : map(map), key(key), value(value) {}

    void Fields(BinaryFields& f) { f(map); }
    engine::Json ToJson() const {
        engine::Json list = engine::Json::List();
        for (const auto& [k, v] : map)
            list.Add(engine::Json::Object({{key, WriteJson(k)}, {value, WriteJson(v)}}));
        return list;
    }
    bool FromJson(const engine::Json& json) {
        map.Clear();
        for (const engine::Json& entry : json.Items()) {
            K k{};
            if (!ReadJson(entry[key], k) || !ReadJson(entry[value], map[k])) return false;
        }
        return json.Is(engine::Json::Kind::List);
    }
};

/// The same, where the key is an enumeration that is stored in one byte.
template <class K, class V>
struct ByteKeyPairs : Pairs<K, V> {
    ByteKeyPairs(OrderedMap<K, V>& map, const char* key, const char* value) : Pairs<K, V>(map, key, value) {}

    void Fields(BinaryFields& f) {
        OrderedMap<uint8_t, V> bytes;
        for (const auto& [k, v] : this->map) bytes[static_cast<uint8_t>(k)] = v;
        f(bytes);
        if (!f.IsReading()) return;
        this->map.Clear();
        for (const auto& [k, v] : bytes) this->map[static_cast<K>(k)] = v;
    }
};

/// The base of most transactions. Unless a class overrides this, they are never merged and always accepted.
template <class Self>
class TransactionOf : public TransactionV1 {
public:
    int DBIncrement() const override { return 1; }
    bool CanBeMerged(const TransactionV1&) const override { return false; }
    void Merge(const TransactionV1&) override {}
    bool CheckPreConditions(const TransactionDB&) const override { return true; }

    void Serialize(DataStream& stream) const override {
        TransactionV1::Serialize(stream);
        BinaryFields::Write(stream, static_cast<const Self&>(*this));
    }
    void Deserialize(DataStream& stream) override {
        TransactionV1::Deserialize(stream);
        BinaryFields::ReadTransaction(stream, static_cast<Self&>(*this));
    }
    std::string ToJson() const override {
        return JsonFields::WriteNumbered(static_cast<const Self&>(*this), Envelope()).Write();
    }
    bool fromJson(const std::string& text) override {
        const auto json = engine::Json::Parse(text);
        return json && ReadEnvelope(*json) && JsonFields::Read(*json, static_cast<Self&>(*this));
    }
};

/// A transaction that can be merged with its neighbours in the log into one record for the backend. The class
/// lists dbInc among its fields, decides in Agrees which records can be merged, and sums their values in Add.
/// A list with one entry for each merged record needs no dbInc: its class overrides DBIncrement.
template <class Self, int kLimit = 255>
class MergingTransactionOf : public TransactionOf<Self> {
public:
    int DBIncrement() const override { return dbInc; }
    bool CanBeMerged(const TransactionV1& other) const override {
        return IsSameKind(other) && DBIncrement() + other.DBIncrement() < kLimit &&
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
