/*
 * Keeps the link from a screen to its controller, and reads the screen's id from the Prefetchable
 * on the same object.
 */
#include "ui/IScreen.h"

#include "core/pools/Prefetchable.h"
#include "ui/ScreenController.h"

namespace velmora {

REGISTER_COMPONENT(EmptyScreen);

void IScreen::SetScreenController(velmora::ScreenController* controller) { screenController = controller; }

std::string IScreen::GetScreenId() const {
    const auto* prefetchable = Get<Prefetchable>();
    return prefetchable ? prefetchable->Id : std::string();
}

}  // namespace velmora
