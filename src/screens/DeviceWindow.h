#pragma once

// What the windows of a desktop's own services have in common: the question of the store, an advertisement,
// the pilot's pass. They belong to the device and not to the game. Each lies on a canvas of its own above
// everything, the screens below don't hear the back key, and no tutorial keeps the player from saying no.

#include <optional>

#include "core/BackKey.h"
#include "engine/Template.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"

namespace velmora::ui {

class DeviceWindow : public engine::Component {
public:
    /// None when there is no such template.
    template <class Window>
    static Window* Open(const char* screen, const char* canvasName) {
        constexpr int order = 85;  // above the canvas that waits for the store
        const auto source = engine::Assets::Load<engine::Template>(screen);
        if (!source) return nullptr;
        engine::Object& canvas = engine::Object::Create(canvasName);
        canvas.Add<engine::Canvas>().SetOrder(order);
        return source->Instantiate(&canvas).Get<Window>();
    }

    void OnCreate() override { backKey.emplace(); }
    void OnUpdate() override {
        if (engine::Input::Current().BackReleased()) OnBackKey();
    }

protected:
    virtual void OnBackKey() = 0;
    void CloseWindow() { Owner().Parent()->Destroy(); }

private:
    std::optional<BackKey::Hold> backKey;  // not from the start: a template takes it from nobody
};

}  // namespace velmora::ui
