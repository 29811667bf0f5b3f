/*
 * Checks which reminders a paused game leaves with the phone, and when they come. The fixture
 * writes a small config with known delays, so each expected time can be worked out by hand.
 * Pause() clears the recording phone and lets the game schedule everything anew, and the tests
 * then look up times by title or text. The last test skips the game and uses the manager directly,
 * to see which notification it names at the next start. The hook for the energy's config is shared
 * by the whole program, so the fixture removes it at its end.
 */
#include "core/config/items/EnergyConfig.h"
#include "economy/Economy.h"
#include "rules/EventConfigManager.h"
#include "rules/NotificationHelper.h"
#include "rules/NotificationManager.h"
#include "rules/SettingsManager.h"
#include "support/SpringClock.h"

namespace velmora {
namespace {

using engine::TimeSpan;

/// Records the notifications that it is asked to schedule.
struct Phone : engine::Living, NotificationService {
    Phone() { Current = this; }
    void Schedule(const LocalNotification& posted) override {
        // Ids count up from 0 without gaps. The lists must therefore be emptied by CancelAll()
        // before a new round is scheduled.
        EXPECT_EQ(posted.Id, static_cast<int32_t>(times.size()));
        times.push_back(posted.Seconds);
        titles.push_back(posted.Title);
        texts.push_back(posted.Text);
    }
    // A clicked notification survives this, as it belongs to the past and not to the schedule.
    void CancelAll() override { times.clear(), titles.clear(), texts.clear(); }
    std::string ClickedName() const override { return clicked; }
    void ForgetClicked() override { clicked.clear(); }

    /// After how many seconds the first reminder with that title or text comes; 0 when there is none.
    int32_t TimeOf(const std::string& words) const {
        // The lists are searched in the order of scheduling, so the earliest is found only if the
        // reminders were posted by time.
        for (size_t i = 0; i < times.size(); ++i)
            if (titles[i] == words || texts[i] == words) return times[i];
        return 0;
    }

    // The three lists run in parallel: the same index is the same notification.
    std::vector<int32_t> times;
    std::vector<std::string> titles, texts;
    std::string clicked;
};

/// After 1,000 seconds of enemies and one boss, the ship comes to a boss that the player hasn't met.
struct Reminders : Economy {
    Reminders() {
        AddSectors();
        // JSON turns the two backslashes into one, so the text holds a backslash and an "n". The
        // game has to make a real line break of them, which the first test looks for.
        test.Author("texts/t.json", R"({ "head": { "en": "Come\\nback" }, "fight": { "en": "Fight" },
            "new": { "en": "New" }, "now": { "en": "Now" }, "pay": { "en": "Pay" }, "event": { "en": "Event" } })");
        // Starts with a comma, because it is appended to the first boss entry, which has a text of
        // its own. That makes five entries for the boss and, with `pay`, five for rewards.
        const std::string boss = R"(, { "Delay": 2, "Fight": "@t.fight", "New": "@t.new" })";
        const std::string pay = R"({ "Delay": 1, "Text": "@t.pay" })";
        test.Author(
            "Config/Global.json",
            R"({ "type": "GlobalConfig", "SectorConfig": { "LevelHealthFactor": 0.1 }, "OfflineProgression": { "UnlockSector": 6,
            "NotificationMinMinutes": 10, "BossNotificationHeader": "@t.head",
            "BossNotifications": [ { "Delay": 7, "Fight": "@t.fight", "New": "@t.now" })" +
                boss + boss + boss + boss + R"( ], "RewardNotifications": [ )" + pay + ", " + pay + ", " +
                pay + ", " + pay + ", " + pay + " ] } }");
        Author("PlayerShipPropertyConfig",
               R"("Type": "MachineGun", "Value": { "FormulaType": "Linear", "A": 10, "B": 10 })");
        Author("PlayerShipPropertyConfig",
               R"("Type": "Hull", "Value": { "FormulaType": "Linear", "A": 1000, "B": 1000 })");
        test.Author("Note.json",
                    R"({ "type": "LocalNotificationConfig", "title": "@t.event", "text": "@t.now" })");
        // At the start of a test it is noon, so the first period began an hour ago and the second
        // is six hours ahead.
        Author("EventConfig",
               R"("Id": "e", "Enabled": true, "localNotification": "Note", "Timing": { "timings": [
            { "StartTime": "2026-03-02 11:00", "EndTime": "2026-03-09" },
            { "StartTime": "2026-03-02 18:00", "EndTime": "2026-03-09" } ] })");
        // The files must be written before they are loaded, and the events read what was loaded.
        Load();
        RunToEnd(events.InitCo());
        StartGame();
        Statistics().progress.SetHighestSector(10);
        // Energy comes back: one unit in ten minutes, up to five.
        transaction::db::InventoryEnergy::FindConfig = [](EnergyTypes) -> const EnergyConfig* {
            // Static, because the caller gets a pointer that must stay valid after the call.
            static EnergyConfig config;
            config.IsRegenerating = true;
            config.RegenerationTime = 600;
            config.Maximum = 5;
            return &config;
        };
    }
    // The config belongs to these tests, so later ones mustn't find the hook still set.
    ~Reminders() override { transaction::db::InventoryEnergy::FindConfig = nullptr; }

    void Pause() {
        phone.CancelAll();
        NotificationHelper::ScheduleLocalNotifications();
    }

    EventConfigManager events;
    SettingsManager settings;
    Phone phone;
};

TEST_F(Reminders, APausedGameRemindsOfWhatWillBeReady) {
    const engine::DateTime now = test.platform.clock.UtcNow();
    Inventory().energy.ReduceEnergy(EnergyTypes::EventEnergy, 1, now);
    // This unit was used 590 seconds ago and takes 600, so it is back in ten seconds. That is
    // below the minimum of ten minutes, while the event's energy meets it exactly.
    Inventory().energy.ReduceEnergy(EnergyTypes::DailyEnergy, 1, now - TimeSpan::FromSeconds(590));
    Pause();
    // The integer division gives 66, so the ship reaches the unknown boss after 1,066 seconds.
    const int32_t stopped = 1000 + 1000 / 15;
    // In order of time: the energy, the arrival at the boss, five rewards after an hour, four boss
    // reminders two hours after the arrival, at 8,266 seconds, and the event after six hours. The
    // first boss entry comes at the arrival itself, whatever its delay says.
    const std::vector<int32_t> expected = {
        600,  stopped,        3600,           3600,           3600,           3600,
        3600, stopped + 7200, stopped + 7200, stopped + 7200, stopped + 7200, 21600};
    EXPECT_EQ(phone.times, expected);
    EXPECT_EQ(phone.TimeOf("reminders.energyFull"), 600);
    EXPECT_EQ(phone.TimeOf("reminders.ticketsFull"), 0)
        << "no reminder of tickets that are full in ten seconds";
    EXPECT_EQ(phone.TimeOf("Event"), 6 * 3600)
        << "the event's first period has begun, so the reminder is for the second";
    EXPECT_EQ(phone.TimeOf("Come\nback"), stopped);
    EXPECT_EQ(phone.TimeOf("Now"), stopped);
    EXPECT_TRUE(
        log.Has("Scheduled Notification (12) \nId: 0 Name: default_notification Seconds: 600 Title: "));

    Statistics().progress.SetSector(9);  // the new boss is only seconds away
    Statistics().progress.KilledEnemiesInSector = 10;
    Pause();
    EXPECT_EQ(phone.TimeOf("New"), 600 + 7200)
        << "the delay of two hours counts from ten minutes after the pause";
}

TEST_F(Reminders, AnHourSkippedInSpringDelaysNoReminderOfAnEvent) {
    const engine::DateTime now = test.platform.clock.UtcNow();
    // The event's times are local. When the clock jumps ahead after an hour, 18:00 is only five
    // hours away from noon. The object has to live until Pause() is done.
    const SpringClock clock(now, now + TimeSpan::FromHours(1));
    Pause();
    EXPECT_EQ(phone.TimeOf("Event"), 5 * 3600);
}

TEST_F(Reminders, ABorrowedShipDoesntChangeTheReminders) {
    Pause();
    // A copy, as the next Pause() empties the phone's list.
    const auto expected = phone.times;
    ship.OverrideShipPropertyValue(ShipPropertyType::MachineGun, 50);
    ship.OverrideShipPropertyValue(ShipPropertyType::Hull, 50);
    Pause();
    EXPECT_EQ(phone.times, expected);
}

TEST_F(Reminders, ResearchIsAnnouncedWhenItsPlayerMayBeBack) {
    // Five minutes of research are announced only after 25, and twenty as they end. Ten days still
    // get their reminder, eleven get none.
    for (const auto& [minutes, expected] : std::map<double, int32_t>{
             {5, 25 * 60}, {20, 20 * 60}, {3 * 1440, 3 * 86400}, {10 * 1440, 864000}, {11 * 1440, 0}}) {
        // The same timer is set again in each round, so only the latest duration counts.
        Statistics().timers.SetTime("OffenseResearch", "r", test.platform.clock.UtcNow(), minutes * 60);
        Pause();
        EXPECT_EQ(phone.TimeOf("reminders.researchDone"), expected) << minutes;
    }
}

TEST_F(Reminders, SomePlayersAreLeftAlone) {
    // One sector below the unlock sector of 6 in the config.
    Statistics().progress.SetHighestSector(5);
    Pause();
    EXPECT_TRUE(phone.times.empty());
    EXPECT_TRUE(log.Has("Scheduled Notification (0) "));
    // Progress is sufficient again, so only the player's setting can keep the phone silent now.
    Statistics().progress.SetHighestSector(10);
    settings.SetDisabledNotifications(true);
    Pause();
    EXPECT_TRUE(phone.times.empty());
}

TEST_F(Reminders, AShipWithoutGunsReachesNoBoss) {
    // Declaring the empty manager is enough: while it lives, the ship has no properties to fight
    // with.
    PlayerShipConfigManager none;
    Pause();
    EXPECT_EQ(phone.TimeOf("New"), 0);
    // The five rewards and the event remain. All five boss reminders are gone, and no energy was
    // used here.
    EXPECT_EQ(phone.times.size(), 6u);
}

TEST_F(Reminders, TheNextStartKnowsWhatBroughtThePlayerBack) {
    NotificationManager manager;
    // Empties the phone first, so that the ids can start at 0 again.
    const auto post = [&](std::vector<NotificationManager::Notification> notifications) {
        phone.CancelAll();
        manager.ScheduleNotifications(notifications);
    };
    EXPECT_FALSE(manager.TryGetLastClickedNotificationName());
    post({{0, 60, "", "", "early"}, {1, 480, "", "", "late"}, {2, 7200, "", "", "tomorrow"}});
    test.platform.clock.Advance(TimeSpan::FromMinutes(10));
    phone.clicked = "tapped";
    EXPECT_EQ(manager.TryGetLastClickedNotificationName(), "tapped");
    // After ten minutes the reminders at 60 and 480 seconds have come, and the one at 7,200
    // hasn't. The latest of those that came is named, and the earlier one is dropped with it.
    EXPECT_EQ(manager.TryGetLastClickedNotificationName(), "late");
    EXPECT_FALSE(manager.TryGetLastClickedNotificationName()) << "each notification is reported only once";
    post({{0, 3600, "", "", "future"}});
    EXPECT_FALSE(manager.TryGetLastClickedNotificationName());
    // The reminder would be due exactly now, so only the cleared schedule explains that none is
    // named.
    test.platform.clock.Advance(TimeSpan::FromHours(1));
    EXPECT_FALSE(manager.TryGetLastClickedNotificationName()) << "the query before has cleared the schedule";
}

}  // namespace
}  // namespace velmora
