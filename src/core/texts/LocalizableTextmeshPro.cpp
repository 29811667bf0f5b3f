/*
 * Puts either a predefined text or the component's own localized one on the label that it looked
 * up at creation; without a label it does nothing.
 */
#include "core/texts/LocalizableTextmeshPro.h"

#include "core/texts/PreDefinedLocaManager.h"
#include "engine/Object.h"
#include "engine/ui/Text.h"

namespace velmora {

REGISTER_COMPONENT(LocalizableTextmeshPro);

void LocalizableTextmeshPro::OnCreate() { textComp = Get<engine::Text>(); }

void LocalizableTextmeshPro::ShowText() {
    if (!textComp) return;
    textComp->SetText(isPreDefined ? PreDefinedLocaManager::Instance().GetText(PreDefinedId)
                                   : Text.LocalizedText());
}

}  // namespace velmora
