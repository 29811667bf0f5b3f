/*
 * Checks the binary format byte by byte and its behaviour on damaged input. Values are written
 * into a byte vector and compared with the expected layout, or read back in the order in which
 * they were written. Once a read fails, the reader stays failed and gives empty values, so callers
 * may read on and ask Failed at the end. The variant in velmora::util shares this behaviour but
 * stores local times as UTC.
 */
#include "core/DataStream.h"

#include <gtest/gtest.h>

#include "core/UtilDataStream.h"
#include "engine/Log.h"
#include "support/TestPlatform.h"

using engine::Bytes;
using velmora::GenericValue;
using velmora::NullableText;

namespace {

// T is deduced from the argument, so its exact type picks the overload of Write and with it the
// number of bytes. That is why the callers spell out int32_t or uint64_t.
template <class T>
Bytes Written(const T& value) {
    Bytes bytes;
    DataStream(bytes).Write(value);
    return bytes;
}

TEST(DataStream, KeepsItsLayout) {
    // A text starts with a byte that tells null (0) from present (1), then comes its length in
    // four bytes, lowest first, then its bytes. Null and the empty text thus stay different.
    EXPECT_EQ(Written(NullableText()), (Bytes{0}));
    EXPECT_EQ(Written(""), (Bytes{1, 0, 0, 0, 0}));
    EXPECT_EQ(Written("abc"), (Bytes{1, 3, 0, 0, 0, 'a', 'b', 'c'}));
    EXPECT_EQ(Written("ü"), (Bytes{1, 2, 0, 0, 0, 0xc3, 0xbc})) << "counts bytes, not letters";
    EXPECT_EQ(Written(int32_t{-2}), (Bytes{0xfe, 0xff, 0xff, 0xff}));
    EXPECT_EQ(Written(uint64_t{1} << 40), (Bytes{0, 0, 0, 0, 0, 1, 0, 0}));
    EXPECT_EQ(Written(1.0f), (Bytes{0, 0, 0x80, 0x3f}));
    // 258 is 1 * 256 + 2, hence the bytes 2, 1. The kind isn't written: the eight bytes hold ticks
    // only.
    EXPECT_EQ(Written(engine::DateTime(258, engine::DateTime::Kind::Local)), (Bytes{2, 1, 0, 0, 0, 0, 0, 0}));
}

TEST(DataStream, TaggedValuesComeBackAsTheirKind) {
    for (const GenericValue& value :
         {GenericValue(), GenericValue(true), GenericValue(int32_t{-5}), GenericValue(engine::DateTime(77)),
          GenericValue(2.5), GenericValue(std::string("x"))}) {
        Bytes bytes;
        DataStream(bytes).WriteGenericObject(value);
        // The tag is the position of the type in GenericValue. Reordering its types would make
        // stored data unreadable.
        EXPECT_EQ(bytes[0], value.index());
        DataStream reader{engine::ByteView(bytes)};
        EXPECT_EQ(reader.ReadGenericObject(), value);
        EXPECT_FALSE(reader.CanRead());
    }
    engine::LogRecorder log;
    const Bytes unknown{9, 1};
    DataStream reader{engine::ByteView(unknown)};
    EXPECT_EQ(reader.ReadGenericObject(), GenericValue());
    EXPECT_TRUE(log.Has("Unknown serialized generic object with code 9"));
    EXPECT_EQ(reader.ReadByte(), 1) << "of an unknown value, only the tag is read";
}

TEST(DataStream, CutOrLyingBytesFailCleanly) {
    // In order: a length cut short, a length of 2147483647 with one byte behind it, a length of
    // -1, and a length of 4 with only three bytes left.
    for (const Bytes& bytes : {Bytes{1, 2}, Bytes{1, 255, 255, 255, 127, 'a'}, Bytes{1, 255, 255, 255, 255},
                               Bytes{1, 4, 0, 0, 0, 'a', 'b', 'c'}}) {
        DataStream reader{engine::ByteView(bytes)};
        EXPECT_EQ(reader.ReadString(), std::nullopt);
        EXPECT_TRUE(reader.Failed());
        EXPECT_FALSE(reader.CanRead());
        EXPECT_EQ(reader.ReadByte(), 0) << "everything behind a failure is empty";
    }
    // Writing a plain int64_t gives the same eight bytes as a date, which allows tick numbers that
    // no DateTime should hold.
    for (const int64_t ticks : {int64_t{-1}, INT64_MIN, INT64_MAX}) {
        const Bytes bytes = Written(ticks);
        DataStream reader{engine::ByteView(bytes)};
        EXPECT_EQ(reader.ReadDateTime(), engine::DateTime());
        EXPECT_TRUE(reader.Failed()) << "no date has this number of ticks: " << ticks;
    }
    // The count says 100, but only three bytes follow. ReadCount gives 0, so a loop over the count
    // doesn't run at all.
    const Bytes lyingCount{100, 0, 0, 0, 1, 2, 3};
    DataStream reader{engine::ByteView(lyingCount)};
    EXPECT_EQ(reader.ReadCount(8), 0);
    EXPECT_TRUE(reader.Failed());
}

TEST(UtilDataStream, MovesTimesToUtc) {
    TestPlatform platform;
    // With an offset of two hours, local and UTC time differ, so a missing conversion can't go
    // unnoticed.
    platform.clock.SetLocalOffset(engine::TimeSpan::FromHours(2));
    const engine::DateTime local = platform.clock.LocalNow();
    Bytes bytes;
    velmora::util::DataStream writer(bytes);
    writer.Write(local);
    // The conversion has to reach dates inside tagged values as well, not just those written
    // directly.
    writer.WriteGenericObject(local);
    writer.Write(engine::TimeSpan{-5});

    velmora::util::DataStream reader{engine::ByteView(bytes)};
    const engine::DateTime read = reader.ReadDateTime();
    EXPECT_EQ(read, platform.clock.UtcNow());
    EXPECT_EQ(read.kind, engine::DateTime::Kind::Utc);
    EXPECT_EQ(reader.ReadGenericObject(), GenericValue(platform.clock.UtcNow()));
    // Unlike the ticks of a date, those of a time span may be negative.
    EXPECT_EQ(reader.ReadTimeSpan().ticks, -5);
    EXPECT_FALSE(reader.CanRead());

    const Bytes broken = Written(int64_t{-1});
    velmora::util::DataStream brokenReader{engine::ByteView(broken)};
    EXPECT_EQ(brokenReader.ReadDateTime(), engine::DateTime());
    EXPECT_TRUE(brokenReader.Failed());
}

}  // namespace
