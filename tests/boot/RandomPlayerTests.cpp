// A player who taps, drags, leaves and comes back at random goes through all menus. Whatever the player does,
// the log stays free of errors, no balance becomes negative, the fight stands still behind menus, and there
// is a way back to it. The seed is the same in each run of ./test. To play with 200 other ones:
//
//     test-boot --gtest_filter='*RandomPlayer*' --gtest_shuffle --gtest_repeat=200
//
// Set STARWARD_PICTURES to a folder to get pictures of the screen, and STARWARD_BACKEND to the address of a
// backend that runs with "--pilots yes" to play online.

#include <cmath>
#include <deque>
#include <numeric>

#include "boot/StartedGame.h"
#include "combat/Destructible.h"
#include "combat/FireGate.h"
#include "combat/enemies/Enemy.h"
#include "combat/enemies/EnemyManager.h"
#include "core/config/shop/DesktopStoreConfig.h"
#include "core/time/TimeManager.h"
#include "device/DesktopGameService.h"
#include "device/DesktopSocialNetwork.h"
#include "device/DesktopStore.h"
#include "device/SecureKeys.h"
#include "engine/EnumNames.h"
#include "engine/audio/AudioMixer.h"
#include "engine/graphics/Graphics.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScreenReader.h"
#include "engine/ui/TextField.h"
#include "engine/web/Web.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "graphics/TestWindow.h"
#include "level/EventLevelContext.h"
#include "level/HyperDriveContext.h"
#include "online/account/GooglePlayConfig.h"
#include "online/ads/MaxAppLovinManager.h"
#include "online/ads/OrvexService.h"
#include "online/requests/NimbraService.h"
#include "rules/TutorialManager.h"
#include "screens/StoreQuestion.h"
#include "screens/ads/DesktopAds.h"
#include "screens/rewards/IdleRewardScreen.h"
#include "screens/signins/GameServiceScreen.h"
#include "screens/signins/PassQuestion.h"
#include "support/Hits.h"
#include "support/Lessons.h"
#include "support/ReadyPlayer.h"
#include "ui/MenuPause.h"
#include "ui/ScreenController.h"
#include "ui/TutorialPopup.h"

namespace velmora {
namespace {

using engine::vec2;

/// One run of the program, which ends hard: without a last save.
struct ProgramRun {
    // The services become Current before the boot scene loads, so code in that scene already finds
    // the store, the ads and the windows of this run and not those of the run before.
    ProgramRun() {
        world.Add(devices);
        world.Add(store);
        world.Add(graphics);
        world.Add(interface);
        StoreWindow::Current = &questions;
        PurchaseService::Current = &store;
        AdMediation::Current = &ads;
        PassWindow::Current = &passQuestions;
        SocialNetwork::Current = &socialNetwork;
        GameServiceWindow::Current = &gameServiceScreens;
        GameService::Current = &gameService;
        // A new process wouldn't have this static data.
        util::InterSceneContext::Instance() = {};
        TimeManager::SetCutsceneActive(false);
        world.LoadScene("boot");
    }

    // Members are destroyed in reverse order, so world, declared last, goes first, while the
    // devices, graphics, store and windows it was given still exist. Keep it at the end.
    engine::Application application;
    engine::Assets assets;
    transaction::TransactionDBManager database;
    GameContext context;
    // These two listen to the advertisements below.
    RewardedAdsManager rewardedAds;
    MaxAppLovinManager mediation;
    struct Devices : engine::FrameSystem {
        void Poll() override { engine::Web::Current().Update(); }
    } devices;
    engine::Graphics graphics;
    engine::Interface interface;
    ui::StoreQuestions questions;
    DesktopStore store{
        [] { return engine::Assets::Load<DesktopStoreConfig>("Config/DesktopStore")->Shelf(); }};
    ui::DesktopAds ads;
    ui::PassQuestions passQuestions;
    ui::GameServiceScreens gameServiceScreens;
    DesktopSocialNetwork socialNetwork;
    DesktopGameService gameService{GooglePlayConfig::Get()->HighestSectorBoard};
    engine::World world;
};

// What the player has reached before the random steps start. Begin() turns it into a saved game.
struct Beginning {
    int sector;
    bool isRich, knowsLessons;
};

// The fixture is the device and its user, while run is the program on it. StartAgain() replaces
// run, but files, log, random and story live on, so a restarted program finds what the last one
// saved and a failure can tell what happened before the restart.
struct RandomPlayer : testing::TestWithParam<Beginning> {
    RandomPlayer() {
        engine::Platform::Current().files = &files;
        platform.clock.SetRealSeconds(1);  // so no frame's time budget is ever used up
        util::LayerUtil::DefineLayers();
        if (std::getenv("STARWARD_PICTURES")) {
            window = std::make_unique<TestWindow>(540, 960);
            engine::Canvas::SetScreenSize({540, 960});
        }
        files.Write(DesktopSecureKeys::kKeyFile, engine::Bytes(32, 7));
        if (const char* url = std::getenv("STARWARD_BACKEND"))
            NimbraService::NimbraURL = OrvexService::OrvexUrl = PilotPass::Backend = url;
        // GoogleTest gives 0 here unless tests are shuffled, and with --gtest_repeat another seed
        // in each round. All beginnings of one round share the seed.
        random.Seed(static_cast<uint64_t>(testing::UnitTest::GetInstance()->random_seed()));
        StartProgram();
    }

    // ---- the program ----

    void Frames(int count = 1) {
        // A 32nd of a second is exact in binary, so frame times add up without rounding: 64 frames
        // are 2 seconds and 320 are 10. The limits in Watch() and GoBackToFight() count in these
        // frames.
        constexpr float seconds = 1 / 32.0f;
        for (int i = 0; i < count; ++i) {
            engine::Input::Current().BeginFrame();
            engine::Web& web = engine::Web::Current();
            // While a request is open, frames of zero seconds run, so an answer arrives before
            // game time moves on, however slow the backend is.
            for (; web.HasOpenRequests(); web.WaitForAnswer(0.01)) run->world.RunFrame(0);
            platform.clock.Advance(engine::TimeSpan::FromSeconds(seconds));
            run->world.RunFrame(seconds);
            // Watching comes before the check for quitting, so the last frame of a program that
            // ends itself is examined too. After a restart the loop goes on with the new program,
            // which is why run is read afresh each time.
            Watch();
            if (run->application.IsQuitting()) StartAgain("has left the game");
        }
    }
    void StartProgram() {
        run = std::make_unique<ProgramRun>();
        beforeReward.clear();  // an advertisement that ended with the program needn't pay
        // The report of the earnings pays only when the player takes them.
        run->ads.Rewarded().Displayed += engine::Callback<const std::string&>::Do(
            [this](const std::string&) { paysAtOnce = !run->world.Find<ui::IdleRewardScreen>(); });
        run->ads.Rewarded().ReceivedReward += engine::Callback<const std::string&, const AdReward&>::Do(
            [this](const std::string&, const AdReward&) {
                // Keeps what the player had when the reward was reported. A text that isn't empty
                // tells Watch() that a payment is due, and Watch() compares it with the data after
                // the frame.
                if (paysAtOnce) beforeReward = WhatAdsPay();
            });
    }
    // Ends the program without a last save, starts a new one on the same files and compares what
    // the player owns. It can therefore only be called when everything in Possessions() has been
    // written already.
    void StartAgain(const char* why) {
        Note(why);
        // Must be read while the old program lives. It is empty when the database isn't ready yet,
        // and then there is nothing to compare.
        const std::string owned = Possessions();
        files.EndAt(0, CrashFiles::Moment::Before);  // what the scene's last hooks write is lost
        // The old program must be gone before StartProgram(), whose assignment would otherwise
        // build the new one first and then destroy the old one, with both alive for a while.
        run.reset();
        files.Restart();
        // Skips what the old program logged while it was torn down, as its files had failed by
        // then. Lines of the new program are read by the next Watch().
        linesRead = log.Lines().size();
        StartProgram();
        // Frames of zero seconds load the data without time passing, so no earnings can change the
        // comparison. If the database still isn't ready after 1000 of them, Possessions() is empty
        // and the check below fails.
        for (int i = 0; i < 1000 && !run->database.IsReady(); ++i) run->world.RunFrame(0);
        if (!owned.empty()) {
            EXPECT_EQ(Possessions(), owned) << "a restart changes nothing that the player owns" << Story();
        }
    }
    /// Changes with each advertisement that pays. Doublers and research aren't counted, but change the ship's
    /// data.
    std::string WhatAdsPay() const {
        // The count makes this text never empty, which Watch() relies on, since an empty
        // beforeReward means that no payment is due.
        return std::to_string(run->database.Statistics().ads.GetWatchedAdsCount()) +
               run->database.ShipData().WritePartition().Write();
    }
    static LifecycleState State() {
        // While the program boots there may be no Lifecycle in the world yet, so it is looked for
        // before its instance is asked.
        return engine::World::Current().Find<Lifecycle>() ? Lifecycle::Instance().State()
                                                          : LifecycleState::None;
    }
    std::string Possessions() const {
        const auto& database = run->database;
        if (!database.IsReady()) return {};
        return database.Inventory().WritePartition().Write() + database.ShipData().WritePartition().Write() +
               database.Statistics().WritePartition().Write();
    }

    // ---- what must never be ----

    void Watch() {
        // linesRead remembers how far the log was read, so each line is judged once, in the frame
        // that follows it. This comes before the check of the database to cover the time of
        // loading as well.
        for (; linesRead < log.Lines().size(); ++linesRead) {
            const auto& line = log.Lines()[linesRead];
            EXPECT_NE(line.level, engine::LogLevel::Error) << line.text << " " << line.about << Story();
            // Looked for by its text, so it counts at whatever level it is logged.
            EXPECT_NE(line.text, "Object was released twice!") << line.about << Story();
        }
        if (!run->database.IsReady()) return;
        const auto& owned = run->database.Inventory();
        // An infinite balance would pass the comparison with 0, so isfinite() has to catch it.
        for (const double amount : {owned.Currencies.Credits, owned.Currencies.Crystals,
                                    owned.Currencies.DarkMatter, owned.Currencies.CollectedDarkMatter})
            EXPECT_TRUE(std::isfinite(amount) && amount >= 0) << amount << Story();
        for (const auto item : engine::EnumValues<ConsumableItemType>())
            EXPECT_GE(owned.Consumables.GetItemCount(item), 0) << engine::EnumName(item) << Story();

        // The exchange empties beforeReward, so each reward is judged once. Unchanged data are
        // accepted only while exactly ten free crystal views are on record.
        if (const std::string before = std::exchange(beforeReward, {}); !before.empty()) {
            EXPECT_TRUE(WhatAdsPay() != before ||
                        run->database.Statistics().ads.FreeCrystalViews().size() == 10)
                << "an advertisement wasn't paid" << Story();
        }
        int windows = 0;  // of the device, each on a canvas of its own
        for (const auto& root : run->world.Roots())
            for (const auto& child : root->Children()) windows += child->Get<ui::DeviceWindow>() != nullptr;
        EXPECT_LT(windows, 2) << "two windows over each other" << Story();

        // During a cutscene, which clears the field in the dark, time goes on behind menus.
        const bool runsOn = State() == LifecycleState::Level && MenuPause::IsMenuOpen() &&
                            TimeManager::Instance().TimeFactor() > 0.5f && !TimeManager::CutsceneActive();
        framesBehindMenu = runsOn ? framesBehindMenu + 1 : 0;
        // 64 frames in a row are 2 seconds, so a menu has time to slow the fight down to half
        // speed or less. One frame in which the fight doesn't run on starts the count anew.
        // Comparing with exactly 64 reports a longer lapse once and not in every further frame.
        EXPECT_NE(framesBehindMenu, 64) << "the fight runs on behind a menu" << Story();
    }
    // Adds a line to the story with the state, the names of the open screens and overlays, and
    // what happens. It has to be called before the input is given, so that it shows the screens
    // the player saw. Only the last 60 lines are kept.
    void Note(const std::string& what) {
        std::string screens;
        for (const ScreenType type : {ScreenType::Menu, ScreenType::UI_FX_Overlay, ScreenType::Tutorial})
            if (const auto* layer = ScreenController::GetByType(type))
                for (const IScreen* screen : {layer->CurrentScreen(), layer->CurrentOverlay()})
                    if (screen) screens += " " + screen->Owner().Name();
        story.push_back(std::string(engine::EnumName(State())) + screens + ": " + what);
        if (story.size() > 60) story.pop_front();
    }
    // Checks can stream this in every frame at no cost, as GoogleTest evaluates the message only
    // when a check fails.
    std::string Story() const {
        std::string all;
        for (const std::string& line : story) all += "\n" + line;
        return all;
    }

    // ---- what the player does ----

    /// Collects all controls that react to a finger now.
    static void FindControls(const engine::Object& object, std::vector<const engine::TouchControl*>& found) {
        // An inactive object hides its whole branch, so its children aren't searched either.
        if (!object.IsActive() || object.IsDestroyed()) return;
        if (const auto* control = object.Get<engine::TouchControl>(); control && control->CanUse()) {
            // A control counts only if the first hit at its center belongs to it. One that is
            // covered by another window there is left out, as a finger couldn't reach it.
            const auto hits = engine::Interface::RayCast(control->Place().OnScreen().Center());
            if (!hits.empty() && hits.front()->GetInParents<engine::TouchControl>() == control)
                found.push_back(control);
        }
        for (const auto& child : object.Children()) FindControls(*child, found);
    }
    // The pointers are good only until the next frame, which can destroy the controls or even the
    // whole program.
    std::vector<const engine::TouchControl*> Controls() const {
        std::vector<const engine::TouchControl*> controls;
        for (const auto& root : run->world.Roots()) FindControls(*root, controls);
        return controls;
    }
    // Int() leaves out its upper end, which the choice of a control in Somewhere() relies on too.
    // So each part goes from 0 to 999 thousandths of the screen.
    vec2 Anywhere() {
        const vec2 part(random.Int(0, 1000), random.Int(0, 1000));
        return engine::Canvas::ScreenSize() * part / 1000.0f;
    }
    // Mostly the center of a usable control, but in one of 13 draws, or when there is no control,
    // just any point. The choice is noted, so the story shows what was touched.
    vec2 Somewhere() {
        const auto controls = Controls();
        if (controls.empty() || random.Int(0, 12) == 0) return Note("anywhere"), Anywhere();
        const auto* control = controls[static_cast<size_t>(random.Int(0, static_cast<int>(controls.size())))];
        Note(control->Owner().FullPath());
        return control->Place().OnScreen().Center();
    }

    void Tap() { input.Tap(Somewhere()); }
    void TapTwiceAtOnce() {
        // Int(0, 2) is 0 or 1, so half of the time both fingers hit the same place. No frame runs
        // between the four events, so the game gets them all at once, which is how a button could
        // act twice.
        const vec2 first = Somewhere(), second = random.Int(0, 2) ? first : Somewhere();
        input.PressFinger(1, first), input.PressFinger(2, second);
        input.ReleaseFinger(1, first), input.ReleaseFinger(2, second);
    }
    // The frames in between let the game see the press and the movement separately. The release is
    // seen in the frames that DoSomething() runs afterwards.
    void Drag() {
        const vec2 from = Somewhere(), to = Anywhere();
        input.PressFinger(1, from);
        Frames();
        input.MoveFinger(1, (from + to) / 2.0f);
        Frames();
        input.ReleaseFinger(1, to);
    }
    /// Types into every text field: names, passwords and searches.
    void FillInForm() {
        // Keeps places and not controls, because the frames between two fields can destroy the
        // controls.
        std::vector<vec2> fields;
        for (const auto* control : Controls())
            if (dynamic_cast<const engine::TextField*>(control))
                fields.push_back(control->Place().OnScreen().Center());
        for (const vec2 field : fields) {
            Note("writes");
            input.Tap(field);
            // The tap has to be handled before the field can receive the text.
            Frames(2);
            input.Type("Annabelle");
            Frames();
        }
        input.PressEnter();
    }
    void GoBack() {
        Note("back");
        input.PressBack();
    }
    // 320 frames are 10 seconds in which the player touches nothing.
    void LookOn() { Frames(320); }
    // The clock jumps while the application is paused and no frame runs, so the game meets the
    // whole absence at once when it comes back.
    void StayAway(double seconds) {
        Note("away");
        run->application.SetPaused(true);
        platform.clock.Advance(engine::TimeSpan::FromSeconds(seconds));
        run->application.SetPaused(false);
    }
    void TakeCall() { StayAway(5); }
    // Between 1 and 29 hours. TakeHoliday() takes 2 to 29 days in the same way.
    void Sleep() { StayAway(3600 * random.Int(1, 30)); }
    void TakeHoliday() { StayAway(86400 * random.Int(2, 30)); }
    void EndHard() { StartAgain("killed"); }

    // Hits every enemy that can be destroyed with a huge but still finite damage, so fights end
    // and sectors pass far sooner than by waiting.
    void Win() {
        Note("wins");
        for (Enemy* enemy : EnemyManager::Instance().GetAll())
            if (auto* target = enemy->Get<Destructible>()) Hit(*target, 1e300);
    }
    // Keeps to the rules of the game: while the gate allows no damage to group 0, nothing happens
    // and nothing is noted.
    void Lose() {
        if (!FireGate::Current || !FireGate::Current->IsDamageAllowedForGroup(0)) return;
        Note("loses");
        if (Destructible::Player) Hit(*Destructible::Player, 1e300);
    }
    // Possible only in the boss dimension while its event context exists. Elsewhere this step does
    // nothing except let frames pass.
    void BorrowShip() {
        if (State() != LifecycleState::BossDimension || !EventLevelContext::Instance()) return;
        Note("borrows a ship");
        EventLevelContext::FlyShipOf({});
    }

    // Draws one step by weight, then lets 0 to 11 frames pass. With 0 the next step comes before
    // the game has reacted to this one.
    void DoSomething() {
        struct Step {
            int weight;
            void (RandomPlayer::*happens)();
        };
        static constexpr Step kSteps[] = {{60, &RandomPlayer::Tap},       {14, &RandomPlayer::TapTwiceAtOnce},
                                          {9, &RandomPlayer::GoBack},     {5, &RandomPlayer::Drag},
                                          {3, &RandomPlayer::FillInForm}, {4, &RandomPlayer::LookOn},
                                          {2, &RandomPlayer::TakeCall},   {1, &RandomPlayer::Sleep},
                                          {1, &RandomPlayer::EndHard},    {3, &RandomPlayer::Win},
                                          {1, &RandomPlayer::Lose},       {1, &RandomPlayer::BorrowShip},
                                          {1, &RandomPlayer::TakeHoliday}};
        static const int all = std::accumulate(std::begin(kSteps), std::end(kSteps), 0,
                                               [](int sum, const Step& step) { return sum + step.weight; });
        // The weights add up to 105, so thrown is 0 to 104 and the search ends within the table.
        // For example, 76 loses 60 for Tap, then 14 for TapTwiceAtOnce, and the remaining 2 is
        // below 9, so the player goes back.
        int thrown = random.Int(0, all);
        const Step* step = kSteps;
        for (; thrown >= step->weight; ++step) thrown -= step->weight;
        (this->*step->happens)();
        Frames(random.Int(0, 12));
        ++steps;
        if (window && steps % 8 == 0)
            window->Take(std::to_string(GetParam().sector) + "-" + std::to_string(steps) + ".png");
    }

    // True when nothing holds the fight up: no menu, no tutorial waiting for its button, time at
    // exactly normal speed and the settings button to be found. IsSomebodyThere() asks separately
    // whether there is anything to fight.
    static bool DoesFightGoOn() {
        return State() == LifecycleState::Level && !MenuPause::IsMenuOpen() &&
               !TutorialPopup::AwaitingButton() && TimeManager::Instance().TimeFactor() == 1 &&
               engine::ScreenReader::FindControl("Top/Settings");
    }
    static bool IsSomebodyThere() {
        return HyperDriveContext::IsRunning() ||
               (Destructible::Player && !EnemyManager::Instance().GetAll().empty());
    }
    /// Like somebody who has had enough of menus: mostly with the back key.
    void GoBackToFight() {
        // Up to 60 attempts, each with up to 64 frames, or 2 seconds, to reach the fight. After
        // each, every third attempt taps somewhere, starting with the first, and the others press
        // back. If the fight goes on and only an enemy is missing or a cutscene runs, the player
        // just waits.
        for (int i = 0; i < 60; ++i) {
            for (int frame = 0; frame < 64; ++frame, Frames())
                if (DoesFightGoOn() && !TimeManager::CutsceneActive() && IsSomebodyThere()) return Listen();
            if (!DoesFightGoOn()) i % 3 ? input.PressBack() : input.Tap(Somewhere());
        }
        FAIL() << "there is no way back to the fight\n" << engine::ScreenReader::Describe() << Story();
    }
    /// An advertisement mutes the game, which must be heard again afterwards.
    void Listen() const {
        const auto mixer = engine::Assets::Load<engine::AudioMixer>("MainMixer");
        EXPECT_EQ(mixer->GetFloat("Master"), 0) << "the game is mute" << Story();
    }

    // Plays a new game until the level, writes the beginning straight into the database, saves it
    // and restarts, so that the random steps start from a game that was really loaded.
    // StartAgain() also proves that the save is complete.
    void Begin(const Beginning& beginning) {
        for (int i = 0; i < 1000 && State() != LifecycleState::Level; ++i, Frames())
            if (const auto accept = engine::ScreenReader::FindControl("AcceptButton")) input.Tap(*accept);
        ASSERT_EQ(State(), LifecycleState::Level);
        auto& database = run->database;
        // Whole division: sectors 1 and 12 are in dimension 1, 40 in 2, 110 in 4 and 205 in 7.
        const_cast<transaction::db::Statistics&>(database.Statistics()).progress.Dimension =
            1 + beginning.sector / 30;
        const_cast<transaction::db::Statistics&>(database.Statistics()).progress.SetSector(beginning.sector);
        for (int type = 0; type < 4; ++type)
            const_cast<transaction::db::ShipData&>(database.ShipData())
                .upgrades.SetLevel(static_cast<ShipPropertyType>(type), 2 * beginning.sector);
        if (beginning.isRich) {
            auto& owned = const_cast<transaction::db::Inventory&>(database.Inventory());
            // The first balance grows with the sector, to about 2.3e10 in sector 12 and 3.4e21 in
            // sector 110.
            owned.Currencies = {1e9 * std::pow(1.3, beginning.sector), 1e6, 1e5, 5000};
            for (const auto item : engine::EnumValues<ConsumableItemType>())
                owned.Consumables.SetItemCount(item, 5);
        }
        if (beginning.knowsLessons) TeachAllLessons();
        TutorialManager::Instance().SetTutorialKey("BEGINNING", true);  // saving needs a transaction
        SettleIn(database);
        ASSERT_TRUE(SaveWithoutLog(database));
        StartAgain("begins");
    }

    TestPlatform platform;
    CrashFiles files;
    engine::LogRecorder log;
    engine::Random random;
    std::unique_ptr<TestWindow> window;
    int steps = 0;
    engine::Input& input = engine::Input::Current();
    std::unique_ptr<ProgramRun> run;
    std::deque<std::string> story;
    size_t linesRead = 0;
    int framesBehindMenu = 0;
    bool paysAtOnce = false;  // the advertisement on screen
    std::string beforeReward;
};

TEST_P(RandomPlayer, AlwaysFindsTheWayBackToTheFight) {
    Begin(GetParam());
    // A failed ASSERT in Begin() or FAIL() in GoBackToFight() only leaves that method, so
    // HasFailure() is what ends the test. It also stops after a failed check, before later steps
    // push its cause out of the story.
    for (int round = 0; round < 10 && !HasFailure(); ++round) {
        for (int i = random.Int(5, 60); i > 0; --i) DoSomething();
        GoBackToFight();
    }
}

INSTANTIATE_TEST_SUITE_P(, RandomPlayer,
                         testing::Values(Beginning{1, false, false}, Beginning{12, true, false},
                                         Beginning{40, false, true}, Beginning{110, true, true},
                                         Beginning{205, false, true}),
                         [](const auto& beginning) {
                             // GoogleTest needs a different name for each beginning, so no two can
                             // have the same sector.
                             return "Sector" + std::to_string(beginning.param.sector);
                         });

}  // namespace
}  // namespace velmora
