/*
 * The first object to register under a type keeps the slot; a later one is logged and not entered.
 */
#include "ui/CanvasContext.h"

#include "engine/EnumNames.h"
#include "engine/Log.h"

namespace velmora {

REGISTER_COMPONENT(CanvasContext);

void CanvasContext::OnCreate() {
    engine::Ref<engine::Object>& slot = context[Type];
    if (slot) return engine::LogError("Duplicate Canvas of Type: " + std::string(engine::EnumName(Type)));
    slot = &Owner();
}

}  // namespace velmora
