/*
 * Builds a list of reminders from the player's saved state and the configuration, then posts them
 * in order of time. One Schedule serves one call: its Add methods turn dates and forecasts into
 * seconds from now and collect them, and HandOver sorts the list, numbers it and passes it to
 * NotificationUtil. Nothing is posted before HandOver, so it has to come last. The boss reminders
 * rest on a simulation of how far the ship gets while the player is away.
 */
#include "rules/NotificationHelper.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "core/DateTimeUtil.h"
#include "core/config/GlobalConfig.h"
#include "core/config/events/EventConfig.h"
#include "core/texts/TextTable.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/Statistics.h"
#include "rules/EventConfigManager.h"
#include "rules/OfflineEarnings.h"
#include "rules/OfflineProgressionHelper.h"
#include "rules/OfflineSimulator.h"
#include "rules/OwnShip.h"
#include "rules/SettingsManager.h"
#include "rules/TechtreeManager.h"

namespace velmora {

using transaction::TransactionDBManager;

namespace {

// These are in seconds, the unit of the whole schedule; kLatestResearch comes to 10 * 24 * 3600 =
// 864,000.
constexpr double kMinute = 60, kHour = 60 * kMinute;
constexpr double kWorthEnergyReminder = 10;
constexpr double kSoonResearched = 20 * kMinute, kLatestResearch = 10 * 24 * kHour;

// The texts stay as configured, escape sequences included, until HandOver converts them.
struct NotificationInfo {
    int32_t seconds;
    std::string Header;
    std::string Text;
};

/// Texts in the configuration may contain escape sequences such as \n as two characters.
std::string Unescaped(const std::string& text) {
    constexpr std::string_view names = "ntrfvae", letters = "\n\t\r\f\v\a\x1b";
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        // A backslash at the very end has nothing to escape and is kept.
        if (text[i] != '\\' || i + 1 == text.size()) {
            result += text[i];
            continue;
        }
        // The character after the backslash is consumed here, and its position in names picks the
        // control character: t is at 1, which gives a tab. A character without an entry stands for
        // itself, so a doubled backslash becomes a single one.
        const size_t name = names.find(text[++i]);
        result += name == std::string_view::npos ? text[i] : letters[name];
    }
    return result;
}

class Schedule {
public:
    void AddEnergy(EnergyTypes type, const char* header, const char* text) {
        const engine::DateTime now = engine::TheClock().UtcNow();
        const auto& energy = TransactionDBManager::Instance().Inventory().energy;
        if (!energy.IsGenerating(type, now)) return;
        const double seconds = energy.TillItsFull(type, now).Seconds();
        // Energy that fills up within 10 seconds gets no reminder, as it would appear almost at
        // once.
        if (seconds > kWorthEnergyReminder) Add(seconds, TextOf(header), TextOf(text));
    }

    void AddResearch() {
        const double seconds = TechtreeManager::Instance()
                                   .TimeToNextResearch(TransactionDBManager::Instance().Statistics(),
                                                       engine::TheClock().UtcNow())
                                   .Seconds();
        // An infinite time is also above this limit and gives no reminder.
        if (seconds > kLatestResearch) return;
        // Research that is done within 20 minutes is announced 20 minutes later than that: 5
        // minutes become 25, while 30 stay 30.
        Add(seconds < kSoonResearched ? seconds + kSoonResearched : seconds, TextOf("reminders.researchDone"),
            TextOf("reminders.researchDoneStory"));
    }

    void AddBosses() {
        const OfflineSimulator progress = PlayUntilStopped();
        // The configured minimum keeps the first reminder from appearing too early when the ship
        // stops soon. An infinite time passes through and is dropped by Add.
        const double stopped = std::max(progress.TimeLeft(), config.NotificationMinMinutes * kMinute);
        // The first reminder is recognised by its address and comes at the stop itself, whatever
        // its Delay says. The others follow Delay hours after it: a stop in 2 hours and a Delay of
        // 24 give 26 hours from now.
        for (const auto& reminder : config.BossNotifications)
            Add(stopped + (&reminder == &config.BossNotifications.front() ? 0 : reminder.Delay * kHour),
                Header(), (progress.LastBossFailed() ? reminder.Fight : reminder.New).LocalizedText());
    }

    void AddEvents() {
        for (const auto& event : EventConfigManager::Instance().EventConfigs()) {
            if (!event->HasNotification()) continue;
            const LocalNotificationConfig& reminder = *event->NotificationConfig();
            // An event can have several times; those that have passed are skipped.
            for (const engine::DateTime time : event->NotificationTimes())
                if (const double wait = util::DateTimeUtil::TimeUntil(time).Seconds(); wait > 0)
                    Add(wait, reminder.Title(), reminder.Text());
        }
    }

    void AddRewards() {
        // These delays count from now, not from the moment the ship stops.
        for (const auto& reminder : config.RewardNotifications)
            Add(reminder.Delay * kHour, Header(), reminder.Text.LocalizedText());
    }

    void HandOver() {
        constexpr const char* name = "default_notification";
        // Ids follow the order of time, so the sort has to come before the numbering. Being
        // stable, it leaves reminders for the same second in the order they were added.
        std::ranges::stable_sort(notifications, {}, &NotificationInfo::seconds);
        std::string log = "Scheduled Notification (" + std::to_string(notifications.size()) + ") \n";
        for (int32_t id = 0; const NotificationInfo& info : notifications) {
            const std::string title = Unescaped(info.Header);
            NotificationUtil::ScheduleNotification({info.seconds, id, kProductName, title,
                                                    Unescaped(info.Text), name,
                                                    GlobalConfig::Instance().DefaultNotificationStyle});
            // The id is raised here, after the reminder was posted with it, so the log and the
            // notification agree.
            log += "Id: " + std::to_string(id++) + " Name: " + name +
                   " Seconds: " + std::to_string(info.seconds) + " Title: " + title + "\n";
        }
        engine::LogInfo(log);
    }

private:
    /// Ignores an infinite time: what never happens needs no reminder.
    void Add(double seconds, const std::string& header, const std::string& text) {
        if (std::isfinite(seconds))
            notifications.push_back({engine::ToInteger<int32_t>(seconds), header, text});
    }
    const std::string& Header() const { return config.BossNotificationHeader.LocalizedText(); }

    /// The ship's damage already includes a running damage doubler, and the simulation applies it again. So
    /// while one runs, the reminder comes a little early.
    static OfflineSimulator PlayUntilStopped() {
        // Not read below; what counts is its lifetime, which has to begin before getShipStats
        // reads the ship.
        const OwnShip own;
        const auto ship = OfflineProgressionHelper::getShipStats();
        // False stands for a real absence, where OfflineEarnings passes true for a time warp. The
        // ship's values and the boost have to be set before CalculateMaxProgress works with them.
        OfflineSimulator simulator = OfflineSimulator::OfPlayer(false);
        simulator.SetShipData(ship.dps, ship.health);
        simulator.SetTemporaryBoostData(TemporaryBoostType::HyperDrive, 0);
        simulator.CalculateMaxProgress();
        return simulator;
    }

    const OfflineProgressionConfig& config = GlobalConfig::Instance().OfflineProgression;
    std::vector<NotificationInfo> notifications;
};

}  // namespace

void NotificationHelper::ScheduleLocalNotifications() {
    // Checked before the schedule is built, so no simulation runs for reminders that wouldn't be
    // posted.
    if (!NotificationUtil::NotificationAllowed() || SettingsManager::DisabledNotifications()) return;
    Schedule schedule;
    // Until offline earnings are unlocked, the energy, research and event reminders are left out
    // as well; HandOver then logs an empty schedule.
    if (OfflineEarnings::AreUnlocked()) {
        schedule.AddEnergy(EnergyTypes::EventEnergy, "reminders.energyFull", "reminders.energyFullStory");
        schedule.AddEnergy(EnergyTypes::DailyEnergy, "reminders.ticketsFull", "reminders.ticketsFullStory");
        schedule.AddResearch();
        schedule.AddBosses();
        schedule.AddEvents();
        schedule.AddRewards();
    }
    schedule.HandOver();
}

}  // namespace velmora
