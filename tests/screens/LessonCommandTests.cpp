/*
 * Runs tutorial scripts written as JSON against the real HUD and checks what they do to buttons,
 * time, messages and markers, above all when a script is killed halfway. Begin parses the
 * commands, starts them in a MiniStateMachine and counts its completion; Pass then drives scripts
 * and world together. A script that needn't wait is finished before Begin returns, which is why
 * several tests check the count without running a frame. The last tests kill the authored lessons
 * at several points and read command records of older versions.
 */
#include <filesystem>

#include "combat/enemies/EnemyManager.h"
#include "combat/visuals/CameraMover.h"
#include "core/conditions/ConditionWorld.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/pools/PooledObjectManager.h"
#include "core/scene/AnimationEventReceiver.h"
#include "engine/EnumNames.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Canvas.h"
#include "level/LevelHud.h"
#include "rules/PlayerFacts.h"
#include "screens/Hud.h"
#include "screens/fight/TouchController.h"
#include "screens/hud/NotificationsPanelUI.h"
#include "script/CommandGroup.h"
#include "script/MiniStateMachine.h"
#include "script/StateCmdList.h"
#include "script/commands/HighlightUICmd.h"
#include "script/commands/TutorialPopupCmd.h"
#include "ui/ScreenController.h"
#include "ui/TutorialAwareButton.h"
#include "ui/TutorialGrayOut.h"
#include "ui/TutorialPopup.h"
#include "ui/TutorialTargetMarker.h"

using engine::Callback;
using engine::Object;

namespace velmora::statemachine {
namespace {

struct Lessons : Hud {
    Lessons() {
        EnemyManager::Instance().Reset();
        for (const char* layer : {"Menu", "Tutorial", "GrayOut"})
            Show(std::string("screens/layers/") + layer);
        Show("hud/FightLayer");
        Show("hud/Hud");
        Frame();
        // The time factor belongs to a singleton that outlives the test, so a pause left over from
        // an earlier one is lifted here.
        TimeManager::Instance().SetTimeFactor(1);
    }
    /// Begins a script. Its commands are authored as in a lesson; ' stands for ".
    std::shared_ptr<MiniStateMachine> Begin(std::string commands, Object* object = nullptr) {
        std::ranges::replace(commands, '\'', '"');
        engine::Faults faults;
        engine::Json::Fault mistake;
        engine::FieldReader reader("lesson", faults);
        StateCmdList list;
        // The brackets turn the commands into one array, so callers write them separated by
        // commas, without a list around them.
        const auto json = engine::Json::ParseAuthored("[" + commands + "]", mistake);
        EXPECT_TRUE(json);
        if (json) engine::FieldTraits<StateCmdList>::Read(list, *json, reader);
        // Mistakes in the authored fields fail the test by name instead of leaving a script that
        // quietly does less.
        for (const auto& fault : faults) ADD_FAILURE() << fault.what;
        auto run = MiniStateMachine::Create(list.Clone());
        if (object) run->Context().SetGameObject(*object, true, false);
        // Subscribed before Activate, because a script may complete inside that call. Killing a
        // running script raises the event as well, so ended counts finished and killed scripts
        // alike.
        run->CommandCompleted += Callback<MiniStateMachine&>::Do([this](MiniStateMachine&) { ++ended; });
        runs.push_back(run);
        run->Activate();
        return run;
    }
    // Scripts are updated first and the world follows with the same step of 0.125 s. Frame and Tap
    // alone don't advance the scripts begun here, so a timed Wait moves on in Pass only.
    void Pass(int frames) {
        while (frames-- > 0) {
            for (const auto& run : runs) run->Update(0.125f);
            Frame();
        }
    }
    int Messages() { return ScreenController::TutorialInstance()->ScreenCount(); }
    bool Has(const char* key) { return tutorial.ExistsTutorialKey(key); }

    std::vector<std::shared_ptr<MiniStateMachine>> runs;
    PlayerFacts facts;
    int ended = 0;
};

TEST_F(Lessons, AMessageHoldsTheScriptUntilItIsTapped) {
    Begin(
        "{ 'TutorialPopup': { 'PopupReference': 'screens/TutorialMessage', 'Wait': true } },"
        "{ 'SetTutorial': { 'Key': 'READ', 'BoolVal': true } }");
    Pass(10);
    EXPECT_EQ(Messages(), 1);
    EXPECT_FALSE(Has("READ"));
    // The click goes straight to the message's own button, and no frame runs before the key is
    // checked.
    static_cast<TutorialPopup*>(ScreenController::TutorialInstance()->CurrentScreen())->ClickCatcher->Click();
    EXPECT_TRUE(Has("READ")) << "the script goes on in the frame of the tap";
    Pass(5);
    EXPECT_EQ(Messages(), 0);

    // The plain string is a short form of the popup command and doesn't wait for a tap. The script
    // closes the message itself after one second: it is still there after 5 frames and gone after
    // 15.
    const std::string open = "{ 'TutorialPopup': 'screens/TutorialMessage' }, { 'Wait': 1 }";
    Begin(open + ", { 'TutorialPopup': { 'ActionType': 'Pop' } }");
    Pass(5);
    EXPECT_EQ(Messages(), 1);
    Pass(10);
    EXPECT_EQ(Messages(), 0);
    EXPECT_EQ(ended, 2);

    Begin("{ 'TutorialPopup': { 'PopupReference': 'screens/TutorialMessage', 'Wait': true } }")->Kill();
    Pass(20);
    EXPECT_EQ(Messages(), 0) << "killing a script closes its message";
    Begin("{ 'TutorialPopup': { 'PopupReference': 'hud/Hud', 'Wait': true } }");
    // The HUD isn't a tutorial message, so nothing can be shown. The count is 2 finished scripts,
    // the killed one and this one.
    EXPECT_EQ(ended, 4) << "the script doesn't wait for a message that can't be shown";
}

TEST_F(Lessons, ButtonsAreBlockedAndSetFreeAgain) {
    const std::string lesson =
        "{ 'Wait': 1 }, { 'BlockButtons': ['UPGRADE_BUTTON'] }, { 'WaitForButton': 'UPGRADE_BUTTON' },"
        "'UnblockButtons'";
    Begin(lesson);
    // Ten frames are 1.25 s, enough to get past the Wait and into the block.
    Pass(10);
    EXPECT_FALSE(tutorial.IsButtonAllowed("ABILITY_MENU_BUTTON"));
    // The script waits for the other button, so this tap must not end it.
    Tap("Bottom/Abilities");
    EXPECT_EQ(ended, 0);
    Tap("Bottom/Upgrades");
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(tutorial.IsButtonAllowed("ABILITY_MENU_BUTTON"));
    // Clears the menu screens that the tap may have opened before the script is begun again.
    ScreenController::MenuInstance()->ClearScreens();

    // After 0 frames the script is still in its Wait, after 10 it waits for the button with the
    // others blocked.
    for (const int frames : {0, 10}) {  // before the block, and under it
        const auto run = Begin(lesson);
        Pass(frames);
        run->Kill();
        EXPECT_TRUE(tutorial.IsButtonAllowed("ABILITY_MENU_BUTTON"));
        // A wait that survived the kill would react to this click. The count stays at 3: one
        // script finished and two killed.
        tutorial.SimulateButtonClick("UPGRADE_BUTTON");
    }
    EXPECT_EQ(ended, 3);
}

TEST_F(Lessons, AKilledScriptLeavesNothingLocked) {
    Object& eye = Object::Create("Mover");
    eye.Add<CameraMover>();
    // The infinite Wait keeps the script in the middle, with time stopped, the button highlighted
    // and the screen dark. The commands behind it undo all this and are reached through the kill
    // alone.
    const std::string lesson =
        "{ 'ChangeGameState': 'PauseGame' }, { 'HighlightUI': { 'ButtonName': 'UPGRADE_BUTTON', 'Highlight': "
        "true } },"
        "{ 'GrayOut': { 'Action': 'Set', 'ObjectId': 'UPGRADE_BUTTON', 'top': 10, 'left': 20, 'right': 30, "
        "'bottom': 40 } },"
        "{ 'GrayOut': 'FadeIn' }, { 'Wait': { 'Infinite': true } },"
        "{ 'GrayOut': 'FadeOut' }, { 'HighlightUI': { 'ButtonName': 'UPGRADE_BUTTON', 'Highlight': false } },"
        "{ 'ChangeGameState': 'ResumeGame' }, { 'SetTutorial': { 'Key': 'TOLD', 'DataType': 'Timestamp' } }";
    const auto run = Begin(lesson);
    Pass(10);
    const TutorialGrayOut& darkness = *TutorialGrayOut::Instance();
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
    EXPECT_EQ(darkness.GetState(), TutorialGrayOut::State::On);
    const auto button = engine::Rectangle::Find(&Find("Bottom/Upgrades"))->OnScreen();
    const auto bright = darkness.Center->OnScreen();
    // The bright part is the button's rectangle widened by the authored margins, here 10 at the
    // top and 40 at the bottom. They are given in canvas units, so the scale factor turns them
    // into pixels.
    EXPECT_FLOAT_EQ(bright.to.y - button.to.y, 10 * engine::Canvas::ScaleFactor());
    EXPECT_FLOAT_EQ(button.from.y - bright.from.y, 40 * engine::Canvas::ScaleFactor());

    run->Kill();
    // The kill starts the fade-out but doesn't finish it at once, so the darkness gets a little
    // over a second to reach Off.
    Pass(10);
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
    EXPECT_EQ(darkness.GetState(), TutorialGrayOut::State::Off);
    // The key was written as a timestamp, so it is looked up as a DateTime.
    EXPECT_TRUE(tutorial.ExistsTutorialKey<engine::DateTime>("TOLD"))
        << "a killed lesson still sets its key, or it would begin again";
}

TEST_F(Lessons, AHighlightedButtonShinesUntilItIsTapped) {
    for (const auto& [id, path] : {std::pair{"DARK_MATTER_SHOP_BUTTON", "Top/DarkMatterShop"},
                                   {"MISSILE_BLAST_BUTTON", "Hud/MissileBlast"}}) {
        SCOPED_TRACE(id);
        Begin("{ 'HighlightUI': { 'ButtonName': '" + std::string(id) +
              "', 'Highlight': true, 'DisableOnClick': true } }");
        const auto* shine = Find(path).Get<TutorialAwareButton>()->HighlightObject.Get();
        // Has to be an ASSERT, since the lines below use the pointer.
        ASSERT_TRUE(shine);
        Frame(2);
        EXPECT_TRUE(shine->State() && shine->Owner().IsActive());
        Find(path).Get<engine::Button>()->Click();
        EXPECT_FALSE(shine->State());
    }
}

TEST_F(Lessons, ARingFollowsTheEnemyUntilItIsTakenAway) {
    const auto target = AuthorTemplate("Target", R"({
        "layer": "Enemy", "Prefetchable": { "Id": "Target" }, "Enemy": {}, "Collider": { "Radius": 1 } })");
    // The marker looks for its target by object name, so the name is read from the pooled object
    // itself rather than taken from the template.
    const std::string name = PooledObjectManager::Instance().GetObject(target, {0, 0, 20})->Name();
    const auto rings = [&] { return Find("FightLayer/Markers").Children().size(); };
    const std::string on =
        "{ 'HighlightObject': { 'Marker': 'overlays/TargetMarker', 'Highlight': true, 'TargetName': '";
    const std::string off = "{ 'HighlightObject': { 'Highlight': false } }";
    // Without an object of that name no ring appears, and the script still runs through.
    Begin(on + "Nobody' } }," + off);
    EXPECT_EQ(rings(), 0);
    const auto run = Begin(on + name + "' } }, { 'Wait': 1 }," + on + name + "' } }, { 'Wait': 2 }," + off);
    Pass(2);
    EXPECT_EQ(rings(), 1);
    // By now 2 seconds have passed. The second ring came after the first Wait of one second, and
    // the next Wait lasts until about second 3, so the kill below falls between showing and
    // removing.
    Pass(14);
    EXPECT_EQ(rings(), 1) << "the second ring replaces the first";
    run->Kill();
    // Gives the ring a second to disappear, because it needn't be gone in the frame of the kill.
    Pass(8);
    EXPECT_EQ(rings(), 0) << "killing the script removes its ring";
}

TEST_F(Lessons, AnAnimationSaysWhenTheScriptGoesOn) {
    Object& boss = Object::Create("Boss");
    Object& body = Object::Create("Body", &boss);
    body.Add<engine::Animator>();
    const std::string roar = "{ 'TriggerAnimator': { 'Trigger': 'roar', 'Wait': true, 'Event': 'done' } }";
    // The script is tied to Boss while the Animator sits on its child Body, so the command has to
    // search below its object.
    Begin(roar, &boss);
    EXPECT_EQ(ended, 1) << "without an AnimationEventReceiver the script doesn't wait";
    auto& receiver = body.Add<AnimationEventReceiver>();
    Begin(roar, &boss);
    // An event of another name leaves the script waiting; the authored one ends the wait within
    // the call.
    receiver.onAnimationEvent("begun");
    EXPECT_EQ(ended, 1);
    receiver.onAnimationEvent("done");
    EXPECT_EQ(ended, 2);
    // This script has neither an object nor a Wait and completes at once.
    Begin("{ 'TriggerAnimator': 'roar' }");
    EXPECT_EQ(ended, 3);
}

TEST_F(Lessons, CommandsWithoutTheirTargetAreSkipped) {
    const std::string notify =
        "{ 'Notification': { 'Action': 'Show', 'Notification': 'TutorialNotification' } }";
    // No ship was launched and no sector runs, so most of these commands have nothing to act on.
    // The single completion is checked without a Pass: a skipped command takes no time, not even
    // the camera movement with its 2 seconds.
    Begin(
        "{ 'ChangeGameState': 'DisableSectorJump' }, { 'ChangeGameState': 'TriggerBoss' }, { 'PlayerAction': "
        "'ShootRocket' },"
        "{ 'PlayerAction': 'DeactivateMG' }, { 'Camera': { 'CmdType': 'TweenCameraPos', 'Position': [0, 1, "
        "0], 'Duration': 2 } },"
        "{ 'Wallet': { 'Action': 'AddDiamonds', 'Amount': 100 } }, { 'TriggerGroup': 'waves/DroneArc' }," +
        notify);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(wallet.GetCurrency(Currency::Crystals), 0);
}

TEST_F(Lessons, EachKindOfNoticeHasItsOwnIcon) {
    auto& panel = *Find("Hud/Notifications").Get<ui::NotificationsPanelUI>();
    std::string_view tapped;
    panel.NotificationClicked +=
        Callback<NotificationType>::Do([&](NotificationType type) { tapped = engine::EnumName(type); });
    // Walks through the enum by number until a value has no name, so a new kind is tested without
    // a change here. This needs values that follow each other from 0.
    for (int number = 0; !engine::EnumName(NotificationType{number}).empty(); ++number) {
        const NotificationType type{number};
        SCOPED_TRACE(engine::EnumName(type));
        panel.AddNotification(type, false);
        Frame(2);
        ASSERT_EQ(panel.Owner().Children().size(), 1u);
        // The path is built from the icon's own name, since each kind brings its own object.
        // Removing it below keeps the count at one for the next kind.
        Tap(("Notifications/" + panel.Owner().Children()[0]->Name()).c_str());
        EXPECT_EQ(tapped, engine::EnumName(type));
        panel.RemoveNotification(type);
        Frame();
    }
}

TEST_F(Lessons, ANotificationIconReportsItsTaps) {
    const auto notify = [&](const std::string& action) {
        Begin("{ 'Notification': { 'Action': '" + action + "', 'Notification': 'Mailbox' } }");
        Frame();
    };
    auto& panel = *Find("Hud/Notifications").Get<ui::NotificationsPanelUI>();
    std::string tapped;
    panel.NotificationClicked +=
        Callback<NotificationType>::Do([&](NotificationType type) { tapped += engine::EnumName(type); });
    notify("Show");
    // Showing the same notice twice must not add a second icon.
    notify("Show");
    EXPECT_EQ(panel.Owner().Children().size(), 1u);
    panel.SetCount(NotificationType::Mailbox, 7);
    // There is no icon for this kind, so its count has nowhere to go and must leave the 7 alone.
    panel.SetCount(NotificationType::RaffleWheel, 9);
    EXPECT_TRUE(Shows("7"));
    // The icons obey the tutorial's block like other buttons: the tap is swallowed and not
    // reported later.
    tutorial.BlockButtons();
    Tap("Notifications/Mail");
    EXPECT_EQ(tapped, "");
    tutorial.UnblockButtons();
    Object& hud = panel.Owner();
    hud.SetActive(false);
    hud.SetActive(true);
    Frame(2);
    Tap("Notifications/Mail");
    EXPECT_EQ(tapped, "Mailbox") << "the icon still works after the HUD was hidden and shown again";

    Object& button = Object::Create("Event");
    panel.AddEventNotificationUI("Halloween", button);
    EXPECT_EQ(panel.Owner().Children()[0].get(), &button) << "events stand above the icons";
    notify("Hide");
    EXPECT_EQ(panel.Owner().Children().size(), 1u);
    // Removing hands back the very object that was added and takes it out of the panel; a second
    // call finds nothing and returns null.
    EXPECT_EQ(panel.RemoveEventNotification("Halloween"), &button);
    EXPECT_EQ(panel.RemoveEventNotification("Halloween"), nullptr);
    EXPECT_TRUE(panel.Owner().Children().empty());
}

TEST_F(Lessons, AssignedAbilitiesAreTold) {
    std::string told;
    abilities.AbilityAssigned += Callback<int, const PlayerShipAbilityConfig*>::Do(
        [&](int slot, const PlayerShipAbilityConfig* ability) {
            // A null ability means that the slot was emptied, which is what the second command
            // does by naming a slot without an ability.
            told += std::to_string(slot) + (ability ? ability->Id : "-") + " ";
        });
    Begin(
        "{ 'AssignAbility': { 'Slot': 1, 'Ability': 'Config/Abilities/Bomb_Bomb' } }, { 'AssignAbility': { "
        "'Slot': 1 } }");
    EXPECT_EQ(told, "1Bomb_Bomb 1- ");
}

/// A sector in which the fight goes on.
struct Fighting : engine::Living, LevelWorld {
    // Registers itself as the current level world, so a local variable in a test is enough to
    // supply these answers. It has to live as long as the lessons run.
    Fighting() { Current = this; }
    std::optional<LevelState> SectorState() const override { return LevelState::LevelEnemies; }
    int32_t RepairsUsed() const override { return 0; }
    std::string AbilityInSlot(int32_t) const override { return {}; }
};

TEST_F(Lessons, EachLessonCanBeKilledAtAnyPoint) {
    const Fighting level;
    Object::Create("Touch").Add<ui::TouchController>();
    int taught = 0;
    // Reads the folder instead of a list of names, so a newly authored lesson is tested as soon as
    // its file is there.
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/assets/templates/tutorials")) {
        if (!file.is_regular_file()) continue;
        const std::string lesson = "tutorials/" + file.path().stem().string();
        ++taught;
        // The kill comes after 0, 0.125, 1, 5 and 12.5 seconds, to catch a lesson before its first
        // frame as well as deep inside a wait.
        for (const int frames : {0, 1, 8, 40, 100}) {
            SCOPED_TRACE(lesson + " after " + std::to_string(frames) + " frames");
            auto& group = *engine::Assets::Load<engine::Template>(lesson)->Instantiate().Get<CommandGroup>();
            group.Activate();
            // The group is a component in the world and is updated by it, so Frame is enough here
            // where the scripts from Begin need Pass.
            Frame(frames);
            group.Kill();
            group.Owner().Destroy();
            // Two seconds for fades and closing messages before the checks. The lesson object is
            // already destroyed, so the cleaning up must not depend on it.
            Frame(16);
            EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
            EXPECT_EQ(TutorialGrayOut::Instance()->GetState(), TutorialGrayOut::State::Off);
            EXPECT_TRUE(tutorial.IsButtonAllowed("ABILITY_MENU_BUTTON"));
            EXPECT_TRUE(engine::ScreenReader::FindControl("Bottom/Abilities"))
                << "the lesson leaves nothing that covers the button";
            ScreenController::TutorialInstance()->ClearScreens();
        }
    }
    // Guards against a loop that passes because it found hardly any files.
    EXPECT_GE(taught, 8);
}

TEST(LessonRecords, OlderOnesAreStillRead) {
    const auto read = [](StateCmdType kind, SerializableData record) {
        auto command = lookupStateCmd(kind);
        command->Deserialize(record);
        return command;
    };
    // Fills one and the same layout and changes just the version number, then writes the result as
    // id, wait and action type. A field that wasn't read shows its default.
    const auto popup = [&](int version) {
        SerializableData record(version);
        record.PushObject(nullptr);
        record.PushBool(true);
        record.PushInt(1);
        for (const char* part : {"guid", "path", "id"}) record.PushString(part);
        const auto command = read(StateCmdType::TutorialPopup, record);
        const auto& found = static_cast<const TutorialPopupCmd&>(*command);
        return found.PopupReference.PrefetchableId() + (found.Wait ? " waits " : " ") +
               std::to_string(static_cast<int>(found.ActionType));
    };
    // Version 1 takes the flag and the action type but no id; versions 2 and 3 take the id as
    // well.
    EXPECT_EQ(popup(1), " waits 1");
    EXPECT_EQ(popup(2), "id waits 1");
    EXPECT_EQ(popup(3), "id waits 1");
    // Version 4 doesn't read this layout: the id is missing, the wait is off and the action type
    // is 0.
    EXPECT_EQ(popup(4), " 0");

    SerializableData highlight(1);
    highlight.PushString("SHOP");
    highlight.PushBool(true);
    highlight.PushBool(true);
    const auto command = read(StateCmdType::HighlightUI, highlight);
    EXPECT_TRUE(static_cast<const HighlightUICmd&>(*command).Highlight);
    // Both flags were stored as true, yet a version 1 record must not switch this one on.
    EXPECT_FALSE(static_cast<const HighlightUICmd&>(*command).DisableOnClick);
}

}  // namespace
}  // namespace velmora::statemachine
