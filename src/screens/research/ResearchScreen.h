#pragma once

// The three research trees, one at a time. A tap on an entry opens it above them.

#include <array>

#include "screens/research/TechtreeTabsUI.h"
#include "screens/research/TechtreeUI.h"
#include "screens/research/TechtreeUpgradeConfig.h"
#include "ui/MenuScreen.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class ResearchScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required(FIELDS(Tabs, UpgradeScreen, ResourceConverterButton, ResourceConverterScreen));
        f.Required("DamageTree", Trees[0]), f.Required("DefenseTree", Trees[1]);
        f.Required("LeadershipTree", Trees[2]);
    }
    void Show(bool firstTime) override;
    /// Keeps the chosen tab while another screen covers this one.
    SerializableData Serialize() override;
    void Deserialize(SerializableData data) override;

    void OnCreate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    ResearchCategory FirstTab(bool firstTime) const;
    void OnTabChanged(ResearchCategory tab);
    void Open(const TechtreeEntryConfig& entry);
    void OnEntryClosed(std::string next);
    void OnResourceConverter();

    engine::Ref<TechtreeTabsUI> Tabs;
    std::array<engine::Ref<TechtreeUI>, TechtreeTabsUI::kTabs> Trees;  // each is on while its tab is chosen
    ScreenReference<TechtreeUpgradeConfig> UpgradeScreen;
    engine::Ref<TutorialAwareButton> ResourceConverterButton;
    ScreenReference<SimpleScreenConfig> ResourceConverterScreen;

    ResearchCategory keptTab{};
};

}  // namespace velmora::ui
