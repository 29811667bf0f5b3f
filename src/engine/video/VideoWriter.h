#pragma once

// Writes a video file from pictures and sound. The file extension decides the format (".mp4", ".webm").
// Without a size it writes sound alone (".ogg").

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "engine/audio/AudioClip.h"

namespace engine {

class VideoWriter {
public:
    struct Settings {
        int width = 0, height = 0;  // both even, or both 0
        int frameRate = 30;
        bool hasSound = false;
        int pictureKilobits = 4000;  // a second
        int soundKilobits = 160;
    };

    /// None, with a line in the log, when the file can't be created or a codec is missing.
    static std::unique_ptr<VideoWriter> Create(const std::string& file, const Settings& settings);
    ~VideoWriter();

    /// RGBA pixels, the top row first.
    bool AddPicture(std::span<const uint8_t> rgba);
    /// Appends sound, which can run ahead of the pictures.
    bool AddSound(std::span<const StereoSample> samples);
    /// Ends the file, which is complete only if this returns true.
    bool Finish();

private:
    struct Output;
    VideoWriter();
    std::unique_ptr<Output> output;
};

}  // namespace engine
