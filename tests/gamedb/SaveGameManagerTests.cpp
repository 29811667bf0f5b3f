/*
 * Drives the scheduler by hand with time steps, pauses and an exit. Each callback appends its
 * letter to one string, which thus shows both how often and in which order they ran.
 */
#include "gamedb/SaveGameManager.h"

#include <gtest/gtest.h>

#include <string>

namespace velmora::savegame {
namespace {

class SaveScheduler : public testing::Test {
protected:
    SaveGameManager::SaveCallback Note(const char* what) {
        return SaveGameManager::SaveCallback::Do([this, what] { done += what; });
    }
    SaveGameManager scheduler;
    std::string done;
};

TEST_F(SaveScheduler, SavesEveryTenSecondsOfPlay) {
    scheduler.AddAutoSaveCallback(Note("a"));
    scheduler.AddSuspendCallback(Note("s"));
    scheduler.Update(9.99f);
    EXPECT_EQ(done, "");
    scheduler.Update(0.02f);
    EXPECT_EQ(done, "a");
    // Time left over is carried on: 10.01 - 10 + 25 = 25.01, one save leaves 15.01, the first
    // empty frame saves again and leaves 5.01.
    scheduler.Update(25);
    EXPECT_EQ(done, "aa") << "one long frame saves once";
    for (int frame = 0; frame < 3; ++frame) scheduler.Update(0);
    EXPECT_EQ(done, "aaa");
}

TEST_F(SaveScheduler, PausingRunsEverythingInItsOrder) {
    const auto autoSave = Note("a");
    scheduler.AddSuspendCallback(Note("s"));
    scheduler.AddAutoSaveCallback(autoSave);
    scheduler.AddAutoSaveCallback(autoSave);
    scheduler.AddPrioritySuspendCallback(Note("p"));
    scheduler.AddDelayedStoreJob(SaveGameAspect::Ship, Note("x"), 60);
    // This job replaces x, as both are for Ship, and pausing runs it long before its 60 seconds.
    scheduler.AddDelayedStoreJob(SaveGameAspect::Ship, Note("j"), 60);
    scheduler.OnApplicationPause(true);
    EXPECT_EQ(done, "jpaas");
    scheduler.OnApplicationPause(false);
    // Takes out one of the two equal entries, so the exit adds a single a.
    scheduler.RemoveAutoSaveCallback(autoSave);
    scheduler.OnExit();
    EXPECT_EQ(done, "jpaaspas");
}

TEST_F(SaveScheduler, AJobRunsOnceWhenItIsDue) {
    scheduler.AddDelayedStoreJob(SaveGameAspect::Ship, Note("j"), 1);
    scheduler.Update(0.5f);
    EXPECT_EQ(done, "");
    scheduler.Update(0.5f);
    scheduler.Update(0.5f);
    EXPECT_EQ(done, "j");
}

}  // namespace
}  // namespace velmora::savegame
