#pragma once

// A video that promotes another game of the publisher, with that game's icon and a button that opens its
// install link. The player can close it when the video has ended. Screens behind it don't get the back key.

#include <optional>

#include "core/BackKey.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/video/VideoPlayer.h"
#include "online/ads/OrvexService.h"
#include "ui/Dialog.h"

namespace velmora::ui {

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
    /// The callback must be called even if the scene changes: until then the game stays paused and muted.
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

    double timer = 0;  // seconds until the player may close it; 0 until the video is loaded
    bool playClicked = false;
    std::optional<BackKey::Hold> backKey;
};

}  // namespace velmora::ui
