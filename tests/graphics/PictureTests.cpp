// Pictures on their way from the file to the graphics card.

#include <epoxy/gl.h>

#include <algorithm>
#include <filesystem>

#include "TestWindow.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/PictureFiles.h"
#include "engine/graphics/Sprite.h"
#include "support/TestPlatform.h"

namespace engine {
namespace {

// Pixels lie row by row, four bytes each, without padding. In a level 10 wide, At(2, 1, 3) reads
// byte (1 * 10 + 2) * 4 + 3 = 51, the alpha.
struct Level {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;
    int At(int x, int y, int part) const { return rgba[(size_t(y) * size_t(width) + size_t(x)) * 4 + part]; }
};

// Needs a current GL context, so the caller opens a TestWindow first. The size is asked of GL
// because each mipmap level has its own, and the vector has to be that large before glGetTexImage
// writes into it.
Level ReadLevel(Texture& texture, int number) {
    Level level;
    glBindTexture(GL_TEXTURE_2D, texture.GlTexture());
    glGetTexLevelParameteriv(GL_TEXTURE_2D, number, GL_TEXTURE_WIDTH, &level.width);
    glGetTexLevelParameteriv(GL_TEXTURE_2D, number, GL_TEXTURE_HEIGHT, &level.height);
    level.rgba.resize(size_t(level.width) * size_t(level.height) * 4);
    glGetTexImage(GL_TEXTURE_2D, number, GL_RGBA, GL_UNSIGNED_BYTE, level.rgba.data());
    return level;
}

// The tests count on equal arguments giving equal bytes: they build the expected picture again
// instead of keeping it. Alpha is then set to 255 throughout.
Pixels Noise(int width, int height, int seed) {
    Pixels pixels(width, height);
    Random random(static_cast<uint64_t>(seed));
    for (uint8_t& byte : pixels.rgba) byte = static_cast<uint8_t>(random.Int(0, 256));
    for (size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;
    return pixels;
}

/// Each pixel is the mean of those that it stands for.
void ExpectMeans(const Level& whole, const Level& smaller, int factor, int rows) {
    int worst = 0;
    for (int y = 0; y < std::min(rows, smaller.height); ++y)
        for (int x = 0; x < smaller.width; ++x)
            for (int part = 0; part < 4; ++part) {
                int sum = 0;
                // i walks through a square block: with a factor of 4, i = 6 is column 2 of row 1.
                for (int i = 0; i < factor * factor; ++i)
                    sum += whole.At(x * factor + i % factor, y * factor + i / factor, part);
                // The division rounds down while the mipmap may be rounded otherwise, so a
                // difference of 1 is let through below.
                worst = std::max(worst, std::abs(smaller.At(x, y, part) - sum / (factor * factor)));
            }
    EXPECT_LE(worst, 1);
}

TEST(PictureTest, APackedPictureComesBackWhole) {
    Pixels stripes(7, 9), column(1, 40), shape = Noise(30, 20, 3);
    // i / 4 % 7 is the column, as the picture is 7 wide: columns 0 to 3 get 10, columns 4 to 6 get
    // 200.
    for (size_t i = 0; i < stripes.rgba.size(); ++i) stripes.rgba[i] = i / 4 % 7 > 3 ? 200 : 10;
    for (size_t i = 60; i < 100; ++i) column.rgba[i] = static_cast<uint8_t>(i / 9);
    // A row has 30 * 4 = 120 bytes, so this makes one long run from row 3, column 10 to the end of
    // row 9.
    std::fill(shape.rgba.begin() + 400, shape.rgba.begin() + 1200, uint8_t{77});
    std::copy_n(shape.rgba.begin() + 1200, 120, shape.rgba.begin() + 1320);  // a row like the one above
    for (const Pixels& pixels : {Pixels(), Pixels(1, 1), Pixels(300, 200), stripes, column, shape}) {
        const Pixels unpacked = PackedPixels(pixels).Unpack();
        EXPECT_EQ(unpacked.width, pixels.width);
        EXPECT_EQ(unpacked.height, pixels.height);
        EXPECT_EQ(unpacked.rgba, pixels.rgba) << pixels.width << " x " << pixels.height;
    }
}

TEST(PictureTest, ASpriteIsAsLargeAsItsPicture) {
    TestPlatform platform;
    for (const char* head :
         {R"(width="40" height="30")", R"(width='40' height='30')", R"(viewBox="0 0 40 30")",
          R"(width="4cm" height="30")", R"(data-border="1 1 1 1" height="30" width="40")"}) {
        const std::string svg = "<svg xmlns=\"http://www.w3.org/2000/svg\" " + std::string(head) +
                                "><rect width='9' height='9'/></svg>";
        // The hash of the content gives each head a file of its own.
        const std::string file =
            platform.folder + "/" + std::to_string(std::hash<std::string>()(svg)) + ".svg";
        platform.files.Write(file.substr(platform.folder.size() + 1), BytesOf(svg));
        // The expected size comes from drawing the file, so the sprite has to agree with the
        // loader for every way of writing it.
        const auto drawn = Pixels::Load(file);
        ASSERT_TRUE(drawn) << head;
        EXPECT_EQ(Sprite(file).Size(), glm::vec2(drawn->width, drawn->height)) << head;
    }
}

TEST(PictureTest, MipmapsStandForTheWholePicture) {
    const TestWindow window;
    Texture odd(Noise(21, 6, 1));
    // The sizes halve and round down: 21 x 6, 10 x 3, 5 x 1, 2 x 1, and 1 x 1 at level 4.
    const Level whole = ReadLevel(odd, 0), half = ReadLevel(odd, 1), last = ReadLevel(odd, 4);
    EXPECT_EQ(half.width, 10);
    EXPECT_EQ(half.height, 3);
    ExpectMeans(whole, half, 2, 3);
    EXPECT_EQ(last.width, 1);
    EXPECT_EQ(last.height, 1);
}

TEST(PictureTest, APageGrowsWithoutHarmToWhatItShowsAlready) {
    const TestWindow window;
    AtlasPage page(4);
    // After each picture the page is checked anew, with the earlier ones still on it.
    for (const int size : {30, 45, 17}) {
        int x = 0, y = 0;
        ASSERT_TRUE(page.Add(
            size, size, [=] { return Noise(size, size, size).rgba; }, x, y));
        const Level whole = ReadLevel(page, 0);
        EXPECT_EQ(whole.At(x, y, 3), 255);
        // 80 rows at half size and 40 at a quarter both cover the first 160 rows of the page.
        ExpectMeans(whole, ReadLevel(page, 1), 2, 80);
        ExpectMeans(whole, ReadLevel(page, 2), 4, 40);
    }
}

TEST(PictureTest, WhatIsDrawnAheadIsWhatTheFileHolds) {
    TestPlatform platform;
    std::vector<std::string> files;
    for (int i = 0; i < 5; ++i) {
        files.push_back(platform.folder + "/" + std::to_string(i) + ".png");
        ASSERT_TRUE(Noise(40, 30 + i, i).SavePng(files.back()));
    }
    files.push_back(platform.folder + "/text.png");
    platform.files.Write("text.png", BytesOf("no picture"));
    PictureFiles::DrawAhead(platform.folder);
    // The second round must give the same answers as the first, for the file that isn't a picture
    // too.
    for (int time = 0; time < 2; ++time) {
        for (int i = 0; i < 5; ++i)
            EXPECT_EQ(PictureFiles::Read(files[i])->Unpack().rgba, Noise(40, 30 + i, i).rgba);
        EXPECT_FALSE(PictureFiles::Read(files.back()));
    }

    const auto before = PictureFiles::TextureOf(files[0]);
    EXPECT_EQ(PictureFiles::TextureOf(files[0]), before);
    ASSERT_TRUE(Noise(50, 50, 9).SavePng(files[0]));
    // An hour ahead, the time surely differs from the first file's, even if both were written
    // within one tick of the clock.
    std::filesystem::last_write_time(files[0],
                                     std::filesystem::file_time_type::clock::now() + std::chrono::hours(1));
    EXPECT_EQ(PictureFiles::TextureOf(files[0])->Width(), 50) << "a file that has changed is read again";
}

}  // namespace
}  // namespace engine
