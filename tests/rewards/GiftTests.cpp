/*
 * Drives a started game through button paths, the back key and a clock set by hand, and checks
 * what the player is offered and paid. Gifts holds an advertisement that runs until the test calls
 * ad.End; FlyingChest builds on it with a chest to wait for and tap, and Offers lists three kinds
 * of offer for the same checks. A usual test raises the sector, which makes the notifications look
 * again, opens an offer, ends the advertisement and clears the reward cards. Menus and time are
 * shared, so a screen left open spoils later checks.
 */
#include "boot/StartedGame.h"
#include "combat/enemies/Chest.h"
#include "core/BackKey.h"
#include "core/config/GlobalConfig.h"
#include "core/events/EventBus.h"
#include "core/time/TimeManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScreenReader.h"
#include "engine/web/Links.h"
#include "gamedb/model/Inventory.h"
#include "level/LevelContext.h"
#include "online/account/FBManager.h"
#include "rewards/EndedByTest.h"
#include "rules/BoostManager.h"
#include "rules/GameProgressManager.h"
#include "rules/SettingsManager.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"
#include "screens/SlowNetwork.h"
#include "screens/gifts/WheelUI.h"
#include "screens/hud/NotificationsPanelUI.h"
#include "screens/inventory/InventoryButton.h"
#include "screens/rating/RatingFollowUps.h"
#include "support/Lessons.h"
#include "ui/GameLinks.h"
#include "ui/OpenScreen.h"
#include "ui/ScreenController.h"

namespace velmora::ui {
namespace {

using engine::TimeSpan;
using enum NotificationType;

/// Beside the real fight, with advertisements that are always ready.
struct Gifts : StartedGame {
    Gifts() {
        ConsentAndPlay();
        TeachAllLessons();
        TutorialManager::Instance().Reset();
        RewardedAdsManager::Instance().Reset();
        RewardedAdsManager::Instance().RegisterAdLibrary(&ad);
    }
    // New gifts are announced once the sector has been notified, so both numbers are set first.
    // Calling this again with the same sector refreshes the panel, as OneTurnADayIsFree does.
    void ReachSector(int sector) {
        Statistics().progress.SetSector(sector);
        Statistics().progress.SetHighestSector(sector);
        GameProgressManager::Instance().NotifySectorChanged();
    }
    bool Calls(NotificationType type) { return world.Find<NotificationsPanelUI>()->NotificationActive(type); }
    static int Menus() { return ScreenController::MenuInstance()->ScreenCount(); }
    // Presses the back key as long as reward cards are on the overlay, looking again after each
    // press because several may follow one another. Without cards it presses nothing, so it can't
    // close the menu below by accident.
    void TakeRewards() {
        Until([&] {
            if (ScreenController::UiFxOverlayInstance()->GetCurrentScreenId() != "Rewards") return true;
            BackKey::Press();
            return false;
        });
        Frames(2);
    }
    double Crystals() const { return database.Inventory().Currencies.Crystals; }

    EndedByTest ad;
};

TEST_F(Gifts, TheCalendarComesBeforeTheWheel) {
    ReachSector(7);
    EXPECT_FALSE(Calls(DailyRaffleNotification));
    ReachSector(10);
    EXPECT_TRUE(Calls(DailyRaffleNotification));
    // The wheel is held back until the day's calendar reward is taken; at the end of this test it
    // calls without another change of sector.
    EXPECT_FALSE(Calls(RaffleWheel));

    Click("Notifications/DailyRaffle");
    Frames(30);
    EXPECT_EQ(TimeManager::DeltaTime(), 0);
    Click("DailyRaffle/ClickCatcher");
    EXPECT_EQ(Menus(), 0);
    EXPECT_TRUE(Calls(DailyRaffleNotification)) << "the notification stays until the reward is taken";

    const double before = Crystals();
    Click("Notifications/DailyRaffle");
    Click("DailyRaffle/Window/Take/Get");
    EXPECT_GT(Crystals(), before) << "the reward is booked before its card is shown";
    Frames(30);
    EXPECT_EQ(TimeManager::DeltaTime(), 0);
    TakeRewards();
    EXPECT_EQ(Menus(), 0);
    Frames(40);
    EXPECT_GT(TimeManager::DeltaTime(), 0);
    EXPECT_FALSE(Calls(DailyRaffleNotification));
    EXPECT_TRUE(Calls(RaffleWheel));
}

TEST_F(Gifts, EachDayIsInTheCalendarOnce) {
    ReachSector(10);
    // The calendar is opened twice, because days added to those of the first opening would show
    // only then: a month of 31 days would have 62 children.
    for (int i = 0; i < 2; ++i) {
        Click("Notifications/DailyRaffle");
        const engine::Object& days = *world.FindObject("DailyRaffle/Window/Days");
        const engine::DateTime today = platform.clock.LocalNow();
        EXPECT_EQ(static_cast<int>(days.Children().size()),
                  engine::DateTime::DaysInMonth(today.Year(), today.Month()));
        Click("DailyRaffle/ClickCatcher");
    }
}

TEST_F(Gifts, PhonesThatAskForItLetThePlayerRefuseReminders) {
    engine::Platform::Current().name = "iOS";
    ReachSector(10);
    // The first round gets the question about reminders and refuses; the second must pass without
    // it, since the refusal is stored. A day later the next reward can be taken, and notifying the
    // sector announces it.
    for (const bool isFirst : {true, false}) {
        Click("Notifications/DailyRaffle");
        Click("DailyRaffle/Window/Take/Get");
        TakeRewards();
        if (isFirst) {
            EXPECT_EQ(Menus(), 1) << "the calendar waits for the answer about reminders";
            Click("RemindMe/Window/Content/Buttons/NoButton");
            EXPECT_TRUE(SettingsManager::DisabledNotifications());
        }
        EXPECT_EQ(Menus(), 0);
        // Overlays aren't part of Menus(), so one that was left behind is looked for separately.
        EXPECT_EQ(ScreenController::MenuInstance()->OverlayCount(), 0);
        platform.clock.Advance(TimeSpan::FromDays(1));
        ReachSector(10);
    }
    SettingsManager::Instance().SetDisabledNotifications(false);
}

TEST_F(Gifts, NewOnesAreAnnouncedInTheNextSector) {
    // Both gifts are ruled out at sector 20: no advertisement is ready, and today's calendar
    // reward is marked as taken.
    ad.IsReady = false;
    Statistics().dailyRaffle.LastDay = platform.clock.LocalNow().Date();
    ReachSector(20);
    ad.IsReady = true;
    // Now both could be had, but readiness and a new day alone announce nothing. It takes the
    // change to sector 21.
    platform.clock.Advance(TimeSpan::FromDays(1));
    Frames(2);
    EXPECT_FALSE(Calls(FreeCrystalNotification) || Calls(DailyRaffleNotification));
    ReachSector(21);
    EXPECT_TRUE(Calls(FreeCrystalNotification) && Calls(DailyRaffleNotification));
}

TEST_F(Gifts, TheMenuHasThemFromTheFirstSectorOn) {
    Click("Top/Settings");
    Click("Players/Wheel");
    EXPECT_EQ(ScreenController::MenuInstance()->GetCurrentScreenId(), "RaffleWheel");
    BackKey::Press();
    const double before = Crystals();
    Click("Players/Calendar");
    Click("DailyRaffle/Window/Take/Get");
    EXPECT_GT(Crystals(), before);
}

TEST_F(Gifts, GiftsTakenFromTheMenuAreNoLongerAnnounced) {
    ReachSector(10);
    ASSERT_TRUE(Calls(DailyRaffleNotification));
    Click("Top/Settings");
    Click("Players/Calendar");
    Click("DailyRaffle/Window/Take/Get");
    TakeRewards();
    BackKey::Press();
    Frames(30);
    ASSERT_EQ(Menus(), 0);
    EXPECT_FALSE(Calls(DailyRaffleNotification));
    EXPECT_TRUE(Calls(RaffleWheel));

    Click("Top/Settings");
    Click("Players/Wheel");
    Click("RaffleWheel/Window/Content/Buttons/Spin");
    Frames(330);
    TakeRewards();
    // The wheel lies above the settings and, unlike the calendar, stays open after its reward. So
    // two presses are needed, with frames between them for the upper screen to go.
    for (int menu = 0; menu < 2; ++menu) BackKey::Press(), Frames(30);
    ASSERT_EQ(Menus(), 0);
    EXPECT_FALSE(Calls(RaffleWheel));
}

/// The pointer stands at the top.
TEST_F(Gifts, TheWheelStopsOnWhatItGives) {
    engine::Object& shown = engine::Assets::Load<engine::Template>("gifts/Wheel")->Instantiate();
    const auto config = engine::Assets::Load<WheelOfFortuneConfig>("Config/WheelOfFortune");
    auto* wheel = shown.Get<WheelUI>();
    engine::Object& disc = *shown.Find("Disc");
    for (const WheelOfFortuneEntry& entry : config->Entries) {
        wheel->SpinWheel(entry);
        Until([&] { return wheel->State() == WheelUI::WheelUIState::Stopped; });
        // The index follows from the entry's address within Entries, which works only because the
        // loop takes entries by reference. For the third entry field is 2, and "Field3" must have
        // stopped on top.
        const size_t field = static_cast<size_t>(&entry - config->Entries.data());
        std::string highest;
        float top = -1e9f;
        for (const auto& each : disc.Children())
            if (each->Position().y > top) top = each->Position().y, highest = each->Name();
        EXPECT_EQ(highest, "Field" + std::to_string(field + 1));
    }
}

TEST_F(Gifts, OneTurnADayIsFree) {
    ReachSector(10);
    // Marking the calendar as taken today clears the way for the wheel, and the second ReachSector
    // makes the panel notice.
    Statistics().dailyRaffle.LastDay = platform.clock.LocalNow().Date();
    ReachSector(10);
    Click("Notifications/RaffleWheel");
    // The transaction number must rise before the wheel has come to rest: the draw is booked when
    // the turn starts.
    const uint64_t before = database.LatestLiveTransaction();
    Click("RaffleWheel/Window/Content/Buttons/Spin");
    Click("RaffleWheel/Window/Content/Buttons/Spin");
    EXPECT_EQ(Statistics().wheelOfFortune.Get("DefaultWOF").draws, 1);
    EXPECT_GT(database.LatestLiveTransaction(), before);
    EXPECT_FALSE(
        world.FindObject("RaffleWheel/Window/Content/Buttons/Spin")->Get<engine::Button>()->IsInteractable());
    Frames(330);
    TakeRewards();
    auto& items = Inventory().Consumables;
    // Set after the first prize was taken, so tokens won by it don't matter. The next turn costs
    // 25: of 26 tokens, 1 is left.
    items.SetItemCount(ConsumableItemType::Friend_Token, 26);
    Until([&] { return world.Find<WheelUI>()->State() == WheelUI::WheelUIState::Stopped; });
    Click("RaffleWheel/Window/Content/Buttons/Spin");
    EXPECT_EQ(items.GetItemCount(ConsumableItemType::Friend_Token), 1);

    // A player who leaves while the wheel turns keeps what it gives.
    BackKey::Press();
    Frames(400);
    // The sum is 0 only if neither the overlay nor the menus hold a screen, so nothing may be left
    // open after the turn has run out unseen.
    EXPECT_EQ(ScreenController::UiFxOverlayInstance()->ScreenCount() + Menus(), 0);
    EXPECT_GT(TimeManager::DeltaTime(), 0);
}

/// Without a backend, the friends' screen is only an overlay that waits for the connection.
TEST_F(Gifts, TheWheelLeadsToFriendsAndBack) {
    Statistics().dailyRaffle.LastDay = platform.clock.LocalNow().Date();
    ReachSector(10);
    Click("Notifications/RaffleWheel");
    Click("RaffleWheel/Window/Content/Buttons/Friends");
    Frames(2);
    // One is the wheel's screen and one the friends' overlay, which Menus() alone wouldn't count.
    ASSERT_EQ(Menus() + ScreenController::MenuInstance()->OverlayCount(), 2);
    BackKey::Press();
    Frames(30);
    EXPECT_EQ(ScreenController::MenuInstance()->GetCurrentScreenId(), "RaffleWheel");
    EXPECT_EQ(TimeManager::DeltaTime(), 0);
    BackKey::Press();
    Frames(40);
    EXPECT_EQ(Menus(), 0);
    EXPECT_GT(TimeManager::DeltaTime(), 0);
}

TEST_F(Gifts, CrystalsForAnAdvertisementAFewTimesADay) {
    ReachSector(20);
    const double before = Crystals();
    // Each round first stops an advertisement early and then watches one to the end. This uses up
    // the configured number of views, so the notification must be gone afterwards.
    for (int left = GlobalConfig::Instance().AdPackageConfig.CrystalViewCount; left > 0; --left) {
        ASSERT_TRUE(Calls(FreeCrystalNotification));
        Click("Notifications/FreeCrystals");
        Click("FreeCrystals/Window/Content/Watch/Offer");
        EXPECT_FALSE(
            world.FindObject("FreeCrystals/Window/CloseButton")->Get<engine::Button>()->IsInteractable());
        ad.End(false);
        Frames(2);
        EXPECT_EQ(Menus(), 1) << "after an advertisement that was stopped early, the offer stays open";
        Click("FreeCrystals/Window/Content/Watch/Offer");
        ad.End(true);
        Frames(2);
        TakeRewards();
        EXPECT_EQ(Menus(), 0);
    }
    // The exact sum shows two things at once: all views together bring 50, and the advertisements
    // that were stopped early have added nothing.
    EXPECT_EQ(Crystals(), before + 50);
    EXPECT_FALSE(Calls(FreeCrystalNotification));
}

// ---- flying chests ----

struct FlyingChest : Gifts {
    FlyingChest() { ReachSector(GlobalConfig::Instance().FlyingChests.UnlockSector); }
    // A chest is due by the clock, so the minutes are skipped instead of played. The 200 frames
    // after its appearance let it fly into view, where it can be tapped.
    void WaitForChest() {
        platform.clock.Advance(TimeSpan::FromMinutes(6));
        Until([&] { return world.Find<Chest>() != nullptr; });
        Frames(200);
    }
    // Calls the tap check directly, without the interface in between. No frame runs between
    // reading the position and the second tap, so the chest can't have moved on. If no chest is
    // there, the ASSERT leaves only this function and the calling test goes on.
    void TapIt() {
        ASSERT_TRUE(world.Find<Chest>());
        const engine::vec3 pixel =
            engine::Camera::Main()->WorldToScreen(world.Find<Chest>()->Owner().Position());
        FlyingChests::Current->CheckTap({5, 5});
        EXPECT_EQ(Menus(), 0) << "a tap beside the chest doesn't open it";
        FlyingChests::Current->CheckTap(engine::vec2(pixel));
        Frames(2);
        EXPECT_EQ(Menus(), 1);
    }
    uint64_t Opened() { return Statistics().chests.OpenedChests; }
};

TEST_F(FlyingChest, ItGivesWhatItHasShownForAnAdvertisement) {
    const double before = database.Inventory().Currencies.Credits;
    Statistics().chests.CurrentChestId = "Credits";
    WaitForChest();
    EXPECT_TRUE(world.FindObject("TargetMarker"));
    TapIt();
    Frames(40);
    EXPECT_FALSE(world.FindObject("TargetMarker")) << "the ring around the first chests goes with the tap";
    EXPECT_EQ(TimeManager::DeltaTime(), 0);
    // Read again while time stands still, because the fight may have earned credits since before
    // was read. Comparing with held measures the chest alone, and no frame runs after ad.End: the
    // reward is booked within that call.
    const double held = database.Inventory().Currencies.Credits;
    Click("FlyingChest/Window/Content/Watch/Offer");
    files.RefuseAt(0);  // a single disk error must not cost the player the chest
    ad.End(true);
    EXPECT_GT(database.Inventory().Currencies.Credits, held);
    EXPECT_GE(held, before);
    EXPECT_EQ(Opened(), 1u);
    Frames(2);
    TakeRewards();
    Frames(40);
    EXPECT_GT(TimeManager::DeltaTime(), 0);
    Frames(300);
    EXPECT_FALSE(world.Find<Chest>()) << "the next chest comes only after a while";
}

TEST_F(FlyingChest, RapidTapsCatchItAndHitNoButtonOfTheOffer) {
    WaitForChest();
    const float unit = engine::Canvas::ScaleFactor();
    const engine::vec2 chest(engine::Camera::Main()->WorldToScreen(world.Find<Chest>()->Owner().Position()));
    // The taps climb towards the chest from 300 units below it in steps of 50, seven at most, and
    // stop once a menu opens. All are aimed from the position read at the start; unit turns canvas
    // units into pixels.
    for (float below = 300; below >= 0 && Menus() == 0; below -= 50) {
        engine::Input::Current().Tap(chest - engine::vec2(0, below * unit));
        Frames(4);
    }
    ASSERT_EQ(Menus(), 1);

    Frames(30);
    // Checks 13 rows of 21 points, where a quick tap might still land after the offer has opened.
    // GetInParents also finds the button when something inside it is hit; the one named Dim is the
    // only button allowed here.
    for (float y = 700; y <= 1300; y += 50)  // where chests fly
        for (float x = 40; x < 1080; x += 50) {
            const auto* button =
                engine::Interface::RayCast(engine::vec2(x, y) * unit).at(0)->GetInParents<engine::Button>();
            EXPECT_TRUE(!button || button->Owner().Name() == "Dim") << x << " " << y;
        }
}

TEST_F(FlyingChest, OneIsCaughtBesideTheUpgradeMenuWhichGivesWay) {
    WaitForChest();
    Click("Bottom/Upgrades");
    Frames(64);  // the camera makes room for the menu
    ASSERT_EQ(Menus(), 1);
    engine::vec2 chest{};
    // The chest may leave and return while the menu is open, so the search goes on until it is on
    // the screen and not covered by the interface. The position of that last look is the one
    // tapped.
    Until([&] {
        if (!world.Find<Chest>()) return false;
        chest = engine::Camera::Main()->WorldToScreen(world.Find<Chest>()->Owner().Position());
        const engine::Rect screen{engine::vec2(0), engine::Canvas::ScreenSize()};
        return screen.Contains(chest) && !engine::Interface::Covers(chest);
    });
    engine::Input::Current().Tap(chest);
    Frames(30);
    EXPECT_EQ(Menus(), 1);
    // One menu was open before the tap as well, so only the screen's name proves that the offer
    // has replaced the upgrades.
    EXPECT_EQ(ScreenController::MenuInstance()->GetCurrentScreenId(), "FlyingChest");
    EXPECT_EQ(TimeManager::DeltaTime(), 0);
}

TEST_F(FlyingChest, OneThatStaysShutCountsButGivesNothing) {
    // Two ways to leave a chest shut. After an advertisement that was stopped early the offer is
    // still open and needs the back key. Without one, the key is pressed twice with no frame
    // between, and the chest must still count once: 2 after both rounds.
    for (const bool stopsEarly : {true, false}) {
        Statistics().chests.CurrentChestId = "RepairKit";
        WaitForChest();
        TapIt();
        const int kits = WalletManager::Instance().GetItemCount(ConsumableItemType::RepairKit);
        if (stopsEarly) {
            Click("FlyingChest/Window/Content/Watch/Offer");
            ad.End(false);
        } else {
            BackKey::Press();
        }
        BackKey::Press();
        Frames(2);
        EXPECT_EQ(Menus(), 0);
        EXPECT_EQ(WalletManager::Instance().GetItemCount(ConsumableItemType::RepairKit), kits);
    }
    EXPECT_EQ(Opened(), 2u);
}

TEST_F(FlyingChest, ItRingsOnceUntilItIsCaught) {
    const auto flight = [&] {
        Until([&] { return world.Find<Chest>() != nullptr; });
        const bool rings = world.Find<Chest>()->Get<engine::AudioSource>()->IsPlaying();
        return rings ? "rings " : "returns ";
    };
    std::string heard;
    for (int chest = 0; chest < 2; ++chest) {
        platform.clock.Advance(TimeSpan::FromMinutes(6));
        // Three flights for each chest: two are let go and the third is caught. The clock is
        // advanced once per chest, as one that got away comes back without a new wait.
        for (int i = 0; i < 3; ++i) {
            heard += flight();
            if (i < 2) Until([&] { return world.Find<Chest>() == nullptr; });
        }
        Frames(200);
        TapIt();
        BackKey::Press();
        Frames(2);
    }
    EXPECT_EQ(heard, "rings returns returns rings returns returns ");
}

TEST_F(FlyingChest, NoneComesWhileNoAdvertisementCouldOpenIt) {
    ad.IsReady = false;
    platform.clock.Advance(TimeSpan::FromMinutes(6));
    Frames(200);
    EXPECT_FALSE(world.Find<Chest>());
    ad.IsReady = true;
    WaitForChest();
    EXPECT_TRUE(world.Find<Chest>());
}

// ---- what an advertisement brings, whatever happens meanwhile ----

struct Offers : FlyingChest {
    Offers() { ReachSector(20); }

    // watch is the path of the button that starts the advertisement. open must bring that button
    // onto the screen, and owned gives what the offer pays as a number that grows, be it items,
    // crystals or remaining time.
    struct Offer {
        const char* watch;
        std::function<void()> open;
        std::function<double()> owned;
    };
    const std::vector<Offer> all = {
        {"FlyingChest/Window/Content/Watch/Offer",
         [this] {
             Statistics().chests.CurrentChestId = "RepairKit";
             WaitForChest();
             TapIt();
         },
         [] { return WalletManager::Instance().GetItemCount(ConsumableItemType::RepairKit); }},
        {"FreeCrystals/Window/Content/Watch/Offer", [this] { Click("Notifications/FreeCrystals"); },
         [this] { return Crystals(); }},
        {"Inventory/Window/Content/Credits/Watch",
         [this] { world.Find<InventoryButton>()->Get<engine::Button>()->Click(); },
         [] { return BoostManager::Instance().GetRemainingTime(TemporaryBoostType::Credits_x2); }}};

    /// Closes all menus, as the game does when the ship is lost.
    void SweepMenusAway() {
        ScreenController::MenuInstance()->ClearScreens();
        // The open offer had stopped time, so it is set going by hand.
        TimeManager::Instance().SetTimeFactor(1);
        Frames(5);
        EXPECT_EQ(Menus(), 0);
    }
};

TEST_F(Offers, WhoHasWatchedIsPaidWhateverBecameOfTheScreen) {
    for (const Offer& offer : all)
        for (const bool leaves : {false, true}) {
            SCOPED_TRACE(offer.watch + std::string(leaves ? ", away for an hour" : ", menus closed"));
            offer.open();
            const double before = offer.owned();
            Click(offer.watch);
            if (leaves) {
                application.SetPaused(true);
                platform.clock.Advance(TimeSpan::FromHours(1));
                application.SetPaused(false);
                Until([&] { return world.FindObject("Report/Take") != nullptr; });
            } else {
                SweepMenusAway();
            }
            // Not an equality, because the remaining time of a boost runs down while the player is
            // away.
            EXPECT_LE(offer.owned(), before);
            ad.End(true);
            EXPECT_GT(offer.owned(), before);
            if (leaves) Click("Report/Take");
            Until([&] { return State() == LifecycleState::Level && world.SceneName() == "main"; });
            Frames(200);
            TakeRewards();
        }
    EXPECT_EQ(Opened(), 2u) << "each of the two chests is opened once";
}

TEST_F(Offers, AChestComesAgainIfItsOfferWasInterrupted) {
    Statistics().chests.CurrentChestId = "RepairKit";
    WaitForChest();
    TapIt();
    // Sweeping the offer away isn't a refusal by the player: the chest isn't counted, keeps its
    // content and comes back without the clock being advanced.
    SweepMenusAway();
    EXPECT_EQ(Opened(), 0u);
    EXPECT_EQ(Statistics().chests.CurrentChestId, "RepairKit");
    Until([&] { return world.Find<Chest>() != nullptr; });

    Frames(200);
    TapIt();
    Click("FlyingChest/Window/Content/Watch/Offer");
    // The advertisement ends while nothing can be stored, so the chest must not count as opened.
    // Once there is room and the database has looked at the disk again, the chest returns for
    // another try.
    files.LimitRoom(0);
    ad.End(true);
    files.EndLimit();
    database.CheckDiskSpace();
    EXPECT_EQ(Opened(), 0u) << "a full disk doesn't cost the player the chest";
    Until([&] { return world.Find<Chest>() != nullptr; });
}

TEST_F(Offers, AnInvitationThatTheFightClosesIsNotAnswered) {
    Statistics().progress.Dimension = 2;
    ReachSector(20);
    // The order matters: menus that were merely swept away leave the invitation standing, so the
    // second round can begin with it. The other way round, the ASSERT would fail.
    for (const bool isAnswered : {false, true}) {
        ASSERT_TRUE(Calls(FacebookNotification));
        Click("Notifications/Community");
        isAnswered ? Click("FacebookIntro/ClickCatcher") : SweepMenusAway();
        Frames(5);
        ReachSector(20);
        EXPECT_NE(Calls(FacebookNotification), isAnswered);
    }
}

TEST_F(Offers, WhoSignsInIsNotInvitedAnyMore) {
    SlowNetwork network;
    FBManager::Instance().Initialize();
    Statistics().progress.Dimension = 2;
    ReachSector(20);
    ASSERT_TRUE(Calls(FacebookNotification));
    FBManager::Instance().LogIn({});  // elsewhere, as from the options
    // The login is complete only with this answer. No sector is notified afterwards: the
    // invitation has to vanish by itself, whereas new gifts wait for the next sector.
    network.Answer(true);
    Frames(2);
    EXPECT_FALSE(Calls(FacebookNotification));
}

TEST_F(Offers, AnAdvertisementThatNeverEndsIsForgottenAtTheNextOffer) {
    for (const Offer& offer : all) {
        SCOPED_TRACE(offer.watch);
        offer.open();
        const double before = offer.owned();
        Click(offer.watch);
        // A copy, because the next advertisement shown would overwrite ad.End.
        const engine::Callback<bool> late = ad.End;
        SweepMenusAway();
        // The old advertisement is still pending when the offer opens again. Its button must be
        // usable all the same, or one lost callback would block it.
        offer.open();
        Frames(2);
        EXPECT_TRUE(world.FindObject(offer.watch)->Get<engine::Button>()->IsInteractable());
        late(true);
        Frames(2);
        EXPECT_GT(offer.owned(), before) << "an advertisement that ends late still pays";
        EXPECT_EQ(Menus(), 1) << "the end of the old advertisement doesn't close the new offer";
        SweepMenusAway();
        Frames(200);
        TakeRewards();
    }
}

// ---- the question for a rating ----

struct Rating : Gifts {
    Rating() { ReachSector(28); }
    bool AsksAfter(bool won) {
        eventbus::BossFightResultEvent fight;
        fight.Won = won;
        EventBus::Instance().Send(fight);
        return AsksInNextFight();
    }
    // Whatever menu is open counts as the question, so none may be open beforehand.
    bool AsksInNextFight() {
        LevelContext::Instance()->StateChanged(LevelState::LevelEnemies);
        Frames(2);
        return Menus() > 0;
    }
    /// Closes the question without an answer, which takes effect only after a while.
    void Ignore() {
        BackKey::Press();
        EXPECT_EQ(Menus(), 1) << "the question can't be closed in its first second";
        Frames(70);
        BackKey::Press();
        Frames(2);
        EXPECT_EQ(Menus(), 0);
    }
};

TEST_F(Rating, ItIsAskedForAfterAVictoryAndNotTooOften) {
    EXPECT_FALSE(AsksAfter(false));
    EXPECT_TRUE(AsksAfter(true));
    Ignore();
    // After the first ignored question the pause is 24 hours: at 23 it stays away, one hour later
    // it comes. After the second it is 48, tested at 47 and 48.
    platform.clock.Advance(TimeSpan::FromHours(23));
    EXPECT_FALSE(AsksAfter(true));
    platform.clock.Advance(TimeSpan::FromHours(1));
    // No new victory is sent; an earlier one still counts in the next fight.
    EXPECT_TRUE(AsksInNextFight());
    Ignore();
    platform.clock.Advance(TimeSpan::FromHours(47));
    EXPECT_FALSE(AsksAfter(true));
    platform.clock.Advance(TimeSpan::FromHours(1));
    EXPECT_TRUE(AsksAfter(true));
    const char* yes = "RatingPopup/Window/Content/Buttons/YesButton";
    const size_t before = engine::OpenedLinks().size();
    EXPECT_FALSE(engine::ScreenReader::FindControl(yes))
        << "the question can't be answered in its first second";
    Click(yes);
    ASSERT_EQ(engine::OpenedLinks().size(), before + 1);
    EXPECT_EQ(engine::OpenedLinks().back(), GameLinks::kStorePage);
    platform.clock.Advance(TimeSpan::FromDays(9));
    EXPECT_FALSE(AsksAfter(true)) << "the question has been answered, so it isn't asked again";
}

TEST_F(Gifts, FollowUpQuestionsCloseBeforeTheyAnswer) {
    struct FollowUp {
        const char *screen, *button;
        RatingResult answer, beside;
    };
    for (const FollowUp& each : {FollowUp{"RatingYes", "Rate", RatingResult::Rate, RatingResult::Yes},
                                 FollowUp{"RatingNo", "Write", RatingResult::Mail, RatingResult::No}})
        for (const bool answers : {true, false}) {
            std::vector<RatingResult> heard;
            const auto config = std::make_shared<RatingPopupConfig>();
            // The menu count is checked inside the callback, since only there does the order show:
            // the screen has to be gone when the answer arrives. The list compared below also
            // proves that it arrives exactly once.
            config->EndedCallback = engine::Callback<RatingResult>::Do([&](RatingResult result) {
                heard.push_back(result);
                EXPECT_EQ(Menus(), 0);
            });
            ScreenController::MenuInstance()->PushScreen(
                ScreenReference<RatingPopupConfig>(std::string("screens/") + each.screen), config);
            Frames(2);
            answers ? Click((std::string("Buttons/") + each.button).c_str()) : void(BackKey::Press());
            EXPECT_EQ(heard, std::vector{answers ? each.answer : each.beside});
        }
}

}  // namespace
}  // namespace velmora::ui
