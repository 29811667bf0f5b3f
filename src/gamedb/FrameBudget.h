#pragma once

// Long work is spread over frames: after each item, ask whether this frame's time is used up, and if so wait
// for its end.
//
//     if (budget.IsSpent()) {
//         co_await engine::EndOfFrame{};
//         budget = FrameBudget();
//     }

#include "engine/Platform.h"

namespace velmora::transaction {

class FrameBudget {
public:
    bool IsSpent() const { return engine::TheClock().RealSeconds() - start > kSeconds; }

private:
    static constexpr double kSeconds = 0.010;
    double start = engine::TheClock().RealSeconds();
};

}  // namespace velmora::transaction
