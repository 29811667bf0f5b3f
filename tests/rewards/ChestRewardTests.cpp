/*
 * Opens a chest over a menu, taps through its cards and takes the summary, checking that the
 * closing is reported. Rewards are set in the fixture's configuration before Open(); with none,
 * the first tap leads straight to the summary.
 */
#include "screens/Hud.h"
#include "screens/rewards/ChestRewardScreen.h"
#include "ui/OpenScreen.h"

using engine::Callback;
using enum velmora::ConsumableItemType;

namespace velmora::ui {
namespace {

struct ChestReward : Hud {
    ChestReward() {
        Show("screens/layers/Menu");
        Frame(2);
        chest->Box = engine::Assets::Load<engine::Template>("chests/GiftBox");
    }
    void Open() {
        chest->ClosedCallback = Callback<>::Do([this] { ++closed; });
        OpenScreen(ScreenReference<ChestRewardConfig>("screens/ChestReward"), chest,
                   &ChestRewardConfig::ClosedCallback);
        Frame(2);
    }
    /// Taps until that text is there, and returns how many taps it took.
    int TapUntil(const char* text) {
        // Looks before it taps, so a text already there costs 0 taps. After 20 vain taps it
        // returns -1, which matches no expected count.
        for (int taps = 0; taps < 20; ++taps, Frame(30)) {
            if (Shows(text)) return taps;
            Tap("ChestReward/ClickCatcher");
        }
        return -1;
    }
    std::shared_ptr<ChestRewardConfig> chest = std::make_shared<ChestRewardConfig>();
    int closed = 0;
};

TEST_F(ChestReward, EachMineralHasItsCardAndAllAreSummedUp) {
    Counter told(wallet.InventoryChanged);
    // The cards come in another order than this list: 24, then 0, then 7.
    chest->Rewards = {{Berium_Dust, 7}, {Radogen_Dust, 24}, {Gradon_Dust, 0}};
    for (int opening = 1; opening <= 2; ++opening) {
        Open();
        Tap("ChestReward/ClickCatcher");
        Tap("ChestReward/ClickCatcher");  // it is opening already
        Frame(30);
        EXPECT_TRUE(Shows("24")) << engine::ScreenReader::Describe();
        Tap("ChestReward/ClickCatcher");
        Tap("ChestReward/ClickCatcher");  // taken already
        Frame(30);
        EXPECT_FALSE(Shows("7")) << "the second card shows 0 gradon dust; the 7 berium dust come third";
        // One tap leads from the 0 to the 7, the next to the summary.
        EXPECT_EQ(TapUntil("Your reward!"), 2);
        EXPECT_TRUE(Shows("Berium dust") && Shows("Radogen dust"));
        EXPECT_FALSE(Shows("Radogen shard"));
        // Three rewards make three changes, the 0 included. The second opening expects 3 again,
        // not 6.
        EXPECT_EQ(told.Take(), 3);
        Tap("ChestRewardSummary/Window/Take");
        Frame(20);
        EXPECT_EQ(closed, opening);
        EXPECT_EQ(ScreenController::MenuInstance()->ScreenCount(), 0);
    }
}

TEST_F(ChestReward, AnEmptyChestIsSummedUpAtOnce) {
    Open();
    Tap("ChestReward/ClickCatcher");
    Frame(30);
    Tap("ChestRewardSummary/Window/Take");
    Frame(20);
    EXPECT_EQ(closed, 1);
}

}  // namespace
}  // namespace velmora::ui
