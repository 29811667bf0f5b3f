#pragma once

// Counts down to the end of something: a date, an event, the day, a special offer.

#include "core/config/events/EventConfig.h"
#include "core/config/shop/PromotionConfig.h"
#include "core/time/GameTiming.h"
#include "engine/ui/Text.h"

namespace velmora {

class TimerUI : public engine::Component {
public:
    enum class TimingType { Timing, Event, Daily, Promo };

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Text));
        f(FIELDS(Type, Timing, TimeZone, Time, Event, Promo, ShortCountdown));
    }

    engine::TimeSpan TimeLeft() const;
    /// "2 days" in the player's language, "09:05:00" below one day.
    static std::string Countdown(engine::TimeSpan left);

    void OnStart() override;
    void OnUpdate() override;

    TimingType Type = TimingType::Timing;
    DateTiming Timing;
    velmora::TimingType TimeZone = velmora::TimingType::Local;  // of the daily time
    GameDateTime Time;                                          // each day; its date doesn't count
    std::shared_ptr<EventConfig> Event;
    std::shared_ptr<PromotionConfig> Promo;
    bool ShortCountdown = false;
    engine::Ref<engine::Text> Text;

private:
    engine::TimeSpan DailyTimeLeft() const;
    engine::TimeSpan PromoTimeLeft() const;

    int64_t shownSeconds = -1;
};

}  // namespace velmora
