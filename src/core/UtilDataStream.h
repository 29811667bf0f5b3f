#pragma once

// The binary form of the small files that online services keep on the device. It differs from the game
// database's in its times, which are moved to UTC and come back as such, and it knows time spans.

#include "core/DataStream.h"
#include "engine/Platform.h"

namespace velmora::util {

class DataStream : public ::DataStream {
public:
    using ::DataStream::DataStream;
    using ::DataStream::Write;

    void Write(engine::DateTime time) override { Write(engine::TheClock().ToUtc(time).ticks); }
    void Write(engine::TimeSpan span) { Write(span.ticks); }
    engine::DateTime ReadDateTime() override {
        return engine::DateTime(::DataStream::ReadDateTime().ticks, engine::DateTime::Kind::Utc);
    }
    engine::TimeSpan ReadTimeSpan() { return {ReadLong()}; }
};

}  // namespace velmora::util
