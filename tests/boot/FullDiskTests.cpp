// The running game on a full disk. What can't be booked waits until there is room.

#include "boot/StartedGame.h"
#include "engine/Assets.h"
#include "engine/ui/ScreenReader.h"
#include "gamedb/model/Inventory.h"
#include "level/LevelContext.h"
#include "level/TransitionConfigs.h"
#include "rules/AchievementManager.h"
#include "rules/EventConfigManager.h"
#include "rules/FlyingChestManager.h"
#include "rules/GameProgressManager.h"
#include "rules/TutorialManager.h"
#include "screens/events/EventScreen.h"
#include "screens/friends/FriendEntryUI.h"
#include "ui/OpenScreen.h"

namespace velmora {
namespace {

struct FullDisk : StartedGame {
    FullDisk() { ConsentAndPlay(); }

    void GoTo(LifecycleState state, const char* scene) {
        Life().switchState(state);
        Until([&] { return world.SceneName() == scene; });
    }
    void FillDisk() {
        files.LimitRoom(0);
        database.CheckDiskSpace();
    }
    // The limit has to end before the check, or the database would look at a disk that is still
    // full.
    void MakeRoom() {
        files.EndLimit();
        database.CheckDiskSpace();
    }
};

TEST_F(FullDisk, ANewRankWaitsAndTheFightBegins) {
    GoTo(LifecycleState::Hangar, "hangar");
    Statistics().kills.enemies = 50;
    // The hangar is reached while there is still room. From here on, what the 50 kills unlock
    // can't be booked.
    files.LimitRoom(0);
    GoTo(LifecycleState::Level, "main");
    Until([] {
        const LevelContext* level = LevelContext::Instance();
        return level && level->State() == LevelState::LevelEnemies;
    });
    const AchievementManager& achievements = AchievementManager::Instance();
    // HasUnlocked names the rank for as long as it isn't booked. SectorProgressChanged is the next
    // occasion to book it, and then nothing is left to name.
    EXPECT_EQ(achievements.HasUnlocked(), AchievementType::Enemies_Killed);
    MakeRoom();
    GameProgressManager::Instance().SectorProgressChanged();
    EXPECT_EQ(achievements.HasUnlocked(), AchievementType::None);
}

TEST_F(FullDisk, ALessonThatCantBeSavedDoesNotRepeatAtOnce) {
    /// A lesson that ends at once, and doesn't come again once its key is stored.
    struct Lesson : engine::Living, ITutorialGroups {
        engine::Ref<engine::Object> CreateNext() override {
            // While the key can't be stored, this goes on offering the lesson, so TutorialManager
            // has to hold it back.
            if (TutorialManager::Instance().ExistsTutorialKey("TAUGHT")) return nullptr;
            return &engine::Object::Create("Lesson");
        }
        void Activate(engine::Object&, engine::Callback<> completed) override {
            ++begun;
            TutorialManager::Instance().SetTutorialKey("TAUGHT", true);
            completed();
        }
        int begun = 0;
    } lesson;
    TutorialManager& tutorial = TutorialManager::Instance();
    tutorial.Reset();
    ITutorialGroups::Current = &lesson;
    files.LimitRoom(0);
    for (int i = 0; i < 3; ++i) tutorial.TriggerTutorial();
    EXPECT_EQ(lesson.begun, 1);
    MakeRoom();
    // With room, the first trigger begins the lesson again and stores the key. The other two get
    // null from CreateNext, so the count goes from 1 to 2 and stays there.
    for (int i = 0; i < 3; ++i) tutorial.TriggerTutorial();
    EXPECT_EQ(lesson.begun, 2);
}

TEST_F(FullDisk, PlayedTimeIsMarkedOnceThereIsRoom) {
    const auto mark = [] { return TutorialManager::Instance().GetTutorialKey("PROGRESS_TIME_TRACKING", 0); };
    Statistics().progress.LastSessionStart = {};
    // 65 is past the mark at 60, so 60 is due as soon as it can be saved.
    Statistics().progress.PlayTime = 65;
    files.LimitRoom(0);
    Frames();
    // Counting starts after a first frame on the full disk. Fewer than 20 changes in 60 frames is
    // less than one in three frames.
    const int changes = files.Changes();
    Frames(60);
    EXPECT_LT(files.Changes() - changes, 20) << "saving the mark isn't retried in each frame";
    EXPECT_EQ(mark(), 0);
    MakeRoom();
    Frames();
    EXPECT_EQ(mark(), 60);
}

TEST_F(FullDisk, TheNextChestIsDrawnOnceThereIsRoom) {
    FlyingChestManager& chests = FlyingChestManager::Instance();
    Statistics().chests.CurrentChestId = std::nullopt;
    files.LimitRoom(0);
    EXPECT_FALSE(chests.CurrentChest());
    // The call above has already tried to draw a chest and failed. The 60 calls below must leave
    // the files alone.
    const int changes = files.Changes();
    for (int frame = 0; frame < 60; ++frame) EXPECT_FALSE(chests.CurrentChest());
    EXPECT_EQ(files.Changes(), changes) << "saving the chest isn't retried in each frame";
    MakeRoom();
    EXPECT_TRUE(chests.CurrentChest());
}

TEST_F(FullDisk, NoOtherReasonIsShownForWhatAFullDiskRefuses) {
    std::set<std::string> shown;
    // The callback writes to `shown` by reference and is kept in a variable, so that the same one
    // can be taken off before the set is gone.
    const auto note = engine::Callback<const std::string&>::Do(
        &Life(), [&](const std::string& screen) { shown.insert(screen); });
    ScreenController::ScreenShown += note;

    Inventory().friends.AcceptIncomingInvite("Ben");
    engine::Object& friends = engine::Assets::Load<engine::Template>("screens/Friends")->Instantiate();
    friends.Get<IScreen>()->Init(nullptr);
    friends.Get<IScreen>()->Show(true);
    auto* ben = friends.GetInChildren<ui::FriendEntryUI>();
    ASSERT_TRUE(ben);
    FillDisk();
    ben->GiftClicked(*ben);
    Frames(10);
    EXPECT_FALSE(shown.contains("MaxGift"));
    MakeRoom();
    ben->GiftClicked(*ben);
    // The first gift goes through and the second meets the limit, which also shows that MaxGift
    // would have been noticed above.
    ben->GiftClicked(*ben);
    Frames(10);
    EXPECT_TRUE(shown.contains("MaxGift"));
    friends.Destroy();
    ScreenController::MenuInstance()->ClearScreens();
    Frames(60);

    FillDisk();
    // With 500 crystals, a lack of them would be the wrong reason. The disk stays full from here
    // to the end of the test.
    Inventory().Currencies.Crystals = 500;
    OpenScreen(ScreenReference<DeathWarningConfig>("screens/DeathWarning"),
               std::make_shared<DeathWarningConfig>(), &DeathWarningConfig::EndedCallback);
    Frames(90);
    engine::Object& warning = ScreenController::MenuInstance()->CurrentScreen()->Owner();
    warning.Find("Window/Content/Answers/Buy")->Get<engine::Button>()->Click();
    Frames(10);
    EXPECT_FALSE(shown.contains("NotEnoughCrystals"));
    ScreenController::MenuInstance()->ClearScreens();
    Frames(60);

    OpenScreen(ScreenReference<SimpleScreenConfig>("screens/UpgradeMenuWithoutHull"));
    Frames(60);
    // Both purchases fail on the full disk, but only 0 credits is a lack of credits, so only that
    // pass shows the text.
    for (const double credits : {1e9, 0.0}) {
        Inventory().Currencies.Credits = credits;
        Click("Unlocked/Upgrade");
        Frames(10);
        EXPECT_EQ(engine::ScreenReader::Shows("Not enough credits"), credits == 0);
    }
    ScreenController::MenuInstance()->ClearScreens();
    Frames(60);

    const auto& events = EventConfigManager::Instance().EventConfigs();
    const auto event = *std::ranges::find_if(events, [](const auto& config) { return config->IsActive(); });
    // Likewise, 500 keys that can't be spent leave the flash off, and 0 keys turn it on.
    for (const int keys : {500, 0}) {
        Inventory().Consumables.SetItemCount(event->Token, keys);
        ui::OpenEventScreen(event, event->ChestScreen);
        Frames(60);
        Click("ChestScreen/Take");
        EXPECT_EQ(world.FindObject("ChestScreen/Keys/Flash")->IsActive(), keys == 0);
        Frames(200);
    }
    ScreenController::ScreenShown -= note;
}

}  // namespace
}  // namespace velmora
