#pragma once

// The bosses of an event without a map: a list with the first one at the bottom.

#include "engine/ui/ScrollView.h"
#include "screens/events/EPDoublerUI.h"
#include "screens/events/EventBossScreen.h"
#include "screens/events/RegularEventBossEntryUI.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class RegularEventBossScreen : public EventBossScreen {
public:
    void Fields(engine::FieldList& f) {
        EventBossScreen::Fields(f);
        f.Required(FIELDS(AttackButton, ScrollView, MissionEntry));
        f(FIELDS(EPDouberUI));
    }
    void Init(const ScreenConfigPtr& given) override;
    void OnCreate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void UpdateBosses() override;

    engine::Ref<TutorialAwareButton> AttackButton;
    engine::Ref<EPDoublerUI> EPDouberUI;
    engine::Ref<engine::ScrollView> ScrollView;
    std::shared_ptr<engine::Template> MissionEntry;

    PooledList<RegularEventBossEntryUI> levelEntries;
};

}  // namespace velmora::ui
