#pragma once

// The player's options. A change counts at once, but it is stored only by Sync: when the options screen
// closes, or the player leaves the game from there.

#include <optional>
#include <string>

#include "rules/Manager.h"

namespace velmora {

class MusicTrackConfig;

class SettingsManager : public Manager<SettingsManager> {
public:
    /// Follows the database, also through a restore, until it is changed. From then on it keeps the player's
    /// choice for as long as the program runs.
    template <class T>
    class CachedSettingsValue {
    public:
        CachedSettingsValue(const char* name, T defaultValue)
            : name(name), defaultValue(std::move(defaultValue)) {}

        T Value() const;
        void SetValue(T value) { changed = std::move(value); }

    private:
        friend SettingsManager;
        const char* name;
        T defaultValue;
        std::optional<T> changed;
    };

    static bool DisableDamageNumbers() { return Instance().disableDamageNumbers.Value(); }
    static bool DisabledNotifications() { return Instance().disabledNotifications.Value(); }
    static bool PreventSleepMode() { return Instance().preventSleepMode.Value(); }
    static bool CapFps() { return Instance().capFps.Value(); }  // to 30 frames a second
    float SFXVolume() const { return static_cast<float>(sfxVolume.Value()); }
    float MusicVolume() const { return static_cast<float>(musicVolume.Value()); }
    /// Empty until the player chose a track.
    std::string CurrentBackgroundMusicId() const { return currentBackgroundMusic.Value(); }

    /// Applies the frame rate, and whether the screen may turn off.
    static void ApplyToScreen();

    void SetDisableDamageNumbers(bool disable) { disableDamageNumbers.SetValue(disable); }
    void SetDisabledNotifications(bool disable) { disabledNotifications.SetValue(disable); }
    void SetPreventSleepMode(bool prevent) { preventSleepMode.SetValue(prevent); }
    void SetCapFps(bool cap) { capFps.SetValue(cap); }
    void SetSFXVolume(float volume) { sfxVolume.SetValue(volume); }
    void SetMusicVolume(float volume) { musicVolume.SetValue(volume); }
    void SetBackgroundMusic(const MusicTrackConfig& track);

    /// Stores everything that was changed since the program started.
    void Sync();

private:
    // The names are keys of the player's data.
    CachedSettingsValue<bool> disableDamageNumbers{"disableDamageNumbers", false};
    CachedSettingsValue<bool> disabledNotifications{"disabledNotifications", false};
    CachedSettingsValue<double> sfxVolume{"sfxVolume", 0.7};
    CachedSettingsValue<double> musicVolume{"musicVolume", 0.7};
    CachedSettingsValue<std::string> currentBackgroundMusic{"currentBackgroundMusic", {}};
    CachedSettingsValue<bool> preventSleepMode{"preventSleepMode", false};
    CachedSettingsValue<bool> capFps{"capFps", false};
};

}  // namespace velmora
