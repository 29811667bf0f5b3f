// News for all players, from the author's folder to the player who has read them.

#include <gmock/gmock.h>

#include <fstream>

#include "core/assets/BundleSize.h"
#include "core/texts/GameUtil.h"
#include "gamedb/model/Messages.h"
#include "online/OnlineTest.h"
#include "online/messages/NimbraBroadcastService.h"

namespace velmora {
namespace {

// Publishes broadcasts from folders as an author would, and follows them through the backend to
// the service that shows them to a player. The fixture points the shared asset manager at the
// test's own connection, where a test can make a single request fail. The service has to be
// initialized before it reports anything; afterwards each pull may add to the count of reports,
// and viewed messages leave the pending ones.
struct BroadcastTest : OnlineTest {
    BroadcastTest() {
        Start();
        RemoteAssetManager::Instance().assetURL = RemoteAssetManager::StorageAt(line.Address());
        service.BroadcastReceived += engine::Callback<>::Do([this] { ++received; });
    }
    // Makes a broadcast from the example folder and returns what is wrong with it, or nothing.
    // Files are overwritten but not removed, so a name can be published again, and additional
    // files in its folder stay.
    std::optional<std::string> Publish(const std::string& name, const std::string& about) {
        std::filesystem::copy(
            SOURCE_DIR "/backend/examples/Greetings", platform.folder + "/" + name,
            std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
        std::string screen =
            engine::ReadTextFile(platform.folder + "/" + name + "/templates/News.json").value();
        // The screen refers to its texts by the name of the bundle, so the references have to
        // follow the new name.
        util::GameUtil::ReplaceAll(screen, "@Greetings/", "@" + name + "/");
        platform.files.Write(name + "/templates/News.json", engine::BytesOf(screen));
        platform.files.Write(name + "/broadcast.json", engine::BytesOf(about));
        return Support().Broadcast(platform.folder + "/" + name);
    }
    std::string Pending() const {
        std::string names;
        for (const auto& message : service.PendingMessages()) names += message.bundleId.name + " ";
        return names;
    }

    NimbraBroadcastService service;
    int received = 0;
};

TEST_F(BroadcastTest, EachPlayerSeesEachBroadcastOnce) {
    ASSERT_EQ(Publish("Greetings", R"({ "screen": "News" })"), std::nullopt);
    ASSERT_EQ(Publish("Old", R"({ "screen": "News", "to": "1.5.9" })"), std::nullopt);
    ASSERT_EQ(Publish("Apple", R"({ "screen": "News", "platform": "ios" })"), std::nullopt);
    ASSERT_EQ(Publish("Second", R"({ "screen": "News", "from": "1.6.0" })"), std::nullopt);
    // Two of the four are meant for this player: "Old" ends at 1.5.9 and "Apple" is for another
    // platform.
    service.Initialize();
    Until([&] { return received > 0; }, "the message arrives");
    EXPECT_EQ(Pending(), "Greetings Second ");

    const auto first = service.PendingMessages().front();
    RemoteAssetManager& assets = RemoteAssetManager::Instance();
    // The first download is refused once. That must not mark the bundle as loaded or keep a later
    // request from trying again.
    line.Answer("/Greetings_" + first.bundleId.hash, 429, "");
    assets.RequestAssetBundle(first.bundleId);
    Frames(3);
    EXPECT_FALSE(assets.IsBundleLoaded(first.bundleId));
    assets.RequestAssetBundle(first.bundleId);  // as after each answer of the backend
    Until([&] { return assets.IsBundleLoaded(first.bundleId); }, "the broadcast's screen is loaded");
    service.MarkMessageViewed(first.id);
    EXPECT_EQ(Pending(), "Second ");
    line.Answer("/v2/broadcast", 500, "");
    service.PullBroadcastMessages();
    service.PullBroadcastMessages();
    Frames(3);
    // The two pulls together, one of them refused, raise the count from 1 to 2.
    EXPECT_EQ(received, 2) << "pending messages are reported again, even after a failed request";
    service.PullBroadcastMessages();
    Frames(3);
    EXPECT_EQ(Pending(), "Second ");

    // The name is the same as that of the viewed broadcast, but its content differs, so it counts
    // as unread and joins the end of the list.
    ASSERT_EQ(Publish("Greetings", R"({ "screen": "News", "from": "1.0" })"), std::nullopt);
    service.PullBroadcastMessages();
    Frames(3);
    EXPECT_EQ(Pending(), "Second Greetings ") << "a new edition is news again";
    // The loaded screen belongs to the first edition and must not be taken for the new one.
    EXPECT_FALSE(assets.IsBundleLoaded(service.PendingMessages().back().bundleId));
}

TEST_F(BroadcastTest, AnAuthorHearsWhatIsWrong) {
    // Each pair holds a description and a part of the expected message. The platform is compared
    // exactly: "ios" was accepted above, "iOS" isn't.
    const std::pair<const char*, const char*> faults[] = {
        {"{", "broadcast.json, line"},
        {R"({ "screen": "Letter" })", "must be a template with a BroadcastMessageScreen"},
        {R"({ "screen": "News", "form": "1.6.0" })", "no field \"form\""},
        {R"({ "screen": "News", "from": 1.6 })", "\"from\" is written like \"1.5.0\""},
        {R"({ "screen": "News", "to": "2" })", "a version is written like"},
        {R"({ "screen": "News", "from": "1.7.0", "to": "1.6.9" })", "no version lies"},
        {R"({ "screen": "News", "platform": "iOS" })", "the platform is"},
    };
    // A broadcast that is accepted by mistake becomes "none", which contains none of the expected
    // parts.
    for (const auto& [about, expected] : faults)
        EXPECT_THAT(Publish("Wrong", about).value_or("none"), testing::HasSubstr(expected));

    const char* const good = R"({ "screen": "News" })";
    EXPECT_THAT(Publish("News 1.6", good).value_or("none"), testing::HasSubstr("a name without dots"));
    EXPECT_EQ(Publish("Right", good), std::nullopt);
    EXPECT_EQ(Support().Broadcast(platform.folder + "/Right/."), std::nullopt)
        << "a path that ends in \"/.\" works, too";
    // The texts are still named after "Right", so the references lead nowhere under the new name.
    std::filesystem::rename(platform.folder + "/Right", platform.folder + "/Renamed");
    EXPECT_THAT(Support().Broadcast(platform.folder + "/Renamed").value_or("none"),
                testing::HasSubstr("News.json, line 6: there is no text \"@Right/news.title\""));
    std::ofstream(platform.folder + "/Wrong/film.mp4").close();
    // Stretches the empty file to the limit without writing its content. The other files of the
    // bundle then take it over the limit.
    std::filesystem::resize_file(platform.folder + "/Wrong/film.mp4", kMostBundleBytes);
    EXPECT_THAT(Publish("Wrong", good).value_or("none"), testing::HasSubstr("larger than the 64 MB"));

    // If a server did start, it would be stopped after 20 seconds, and the exit code of timeout
    // would be 124 and not 1.
    const std::string program = "timeout 20 '" BACKEND_PROGRAM "' --data '" + platform.folder + "/backend'";
    EXPECT_EQ(WEXITSTATUS(std::system((program + " --broadcast '' 2> /dev/null").c_str())), 1)
        << "an empty --broadcast is an error, and doesn't start a server";
}

}  // namespace
}  // namespace velmora
