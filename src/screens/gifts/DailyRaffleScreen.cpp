/*
 * Rebuilds the month's calendar from DailyRaffleManager when it is shown, and again from OnUpdate
 * once the local date differs from the one it was built for. Taking a gift runs as a chain of
 * callbacks: the manager marks it as taken, ShopOpener shows it, and then the screen either closes
 * or first asks about reminders and closes after the answer. What was taken is read from the
 * manager; the screen keeps just the pooled entries and the date.
 */
#include "screens/gifts/DailyRaffleScreen.h"

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "device/NotificationUtil.h"
#include "engine/Platform.h"
#include "rules/DailyRaffleManager.h"
#include "rules/SettingsManager.h"
#include "rules/TutorialManager.h"
#include "ui/ShopOpener.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(DailyRaffleEntryUI);
REGISTER_COMPONENT(DailyRaffleScreen, Phase::Interface);

namespace {

constexpr const char* kAskedForReminders = "NOTIFICATIONS_ASK_FOR_PERMISSION";

/// The names of the fields for the days' templates, by kind of reward.
constexpr std::array kDays{"Credits",       "Diamonds",       "RepairKit",     "HyperDrive",
                           "Scrap",         "DoubleMGDamage", "DoubleCredits", "BountyRush",
                           "AdvancedToken", "EliteToken",     "TimeWarp"};

}  // namespace

void DailyRaffleEntryUI::SetDay(int day) {
    DayNumber->SetText(std::to_string(day));
    // Days count from 1 here, so 7, 14, 21 and 28 get the mark.
    if (WeekGroup) WeekGroup->SetActive(day % 7 == 0);
}

void DailyRaffleEntryUI::SetAmount(double amount) {
    Amount->SetText(util::GameUtil::DoubleToFormatedString(amount));
}

void DailyRaffleScreen::Fields(engine::FieldList& f) {
    MenuScreen::Fields(f);
    f.Required(FIELDS(Content, TakeButton));
    f(FIELDS(NotificationScreen));
    // The position in kDays is the number of the reward type, because Show picks the template by
    // casting reward.Type to an index. A new type needs its name at the matching place and a
    // larger dayTemplates.
    for (size_t i = 0; i < kDays.size(); ++i) f.Required(kDays[i], dayTemplates[i]);
}

void DailyRaffleScreen::OnCreate() {
    MenuScreen::OnCreate();
    WhenTapped<&DailyRaffleScreen::OnTakeButton>(TakeButton, this);
}

void DailyRaffleScreen::Show(bool) {
    days.Clear();
    shownDay = engine::TheClock().LocalNow().Date();
    const DailyRaffleManager& raffle = DailyRaffleManager::Instance();
    const int taken = raffle.GetTakenDaysOfThisMonth();
    int day = 0;
    for (const DailyRaffleReward& reward : raffle.GetThisMonthsList()) {
        auto* entry = days.Add(dayTemplates[static_cast<size_t>(reward.Type)], *Content);
        if (entry) {
            entry->SetDay(day + 1);
            entry->SetAmount(reward.Amount);
            // With 3 gifts taken, indexes 0 to 2 show as taken and index 3, labelled day 4, is
            // highlighted as the next.
            entry->SetTaken(day < taken);
            entry->SetNextHighlight(day == taken);
        }
        // Counts even when no entry could be made, so that later days keep their right numbers.
        ++day;
    }
    TakeButton->SetInteractable(raffle.IsRewardAvailable());
}

/// At midnight there is another gift, and perhaps another month.
void DailyRaffleScreen::OnUpdate() {
    if (shownDay != engine::TheClock().LocalNow().Date()) Show(false);
}

void DailyRaffleScreen::onObjectReleased(engine::Object& released) {
    MenuScreen::onObjectReleased(released);
    days.Clear();
}

void DailyRaffleScreen::OnTakeButton() {
    const auto granted = DailyRaffleManager::Instance().MarkTodaysRewardTaken();
    // The back key also ends up here, so with nothing left to take it simply closes the screen.
    if (!granted) return Close();
    TakeButton->SetInteractable(false);
    const auto rewards = std::make_shared<PremiumRewardConfig>(Rewards{granted->Given()},
                                                               PremiumRewardConfig::IntroType::DailyRaffle);
    ShopOpener::ShowRewards(rewards, Callback<>::Of<&DailyRaffleScreen::OnRewardShown>(this));
}

void DailyRaffleScreen::OnRewardShown() {
    const bool mustAsk = engine::Platform::Current().name == "iOS" && NotificationScreen.IsAssigned() &&
                         !TutorialManager::Instance().ExistsTutorialKey(kAskedForReminders);
    if (!mustAsk) return Close();
    Ask(NotificationScreen, Callback<bool>::Of<&DailyRaffleScreen::OnAnswer>(this));
}

void DailyRaffleScreen::OnAnswer(bool wantsReminders) {
    // Recorded for a yes and a no alike, so that OnRewardShown doesn't ask again.
    TutorialManager::Instance().SetTutorialKey(kAskedForReminders, true);
    if (wantsReminders) NotificationUtil::RegisterForNoticiations();
    SettingsManager::Instance().SetDisabledNotifications(!wantsReminders);
    Close();
}

}  // namespace velmora::ui
