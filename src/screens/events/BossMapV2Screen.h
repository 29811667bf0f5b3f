#pragma once

// The map of an event: a path of bosses and treasures that the player follows from the bottom to the top.

#include "engine/ui/Graphic.h"
#include "engine/ui/ScrollView.h"
#include "screens/events/BossMapV2BossInfoOverlay.h"
#include "screens/events/BossMapV2ChestInfoOverlay.h"
#include "screens/events/EventBossScreen.h"

namespace velmora::ui {

/// Draws the path between the stops, in ReachedColor where the player has already passed. Must be a component
/// of the stops' parent object.
class BossMapPath : public engine::Graphic {
public:
    void Fields(engine::FieldList& f) {
        Graphic::Fields(f);
        f.Required(FIELDS(Dot));
        f(FIELDS(ReachedColor));
    }
    void Paint(engine::DrawList& list, const engine::Rect& area) const override;
    engine::vec2 ContentSize(engine::vec2) const override { return {}; }

private:
    engine::vec4 ReachedColor{1};
    std::shared_ptr<engine::Sprite> Dot;
};

class BossMapV2Screen : public EventBossScreen {
public:
    void Fields(engine::FieldList& f) {
        EventBossScreen::Fields(f);
        f.Required(FIELDS(ChestInfoOverlay, BossInfoOverlay, ScrollRect, BossStop, TreasureStop, TapTheBoss));
        f(FIELDS(Bends));
    }
    void Init(const ScreenConfigPtr& given) override;
    void Show(bool firstTime) override;

private:
    void LayStops(const EventMapConfig& map);
    void UpdateBosses() override;
    void onEntryClicked(int idx);
    void ShowBoss(const EventMapEntry& boss, BossMapV2EntryUI::States state);

    ScreenReference<BossMapV2ChestInfoConfig> ChestInfoOverlay;
    ScreenReference<BossMapV2BossInfoConfig> BossInfoOverlay;
    engine::Ref<engine::ScrollView> ScrollRect;
    std::shared_ptr<engine::Template> BossStop, TreasureStop;
    engine::Ref<engine::Object> TapTheBoss;  // a hint, shown while the current stop is a boss
    std::vector<float> Bends;                // each stop's horizontal offset; the list repeats

    std::vector<engine::Ref<BossMapV2EntryUI>> Entries;
};

}  // namespace velmora::ui
