#pragma once

// Counts the heap allocations of the test program, for tests like "steady play allocates nothing".

#include <cstddef>

/// Since the program started.
size_t AllocationCount();
