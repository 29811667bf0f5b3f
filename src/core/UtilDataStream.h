#pragma once

// The binary form of small files outside the game database: the scheduled reminders, and the counts of
// tracked events. Unlike the database's form, it converts times to UTC, and it also has time spans.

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
