#pragma once

// A boss in the list of an event's bosses.

#include "core/config/events/EventConfig.h"
#include "engine/ui/Image.h"
#include "ui/LocalizableText.h"
#include "ui/ProgressBar.h"

namespace velmora::ui {

/// The part of its health, from 0 to 1, that a boss as strong as that sector's has left in the event.
float BossHealthLeft(int sector, const EventConfig& event);

class RegularEventBossEntryUI : public engine::Component {
public:
    enum class State : int32_t { Completed, Current, Uncompleted };

    void Fields(engine::FieldList& f);
    void SetData(int idx, const EventBossEntry& entry, const EventConfig& event);
    void SetState(State state);

private:
    engine::Ref<engine::Text> Name, XP;
    engine::Ref<engine::Image> XPIcon, BossImage, BossDefeatedImage;
    engine::Ref<LocalizableText> EntryNr;
    engine::Ref<ProgressBar> HealthBar;
    engine::Ref<engine::Object> ActiveMarker, DefeatedGroup, ActiveGroup, EPGroup, DoubleEPMarker;

    ConsumableItemType doubler = ConsumableItemType::None;
};

}  // namespace velmora::ui
