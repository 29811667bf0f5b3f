// The research trees, used by finger, with a backend that says nothing but the time.

#include <httplib.h>

#include <set>
#include <thread>

#include "core/BackKey.h"
#include "core/config/ButtonTextCheck.h"
#include "core/texts/LanguageManager.h"
#include "engine/web/Web.h"
#include "online/ads/RewardedAdsManager.h"
#include "online/requests/NimbraService.h"
#include "rules/ResearchBookings.h"
#include "screens/ClosedShops.h"
#include "screens/Hud.h"
#include "screens/research/ResearchScreen.h"
#include "screens/research/TechtreeUpgradeScreen.h"

using engine::ScreenReader;
using engine::TimeSpan;
using Item = velmora::ConsumableItemType;

namespace velmora::ui {
namespace {

// A tiny web server on this machine that answers any GET request with nothing but a Date header,
// which is what the backend's time is taken from. The header is fixed, so every answer names the
// same moment, however far the test's clock has moved.
struct TimeServer {
    TimeServer() {
        server.Get(".*", [](const httplib::Request&, httplib::Response& answer) {
            answer.set_header("Date", "Mon, 02 Mar 2026 12:00:00 GMT");  // as on the clock of the test
        });
        server.set_keep_alive_max_count(1);  // so that it ends at once
        // The port is bound before the thread starts, so its number is known to the test as soon
        // as the constructor has returned.
        port = server.bind_to_any_port("127.0.0.1");
        // listen_after_bind blocks until the server is stopped, so it needs a thread of its own.
        thread = std::thread([this] { server.listen_after_bind(); });
    }
    ~TimeServer() {
        // Stopping comes first, because join would otherwise wait for a thread that never leaves
        // its listening loop.
        server.stop();
        thread.join();
    }
    httplib::Server server;
    int port;
    std::thread thread;
};

// An ad that is always available and never ends by itself: the callback is kept, and the test
// decides with answer(true) or answer(false) how and when the ad ends.
struct Ads : engine::Living, IAdLibrary {
    bool RewardedAdAvailable() const override { return true; }
    void ShowRewardedAd(engine::Callback<bool> callback) override { answer = std::move(callback); }
    int GetPriority() const override { return 1; }
    engine::Callback<bool> answer;
};

/// Shows every reward at once.
struct GenerousShops : ClosedShops {
    void ShowPremiumPurchasedFX(const std::shared_ptr<PremiumRewardConfig>&,
                                engine::Callback<> end) override {
        // The end is reported inside the call, so whatever follows the reward has happened by the
        // time the tap returns. The counter shows that the effect was really asked for.
        ++rewards;
        end();
    }
    void ShowNotEnoughCrystalls(double crystals) override { missing = crystals; }
    int rewards = 0;
    double missing = 0;
};

// Opens the game's HUD with a library of ads and shops that do nothing but keep notes. The backend
// stays silent until a test calls HearFromBackend.
struct ResearchTest : Hud {
    ResearchTest() {
        Statistics().progress.Dimension = 2;
        ads.RegisterAdLibrary(&library);
        Show("screens/layers/Menu");
        Show("hud/Hud");
        Frame(2);
    }
    // Lets the backend answer exactly one request. The server lives only as long as this call, so
    // afterwards the known time grows old while the test's clock moves on.
    void HearFromBackend() {
        TimeServer server;
        NimbraService& backend = NimbraService::Instance();
        backend.SetURL("http://127.0.0.1:" + std::to_string(server.port));
        bool isAnswered = false;
        backend.QueueRequest(
            "/", {}, RequestQueue::AnswerCallback::Do([&](int, const std::string&) { isAnswered = true; }));
        // Waits in steps of up to a hundredth of a second, at most 1000 of them, so a missing
        // answer fails after about ten seconds instead of hanging. The frames are short, so little
        // game time passes meanwhile.
        for (int i = 0; i < 1000 && !isAnswered; ++i) {
            engine::Web::Current().WaitForAnswer(0.01);
            engine::Web::Current().Update();
            Frame(1, 1.0f / 64);
        }
        ASSERT_TRUE(isAnswered);
    }
    void Open(const std::string& entry) {
        Tap("Top/Research");
        Frame(4);
        Tap(("Content/" + entry).c_str());
        Frame(4);
    }
    void Own(int count) {
        for (const auto item : {Item::Radogen_Dust, Item::Radogen_Shard, Item::Radogen_Core})
            Inventory().Consumables.SetItemCount(item, count);
    }
    // Moves the clock without running a frame. A screen that is open notices the new time only
    // when a Frame follows.
    void Wait(double seconds) { test.platform.clock.Advance(TimeSpan::FromSeconds(seconds)); }
    int Level(const char* entry) { return Ship().techtree.GetLevel(entry); }

    RewardedAdsManager ads;
    Ads library;
    GenerousShops shops;
};

// Compares the authored trees with the rules: one tree for a category, no entry twice, none left
// out, and every entry lower on the screen than what it needs.
TEST_F(ResearchTest, EverythingStandsInItsTreeBelowWhatItNeeds) {
    engine::Object& screen = Show("screens/Research");
    std::map<const TechtreeEntryConfig*, float> heights;
    std::set<ResearchCategory> categories;
    for (const auto* tree : screen.GetAllInChildren<TechtreeUI>()) {
        const auto entries = tree->Owner().GetAllInChildren<TechtreeEntryUI>();
        ASSERT_FALSE(entries.empty());
        const ResearchCategory category = entries.front()->Entry().Category;
        EXPECT_TRUE(categories.insert(category).second);
        for (const auto* entry : entries) {
            EXPECT_EQ(entry->Entry().Category, category) << entry->Entry().Id;
            // emplace doesn't replace an existing key, so a false result means that this entry has
            // been seen before, in this tree or in another.
            EXPECT_TRUE(heights.emplace(&entry->Entry(), entry->Owner().Position().y).second)
                << entry->Entry().Id << " is in the trees twice";
        }
    }
    // Counts the entries that the rules know, type by type, up to Defragmenter. An entry that no
    // tree shows makes this sum larger than the number of heights.
    size_t known = 0;
    for (int type = 0; type <= static_cast<int>(TechTreeModifierType::Defragmenter); ++type)
        known += techtree.GetByType(static_cast<TechTreeModifierType>(type)).size();
    EXPECT_EQ(heights.size(), known);
    for (const auto& [entry, height] : heights)
        for (const TechtreeLevel& level : entry->Levels) {
            EXPECT_GT(level.Duration, 0) << entry->Id;
            EXPECT_LE(level.Costs.size(), 3u) << entry->Id;
            EXPECT_LE(level.Parents.size(), 2u) << entry->Id;
            // A larger y is higher up, so what is needed first has to have the larger value.
            for (const auto& needed : level.Parents)
                EXPECT_GT(heights[needed.Parent.get()], height) << entry->Id;
        }
}

TEST_F(ResearchTest, NamesStandInLettersOfOneSizeInEachLanguage) {
    const engine::Object& screen = Show("screens/Research");
    for (size_t language = 0; language < kLanguageCount; ++language) {
        LanguageManager::SetLanguage(static_cast<SupportedLanguages>(language));
        for (const auto* tree : screen.GetAllInChildren<TechtreeUI>()) {
            // The trees share one window as tabs, so each is switched on before its texts are
            // compared.
            tree->Owner().SetActive(true);
            EXPECT_EQ(FindUnequalButtons(tree->Owner()), std::vector<std::string>())
                << kLanguageCodes[language];
        }
    }
    // The language is global state. Other tests look for English texts and would fail if the last
    // language stayed set.
    LanguageManager::SetLanguage(SupportedLanguages::EN);
}

TEST_F(ResearchTest, AClaimedResearchIsNoLongerMarkedAsComplete) {
    HearFromBackend();
    Own(20);
    Open("MG_Damage");
    Tap("Buttons/Start");
    EXPECT_EQ(wallet.GetItemCount(Item::Radogen_Dust), 15);
    EXPECT_FALSE(ScreenReader::FindControl("Buttons/Claim"));
    // The clock jumps 299 seconds, and the twelve frames after it cover the rest, so the open
    // window has to notice by itself that the research is complete.
    Wait(299);
    Frame(12);
    Tap("Buttons/Claim");
    EXPECT_EQ(Level("MG_Damage"), 1);
    EXPECT_TRUE(Shows("Level 1 of 8")) << ScreenReader::Describe();
    BackKey::Press();
    Frame(2);
    EXPECT_TRUE(ScreenReader::FindControl("Buttons/Start"))
        << "the window stays open until the new level's animation has ended";
    Frame(10);
    BackKey::Press();
    Frame(4);
    EXPECT_FALSE(ScreenReader::FindControl("Buttons/Start"));
    // The mark in the tree must go with the claim, although the tree was covered by the window
    // when that happened.
    EXPECT_FALSE(Find("Content/MG_Damage/Done").IsActive());
    EXPECT_TRUE(Shows("Level 1"));

    // A second research shows that the marks follow the entry that is being worked on and don't
    // stay with the first one.
    Tap("Content/Missile_Damage");
    Tap("Buttons/Start");
    BackKey::Press();
    Frame(4);
    EXPECT_TRUE(Find("Content/Missile_Damage/Working").IsActive());
    EXPECT_FALSE(Find("Content/MG_Damage/Working").IsActive());
}

TEST_F(ResearchTest, APictureThatWasLeftWhileItSwelledHasItsUsualSizeAgain) {
    HearFromBackend();
    Own(5);
    Open("MG_Damage");
    Tap("Buttons/Start");
    Wait(299);
    Frame(12);
    Tap("Buttons/Claim");
    // Without this check the test could pass although the picture never changed its size.
    ASSERT_NE(Find("ResearchEntry/Window/Content/Picture").LocalScale().x, 1) << "it swells at a new level";
    // The window is left through another button in the middle of the animation, so the animation
    // can't bring the picture back to its usual size by itself.
    Tap("Ways/Bosses");
    Frame(6);
    BackKey::Press();
    Frame(6);
    Open("MG_Damage");
    EXPECT_TRUE(Shows("Level 1 of 8")) << ScreenReader::Describe();
    EXPECT_EQ(Find("ResearchEntry/Window/Content/Picture").LocalScale().x, 1);
}

TEST_F(ResearchTest, CrystalsFinishItWithTheSecondTap) {
    const struct {
        double seconds, crystals;
    } prices[] = {{0, 0}, {600, 0}, {601, 5}, {3600, 25}, {7200, 50}};
    // The prices fit 25 crystals for an hour, rounded up, with the last ten minutes free: 601
    // seconds come to 4.17 and cost 5, and half an hour comes to 12.5 and costs 13.
    for (const auto& [seconds, crystals] : prices)
        EXPECT_EQ(ResearchBookings::SpeedUpCost(TimeSpan::FromSeconds(seconds)), crystals) << seconds;

    HearFromBackend();
    Own(20);
    Ship().techtree.AddLevel("MG_Damage", 1);
    Open("MG_Damage");
    Tap("Buttons/Start");  // for half an hour: 13 crystals
    // One crystal less than the price, so the shop must be told that exactly 1 is missing, and the
    // level must stay as it is.
    Inventory().Currencies.Crystals = 12;
    Tap("Finish");
    EXPECT_FALSE(ScreenReader::FindControl("SpeedUp/Watch"))
        << "the ad can't be chosen while the button asks for a second tap";
    Tap("Finish");
    EXPECT_EQ(shops.missing, 1);
    EXPECT_EQ(Level("MG_Damage"), 1);

    // Left in the middle of the question, it asks again the next time.
    Inventory().Currencies.Crystals = 20;
    Tap("Finish");
    BackKey::Press();
    Frame(4);
    Tap("Content/MG_Damage");
    Tap("Finish");
    // The question asked before the window was closed doesn't count: this first tap after
    // reopening costs nothing, and the next one takes 13 of the 20 crystals.
    EXPECT_EQ(Inventory().Currencies.Crystals, 20);
    Tap("Finish");
    EXPECT_EQ(Inventory().Currencies.Crystals, 7);
    EXPECT_EQ(shops.rewards, 1);
    EXPECT_EQ(Level("MG_Damage"), 2);
}

TEST_F(ResearchTest, WhoWatchedAnAdGetsTheTimeAlsoWhenTheScreenIsGone) {
    HearFromBackend();
    Own(20);
    Ship().techtree.AddLevel("MG_Damage", 1);
    Open("MG_Damage");
    Tap("Buttons/Start");
    Tap("SpeedUp/Watch");
    EXPECT_FALSE(ScreenReader::FindControl("SpeedUp/Watch"));
    // An ad that was broken off saves no time, but it gives the button back, so the player can try
    // again.
    library.answer(false);
    Frame();
    EXPECT_EQ(Level("MG_Damage"), 1);
    Tap("SpeedUp/Watch");
    // The window is closed while the ad is still running. The answer then has to finish the
    // research without the screen that asked for it, and without a tap on Claim.
    BackKey::Press();
    Frame(4);
    library.answer(true);
    EXPECT_EQ(Level("MG_Damage"), 2) << "an ad saves half an hour, which is all this research takes";
}

// Walks through the reasons in the order in which they hide each other: no connection, a missing
// parent, missing minerals, a busy laboratory. Each message stands alone until its cause is gone.
TEST_F(ResearchTest, ItSaysWhatIsMissingAndLeadsThere) {
    Open("Bomb_Damage");
    EXPECT_TRUE(Shows("Your researchers need a connection")) << "the backend never answered";
    HearFromBackend();
    Frame();
    EXPECT_TRUE(Shows("First you need Shaped charges, level 1."));
    Tap("Parent/Show");
    Frame(4);
    EXPECT_TRUE(Shows("You need more minerals"));
    Own(20);
    Frame();
    Tap("Buttons/Start");
    BackKey::Press();
    Frame(4);
    Tap("Content/MG_Damage");
    EXPECT_TRUE(Shows("One thing at a time"));
    // Leads to the research that is running, which is the one started above and still at level 0.
    Tap("Busy/Show");
    Frame(9);
    EXPECT_TRUE(Shows("Level 0 of 8"));
    EXPECT_TRUE(ScreenReader::FindControl("SpeedUp/Watch"));

    // Eleven minutes after the last answer the known time is too old to be relied on, so a
    // complete research can't be claimed before the backend is heard again.
    Wait(11 * 60);
    Frame();
    EXPECT_TRUE(Shows("Your researchers need a connection"));
    HearFromBackend();  // which thinks that it is still twelve o'clock
    Frame();
    EXPECT_TRUE(ScreenReader::FindControl("Buttons/Claim"));
    // Now the device is 16 minutes ahead of the backend, which still says twelve o'clock. A lead
    // of 11 minutes was accepted before, so the limit lies between the two.
    Wait(5 * 60);
    HearFromBackend();
    Frame();
    EXPECT_TRUE(Shows("The clock of your device is wrong"));
}

TEST_F(ResearchTest, ItOpensWhereSomethingWaitsToBeClaimed) {
    // The tab is looked up below the window's Content, so a tree is found there even when it is
    // hidden.
    const auto isOpen = [&](const char* tree) {
        return Find("Research/Window/Content").Find(tree)->IsActive();
    };
    const auto reopen = [&] {
        BackKey::Press();
        Frame(8);
        Tap("Top/Research");
        Frame(4);
    };
    Tap("Top/Research");
    Tap("Tabs/Defense");
    EXPECT_TRUE(isOpen("Defense"));
    reopen();
    EXPECT_TRUE(isOpen("Damage"));
    // Writes a running research of 60 seconds straight into the timers, which needs neither
    // minerals nor a connection.
    Statistics().timers.SetTime("LeadershipResearch", "Credit_Drop", engine::TheClock().UtcNow(), 60);
    reopen();
    EXPECT_TRUE(isOpen("Damage")) << "the research in the other tree isn't complete yet";
    // Exactly the 60 seconds of the research, so the moment of its end already counts as complete.
    Wait(60);
    reopen();
    EXPECT_TRUE(isOpen("Leadership"));
    EXPECT_TRUE(Find("Content/Credit_Drop/Done").IsActive());

    // A screen that covers this one doesn't change its tab.
    Statistics().timers.ClearEntry("LeadershipResearch");
    Tap("Tabs/Defense");
    // The other menu is pushed straight onto the layer, because what matters is only that the
    // research screen is covered and comes back. Choosing a tab is for a fresh opening and not for
    // a return.
    ScreenController& menus = *ScreenController::MenuInstance();
    menus.PushScreen(engine::Assets::Load<engine::Template>("screens/AbilityMenu"));
    Frame(4);
    menus.PopScreen();
    Frame(4);
    EXPECT_TRUE(isOpen("Defense"));
}

TEST_F(ResearchTest, ATreeOpensWithWhatIsResearchedInView) {
    Tap("Top/Research");
    // FindControl finds only what a finger could reach, so an entry that is scrolled out of the
    // window counts as absent.
    EXPECT_FALSE(ScreenReader::FindControl("Content/Vampire_Blast")) << "the lowest tier is out of view";
    BackKey::Press();
    Frame(8);
    Statistics().timers.SetTime("OffenseResearch", "Vampire_Blast", engine::TheClock().UtcNow(), 60);
    Tap("Top/Research");
    EXPECT_TRUE(ScreenReader::FindControl("Content/Vampire_Blast"));
    // Another entry is opened so that its Busy/Show button has to lead to the running research.
    Tap("Content/Elite_Boss_Damage");
    // Without an answer from the backend the window would speak of the connection and not offer
    // the way to the running research.
    HearFromBackend();
    Frame();
    Tap("Busy/Show");
    Frame(4);
    EXPECT_TRUE(Shows("A new ability for your ship"));
}

TEST_F(ResearchTest, MineralsAreRefinedFifteenToOne) {
    const auto count = [&](Item item) { return wallet.GetItemCount(item); };
    // 59 dust are enough for three shards, while 14 shards are one too few for a core.
    Inventory().Consumables.SetItemCount(Item::Gradon_Dust, 59);
    Inventory().Consumables.SetItemCount(Item::Gradon_Shard, 14);
    Tap("Top/Research");
    Frame(4);
    Tap("Window/Refinery");
    Frame(4);
    EXPECT_FALSE(ScreenReader::FindControl("Buttons/One")) << "no mineral is chosen";
    Tap("Minerals/GradonCore");  // which is made of shards
    EXPECT_FALSE(ScreenReader::FindControl("Buttons/One"));
    Tap("Minerals/GradonDust");
    Tap("Buttons/One");
    EXPECT_EQ(count(Item::Gradon_Dust), 44);
    EXPECT_EQ(count(Item::Gradon_Shard), 15);
    EXPECT_FALSE(ScreenReader::FindControl("Buttons/One"))
        << "the button is disabled until the animation has ended";
    Frame(12);

    Tap("Buttons/All");
    // 44 divided by 15 is 2 with a remainder of 14, so 30 dust are asked for. NoButton must leave
    // them alone, and YesButton turns 15 shards into 17.
    EXPECT_TRUE(Shows("x30") && Shows("x2")) << "44 dust make 2 shards, and 14 dust remain";
    Tap("Buttons/NoButton");
    EXPECT_EQ(count(Item::Gradon_Dust), 44);
    Tap("Buttons/All");
    Tap("Buttons/YesButton");
    EXPECT_EQ(count(Item::Gradon_Dust), 14);
    EXPECT_EQ(count(Item::Gradon_Shard), 17);
    Frame(12);
    // The 14 dust that remain don't make another shard.
    EXPECT_FALSE(ScreenReader::FindControl("Buttons/All"));
    // The resting place is noted before the next animation. The refinery is then closed two frames
    // into the movement, and the picture must not start from there the next time.
    const engine::vec3 place = Find("Merge/Source").Position();
    Tap("Minerals/GradonShard");
    Tap("Buttons/One");
    Frame(2);
    BackKey::Press();
    Frame(8);
    EXPECT_TRUE(ScreenReader::FindControl("Window/Refinery")) << "the trees are back";
    Tap("Window/Refinery");
    EXPECT_EQ(Find("Merge/Source").Position(), place)
        << "the picture is back in its place, though the refinery was closed while it moved";
}

// Percentages are given as fractions and written with at most one decimal, so 0.1234 becomes 12.3.
// Minutes are given in seconds, so 90 becomes 1.5. A negative value brings its own sign, and a
// positive one gets a plus.
TEST(ResearchValueTest, IsWrittenWithItsSignAndUnit) {
    const struct {
        TechtreeValueType type;
        double value;
        const char* text;
    } cases[] = {{TechtreeValueType::Percent, 0.05, "+5%"},   {TechtreeValueType::Percent, 0.1234, "+12.3%"},
                 {TechtreeValueType::Percent, -0.02, "-2%"},  {TechtreeValueType::Seconds, -2.5, "-2.5s"},
                 {TechtreeValueType::Minutes, 90, "+1.5min"}, {TechtreeValueType::Count, 3, "+3"}};
    for (const auto& each : cases)
        EXPECT_EQ(TechtreeUpgradeInfoUI::FormatValue(each.type, each.value), each.text);
}

}  // namespace
}  // namespace velmora::ui
