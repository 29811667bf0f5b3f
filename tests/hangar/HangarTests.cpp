/*
 * Plays the hangar scene by taps and the back key and compares what the entries show with the
 * fitted parts, colours and transactions behind them. A test first puts fragments or a choice into
 * the player's data and then calls Enter, which loads the scene, so that the entries reflect that
 * data. Later taps go through the scene itself, and their effect is read from the screen, the ship
 * and the database.
 */
#include "actions/HangarTransactions.h"
#include "core/BackKey.h"
#include "core/config/ship/ShipPartConfig.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "screens/Hud.h"

using engine::ScreenReader;

namespace velmora {
namespace {

using enum ShipPartType;

/// The real scene, used by finger.
struct Hangar : Hud {
    void Enter(int sector = 40) {
        Statistics().progress.SetHighestSector(sector);
        test.world.LoadScene("hangar");
        Frame(60);
    }
    // Searches cockpits, jets and wings for the asset name. An unknown name throws, so a renamed
    // part fails its test at once.
    const ShipPartConfig& Part(const std::string& name) {
        for (const ShipPartType type : {Cockpit, Jet, Wing})
            for (const ShipPartConfig* part : parts.GetByType(type))
                if (part->Asset::Name() == name) return *part;
        throw std::out_of_range(name);
    }
    void Collect(const std::string& name, int fragments) { Ship().fragments.Set(Part(name).Id, fragments); }
    std::string Fitted(ShipPartType type) {
        return parts.GetById(ship.GetAssignedShipPart(type))->Asset::Name();
    }
    bool IsShown(const std::string& path) { return Find(path.c_str()).IsActive(); }
    // Tests compare this number before and after a tap; the difference is how many transactions
    // the tap booked.
    uint64_t Bookings() { return database.LatestLiveTransaction(); }
};

TEST_F(Hangar, APartIsFittedOnceItsFirstTierIsReached) {
    Collect("WingFork", 5);
    Enter();
    EXPECT_FALSE(IsShown("Content/WingSwallow/Selected"));
    const uint64_t before = Bookings();
    Tap("Content/WingSwallow");
    EXPECT_TRUE(Shows("Collect its fragments first"));
    EXPECT_EQ(Bookings(), before);
    EXPECT_EQ(Fitted(Wing), "WingDelta");

    // The list is scrolled first so that the tap lands on the fork's entry, and a frame passes
    // before it.
    Find("Interface/Choice/Parts").Get<engine::ScrollView>()->SetVerticalPosition(0.7f);
    Frame();
    Tap("Content/WingFork");
    EXPECT_EQ(Fitted(Wing), "WingFork") << ScreenReader::Describe();
    EXPECT_EQ(Bookings(), before + 2) << "one transaction for the choice, one to mark the part as seen";
    EXPECT_TRUE(IsShown("Content/WingFork/Selected"));
    EXPECT_FALSE(IsShown("Content/WingDelta/Selected"));
    // The part is no longer new, so tapping it again books just the choice: 3 in all since before.
    Tap("Content/WingFork");
    EXPECT_EQ(Bookings(), before + 3);
}

TEST_F(Hangar, EachPlaceOfTheShipHasItsOwnColour) {
    Enter(90);
    Tap("Tabs/Jet");
    Tap("Colors/Content/Grey");
    EXPECT_TRUE(Shows("From sector 160"));
    Tap("Colors/Content/Yellow");
    EXPECT_EQ(ship.GetAssignedColorStyle(Jet), ShipColorStyle::Yellow);
    EXPECT_EQ(ship.GetAssignedColorStyle(Wing), ShipColorStyle::Blue);
    // A colour that is selected for the open tab can't be tapped, so a missing control stands for
    // the selection. Once the wings are open, yellow can be tapped again and blue can't.
    EXPECT_FALSE(ScreenReader::FindControl("Colors/Content/Yellow"));
    Tap("Tabs/Wing");
    EXPECT_TRUE(ScreenReader::FindControl("Colors/Content/Yellow"));
    EXPECT_FALSE(ScreenReader::FindControl("Colors/Content/Blue"));

    database.BeginServerRecovery();  // until its end no choice can be stored
    Tap("Colors/Content/Yellow");
    EXPECT_FALSE(ScreenReader::FindControl("Colors/Content/Blue"))
        << "the choice couldn't be stored, so blue is still selected";
}

TEST_F(Hangar, APartInAColourThatIsGoneIsStillShown) {
    transaction::SelectShipPartTransaction choice;
    // The transaction accepts 99 as a colour, so the scene has to cope with it and still fill
    // Hover/Parts with six objects.
    choice.SelectShipColor(Wing, static_cast<ShipColorStyle>(99));
    ASSERT_TRUE(database.ApplyTransaction(choice));
    Enter();
    EXPECT_EQ(Find("Hover/Parts").Children().size(), 6u);
}

TEST_F(Hangar, LeavingMarksAllPartsAsSeen) {
    Collect("WingSwallow", 5), Collect("JetTurbine", 5);
    Enter();
    EXPECT_TRUE(IsShown("Tabs/Wing/New"));
    EXPECT_TRUE(IsShown("Tabs/Jet/New"));
    EXPECT_FALSE(IsShown("Tabs/Cockpit/New"));
    EXPECT_TRUE(BackKey::Press());
    EXPECT_TRUE(BackKey::Press()) << "the hangar also handles the back key during the fade-out";
    Frame(2);
    EXPECT_FALSE(parts.HasNewPart(Wing) || parts.HasNewPart(Jet));
}

TEST_F(Hangar, AnEntryTellsHowFarItsPartIs) {
    const ShipPartModifierList& tiers = Part("WingDelta").Modifier;
    // Progress counts within the current tier. With 0 fragments the first tier needs 3; with 3 it
    // is full and the count restarts at 0 of 6; one short of the maximum gives 29 of the last 30.
    // A null hint means that NextStar is hidden.
    const struct {
        int fragments;
        const char *progress, *hint;
        bool isNew;
    } cases[] = {{0, "0 / 3", "Next star", false},  // the first wings of every ship
                 {3, "0 / 6", "Next star", true},
                 {tiers.MaxFragments() - 1, "29 / 30", "Next star", true},
                 {tiers.MaxFragments(), "Max", nullptr, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.fragments);
        Collect("WingDelta", each.fragments);
        Enter();
        engine::Object& entry = Find("Content/WingDelta");
        EXPECT_EQ(entry.Find("Progress/Label")->Get<engine::Text>()->GetText(), each.progress);
        EXPECT_EQ(entry.Find("NextStar")->IsActive(), each.hint != nullptr);
        EXPECT_FALSE(entry.Find("ToUnlock")->IsActive());
        EXPECT_EQ(entry.Find("New")->IsActive(), each.isNew);
    }
    EXPECT_TRUE(IsShown("Content/WingSwallow/ToUnlock"));
    EXPECT_TRUE(Shows("???"));
}

}  // namespace
}  // namespace velmora
