#pragma once

// A row of the upgrade menu: how far a property of the ship is, what the next levels bring, and the button
// that buys them. The fight may go on behind the menu and earn credits, so the row checks its offer in every
// frame, but updates its texts only when the offer has changed. A tap buys exactly the levels that the button
// shows.

#include "core/ShipTypes.h"
#include "engine/ui/Image.h"
#include "ui/Highlight.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {
class PlayerShipPropertyConfig;
}

namespace velmora::ui {

class UpgradePropertyEntryUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, Highlight, LockedGroup, UnlockedGroup, UnlockText, Name, LevelLabel,
                          StrengthLabel, CostLabel, PropertyName, PropertyValue, PropertyIncrease,
                          UpgradeButton, CreditsImage, CreditsSprite, BlockedCreditsSprite));
        f(FIELDS(MultiplierUI, ButtonShine));
    }
    /// Raised at a tap, with whether the player has enough credits.
    engine::Event<bool> Clicked;
    void SetUpgradeType(ShipPropertyType newType);

    void OnActivate() override { Listen<&UpgradePropertyEntryUI::OnUpgradeButton>(UpgradeButton->Clicked); }
    void OnUpdate() override {
        if (config) Refresh();
    }

private:
    /// The values that the texts show.
    struct Offer {
        bool isLocked = false;
        int level = 0;
        int levels = 0;  // that one tap buys
        double price = 0;
        bool operator==(const Offer&) const = default;
    };
    Offer CurrentOffer() const;
    void Refresh();
    void ShowOffer();
    void ShowStrength();
    void ShowButton();
    void OnUpgradeButton();

    engine::Ref<engine::Image> Image;
    engine::Ref<velmora::Highlight> Highlight;
    engine::Ref<engine::Object> MultiplierUI;  // shown while a doubler applies to it
    engine::Ref<engine::Object> LockedGroup, UnlockedGroup;
    engine::Ref<LocalizableText> UnlockText, LevelLabel;
    engine::Ref<engine::Text> Name, StrengthLabel, CostLabel;
    engine::Ref<engine::Text> PropertyName, PropertyValue, PropertyIncrease;
    engine::Ref<TutorialAwareButton> UpgradeButton;
    engine::Ref<engine::Image> CreditsImage;
    std::shared_ptr<engine::Sprite> CreditsSprite, BlockedCreditsSprite;
    engine::Ref<engine::Object> ButtonShine;

    ShipPropertyType type{};
    const PlayerShipPropertyConfig* config = nullptr;  // from the configuration, which is never unloaded
    Offer offer;
};

}  // namespace velmora::ui
