/*
 * Runs the fight HUD in a simulated world and checks what a player would see, hear or hit with a
 * finger. The fixture loads the layers and the HUD; a test then changes the game's state, steps it
 * with Frame and reads alpha, fill, text or active flags back. A frame lasts an eighth of a
 * second, so frame counts stand for durations and 8 make one second. The time factor, the settings
 * and the touch events outlive a test, so tests that change them put them back. A second fixture
 * adds the screens between two phases, whose callbacks write into one string.
 */
#include <algorithm>

#include "combat/FightHud.h"
#include "combat/ShieldRing.h"
#include "combat/enemies/Enemy.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/projectiles/MissileProjectile.h"
#include "combat/ship/MissileLauncher.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/ui/Canvas.h"
#include "level/LevelHud.h"
#include "level/TransitionConfigs.h"
#include "rules/SettingsManager.h"
#include "screens/ClosedShops.h"
#include "screens/Hud.h"
#include "screens/fight/FloatingNumbers.h"
#include "screens/fight/GameProgressUI.h"
#include "screens/fight/PlayerSpeechBubble.h"
#include "screens/fight/TouchController.h"
#include "support/Allocations.h"
#include "support/Hits.h"
#include "ui/OpenScreen.h"
#include "ui/ShopOpener.h"

using engine::AlphaGroup;
using engine::Callback;
using engine::Object;
using engine::vec2;

namespace velmora::ui {
namespace {

struct FightHudTest : Hud {
    FightHudTest() {
        // The manager is a singleton, so its state from an earlier test has to go before this
        // world is filled.
        EnemyManager::Instance().Reset();
        Show("screens/layers/Menu");
        Show("screens/layers/UiFx");
        Show("hud/FightLayer");
        Show("hud/Hud");
        Object::Create("Touch").Add<TouchController>();
        Frame();
    }
    // The static pointer would outlive the world that owns the ship. This body runs before the
    // base class takes that world down, so the next test starts without a player.
    ~FightHudTest() override { Destructible::Player = nullptr; }

    void LaunchShip() {
        PlayerShipHelper::CreatePlayerShip();
        Frame();
    }
    // The shield is authored inactive, so an enemy starts without one until ActivateShield is
    // called. A maximum health of 100 makes damage read as percent: a hit of 25 leaves 75 %.
    Enemy& AddEnemy(engine::vec3 place) {
        const auto target = AuthorTemplate("Target", R"({
            "layer": "Enemy", "Prefetchable": { "Id": "Target" }, "Enemy": { "EnemyShield": "Shield" },
            "Collider": { "Radius": 1 }, "Shield": { "active": false, "EnemyShield": {} } })");
        auto* enemy = PooledObjectManager::Instance().GetObject(target, place)->Get<Enemy>();
        enemy->Destructible().SetMaxHealth(100);
        return *enemy;
    }
    int Missiles() { return static_cast<int>(Count<MissileProjectile>()); }
    template <class T>
    size_t Count() {
        // IsActive is added as 0 or 1, so components on switched-off objects, such as those
        // released to a pool, don't count.
        size_t count = 0;
        for (const auto& root : test.world.Roots())
            root->ForEachInChildren<T>([&](T& found) { count += found.IsActive(); }, false);
        return count;
    }
};

TEST_F(FightHudTest, TheHudBlocksNoTouchesOnTheField) {
    // Probes 34 rows by 27 columns of canvas points, scaled to pixels, and gathers the paths of
    // what was hit, so that a failure names the objects that would swallow a tap. MissileBlast and
    // Inventory are excepted by name.
    std::string thieves;
    for (float y = 280; y < 1640; y += 40)
        for (float x = 20; x < 1080; x += 40)
            for (const auto* hit : engine::Interface::RayCast(vec2(x, y) * engine::Canvas::ScaleFactor()))
                if (hit->Name() != "MissileBlast" && hit->Name() != "Inventory")
                    thieves += hit->FullPath() + "\n";
    EXPECT_EQ(thieves, "");
}

TEST_F(FightHudTest, AnIdleFrameAllocatesNothing) {
    LaunchShip();
    // Five seconds pass first, so that what the HUD and the ship allocate while they start up
    // isn't counted. The measured span is the 2.5 seconds after it.
    Frame(40);
    const size_t before = AllocationCount();
    Frame(20);
    EXPECT_EQ(AllocationCount() - before, 0);
}

TEST_F(FightHudTest, NumbersTellWhatHappenedAndGo) {
    FightHud& hud = *FightHud::Current;
    hud.AddDamageText({0, 0, 20}, 0.3, false);
    hud.AddDamageText({0, 0, 20}, 1234, true);
    hud.AddHealText({0, 0, 20}, 77);
    hud.AddCreditText({0, 0, 20}, 0.5);
    EXPECT_EQ(Count<CreditText>(), 0) << "amounts below one credit aren't shown";
    hud.AddCreditText({0, 0, 20}, 55);
    Frame();
    // A damage of 0.3 appears as 1 rather than 0, 1234 is shortened to 1.23K, and credits carry a
    // plus sign.
    for (const char* shown : {"1", "1.23K", "77", "+55"}) EXPECT_TRUE(Shows(shown)) << shown;
    // The third argument of AddDamageText chose this object for the hit of 1234.
    EXPECT_TRUE(test.world.FindObject("CriticalNumber"));
    Frame(10);
    EXPECT_EQ(Count<DamageText>() + Count<CreditText>(), 0);

    // The setting is remembered because SettingsManager is shared by the tests. The checks below
    // are EXPECTs, which go on after a failure, so the last line still restores it.
    const bool before = SettingsManager::DisableDamageNumbers();
    SettingsManager::Instance().SetDisableDamageNumbers(true);
    hud.AddDamageText({0, 0, 20}, 5, false);
    hud.AddDodgeText({0, 0, 20});
    // The switch is named after damage but silences credit numbers too.
    hud.AddCreditText({0, 0, 20}, 5);
    EXPECT_EQ(Count<DamageText>() + Count<CreditText>(), 0);
    SettingsManager::Instance().SetDisableDamageNumbers(before);
}

TEST_F(FightHudTest, EachHitHasItsNumberAndABeamIsDodgedOnce) {
    FightHud& hud = *FightHud::Current;
    // All hits fall on one spot within one frame, so numbers that were merged or replaced would
    // give a count below 15.
    for (int hit = 0; hit < 15; ++hit) hud.AddDamageText({0, 0, 20}, 100, false);
    EXPECT_EQ(Count<DamageText>(), 15);

    // Animations that are already active, whatever shows them, are taken off the result.
    const size_t before = Count<SelfReleasingAnimation>();
    // The calls span 52 steps of 0.02 s, a little over one second, as a beam that reports a dodge
    // again and again. The clock is moved by hand and no frame runs, so a text can't finish its
    // animation in between and drop out of the count.
    for (int i = 0; i < 53; ++i) {
        hud.AddDodgeText({0, 0, 0});
        test.platform.clock.Advance(engine::TimeSpan::FromSeconds(0.02));
    }
    EXPECT_EQ(Count<SelfReleasingAnimation>(), before + 1);
}

TEST_F(FightHudTest, TheHullRingWarnsWhileHealthIsLow) {
    LaunchShip();
    const AlphaGroup& warning = *Find("Hull/Warning").Get<AlphaGroup>();
    Destructible& ship = *Destructible::Player;
    Frame(5);
    EXPECT_EQ(warning.Alpha(), 0);
    // Leaves the ship a fifth of its health, which has to be low enough for the warning.
    ship.SetDamage(0.8 * ship.MaxHealth());
    Frame(3);
    EXPECT_GT(warning.Alpha(), 0);
    ship.RestoreHealth(1);
    Frame(2);
    EXPECT_EQ(warning.Alpha(), 0);
}

TEST_F(FightHudTest, AHealthBarLivesAsLongAsItsEnemy) {
    Enemy& enemy = AddEnemy({0, 0, 30});
    FightHud::Current->AddEnemyHealthBar(enemy);
    Frame(3);
    // The reference is used beyond the enemy's release. That works because the pool only
    // deactivates the bar and hands the same object out again for the next enemy.
    Object& bar = Find("HealthBar");
    AlphaGroup& seen = *bar.Get<AlphaGroup>();
    EXPECT_EQ(seen.Alpha(), 0) << "the health bar is hidden until the first hit";
    Hit(enemy.Destructible(), 25);
    Frame(3);
    EXPECT_EQ(seen.Alpha(), 1);
    // The full bar is 118 wide, so 75 of 100 health gives 118 * 0.75 = 88.5.
    EXPECT_NEAR(engine::Rectangle::Of(*bar.Find("Bar/Health/Fill")).Size().x, 118 * 0.75, 0.1);

    const engine::vec3 before = bar.Position();
    enemy.Owner().SetPosition({10, 0, 30});
    Frame();
    EXPECT_GT(bar.Position().x, before.x);
    // Releasing the enemy has to take the bar along in the same call; no frame runs before the
    // check.
    PooledObjectManager::Instance().ReleaseObject(enemy.Owner());
    EXPECT_FALSE(bar.IsActive());
    Hit(enemy.Destructible(), 1);  // it listens no longer

    Enemy& next = AddEnemy({0, 0, 30});
    FightHud::Current->AddEnemyHealthBar(next);
    next.ActivateShield();
    Frame(3);
    EXPECT_TRUE(bar.IsActive()) << "the next enemy reuses the health bar";
    EXPECT_EQ(seen.Alpha(), 0) << "a shield isn't shown before the first hit either";
}

TEST_F(FightHudTest, CountersRollToTheNewestBalance) {
    // The balance changes before the event is sent, so a listener that reads the inventory already
    // finds the new amount.
    const auto earn = [&](double amount) {
        Inventory().Currencies.Credits += amount;
        wallet.NotifyCreditsIncreased(amount);
    };
    // A reference to the label's own string, so each check below reads the text of that moment
    // without another search.
    const std::string& shown = TextOf("Credits/Counter/Label");
    TimeManager::Instance().SetTimeFactor(0);  // menus don't stop it
    earn(100);
    // Four frames are half of the one-second roll, hence 50 of 100.
    Frame(4);
    EXPECT_EQ(shown, "50");
    // The second gain arrives in the middle of the first roll. The counter goes on from 50 towards
    // 200; if a new roll takes 8 frames, the next frame adds 150 / 8, about 19, and shows roughly
    // 69. The bounds of 50 and 80 rule out both a fall back and a jump to the old target of 100.
    earn(100);
    Frame();
    EXPECT_GT(std::stoi(shown), 50);
    EXPECT_LT(std::stoi(shown), 80);
    Frame(8);
    EXPECT_EQ(shown, "200");
    // A loss doesn't roll: after the decrease event a single frame is enough to show 150.
    earn(-50);
    wallet.NotifyCreditsDecreased();
    Frame(1);
    EXPECT_EQ(shown, "150");
    TimeManager::Instance().SetTimeFactor(1);
}

TEST_F(FightHudTest, APaymentIsHeardAtOnceAndOnce) {
    Inventory().Currencies.Crystals = 200;
    wallet.NotifyCrystalsIncreased(200);
    // A second and a half lets the counter finish rolling up, so that a gain is seen to make no
    // payment sound.
    Frame(12);
    const auto& payment = *Find("Crystals/Counter").Get<engine::AudioSource>();
    EXPECT_FALSE(payment.IsPlaying());
    // Only the balance changes here and no event is sent, so the counter has to notice the payment
    // by itself in its next frame.
    Inventory().Currencies.Crystals = 150;
    Frame();
    EXPECT_TRUE(payment.IsPlaying()) << "the sound doesn't wait for the event about the payment";
    Frame(12);
    // The events about the same payment come late and three times. The balance is unchanged by
    // then, so none of them may start the sound again.
    for (int card = 0; card < 3; ++card) {
        wallet.NotifyCrystalsDecreased();
        EXPECT_FALSE(payment.IsPlaying());
        Frame(2);
    }

    // The counter has to take over the new balance during the cutscene. Otherwise it would find
    // the drop from 150 to 0 in the first frame afterwards and play the sound.
    TimeManager::SetCutsceneActive(true);
    Inventory().Currencies.Crystals = 0;
    Frame();
    TimeManager::SetCutsceneActive(false);
    Frame();
    EXPECT_FALSE(payment.IsPlaying()) << "crystals lost in a cutscene are no payment";
}

TEST_F(FightHudTest, ProgressMakesRoomForTheBoss) {
    Object &bar = Find("Sector/Progress"), &name = Find("Sector/Name");
    Object &fight = Find("Sector/FightBoss"), &escape = Find("Sector/Escape"),
           &light = Find("FightBoss/Highlight");
    auto& display = *Find("Top/Sector").Get<GameProgressUI>();
    int called = 0;
    display.BossButtonClicked += Callback<>::Do([&] { ++called; });
    // Takes the first sector with a boss from the loaded configuration instead of a fixed number.
    // The search ends only if the configuration has such a sector.
    int sector = 1;
    while (!sectors.HasBoss(sector)) ++sector;
    Statistics().progress.SetSector(sector);
    progress.NotifySectorChanged();
    Frame();
    EXPECT_TRUE(Shows("Sector " + std::to_string(sector)));
    EXPECT_TRUE(bar.IsActive() && name.IsActive());
    EXPECT_FALSE(fight.IsActive() || escape.IsActive());

    // A boss fight takes bar and name away and leaves the escape button; the end of the fight and
    // the other button reverse this.
    progress.OnBossFightStarted();
    display.ActivateExitBossButton();
    Frame();
    EXPECT_FALSE(bar.IsActive() || name.IsActive());
    EXPECT_TRUE(escape.IsActive());
    progress.OnBossFightEnded();
    display.ActivateFightBossButton();
    Frame(2);
    EXPECT_TRUE(fight.IsActive() && light.IsActive());
    EXPECT_FALSE(escape.IsActive());
    Tap("FightBoss");
    EXPECT_EQ(called, 1);
    display.ActivateExitBossButton();
    // The highlight lies under the FightBoss button. IsActive would be false as soon as that
    // parent is hidden, so the object's own flag is read to prove that it was switched off itself.
    EXPECT_FALSE(light.IsActiveSelf());
    // Hiding the bar has to outlast a later sector change, which brings back the name alone.
    display.HideProgressBar();
    progress.NotifySectorChanged();
    Frame();
    EXPECT_FALSE(bar.IsActive());
    EXPECT_TRUE(name.IsActive());
}

TEST_F(FightHudTest, ATapOnTheFieldFires) {
    std::string clicked;
    // UIClicked is static and the callback refers to a local string. It is kept in a variable so
    // that the same callback can be removed at the end, before the string is gone.
    const auto note =
        Callback<const std::string&, vec2>::Do([&](const std::string& id, vec2) { clicked += id; });
    TouchController::UIClicked += note;
    // The point lies in the part of the screen that the first test finds free of HUD elements.
    const auto tapField = [&] {
        engine::Input::Current().Tap(vec2(300, 900) * engine::Canvas::ScaleFactor());
        Frame(2);
    };
    tapField();
    EXPECT_FALSE(test.world.FindObject("TapRing")) << "without a ship, a tap shows no ring";
    LaunchShip();
    tapField();
    EXPECT_EQ(Missiles(), 1);
    EXPECT_TRUE(test.world.FindObject("TapRing"));
    TouchController::Instance()->IgnoreTouches();
    Frame(8);
    const int before = Missiles();
    tapField();
    // Missiles that are already flying may end meanwhile, so the count can fall; it just must not
    // rise.
    EXPECT_LE(Missiles(), before);
    TouchController::Instance()->EnableTouches();
    EXPECT_EQ(clicked, "");
    // The window stands for a screen in front of the field that closes in the very click that hits
    // it. At that moment the field behind is uncovered, and the same tap could be taken for a
    // shot.
    engine::Object& window =
        AuthorTemplate("Window", R"({ "Canvas": { "Order": 50 }, "Close": { "Button": {} } })")
            ->Instantiate();
    window.Find("Close")->Get<engine::Button>()->Clicked += Callback<>::Do([&] { window.SetActive(false); });
    const auto button = *engine::ScreenReader::FindControl("Window/Close");
    engine::Input::Current().Tap(button);
    Frame(2);
    // The exchange also empties the record, so the next check sees its own click alone.
    EXPECT_EQ(std::exchange(clicked, {}), "Close")
        << "only the tapped button is reported, nothing behind its closed window";
    Frame(4);
    Tap("MissileBlast");
    // A TutorialAwareButton is reported by its tutorial id, the plain button above by its object
    // name.
    EXPECT_EQ(clicked, "MISSILE_BLAST_BUTTON");
    TouchController::UIClicked -= note;
}

TEST_F(FightHudTest, AMissileFliesToTheTappedEnemy) {
    LaunchShip();
    // With the ship's weapons off, damage can come from the missile alone. The untapped enemy is
    // nearer, so a missile that chose the closest target would fail the last check.
    PlayerShipHelper::PlayerShip()->DeactivatWeapons();
    const Enemy &nearest = AddEnemy({0, 0, 10}), &tapped = AddEnemy({8, 0, 40});
    Frame();
    engine::Input::Current().Tap(vec2(engine::Camera::Main()->WorldToScreen(tapped.Position())));
    Frame(10);
    EXPECT_LT(tapped.Destructible().HealthPercentage(), 1);
    EXPECT_EQ(nearest.Destructible().HealthPercentage(), 1);
}

TEST_F(FightHudTest, TheMissileBlastCountsDown) {
    LaunchShip();
    // Tap runs four frames after the touch, so the checks below see the blast half a second after
    // it began.
    Tap("MissileBlast");
    EXPECT_FALSE(engine::ScreenReader::FindControl("MissileBlast"))
        << "the button is disabled while the missile blast runs";
    EXPECT_FALSE(Shows("Missiles"));
    EXPECT_GT(PlayerShipHelper::PlayerShip()->MissileLauncher()->AutoFireCounter(), 9);
    // Another 10.6 seconds, by which the blast has to be over and the button usable again.
    Frame(85);
    EXPECT_TRUE(engine::ScreenReader::FindControl("MissileBlast"));
    EXPECT_TRUE(Shows("Missiles"));
}

TEST_F(FightHudTest, RingsFollowHullAndShield) {
    engine::Image& hull = *Find("Ship/Hull/Fill").Get<engine::Image>();
    AlphaGroup& seen = *Find("Ship/Hull").Get<AlphaGroup>();
    EXPECT_EQ(seen.Alpha(), 0);
    LaunchShip();
    Frame(2);
    EXPECT_EQ(seen.Alpha(), 1);
    Destructible& ship = *Destructible::Player;
    ship.SetDamage(ship.MaxHealth() / 2);
    TimeManager::Instance().SetTimeFactor(0);
    Frame();
    // The full hull ring fills a quarter of its image, so 0.25 means full health and half health
    // is 0.125.
    EXPECT_FLOAT_EQ(hull.FillAmount(), 0.25f) << "the ring doesn't move while the game is paused";
    TimeManager::Instance().SetTimeFactor(1);
    // The ring glides to its new value, so it gets 2.5 seconds and a tolerance; the shield ring
    // below is checked one frame after it is bound.
    Frame(20);
    EXPECT_NEAR(hull.FillAmount(), 0.125f, 0.001f);

    // A shield that stays half full and ignores what is done to it, so the ring's value depends on
    // CapacityPercentage alone.
    struct Half : engine::Living, IShield {
        engine::Collider* GetCollider() const override { return nullptr; }
        void SetCapacityByHealth(double) override {}
        float CapacityPercentage() const override { return 0.5f; }
        double UseCapacity(double) override { return 0; }
        double TestUseCapacity(double) const override { return 0; }
    } shield;
    ShieldRing::Current->Bind(shield);
    Frame();
    EXPECT_FLOAT_EQ(Find("Ship/Shield/Fill").Get<engine::Image>()->FillAmount(), 0.125f);
    // The shield is a local object, so the ring lets go of it before it leaves scope. Its alpha
    // has to drop at once, without a frame.
    ShieldRing::Current->Unbind();
    EXPECT_EQ(Find("Ship/Shield").Get<AlphaGroup>()->Alpha(), 0);
}

TEST_F(FightHudTest, ThePilotSpeaksNowAndThen) {
    auto& bubble = Object::Create("Bubble");
    bubble.Add<PlayerSpeechBubble>();
    std::string spoken;  // for each half second
    // Samples 36 half seconds, 18 seconds in all. About 11 marks mean 5 to 6 seconds of speech,
    // and none may fall into the first 20 samples, which are the first 10 seconds.
    for (int i = 0; i < 36; ++i) {
        Frame(4);
        spoken += bubble.Get<AlphaGroup>()->Alpha() > 0.5f ? '#' : '.';
    }
    EXPECT_NEAR(static_cast<double>(std::ranges::count(spoken, '#')), 11, 1) << spoken;
    EXPECT_EQ(spoken.substr(0, 20).find('#'), std::string::npos);
    TimeManager::Instance().SetTimeFactor(0);
    const float before = bubble.Get<AlphaGroup>()->Alpha();
    // Twenty-five seconds of frames are more than the whole sample above, but with a time factor
    // of 0 the bubble must neither appear nor fade.
    Frame(200);
    EXPECT_EQ(bubble.Get<AlphaGroup>()->Alpha(), before);
    TimeManager::Instance().SetTimeFactor(1);
}

// ---- the screens between two phases ----

struct TransitionTest : FightHudTest {
    // The death warning goes to the menu layer, other screens to UI_FX. PausesGame is false even
    // for the warning, so the stop that ARepairIsPaidOnce expects isn't requested through this
    // option.
    template <class Config, class... Answer>
    void Open(const char* path, const std::shared_ptr<Config>& config, Callback<Answer...> Config::*ended) {
        OpenScreen(
            ScreenReference<Config>(path), config, ended,
            {.Layer = std::is_same_v<Config, DeathWarningConfig> ? ScreenType::Menu : ScreenType::UI_FX,
             .PausesGame = false});
        Frame();
    }
    // Presses the back key one frame after the screen opens, when it must not count as an answer
    // yet, and then waits a second until the buttons work. The caller has to clear said
    // beforehand, because the check compares the whole string.
    void Die() {
        const auto config = std::make_shared<DeathWarningConfig>();
        config->EndedCallback = Callback<bool>::Do([this](bool goOn) { said += goOn ? "on " : "end "; });
        Open("screens/DeathWarning", config, &DeathWarningConfig::EndedCallback);
        BackKey::Press();  // still meant for the fight
        EXPECT_EQ(said, "");
        Frame(8);
    }
    int Kits() { return wallet.GetItemCount(ConsumableItemType::RepairKit); }
    // Collects the callbacks in their order. A callback that comes twice shows up as repeated
    // text, so comparing the whole string also proves that it came once.
    std::string said;
};

TEST_F(TransitionTest, ARepairIsPaidOnce) {
    // Adds the difference, which gives exactly 2 kits whatever the inventory held before.
    Inventory().Consumables.AddItemToInventory(ConsumableItemType::RepairKit, 2 - Kits());
    Die();
    EXPECT_FALSE(Find("DeathWarning/Window/Content/Answers/Buy").IsActive());
    EXPECT_EQ(TimeManager::DeltaTime(), 0);
    // The place is looked up once and tapped twice before a frame runs, so the second tap comes
    // before the screen can close. One answer and one kit spent, 2 - 1 = 1, are the result.
    const auto pixel = *engine::ScreenReader::FindControl("Repair");
    engine::Input::Current().Tap(pixel);
    engine::Input::Current().Tap(pixel);
    Frame(4);
    EXPECT_EQ(said, "on ");
    EXPECT_EQ(Kits(), 1);

    said.clear();
    Die();
    EXPECT_TRUE(engine::ScreenReader::FindControl("GiveUp")) << "the buttons work again";
    // Giving up is held to the same rule: two presses, one answer, and the kit stays.
    BackKey::Press();
    BackKey::Press();
    Frame(2);
    EXPECT_EQ(said, "end ");
    EXPECT_EQ(Kits(), 1);
}

TEST_F(TransitionTest, WithoutAKitTheRepairCostsCrystals) {
    struct Shop : ClosedShops {
        void ShowNotEnoughCrystalls(double amount) override { missing = amount; }
        double missing = 0;
    } shop;
    Inventory().Consumables.AddItemToInventory(ConsumableItemType::RepairKit, -Kits());
    Inventory().Currencies.Crystals = 5;
    Die();
    EXPECT_FALSE(Find("DeathWarning/Window/Content/Answers/Repair").IsActive());
    Tap("Buy");
    // The repair costs 15 crystals, so with 5 at hand 10 are missing. After 20 more there are 25,
    // and 10 remain once it is paid.
    EXPECT_EQ(shop.missing, 10);
    EXPECT_EQ(said, "") << "without enough crystals the question isn't answered yet";
    Inventory().Currencies.Crystals += 20;
    Tap("Buy");
    EXPECT_EQ(said, "on ");
    EXPECT_EQ(wallet.Crystals(), 10);
    // Twelve more seconds pass, and the answered question must not be answered again.
    Frame(100);
    EXPECT_EQ(said, "on ");
}

TEST_F(TransitionTest, ClipsEndTheirScreens) {
    // Counts the frames until the screen calls back; the frame inside Open isn't included. The
    // limit of 100 ends the loop if no callback comes, and the next check then fails.
    const auto boss = [&](bool fast) {
        const auto config = std::make_shared<IncommingBossConfig>();
        config->EndedCallback = Callback<>::Do([this] { said += "!"; });
        config->FastMode = fast;
        Open("screens/BossIntroduction", config, &IncommingBossConfig::EndedCallback);
        int frames = 0;
        while (said.empty() && frames < 100) Frame(), ++frames;
        EXPECT_EQ(std::exchange(said, {}), "!");
        Frame(3);
        EXPECT_EQ(said, "");
        return frames;
    };
    const int slow = boss(false);
    // Fast mode takes half the time. Three frames of tolerance absorb the rounding to whole
    // frames, which doubling enlarges.
    EXPECT_NEAR(slow, 2 * boss(true), 3);

    LaunchShip();
    const auto respawn = std::make_shared<PlayerRespawnConfig>();
    respawn->ShowPlayerCallback = Callback<>::Do([this] { said += "ship "; });
    respawn->EndedCallback = Callback<>::Do([this] { said += "end"; });
    Open("screens/PlayerRespawn", respawn, &PlayerRespawnConfig::EndedCallback);
    // Open has already run one frame, so the ship is still hidden after 3 frames and shown by the
    // sixth; the end has come by the sixteenth, two seconds after opening.
    Frame(2);
    EXPECT_EQ(said, "") << "the ship is shown only after a delay";
    Frame(3);
    EXPECT_EQ(said, "ship ");
    Frame(10);
    EXPECT_EQ(said, "ship end");
}

}  // namespace
}  // namespace velmora::ui
