/*
 * Checks how scripts that play the game are read and carried out. Loading refuses a script with an
 * unclear command and names its line, so such a play never begins, and a step that fails while
 * playing ends the play with an error code.
 */
#include "app/ScriptPlayer.h"

#include <gtest/gtest.h>

#include "support/TestPlatform.h"

namespace velmora {
namespace {

// Finds nothing, shows nothing and can't save a picture. The rest does just enough for a script to
// run without a game.
struct StageWithFullDisk : ScriptStage {
    std::optional<glm::vec2> FindControl(const std::string&) override { return std::nullopt; }
    bool ShowsText(const std::string&) override { return false; }
    std::string TextOf(const std::string&) override { return {}; }
    std::string DescribeScreen() override { return {}; }
    std::string DescribeState() override { return {}; }
    std::string DescribeFrames() override { return {}; }
    void Play(float) override {}
    void Watch(float) override {}
    std::string Diary() override { return {}; }
    int Sector() override { return 1; }
    glm::vec2 ToPixels(glm::vec2 reference) override { return reference; }
    bool SavePicture(const std::string&) override { return false; }
    void Resize(glm::ivec2) override {}
    void StayInBackground(double) override {}
};

struct ScriptTest : testing::Test {
    bool Load(const std::string& text) {
        engine::TheFiles().Write("script", engine::BytesOf(text));
        // Each call makes a new player, so no commands of the script before are left.
        return player.emplace().Load(engine::TheFiles().PathOf("script"), fault);
    }
    TestPlatform platform;
    std::optional<ScriptPlayer> player;
    std::string fault;
};

TEST_F(ScriptTest, AnUnclearCommandIsRefusedBeforeThePlayBegins) {
    for (const char* good :
         {"wait 0.5", "tap Shop/Buy", "tap 540 960", "until \"Two words\" 3", "print state", "# a remark",
          "type \"\"", "play 60", "watch 60", "reach 12 900", "print diary"})
        EXPECT_TRUE(Load(good)) << fault;
    for (const char* bad : {"dance", "wait", "wait long", "wait 1.2.3", "until \"Two words\"", "tap 540 high",
                            "print money", "quit now", "play", "reach 12"}) {
        EXPECT_FALSE(Load(std::string("wait 1\n") + bad)) << bad;
        EXPECT_NE(fault.find("script:2: "), std::string::npos) << fault;
    }
}

TEST_F(ScriptTest, APictureThatCannotBeSavedEndsThePlay) {
    ASSERT_TRUE(Load("shot here.png\nquit"));
    StageWithFullDisk stage;
    testing::internal::CaptureStderr();
    // The result 1 comes from the failed picture, before quit has its turn.
    EXPECT_EQ(player->Update(stage, 0), 1);
    EXPECT_NE(testing::internal::GetCapturedStderr().find("here.png"), std::string::npos);
}

}  // namespace
}  // namespace velmora
