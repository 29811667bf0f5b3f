#pragma once

// A clock whose local time jumps forward by an hour at that moment, as in spring. It is the platform's clock
// as long as it exists.

#include "engine/Platform.h"

struct SpringClock : engine::ManualClock {
    SpringClock(engine::DateTime utc, engine::DateTime change) : ManualClock(utc), change(change) {
        engine::Platform::Current().clock = this;
    }
    ~SpringClock() override { engine::Platform::Current().clock = before; }
    engine::TimeSpan LocalOffset(engine::DateTime utc) const override {
        return engine::TimeSpan::FromHours(utc < change ? 0 : 1);
    }

    engine::Clock* before = engine::Platform::Current().clock;
    engine::DateTime change;
};
