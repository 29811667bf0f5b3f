/*
 * Builds the map from the event's configuration and keeps it in step with the player's progress.
 * LayStops creates one entry per configured stop, in the same order, so an entry's index also
 * finds its configuration. UpdateBosses derives each state from the progress, and the path takes
 * its colours from those states. A tap comes back through onEntryClicked, which opens the treasure
 * or boss dialog; their callbacks refresh the map or start the fight.
 */
#include "screens/events/BossMapV2Screen.h"

#include "combat/enemies/BossGroupInfo.h"
#include "core/Phase.h"
#include "core/assets/AssetCache.h"
#include "screens/events/RegularEventBossEntryUI.h"
#include "ui/ScrollTo.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(BossMapV2Screen, Phase::Interface);
REGISTER_COMPONENT(BossMapPath);

// Relies on the children being in the order of the map, because each piece of path joins a stop to
// the one before it. A piece counts as reached when the stop at its start is completed.
void BossMapPath::Paint(engine::DrawList& list, const engine::Rect&) const {
    constexpr float gap = 34, radius = 9;
    const auto stops = Owner().GetAllInChildren<BossMapV2EntryUI>();
    for (size_t stop = 1; stop < stops.size(); ++stop) {
        const engine::vec2 start = Owner().ToLocal(stops[stop - 1]->Owner().Position());
        const engine::vec2 way = engine::vec2(Owner().ToLocal(stops[stop]->Owner().Position())) - start;
        const bool isReached = stops[stop - 1]->State() == BossMapV2EntryUI::States::Completed;
        // Rounds down, which widens the gaps a little: for stops 235 apart, 235 / 34 gives 6 parts
        // of about 39 each, with 5 dots between them. Stops closer than 68 get no dots, and a
        // result of 0 never reaches the division below.
        const int dots = static_cast<int>(glm::length(way) / gap);
        for (int i = 1; i < dots; ++i) {
            const engine::vec2 place = start + way * (static_cast<float>(i) / static_cast<float>(dots));
            list.AddSprite(*Dot, {place - radius, place + radius}, isReached ? ReachedColor : color);
        }
    }
}

void BossMapV2Screen::Init(const ScreenConfigPtr& given) {
    EventBossScreen::Init(given);
    // The stops are made only once, since each event has a map screen of its own.
    if (Entries.empty() && Event().EventMap) LayStops(*Event().EventMap);
}

void BossMapV2Screen::LayStops(const EventMapConfig& map) {
    constexpr float foot = 70, step = 235, head = 255;
    engine::Object& way = ScrollRect->Content()->Owner();
    for (size_t i = 0; i < map.MapStructure.size(); ++i) {
        const EventMapEntry& stop = map.MapStructure[i];
        const bool isBoss = stop.Type == EventMapEntryTypes::Boss;
        engine::Object& made = (isBoss ? BossStop : TreasureStop)->Instantiate(&way);
        made.SetName("Stop" + std::to_string(i + 1));
        const float height = foot + step * static_cast<float>(i);
        engine::Rectangle::Of(made).SetAnchoredPosition(
            {Bends.empty() ? 0 : Bends[i % Bends.size()], height});
        // Grows with each stop, so the last one decides: with three stops it stands at 70 + 2 *
        // 235 = 540, and the content is 795 high.
        ScrollRect->Content()->SetSizeDelta({0, height + head});
        auto* entry = made.Get<BossMapV2EntryUI>();
        entry->SetIdx(static_cast<int>(i));
        if (isBoss) entry->SetPicture(stop.Picture);
        entry->Clicked.Add<&BossMapV2Screen::onEntryClicked>(this);
        Entries.emplace_back(entry);
    }
}

void BossMapV2Screen::Show(bool) { UpdateBosses(); }

void BossMapV2Screen::UpdateBosses() {
    using enum BossMapV2EntryUI::States;
    // Progress counts from 1, entries from 0. With a progress of 3, entries 0 and 1 are completed
    // and entry 2 is the current one.
    const int current = Progress() - 1;
    for (int i = 0; i < static_cast<int>(Entries.size()); ++i)
        Entries[i]->SetState(i < current ? Completed : i == current ? Current : Uncompleted);
    // The path reads the states only while painting, so it has to be redrawn after they change.
    ScrollRect->Content()->Redraw();
    if (current < static_cast<int>(Entries.size()))
        ScrollTo(*ScrollRect, *engine::Rectangle::Find(&Entries[current]->Owner()));
    else
        ScrollRect->SetVerticalPosition(1);  // all stops are completed
    const EventMapEntry* next = Event().EventMap ? Event().EventMap->GetEntry(current) : nullptr;
    TapTheBoss->SetActive(next && next->Type == EventMapEntryTypes::Boss);
}

void BossMapV2Screen::onEntryClicked(int idx) {
    const EventMapEntry* entry = Event().EventMap ? Event().EventMap->GetEntry(idx) : nullptr;
    if (!entry) return;
    const BossMapV2EntryUI::States state = Entries[idx]->State();
    if (entry->Type == EventMapEntryTypes::Boss) return ShowBoss(*entry, state);
    const auto box = std::make_shared<BossMapV2ChestInfoConfig>();
    box->EventConfig = config->EventConfig;
    box->EventProgress = Progress();
    box->Idx = idx;
    box->State = state;
    // Runs whether or not the treasure was opened; after an opening, this moves the current stop
    // on.
    box->ClosedCallback = Callback<bool>::Of<&BossMapV2Screen::UpdateBosses>(this);
    OpenScreen(ChestInfoOverlay, box, &BossMapV2ChestInfoConfig::ClosedCallback, kAboveMenu);
}

void BossMapV2Screen::ShowBoss(const EventMapEntry& boss, BossMapV2EntryUI::States state) {
    const auto shown = std::make_shared<BossMapV2BossInfoConfig>();
    shown->BossHealth = BossHealthLeft(boss.BossSector, Event());
    const auto group = AssetCache::Instance().LoadSync(boss.BossGroup);
    // If the group can't be loaded or has no info, the dialog still opens, with the default
    // picture and stats.
    if (const auto* info = group ? group->Get<BossGroupInfo>() : nullptr) {
        shown->BossImage = info->BossImage;
        shown->Stats = info->GetStats();
    }
    shown->EP = boss.BossEP;
    shown->Name = boss.Name.LocalizedText();
    shown->State = state;
    // Closing without an attack changes nothing on the map, so only true needs handling.
    shown->ClosedCallback = Callback<bool>::Do(this, [this](bool attacks) {
        if (attacks) Attack();
    });
    OpenScreen(BossInfoOverlay, shown, &BossMapV2BossInfoConfig::ClosedCallback, kAboveMenu);
}

}  // namespace velmora::ui
