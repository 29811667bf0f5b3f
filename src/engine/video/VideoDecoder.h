#pragma once

// The pictures of a video file, each at its time. Its sound is an AudioClip of the same file.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class VideoDecoder {
public:
    /// None when the file can't be read as a video.
    static std::unique_ptr<VideoDecoder> Open(const std::string& file);
    ~VideoDecoder();

    int Width() const { return width; }
    int Height() const { return height; }
    double FrameRate() const { return frameRate; }
    int64_t FrameCount() const { return frameCount; }
    double Seconds() const { return static_cast<double>(frameCount) / frameRate; }

    /// Advances to the picture at that time since the start; it never goes back. True when the picture
    /// changed.
    bool GoTo(double seconds);
    void Rewind();

    /// RGBA pixels, the top row first. Empty before the first GoTo.
    const std::vector<uint8_t>& Picture() const { return picture; }
    /// Changes with each new picture.
    uint32_t PictureNumber() const { return pictureNumber; }

private:
    struct Source;
    VideoDecoder();
    void Convert();

    std::unique_ptr<Source> source;
    int width = 0, height = 0;
    double frameRate = 0;
    int64_t frameCount = 0;
    std::vector<uint8_t> picture;
    uint32_t pictureNumber = 0;
};

}  // namespace engine
