#pragma once

// The player's options. Each acts at once, and they are stored when the screen closes.

#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "screens/hud/MenuConfigs.h"
#include "screens/options/LanguageSelectionScreen.h"
#include "screens/options/MusicTrackSelection.h"
#include "ui/Dialog.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class OptionsScreen : public ScreenOf<OptionsScreenConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ClickCatcher", ClickCatcher), f.Required("CloseButton", CloseButton);
        f.Required("DisableDamageNumbersToggle", DisableDamageNumbersToggle);
        f.Required("DisableNotifications", DisableNotifications),
            f.Required("NotificationsRow", NotificationsRow);
        f.Required("PreventSleepMode", PreventSleepMode), f.Required("CapFPS", CapFPS);
        f.Required("MusicSlider", MusicSlider), f.Required("SfxSlider", SfxSlider);
        f.Required("MusicTracks", MusicTracks);
        f.Required("LanguageButton", LanguageButton), f.Required("LanguageSelection", LanguageSelection);
        f.Required("TeamButton", TeamButton), f.Required("TeamScreen", TeamScreen);
        f.Required("PrivacyPolicyButton", PrivacyPolicyButton), f.Required("TOSButton", TOSButton);
    }
    void Init(const ScreenConfigPtr& opened) override;
    void OnCreate() override;

private:
    void OnBackKey() override { Close(); }
    void Close();

    void OnDisableDamageNumbersChanged(bool on);
    void OnDisabledNotificationsChanged(bool on);
    void OnPreventSleepModeChanged(bool on);
    void OnCapFPSChanged(bool on);
    void OnMusicSliderChanged(float volume);
    void OnSFXSliderChanged(float volume);
    void OnMusicSelectionChanged(const MusicTrackConfig& track);

    void OnLanguageButton();
    void OnTeamButton();
    void OnPrivacyPolicyButton();
    void OnTOSButton();

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
    engine::Ref<engine::Toggle> DisableDamageNumbersToggle, DisableNotifications, PreventSleepMode, CapFPS;
    engine::Ref<engine::Object> NotificationsRow;
    engine::Ref<engine::Slider> MusicSlider, SfxSlider;
    engine::Ref<MusicTrackSelection> MusicTracks;
    engine::Ref<TutorialAwareButton> LanguageButton, TeamButton, PrivacyPolicyButton, TOSButton;
    ScreenReference<SimpleScreenConfig> LanguageSelection;
    ScreenReference<TeamScreenConfig> TeamScreen;
};

/// Who made the game.
class TeamScreen : public ScreenOf<TeamScreenConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ClickCatcher", ClickCatcher), f("CloseButton", CloseButton);
    }
    void OnCreate() override;

private:
    void OnBackKey() override { Close(); }
    void Close() { CallOnce(config->CloseCallback); }

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
};

}  // namespace velmora::ui
