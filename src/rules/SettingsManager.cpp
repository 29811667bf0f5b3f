/*
 * Keeps each option as a stored value with an optional change on top. Setters only fill the
 * change, Value prefers it to the database, and Sync gathers the changes into one transaction.
 * ApplyToScreen has to be called again after a change to sleep mode or frame rate, since the
 * setters don't touch the application.
 */
#include "rules/SettingsManager.h"

#include "actions/ProfileTransactions.h"
#include "core/config/MusicTrackConfig.h"
#include "engine/Application.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"

namespace velmora {

template <class T>
T SettingsManager::CachedSettingsValue<T>::Value() const {
    if (changed) return *changed;
    return transaction::TransactionDBManager::Instance().Inventory().settings.Get(name, defaultValue);
}
// Value is defined in this file, so each type used for a setting must be instantiated here, or
// other files fail to link.
template class SettingsManager::CachedSettingsValue<bool>;
template class SettingsManager::CachedSettingsValue<double>;
template class SettingsManager::CachedSettingsValue<std::string>;

void SettingsManager::ApplyToScreen() {
    engine::Application& application = engine::Application::Current();
    application.screenMaySleep = !PreventSleepMode();
    application.targetFrameRate = CapFps() ? 30 : 60;
}

void SettingsManager::SetBackgroundMusic(const MusicTrackConfig& track) {
    currentBackgroundMusic.SetValue(track.Id);
}

void SettingsManager::Sync() {
    transaction::SetSettingsTransaction changes;
    // The change stays set after it is added, so a later Sync sends it again. A new setting must
    // be added to the list below to be stored.
    const auto add = [&](const auto& setting) {
        if (setting.changed) changes.Set(setting.name, *setting.changed);
    };
    add(disableDamageNumbers);
    add(disabledNotifications);
    add(sfxVolume);
    add(musicVolume);
    add(currentBackgroundMusic);
    add(preventSleepMode);
    add(capFps);
    if (changes.Changes() > 0) transaction::TransactionDBManager::Instance().ApplyTransaction(changes);
}

}  // namespace velmora
