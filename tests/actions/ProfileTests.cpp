// Settings, the name, promotions, the rating, the consent and the tracking id.

#include "actions/Database.h"
#include "actions/ProfileTransactions.h"
#include "actions/TrackingTransactions.h"

namespace velmora::transaction {
namespace {

TEST(Profile, LaterSettingsWinInTheirOldPlace) {
    const TestPlatform platform;
    SetSettingsTransaction settings, later;
    EXPECT_EQ(settings.Changes(), 0);
    settings.Set("sfxVolume", 0.5);
    settings.Set("capFps", true);
    later.Set("sfxVolume", 0.8);
    // The merged value must take over the entry that is already there, so 0.8 has to stand before
    // capFps. If it were missing, find would return npos, the largest value, and the check would
    // fail as well.
    settings.Merge(later);
    const std::string json = settings.ToJson();
    EXPECT_LT(json.find(R"("vd":0.8)"), json.find("capFps")) << json;
    TransactionDB db("TEST");
    Book(db, settings);
    EXPECT_EQ(db.Inventory.settings.Get("sfxVolume", 0.0), 0.8);
    Book(db, SetTutorialTransaction("step", 3));
    EXPECT_EQ(db.TutorialData.GetTutorialKey("step", 0), 3);
}

TEST(Profile, TheNameIsCutBetweenCharacters) {
    const TestPlatform platform;
    const auto stored = [](const std::string& name) {
        TransactionDB db("TEST");
        Book(db, SetPlayerNameTransaction(name));
        return db.Statistics.meta.Name;
    };
    // The limit is 30 UTF-16 units, neither bytes nor characters. The umlaut counts 1 although it
    // has two bytes in UTF-8, so 29 + 1 fits. The rocket counts 2, so 28 + 2 fits but 29 + 2 = 31
    // doesn't, and that name ends after 29.
    const std::string thirty(30, 'x'), ship = "\U0001F680", umlaut = "\u00FC";
    EXPECT_EQ(stored(thirty + "y"), thirty);
    EXPECT_EQ(stored(thirty.substr(1) + umlaut + "y"), thirty.substr(1) + umlaut);
    EXPECT_EQ(stored(thirty.substr(2) + ship + "y"), thirty.substr(2) + ship);
    EXPECT_EQ(stored(thirty.substr(1) + ship), thirty.substr(1))
        << "a character that doesn't fit as a whole is left out";
}

TEST(Profile, PromotionsStartAndEnd) {
    const TestPlatform platform;
    TransactionDB db("TEST");
    // Without an end the promotion is active, yet its time reads as Day(0), the same as for an
    // unknown id further down. A caller can't tell the two apart by the time alone.
    Book(db, ActivatePromoTransaction("endless", Day(1), {}));
    Book(db, ActivatePromoTransaction("spring", Day(1), Day(3)));
    EXPECT_EQ(db.Inventory.promo.Active().size(), 2u);
    EXPECT_EQ(db.Inventory.promo.GetPromotionTime("endless"), Day(0));
    EXPECT_EQ(db.Inventory.promo.GetPromotionTime("spring"), Day(3));
    // Ending a promotion moves its end from Day(3) to the given time, while an unknown id goes on
    // reading as Day(0).
    Book(db, DeactivatePromoTransaction("spring", Day(2)));
    Book(db, DeactivatePromoTransaction("unknown", Day(2)));
    EXPECT_EQ(db.Inventory.promo.GetPromotionTime("spring"), Day(2));
    EXPECT_EQ(db.Inventory.promo.GetPromotionTime("unknown"), Day(0));
    Book(db, MarkPromoPopupTransaction(Day(2)));
    EXPECT_EQ(db.Inventory.promo.DontShowPopupToday, Day(2));
}

TEST(Profile, AnswersAreKept) {
    const TestPlatform platform;
    TransactionDB db("TEST");
    Book(db, RatingTransaction(Day(1), RatingTransaction::RatingResult::No));
    Book(db, RatingTransaction(Day(2), RatingTransaction::RatingResult::Rate));
    // The count grows with each answer; time and answer are those of the last one.
    EXPECT_EQ(db.Statistics.rating.Count, 2);
    EXPECT_EQ(db.Statistics.rating.Timestamp, Day(2));
    EXPECT_EQ(db.Statistics.rating.Answer, RatingTransaction::RatingResult::Rate);
    Book(db, AcceptDSGVOTransaction(false));
    EXPECT_FALSE(db.Statistics.meta.DSVGOAccepted);
    Book(db, AcceptDSGVOTransaction(true));
    EXPECT_TRUE(db.Statistics.meta.DSVGOAccepted);
    Book(db, TrackPlayerIdTransaction("ID_1"));
    EXPECT_EQ(db.Statistics.meta.PlayerTrackingId, "ID_1");
}

}  // namespace
}  // namespace velmora::transaction
