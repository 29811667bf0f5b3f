#pragma once

// The icons of the ship's active boosts, each with its remaining time, and of a bounty rush, with its
// remaining boss fights. They are listed in the order in which they began.

#include <map>
#include <string>

#include "core/BoostTypes.h"
#include "core/pools/Prefetchable.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

/// An icon that can be tapped if it has a button: the assigned one, or else the one on the same object.
class ActiveItemsIconUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Button)); }
    engine::Event<> Clicked, TimerFinished;
    void NotifyTimerFinished() { TimerFinished(); }

    void OnCreate() override;

private:
    void OnTap() { Clicked(); }

    engine::Ref<TutorialAwareButton> Button;
};

class TemporaryBoostIconUI : public ActiveItemsIconUI, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        ActiveItemsIconUI::Fields(f);
        f.Required(FIELDS(Type));
        f(FIELDS(Timer));
    }
    void Reset() override { shownSeconds = -1; }
    void onObjectReleased(engine::Object&) override {}
    void OnUpdate() override;

private:
    TemporaryBoostType Type{};
    engine::Ref<engine::Text> Timer;
    int shownSeconds = -1;
};

class BountyRushIconUI : public ActiveItemsIconUI {
public:
    void Fields(engine::FieldList& f) {
        ActiveItemsIconUI::Fields(f);
        f.Required(FIELDS(Counter));
    }
    void OnActivate() override;

private:
    void ShowCount();

    engine::Ref<LocalizableText> Counter;
};

class ActiveItemsUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f(FIELDS(Credits_x2_Icon, MGDamage_x2_Icon, HyperDrive_Icon, BountyRush_Icon));
    }
    void OnActivate() override;

private:
    using Icon = std::shared_ptr<engine::Template>;

    void ShowBoosts();
    void ShowBountyRush();
    void Show(const Icon& icon, bool on);

    Icon Credits_x2_Icon, MGDamage_x2_Icon, HyperDrive_Icon, BountyRush_Icon;
    std::map<std::string, engine::Ref<ActiveItemsIconUI>> icons;  // by the ids of their pools
};

}  // namespace velmora::ui
