#pragma once

// Small events, such as taps and opened screens, in a compact binary form: the number of the event's type,
// the time, and its values. A stream holds one event after the other and nothing else.

#include <cstdint>
#include <glm/vec2.hpp>
#include <memory>
#include <string>
#include <vector>

#include "gamedb/RecordFields.h"

namespace engine {
struct Rect;
struct TextStyle;
}  // namespace engine

namespace velmora {

enum class UBEventType : int32_t {
    Unknown,
    SessionStart,
    SessionEnd,
    UIClick,
    Tap,
    ShowScreen,
    HideScreen,
    TutorialEvent,
    BossCompleted,
    BossFailed,
    FPS,
    SessionStart_v2,
};

class UBEvent {
public:
    virtual ~UBEvent() = default;
    virtual UBEventType Type() const = 0;
    virtual void Serialize(DataStream& stream) const = 0;
    /// Reads what follows the type's number, which the caller has read.
    virtual void Deserialize(DataStream& stream) = 0;

    // For a tool that shows a player's events as a list and on the screen. No type of event draws anything.
    virtual bool Draw(engine::DateTime /*start*/, const engine::TextStyle&) const { return false; }
    virtual void DrawScreen(const engine::Rect& /*screen*/, bool /*isSelected*/) const {}
    /// The time since the start: "+01:02:03.004". Whole days aren't shown.
    static std::string formatTimespan(engine::TimeSpan span);

    engine::DateTime Timestamp;  // UTC
};

/// The base class of each type of event. Its Fields list the values that follow the time.
template <class Self, UBEventType kind>
class UBEventOf : public UBEvent {
public:
    static constexpr UBEventType kType = kind;

    UBEventType Type() const override { return kind; }
    void Serialize(DataStream& stream) const override {
        stream.Write(static_cast<int32_t>(kind));
        stream.Write(Timestamp);
        transaction::db::BinaryFields::Write(stream, static_cast<const Self&>(*this));
    }
    void Deserialize(DataStream& stream) override {
        Timestamp = stream.ReadDateTime();
        transaction::db::BinaryFields::Read(stream, static_cast<Self&>(*this));
    }
};

struct UBSessionStartEvent : UBEventOf<UBSessionStartEvent, UBEventType::SessionStart> {
    int32_t Width = 0, Height = 0;  // of the screen, in pixels
    void Fields(auto& f) { f(Width, Height); }
};
struct UBSessionEndEvent : UBEventOf<UBSessionEndEvent, UBEventType::SessionEnd> {
    void Fields(auto&) {}
};
struct UBUIClickEvent : UBEventOf<UBUIClickEvent, UBEventType::UIClick> {
    NullableText Name;
    glm::vec2 Position{0};  // from (0, 0) to (1, 1)
    void Fields(auto& f) { f(Name, Position.x, Position.y); }
};
struct UBTapEvent : UBEventOf<UBTapEvent, UBEventType::Tap> {
    float Duration = 0;  // seconds
    glm::vec2 Start{0}, End{0};
    void Fields(auto& f) { f(Duration, Start.x, Start.y, End.x, End.y); }
};
struct UBShowScreenEvent : UBEventOf<UBShowScreenEvent, UBEventType::ShowScreen> {
    NullableText GUID;  // the screen's id
    void Fields(auto& f) { f(GUID); }
};
struct UBHideScreenEvent : UBEventOf<UBHideScreenEvent, UBEventType::HideScreen> {
    NullableText GUID;
    void Fields(auto& f) { f(GUID); }
};
struct UBTutorialEvent : UBEventOf<UBTutorialEvent, UBEventType::TutorialEvent> {
    NullableText Id;
    void Fields(auto& f) { f(Id); }
};
struct UBBossCompletedEvent : UBEventOf<UBBossCompletedEvent, UBEventType::BossCompleted> {
    int32_t Sector = 0;
    void Fields(auto& f) { f(Sector); }
};
struct UBBossFailedEvent : UBEventOf<UBBossFailedEvent, UBEventType::BossFailed> {
    int32_t Sector = 0;
    bool Escaped = false;
    void Fields(auto& f) { f(Sector, Escaped); }
};
struct UBFPSEvent : UBEventOf<UBFPSEvent, UBEventType::FPS> {
    int32_t FPS = 0;
    void Fields(auto& f) { f(FPS); }
};
struct UBSessionStartEvent_v2 : UBEventOf<UBSessionStartEvent_v2, UBEventType::SessionStart_v2> {
    NullableText Context;
    int32_t Width = 0, Height = 0;
    NullableText ABGroup, Platform, Model;
    void Fields(auto& f) { f(Context, Width, Height, ABGroup, Platform, Model); }
};

namespace UBEventRegistry {
/// An empty event of that type; null when there is no such type.
std::unique_ptr<UBEvent> Make(int32_t kind);
}  // namespace UBEventRegistry

namespace UBEventUtil {
/// The next event in the stream; null at its end, and when the rest is no complete event.
std::unique_ptr<UBEvent> Deserialize(DataStream& stream);
/// All events up to the first that can't be read.
std::vector<std::unique_ptr<UBEvent>> Deserialize(engine::ByteView bytes);
}  // namespace UBEventUtil

}  // namespace velmora
