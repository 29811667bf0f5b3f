/*
 * Builds small scenes, lets the world draw them into a window and judges the result by its pixels
 * and by the number of draw calls. The Scene fixture holds the window, the graphics and the world;
 * a test adds objects written as JSON, gives them materials and runs frames. At and CountBrighter
 * look at the picture last taken, so Take has to follow the drawing and come before them. Pixels
 * are counted from the lower left corner. The tests named Window do without the fixture and open
 * windows of their own, to see how a lost context and a missing display are told.
 */
#include <SDL.h>
#include <epoxy/gl.h>

#include <filesystem>

#include "TestWindow.h"
#include "engine/Log.h"
#include "engine/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawCalls.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/TrailRenderer.h"
#include "engine/ui/AlphaGroup.h"
#include "engine/ui/Interface.h"
#include "support/TestPlatform.h"
#include "ui/CameraImage.h"

using namespace engine;

namespace {

// The screen and the window get the same size, so a position on the screen is also a pixel of the
// picture.
constexpr int kWidth = 540, kHeight = 960;

class Scene : public testing::Test {
protected:
    Scene() {
        Screen::SetSize({kWidth, kHeight});
        // The layer has to be known by name before a camera lists it in HiddenLayers or a test
        // asks for its id.
        Layers::Define({"Secret"});
        world.Add(graphics);
    }

    /// Adds an authored object to the world.
    Object& Add(const std::string& json, const std::string& name = "Thing") {
        // Goes from text to parsed JSON to a node, and from the node to an object. Whatever is
        // wrong with the JSON is reported as a failure of the test, with its text. The node is
        // gone when this returns; the object that was made from it stays.
        Json::Fault fault;
        const auto parsed = Json::ParseAuthored(json, fault);
        EXPECT_TRUE(parsed) << fault.line << fault.what;
        Faults faults;
        const std::unique_ptr<Object> node = ReadNode(*parsed, name, "test", faults);
        for (const Fault& problem : faults) ADD_FAILURE() << problem.Text();
        return node->Instantiate();
    }
    // Each call makes a new material, so changing one leaves those of other calls alone. Objects
    // that are to share one get the same pointer.
    std::shared_ptr<Material> Make(const std::string& shader, vec4 color, float brightness = 1) {
        auto material = std::make_shared<Material>();
        material->Shader = Assets::Load<Shader>(shader);
        material->Color = color;
        material->Brightness = brightness;
        return material;
    }

    // Members are made in this order and destroyed in reverse: the window, and with it the GL
    // context, is there before the graphics and the world and outlives both. The constructor's
    // body runs when all of them exist.
    TestPlatform platform;
    Assets assets;
    TestWindow window{kWidth, kHeight};
    Graphics graphics;
    World world;
};

}  // namespace

TEST_F(Scene, AFightLooksLikeOne) {
    // From 38 above and tilted down by 52 degrees, the camera looks at the ground near z = -16 +
    // 38 / tan(52°), about 14, between the ship at the origin and the enemies.
    Add(R"({ "position": [0, 38, -16], "rotation": [52, 0, 0], "Camera": {} })");
    Add(R"({ "rotation": [50, 25, 0], "Light": { "Color": "#fff2d8", "Intensity": 1.6 } })");
    Add(R"({ "rotation": [10, 215, 0], "Light": { "Color": "#8050ff", "Intensity": 1.0 } })");
    Object& sky =
        Add(R"({ "position": [0, -30, 30], "scale": [135, 1, 240], "MeshRenderer": { "Mesh": "Plane" } })");
    auto skyMaterial = Make("Sky", vec4(1));
    skyMaterial->Texture = Assets::Load<Texture>("space/SkyViolet");
    sky.Get<MeshRenderer>()->SetSharedMaterial(skyMaterial);
    auto hull = Make("Velmora/Player/Ship Shader", vec4(1));
    // The five parts stay at the origin and share one material, which makes them one ship.
    for (const char* part : {"CockpitFalcon", "WingDelta", "JetTwin", "MachineGunDuo", "MissileSingle"})
        Add(std::string(R"({ "MeshRenderer": { "Mesh": "ship/)") + part + "\" } }")
            .Get<MeshRenderer>()
            ->SetSharedMaterial(hull);
    Object& shield = Add(R"({ "scale": [4.5, 4.5, 4.5], "MeshRenderer": { "Mesh": "things/Globe" } })");
    shield.Get<MeshRenderer>()->SetSharedMaterial(Make("Velmora/Shield", {0.2f, 0.7f, 1, 1}));
    const char* const enemies[] = {"Dart", "Crab", "Gyre", "Urchin", "Stinger", "Weaver", "Overlord"};
    for (int i = 0; i < 7; ++i) {
        Object& enemy = Add(std::string(R"({ "rotation": [0, 180, 0], "MeshRenderer": { "Mesh": "enemies/)") +
                            enemies[i] + "\" } }");
        // The first six stand in two rows of three: i = 4 gives x = (1 - 1) * 8 = 0 and z = 1 * 8
        // + 20 = 28, where 4 / 3 is cut to 1 before it becomes a float. The seventh stands alone
        // behind them.
        enemy.SetPosition(i < 6 ? vec3(float(i % 3 - 1) * 8, 0, float(i / 3) * 8 + 20) : vec3(0, 0, 42));
        enemy.Get<MeshRenderer>()->SetSharedMaterial(
            Make(i != 1 ? "Velmora/Enemy/Ship Shader" : "Velmora/Enemy/Ship Shader (Alpha)", vec4(1)));
        enemy.Get<MeshRenderer>()->OwnMaterial().SetValue("_Alpha", 0.6f);
    }
    Object& beam = Add(R"({ "position": [0, 0, 4],
        "LineRenderer": { "Points": [[0, 0, 0], [8, 0, 17]], "Widths": [1.4, 1.0] } })");
    auto beamMaterial = Make("Glow", {0.3f, 0.9f, 1, 1}, 4);
    beamMaterial->Texture = Assets::Load<Texture>("effects/Beam");
    beam.Get<LineRenderer>()->SetSharedMaterial(beamMaterial);
    Object& blast = Add(R"({ "position": [8, 0, 21], "ParticleSystem": {
        "Bursts": [{ "Count": 80 }], "Life": [0.3, 0.9], "Speed": [4, 16], "Size": [0.3, 0.7], "Shape": "Sphere",
        "Drag": 2, "Stretch": 0.06, "Colors": ["#fff0c0", "#ffa030", "#ff3010", "#ff301000"], "Sizes": [1, 0.6, 0.2] } })");
    auto spark = Make("Glow", vec4(1), 4);
    spark->Texture = Assets::Load<Texture>("effects/Spark");
    blast.Get<ParticleSystem>()->SetSharedMaterial(spark);
    Object& missile = Add(R"({ "position": [-8, 0, 0], "TrailRenderer": {
        "Time": 0.6, "Widths": [0.9, 0], "Colors": ["#fff0c0", "#ff9020", "#ff301000"] } })");
    // The trail takes a copy, so that turning its colour white leaves the beam blue, which is
    // checked below.
    missile.Get<TrailRenderer>()->SetSharedMaterial(beamMaterial->Copy());
    missile.Get<TrailRenderer>()->OwnMaterial().Color = vec4(1);
    // The missile has to move between frames to draw a trail behind it. 20 frames of 1/60 second
    // are a third of a second, less than the trail's Time of 0.6.
    for (int i = 0; i < 20; ++i) {
        missile.SetPosition({-8 + 0.3f * float(i) + 2 * std::sin(float(i) / 4), 0, float(i)});
        world.RunFrame(1 / 60.0f);
    }
    window.Take("scene.png");
    // The area has 100 * 120 = 12000 pixels, of which more than 1000 must be bright.
    EXPECT_GT(window.CountBrighter(220, 200, 320, 320, 0.6f), 1000);  // the ship
    const vec4 beamColor = window.At(330, 450);
    EXPECT_GT(beamColor.b, beamColor.r);
    EXPECT_GT(beamColor.b, 0.8f);
    const vec4 boss = window.At(270, 790);
    EXPECT_GT(boss.r, boss.b + 0.3f);
    EXPECT_EQ(window.CountBrighter(30, 30, 100, 200, 0.9f), 0);  // the sky
}

TEST_F(Scene, LayersFogAndFadingHideThings) {
    // On a black background, red in the middle can come from nothing but the square.
    Add(R"({ "position": [0, 0, -10], "Camera": { "HiddenLayers": ["Secret"], "Background": "#000000" } })");
    Object& square = Add(R"({ "scale": [4, 4, 4], "MeshRenderer": { "Mesh": "Quad" } })");
    MeshRenderer& renderer = *square.Get<MeshRenderer>();
    const auto shared = Make("Unlit", {1, 0, 0, 1});
    renderer.SetSharedMaterial(shared);
    // Draws a new frame and takes it, so a later At looks at the frame of the latest call.
    const auto redInTheMiddle = [&] {
        world.RunFrame(0.02f);
        window.Take("square.png");
        return window.At(kWidth / 2, kHeight / 2).r;
    };
    EXPECT_GT(redInTheMiddle(), 0.8f);

    square.SetLayer(Layers::Id("Secret"));
    EXPECT_LT(redInTheMiddle(), 0.01f);
    // Each way of hiding is undone before the next is tried, so that one alone accounts for the
    // missing red.
    square.SetLayer(0);
    renderer.SetEnabled(false);
    EXPECT_LT(redInTheMiddle(), 0.01f);
    renderer.SetEnabled(true);

    // OwnMaterial gives the renderer a copy of its own: the shared material keeps its alpha of 1,
    // and from then on SharedMaterial returns the copy.
    renderer.OwnMaterial().Color.a = 0;
    EXPECT_LT(redInTheMiddle(), 0.01f);
    EXPECT_EQ(shared->Color.a, 1);
    EXPECT_EQ(&renderer.OwnMaterial(), renderer.SharedMaterial().get());
    // With the shared material back, the next call of OwnMaterial starts from full alpha again.
    renderer.SetSharedMaterial(shared);

    renderer.OwnMaterial().Shader = Assets::Load<Shader>("Velmora/Enemy/Ship Shader");
    Surroundings& around = SceneSurroundings::Current();
    around.fogMode = FogMode::Linear;
    around.fogColor = {0, 0, 1, 1};
    // The square is 10 away from the camera, beyond the fog's end at 9, so it takes on the fog's
    // blue entirely.
    around.fogStart = 2;
    around.fogEnd = 9;
    EXPECT_LT(redInTheMiddle(), 0.01f);
    EXPECT_GT(window.At(kWidth / 2, kHeight / 2).b, 0.8f);
    // The surroundings are reached through a static function and not through the fixture, so the
    // fog is taken back here.
    around = {};
}

TEST_F(Scene, AlikeThingsAreDrawnTogetherButNeverThroughOthers) {
    Add(R"({ "position": [0, 0, -10], "Camera": { "Background": "#000000" } })");
    const auto light = Make("Glow", {0, 0.1f, 0, 1}), hull = Make("Velmora/Enemy/Ship Shader", vec4(1));
    hull->Outline = 0.1f;
    // The two kinds are added in turn, so things that are alike don't follow one another and have
    // to be gathered for a common call. They stand at y = -5, away from the middle, where the
    // panes are looked at later.
    const auto add = [&](int count) {
        for (int i = 0; i < count; ++i) {
            Add(R"({ "position": [-3, -5, 0], "LineRenderer": {} })")
                .Get<Visible>()
                ->SetSharedMaterial(light);
            Add(R"({ "position": [3, -5, 0], "MeshRenderer": { "Mesh": "Quad" } })")
                .Get<Visible>()
                ->SetSharedMaterial(hull);
        }
    };
    // The counter runs on from frame to frame; the difference is what this one frame cost.
    const auto countCalls = [&] {
        const size_t before = DrawCalls::Count();
        world.RunFrame(0.02f);
        return DrawCalls::Count() - before;
    };
    add(1);
    const size_t calls = countCalls();
    add(100);
    // 101 of each kind must take no more calls than one of each.
    EXPECT_EQ(countCalls(), calls);

    // A red pane between two blue ones: the near blue one covers it.
    const auto red = Make("Unlit", {1, 0, 0, 0.7f}), blue = Make("Unlit", {0, 0, 1, 0.7f});
    // The pane at z = -1 is nearest to the camera at -10. Blended from back to front at 0.7, the
    // middle ends with 0.7 * 0.3 = 0.21 red and 0.7 + 0.21 * 0.3 = 0.76 blue. If the two blue ones
    // were drawn together before the red one, red would win.
    for (const float z : {1.0f, 0.0f, -1.0f})
        Add(R"({ "scale": [3, 3, 3], "position": [0, 0, )" + std::to_string(z) +
            R"(], "MeshRenderer": { "Mesh": "Quad" } })")
            .Get<Visible>()
            ->SetSharedMaterial(z == 0 ? red : blue);
    world.RunFrame(0.02f);
    window.Take("panes.png");
    const vec4 middle = window.At(kWidth / 2, kHeight / 2);
    EXPECT_GT(middle.b, middle.r + 0.2f);
}

TEST_F(Scene, ACameraDrawsUprightIntoATexture) {
    Object& eye = Add(R"({ "position": [0, 0, -10], "Camera": { "Background": "#00000000" } })");
    const auto texture = std::make_shared<RenderTexture>(100, 200);
    eye.Get<Camera>()->SetTarget(texture);
    // A camera with a target doesn't count as the main one, and there is no other.
    EXPECT_EQ(Camera::Main(), nullptr);
    // The square stands above the middle, so a texture drawn upside down would show it in the
    // wrong half.
    Object& square =
        Add(R"({ "position": [0, 3, 0], "scale": [2, 2, 2], "MeshRenderer": { "Mesh": "Quad" } })");
    square.Get<MeshRenderer>()->SetSharedMaterial(Make("Unlit", {0, 1, 0, 1}));
    world.RunFrame(0.02f);

    DrawList list;
    // The red lies under the texture and shows wherever the camera's transparent background was
    // left.
    list.AddRect({{0, 0}, {100, 200}}, {1, 0, 0, 1});
    list.AddTexture(texture, {{0, 0}, {100, 200}});
    list.Draw(kWidth, kHeight);
    window.Take("texture.png");
    // The texture is drawn at the window's corner in its own size, so a position in the camera's
    // picture is the same pixel in the window.
    const vec3 middle = eye.Get<Camera>()->WorldToScreen(square.Position());
    EXPECT_GT(middle.y, 120);
    EXPECT_GT(window.At(int(middle.x), int(middle.y)).g, 0.8f);
    EXPECT_EQ(window.At(50, 30), vec4(1, 0, 0, 1));  // see-through where nothing is
    EXPECT_FALSE(RenderTexture(100000, 10).Create());

    DrawList next;
    next.AddTexture(std::make_shared<RenderTexture>(10, 10), {{0, 0}, {10, 10}});  // made while it is drawn
    // Comes after the texture on purpose: if creating that left drawing directed at it, this blue
    // would never reach the window.
    next.AddRect({{0, 0}, {100, 200}}, {0, 0, 1, 1});
    next.Draw(kWidth, kHeight);
    window.Take("next.png");
    EXPECT_EQ(window.At(50, 30), vec4(0, 0, 1, 1))
        << "after creating a texture, drawing goes on in the window";
}

TEST_F(Scene, APictureThatTheGraphicsCardCantHoldBecomesCoarser) {
    Add(R"({ "scale": [300, 300, 1], "MeshRenderer": { "Mesh": "Quad" } })")
        .Get<MeshRenderer>()
        ->SetSharedMaterial(Make("Unlit", {0, 1, 0, 1}));
    Add(R"({ "position": [0, 0, -10], "Camera": {} })");
    Object& eye = Add(R"({ "position": [0, 0, 10], "Camera": {} })");
    // A texture 100000 wide can't be created, as the test before shows, yet the camera is asked to
    // draw into it.
    eye.Get<Camera>()->SetTarget(std::make_shared<RenderTexture>(100000, 10));
    for (int frame = 0; frame < 2; ++frame) world.RunFrame(0.02f);
    window.Take("too-large.png");
    // Pure green has a mean brightness of 1/3, above the limit of 0.25, so each pixel of the
    // window has to be green.
    EXPECT_EQ(window.CountBrighter(0, 0, kWidth, kHeight, 0.25f), kWidth * kHeight)
        << "a camera whose texture is too large doesn't disturb the other one";

    Object& screen = Add(
        R"({ "Canvas": {}, "Picture": { "at": "fill", "Image": {}, "CameraImage": { "Fineness": 100 } } })");
    // Show replaces the camera's target: its height was 10 and is now held at 2048, whatever a
    // Fineness of 100 would ask for.
    screen.Find("Picture")->Get<velmora::CameraImage>()->Show(eye.Get<Camera>());
    const auto& picture = eye.Get<Camera>()->Target();
    EXPECT_EQ(picture->Height(), 2048);
    EXPECT_TRUE(picture->Create());
}

TEST_F(Scene, PicturesOfAllSizesAreDrawnInOneFrame) {
    Add(R"({ "scale": [300, 300, 1], "MeshRenderer": { "Mesh": "Quad" } })")
        .Get<MeshRenderer>()
        ->SetSharedMaterial(Make("Unlit", {0, 1, 0, 1}));
    std::vector<std::shared_ptr<RenderTexture>> textures;
    // One is smaller than the window, one wider and one higher, so a size carried over from one
    // camera to the next would show.
    for (const glm::ivec2 size : {glm::ivec2(60, 90), {kWidth + 100, 50}, {30, kHeight + 50}}) {
        Object& eye = Add(R"({ "position": [0, 0, -10], "Camera": {} })");
        eye.Get<Camera>()->SetTarget(textures.emplace_back(std::make_shared<RenderTexture>(size.x, size.y)));
    }
    Add(R"({ "position": [0, 0, -10], "Camera": {} })");
    // The second frame draws into textures that exist already.
    for (int frame = 0; frame < 2; ++frame) {
        world.RunFrame(0.02f);
        window.Take("sizes.png");
        // Opposite corners show that the window's own picture reaches across all of it and isn't
        // cut to the size of a texture.
        for (const glm::ivec2 corner : {glm::ivec2(0, 0), {kWidth - 1, kHeight - 1}})
            EXPECT_GT(window.At(corner.x, corner.y).g, 0.8f);
        for (const auto& texture : textures) {
            DrawList list;
            list.AddTexture(texture, {{0, 0}, {kWidth, kHeight}});
            list.Draw(kWidth, kHeight);
            window.Take("size.png");
            EXPECT_EQ(window.CountBrighter(0, 0, kWidth, kHeight, 0.25f), kWidth * kHeight);
        }
    }
}

TEST_F(Scene, WhatACurtainHidesIsNotDrawn) {
    Interface interface;
    world.Add(interface);
    Add(R"({ "position": [0, 0, -10], "Camera": {} })");
    Add(R"({ "MeshRenderer": { "Mesh": "Quad" } })");
    Add(R"({ "Canvas": { "Order": 1 }, "Label": { "at": "center 0 0 300 300", "Image": { "Color": "#ff0000" } } })");
    // The canvas with the higher Order lies on top, so this blue covers the label and the world.
    Object& curtain =
        Add(R"({ "Canvas": { "Order": 2 }, "AlphaGroup": {}, "Image": { "Color": "#0000ff" } })");
    const auto look = [&](float alpha) {
        curtain.Get<AlphaGroup>()->SetAlpha(alpha);
        const size_t before = DrawCalls::Count();
        world.RunFrame(0.02f);
        window.Take("curtain.png");
        return DrawCalls::Count() - before;
    };
    // One call is the curtain itself; neither the label nor the quad behind it is drawn.
    EXPECT_EQ(look(1), 1);
    EXPECT_EQ(window.At(kWidth / 2, kHeight / 2), vec4(0, 0, 1, 1));
    // The least bit of transparency brings everything behind back. One hundredth of full red is
    // 2.55 of 255, enough to be found in the picture.
    EXPECT_GT(look(0.99f), 3);
    EXPECT_GT(window.At(kWidth / 2, kHeight / 2).r, 0);
    look(1);
    // An inactive curtain hides nothing, though its alpha is still 1.
    curtain.SetActive(false);
    EXPECT_GT(look(1), 3);
    EXPECT_EQ(window.At(kWidth / 2, kHeight / 2), vec4(1, 0, 0, 1));
}

TEST_F(Scene, HyperspaceAndSpeedLinesAreDrawn) {
    Add(R"({ "position": [0, 38, -16], "rotation": [52, 0, 0], "Camera": {} })");
    Object& tunnel = Add(R"({ "position": [0, 10, 8], "scale": [60, 1, 90],
        "MeshRenderer": { "Mesh": "Plane", "Material": "materials/effects/Hyperspace" } })");
    world.RunFrame(0.02f);
    window.Take("hyperspace.png");
    EXPECT_GT(window.CountBrighter(0, 0, kWidth, kHeight, 0.4f), 5000);
    tunnel.Get<MeshRenderer>()->SetSharedMaterial(Assets::Load<Material>("materials/effects/SpeedLines"));
    world.RunFrame(0.02f);
    window.Take("speedlines.png");
    EXPECT_GT(window.CountBrighter(0, 0, kWidth, kHeight, 0.2f), 500);
    // Set on the renderer's own copy, which keeps the loaded material as it is. With no alpha, not
    // one pixel may stay bright.
    tunnel.Get<MeshRenderer>()->OwnMaterial().SetValue("_Alpha", 0);
    world.RunFrame(0.02f);
    window.Take("nolines.png");
    EXPECT_EQ(window.CountBrighter(0, 0, kWidth, kHeight, 0.2f), 0);
}

TEST_F(Scene, AllShadersAndMaterialsWork) {
    // Has to be there before the first file is loaded, as each line it records counts as a failure
    // at the end.
    LogRecorder log;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/assets/shaders")) {
        if (!file.is_regular_file()) continue;
        const std::string path = std::filesystem::relative(file.path(), SOURCE_DIR "/assets/shaders");
        // Assets go by their path without the ending. Shaders are named from within their folder,
        // while materials below keep theirs, as in "materials/effects/Hyperspace".
        const auto shader = Assets::Load<Shader>(path.substr(0, path.rfind('.')));
        EXPECT_TRUE(shader && shader->Use()) << path;
    }
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/assets/materials")) {
        const std::string path = std::filesystem::relative(file.path(), SOURCE_DIR "/assets");
        if (!file.is_regular_file()) continue;
        EXPECT_TRUE(Assets::Load<Material>(path.substr(0, path.rfind('.')))) << path;
    }
    for (const auto& line : log.Lines()) ADD_FAILURE() << line.about << ": " << line.text;
}

TEST(Window, NoticesWhenTheGraphicsCardIsReset) {
    std::string fault;
    const auto window = Window::Open({"test"}, fault);
    ASSERT_TRUE(window) << fault;
    EXPECT_FALSE(window->IsLost());
    // Drivers can't be made to lose their context, so the test replaces the function that tells of it.
    const auto ask = std::exchange(
        epoxy_glGetGraphicsResetStatusARB, +[]() -> GLenum { return GL_UNKNOWN_CONTEXT_RESET_ARB; });
    EXPECT_TRUE(window->IsLost());
    // The pointer belongs to the whole program, so it is put back for the tests that follow. The
    // check above doesn't end the test when it fails, so this line is still reached.
    epoxy_glGetGraphicsResetStatusARB = ask;
}

TEST(Window, SaysSoWhenThereIsNoDisplay) {
    // SDL chooses its video driver when the subsystem starts, so it has to be shut down for the
    // changed environment to matter.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    // Copied into a string, because the pointer from getenv needn't stay valid once the variable
    // is removed.
    const std::string driver = std::getenv("SDL_VIDEODRIVER") ? std::getenv("SDL_VIDEODRIVER") : "";
    unsetenv("SDL_VIDEODRIVER");
    unsetenv("DISPLAY");
    unsetenv("WAYLAND_DISPLAY");
    std::string fault;
    EXPECT_FALSE(Window::Open({"test"}, fault));
    EXPECT_NE(fault.find("no display"), std::string::npos) << fault;
    setenv("SDL_VIDEODRIVER", driver.c_str(), 1);
}
