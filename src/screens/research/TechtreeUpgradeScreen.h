#pragma once

// One research: what it brings and needs, and the buttons that start it, speed it up and claim it. When the
// research can't be started, the screen says why, and leads to what is missing. Research runs on the
// backend's time, so its buttons are hidden while the backend hasn't answered lately, or while the device's
// clock is wrong.

#include <array>

#include "engine/animation/Animation.h"
#include "screens/AdButton.h"
#include "screens/research/TechtreeUpgradeConfig.h"
#include "screens/research/TechtreeUpgradeCostUI.h"
#include "screens/research/TechtreeUpgradeInfoUI.h"
#include "screens/research/TechtreeUpgradeProgressUI.h"
#include "ui/ConfirmButton.h"
#include "ui/Dialog.h"

namespace velmora::ui {

class TechtreeUpgradeScreen : public ScreenOf<TechtreeUpgradeConfig, Dialog> {
public:
    using Needs = ConfirmLayer;

    void Fields(engine::FieldList& f);
    void Init(const ScreenConfigPtr& opened) override;

    void OnCreate() override;
    void OnActivate() override;
    void OnUpdate() override;

private:
    /// What is shown below the costs: the buttons, or the reason why there are none.
    enum class Group { Buttons, Maxed, NoInternet, TimeDiff, OtherResearch, ParentNeeded, MineralsNeeded };
    static constexpr size_t kGroups = 7;

    const TechtreeEntryConfig& Entry() const { return *config->TechtreeConfig; }
    Group GroupToShow() const;
    void Refresh();
    void ShowGroup();
    void ShowButtons();
    void OnTechtreeUpdated();

    void OnUpgradeButton();
    void OnClaimButton();
    void OnAdClosed(bool earned);
    void OnSpeedUpButton();

    void OnBackKey() override { Close(); }
    void Close() { LeadTo({}); }
    void LeadTo(const std::string& research);
    void ShowResearch(const TechtreeEntryConfig& research) { LeadTo(research.Id); }
    void OnCurrentResearchButton();
    void OnParentResearchButton();
    void OnMineralShopButton();
    void OnEventButton();

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
    engine::Ref<TechtreeUpgradeInfoUI> infoUI;
    engine::Ref<TechtreeUpgradeCostUI> costUI;
    engine::Ref<TechtreeUpgradeProgressUI> progressUI;
    /// Plays when a level was gained. Until it ends, the screen doesn't close, and nothing is started or
    /// claimed.
    engine::Ref<engine::Animation> UpgradeAnimation;

    std::array<engine::Ref<engine::Object>, kGroups> Groups;
    engine::Ref<engine::Image> CurrentResearchImage, ParentResearchImage;
    engine::Ref<LocalizableText> ParentResearchDescription;
    engine::Ref<TutorialAwareButton> CurrentResearchButton, ParentResearchButton, MineralShopButton,
        EventButton;

    engine::Ref<TutorialAwareButton> UpgradeButton, ClaimButton;
    engine::Ref<engine::Object> SpeedUpGroup;
    engine::Ref<AdButton> WatchButton;
    engine::Ref<ConfirmButton> SpeedUpButton;
    engine::Ref<engine::Text> SpeedUpCostLabel;
    engine::Ref<engine::Object> CrystalUI, FreeUI;

    int level = 0;
    Group group{};
};

}  // namespace velmora::ui
