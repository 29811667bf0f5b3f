#pragma once

// Raises the ship's properties for credits: a row for each, and the choice how many levels one tap buys. In
// the current variant of the game, the fight goes on behind the menu, with the camera closer to the ship. In
// the older one, with a separate hull upgrade, the game is paused (see FeatureToggles).

#include <vector>

#include "core/ShipTypes.h"
#include "engine/Template.h"
#include "screens/upgrades/UpgradeMultiplierSelection.h"
#include "ui/Dialog.h"
#include "ui/Highlight.h"
#include "ui/MenuPause.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class UpgradePropertyEntryUI;

class UpgradeMenuScreen : public ScreenOf<SimpleScreenConfig, Dialog>,
                          public IUpgradeMenu,
                          public IPrefetchRequired {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(CloseButton, Content, UpgradePropertyEntry, Multiplicator));
        f(FIELDS(ClickCatcher, Warning, WarningHighlight));
    }
    void Show(bool firstTime) override;
    void FadeIn(engine::Callback<> callback) override;
    void FadeOut(engine::Callback<> callback) override;
    std::vector<PrefetchInfo> RequiredPrefetchables() const override { return {{UpgradePropertyEntry, 4}}; }

    void OnCreate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void OnBackKey() override { Close(); }
    void Close() { CallOnce(config->ClosedCallback); }
    void AddRow(ShipPropertyType type);
    void OnUpgradeEntryClicked(bool canPay);

    engine::Ref<TutorialAwareButton> ClickCatcher, CloseButton;
    engine::Ref<engine::Object> Content;
    std::shared_ptr<engine::Template> UpgradePropertyEntry;
    engine::Ref<UpgradeMultiplierSelection> Multiplicator;
    engine::Ref<Highlight> Warning;           // there aren't enough credits
    engine::Ref<Highlight> WarningHighlight;  // where to get some

    PooledList<UpgradePropertyEntryUI> rows;
};

}  // namespace velmora::ui
