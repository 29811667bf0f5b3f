#pragma once

// Helpers that build the bytes of database files by hand.

#include "core/DataStream.h"
#include "core/DateTimeUtil.h"

/// Serialises the values one after the other. Bytes from an earlier call are appended as they are.
template <class... Values>
engine::Bytes Made(const Values&... values) {
    engine::Bytes bytes;
    bytes.reserve(64);  // without it, GCC 12 sees an overflow where the first number is put in
    DataStream stream(bytes);
    const auto add = [&](const auto& value) {
        if constexpr (std::is_same_v<std::decay_t<decltype(value)>, engine::Bytes>)
            stream.WriteBytes(value);
        else if constexpr (std::is_same_v<std::decay_t<decltype(value)>, velmora::GenericValue>)
            stream.WriteGenericObject(value);
        else
            stream.Write(value);
    };
    (add(values), ...);
    return bytes;
}

inline uint64_t U(uint64_t number) { return number; }
inline engine::DateTime Day(int day) { return velmora::util::DateTimeUtil::FromUnixtime(day * 86400); }

template <class Part>
engine::Bytes Saved(const Part& part) {
    engine::Bytes bytes;
    DataStream stream(bytes);
    part.Serialize(stream);
    return bytes;
}

/// False when the bytes can't be read as this part, or when some are left over.
template <class Part>
bool Load(Part& part, engine::ByteView bytes) {
    DataStream stream(bytes);
    part.Deserialize(stream);
    return !stream.Failed() && !stream.CanRead();
}
