/*
 * Fills a version 4 pattern with random hex digits, from a generator seeded once from the clock.
 */
#include "engine/Guid.h"

#include "engine/Platform.h"

namespace engine {

std::string NewGuid() {
    static Random random(static_cast<uint64_t>(TheClock().UtcNow().ticks));
    std::string guid = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
    for (char& digit : guid)
        if (digit == 'x') digit = "0123456789abcdef"[random.Int(0, 16)];
    return guid;
}

}  // namespace engine
