#pragma once

// What is in the chest that the player has caught. An advertisement opens it; one that was stopped too early,
// like the close button, leaves it shut for good.

#include <optional>

#include "core/ShopTypes.h"
#include "engine/ui/Text.h"
#include "screens/AdButton.h"
#include "ui/Dialog.h"

namespace velmora::ui {

/// `FlyingChestScreen::Config`
class FlyingChestOffer : public ScreenConfig {
public:
    FlyingChestRarity Rarity{};
    std::shared_ptr<engine::Sprite> ItemImage;
    std::string Header, Description;
    AdButton::Promise Content;
    /// Whether an advertisement has opened it. None when the player couldn't choose: the ship was lost, say.
    engine::Callback<std::optional<bool>> ClosedCallback;
};

class FlyingChestScreen : public ScreenOf<FlyingChestOffer, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Icon", Icon), f.Required("Header", Header), f.Required("Description", Description);
        f.Required("SilverText", SilverText), f.Required("GoldText", GoldText);
        f.Required("GoldFrame", GoldFrame), f.Required("CloseButton", CloseButton);
        f.Required("WatchButton", WatchButton);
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
