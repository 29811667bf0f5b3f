/*
 * Copies the stored settings to the controls and then applies each change as the player makes it.
 * The handlers write to SettingsManager and, for sound and screen, also pass the change on to
 * where it takes effect. Store is called separately, at the last hide, on a pause and on a request
 * to close the game. The other buttons open a screen above the menu or a page outside the game.
 */
#include "screens/options/OptionsScreen.h"

#include "core/audio/AudioManager.h"
#include "engine/Application.h"
#include "engine/Platform.h"
#include "engine/web/Links.h"
#include "rules/SettingsManager.h"
#include "screens/signins/FacebookHelper.h"
#include "ui/GameLinks.h"

namespace velmora::ui {

REGISTER_COMPONENT(OptionsScreen);
// TeamScreen is declared in the header of the options, so it is registered here too.
REGISTER_COMPONENT(TeamScreen);

namespace {

/// Only Android shows the game's notifications and leaves it to the game to switch them off.
bool CanSwitchNotifications() { return engine::Platform::Current().name == "Android"; }

}  // namespace

void OptionsScreen::OnCreate() {
    MenuScreen::OnCreate();
    WhenTapped<&OptionsScreen::OnLanguageButton>(LanguageButton, this);
    WhenTapped<&OptionsScreen::OnCommunityButton>(CommunityButton, this);
    WhenTapped<&OptionsScreen::OnVisitButton>(VisitButton, this);
    WhenTapped<&OptionsScreen::OnTeamButton>(TeamButton, this);
    WhenTapped<&OptionsScreen::OnPrivacyPolicyButton>(PrivacyPolicyButton, this);
    WhenTapped<&OptionsScreen::OnTOSButton>(TOSButton, this);
}

/// Adds the listeners only after showing the settings, which must not count as changes by the player.
void OptionsScreen::Init(const ScreenConfigPtr& opened) {
    MenuScreen::Init(opened);
    const SettingsManager& settings = SettingsManager::Instance();
    DisableDamageNumbersToggle->SetOn(SettingsManager::DisableDamageNumbers());
    DisableNotifications->SetOn(SettingsManager::DisabledNotifications());
    // Hides only the row. The toggle in it is still set and listened to on every platform.
    NotificationsRow->SetActive(CanSwitchNotifications());
    PreventSleepMode->SetOn(SettingsManager::PreventSleepMode());
    CapFPS->SetOn(SettingsManager::CapFps());
    MusicSlider->SetValue(settings.MusicVolume());
    SfxSlider->SetValue(settings.SFXVolume());
    // Only marks the button of the track. MusicChanged comes from taps on the track buttons, so
    // the music isn't started again here.
    MusicTracks->SetCurrentTrack(settings.CurrentBackgroundMusicId());

    Listen<&OptionsScreen::OnDisableDamageNumbersChanged>(DisableDamageNumbersToggle->Changed);
    Listen<&OptionsScreen::OnDisabledNotificationsChanged>(DisableNotifications->Changed);
    Listen<&OptionsScreen::OnPreventSleepModeChanged>(PreventSleepMode->Changed);
    Listen<&OptionsScreen::OnCapFPSChanged>(CapFPS->Changed);
    Listen<&OptionsScreen::OnMusicSliderChanged>(MusicSlider->Changed);
    Listen<&OptionsScreen::OnSFXSliderChanged>(SfxSlider->Changed);
    Listen<&OptionsScreen::OnMusicSelectionChanged>(MusicTracks->MusicChanged);
    // The player may minimise or end the game without closing the options.
    Listen<&OptionsScreen::OnPauseChanged>(engine::Application::Current().PauseChanged);
    // Store takes no arguments, so it can listen to this event directly; PauseChanged needs a
    // handler of its own to look at its value.
    Listen<&OptionsScreen::Store>(engine::Application::Current().CloseRequested);
}

void OptionsScreen::OnHide(bool lastTime) {
    // A hide that isn't the last one stores nothing; the changes wait for the last hide, a pause
    // or a request to close.
    if (lastTime) Store();
}

void OptionsScreen::OnPauseChanged(bool paused) {
    // The event's value is false when the game goes on again, and nothing needs storing then.
    if (paused) Store();
}

// May run more than once per visit, for instance at a pause and again at the last hide.
void OptionsScreen::Store() {
    SettingsManager::Instance().Sync();
    AudioManager::Instance().RememberMusicVolume();
}

// ---- settings ----

void OptionsScreen::OnDisableDamageNumbersChanged(bool on) {
    // Writes only the setting. Unlike sleep mode and the frame cap, this one has no call here that
    // applies it.
    SettingsManager::Instance().SetDisableDamageNumbers(on);
}
void OptionsScreen::OnDisabledNotificationsChanged(bool on) {
    SettingsManager::Instance().SetDisabledNotifications(on);
}
void OptionsScreen::OnPreventSleepModeChanged(bool on) {
    SettingsManager::Instance().SetPreventSleepMode(on);
    // Takes no value, so the new setting must be written before this call, or the old one would be
    // applied.
    SettingsManager::ApplyToScreen();
}
void OptionsScreen::OnCapFPSChanged(bool on) {
    SettingsManager::Instance().SetCapFps(on);
    SettingsManager::ApplyToScreen();
}
void OptionsScreen::OnMusicSliderChanged(float volume) {
    // AudioManager changes what is heard now, SettingsManager keeps the value for the next Init.
    // Both need it, or the slider and the sound would differ when the options are opened again.
    AudioManager::Instance().SetMusicVolume(volume);
    SettingsManager::Instance().SetMusicVolume(volume);
}
void OptionsScreen::OnSFXSliderChanged(float volume) {
    AudioManager::Instance().SetSFXVolume(volume);
    SettingsManager::Instance().SetSFXVolume(volume);
}
void OptionsScreen::OnMusicSelectionChanged(const MusicTrackConfig& track) {
    // The button of the new track is disabled already, as MusicTrackSelection raises MusicChanged
    // after marking the track.
    AudioManager::Instance().PlayBackgroundMusic(track.Id);
    SettingsManager::Instance().SetBackgroundMusic(track);
}

// ---- where it leads ----

void OptionsScreen::OnLanguageButton() { OpenScreen(LanguageSelection, kAboveMenu); }
void OptionsScreen::OnCommunityButton() { OpenScreen(CommunityScreen, kAboveMenu); }
/// Also closes the options, so that the player comes back from the page to the game itself.
void OptionsScreen::OnVisitButton() {
    FacebookHelper::OpenFacebookPage();
    Close();
}
void OptionsScreen::OnTeamButton() { OpenScreen(TeamScreen, kAboveMenu); }
// Leaves the options open behind the page, unlike OnVisitButton.
void OptionsScreen::OnPrivacyPolicyButton() { engine::OpenLink(GameLinks::PrivacyPolicy()); }
void OptionsScreen::OnTOSButton() { engine::OpenLink(GameLinks::kTermsOfService); }

}  // namespace velmora::ui
