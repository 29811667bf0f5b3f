#pragma once

// The curves along which things fade, move and count up. Serialized script commands hold their numbers, so
// the uneven order (the first three kinds name Out before In) stays.

#include <cstdint>

namespace engine {

enum class SplineEasing : int32_t {
    Linear,
    QuadOut,
    QuadIn,
    QuadOutIn,
    QuadInOut,
    ExpoOut,
    ExpoIn,
    ExpoOutIn,
    ExpoInOut,
    CircOut,
    CircIn,
    CircOutIn,
    CircInOut,
    BounceIn,
    BounceOut,
    BounceInOut,
    BounceOutIn,
    BackIn,
    BackOut,
    BackInOut,
    BackOutIn,
    SineIn,
    SineOut,
    SineInOut,
    SineOutIn,
    CubicIn,
    CubicOut,
    CubicInOut,
    CubicOutIn,
    QuartIn,
    QuartOut,
    QuartInOut,
    QuartOutIn,
    QuintIn,
    QuintOut,
    QuintInOut,
    QuintOutIn,
    ElasticIn,
    ElasticOut,
    ElasticInOut,
    ElasticOutIn,
};

}  // namespace engine
