/*
 * Advances a 64-bit state by a constant and mixes it into each draw.
 */
#include "engine/Random.h"

namespace engine {

// SplitMix64: one word of state, every seed is good.
void Random::Seed(uint64_t seed) { state = seed; }

uint32_t Random::Next() {
    uint64_t z = state += 0x9e3779b97f4a7c15;
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
    z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
    return static_cast<uint32_t>((z ^ (z >> 31)) >> 32);
}

int Random::Int(int low, int high) {
    // An empty range takes nothing from the sequence.
    if (high <= low) return low;
    const uint64_t range = static_cast<uint64_t>(static_cast<int64_t>(high) - low);
    // Scales 32 random bits without overflow: a draw of 2^31 between 0 and 6 gives 3.
    return static_cast<int>(low + static_cast<int64_t>((Next() * range) >> 32));
}

float Random::Float(float low, float high) {
    const float share = static_cast<float>(Next() >> 8) / static_cast<float>((1 << 24) - 1);
    return low + (high - low) * share;
}

}  // namespace engine
