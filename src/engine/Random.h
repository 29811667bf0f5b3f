#pragma once

// The game's random number generator: the same seed gives the same sequence on every machine. The state can
// be saved and restored, so that a choice with a seed of its own doesn't change the sequence around it.

#include <cstddef>
#include <cstdint>
#include <vector>

namespace engine {

class Random {
public:
    using State = uint64_t;

    explicit Random(uint64_t seed = 0) { Seed(seed); }
    void Seed(uint64_t seed);
    State Save() const { return state; }
    void Restore(State saved) { state = saved; }

    uint32_t Next();
    /// A whole number from low up to, not including, high; low when the range is empty.
    int Int(int low, int high);
    /// Uniform from low to high, both included.
    float Float(float low = 0, float high = 1);
    /// An element of a list that isn't empty.
    template <class T>
    const T& OneOf(const std::vector<T>& list) {
        return list[static_cast<size_t>(Int(0, static_cast<int>(list.size())))];
    }

private:
    State state = 0;
};

}  // namespace engine
