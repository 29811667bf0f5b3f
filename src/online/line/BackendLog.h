#pragma once

// What is said to the backend, for developers who look for a fault. Nothing secret is ever in it. Nobody
// listens in the game as it is delivered.

#include <string>

#include "engine/Callback.h"

namespace velmora::BackendLog {

inline engine::Event<const std::string&> Written;

inline void Log(const std::string& line) { Written(line); }

}  // namespace velmora::BackendLog
