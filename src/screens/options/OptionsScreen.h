/*
 * Declares the controls of the options and one handler for each. OnCreate connects the buttons
 * that lead elsewhere, while Init fills the toggles, the sliders and the track list and then
 * connects them. A new setting therefore needs a field, an entry in Fields, a handler, and in Init
 * both its value and its listener, in that order.
 */
#pragma once

// The player's options. Each acts at once, and they are stored when the screen closes.

#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "screens/options/LanguageSelectionScreen.h"
#include "screens/options/MusicTrackSelection.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class OptionsScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        // Without this call, the fields that MenuScreen lists itself would be left out.
        MenuScreen::Fields(f);
        // NotificationsRow is required too, although it is shown only on Android.
        f.Required(FIELDS(DisableDamageNumbersToggle, DisableNotifications, NotificationsRow,
                          PreventSleepMode, CapFPS, MusicSlider, SfxSlider, MusicTracks, LanguageButton,
                          LanguageSelection, CommunityButton, CommunityScreen, VisitButton, TeamButton,
                          TeamScreen, PrivacyPolicyButton, TOSButton));
    }
    void Init(const ScreenConfigPtr& opened) override;
    void OnHide(bool lastTime) override;
    void OnCreate() override;

private:
    void OnPauseChanged(bool paused);
    void Store();
    void OnDisableDamageNumbersChanged(bool on);
    void OnDisabledNotificationsChanged(bool on);
    void OnPreventSleepModeChanged(bool on);
    void OnCapFPSChanged(bool on);
    void OnMusicSliderChanged(float volume);
    void OnSFXSliderChanged(float volume);
    void OnMusicSelectionChanged(const MusicTrackConfig& track);

    void OnLanguageButton();
    void OnCommunityButton();
    void OnVisitButton();
    void OnTeamButton();
    void OnPrivacyPolicyButton();
    void OnTOSButton();

    // The first two are negative: on means that damage numbers or notifications are switched off.
    engine::Ref<engine::Toggle> DisableDamageNumbersToggle, DisableNotifications, PreventSleepMode, CapFPS;
    engine::Ref<engine::Object> NotificationsRow;
    engine::Ref<engine::Slider> MusicSlider, SfxSlider;
    engine::Ref<MusicTrackSelection> MusicTracks;
    engine::Ref<TutorialAwareButton> LanguageButton, CommunityButton, VisitButton, TeamButton;
    engine::Ref<TutorialAwareButton> PrivacyPolicyButton, TOSButton;
    // TeamScreen is also the name of the class below. Within OptionsScreen, the plain name means
    // this reference.
    ScreenReference<SimpleScreenConfig> LanguageSelection, CommunityScreen, TeamScreen;
};

/// The list of the people who made the game.
class TeamScreen : public MenuScreen {};

}  // namespace velmora::ui
