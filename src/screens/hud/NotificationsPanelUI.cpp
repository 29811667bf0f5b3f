/*
 * Shows a column of notification icons and tells listeners about the taps on them. A tap runs from
 * the icon's button through a tutorial check to the panel, which raises its own event first and
 * then sends a NotificationEvent over the bus. Two maps hold what is shown: icons, which the panel
 * makes and destroys itself, and event buttons, which callers hand over and get back.
 */
#include "screens/hud/NotificationsPanelUI.h"

#include "core/events/EventBus.h"
#include "rules/TutorialManager.h"

using engine::Object;

namespace velmora::ui {

REGISTER_COMPONENT(NotificationIconUI);
REGISTER_COMPONENT(NotificationsPanelUI);

// ---- an icon ----

void NotificationIconUI::OnCreate() { Button->Clicked.Add<&NotificationIconUI::OnTap>(this); }

// The tutorial is asked at the moment of the tap, so an icon that was added earlier follows the
// tutorial's present state.
void NotificationIconUI::OnTap() {
    if (TutorialManager::Instance().IsButtonAllowed("Notification_UI")) Clicked(Type);
}

void NotificationIconUI::SetCount(int count) {
    if (Counter) Counter->SetText(std::to_string(count));
}

void NotificationIconUI::SetAnimationState(bool on) {
    auto* player = Get<engine::Animation>();
    if (!player || !Animation) return;
    if (on)
        player->Play(Animation);
    else
        player->Sample(Animation, 0);
}

// ---- the column ----

void NotificationsPanelUI::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Content));
    for (size_t type = 0; type < kIcons.size(); ++type) f(kIcons[type], icons[type]);
}

void NotificationsPanelUI::AddNotification(NotificationType type, bool animated) {
    // A kind whose template isn't assigned is skipped silently, while a value beyond the array
    // makes at() throw.
    const auto& icon = icons.at(static_cast<size_t>(type));
    if (NotificationActive(type) || !icon) return;
    auto* made = icon->Instantiate(Content.Get()).Get<NotificationIconUI>();
    if (!made) return;
    made->Clicked.Add<&NotificationsPanelUI::OnClicked>(this);
    made->SetAnimationState(animated);
    // Each kind has its place in the order, so that an icon which comes back is where the player left it.
    const auto next = activeNotifications.upper_bound(type);
    // With kinds 2 and 7 shown, a new 5 finds 7 and takes its sibling index. A new 9 finds no
    // later kind and stays where Instantiate has put it.
    if (next != activeNotifications.end())
        made->Owner().SetSiblingIndex(next->second->Owner().SiblingIndex());
    activeNotifications[type] = made;
}

void NotificationsPanelUI::SetCount(NotificationType type, int count) {
    if (NotificationActive(type)) activeNotifications[type]->SetCount(count);
}

void NotificationsPanelUI::RemoveNotification(NotificationType type) {
    if (!NotificationActive(type)) return;
    activeNotifications[type]->Owner().Destroy();
    // The entry has to go along with the object: NotificationActive looks only for the key, so one
    // left behind would keep this kind from being added again.
    activeNotifications.erase(type);
}

void NotificationsPanelUI::OnClicked(NotificationType type) {
    NotificationClicked(type);
    eventbus::NotificationEvent event;
    event.Notification = type;
    EventBus::Instance().Send(event);
}

// ---- events ----

void NotificationsPanelUI::AddEventNotificationUI(const std::string& eventId, Object& button) {
    if (HasEventNotification(eventId)) return;
    button.SetParent(Content.Get());
    button.SetSiblingIndex(0);
    eventNotifications[eventId] = &button;
}

Object* NotificationsPanelUI::GetEventNotification(const std::string& eventId) const {
    const auto found = eventNotifications.find(eventId);
    return found == eventNotifications.end() ? nullptr : found->second.Get();
}

Object* NotificationsPanelUI::RemoveEventNotification(const std::string& eventId) {
    Object* button = GetEventNotification(eventId);
    // The pointer is fetched before the entry is erased. For an unknown id the erase does nothing,
    // and the caller gets null.
    eventNotifications.erase(eventId);
    if (button) button->SetParent(nullptr);
    return button;
}

}  // namespace velmora::ui
