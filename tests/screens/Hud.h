/*
 * Boots the economy and the managers on the real assets, sets up a camera and offers the helpers
 * with which tests load templates, step time, tap controls and find objects. Simulated input goes
 * in between frames, and results are read from the world or the screen reader afterwards.
 */
#pragma once

// The HUD of a fight, from the game's own templates and configuration, but without a level.

#include "combat/abilities/AbilityManager.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"
#include "economy/Economy.h"
#include "engine/audio/AudioMixer.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScreenReader.h"
#include "engine/ui/Text.h"
#include "rules/EventConfigManager.h"
#include "rules/ItemManager.h"

namespace velmora {

struct Hud : Economy {
    Hud() {
        // Set before the managers load, since their configuration is read from this folder.
        engine::Platform::Current().assetFolder = SOURCE_DIR "/assets";
        util::LayerUtil::DefineLayers();
        test.world.Add(interface);
        RunToEnd(items.InitCo());
        Load();
        RunToEnd(events.InitCo());
        RunToEnd(sectors.InitCo());
        StartGame();
        auto& eye = engine::Object::Create("Eye");
        eye.SetPosition({0, 63.9f, -26.7f});
        eye.SetRotation(engine::FromEuler({55, 0, 0}));
        eye.Add<engine::Camera>().FieldOfView = 50;
    }

    engine::Object& Show(const std::string& path) {
        return engine::Assets::Load<engine::Template>(path)->Instantiate();
    }
    /// A template that only the test needs.
    std::shared_ptr<engine::Template> AuthorTemplate(const std::string& name, std::string_view json) {
        test.Author("templates/" + name + ".json", json);
        // The asset folder is swapped for the test's own just for this load and then put back, so
        // later loads find the game's assets again.
        const std::string content =
            std::exchange(engine::Platform::Current().assetFolder, test.platform.folder);
        const auto authored = engine::Assets::Load<engine::Template>(name);
        engine::Platform::Current().assetFolder = content;
        return authored;
    }
    // The default makes 8 frames a second; a count of 0 runs nothing.
    void Frame(int count = 1, float seconds = 0.125f) {
        while (count-- > 0) {
            engine::Input::Current().BeginFrame();
            test.RunFrames(1, seconds);
        }
    }
    // Waits up to 9 frames for the control and runs 4 after the tap. A failed ASSERT leaves this
    // function alone, so the calling test goes on.
    void Tap(const char* control) {
        auto pixel = engine::ScreenReader::FindControl(control);
        for (int i = 0; i < 9 && !pixel; ++i) {  // too early: it would count as a double tap, or fades in
            Frame();
            pixel = engine::ScreenReader::FindControl(control);
        }
        ASSERT_TRUE(pixel) << control << " among\n" << engine::ScreenReader::Describe();
        engine::Input::Current().Tap(*pixel);
        Frame(4);
    }
    static bool Shows(std::string_view text) { return engine::ScreenReader::Shows(text); }
    static bool IsSilent() {
        return engine::Assets::Load<engine::AudioMixer>("MainMixer")->FindGroup("Music")->Gain() < 0.001f;
    }
    // The object has to exist, because the result is dereferenced. Where it may be absent, tests
    // ask the world's FindObject.
    engine::Object& Find(const char* path) { return *test.world.FindObject(path); }
    const std::string& TextOf(const char* path) { return Find(path).Get<engine::Text>()->GetText(); }

    engine::Interface interface;
    ItemManager items;
    EventConfigManager events;
    AbilityManager abilities;
};

}  // namespace velmora
