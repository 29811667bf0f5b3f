/*
 * Turns bytes back into events: the type's number picks an empty object from the registry, which
 * then reads its own time and values. The form stores no lengths, so an unknown number ends the
 * reading, as the start of the next event can't be found.
 */
#include "online/tracking/UBEvent.h"

#include <cstdio>
#include <cstdlib>

namespace velmora {

namespace {

template <class... Kinds>
std::unique_ptr<UBEvent> MakeOneOf(int32_t kind) {
    // Stays null when no kind matches; the fold stops at the first that does.
    std::unique_ptr<UBEvent> made;
    ((static_cast<int32_t>(Kinds::kType) == kind && (made = std::make_unique<Kinds>())), ...);
    return made;
}

}  // namespace

// Each part is the remainder within its unit, without its sign: 25 hours give +01:00:00.000.
std::string UBEvent::formatTimespan(engine::TimeSpan span) {
    const auto part = [span](int64_t unit, int count) {
        return std::abs(static_cast<int>(span.ticks / unit % count));
    };
    char text[32];
    std::snprintf(text, sizeof text, "+%02d:%02d:%02d.%03d", part(engine::kTicksPerHour, 24),
                  part(engine::kTicksPerMinute, 60), part(engine::kTicksPerSecond, 60),
                  part(engine::kTicksPerMillisecond, 1000));
    return text;
}

std::unique_ptr<UBEvent> UBEventRegistry::Make(int32_t kind) {
    return MakeOneOf<UBSessionStartEvent, UBSessionEndEvent, UBUIClickEvent, UBTapEvent, UBShowScreenEvent,
                     UBHideScreenEvent, UBTutorialEvent, UBBossCompletedEvent, UBBossFailedEvent, UBFPSEvent,
                     UBSessionStartEvent_v2>(kind);
}

std::unique_ptr<UBEvent> UBEventUtil::Deserialize(DataStream& stream) {
    if (!stream.CanRead()) return nullptr;
    std::unique_ptr<UBEvent> event = UBEventRegistry::Make(stream.ReadInt());
    if (event) event->Deserialize(stream);
    // A read that failed midway drops the partly filled event.
    return stream.Failed() ? nullptr : std::move(event);
}

std::vector<std::unique_ptr<UBEvent>> UBEventUtil::Deserialize(engine::ByteView bytes) {
    DataStream stream(bytes);
    std::vector<std::unique_ptr<UBEvent>> events;
    while (auto event = Deserialize(stream)) events.push_back(std::move(event));
    return events;
}

}  // namespace velmora
