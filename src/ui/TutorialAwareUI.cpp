/*
 * Registers an interface element with the tutorial manager, so that the manager can highlight,
 * hide or reveal it. The element is registered at the start and on each Reset, and unregistered
 * when it is released or destroyed. Hiding and revealing work through its AlphaGroup and button,
 * while IsCovered asks for any element by id.
 */
#include "ui/TutorialAwareUI.h"

#include "engine/ui/Button.h"
#include "engine/ui/Interface.h"
#include "rules/TutorialManager.h"
#include "ui/ScreenController.h"

using engine::AlphaGroup;

namespace velmora {

REGISTER_COMPONENT(TutorialAwareUI);

void TutorialAwareUI::OnStart() {
    TutorialManager::Instance().RegisterUI(*this);
    if (!Activation.Evaluate()) Hide();
}

void TutorialAwareUI::Reset() {
    disableHighlightOnClick = false;
    TutorialManager::Instance().RegisterUI(*this);
}

void TutorialAwareUI::onObjectReleased(engine::Object&) {
    SetHighlight(false, false);
    TutorialManager::Instance().UnregisteUI(*this);
    // The id is restored only after unregistering, so it stays the same for as long as the element
    // is registered. SetTutorialId keeps the same order.
    tutorialId = predefinedTutorialId;
}

void TutorialAwareUI::OnDestroy() {
    SetHighlight(false, false);
    TutorialManager::Instance().UnregisteUI(*this);
}

void TutorialAwareUI::SetTutorialId(const std::string& id) {
    TutorialManager::Instance().UnregisteUI(*this);
    tutorialId = id;
    TutorialManager::Instance().RegisterUI(*this);
}

void TutorialAwareUI::SetHighlight(bool on, bool disableOnClick) {
    if (!HighlightObject) return;
    HighlightObject->SetHighlight(on);
    // Switching off leaves the flag alone. A later tap then merely switches the highlight off once
    // more.
    if (on) disableHighlightOnClick = disableOnClick;
}

void TutorialAwareUI::onInternalClick() {
    if (!disableHighlightOnClick) return;
    disableHighlightOnClick = false;
    SetHighlight(false, false);
}

void TutorialAwareUI::Hide() {
    isActivated = false;
    AlphaGroup* group = Get<AlphaGroup>();
    // The group is added only when something has to be hidden. ActivateUI therefore copes with an
    // element that has none.
    if (!group) group = &Owner().Add<AlphaGroup>();
    group->SetAlpha(0);
    group->BlocksTouches = false;  // what can't be seen must not catch taps that are meant for the fight
    if (auto* button = Get<engine::Button>()) button->SetEnabled(false);
}

void TutorialAwareUI::ActivateUI() {
    isActivated = true;
    if (AlphaGroup* group = Get<AlphaGroup>()) {
        group->SetAlpha(1);
        group->BlocksTouches = true;
    }
    if (auto* button = Get<engine::Button>()) button->SetEnabled(true);
}

bool TutorialAwareUI::IsCovered(const std::string& id) {
    const auto place = TutorialManager::Instance().GetUIPosition(id);
    if (!place) return false;
    const ScreenController* lessons = ScreenController::TutorialInstance();
    const engine::Object* layer = lessons ? lessons->Owner().Parent() : nullptr;
    for (const engine::Object* met : engine::Interface::RayCast(place->OnScreen().Center())) {
        // Hits on the tutorial's own layer are passed over, and the first other hit decides.
        if (layer && met->IsBelow(*layer)) continue;
        // A hit inside the element, or on an object that contains it, doesn't count as cover.
        return !met->IsBelow(place->Owner()) && !place->Owner().IsBelow(*met);
    }
    return false;
}

engine::Ref<engine::Rectangle> TutorialAwareUI::Place() const { return engine::Rectangle::Find(&Owner()); }

}  // namespace velmora
