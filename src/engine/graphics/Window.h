#pragma once

// The window the game is seen in. Without a display it can still draw, for pictures of the running game
// (SDL's "offscreen" video driver). There is one at a time.

#include <memory>
#include <string>

#include "engine/graphics/Pixels.h"

struct SDL_Window;

namespace engine {

class Window {
public:
    struct Settings {
        std::string title;
        int width = 0, height = 0;  // 0: 540 x 960, or what suits the display
        bool visible = true;
        std::string icon = {};  // an SVG file
    };

    /// None, and one sentence for the player, when there is no display or no usable graphics driver.
    static std::unique_ptr<Window> Open(const Settings& settings, std::string& fault);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// In pixels, as large as it is now.
    int Width() const;
    int Height() const;
    SDL_Window* Handle() const { return window; }

    /// Shows what was drawn.
    void Present();
    /// How many seconds a frame should take: near to the wanted frame rate, but a whole number of the
    /// display's refreshes, since movement looks even only when all frames stay equally long.
    double FrameSeconds(int wantedRate) const;
    /// Whether the graphics card was reset: nothing drawn from then on is seen.
    bool IsLost() const;
    /// Starts anew on the graphics card: all that lay in its memory is sent there again. False when it can't.
    bool Renew();
    /// What is drawn so far in this frame; take it before Present.
    Pixels ReadBack() const;

private:
    Window() = default;

    SDL_Window* window = nullptr;
    void* context = nullptr;
    bool isOffscreen = false;
    bool canTellLoss = false;
};

}  // namespace engine
