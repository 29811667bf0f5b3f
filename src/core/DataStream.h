#pragma once

// The binary form of everything the game stores: little-endian numbers, texts with a presence byte and their
// length, times as ticks, and tagged values. One stream either writes to a buffer or reads from one.
//
// Reading is safe on any bytes: a read that finds too little gives an empty value, marks the stream as
// failed, and everything read after it is empty as well.

#include <bit>
#include <cstdint>
#include <cstring>
#include <optional>
#include <string>
#include <variant>

#include "engine/Files.h"
#include "engine/Time.h"

namespace velmora {

/// A text that may be missing. Missing and empty are different bytes in every file.
using NullableText = std::optional<std::string>;

/// A setting or tutorial value: one of the kinds that can be stored with a tag.
using GenericValue = std::variant<std::monostate, bool, int32_t, engine::DateTime, double, std::string>;

}  // namespace velmora

static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in memory");

class DataStream {
public:
    /// Appends to this buffer, which must outlive the stream.
    explicit DataStream(engine::Bytes& target) : target(&target) {}
    /// Reads these bytes from their start; they must outlive the stream.
    explicit DataStream(engine::ByteView source) : source(source) {}
    virtual ~DataStream() = default;

    void Write(uint8_t value) { target->push_back(value); }
    void Write(bool value) { Write(static_cast<uint8_t>(value)); }
    void Write(int32_t value) { WriteNumber(value); }
    void Write(int64_t value) { WriteNumber(value); }
    void Write(uint64_t value) { WriteNumber(value); }
    void Write(float value) { WriteNumber(value); }
    void Write(double value) { WriteNumber(value); }
    void Write(const std::string& text);
    void Write(const velmora::NullableText& text);
    void Write(const char* text) { Write(std::string(text)); }
    virtual void Write(engine::DateTime time) { Write(time.ticks); }
    /// Raw bytes without a length.
    void WriteBytes(engine::ByteView bytes) { target->insert(target->end(), bytes.begin(), bytes.end()); }
    void WriteGenericObject(const velmora::GenericValue& value);

    uint8_t ReadByte() { return ReadNumber<uint8_t>(); }
    bool ReadBool() { return ReadByte() != 0; }
    int32_t ReadInt() { return ReadNumber<int32_t>(); }
    int64_t ReadLong() { return ReadNumber<int64_t>(); }
    uint64_t ReadULong() { return ReadNumber<uint64_t>(); }
    float ReadFloat() { return ReadNumber<float>(); }
    double ReadDouble() { return ReadNumber<double>(); }
    velmora::NullableText ReadString();
    /// For values where a missing text means the same as an empty one.
    std::string ReadText() { return ReadString().value_or(std::string()); }
    /// Fails for ticks outside the range of DateTime.
    virtual engine::DateTime ReadDateTime();
    velmora::GenericValue ReadGenericObject();

    /// The number of entries that follow, each at least `smallestEntry` bytes long. When the rest of the
    /// stream is too short for that many, the stream fails and the count is 0, so that the caller doesn't
    /// allocate memory for them.
    int32_t ReadCount(size_t smallestEntry);

    bool CanRead() const { return at < source.size(); }
    size_t Position() const { return at; }
    bool Failed() const { return failed; }
    /// For callers that find the values themselves invalid.
    void Fail();

private:
    template <class Number>
    void WriteNumber(Number value);
    template <class Number>
    Number ReadNumber();

    engine::Bytes* target = nullptr;
    engine::ByteView source;
    size_t at = 0;
    bool failed = false;
};

template <class Number>
void DataStream::WriteNumber(Number value) {
    uint8_t bytes[sizeof value];
    std::memcpy(bytes, &value, sizeof value);
    target->insert(target->end(), bytes, bytes + sizeof value);
}

template <class Number>
Number DataStream::ReadNumber() {
    Number value{};
    if (source.size() - at < sizeof value) {
        Fail();
        return value;
    }
    std::memcpy(&value, source.data() + at, sizeof value);
    at += sizeof value;
    return value;
}
