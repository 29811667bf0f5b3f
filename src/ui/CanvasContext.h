#pragma once

// Registers a canvas under a type, so that any code can find it, for example to convert between its units
// and pixels.

#include <map>

#include "engine/Object.h"

namespace velmora {

enum class CanvasContextType : int32_t { MainMenu };

class CanvasContext : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Type)); }

    /// Returns a component of that canvas's object; none when there is no such canvas.
    template <class T>
    static T* GetCanvas(CanvasContextType type) {
        const auto found = context.find(type);
        return found != context.end() && found->second ? found->second->template Get<T>() : nullptr;
    }

    void OnCreate() override;
    void OnDestroy() override { context.erase(Type); }

    CanvasContextType Type = CanvasContextType::MainMenu;

private:
    static inline std::map<CanvasContextType, engine::Ref<engine::Object>> context;
};

}  // namespace velmora
