#pragma once

// A log of the requests to the backend, for debugging. It never contains secrets. In the released game, it
// has no listeners.

#include <string>

#include "engine/Callback.h"

namespace velmora::BackendLog {

inline engine::Event<const std::string&> Written;

inline void Log(const std::string& line) { Written(line); }

}  // namespace velmora::BackendLog
