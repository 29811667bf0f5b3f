/*
 * Tests single widgets on a bare canvas, without the game's screens: bars, counters, timers,
 * switches and a list. Each case builds a widget as a child of the canvas, sets its fields by
 * hand, and then calls its methods or runs frames. Where no other step is given, a frame lasts an
 * eighth of a second, and the expected values halfway through an animation follow from that. The
 * inventory and the clock belong to the fixture, so a test can change them and see how the widget
 * reacts.
 */
#include <gtest/gtest.h>

#include "engine/ui/Canvas.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/Statistics.h"
#include "rules/WalletManager.h"
#include "screens/ClosedShops.h"
#include "screens/GenericButtonAction.h"
#include "support/TestWorld.h"
#include "ui/ButtonAware.h"
#include "ui/GlidingList.h"
#include "ui/GroupAware.h"
#include "ui/ItemCountUI.h"
#include "ui/ProgressBar.h"
#include "ui/ProgressBarWithText.h"
#include "ui/TimeAware.h"
#include "ui/TimerUI.h"
#include "ui/ToggleButton.h"

using engine::Callback;
using engine::DateTime;
using engine::Object;
using engine::Rectangle;
using engine::TimeSpan;

namespace velmora {
namespace {

// The order of the members matters: the test world has to exist before the canvas is created in
// it.
struct Widgets : testing::Test {
    Widgets() : canvas(Object::Create("Canvas")) { canvas.Add<engine::Canvas>(); }
    Object& Child(const char* name = "Child") { return Object::Create(name, &canvas); }
    // The database gives out its inventory as const. The cast lets tests change it directly, so
    // whoever displays it has to be notified separately.
    transaction::db::Inventory& Inventory() {
        return const_cast<transaction::db::Inventory&>(database.Inventory());
    }
    Callback<> Count() {
        return Callback<>::Do([this] { ++calls; });
    }

    TestWorld test;
    transaction::TransactionDBManager database;
    WalletManager wallet;
    Object& canvas;
    int calls = 0;
};

TEST_F(Widgets, AProgressBarContinuesFromItsCurrentValue) {
    auto& bar = Child().Add<ProgressBar>();
    bar.Fill = &Rectangle::Of(Child("Fill"));
    bar.FillSize = {100, 10};
    bar.Reset(0.25f);
    EXPECT_EQ(bar.Fill->Size(), engine::vec2(25, 10));
    bar.SetProgress(0.75f, 0.5f, util::SplineEasing::Linear, Count());
    // A quarter of a second is half the way from 0.25 to 0.75, so the bar stands at 0.5 and is 50
    // wide.
    test.RunFrames(2);
    EXPECT_EQ(bar.Fill->Size().x, 50);
    // Starts from the 0.5 just reached: one frame is half of the new duration and gives 0.75.
    bar.SetProgress(1, 0.25f, util::SplineEasing::Linear, Count());
    test.RunFrames();
    EXPECT_EQ(bar.Fill->Size().x, 75);
    test.RunFrames(5);
    // One call, not two: the animation that was replaced never reports an end.
    EXPECT_EQ(calls, 1);
    // Without a duration the value is set and the callback runs inside the call, with no frame in
    // between.
    bar.SetProgress(0, 0, util::SplineEasing::Linear, Count());
    EXPECT_EQ(bar.Fill->Size().x, 0);
    EXPECT_EQ(calls, 2);
}

TEST_F(Widgets, ABarWithNumbersEndsAtTheRightOne) {
    auto& bar = Child().Add<ProgressBarWithText>();
    bar.Fill = &Rectangle::Of(Child("Fill"));
    bar.Size = {100, 10};
    bar.Text = &Child("Text").Add<engine::Text>();
    // Many of these fractions have no exact binary form, so a number worked out from the bar's
    // progress could come out one too low. The text has to be right at once and also after the
    // animation.
    for (int max = 1; max <= 50; ++max)
        for (int to = 0; to <= max; to += 3) {
            bar.TweenValues(0, to, max, 0.25f, Count());
            const std::string expected = std::to_string(to) + " / " + std::to_string(max);
            EXPECT_EQ(bar.Text->GetText(), expected);
            test.RunFrames(2);
            EXPECT_EQ(bar.Text->GetText(), expected);
            // Sets the count back to 0 as it is read, so each round checks for exactly one call of
            // its own.
            EXPECT_EQ(std::exchange(calls, 0), 1);
        }
    // A maximum of 0 must give an empty bar instead of the result of a division by zero.
    bar.SetValues(3, 0);
    EXPECT_EQ(bar.Fill->Size().x, 0);
}

TEST_F(Widgets, ItemCountsRollToTheirNewValue) {
    auto& text = Child("Text").Add<LocalizableText>();
    auto& count = Child().Add<ItemCountUI>();
    count.Text = &text;
    count.Item = ConsumableItemType::Scrap;
    // A reference to the widget's string, so each check below reads the text as it is by then.
    const std::string& shown = text.Get<engine::Text>()->GetText();
    const auto give = [&](int amount) {
        Inventory().Consumables.AddItemToInventory(ConsumableItemType::Scrap, amount);
        wallet.NotifyInventoryChanged();
    };
    give(100);
    test.RunFrames();
    EXPECT_EQ(shown, "100");
    give(100);
    // A sixteenth of a second is enough to pass the middle between 100 and 200, but the roll
    // needn't be over.
    test.RunFrames(1, 0.0625f);
    EXPECT_GT(std::stoi(shown), 150);
    // The inventory now holds 150. The count has to come down to it from above, not start again
    // from 100 or jump.
    give(-50);
    test.RunFrames(1, 0.015625f);
    EXPECT_GT(std::stoi(shown), 150) << "the count goes on from the value that was shown";
    test.RunFrames();
    EXPECT_EQ(shown, "150");

    // A released counter no longer listens: the inventory goes to 200 while the text stays at 150.
    // Reset then shows the current amount without rolling.
    count.onObjectReleased();
    give(50);
    test.RunFrames();
    EXPECT_EQ(shown, "150");
    count.Reset();
    EXPECT_EQ(shown, "200");
}

TEST_F(Widgets, TimersKnowTheirEnd) {
    auto& timer = Child().Add<TimerUI>();
    timer.Text = &timer.Owner().Add<engine::Text>();
    timer.Type = TimerUI::TimingType::Daily;
    timer.TimeZone = TimingType::UTC;
    timer.Time = {DateTime::FromDate(2020, 1, 1, 12).ticks};
    EXPECT_EQ(timer.TimeLeft(), TimeSpan()) << "the timer ends at noon, which is now";
    // One second past noon the daily timer aims at the next day's noon: 24 hours less one second.
    test.RunFrames(1, 1);
    EXPECT_EQ(timer.Text->GetText(), "23:59:59");
    // Local time is now 10:00:01, so noon is two hours less one second away, which is 7199
    // seconds.
    test.platform.clock.SetLocalOffset(TimeSpan::FromHours(-2));
    timer.TimeZone = TimingType::Local;
    EXPECT_EQ(timer.TimeLeft().Seconds(), 2 * 3600 - 1);

    timer.Type = TimerUI::TimingType::Promo;
    timer.Promo = std::make_shared<PromotionConfig>();
    timer.Promo->Id = "sale";
    // A promotion that hasn't been activated has no time left. Activation below gives it an end
    // three hours from now.
    EXPECT_EQ(timer.TimeLeft(), TimeSpan());
    const DateTime now = test.platform.clock.UtcNow();
    Inventory().promo.ActivatePromo("sale", now, now + TimeSpan::FromHours(3));
    EXPECT_EQ(timer.TimeLeft().Hours(), 3);
}

TEST_F(Widgets, ThingsOfTheSeasonAndOfATestGroupComeAndGo) {
    auto& season = Child().Add<TimingAwareGameObject>();
    season.TimeZone = TimingType::UTC;
    Object &snow = Child("Snow"), &grass = Child("Grass"), &secret = Child("Secret");
    season.AwareObjects = {&snow};
    season.NegativeAwareObjects = {&grass};
    season.From.ticks = test.platform.clock.UtcNow().ticks;
    season.To.ticks = season.From.ticks + engine::kTicksPerDay;
    season.Reset();
    EXPECT_TRUE(snow.IsActive()) << "the season includes its first moment";
    EXPECT_FALSE(grass.IsActive());
    // The season lasts one day, so two days later it is over and the two objects change places.
    test.platform.clock.Advance(TimeSpan::FromDays(2));
    season.Reset();
    EXPECT_FALSE(snow.IsActive());
    EXPECT_TRUE(grass.IsActive());

    auto& group = Child().Add<ABGroupAwareUI>();
    group.ABGroup = "new_shop";
    group.UI = &secret;
    group.OnStart();
    // The player isn't in this group, so the object is hidden. Not turns the same result round.
    EXPECT_FALSE(secret.IsActive());
    group.Not = true;
    group.OnStart();
    EXPECT_TRUE(secret.IsActive());
}

TEST_F(Widgets, AButtonFromThePoolKeepsItsOtherListeners) {
    struct Shops : ClosedShops {
        void OpenShop(ShopType type, const std::string& context) override {
            opened += context + std::to_string(static_cast<int>(type)) + " ";
        }
        std::string opened;
    } shops;
    auto& aware = Child().Add<TutorialAwareButton>();
    aware.Clicked += Callback<TutorialAwareButton&>::Do([&](TutorialAwareButton&) { ++calls; });
    auto& action = aware.Owner().Add<GenericButtonAction>();
    action.Button = &aware.Button();
    action.Action = GenericButtonAction::ActionType::OpenPremiumShop;
    action.Context = "Banner";
    // Two lives of a pooled button. If the action stayed subscribed after its release, the second
    // click would open the shop twice; if it removed all listeners, the count would stop at 1.
    for (int use = 0; use < 2; ++use) {
        action.Reset();
        aware.Button().Click();
        action.onObjectReleased(action.Owner());
    }
    EXPECT_EQ(shops.opened, "Banner1 Banner1 ");
    EXPECT_EQ(calls, 2);
}

TEST_F(Widgets, AToggleSwitchesWhenItIsTouched) {
    auto& toggle = Child().Add<ToggleButton>();
    toggle.SelectionMarker = &Child("Marker");
    toggle.SetState(false);
    // Subscribed after the initial SetState, so that the count covers the touch alone.
    toggle.StateChanged += Count();
    toggle.OnPress({});
    EXPECT_TRUE(toggle.SelectionMarker->IsActive());
    // The press already switches the marker, but the change is reported on release.
    EXPECT_EQ(calls, 0);
    toggle.OnRelease({}, false);
    EXPECT_EQ(calls, 1);
}

TEST_F(Widgets, AGlidingListStopsWhenItIsDragged) {
    // The content is 2000 high in a view of 500, so there is something to scroll.
    test.Author("templates/List.json",
                R"({ "at": "center 0 0 500 500", "ScrollView": { "Content": "Content" },
        "GlidingList": {}, "Content": { "at": "fill-top 0 2000" } })");
    Object& object = engine::Assets::Load<engine::Template>("List")->Instantiate(&canvas);
    auto& list = *object.Get<GlidingList>();
    auto& view = *object.Get<engine::ScrollView>();
    list.GlideTo(9, 10);
    test.RunFrames(2);
    const float touched = view.VerticalPosition();
    // The list starts at 1, its top, and has begun to glide away from there.
    EXPECT_LT(touched, 1);
    // A drag that moves nothing is enough to stop the glide, so the position must stay exactly the
    // same.
    view.OnDrag({0, 0}, {0, 0});
    test.RunFrames(4);
    EXPECT_EQ(view.VerticalPosition(), touched);
    view.OnDragEnd();
    test.RunFrames(4);
    EXPECT_EQ(view.VerticalPosition(), touched) << "the list doesn't glide on after the drag";
}

}  // namespace
}  // namespace velmora
