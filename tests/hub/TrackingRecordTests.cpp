// Tracking events: their bytes, their lines and their files.

#include <gtest/gtest.h>

#include <functional>

#include "device/DesktopAttribution.h"
#include "engine/Digests.h"
#include "online/tracking/AttributionHub.h"
#include "online/tracking/TenjinManager.h"
#include "online/tracking/TrackingManager.h"
#include "online/tracking/UBEvent.h"
#include "online/tracking/UserBehaviourTracker.h"
#include "support/TestWorld.h"

namespace velmora {
namespace {

// The default-built event gets a fixed time of 5 ticks, so its bytes don't depend on the clock;
// fill then sets what the test cares about.
template <class Event>
Event Made(auto fill) {
    Event event;
    event.Timestamp = engine::DateTime(5);
    fill(event);
    return event;
}

engine::Bytes BytesOfEvent(const UBEvent& event) {
    engine::Bytes bytes;
    DataStream stream(bytes);
    event.Serialize(stream);
    return bytes;
}

TEST(UBEvents, EachKindHasItsBytes) {
    const std::string time = "0500000000000000";
    // Combines setters into one function that applies them to the event in order. With no setters
    // it does nothing, and the event keeps its defaults.
    const auto fill = [](auto... values) { return [=](auto& event) { (values(event), ...); }; };
    // An event is its kind in 4 bytes, its time in 8 and then its fields, numbers lowest byte
    // first: a width of 1080 is 0x438 and becomes 38040000. Floats are IEEE 754 singles, so 1 is
    // 0000803f. A text starts with a flag: 00 if it isn't set, else 01, its length in 4 bytes and
    // its letters, which makes 010100000041 of A.
    const std::pair<engine::Bytes, std::string> kinds[] = {
        {BytesOfEvent(Made<UBSessionStartEvent>(fill([](auto& e) { e.Width = 1080, e.Height = 1920; }))),
         "01000000" + time + "3804000080070000"},
        {BytesOfEvent(Made<UBSessionEndEvent>(fill())), "02000000" + time},
        {BytesOfEvent(Made<UBUIClickEvent>(fill([](auto& e) {
             e.Name = "A", e.Position = {1, 2};
         }))),
         "03000000" + time + "010100000041" + "0000803f" + "00000040"},
        {BytesOfEvent(Made<UBTapEvent>(fill([](auto& e) {
             e.Duration = 1, e.End = {2, 1};
         }))),
         "04000000" + time + "0000803f" + "0000000000000000" + "000000400000803f"},
        {BytesOfEvent(Made<UBShowScreenEvent>(fill())), "05000000" + time + "00"},
        {BytesOfEvent(Made<UBHideScreenEvent>(fill([](auto& e) { e.GUID = ""; }))),
         "06000000" + time + "0100000000"},
        {BytesOfEvent(Made<UBTutorialEvent>(fill([](auto& e) { e.Id = "A"; }))),
         "07000000" + time + "010100000041"},
        {BytesOfEvent(Made<UBBossCompletedEvent>(fill([](auto& e) { e.Sector = 12; }))),
         "08000000" + time + "0c000000"},
        {BytesOfEvent(Made<UBBossFailedEvent>(fill([](auto& e) { e.Sector = 12, e.Escaped = true; }))),
         "09000000" + time + "0c00000001"},
        {BytesOfEvent(Made<UBFPSEvent>(fill([](auto& e) { e.FPS = 60; }))), "0a000000" + time + "3c000000"},
        {BytesOfEvent(Made<UBSessionStartEvent_v2>(fill([](auto& e) { e.Width = 1, e.Platform = "A"; }))),
         "0b000000" + time + "00" + "0100000000000000" + "00" + "010100000041" + "00"},
    };
    engine::Bytes stream;
    for (const auto& [bytes, expected] : kinds) {
        EXPECT_EQ(engine::HexText(bytes), expected);
        stream.insert(stream.end(), bytes.begin(), bytes.end());
    }
    const auto read = UBEventUtil::Deserialize(stream);
    ASSERT_EQ(read.size(), std::size(kinds));
    for (size_t i = 0; i < read.size(); ++i) EXPECT_EQ(BytesOfEvent(*read[i]), kinds[i].first);

    EXPECT_TRUE(UBEventUtil::Deserialize(engine::ByteView()).empty());
    // The missing byte belongs to the eleventh event; the ten before it are still whole.
    EXPECT_EQ(UBEventUtil::Deserialize(engine::ByteView(stream).first(stream.size() - 1)).size(), 10u)
        << "a truncated event ends the list";
    // The index is that of the second event's first byte, which belongs to its kind. An event's
    // bytes don't tell its length, so the reader can't skip one that it doesn't know.
    stream[kinds[0].first.size()] = 99;
    EXPECT_EQ(UBEventUtil::Deserialize(stream).size(), 1u) << "an unknown kind of event ends the list";
}

TEST(UBEvents, TheirTimesCountFromTheStart) {
    // 3723 seconds are 1 hour, 2 minutes and 3 seconds. Two days less one tick shows that whole
    // days are left out and that the fraction is cut off rather than rounded. The plus sign is
    // part of the format, also for a negative span.
    const std::pair<engine::TimeSpan, std::string> spans[] = {
        {{}, "+00:00:00.000"},
        {{3723 * engine::kTicksPerSecond + 4 * engine::kTicksPerMillisecond}, "+01:02:03.004"},
        {{2 * engine::kTicksPerDay - 1}, "+23:59:59.999"},
        {{-engine::kTicksPerMinute}, "+00:01:00.000"},
    };
    for (const auto& [span, text] : spans) EXPECT_EQ(UBEvent::formatTimespan(span), text);
}

TEST(UserBehaviour, IsNotRecorded) {
    TestWorld test;
    UserBehaviourTracker tracker;
    // The steps run one after another on the same tracker, so the text must still be empty after
    // all the earlier ones. The name tells which step broke it.
    const std::pair<const char*, std::function<void()>> steps[] = {
        {"session start", [&] { tracker.TrackSessionStart("Clean Start"); }},
        {"session end", [&] { tracker.TrackSessionEnd(); }},
        {"click",
         [&] {
             tracker.TrackUIClick("Buy", {0.5f, 0.5f});
         }},
        {"tap", [&] { tracker.TrackTapDown(1, {}), tracker.TrackTapUp(1, {}); }},
        {"screen", [&] { tracker.TrackShowScreen("a"), tracker.TrackHideScreen("a"); }},
        {"lesson", [&] { tracker.TrackTutorialEvent("first"); }},
        {"boss", [&] { tracker.TrackBossCompleted(12), tracker.TrackBossFailed(12, true); }},
        {"frames", [&] { tracker.TrackFPS(60); }},
        {"event", [&] { tracker.trackEvent(UBSessionEndEvent()), tracker.sendTrackingData(true); }},
    };
    for (const auto& [name, step] : steps) {
        step();
        EXPECT_EQ(tracker.serializeStream(), "") << name;
    }
    EXPECT_TRUE(test.platform.files.List().empty());

    // Each frame adds its seconds and raises the count; a sum above 1 sets the count back to 0.
    // Exactly 1 isn't enough: 0.5 + 0.5 still gives 2, and the next 0.25 resets it. After a long
    // frame of 2.5 seconds the next one counts as 1 again.
    const std::pair<float, int> frames[] = {{0.5f, 1},  {0.5f, 2}, {0.25f, 0},
                                            {0.75f, 1}, {2.5f, 0}, {0.5f, 1}};
    for (const auto& [seconds, counted] : frames) {
        tracker.realTimeCallback(seconds);
        EXPECT_EQ(tracker.FramesInThisSecond(), counted) << seconds;
    }
}

TEST(TrackingRecords, EachEventHasItsLine) {
    // Wraps the payload as an event and cuts off what stands before its data field, so that the
    // envelope's values don't matter. The envelope's closing brace stays, which is why the
    // comparison below adds one.
    const auto line = [](auto payload) {
        BasicTrackingEvent<decltype(payload)> event;
        event.data = payload;
        const std::string text = transaction::db::JsonFields::Write(event).Write();
        return text.substr(text.find("\"data\""));
    };
    // Fields that aren't set are written with their defaults. Ability counts and boosts become
    // lists of objects, and a boost's type is written as its number. Amounts such as 0.5 and 2.5
    // are exact in binary and give short texts.
    const std::pair<std::string, std::string> records[] = {
        {line(SessionStartEvent()), "{}"},
        {line(SessionEndEvent{2.5}), R"({"duration":2.5})"},
        {line(InstallEvent()), "{}"},
        {line(BossFightEvent{.sector = 3, .result = true, .abilityUsage = {{"Bomb", 2}}}),
         R"({"sector":3,"dimension":0,"gameTime":0,"realTime":0,"result":true,"shipLevel":{"mg":0,"missile":0,"shield":0,"ability":0},"clicks":0,"autoTaps":0,"missileStorms":0,"repairs":0,"abilityUsage":[{"ability":"Bomb","count":2}],"boosts":[]})"},
        {line(SectorCompletedEvent{.boosts = {{BoostType{2}, 7}}}),
         R"({"sector":0,"dimension":0,"gameTime":0,"realTime":0,"shipLevel":{"mg":0,"missile":0,"shield":0,"ability":0},"clicks":0,"autoTaps":0,"missileStorms":0,"abilityUsage":[],"boosts":[{"type":2,"level":7}]})"},
        {line(AscensionEvent{.dimension = 1, .sector = 80}),
         R"({"dimension":1,"sector":80,"gameTime":0,"realTime":0,"collectedDarkMatter":0,"shipLevel":{"mg":0,"missile":0,"shield":0,"ability":0},"boosts":[]})"},
        {line(PremiumAscensionEvent{1, 80, "x"}), R"({"dimension":1,"sector":80,"type":"x"})"},
        {line(AdViewEvent{"chest", false, true, true, false}),
         R"({"context":"chest","dismissed":false,"available":true,"successful":true,"gemsPayed":false})"},
        {line(CurrencyGivenEvent{"a", "b", 0.5f}), R"({"context":"a","currency":"b","amount":0.5})"},
        {line(CurrencySpentEvent{"a", "c", "b", 0.5f}),
         R"({"context":"a","item":"c","currency":"b","amount":0.5})"},
        {line(PurchaseEvent{"p", true, "EUR", 0.5f, "o"}),
         R"({"pid":"p","sandbox":true,"currency":"EUR","amount":0.5,"orderId":"o"})"},
        {line(PackPurchaseEvent{"sessionStart"}), R"({"origin":"sessionStart"})"},
        {line(ShopEvent{1, 2, "a", true, false, {"x", "y"}}),
         R"({"dimension":1,"sector":2,"context":"a","purchased":true,"premium":false,"items":["x","y"]})"},
        {line(RatingEvent{"5", 1}), R"({"rating":"5","count":1})"},
        {line(BetaUpgradeEvent{true}), R"({"succeed":true})"},
        {line(DailyRaffleEvent{3, "x", 2.5}), R"({"day":3,"type":"x","amount":2.5})"},
    };
    for (const auto& [text, data] : records) EXPECT_EQ(text, "\"data\":" + data + "}");
    EXPECT_EQ(transaction::db::JsonFields::Write(BasicTrackingInfo{.ev = "e", .seq = 4}).Write(),
              R"({"ev":"e","env":"","ab":"","ts":0,"seq":4,"v":"","iv":"","p":"","ip":""})");
}

struct TrackingStore : testing::Test {
    size_t Files() const { return test.platform.files.List().size(); }
    // Declared before the store, so the platform exists before the store and outlives it.
    TestWorld test;
    TrackingManager store;
};

TEST_F(TrackingStore, KeepsWhatIsntConfirmed) {
    store.TrackEvent("session_start", SessionStartEvent());
    EXPECT_TRUE(store.GetQueuedEvents(10).empty());
    EXPECT_EQ(Files(), 0u) << "TrackEvent discards the event";
    for (int i = 0; i < 101; ++i) store.persistTrackingEvent(BasicTrackingEvent<InstallEvent>());
    EXPECT_EQ(Files(), 2u) << "each file holds 100 events";
    // Numbers start at 1, so confirming 98 of 101 leaves 99, 100 and 101. GetQueuedEvents doesn't
    // take events out: the second call still gets one, limited by its argument.
    store.SetAckSequenceNumber(98);
    const auto events = store.GetQueuedEvents(10);
    ASSERT_EQ(events.size(), 3u);
    EXPECT_NE(events[0].find("\"seq\":99,"), std::string::npos) << events[0];
    EXPECT_EQ(store.GetQueuedEvents(1).size(), 1u);

    // A manager restored from the saved state goes on numbering at 102 and adds to the second
    // file, which still has room. Once 102 is confirmed, neither file holds an event that is still
    // needed, and both are deleted.
    TrackingManager next;
    next.Restore(store.Save());
    next.persistTrackingEvent(BasicTrackingEvent<InstallEvent>());
    EXPECT_EQ(Files(), 2u);
    EXPECT_NE(next.GetQueuedEvents(10).back().find("\"seq\":102,"), std::string::npos);
    next.SetAckSequenceNumber(102);
    EXPECT_TRUE(next.GetQueuedEvents(10).empty());
    EXPECT_EQ(Files(), 0u);

    next.SetInstallVersion("");
    EXPECT_EQ(next.InstallVersion(), "N/A");
}

TEST_F(TrackingStore, PassesOverWhatIsNoEvent) {
    // Lines are number, colon and payload, split at the first colon: 7:d:e gives d:e. Lines
    // without a number or a colon are passed over, and 3 is left out because 5 is already
    // confirmed. The second file doesn't exist, which doesn't stop the reading.
    test.platform.files.Write("TRA_1.dat", engine::BytesOf("3:a\nx:b\n:c\nnothing\n7:d:e\n8:f"));
    store.Restore({{"TRA_1.dat", "TRA_gone.dat"}, 5});
    EXPECT_EQ(store.GetQueuedEvents(10), (std::vector<std::string>{"d:e", "f"}));
    // A file that can't be found any more is also dropped from the saved list.
    test.platform.files.Delete("TRA_1.dat");
    EXPECT_TRUE(store.GetQueuedEvents(10).empty());
    EXPECT_TRUE(store.Save().files.empty());
}

TEST(Attribution, IsToldOnce) {
    TestWorld test;
    test.Author("TenjinConfig.json", R"({ "type": "TenjinConfig", "apiKey": "key" })");
    // The number 1 reaches the listener as text, and the quote in the second name stays escaped.
    test.Author(DesktopAttribution::kNote, R"({ "a": 1, "b\"": "2" })");
    DesktopAttribution service;
    InstallAttribution::Current = &service;
    AttributionHub hub;
    // The text is never cleared, so a second report would make it longer. Neither the repeated
    // Initialize nor the new manager of the second round may cause one.
    std::string heard;
    hub.NewAttribution += engine::Callback<const std::string&, const std::string&>::Do(
        [&](const std::string& provider, const std::string& data) { heard += provider + data; });
    for (int start = 0; start < 2; ++start) {
        TenjinManager manager;
        manager.Initialize();
        manager.Initialize();
        service.Poll();
        EXPECT_EQ(heard, R"(Tenjin{"a":"1","b\"":"2"})");
    }
}

}  // namespace
}  // namespace velmora
