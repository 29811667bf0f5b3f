/*
 * Draws the lines between the entries of a research tree and keeps the entries up to date.
 * TechtreePaths reads the player's levels while it paints, so a new level changes the lines only
 * after a redraw, which TechtreeUI::Refresh asks for when TechtreeUpdated is raised. TechtreeUI
 * collects its entries once in OnCreate; OnActivate then listens to their taps and scrolls to an
 * entry whose research is running or waits to be claimed.
 */
#include "screens/research/TechtreeUI.h"

#include <algorithm>

#include "gamedb/TransactionDBManager.h"
#include "ui/ScrollTo.h"

using engine::Rect;
using engine::Rectangle;
using engine::vec2;
using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(TechtreePaths);
REGISTER_COMPONENT(TechtreeUI);

namespace {

/// The area of an entry, relative to the pivot of an element that contains it.
Rect AreaIn(const engine::Object& around, const TechtreeEntryUI& entry) {
    const Rect own = Rectangle::Of(entry.Owner()).Area();
    const vec2 place = around.ToLocal(entry.Owner().Position());
    return {place + own.from, place + own.to};
}

}  // namespace

// ---- the lines between entries ----

void TechtreePaths::Paint(engine::DrawList& list, const Rect&) const {
    constexpr float halfWidth = 4, turnAbove = 28;  // in the gap between two tiers
    const auto line = [&](vec2 a, vec2 b, const engine::vec4& lineColor) {
        // min and max put the corners in order whichever way the line runs. The half width is
        // added at the ends too, so that the parts of a line overlap where it turns: (10, 0) to
        // (10, 50) fills (6, -4) to (14, 54).
        list.AddRect({glm::min(a, b) - halfWidth, glm::max(a, b) + halfWidth}, lineColor);
    };
    const auto entries = Owner().GetAllInChildren<TechtreeEntryUI>();
    const auto& ship = TransactionDBManager::Instance().ShipData();
    // Lines to required levels that are reached are drawn last, above the others.
    for (const bool isReached : {false, true})
        for (const TechtreeEntryUI* child : entries)
            for (const auto& needed : child->Entry().Levels.front().Parents) {
                // Only what an entry's first level requires is drawn. Each requirement passes in
                // just one of the two rounds: level 2 of a needed 3 is drawn in the first.
                if ((needed.Parent->GetLevel(ship) >= needed.Level) != isReached) continue;
                const auto parent =
                    std::ranges::find(entries, needed.Parent.get(),
                                      [](const TechtreeEntryUI* entry) { return &entry->Entry(); });
                // A required research without a tile under this object gets no line.
                if (parent == entries.end()) continue;
                const Rect from = AreaIn(Owner(), **parent), to = AreaIn(Owner(), *child);
                const vec2 start{from.Center().x, from.from.y}, end{to.Center().x, to.to.y};
                // The turn keeps a fixed distance from the child, however far away the parent is.
                // A line from (0, 100) to (60, 0) runs through (0, 28) and (60, 28).
                const float turn = end.y + turnAbove;
                const engine::vec4& shown = isReached ? ReachedColor : color;
                line(start, {start.x, turn}, shown);
                line({start.x, turn}, {end.x, turn}, shown);
                line({end.x, turn}, end, shown);
            }
}

// ---- the tree ----

void TechtreeUI::OnCreate() {
    for (TechtreeEntryUI* entry : Owner().GetAllInChildren<TechtreeEntryUI>()) entries.emplace_back(entry);
}

void TechtreeUI::OnActivate() {
    Listen<&TechtreeUI::Refresh>(TechtreeManager::Instance().TechtreeUpdated);
    for (const auto& entry : entries) Listen<&TechtreeUI::OnClicked>(entry->Clicked);
    for (const auto& entry : entries)
        if (TechtreeManager::Instance().GetState(entry->Entry()) != ResearchState::None)
            ScrollTo(entry->Entry());
}

void TechtreeUI::Refresh() {
    for (const auto& entry : entries) entry->Refresh();
    ScrollRect->Content()->Redraw();
}

void TechtreeUI::ScrollTo(const TechtreeEntryConfig& wanted) {
    // Compares addresses, so `wanted` must be the same config object that the tile holds, not a
    // copy. Without a match nothing is scrolled.
    const auto entry = std::ranges::find(entries, &wanted, [](const auto& each) { return &each->Entry(); });
    if (entry != entries.end()) velmora::ScrollTo(*ScrollRect, Rectangle::Of((*entry)->Owner()));
}

}  // namespace velmora::ui
