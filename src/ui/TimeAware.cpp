/*
 * Applies the answer of IsNow to the objects, at the start and again on each Reset.
 */
#include "ui/TimeAware.h"

namespace velmora {

REGISTER_COMPONENT(TimeAwareImage);
REGISTER_COMPONENT(TimingAwareGameObject);
REGISTER_COMPONENT(EventAwareGameObject);

bool TimeAwareImage::IsNow() const {
    return DateTiming{LocalTime ? TimingType::Local : TimingType::UTC, From, Till}.IsActive();
}

void TimeAwareObjects::Show(bool now) {
    for (const auto& object : AwareObjects)
        if (object) object->SetActive(now);
    // Gets the opposite value, so the two lists are not active together.
    for (const auto& object : NegativeAwareObjects)
        if (object) object->SetActive(!now);
}

}  // namespace velmora
