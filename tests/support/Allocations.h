#pragma once

// Counts what the test program asks of the heap, for promises like "steady play allocates nothing".

#include <cstddef>

/// Since the program started.
size_t AllocationCount();
