#pragma once

// An element of the interface that the tutorial knows by name: it can point at it, or keep it hidden until
// the player is told what it is for.

#include <string>

#include "core/conditions/GameConditionList.h"
#include "core/pools/Prefetchable.h"
#include "engine/ui/AlphaGroup.h"
#include "rules/TutorialManager.h"
#include "ui/Highlight.h"

namespace velmora {

class TutorialAwareUI : public engine::Component, public ITutorialControl, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f("TutorialId", tutorialId);
        f("HighlightObject", HighlightObject);
        f("Activation", Activation);
    }

    const std::string& TutorialId() const override { return tutorialId; }
    /// Until the object goes back to its pool, which restores the authored id.
    void SetTutorialId(const std::string& id);
    void SetHighlight(bool on, bool disableOnClick) override;
    void ActivateUI() override;
    bool IsActivated() const { return isActivated; }
    engine::Ref<engine::Rectangle> Place() const override;
    /// Something lies over the element of that id, so that no finger reaches it. What a lesson says about it
    /// doesn't count.
    static bool IsCovered(const std::string& id);
    /// For elements that are no buttons. The highlight can be one that goes with the first tap.
    void onInternalClick();

    void onObjectReleased(engine::Object& released) override;
    void Reset() override;
    void OnCreate() override { predefinedTutorialId = tutorialId; }
    void OnStart() override;
    void OnDestroy() override;

    engine::Ref<Highlight> HighlightObject;
    GameConditionList Activation;  // hidden unless it is true at the start

private:
    void Hide();

    std::string tutorialId;
    std::string predefinedTutorialId;
    bool isActivated = true;
    bool disableHighlightOnClick = false;
};

}  // namespace velmora
