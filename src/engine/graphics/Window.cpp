#include "engine/graphics/Window.h"

#include <SDL.h>
#include <SDL_image.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cstdlib>

#include "engine/graphics/Gpu.h"

namespace engine {

namespace {

/// Creates an OpenGL context that reports a reset of the graphics card, if the driver supports that.
void* CreateContext(SDL_Window* window) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_LOSE_CONTEXT);
    if (void* context = SDL_GL_CreateContext(window)) return context;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_NO_NOTIFICATION);
    return SDL_GL_CreateContext(window);
}

/// In the middle of what the desktop's panels leave free, with room for a title bar above.
SDL_Rect PlaceForPhone(bool isOffscreen) {
    SDL_Rect place{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, 540, 960}, room;
    if (isOffscreen || SDL_GetDisplayUsableBounds(0, &room) != 0) return place;
    if (!room.h) SDL_GetDisplayBounds(0, &room);  // some desktops with two monitors name no usable part
    place.h = std::clamp(place.h, room.h * 3 / 4, room.h * 9 / 10);
    place.w = place.h * 9 / 16;
    place.x = room.x + (room.w - place.w) / 2;
    place.y = room.y + (room.h - place.h) / 2;
    return place;
}

/// Panels show it, and the list from which the player switches between windows.
void SetIcon(SDL_Window* window, const std::string& vectorArt) {
    SDL_RWops* file = SDL_RWFromFile(vectorArt.c_str(), "rb");
    if (!file) return;
    SDL_Surface* icon = IMG_LoadSizedSVG_RW(file, 128, 0);
    if (icon) SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
    SDL_RWclose(file);
}

}  // namespace

std::unique_ptr<Window> Window::Open(const Settings& settings, std::string& fault) {
    SDL_SetHint(SDL_HINT_APP_NAME, settings.title.c_str());  // for volume controls and power settings
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");     // the click that activates the window counts
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // the desktop keeps its shadows
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");             // else the screen may never turn off
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else an input method's long text is cut off
    if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        fault = std::string("There is no display to play on (") + SDL_GetError() + ").";
        return nullptr;
    }
    // Without a display SDL falls back on drivers that show nothing: only SDL_VIDEODRIVER may ask for those.
    const std::string driver = SDL_GetCurrentVideoDriver();
    if (!std::getenv("SDL_VIDEODRIVER") &&
        (driver == "offscreen" || driver == "dummy" || driver == "evdev")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        fault = "There is no display to play on.";
        return nullptr;
    }
    SDL_GL_LoadLibrary(nullptr);  // never unloaded: some drivers fail when loaded again
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 0);

    std::unique_ptr<Window> result(new Window);
    const uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                           (settings.visible ? 0 : SDL_WINDOW_HIDDEN);
    result->isOffscreen = driver == "offscreen";
    SDL_Rect place{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, settings.width, settings.height};
    if (!settings.width) place = PlaceForPhone(result->isOffscreen);
    result->window = SDL_CreateWindow(settings.title.c_str(), place.x, place.y, place.w, place.h, flags);
    if (!result->window || !result->Renew()) {
        fault = std::string("The game needs a graphics driver with OpenGL 3.3 (") + SDL_GetError() + ").";
        return nullptr;
    }
    SDL_SetWindowMinimumSize(result->window, 180, 320);
    SetIcon(result->window, settings.icon);
    result->canTellLoss = epoxy_has_gl_extension("GL_ARB_robustness");
    const std::string renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    GpuContext::isSoftware =
        renderer.find("llvmpipe") != std::string::npos || renderer.find("softpipe") != std::string::npos;
    return result;
}

bool Window::Renew() {
    void* made = CreateContext(window);
    if (!made) return false;
    if (context) SDL_GL_DeleteContext(context);
    context = made;
    SDL_GL_SetSwapInterval(1);
    GpuContext::current = ++GpuContext::last;
    return true;
}

Window::~Window() {
    if (context) {
        GpuContext::current = 0;
        SDL_GL_DeleteContext(context);
    }
    if (window) SDL_DestroyWindow(window);
}

int Window::Width() const {
    int width = 0;
    SDL_GL_GetDrawableSize(window, &width, nullptr);
    return width;
}

int Window::Height() const {
    int height = 0;
    SDL_GL_GetDrawableSize(window, nullptr, &height);
    return height;
}

void Window::Present() {
    SDL_GL_SwapWindow(window);
    // Offscreen, swapping doesn't wait for the drawing, so unfinished frames would pile up for seconds.
    if (isOffscreen) glFinish();
}

double Window::FrameSeconds(int wantedRate) const {
    SDL_DisplayMode display{};
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &display);
    if (display.refresh_rate <= 0) return 1.0 / wantedRate;
    // With 90 Hz rather 90 frames than 45.
    const int refreshes = std::max(1, (display.refresh_rate + wantedRate / 2 - 1) / wantedRate);
    return static_cast<double>(refreshes) / display.refresh_rate;
}

bool Window::IsLost() const { return canTellLoss && glGetGraphicsResetStatusARB() != GL_NO_ERROR; }

Pixels Window::ReadBack() const {
    Pixels pixels(Width(), Height());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    for (int y = 0; y < pixels.height / 2; ++y)
        std::swap_ranges(pixels.At(0, y), pixels.At(0, y) + size_t(pixels.width) * 4,
                         pixels.At(0, pixels.height - 1 - y));
    for (size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;
    return pixels;
}

}  // namespace engine
