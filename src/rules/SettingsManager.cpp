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

template <class T>
void SettingsManager::Store(const CachedSettingsValue<T>& setting,
                            transaction::SetSettingsTransaction& changes) {
    if (setting.changed) changes.Set(setting.name, *setting.changed);
}

void SettingsManager::Sync() {
    transaction::SetSettingsTransaction changes;
    Store(disableDamageNumbers, changes);
    Store(disabledNotifications, changes);
    Store(sfxVolume, changes);
    Store(musicVolume, changes);
    Store(currentBackgroundMusic, changes);
    Store(preventSleepMode, changes);
    Store(capFps, changes);
    if (changes.Changes() > 0) transaction::TransactionDBManager::Instance().ApplyTransaction(changes);
}

}  // namespace velmora
