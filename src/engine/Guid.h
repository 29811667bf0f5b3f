#pragma once

// A globally unique identifier: "8c5c5a3a-f18f-4d52-860a-e8e8d1248ae9".

#include <string>

namespace engine {

/// Uses a random generator of its own, so that the sequence of TheRandom() stays the same.
std::string NewGuid();

}  // namespace engine
