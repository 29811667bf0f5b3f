#pragma once

// Reminders that the phone shows while the game is closed.

#include <optional>
#include <string>

#include "engine/Record.h"
#include "engine/Ref.h"

namespace velmora {

/// The notification channel of all reminders.
inline constexpr const char* kProductName = "Starward Drift";

/// How reminders look: the names of pictures and of a layout that the phone knows.
class NotificationStyle : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f("smallIcon", SmallIcon);
        f("largeIcon", LargeIcon);
        f("backgroundImg", BackgroundImage);
        f("androidCustomLayout", AndroidCustomLayout);
    }

    std::string SmallIcon;
    std::string LargeIcon;
    std::string BackgroundImage;
    std::string AndroidCustomLayout;
};

struct LocalNotification {
    int32_t Seconds = 0;  // from now
    int32_t Id = 0;
    std::string Channel;
    std::string Title;
    std::string Text;
    std::string Name;  // reported when the player opens the game with this notification
    std::shared_ptr<const NotificationStyle> Style;
};

/// The device's own service.
class NotificationService {
public:
    virtual ~NotificationService() = default;
    /// None where there is no such service.
    static inline engine::Ref<NotificationService> Current;

    virtual void Schedule(const LocalNotification& notification) = 0;
    virtual void CancelAll() = 0;
    /// The notification that opened the game; empty when none did.
    virtual std::string ClickedName() const { return {}; }
    virtual void ForgetClicked() {}
};

/// Without a notification service these calls do nothing.
class NotificationUtil {
public:
    static void ScheduleNotification(const LocalNotification& notification) {
        if (auto& service = NotificationService::Current) service->Schedule(notification);
    }
    static void CancelAllNotifications() {
        if (auto& service = NotificationService::Current) service->CancelAll();
    }
    /// None when no notification opened the game.
    static std::optional<std::string> TryGetLastClickedNotificationName() {
        const auto& service = NotificationService::Current;
        const std::string name = service ? service->ClickedName() : std::string();
        return name.empty() ? std::nullopt : std::optional(name);
    }
    static void ClearLastClickedNotificationFlag() {
        if (auto& service = NotificationService::Current) service->ForgetClicked();
    }
    static bool NotificationAllowed() { return true; }
    /// For phones that ask the player for permission first. None of the supported ones does.
    static void RegisterForNoticiations() {}
};

}  // namespace velmora
