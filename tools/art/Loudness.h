#pragma once

// Measures the perceived loudness of a sound (in LUFS, ITU-R BS.1770) and its true peak, and simulates a
// phone's speaker, which is too small for bass.

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <numeric>
#include <span>
#include <vector>

#include "engine/audio/AudioClip.h"

namespace art {

/// A second-order IIR filter.
struct Biquad {
    double b0, b1, b2, a1, a2;
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0;

    double operator()(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
    static Biquad HighPass(double frequency, double quality) {
        const double w = 2 * std::numbers::pi * frequency / engine::kSampleRate;
        const double alpha = std::sin(w) / (2 * quality), c = std::cos(w), a0 = 1 + alpha;
        return {(1 + c) / 2 / a0, -(1 + c) / a0, (1 + c) / 2 / a0, -2 * c / a0, (1 - alpha) / a0};
    }
};

class Loudness {
public:
    Loudness(std::span<const float> left, std::span<const float> right) {
        constexpr size_t kStep = engine::kSampleRate / 10;
        std::vector<double> steps((left.size() + kStep - 1) / kStep);
        for (const auto& side : {left, right}) {
            // The K-weighting of BS.1770, for 48,000 Hz: a high shelf for the effect of the head, then a
            // high-pass.
            Biquad head{1.53512486, -2.69169619, 1.19839281, -1.69065929, 0.73248077};
            Biquad ear{1, -2, 1, -1.99004745, 0.99007225};
            for (size_t i = 0; i < side.size(); i++) {
                const double heard = ear(head(side[i]));
                steps[i / kStep] += heard * heard / kStep;
            }
        }
        // Overlapping blocks of 0.4 seconds. Shorter sounds are padded with silence.
        const size_t count = steps.size() < 4 ? 1 : steps.size() - 3;
        for (size_t i = 0; i < count; i++) {
            double power = 0;
            for (size_t k = i; k < std::min(i + 4, steps.size()); k++) power += steps[k] / 4;
            moments.push_back(power);
        }
    }

    /// The gated average of all blocks, which ignores those that are much quieter than the rest: for music
    /// and recordings of the game.
    double Whole() const {
        const double all = Average(kSilence);
        return Average(all - 10);
    }
    /// Of the loudest moment: for single sounds, whatever their length.
    double Loudest() const { return Level(*std::max_element(moments.begin(), moments.end())); }

private:
    static constexpr double kSilence = -70;

    static double Level(double power) { return -0.691 + 10 * std::log10(std::max(power, 1e-12)); }
    double Average(double gate) const {
        double sum = 0;
        int count = 0;
        for (const double moment : moments)
            if (Level(moment) > std::max(gate, kSilence)) sum += moment, count++;
        return Level(count ? sum / count : 0);
    }

    std::vector<double> moments;  // the mean square of each block
};

/// In dB relative to full scale. Oversamples the signal, since its peaks can lie between two samples.
inline double TruePeak(std::span<const float> left, std::span<const float> right) {
    constexpr int kBetween = 4, kReach = 12;
    std::array<std::array<double, 2 * kReach>, kBetween> weights{};
    for (int part = 0; part < kBetween; part++)
        for (int i = 0; i < 2 * kReach; i++) {
            const double x = i - kReach + 1 - static_cast<double>(part) / kBetween,
                         angle = std::numbers::pi * x;
            const double window = std::cos(angle / (2 * kReach));
            weights[part][i] = x == 0 ? 1 : std::sin(angle) / angle * window * window;
        }
    double peak = 1e-6;
    for (const auto& side : {left, right}) {
        std::vector<float> padded(kReach - 1);
        padded.insert(padded.end(), side.begin(), side.end());
        padded.resize(side.size() + 2 * kReach);
        for (size_t i = 0; i < side.size(); i++)
            for (const auto& weight : weights)
                peak =
                    std::max(peak, std::abs(std::inner_product(weight.begin(), weight.end(),
                                                               padded.begin() + static_cast<long>(i), 0.0)));
    }
    return 20 * std::log10(peak);
}

/// What a phone's speaker plays of a sound: a high-pass filter at 500 Hz.
inline std::vector<float> OnPhone(std::span<const float> side) {
    constexpr double kLowest = 500;
    Biquad first = Biquad::HighPass(kLowest, 0.5412), second = Biquad::HighPass(kLowest, 1.3066);
    std::vector<float> heard;
    heard.reserve(side.size());
    for (const float sample : side) heard.push_back(static_cast<float>(second(first(sample))));
    return heard;
}

}  // namespace art
