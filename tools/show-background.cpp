// Saves screenshots of a level's background, each after that many seconds of flight:
//
//     show-background Violet space/RingedGiant violet 2 20     # violet-2.png, violet-20.png
//
// "jump" in place of a time starts a jump. "with demo/Ship bosses/Hive" adds these templates to the picture.

#include <cstdio>
#include <cstdlib>
#include <string>

#include "combat/visuals/Hyperspeed.h"
#include "combat/visuals/LevelBackgroundManager.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"
#include "engine/World.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Window.h"
#include "support/TestPlatform.h"

using namespace engine;
using namespace velmora;

int main(int count, char** words) {
    if (count < 5)
        return std::puts("show-background BACKGROUND OBJECT PICTURE SECONDS... [with TEMPLATE...]"), 2;
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    TestPlatform platform;
    std::string fault;
    const auto window = Window::Open({"Background", 540, 960}, fault);
    if (!window) return std::puts(fault.c_str()), 1;

    util::LayerUtil::DefineLayers();
    Assets assets;
    Graphics graphics;
    World world;
    world.Add(graphics);
    Screen::SetSize({window->Width(), window->Height()});
    TimeManager::Instance();

    const auto loaded = Assets::Load<LevelBackgroundConfig>(std::string("Config/Backgrounds/") + words[1]);
    const auto fight = Assets::Load<Template>("space/LevelBackground");
    if (!loaded || !fight) return 1;
    const auto background = std::make_shared<LevelBackgroundConfig>(*loaded);
    background->BackgroundObjects = {WeakScrollingBackgroundReference(words[2])};
    fight->Instantiate();
    LevelBackgroundManager::Instance()->SwitchLevelBackground(background, {});

    int next = 4;
    while (next < count && std::string(words[next]) != "with") ++next;
    for (int shown = next + 1; shown < count; ++shown)
        if (const auto other = Assets::Load<Template>(words[shown])) other->Instantiate();

    float flown = 0;
    for (int picture = 4; picture < next; ++picture) {
        if (std::string(words[picture]) == "jump") {
            LevelBackgroundManager::Instance()->HyperspeedInAnim(false);
            Hyperspeed::HyperspaceInstance()->FadeIn(false, {});
            continue;
        }
        // Long steps until shortly before the screenshot, to save time; the result is the same.
        for (const float moment = static_cast<float>(std::atof(words[picture])); flown < moment;) {
            const float step = moment - flown > 1.5f ? 0.25f : 1.0f / 30;
            platform.clock.Advance(TimeSpan::FromSeconds(step));
            world.RunFrame(step);
            flown += step;
        }
        window->ReadBack().SavePng(std::string(words[3]) + "-" + words[picture] + ".png");
    }
}
