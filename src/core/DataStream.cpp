/*
 * Builds texts, times and tagged values from the header's fixed-size numbers, each reader taking
 * bytes in the order its writer appended them. Failures travel through the shared position, so
 * callers can check once at the end.
 */
#include "core/DataStream.h"

#include "engine/Log.h"

using velmora::GenericValue;
using velmora::NullableText;

void DataStream::Fail() {
    failed = true;
    // With nothing left, each later number read fails too and gives zero.
    at = source.size();
}

void DataStream::Write(const std::string& text) {
    // "ab" becomes 01, 02 00 00 00, 61 62.
    Write(true);
    Write(static_cast<int32_t>(text.size()));
    WriteBytes(engine::BytesOf(text));
}

void DataStream::Write(const NullableText& text) {
    if (text)
        Write(*text);
    else
        Write(false);
}

NullableText DataStream::ReadString() {
    if (!ReadBool()) return std::nullopt;
    const int32_t length = ReadCount(1);
    // Without this check, a text cut short would come back as an empty one instead of a missing
    // one.
    if (failed) return std::nullopt;
    std::string text(reinterpret_cast<const char*>(source.data()) + at, length);
    at += length;
    return text;
}

engine::DateTime DataStream::ReadDateTime() {
    const int64_t ticks = ReadLong();
    if (ticks >= 0 && ticks <= engine::DateTime::Max().ticks) return engine::DateTime(ticks);
    Fail();
    return {};
}

int32_t DataStream::ReadCount(size_t smallestEntry) {
    const int32_t count = ReadInt();
    // The product is 64 bits wide so that it can't wrap in 32. With 16 bytes left, 5 entries of 4
    // bytes fail and 4 pass.
    if (count >= 0 && static_cast<uint64_t>(count) * smallestEntry <= source.size() - at) return count;
    Fail();
    return 0;
}

void DataStream::WriteGenericObject(const GenericValue& value) {
    Write(static_cast<uint8_t>(value.index()));  // the variant's types are in the order of their tags
    std::visit(
        [this](const auto& plain) {
            // An empty value is its tag alone.
            if constexpr (!std::is_same_v<std::decay_t<decltype(plain)>, std::monostate>) Write(plain);
        },
        value);
}

GenericValue DataStream::ReadGenericObject() {
    const int tag = ReadByte();
    switch (tag) {
        case 0:
            return {};
        case 1:
            return ReadBool();
        case 2:
            return ReadInt();
        case 3:
            return ReadDateTime();
        case 4:
            return ReadDouble();
        case 5:
            if (NullableText text = ReadString()) return std::move(*text);
            return {};
        default:
            engine::LogInfo("Unknown serialized generic object with code " + std::to_string(tag));
            return {};
    }
}
