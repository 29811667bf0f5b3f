// Saves a screenshot of a UI template at the size of a phone's screen:
//
//     show-template ui/Demo demo.png
//     show-template ui/Demo demo.png 540 960 tap Demo/Window/CloseButton
//
// "press" holds a control down; "wait" waits for a second. The environment variable GAME_LANGUAGE=ru shows
// the template in Russian.

#include <cstdio>
#include <cstdlib>

#include "engine/Template.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/ui/Interface.h"
#include "support/TestPlatform.h"

using namespace engine;

// Shows one template on a canvas in an offscreen window, plays the actions from the command line
// on it in order, and saves what is then visible. Simulated frames run after loading and after
// each action, so the interface can react before the next one. The exit status is 2 for missing
// arguments and 1 for a failure.
int main(int count, char** words) {
    if (count < 3)
        return std::puts("show-template TEMPLATE FILE.png [WIDTH HEIGHT] [tap|press CONTROL] [wait]"), 2;
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    TestPlatform platform;
    if (const char* language = std::getenv("GAME_LANGUAGE")) Platform::Current().language = language;

    int next = 3;
    glm::ivec2 size(1080, 1920);
    // A size counts only if the third argument is a positive number. In "ui/Demo demo.png tap X",
    // atoi turns "tap" into 0, so 1080 by 1920 stays and actions are read from index 3.
    if (count >= 5 && std::atoi(words[3]) > 0) {
        size = {std::atoi(words[3]), std::atoi(words[4])};
        next = 5;
    }
    std::string fault;
    const auto window = Window::Open({"Template", size.x, size.y}, fault);
    if (!window) return std::puts(fault.c_str()), 1;

    Assets assets;
    Interface interface;
    World world;
    world.Add(interface);
    Canvas::SetScreenSize(size);
    Input& input = Input::Current();
    constexpr float kFrame = 1.0f / 60;
    const auto frames = [&](int number) {
        while (number-- > 0) {
            input.BeginFrame();
            platform.clock.Advance(TimeSpan::FromSeconds(kFrame));
            world.RunFrame(kFrame);
        }
    };
    Object& canvas = Object::Create("Canvas");
    canvas.Add<Canvas>();
    const auto shown = Assets::Load<Template>(words[1]);
    if (shown) shown->Instantiate(&canvas);
    frames(60);  // until opening animations have ended

    for (; next < count; ++next) {
        const std::string what = words[next];
        if (what == "wait") {
            frames(60);
            continue;
        }
        // Moves on to the control's name only if another word follows; otherwise the message below
        // quotes the action itself.
        const Object* control = next + 1 < count ? world.FindObject(words[++next]) : nullptr;
        const Rectangle* place = Rectangle::Find(control);
        if (!place) return std::printf("There is no \"%s\".\n", words[next]), 1;
        const Rect area = place->OnScreen();
        const glm::vec2 middle = (area.from + area.to) / 2.0f;
        // No release follows a press, so the finger is still down in the picture. Any word but
        // "wait" and "press" counts as a tap.
        if (what == "press")
            input.PressFinger(1, middle);
        else
            input.Tap(middle);
        frames(10);
    }
    for (const Fault& found : assets.Problems()) std::printf("%s\n", found.Text().c_str());
    frames(1);
    // If the template didn't load, && skips the saving and the status is 1.
    return shown && window->ReadBack().SavePng(words[2]) ? 0 : 1;
}
