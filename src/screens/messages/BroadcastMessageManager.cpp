/*
 * Turns pending broadcast messages into a HUD icon and then into a chain of screens. Asset bundles
 * are requested for the pending messages, and each AssetBundleLoaded event leads to a check that
 * may add the icon. A tap removes the icon and opens the first message whose bundle is loaded;
 * once that is read, the next one follows until none is left. The pending list belongs to
 * NimbraBroadcastService and is searched anew at each step.
 */
#include "screens/messages/BroadcastMessageManager.h"

#include <algorithm>

#include "rules/GameProgressManager.h"
#include "screens/messages/BroadcastMessageScreen.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(BroadcastMessageManager);

using engine::Callback;

namespace {
constexpr int kFirstSectorWithNews = 3;
}

void BroadcastMessageManager::OnStart() {
    using Self = BroadcastMessageManager;
    NimbraBroadcastService& service = NimbraBroadcastService::Instance();
    service.BroadcastReceived.Add<&Self::onBroadcastreceived>(this);
    Notifications->NotificationClicked.Add<&Self::onNotificationClicked>(this);
    // Must be added before the call of onBroadcastreceived below, or a bundle that is loaded
    // already could be reported before anyone listens.
    RemoteAssetManager::Instance().AssetBundleLoaded.Add<&Self::CheckNews>(this);
    onBroadcastreceived();  // messages may be pending since an earlier scene
    service.PullBroadcastMessages();
}

/// AssetBundleLoaded is also raised for bundles that are loaded already.
void BroadcastMessageManager::onBroadcastreceived() {
    for (const Message& message : NimbraBroadcastService::Instance().PendingMessages())
        RemoteAssetManager::Instance().RequestAssetBundle(message.bundleId);
}

void BroadcastMessageManager::CheckNews() {
    // With a highest sector of 2 a loaded message adds no icon, with 3 it does. Reaching the
    // sector doesn't run this check by itself.
    if (FindLoaded() && GameProgressManager::Instance().HighestSector() >= kFirstSectorWithNews)
        Notifications->AddNotification(NotificationType::InfoNotification, true);
}

void BroadcastMessageManager::onNotificationClicked(NotificationType type) {
    if (type != NotificationType::InfoNotification) return;
    Notifications->RemoveNotification(type);
    showNotifications();
}

const BroadcastMessageManager::Message* BroadcastMessageManager::FindLoaded() {
    const std::vector<Message>& pending = NimbraBroadcastService::Instance().PendingMessages();
    const auto found = std::ranges::find_if(pending, [](const Message& message) {
        return RemoteAssetManager::Instance().IsBundleLoaded(message.bundleId);
    });
    return found == pending.end() ? nullptr : &*found;
}

void BroadcastMessageManager::showNotifications() {
    const Message* next = FindLoaded();
    if (!next) return Notifications->RemoveNotification(NotificationType::InfoNotification);
    // The callback gets a copy of the id, since next points into the service's pending list, which
    // may have changed by the time the asset arrives.
    RemoteAssetManager::Instance().GetAsset<BroadcastMessageScreen>(
        next->bundleId.name, next->assetId,
        RemoteAssetManager::TemplateCallback::Do(
            this, [this, id = next->id](const auto& screen) { ShowScreen(id, screen); }));
}

void BroadcastMessageManager::ShowScreen(const std::string& id,
                                         const std::shared_ptr<engine::Template>& screen) {
    if (!screen || !ScreenController::MenuInstance()) {
        // Has to take the message off the pending list: showNotifications starts from the front
        // again and would otherwise find the same one.
        NimbraBroadcastService::Instance().IgnoreMessage(id);
        return showNotifications();
    }
    const auto config = std::make_shared<BroadcastMessageConfig>();
    config->EndedCallback = Callback<bool>::Do(this, [this, id](bool isRead) {
        if (!isRead) return CheckNews();  // closed by something else: the icon is shown again
        NimbraBroadcastService::Instance().MarkMessageViewed(id);
        showNotifications();
    });
    OpenScreen(screen, config, &BroadcastMessageConfig::EndedCallback);
}

}  // namespace velmora::ui
