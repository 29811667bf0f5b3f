#pragma once

// Shows what is in the chest that the player has caught. Watching an advertisement opens it. If the player
// stops the advertisement early or taps the close button, the chest is lost.

#include <optional>

#include "core/ShopTypes.h"
#include "engine/ui/Text.h"
#include "screens/AdButton.h"
#include "ui/Dialog.h"

namespace velmora::ui {

class FlyingChestOffer : public ScreenConfig {
public:
    FlyingChestRarity Rarity{};
    std::shared_ptr<engine::Sprite> ItemImage;
    std::string Header, Description;
    AdButton::RewardHandler Content;
    /// Whether an advertisement has opened the chest. None when the screen closed before the player could
    /// choose, such as after the loss of the ship.
    engine::Callback<std::optional<bool>> ClosedCallback;
};

class FlyingChestScreen : public ScreenOf<FlyingChestOffer, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(
            FIELDS(Icon, Header, Description, SilverText, GoldText, GoldFrame, CloseButton, WatchButton));
    }
    void OnCreate() override;
    void Show(bool firstTime) override;

private:
    void OnBackKey() override { OnCloseButton(); }
    void OnCloseButton() { OnAdClosed(false); }
    void OnAdClosed(bool isOpened) { CallOnce(config->ClosedCallback, std::optional(isOpened)); }

    engine::Ref<engine::Image> Icon;
    engine::Ref<engine::Text> Header, Description;
    engine::Ref<engine::Object> SilverText, GoldText, GoldFrame;
    engine::Ref<TutorialAwareButton> CloseButton;
    engine::Ref<AdButton> WatchButton;
};

}  // namespace velmora::ui
