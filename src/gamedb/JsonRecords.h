#pragma once

// The small records that transactions and the backend's partitions share, and how plain values become JSON
// and back. WriteJson gives the value's JSON; ReadJson returns false when the JSON doesn't fit the value's
// type. A plain value then stays as it was, but a jsonlong or GenericObjectJson may be half filled.

#include <concepts>
#include <cstdint>
#include <limits>
#include <string>
#include <type_traits>

#include "core/DataStream.h"
#include "engine/Json.h"

namespace velmora::transaction {

/// A 64-bit number as two halves, since the backend's numbers are doubles.
struct jsonlong {
    int32_t h = 0;
    int32_t l = 0;
    int32_t u = 0;  // 1 when it was made from an unsigned number

    static jsonlong From(uint64_t value);
    static jsonlong From(int64_t value);
    uint64_t ULongValue() const;
    int64_t LongValue() const { return static_cast<int64_t>(ULongValue()); }
};

/// One setting or tutorial value with the tag of its kind. Times travel as whole Unix seconds.
struct GenericObjectJson {
    uint8_t c = 0;
    bool vb = false;
    int32_t vi = 0;
    std::string vs = "<EMPTY>";
    double vd = 0;

    static GenericObjectJson From(const GenericValue& value);
    GenericValue Value() const;
};

engine::Json WriteJson(const jsonlong& value);
engine::Json WriteJson(const GenericObjectJson& value);
engine::Json WriteJson(const NullableText& value);
inline engine::Json WriteJson(const std::string& value) { return value; }
/// Times are whole Unix seconds.
engine::Json WriteJson(engine::DateTime value);
inline engine::Json WriteJson(const GenericValue& value) { return WriteJson(GenericObjectJson::From(value)); }

template <class T>
requires std::is_arithmetic_v<T> || std::is_enum_v<T> engine::Json WriteJson(T value) {
    if constexpr (std::same_as<T, uint64_t>)
        return WriteJson(jsonlong::From(value));
    else if constexpr (std::same_as<T, int64_t>)
        return WriteJson(jsonlong::From(value));
    else if constexpr (std::same_as<T, bool> || std::floating_point<T>)
        return value;
    else
        return static_cast<int>(value);
}

bool ReadJson(const engine::Json& json, jsonlong& value);
bool ReadJson(const engine::Json& json, GenericObjectJson& value);
bool ReadJson(const engine::Json& json, NullableText& value);
bool ReadJson(const engine::Json& json, std::string& value);
bool ReadJson(const engine::Json& json, engine::DateTime& value);
bool ReadJson(const engine::Json& json, GenericValue& value);

template <class T>
requires std::is_arithmetic_v<T> || std::is_enum_v<T>
bool ReadJson(const engine::Json& json, T& value) {
    if constexpr (std::same_as<T, uint64_t> || std::same_as<T, int64_t>) {
        jsonlong halves;
        if (!ReadJson(json, halves)) return false;
        value = static_cast<T>(halves.ULongValue());
    } else if constexpr (std::same_as<T, bool>) {
        if (!json.Is(engine::Json::Kind::Bool)) return false;
        value = json.Bool();
    } else if constexpr (std::floating_point<T>) {
        if (!json.IsNumber()) return false;
        value = static_cast<T>(json.Double());
    } else if constexpr (std::is_enum_v<T>) {
        std::underlying_type_t<T> number;
        if (!ReadJson(json, number)) return false;
        value = static_cast<T>(number);
    } else {
        const int64_t number = json.Long();
        if (!json.IsNumber() || number < std::numeric_limits<T>::min() ||
            number > std::numeric_limits<T>::max())
            return false;
        value = static_cast<T>(number);
    }
    return true;
}

}  // namespace velmora::transaction
