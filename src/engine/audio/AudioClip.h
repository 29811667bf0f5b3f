#pragma once

// A recorded sound: a shot, a click, a piece of music. Short ones are kept decoded in memory, so that they
// start without a delay; long ones are decoded from their file while they play.

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/Assets.h"

namespace engine {

inline constexpr int kSampleRate = 48000;

struct StereoSample {
    int16_t left = 0, right = 0;
};

/// Decodes a sound file from its start to its end, as often as needed.
class AudioDecoder {
public:
    /// None when the file can't be read as sound.
    static std::unique_ptr<AudioDecoder> Open(const std::string& file);
    ~AudioDecoder();

    double Seconds() const;
    /// Returns how many samples were read: fewer than the span holds only at the end of the sound.
    size_t Read(std::span<StereoSample> samples);
    void Rewind();

private:
    struct Source;
    AudioDecoder();
    bool DecodeMore();
    size_t Length() const;

    std::unique_ptr<Source> source;
    size_t left = 0;  // samples until the stated length; a codec may add some, which aren't heard
    std::vector<StereoSample> decoded;
    size_t taken = 0;  // how many of them have been read
};

/// An asset in assets/sounds/, or the sound of any other file, such as a video.
class AudioClip : public Asset {
public:
    /// In seconds; longer sounds are decoded while they play.
    static constexpr double kLongestInMemory = 10;

    /// None when the file can't be read as sound.
    static std::shared_ptr<AudioClip> Load(const std::string& file);

    double Seconds() const { return seconds; }
    bool IsStreamed() const { return seconds > kLongestInMemory; }
    const std::string& File() const { return file; }

    /// Decodes a short sound, so that it can start without a delay. Does nothing the second time.
    void Prepare();
    const std::vector<StereoSample>& Samples() const { return samples; }

private:
    std::string file;
    double seconds = 0;
    std::vector<StereoSample> samples;
};

template <>
struct AssetTraits<AudioClip> {
    static const AssetClass& Class();
};

}  // namespace engine
