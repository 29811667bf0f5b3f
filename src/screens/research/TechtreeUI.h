#pragma once

// One of the three research trees, with its roots at the top. If one of its entries is being researched, the
// tree opens scrolled to it.

#include <vector>

#include "engine/ui/ScrollView.h"
#include "screens/research/TechtreeEntryUI.h"

namespace velmora::ui {

/// Draws a line from each entry to those that it requires, in ReachedColor where the player has the required
/// level. Must be a component of the object that contains the entries.
class TechtreePaths : public engine::Graphic {
public:
    void Fields(engine::FieldList& f) {
        Graphic::Fields(f);
        f(FIELDS(ReachedColor));
    }
    void Paint(engine::DrawList& list, const engine::Rect& area) const override;
    engine::vec2 ContentSize(engine::vec2) const override { return {}; }

private:
    engine::vec4 ReachedColor{1};
};

class TechtreeUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ScrollRect)); }

    engine::Event<const TechtreeEntryConfig&> Clicked;
    void ScrollTo(const TechtreeEntryConfig& entry);

    void OnCreate() override;
    /// Called when the tree's tab is chosen.
    void OnActivate() override;

private:
    void Refresh();
    void OnClicked(const TechtreeEntryConfig& entry) { Clicked(entry); }

    engine::Ref<engine::ScrollView> ScrollRect;
    std::vector<engine::Ref<TechtreeEntryUI>> entries;
};

}  // namespace velmora::ui
