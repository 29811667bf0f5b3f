#pragma once

// The calendar of daily gifts: what was taken this month, what comes next, and a button to take today's. The
// back key takes it, too. The close button and a tap beside the calendar leave it for later.

#include <array>

#include "core/ShopTypes.h"
#include "ui/Ask.h"
#include "ui/MenuScreen.h"
#include "ui/PooledList.h"

namespace velmora::ui {

/// One day.
class DailyRaffleEntryUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(DayNumber, Amount, TakenGroup, NextGroup));
        f(FIELDS(WeekGroup));
    }
    void SetDay(int day);
    void SetAmount(double amount);
    void SetTaken(bool taken) { TakenGroup->SetActive(taken); }
    void SetNextHighlight(bool isNext) { NextGroup->SetActive(isNext); }

private:
    engine::Ref<engine::Text> DayNumber, Amount;
    engine::Ref<engine::Object> TakenGroup, NextGroup;
    engine::Ref<engine::Object> WeekGroup;  // marks every seventh day, which has a better gift
};

class DailyRaffleScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f);
    void OnCreate() override;
    void Show(bool firstTime) override;
    void OnUpdate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void OnBackKey() override { OnTakeButton(); }
    void OnTakeButton();
    void OnRewardShown();
    void OnAnswer(bool wantsReminders);

    engine::Ref<engine::Object> Content;
    engine::Ref<engine::Button> TakeButton;
    /// "Shall we remind you?", for phones that ask before they show reminders.
    Question NotificationScreen;
    std::array<std::shared_ptr<engine::Template>, 11> dayTemplates;  // by kind of reward

    PooledList<DailyRaffleEntryUI> days;
    engine::DateTime shownDay;
};

}  // namespace velmora::ui
