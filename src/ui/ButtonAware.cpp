/*
 * Each update carries a button's usable state over to the screen: one component picks a sprite,
 * the other switches two objects in opposite ways.
 */
#include "ui/ButtonAware.h"

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(ButtonAwareImage, Phase::Interface);
REGISTER_COMPONENT(ButtonAwareTransform, Phase::Interface);

void ButtonAwareImage::OnUpdate() {
    if (Button) Get<engine::Image>()->SetSprite(Button->IsInteractable() ? Enabled : Disabled);
}

void ButtonAwareTransform::OnUpdate() {
    const bool usable = Get<engine::Button>()->IsInteractable();
    if (Active) Active->SetActive(usable);
    if (Deactive) Deactive->SetActive(!usable);
}

}  // namespace velmora
