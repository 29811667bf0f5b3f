#pragma once

// The panels of the inventory, one for each kind of item.

#include "core/BoostTypes.h"
#include "screens/AdButton.h"
#include "screens/inventory/InventorySubUI.h"

namespace velmora::ui {

/// A time warp brings the earnings of several hours at once. The sector ends, and the earnings are shown in a
/// scene of their own.
class InventoryTimeWarpUI : public InventorySubUI {
public:
    void Fields(engine::FieldList& f) { InventorySubUI::Fields(f), f.Required(FIELDS(Preview)); }

private:
    /// The sectors, bosses and credits that the time warp would bring.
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

/// Doubles credits or damage for a while, for an item or an advertisement. Another one makes it last longer.
class InventoryTemporaryBoostUI : public InventorySubUI {
public:
    void Fields(engine::FieldList& f) {
        InventorySubUI::Fields(f);
        f.Required(FIELDS(ExtendText, ActivateText));
        f(FIELDS(BoostType, WatchButton));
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
