#pragma once

// An element of the interface that the tutorial knows by name: it can point at it, or keep it hidden until
// the player is told what it is for.

#include <string>

#include "core/conditions/GameConditionList.h"
#include "core/pools/Prefetchable.h"
#include "engine/ui/AlphaGroup.h"
#include "rules/ITutorialControl.h"
#include "ui/Highlight.h"

namespace velmora {

class TutorialAwareUI : public engine::Component, public ITutorialControl, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f("TutorialId", tutorialId);
        f(FIELDS(HighlightObject, Activation));
    }

    const std::string& TutorialId() const override { return tutorialId; }
    /// Sets the id until the object goes back to its pool; then the template's id applies again.
    void SetTutorialId(const std::string& id);
    void SetHighlight(bool on, bool disableOnClick) override;
    void ActivateUI() override;
    bool IsActivated() const { return isActivated; }
    engine::Ref<engine::Rectangle> Place() const override;
    /// Whether something covers the element with that id, so that the player can't tap it. The tutorial's own
    /// messages don't count.
    static bool IsCovered(const std::string& id);
    /// Called at each tap. Ends a highlight that was switched on with `disableOnClick`.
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
