#pragma once

// A small window to draw in, whose pixels can be read back. Set STARWARD_PICTURES to a folder to keep the
// pictures.

#include <gtest/gtest.h>

#include <cstdlib>
#include <glm/vec4.hpp>

#include "engine/graphics/Window.h"

class TestWindow {
public:
    explicit TestWindow(int width = 270, int height = 480) {
        std::string fault;
        window = engine::Window::Open({"test", width, height}, fault);
        EXPECT_TRUE(window) << fault;
    }

    engine::Window* operator->() const { return window.get(); }

    /// Takes the picture; call it after drawing, then look at it with At.
    void Take(const std::string& name) {
        picture = window->ReadBack();
        if (const char* folder = std::getenv("STARWARD_PICTURES"))
            picture.SavePng(std::string(folder) + "/" + name);
    }
    /// The colour at that pixel from the lower left corner.
    glm::vec4 At(int x, int y) const {
        const uint8_t* pixel = picture.At(x, picture.height - 1 - y);
        return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255, 1};
    }
    /// How many pixels of an area are brighter than that.
    int CountBrighter(int left, int bottom, int right, int top, float limit) const {
        int count = 0;
        for (int y = bottom; y < top; ++y)
            for (int x = left; x < right; ++x) {
                const glm::vec4 color = At(x, y);
                count += (color.r + color.g + color.b) / 3 > limit;
            }
        return count;
    }

    engine::Pixels picture;

private:
    std::unique_ptr<engine::Window> window;
};
