// A promotion of another game, from the author's folder to the player's reward, over a line that fails.

#include "core/tasks/Timer.h"
#include "engine/Digests.h"
#include "engine/Json.h"
#include "online/OnlineTest.h"
#include "online/ads/OrvexRewardedAdManager.h"

namespace velmora {
namespace {

using AdConfiguration = OrvexService::AdConfiguration;
using engine::Callback;

// Takes the place of the screen that shows a promotion. It keeps the callback instead of calling
// it, so the test decides when the promotion is closed, and how.
struct Stage : engine::Living, IOrvexPromoHandler {
    void ShowXPromo(const AdConfiguration& ad, Callback<bool> callback) override {
        title = ad.Title;
        closed = std::move(callback);
    }
    std::string title;
    Callback<bool> closed;
};

// The service, the library above it and the stage are real objects connected as in a game, with
// the requests passing through a line that can be told to fail.
struct PromotionTest : OnlineTest {
    PromotionTest() {
        Start();
        NimbraService::Instance().SetURL("");  // only promotions use the line
        service.emplace();
        OrvexService::OrvexUrl = line.Address();
        library.SetPromoHandler(&stage);
        // The delegate reads the field at each call, so a test changes the number of watched ads
        // by assigning to adsWatched.
        library.SetGetWatchedAdsCountDelegate([this] { return adsWatched; });
        Publish("comet-harbor", "Comet Harbor");
    }
    // The address is static and would otherwise outlive this test and its line.
    ~PromotionTest() override { OrvexService::OrvexUrl.clear(); }

    // Writes over the files of the previous promotion. The title is part of the film and the icon,
    // so another title also means other contents and other digests.
    void Publish(const std::string& game, const std::string& title) {
        const std::string folder = "promotion/";
        const std::string json = R"({ "game": ")" + game + R"(", "title": ")" + title +
                                 R"(", "subTitle": "Trade among comets", "header": "From the same crew",
            "buttonText": "Play", "installLink": "https://comet-harbor.example", "bgColor": "#14123a" })";
        platform.files.Write(folder + "promotion.json", engine::BytesOf(json));
        platform.files.Write(folder + "film.mp4", engine::BytesOf("film of " + title));
        platform.files.Write(folder + "icon.png", engine::BytesOf("icon of " + title));
        // A failed ASSERT leaves only this method; the calling test goes on, already marked as
        // failed.
        ASSERT_EQ(Support().Promote(platform.folder + "/" + folder), std::nullopt);
    }
    void Initialize(const std::string& device) { service->Initialize("sd", device); }
    bool IsReady() { return service->IsAdReady(); }
    /// What was requested since the last call, in short.
    std::string Heard() {
        std::string paths;
        // The line returns its whole history, and known marks how much of it was reported before.
        // Each call moves it to the end, so a request is reported once.
        const auto heard = line.Heard();
        for (; known < heard.size(); ++known) {
            const std::string path = heard[known].path.substr(0, heard[known].path.find('?'));
            if (path == "/live/getAd") paths += "ad ";
            if (path.ends_with(".mp4")) paths += "film ";
            if (path.ends_with(".png")) paths += "icon ";
            // Six is the length of "event=". The rest of the body is taken as the name, so the
            // event has to be its last field.
            const size_t event = heard[known].body.find("event=");
            if (path == "/live/track") paths += heard[known].body.substr(event + 6) + " ";
        }
        return paths;
    }

    // Optional, so that a test can destroy the service and build a new one, as a restart of the
    // game would.
    std::optional<OrvexService> service;
    OrvexRewardedAdManager library;
    Stage stage;
    int adsWatched = 3;
    size_t known = 0;
};

TEST_F(PromotionTest, ComesFromTheServerToTheReward) {
    Frames(5);
    EXPECT_EQ(Heard(), "") << "nothing is requested before Initialize() sets the advertising id";
    Initialize("phone-1");
    Until([&] { return IsReady(); }, "the film is downloaded");
    EXPECT_EQ(Heard(), "ad film icon ");

    // Two watched ads are too few and three are enough, although the film is ready in both cases.
    adsWatched = 2;
    EXPECT_FALSE(library.RewardedAdAvailable());
    adsWatched = 3;
    ASSERT_TRUE(library.RewardedAdAvailable());
    std::string rewards;
    const auto onReward = Callback<bool>::Do([&](bool rewarded) { rewards += rewarded ? "yes " : "no "; });
    library.ShowRewardedAd(onReward);
    EXPECT_EQ(stage.title, "Comet Harbor");
    Frames(5000);
    EXPECT_EQ(Heard(), "Impression ") << "nothing is downloaded while the promotion is shown";
    // The argument says whether the player followed the promotion: false is tracked as Dismiss,
    // true further down as Click. The reward is given even after false.
    stage.closed(false);
    EXPECT_EQ(rewards, "yes ");
    Until([&] { return IsReady(); }, "the next film is downloaded");
    EXPECT_EQ(Heard(), "Dismiss ad ") << "the next promotion has the same files, which are cached";

    Publish("comet-harbor", "Comet Harbour");  // its author may change it before this device shows it
    // The fault hits the next request, which is the Impression. It is sent twice, and the Click
    // waits until it has got through.
    line.Expect({FaultyProxy::Fault::Busy});
    library.ShowRewardedAd(onReward);
    stage.closed(true);
    Frames(15);
    EXPECT_EQ(Heard(), "Impression Impression Click ad ")
        << "an event that was refused with 429 is sent again";
    Publish("comet-harbor", "Comet Harbor");
    service->CheckAd();
    Frames(15);
    EXPECT_EQ(Heard(), "ad ");
    EXPECT_FALSE(IsReady()) << "after a click, the same game isn't promoted again, even with a new title";
}

TEST_F(PromotionTest, SurvivesALineThatFailsAtAnyStep) {
    using Fault = FaultyProxy::Fault;
    // Raised before use, so the first pass is phone-11. A new device in each pass keeps the clicks
    // and views of one from influencing another.
    int phone = 10;
    for (const Fault fault : {Fault::Cut, Fault::LostAnswer, Fault::Timeout, Fault::Busy, Fault::Endless})
        for (size_t step = 0; step < 3; ++step) {
            SCOPED_TRACE(testing::Message() << static_cast<int>(fault) << " at step " << step);
            // With files left in the cache there would be fewer requests, and a fault meant for
            // the film or the icon would hit nothing.
            for (const std::string& file : engine::TheFiles().List("orvex"))
                engine::TheFiles().Delete("orvex/" + file);
            service.reset(), service.emplace();
            Initialize("phone-" + std::to_string(++phone));
            // Step 0 spoils the request for the ad, step 1 the film and step 2 the icon. For step
            // 2 the list is None, None, fault.
            std::deque<Fault> faults(step, Fault::None);
            faults.push_back(fault);
            line.Expect(faults);
            const engine::DateTime before = engine::TheClock().UtcNow();
            Until([&] { return IsReady(); }, "the film is downloaded at the next attempt");
            const double seconds = (engine::TheClock().UtcNow() - before).Seconds();
            const bool isRepeated = fault == Fault::Timeout || fault == Fault::Busy;
            // After a timeout or a 429 the request itself is repeated within seconds. After the
            // other faults the attempt is given up, and the next one starts five minutes later.
            EXPECT_GT(seconds, isRepeated ? 5 : 300);
            EXPECT_LT(seconds, isRepeated ? 30 : 330);
        }
}

TEST_F(PromotionTest, BelievesNoAnswerThatMakesNoSense) {
    // A SHA-1 digest has 40 hexadecimal digits, so this one has a valid form, and so has the
    // film's address in some cases below. Each case spoils one thing.
    const std::string digest(40, 'a');
    const auto ad = [](const std::string& sha, const std::string& address) {
        return R"({"adConfig":{"adId":"1","videoURL":")" + address + R"(","videoSHA1":")" + sha +
               R"(","iconURL":"http://x/i.png","iconSHA1":")" + sha + R"("},"expires":100})";
    };
    // Digest and extension become the name of a file in the cache. A digest that is a path, an
    // extension with a slash or one that is too long must therefore be refused before anything is
    // written or downloaded.
    for (const std::string& answer : {std::string("<html>"), ad("../../transactions", "http://x/film.mp4"),
                                      ad(digest, "http://x/film.a/b"), ad(digest, "http://x/film.toolong"),
                                      ad(digest + "0", "http://x/film.mp4"), ad(digest, "")}) {
        service.reset(), service.emplace();
        // This answer is used up by the first request; the second one reaches the backend and gets
        // the real promotion.
        line.Answer("/getAd", 200, answer);
        Initialize("phone-2");
        Frames(60);
        EXPECT_EQ(Heard(), "ad ") << answer;
        EXPECT_FALSE(service->GetAdConfig());
        // With the 60 frames before, these make 310, just past the five minutes.
        Frames(250);
        EXPECT_EQ(Heard(), "ad film icon ") << "the promotion is requested again after five minutes";
        service->CheckAd();
        for (const std::string& file : engine::TheFiles().List("orvex"))
            engine::TheFiles().Delete("orvex/" + file);
    }
}

TEST_F(PromotionTest, FilesThatArentWhatWasPromisedAreNotKept) {
    Initialize("phone-3");
    Until([&] { return IsReady(); }, "the film is downloaded");
    const auto files = engine::TheFiles().List("orvex");
    ASSERT_EQ(files.size(), 2u);
    // 40 digits of the digest and four characters for the extension, such as ".mp4".
    EXPECT_EQ(files[0].size(), 44u);
    // The name still promises the old digest, so the damage can be found only by reading the
    // contents. One bad file is enough to have both downloaded again.
    engine::TheFiles().Write("orvex/" + files[0], engine::BytesOf("damaged"));
    service->CheckAd();
    // The result is dropped on purpose: the call moves past the first download, so that the next
    // one reports just the second.
    Heard();
    Until([&] { return IsReady(); }, "the film is downloaded again");
    EXPECT_EQ(Heard(), "ad film icon ");
}

}  // namespace
}  // namespace velmora
