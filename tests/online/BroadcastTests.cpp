// News for all players, from the author's folder to the player who has read them.

#include "core/texts/GameUtil.h"
#include "gamedb/model/Messages.h"
#include "online/OnlineTest.h"
#include "online/messages/NimbraBroadcastService.h"

namespace velmora {
namespace {

struct BroadcastTest : OnlineTest {
    BroadcastTest() {
        Start();
        RemoteAssetManager::Instance().assetURL = line.Address() + "/files/";
        service.BroadcastReceived += engine::Callback<>::Do([this] { ++received; });
    }
    std::optional<std::string> Publish(const std::string& name, const std::string& about) {
        std::filesystem::copy(
            SOURCE_DIR "/backend/examples/Greetings", platform.folder + "/" + name,
            std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
        std::string screen =
            engine::ReadTextFile(platform.folder + "/" + name + "/templates/News.json").value();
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

TEST_F(BroadcastTest, EachPlayerSeesEachOnce) {
    ASSERT_EQ(Publish("Greetings", R"({ "screen": "News" })"), std::nullopt);
    ASSERT_EQ(Publish("Old", R"({ "screen": "News", "to": "1.5.9" })"), std::nullopt);
    ASSERT_EQ(Publish("Apple", R"({ "screen": "News", "platform": "ios" })"), std::nullopt);
    ASSERT_EQ(Publish("Second", R"({ "screen": "News", "from": "1.6.0" })"), std::nullopt);
    service.Initialize();
    Until([&] { return received > 0; }, "the news arrive");
    EXPECT_EQ(Pending(), "Greetings Second ");

    const auto first = service.PendingMessages().front();
    RemoteAssetManager& assets = RemoteAssetManager::Instance();
    assets.RequestAssetBundle(first.bundleId);
    Until([&] { return assets.IsBundleLoaded(first.bundleId); }, "the screen is there");
    service.MarkMessageViewed(first.id);
    EXPECT_EQ(Pending(), "Second ");
    line.Answer("/v2/broadcast", 500, "");
    service.PullBroadcastMessages();
    service.PullBroadcastMessages();
    Frames(3);
    EXPECT_EQ(received, 2) << "what is left is told again, whatever the answer";
    service.PullBroadcastMessages();
    Frames(3);
    EXPECT_EQ(Pending(), "Second ");

    ASSERT_EQ(Publish("Greetings", R"({ "screen": "News", "from": "1" })"), std::nullopt);
    service.PullBroadcastMessages();
    Frames(3);
    EXPECT_EQ(Pending(), "Second Greetings ") << "a new edition is news again";
    EXPECT_FALSE(assets.IsBundleLoaded(service.PendingMessages().back().bundleId));
}

TEST_F(BroadcastTest, AnAuthorHearsWhatIsWrong) {
    const std::pair<const char*, const char*> faults[] = {
        {"{", "broadcast.json, line"},
        {R"({ "screen": "Letter" })", "must be a template with a BroadcastMessageScreen"},
    };
    for (const auto& [about, expected] : faults)
        EXPECT_NE(Publish("Wrong", about).value_or("").find(expected), std::string::npos)
            << Publish("Wrong", about).value_or("none");
}

}  // namespace
}  // namespace velmora
