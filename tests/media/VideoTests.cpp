/*
 * Writes a short film with known pictures and a known tone, opens it again and compares what comes
 * out. The brightness of a picture gives away its number, so a single byte is enough to see which
 * one the decoder has reached. Compression changes the values a little, hence the tolerances. The
 * same file is also loaded as an audio clip, and broken or unsuitable files must be turned down.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/Log.h"
#include "engine/video/VideoDecoder.h"
#include "engine/video/VideoWriter.h"
#include "support/TestPlatform.h"

using namespace engine;

namespace {

// 50 pictures at 25 a second last two seconds. The width is even, as the writer demands, but no
// multiple of 16, which the check of the buffer below relies on.
constexpr int kWidth = 62, kHeight = 96, kRate = 25, kFrames = 50;

/// Each picture is brighter than the one before, and red only in its upper half.
std::vector<uint8_t> PictureOf(int frame) {
    std::vector<uint8_t> rgba;
    for (int y = 0; y < kHeight; ++y)
        for (int x = 0; x < kWidth; ++x) {
            // The last picture gets 20 + 49 * 4 = 216, so the value stays within a byte.
            const auto light = static_cast<uint8_t>(20 + frame * 4);
            const uint8_t other = y < kHeight / 2 ? 0 : light;
            rgba.insert(rgba.end(), {light, other, other, 255});
        }
    return rgba;
}

std::string WriteVideo(const TestPlatform& platform, const std::string& name, bool hasSound = true) {
    const std::string path = platform.folder + "/" + name;
    const auto writer = VideoWriter::Create(path, {kWidth, kHeight, kRate, hasSound});
    if (!writer) return {};
    bool fine = true;
    for (int frame = 0; frame < kFrames; ++frame) {
        fine &= writer->AddPicture(PictureOf(frame));
        // Each picture brings the sound for its own duration, so both tracks grow at the same
        // pace.
        std::vector<StereoSample> sound(kSampleRate / kRate);
        // The sine starts anew with each picture. Its period is 96 samples, so at 48000 a second
        // the 1920 samples hold 20 whole periods and the parts join without a jump.
        for (size_t i = 0; i < sound.size(); ++i)
            sound[i].left = sound[i].right = static_cast<int16_t>(8000 * std::sin(i * 0.0654498));
        if (hasSound) fine &= writer->AddSound(sound);
    }
    return fine && writer->Finish() ? path : std::string();
}

}  // namespace

TEST(Video, WhatWasWrittenIsShownAtItsTime) {
    const TestPlatform platform;
    for (const char* name : {"film.mp4", "film.webm"}) {
        const std::string path = WriteVideo(platform, name);
        ASSERT_NE(path, "") << name;
        const auto video = VideoDecoder::Open(path);
        ASSERT_TRUE(video) << name;
        EXPECT_EQ(video->Width(), kWidth);
        EXPECT_EQ(video->Height(), kHeight);
        EXPECT_DOUBLE_EQ(video->FrameRate(), kRate);
        EXPECT_NEAR(static_cast<double>(video->FrameCount()), kFrames, 1) << name;

        // Takes the green byte in the middle of the bottom row: 31 pixels, or 124 bytes, before
        // the end, plus one. In the lower half green equals the brightness, while above it is 0.
        const auto lightBelow = [&] {
            return video->Picture()[video->Picture().size() - 4 * kWidth / 2 + 1];
        };
        EXPECT_TRUE(video->GoTo(0));
        EXPECT_NEAR(lightBelow(), 20, 8) << name;
        EXPECT_LT(video->Picture()[1], 25) << "the top row comes first, and red before green";
        // A width of 62 leaves 14 points in the last group, so 2 more are written, and the buffer
        // needs at least 8 bytes beyond the picture.
        EXPECT_GE(video->Picture().capacity(), video->Picture().size() + 4 * (16 - kWidth % 16))
            << "the converter writes whole groups of 16 points";
        // GoTo() tells whether another picture is shown now. The first one lasts 0.04 seconds, so
        // at 0.02 nothing has changed.
        EXPECT_FALSE(video->GoTo(0.02)) << "still the first picture";
        // 1.001 seconds at 25 a second lie in picture 25, just after its beginning.
        EXPECT_TRUE(video->GoTo(1.001));
        EXPECT_NEAR(lightBelow(), 20 + 25 * 4, 8) << name;
        // A time beyond the end stops at the last picture, number 49. Going still further changes
        // nothing and returns false.
        EXPECT_TRUE(video->GoTo(1000));
        EXPECT_NEAR(lightBelow(), 20 + 49 * 4, 8) << name;
        EXPECT_FALSE(video->GoTo(2000));
        // After Rewind() the first picture counts as new again, so GoTo(0) returns true.
        video->Rewind();
        EXPECT_TRUE(video->GoTo(0));
        EXPECT_NEAR(lightBelow(), 20, 8) << name;

        const auto sound = AudioClip::Load(path);
        ASSERT_TRUE(sound) << name;
        EXPECT_NEAR(sound->Seconds(), 2, 0.05) << name;
        sound->Prepare();
        int16_t loudest = 0;
        for (const StereoSample& sample : sound->Samples()) loudest = std::max(loudest, sample.left);
        EXPECT_NEAR(loudest, 8000, 1000) << name;
    }
}

TEST(Video, BrokenFilesAreRefused) {
    const TestPlatform platform;
    const LogRecorder log;
    EXPECT_FALSE(VideoDecoder::Open(platform.folder + "/missing.mp4"));
    const std::string path = WriteVideo(platform, "film.mp4", false);
    EXPECT_FALSE(AudioClip::Load(path)) << "a film without sound gives no audio clip";
    // Only the first 2000 bytes are left, so the film that could be written and read before is now
    // cut short.
    std::filesystem::resize_file(path, 2000);
    EXPECT_FALSE(VideoDecoder::Open(path));
    // A list that points to other files isn't followed.
    std::ofstream(platform.folder + "/list.mp4") << "ffconcat version 1.0\nfile film.mp4\n";
    EXPECT_FALSE(VideoDecoder::Open(platform.folder + "/list.mp4"));

    // An odd width is refused before anything is written, and so is a path whose folder doesn't
    // exist.
    EXPECT_FALSE(VideoWriter::Create(platform.folder + "/odd.mp4", {63, 96}));
    EXPECT_FALSE(VideoWriter::Create(platform.folder + "/no/folder.mp4", {64, 96}));
}
