#pragma once

// The base class of windows that belong to the device and not to the game: the store's question, an
// advertisement, the pilot's pass. Each has a canvas of its own above everything else and keeps the back key
// from the screens below. Tutorials can't block its buttons.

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
        constexpr int order = 85;  // above the canvas that is shown while the game waits for the store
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
    std::optional<BackKey::Hold> backKey;  // created in OnCreate, since a template must not hold the key
};

}  // namespace velmora::ui
