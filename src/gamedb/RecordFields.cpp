/*
 * Connects a DatabasePart to its binary and JSON field lists, and holds the helpers of those lists
 * that need no template.
 */
#include "gamedb/RecordFields.h"

#include <charconv>

#include "gamedb/DatabasePart.h"

using engine::Json;

namespace velmora::transaction::db {

std::optional<int32_t> ParseInt(std::string_view text) {
    int32_t number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    // The number must fill the whole text: "12" gives 12, while "12a", "+12", an empty text and
    // 2147483648 give none.
    if (error != std::errc() || stop != end) return std::nullopt;
    return number;
}

int BinaryFields::Version(int newest) {
    // Writing stores this start value; reading replaces it with the stored version.
    int32_t version = newest;
    Value(version);
    if (version >= 1 && version <= newest) return version;
    Fail();
    // With 0, checks such as version >= 2 in a field list skip the newer fields.
    return 0;
}

int32_t BinaryFields::Count(size_t count) {
    // When reading, the argument is ignored and the length comes from the stream.
    if (reading) return stream.ReadCount(1);
    stream.Write(static_cast<int32_t>(count));
    return static_cast<int32_t>(count);
}

void BinaryFields::ReadKey(std::string& key) {
    if (NullableText text = stream.ReadString())
        key = std::move(*text);
    else
        Fail();
}

void DatabasePart::Serialize(DataStream& stream) const { BinaryFields::Write(stream, *this); }
void DatabasePart::Deserialize(DataStream& stream) { BinaryFields::Read(stream, *this); }
bool DatabasePart::ReadPartition(const Json& partition) { return JsonFields::Read(partition, *this); }
Json DatabasePart::WritePartition() const { return JsonFields::Write(*this); }

}  // namespace velmora::transaction::db
