#pragma once

// The kinds of items that the inventory holds.

#include "core/BoostTypes.h"
#include "screens/AdButton.h"
#include "screens/inventory/InventorySubUI.h"

namespace velmora::ui {

/// Hours of flight at once. The sector ends, and the earnings are shown in a scene of their own.
class InventoryTimeWarpUI : public InventorySubUI {
public:
    void Fields(engine::FieldList& f) { InventorySubUI::Fields(f), f.Required("Preview", Preview); }

private:
    /// How far the ship would come, and with what.
    std::string StoryOf(ConsumableItemType item) const override;
    void Use(ConsumableItemType item) override;

    LocalizableTextProperty Preview;  // sectors, bosses, credits
};

class InventoryHyperDriveUI : public InventorySubUI {
private:
    bool CanStart() const override;
    std::string WhatIsLeft() const override;
    void Use(ConsumableItemType item) override;
};

/// Doubles credits or damage for a while; another one makes it last longer. An advertisement does it, too.
class InventoryTemporaryBoostUI : public InventorySubUI {
public:
    void Fields(engine::FieldList& f) {
        InventorySubUI::Fields(f);
        f("BoostType", BoostType);
        f.Required("ExtendText", ExtendText), f.Required("ActivateText", ActivateText);
        f("WatchButton", WatchButton);
    }
    void OnActivate() override;

private:
    std::string WhatIsLeft() const override;
    void ShowState() override;
    void Use(ConsumableItemType item) override;
    void OnAdClosed() { Closed(); }
    double SecondsForAd() const;

    TemporaryBoostType BoostType{};
    engine::Ref<engine::Object> ExtendText, ActivateText;
    engine::Ref<AdButton> WatchButton;
};

class InventoryBountyRushUI : public InventorySubUI {
private:
    bool CanStart() const override;
    std::string WhatIsLeft() const override;
    void Use(ConsumableItemType item) override;
};

}  // namespace velmora::ui
