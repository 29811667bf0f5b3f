/*
 * Flattens compound values into the seven typed lists and rebuilds them from there. A nested
 * record puts its marker among the strings, its version and seven list sizes among the integers,
 * then appends its own values to the matching lists. Reading moves each list's cursor separately,
 * so only the order within one type matters.
 */
#include "core/SerializableData.h"

#include <algorithm>

namespace velmora {

namespace {

constexpr const char* kNestedMarker = "##nested_v2##";

}  // namespace

// Nested sizes are stored by position in this order, so changing it would make existing records
// unreadable.
template <class Operation>
void SerializableData::ForEachList(auto& record, auto& other, Operation operation) {
    operation(record.Integers, other.Integers);
    operation(record.Longs, other.Longs);
    operation(record.Strings, other.Strings);
    operation(record.Objects, other.Objects);
    operation(record.Bools, other.Bools);
    operation(record.Floats, other.Floats);
    operation(record.Doubles, other.Doubles);
}

void SerializableData::ResetReader() {
    ForEachList(*this, *this, [](auto& list, auto&) { list.next = 0; });
}

void SerializableData::PushVector(const glm::vec3& value) {
    PushFloat(value.x);
    PushFloat(value.y);
    PushFloat(value.z);
}

void SerializableData::PushVectorList(const std::vector<glm::vec3>& list) {
    PushInt(static_cast<int32_t>(list.size()));
    for (const glm::vec3& vector : list) PushVector(vector);
}

void SerializableData::PushSerializableData(const SerializableData& record) {
    PushString(kNestedMarker);
    PushInt(record.Version());
    // All sizes go in before any values, because the nested integers land in the same list.
    // Version 2 with the integer 7 and one string appends 2, 1, 0, 1, 0, 0, 0, 0, 7.
    ForEachList(*this, record,
                [this](auto&, const auto& theirs) { PushInt(static_cast<int32_t>(theirs.values.size())); });
    ForEachList(*this, record, [](auto& own, const auto& theirs) {
        own.values.insert(own.values.end(), theirs.values.begin(), theirs.values.end());
    });
}

std::string SerializableData::Peekstring() const {
    return Strings.next < Strings.values.size() ? Strings.values[Strings.next] : std::string();
}

glm::vec3 SerializableData::ReadVector() {
    // Separate declarators are evaluated left to right; arguments of a function call would have no
    // fixed order.
    const float x = ReadFloat(), y = ReadFloat(), z = ReadFloat();
    return {x, y, z};
}

std::vector<glm::vec3> SerializableData::ReadVectorList() {
    std::vector<glm::vec3> list(static_cast<size_t>(std::max(ReadInt(), 0)));
    for (glm::vec3& vector : list) vector = ReadVector();
    return list;
}

SerializableData SerializableData::ReadSerializableData() {
    int32_t nestedVersion = 1;  // the oldest nested records have neither marker nor version
    // Only peeks, since without a marker this text may be the nested record's own first string.
    if (Peekstring() == kNestedMarker) {
        ReadString();
        nestedVersion = ReadInt();
    }
    SerializableData nested(nestedVersion);
    int32_t counts[7];
    for (int32_t& count : counts) count = ReadInt();
    const int32_t* count = counts;
    ForEachList(nested, *this, [&count](auto& inner, auto& own) {
        inner.values.resize(static_cast<size_t>(std::max(*count++, 0)));
        // The forwarding reference is needed for the list of bools, whose iterator yields
        // temporary proxies.
        for (auto&& value : inner.values) value = own.Read();
    });
    return nested;
}

}  // namespace velmora
