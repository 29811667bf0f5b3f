#pragma once

// A screen without a display: 540 x 960 pixels, so that a canvas unit is half a pixel.

#include <gtest/gtest.h>

#include "engine/Template.h"
#include "engine/input/Input.h"
#include "engine/ui/Interface.h"
#include "support/TestPlatform.h"

namespace engine {

struct UiTest : testing::Test {
    UiTest() {
        world.Add(interface);
        Canvas::SetScreenSize({540, 960});
        canvas = &AddCanvas(0);
    }
    ~UiTest() override {
        Frame();  // fingers that were lifted are forgotten
        Canvas::SetScreenSize(Canvas::kReference);
    }

    Object& AddCanvas(int order) {
        Object& object = Object::Create("Canvas");
        object.Add<Canvas>().SetOrder(order);
        return object;
    }
    /// Reads a node as an authored file has it, and shows it.
    Object& Show(const std::string& text, Object* parent = nullptr) {
        Json::Fault fault;
        const auto json = Json::ParseAuthored(text, fault);
        EXPECT_TRUE(json) << fault.what;
        Faults faults;
        const auto node = ReadNode(json.value_or(Json::Object()), "Node", "test", faults);
        for (const Fault& found : faults) ADD_FAILURE() << found.Text();
        return node->Instantiate(parent ? parent : canvas);
    }
    void Frame(float seconds = 1.0f / 60) {
        Input::Current().BeginFrame();
        world.RunFrame(seconds);
    }
    /// A frame for the press and one for the release.
    void Tap(vec2 pixel) {
        Input::Current().Tap(pixel);
        Frame();
        Frame();
    }
    void Drag(vec2 from, vec2 to, int frames = 5) {
        Input& input = Input::Current();
        input.PressFinger(1, from);
        for (int i = 0; i <= frames; ++i) {
            Frame();
            input.MoveFinger(1, glm::mix(from, to, float(i + 1) / float(frames + 1)));
        }
        Frame();
        input.ReleaseFinger(1, to);
        Frame();
    }
    static vec2 Middle(const Object& object) { return Rectangle::Find(&object)->OnScreen().Center(); }
    /// In canvas units from the lower left corner of the screen: left, bottom, right, top.
    static std::vector<float> Units(const Object& object) {
        const Rect covered = Rectangle::Find(&object)->OnScreen();
        std::vector<float> numbers;
        for (const float pixel : {covered.from.x, covered.from.y, covered.to.x, covered.to.y})
            numbers.push_back(std::round(pixel / Canvas::ScaleFactor() * 100) / 100);
        return numbers;
    }

    TestPlatform platform;
    Assets assets;
    Interface interface;
    World world;
    Object* canvas;
};

}  // namespace engine
