#pragma once

// The two ways in which configuration records give an amount of time.

#include <cstdint>

#include "engine/Fields.h"
#include "engine/Time.h"

namespace velmora::util {

/// A number and its unit: 1.5 hours.
struct Duration {
    enum class Type : int32_t { Seconds, Minutes, Hours, Days };

    Type DurationType = Type::Seconds;
    float DurationAmount = 0;

    void Fields(auto& f) { f(FIELDS(DurationType, DurationAmount)); }

    engine::TimeSpan GetDuration() const {
        switch (DurationType) {
            case Type::Seconds:
                return engine::TimeSpan::FromSeconds(DurationAmount);
            case Type::Minutes:
                return engine::TimeSpan::FromMinutes(DurationAmount);
            case Type::Hours:
                return engine::TimeSpan::FromHours(DurationAmount);
            case Type::Days:
                return engine::TimeSpan::FromDays(DurationAmount);
        }
        return {};
    }
};

}  // namespace velmora::util

namespace velmora::datatypes {

/// Four amounts that add up; each may exceed its natural range.
struct GameTimeSpan {
    int32_t days = 0;
    int32_t hours = 0;
    int32_t minutes = 0;
    int32_t seconds = 0;

    void Fields(auto& f) { f(FIELDS(days, hours, minutes, seconds)); }

    engine::TimeSpan Timespan() const {
        return engine::TimeSpan::FromSeconds(days * 86400.0 + hours * 3600.0 + minutes * 60.0 + seconds);
    }
};

}  // namespace velmora::datatypes
