#pragma once

// Things that are shown only on some days: decorations of a season, the buttons of an event. They check the
// time when they appear, not in every frame.

#include "core/config/events/EventConfig.h"
#include "core/pools/Prefetchable.h"
#include "engine/ui/Image.h"

namespace velmora {

class TimeAware : public engine::Component, public IPoolingAware {
public:
    void OnStart() override { Show(IsNow()); }
    void Reset() override { Show(IsNow()); }
    void onObjectReleased(engine::Object&) override {}

protected:
    virtual bool IsNow() const = 0;
    virtual void Show(bool now) = 0;
};

/// A picture that is invisible at all other times.
class TimeAwareImage : public TimeAware {
public:
    using Needs = engine::Image;

    void Fields(engine::FieldList& f) { f(FIELDS(LocalTime, From, Till)); }

    bool LocalTime = false;
    GameDateTime From, Till;

private:
    bool IsNow() const override;
    void Show(bool now) override { Get<engine::Image>()->SetAlpha(now ? 1 : 0); }
};

/// Objects that are active only at that time, and others that are active at all other times.
class TimeAwareObjects : public TimeAware {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(AwareObjects, NegativeAwareObjects)); }

    std::vector<engine::Ref<engine::Object>> AwareObjects, NegativeAwareObjects;

private:
    void Show(bool now) override;
};

class TimingAwareGameObject : public TimeAwareObjects {
public:
    void Fields(engine::FieldList& f) {
        TimeAwareObjects::Fields(f);
        f(FIELDS(TimeZone, From, To));
    }

    TimingType TimeZone = TimingType::Local;
    GameDateTime From, To;

private:
    bool IsNow() const override { return DateTiming{TimeZone, From, To}.IsActive(); }
};

class EventAwareGameObject : public TimeAwareObjects {
public:
    void Fields(engine::FieldList& f) {
        TimeAwareObjects::Fields(f);
        f.Required(FIELDS(Event));
    }

    std::shared_ptr<EventConfig> Event;

private:
    bool IsNow() const override { return Event && Event->IsActive(); }
};

}  // namespace velmora
