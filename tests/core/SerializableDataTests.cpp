/*
 * Checks a record store that keeps one list of values per type and reads each list back in the
 * order of pushing. Larger values are spread over these lists: a vector list puts its count among
 * the integers and its coordinates among the floats, and a nested record puts a header of counts
 * before its values. The tests cover whole round trips, the exact nested layout, an older form of
 * it, and counts that don't fit the data.
 */
#include "core/SerializableData.h"

#include <gtest/gtest.h>

#include "engine/Assets.h"

namespace velmora {
namespace {

struct Picture : engine::Asset {};

// Reads must repeat this order within each type: among the integers, 5 comes before the count 2 of
// the vector list.
SerializableData Filled(int version) {
    SerializableData data(version);
    data.PushInt(5);
    data.PushLong(int64_t{1} << 40);
    data.PushString("text");
    data.PushBool(true);
    data.PushFloat(1.5f);
    data.PushDouble(2.5);
    data.PushVectorList({{1, 2, 3}, {4, 5, 6}});
    return data;
}

// Takes the record by reference because reading moves its positions; afterwards they stand at
// whatever was pushed next.
void ExpectFilled(SerializableData& data) {
    EXPECT_EQ(data.ReadInt(), 5);
    EXPECT_EQ(data.ReadLong(), int64_t{1} << 40);
    EXPECT_EQ(data.ReadString(), "text");
    EXPECT_TRUE(data.ReadBool());
    EXPECT_EQ(data.ReadFloat(), 1.5f);
    EXPECT_EQ(data.ReadDouble(), 2.5);
    EXPECT_EQ(data.ReadVectorList(), (std::vector<glm::vec3>{{1, 2, 3}, {4, 5, 6}}));
}

TEST(SerializableData, MissingValuesReadAsEmptyAndAreNotSkipped) {
    SerializableData data(0);
    EXPECT_EQ(data.Version(), 1);
    EXPECT_EQ(SerializableData(3).Version(), 3);
    EXPECT_EQ(data.ReadInt(), 0);
    // Reading past the end doesn't move the position, so the 4 pushed afterwards is the next
    // integer read.
    EXPECT_EQ(data.ReadInt(), 0);
    EXPECT_EQ(data.ReadObject(), nullptr);
    data.PushInt(4);
    EXPECT_EQ(data.ReadInt(), 4);
    data.PushString("a");
    EXPECT_EQ(data.Peekstring(), "a");
    EXPECT_EQ(data.ReadString(), "a");
    EXPECT_EQ(data.Peekstring(), "");
    data.ResetReader();
    EXPECT_EQ(data.ReadInt(), 4);
}

TEST(SerializableData, NestedRecordsKeepTheirLayout) {
    SerializableData inner(2), outer(1);
    inner.PushInt(5);
    inner.PushInt(7);
    inner.PushString("t");
    outer.PushSerializableData(inner);
    EXPECT_EQ(outer.Strings.values, (std::vector<std::string>{"##nested_v2##", "t"}));
    // The marker string announces the header: version 2, then seven counts (two integers, no
    // longs, one string, four zeros), then the integers 5 and 7 themselves.
    EXPECT_EQ(outer.Integers.values, (std::vector<int32_t>{2, 2, 0, 1, 0, 0, 0, 0, 5, 7}));
}

TEST(SerializableData, NestedRecordsComeBackWhole) {
    const auto asset = std::make_shared<Picture>();
    SerializableData middle = Filled(3), outer = Filled(1);
    middle.PushSerializableData(Filled(2));
    middle.PushObject(asset);
    outer.PushSerializableData(middle);
    outer.PushInt(99);

    ExpectFilled(outer);
    SerializableData read = outer.ReadSerializableData();
    // Shows that reading the nested record, with another one inside it, used up exactly its own
    // integers.
    EXPECT_EQ(outer.ReadInt(), 99);
    EXPECT_EQ(read.Version(), 3);
    ExpectFilled(read);
    SerializableData innermost = read.ReadSerializableData();
    EXPECT_EQ(innermost.Version(), 2);
    ExpectFilled(innermost);
    EXPECT_EQ(read.ReadObject<Picture>(), asset);
}

TEST(SerializableData, ReadsTheOldestNestedForm) {
    SerializableData outer(1);
    // Without the marker string there is no version number: seven counts come first, here one
    // integer and one string, then the value 42. The version is then taken as 1.
    for (int value : {1, 0, 1, 0, 0, 0, 0, 42}) outer.PushInt(value);
    outer.PushString("belongs to the inner record");
    SerializableData inner = outer.ReadSerializableData();
    EXPECT_EQ(inner.Version(), 1);
    EXPECT_EQ(inner.ReadInt(), 42);
    EXPECT_EQ(inner.ReadString(), "belongs to the inner record");
}

TEST(SerializableData, ACountMayDifferFromWhatFollows) {
    SerializableData data(1);
    for (int value : {2, -3}) data.PushInt(value);
    for (float value : {1.0f, 2.0f, 3.0f}) data.PushFloat(value);
    // Two vectors are announced but there are floats for one, so the second is filled with zeros.
    // The negative count then gives an empty list.
    EXPECT_EQ(data.ReadVectorList(), (std::vector<glm::vec3>{{1, 2, 3}, {0, 0, 0}}));
    EXPECT_TRUE(data.ReadVectorList().empty());

    SerializableData outer(1);
    for (int count : {2, -1, 0, 0, 0, 0, 0}) outer.PushInt(count);
    const SerializableData nested = outer.ReadSerializableData();
    // Two integers are announced and none follow, so both read as 0, and the count of -1 for longs
    // counts as none.
    EXPECT_EQ(nested.Integers.values, (std::vector<int32_t>{0, 0}));
    EXPECT_TRUE(nested.Longs.values.empty());
}

}  // namespace
}  // namespace velmora
