#pragma once

// The film of another of our games, with its icon and a button that leads to it. It can be closed when the
// film is over. Whatever comes up behind it doesn't hear the back key.

#include <optional>

#include "core/BackKey.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/video/VideoPlayer.h"
#include "online/ads/OrvexService.h"
#include "ui/Dialog.h"

namespace velmora::ui {

/// `XPromoVelmoraUI::Config`
class XPromoConfig : public ScreenConfig {
public:
    engine::Callback<bool> CloseCallback;  // true when the player tapped the promotion
    OrvexService::AdConfiguration adConfig;
};

class XPromoVelmoraUI : public ScreenOf<XPromoConfig> {
public:
    void Fields(engine::FieldList& f);

    void Show(bool firstTime) override;
    void OnHide(bool lastTime) override;
    void OnUpdate() override;
    /// Whoever waits for the end hears of it in any case.
    void OnDestroy() override { Close(); }

private:
    void onVideoPrepared();
    void onVideoEnded();
    void onPlayButton();
    void onCloseButton();
    void Close();
    void ShowTimer();
    static std::shared_ptr<engine::Sprite> createSprite(const std::string& path);

    engine::Ref<engine::VideoPlayer> videoPlayer;
    engine::Ref<engine::Image> videoImage, backgroundImage, gameIcon;
    engine::Ref<engine::Button> videoButton, closeButton, playButton, iconButton;
    engine::Ref<engine::Text> timerText, headerText, gameTitle, gameSubTitle, playButtonText;

    double timer = 0;  // seconds until it may be closed; none before the film is there
    bool playClicked = false;
    std::optional<BackKey::Hold> backKey;
};

}  // namespace velmora::ui
