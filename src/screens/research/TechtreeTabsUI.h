#pragma once

// The tabs of the three research trees: offense, defense and leadership. An icon on each tab turns while
// something is being researched there.

#include <array>

#include "core/TechtreeTypes.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class TechtreeTabsUI : public engine::Component {
public:
    static constexpr size_t kTabs = 3;  // one for each category, in their order

    void Fields(engine::FieldList& f) {
        f.Required("DamageButton", Buttons[0]), f.Required("DefenseButton", Buttons[1]);
        f.Required("LeadershipButton", Buttons[2]);
        f.Required("DamageResearchAnim", ResearchAnims[0]),
            f.Required("DefenseResearchAnim", ResearchAnims[1]);
        f.Required("LeadershipResearchAnim", ResearchAnims[2]);
    }
    engine::Event<ResearchCategory> TabChanged;
    ResearchCategory CurrentTab() const { return currentTab; }
    void SetTab(ResearchCategory tab);

    void OnCreate() override;
    void OnUpdate() override;

private:
    std::array<engine::Ref<TutorialAwareButton>, kTabs> Buttons;
    std::array<engine::Ref<engine::Object>, kTabs> ResearchAnims;
    ResearchCategory currentTab{};
};

}  // namespace velmora::ui
