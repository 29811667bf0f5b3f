#pragma once

// A small synthesiser for the game's music and sounds: stereo tracks, oscillators, filters, reverb and echo,
// and mastering to a given loudness. A track can be a loop: sound beyond its end wraps around to its start,
// so that it repeats without a break.

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <filesystem>
#include <string>
#include <vector>

#include "Loudness.h"
#include "engine/Random.h"
#include "engine/video/VideoWriter.h"

namespace art {

constexpr int Rate = engine::kSampleRate;
constexpr float Tau = 6.2831853f;

struct Track {
    std::vector<float> left, right;
    bool loops = false;

    explicit Track(double seconds, bool loops = false)
        : left(static_cast<size_t>(seconds * Rate)), right(left.size()), loops(loops) {}
    size_t Length() const { return left.size(); }
    /// Adds a sample; pan goes from -1 (left) to 1 (right).
    void Add(size_t at, float value, float pan = 0) {
        if (at >= Length()) {
            if (!loops) return;
            at %= Length();
        }
        left[at] += value * std::sqrt(0.5f - pan * 0.5f);
        right[at] += value * std::sqrt(0.5f + pan * 0.5f);
    }
    void Mix(const Track& other, float volume = 1) {
        for (size_t i = 0; i < std::min(Length(), other.Length()); i++) {
            left[i] += other.left[i] * volume;
            right[i] += other.right[i] * volume;
        }
    }
    /// Runs an effect with internal state, such as a reverb, over the track. For a loop it first processes
    /// the last 8 seconds, so that the end still sounds at the start.
    template <class F>
    void Process(F step) {
        if (loops)
            for (size_t i = Length() - std::min(Length(), size_t{Rate} * 8); i < Length(); i++)
                step(left[i], right[i]);
        for (size_t i = 0; i < Length(); i++) {
            auto [l, r] = step(left[i], right[i]);
            left[i] = l;
            right[i] = r;
        }
    }
};

// ---- Waves, envelopes, filters ----

/// An oscillator for sine, saw and pulse waves. Saw and pulse are smoothed at their jumps (PolyBLEP) to avoid
/// aliasing.
class Wave {
public:
    explicit Wave(float phase = 0) : phase(phase) {}
    float Sine(float frequency) { return std::sin(Tau * Step(frequency)); }
    float Saw(float frequency) {
        float step = frequency / Rate, p = Step(frequency);
        return 2 * p - 1 - Smooth(p, step);
    }
    float Pulse(float frequency, float width = 0.5f) {
        float step = frequency / Rate, p = Step(frequency);
        float other = p + 1 - width;
        if (other >= 1) other -= 1;
        return (p < width ? 1.0f : -1.0f) + Smooth(p, step) - Smooth(other, step);
    }

private:
    float Step(float frequency) {
        phase += frequency / Rate;
        phase -= std::floor(phase);
        return phase;
    }
    static float Smooth(float p, float step) {
        if (p < step) {
            p /= step;
            return p + p - p * p - 1;
        }
        if (p > 1 - step) {
            p = (p - 1) / step;
            return p * p + p + p + 1;
        }
        return 0;
    }
    float phase;
};

/// A state-variable filter: low-pass, band-pass or high-pass.
class Filter {
public:
    enum Kind { Low, Band, High };
    float operator()(Kind kind, float input, float frequency, float resonance = 0.2f) {
        float g = std::tan(3.1415927f * std::clamp(frequency, 20.0f, Rate * 0.45f) / Rate),
              k = 2 - 1.9f * resonance;
        float a = 1 / (1 + g * (g + k)), high = (input - (g + k) * first - second) * a;
        float band = g * high + first, low = g * band + second;
        first = g * high + band;
        second = g * band + low;
        return kind == Low ? low : kind == Band ? band : high;
    }

private:
    float first = 0, second = 0;
};

inline float Decay(float t, float halfLife) { return std::exp2(-t / halfLife); }
/// An ADSR envelope: `hold` is the sustain level, and `length` the time until the release.
struct Envelope {
    float attack, decay, hold, release;
    float At(float t, float length) const {
        auto held = [&](float x) {
            return x < attack ? x / attack : hold + (1 - hold) * std::exp(-(x - attack) / decay);
        };
        return t < length ? held(t) : held(length) * std::max(0.0f, 1 - (t - length) / release);
    }
};

inline float Note(float midi) { return 440 * std::exp2((midi - 69) / 12); }

// ---- Space ----

/// A reverb of eight parallel comb filters and four all-pass filters in series.
class Reverb {
public:
    Reverb(float size, float damp) : feedback(0.7f + 0.28f * size), damp(damp) {
        const int combs[] = {1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617}, passes[] = {556, 441, 341, 225};
        for (int side = 0; side < 2; side++) {
            for (int i = 0; i < 8; i++) comb[side][i].buffer.resize(combs[i] + side * 23);
            for (int i = 0; i < 4; i++) pass[side][i].buffer.resize(passes[i] + side * 23);
        }
    }
    std::pair<float, float> operator()(float left, float right) {
        float input = (left + right) * 0.015f, out[2] = {0, 0};
        for (int side = 0; side < 2; side++) {
            for (Line& line : comb[side]) {
                float value = line.buffer[line.at];
                line.memory = value * (1 - damp) + line.memory * damp;
                line.Push(input + line.memory * feedback);
                out[side] += value;
            }
            for (Line& line : pass[side]) {
                float value = line.buffer[line.at];
                line.Push(out[side] + value * 0.5f);
                out[side] = value - out[side];
            }
        }
        return {out[0], out[1]};
    }

private:
    struct Line {
        std::vector<float> buffer;
        size_t at = 0;
        float memory = 0;
        void Push(float value) {
            buffer[at] = value;
            if (++at == buffer.size()) at = 0;
        }
    };
    float feedback, damp;
    std::array<Line, 8> comb[2];
    std::array<Line, 4> pass[2];
};

/// A ping-pong delay: the echoes alternate between left and right.
class Echo {
public:
    Echo(float seconds, float feedback)
        : left(static_cast<size_t>(seconds * Rate)), right(left.size()), feedback(feedback) {}
    std::pair<float, float> operator()(float l, float r) {
        float a = left[at], b = right[at];
        soft[0] += (b - soft[0]) * 0.45f;
        soft[1] += (a - soft[1]) * 0.45f;
        left[at] = (l + r) * 0.5f + soft[0] * feedback;
        right[at] = soft[1];
        if (++at == left.size()) at = 0;
        return {a, b};
    }

private:
    std::vector<float> left, right;
    float feedback, soft[2] = {0, 0};
    size_t at = 0;
};

// ---- Mastering ----

/// Brings a track to the given loudness, measured over the whole track or in its loudest moment. A limiter
/// with look-ahead lowers peaks that would be too high.
inline void Master(Track& track, double lufs, double (Loudness::*measure)() const) {
    const float ceiling = 0.84f;
    for (int round = 0; round < 3; round++) {
        float gain =
            static_cast<float>(std::pow(10, (lufs - (Loudness(track.left, track.right).*measure)()) / 20));
        const long ahead = Rate / 250, n = static_cast<long>(track.Length());
        std::vector<float> need(n);
        for (long i = 0; i < n; i++) {
            float peak = std::max(std::abs(track.left[i]), std::abs(track.right[i])) * gain;
            need[i] = std::min(1.0f, ceiling / std::max(peak, 1e-6f));
        }
        // The limiter's gain: the minimum that is needed in a window around each sample, then the average
        // over the same window. So it never reacts too late, and never jumps.
        auto wrapped = [&](long i) { return track.loops ? (i % n + n) % n : std::clamp(i, 0L, n - 1); };
        std::vector<float> least(n);
        std::deque<long> smallest;
        for (long k = -ahead; k < n + ahead; k++) {
            while (!smallest.empty() && need[wrapped(smallest.back())] >= need[wrapped(k)])
                smallest.pop_back();
            smallest.push_back(k);
            if (smallest.front() < k - 2 * ahead) smallest.pop_front();
            if (k >= ahead) least[k - ahead] = need[wrapped(smallest.front())];
        }
        double sum = 0;
        for (long k = -ahead; k <= ahead; k++) sum += least[wrapped(k)];
        for (long i = 0; i < n; i++) {
            float press = static_cast<float>(sum / (2 * ahead + 1)) * gain;
            track.left[i] *= press;
            track.right[i] *= press;
            sum += least[wrapped(i + ahead + 1)] - least[wrapped(i - ahead)];
        }
    }
}

/// Writes a sound file, whose extension sets the format. False when it can't be written.
inline bool SaveSound(const Track& track, const std::filesystem::path& file, int kilobits = 112) {
    std::filesystem::create_directories(file.parent_path());
    const auto writer = engine::VideoWriter::Create(file, {.hasSound = true, .soundKilobits = kilobits});
    if (!writer) return false;
    auto sample = [](float value) {
        return static_cast<int16_t>(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767));
    };
    std::vector<engine::StereoSample> piece;
    for (size_t i = 0; i < track.Length(); i++) {
        piece.push_back({sample(track.left[i]), sample(track.right[i])});
        if (piece.size() < 4096 && i + 1 < track.Length()) continue;
        if (!writer->AddSound(piece)) return false;
        piece.clear();
    }
    return writer->Finish();
}

}  // namespace art
