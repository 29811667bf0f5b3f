#pragma once

// The column of icons that call for the player's attention: a message, a free gift, a running event. There is
// one icon of each kind at most. The code that has added an icon decides what a tap on it opens.

#include <array>
#include <map>
#include <string>

#include "core/scene/OnlyOne.h"
#include "engine/animation/Animation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "level/LevelHud.h"

namespace velmora::ui {

class NotificationIconUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button, Type));
        f(FIELDS(Animation, Counter));
    }
    /// Not raised while a tutorial blocks the icon.
    engine::Event<NotificationType> Clicked;

    void SetCount(int count);
    void SetAnimationState(bool on);
    void OnCreate() override;

private:
    void OnTap();

    engine::Ref<engine::Button> Button;
    NotificationType Type{};
    std::shared_ptr<engine::AnimationClip> Animation;
    engine::Ref<engine::Text> Counter;
};

class NotificationsPanelUI : public OnlyOne<NotificationsPanelUI, engine::Component, NotificationIcons> {
public:
    void Fields(engine::FieldList& f);

    engine::Event<NotificationType> NotificationClicked;

    bool NotificationActive(NotificationType type) const { return activeNotifications.contains(type); }
    void AddNotification(NotificationType type, bool animated) override;
    void SetCount(NotificationType type, int count);
    void RemoveNotification(NotificationType type) override;

    // Running events have buttons of their own, above the icons. Removing one returns it to the caller.
    bool HasEventNotification(const std::string& id) const { return GetEventNotification(id) != nullptr; }
    void AddEventNotificationUI(const std::string& eventId, engine::Object& button);
    engine::Object* GetEventNotification(const std::string& eventId) const;
    engine::Object* RemoveEventNotification(const std::string& eventId);

private:
    void OnClicked(NotificationType type);

    engine::Ref<engine::Object> Content;
    /// The fields that name the icons' templates, one for each NotificationType and in its order.
    static constexpr std::array kIcons{
        "SyncIcon",     "AdminMsgIcon",     "FacebookIcon",    "InfoIcon", "DailyRaffleIcon",
        "TutorialIcon", "FreeCrystalIcon2", "RaffleWheelIcon", "Mailbox",  "NewVersionIcon"};
    std::array<std::shared_ptr<engine::Template>, kIcons.size()> icons;

    std::map<NotificationType, engine::Ref<NotificationIconUI>> activeNotifications;
    std::map<std::string, engine::Ref<engine::Object>> eventNotifications;
};

}  // namespace velmora::ui
