/*
 * Plays a promotion video and holds the player until it has ended or failed. Show fills in texts
 * and pictures and starts the preparation; once that is done, onVideoPrepared sets the timer to
 * the video's length and starts playback, and onVideoEnded reveals the close button. The button,
 * the back key and destruction all end in Close, which reports whether the promotion was tapped.
 * OnHide takes back what Show connected.
 */
#include "screens/ads/XPromoVelmoraUI.h"

#include <algorithm>

#include "engine/World.h"
#include "engine/input/Input.h"
#include "engine/web/Links.h"

namespace velmora::ui {

REGISTER_COMPONENT(XPromoVelmoraUI);

using engine::Callback;
using Self = XPromoVelmoraUI;

void XPromoVelmoraUI::Fields(engine::FieldList& f) {
    f.Required(FIELDS(videoPlayer, videoImage, backgroundImage, videoButton, timerText, closeButton,
                      headerText, gameIcon, gameTitle, gameSubTitle, playButtonText, playButton, iconButton));
}

void XPromoVelmoraUI::Show(bool firstTime) {
    // The handlers are added on the first showing and removed on the last hiding, so they don't
    // pile up in between.
    if (!firstTime) return;
    const OrvexService::AdConfiguration& ad = config->adConfig;
    videoPlayer->Address = "file://" + engine::TheFiles().PathOf(ad.GetVideoPath());
    // A colour that can't be parsed becomes fully transparent.
    backgroundImage->SetColor(engine::ParseColor(ad.BgColor).value_or(engine::vec4(0)));
    headerText->SetText(ad.Header);
    gameIcon->SetSprite(createSprite(ad.GetIconPath()));
    gameTitle->SetText(ad.Title);
    gameSubTitle->SetText(ad.SubTitle);
    playButtonText->SetText(ad.ButtonText);

    // Connected before Prepare, so that no event of the video is missed.
    videoPlayer->Prepared.Add<&Self::onVideoPrepared>(this);
    videoPlayer->Ended.Add<&Self::onVideoEnded>(this);
    // A failure is handled like the end, or the player would never get the close button.
    videoPlayer->Failed.Add<&Self::onVideoEnded>(this);
    videoPlayer->Prepare();
    backKey.emplace();
    closeButton->Owner().SetActive(false);
    closeButton->Clicked.Add<&Self::onCloseButton>(this);
    for (const auto& button : {playButton, videoButton, iconButton})
        button->Clicked.Add<&Self::onPlayButton>(this);
}

void XPromoVelmoraUI::OnHide(bool lastTime) {
    if (!lastTime) return;
    backKey.reset();
    closeButton->Clicked.Remove<&Self::onCloseButton>(this);
    for (const auto& button : {playButton, videoButton, iconButton})
        button->Clicked.Remove<&Self::onPlayButton>(this);
    videoPlayer->Prepared.Remove<&Self::onVideoPrepared>(this);
    videoPlayer->Ended.Remove<&Self::onVideoEnded>(this);
    videoPlayer->Failed.Remove<&Self::onVideoEnded>(this);
    videoPlayer->Stop();
    gameIcon->SetSprite(nullptr);
}

std::shared_ptr<engine::Sprite> XPromoVelmoraUI::createSprite(const std::string& path) {
    // A file that is missing or can't be decoded gives null, and the promotion is shown without
    // its icon.
    const std::optional<engine::Bytes> file = engine::TheFiles().Read(path);
    auto pixels = file ? engine::Pixels::Decode(*file) : std::nullopt;
    if (!pixels) return nullptr;
    return std::make_shared<engine::Sprite>(std::make_shared<engine::Texture>(std::move(*pixels)),
                                            glm::vec2(0));
}

// ---- the video ----

void XPromoVelmoraUI::onVideoPrepared() {
    // 300 frames at 30 per second give 10 seconds. The check avoids dividing by a rate of zero, in
    // which case the timer stays as it was.
    if (videoPlayer->FrameRate() > 0)
        timer = static_cast<double>(videoPlayer->FrameCount()) / videoPlayer->FrameRate();
    ShowTimer();
    videoPlayer->Play();
    videoImage->SetTexture(videoPlayer->Picture());
    videoImage->Owner().SetActive(true);
}

void XPromoVelmoraUI::OnUpdate() {
    if (timer > 0) {
        timer -= engine::World::Current().FrameTime();
        ShowTimer();
    }
    if (engine::Input::Current().BackReleased()) onCloseButton();
}

void XPromoVelmoraUI::ShowTimer() {
    // Fractions are cut off, so 4.9 shows as 4. The last frame can push the timer below zero,
    // which is shown as 0.
    timerText->SetText(std::to_string(static_cast<int>(std::max(timer, 0.0))) + " sec");
}

/// Also called when the video can't be played.
void XPromoVelmoraUI::onVideoEnded() {
    timer = 0;
    closeButton->Owner().SetActive(true);
    timerText->Owner().SetActive(false);
}

// ---- what the player does ----

void XPromoVelmoraUI::onPlayButton() {
    // Counts as a tap even if the link is not opened, which happens for any address that isn't
    // http or https.
    playClicked = true;
    const std::string& address = config->adConfig.InstallLink;
    if (address.starts_with("https://") || address.starts_with("http://")) engine::OpenLink(address);
}

void XPromoVelmoraUI::onCloseButton() {
    // The back key comes here too, whether or not the button is visible, so the timer has to be
    // checked again.
    if (timer <= 0) Close();
}

// The callback is taken out before the call because it can destroy this object, and OnDestroy
// calls Close again.
void XPromoVelmoraUI::Close() { std::exchange(config->CloseCallback, {})(playClicked); }

}  // namespace velmora::ui
