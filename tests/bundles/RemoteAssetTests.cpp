/*
 * Loads asset bundles from an HTTP server on the same machine and compares what arrives, what is
 * refused and what comes from the disk. Publish packs a small source folder, puts the result in
 * the server's file map and returns the identifier to request it with. A test hands that to the
 * asset manager, lets Finish run frames until the net is quiet, and then asks for assets through
 * Get, which waits for the callback. The request list and the string of arrived names show how a
 * bundle came. The last tests give damaged or overgrown packs straight to AssetBundle, without the
 * server.
 */
#include "core/assets/RemoteAssetManager.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <filesystem>
#include <optional>

#include "core/config/items/EnergyConfig.h"
#include "core/pools/Prefetchable.h"
#include "core/texts/TextTable.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "support/ServerThread.h"
#include "support/TestWorld.h"

using engine::Assets;
using engine::Template;

namespace velmora {
namespace {

// Its field refers to a config, so the NewerDrink template can carry something unreadable one step
// away: in Drink.json and not in the template itself.
struct Bar : engine::Component {
    void Fields(engine::FieldList& f) { f(FIELDS(Drink)); }
    std::shared_ptr<EnergyConfig> Drink;
};
REGISTER_COMPONENT(Bar);

/// A storage on this machine that notes which files were asked for.
class Storage {
public:
    Storage() {
        // The handler doesn't run on the test's thread. The path it gets is already decoded, so a
        // bundle name with a space is stored under that name as it is.
        server.Get("/store/.*", [this](const auto& request, auto& answer) {
            requests.push_back(request.path);
            const auto file = files.find(request.path);
            if (file == files.end())
                answer.status = 404;
            else
                answer.set_content(file->second, "application/octet-stream");
        });
        // The route must be in place before the server runs, and the port is known only
        // afterwards, so the address is put together last.
        running.emplace(server);
        address = "http://127.0.0.1:" + std::to_string(running->Port()) + "/store/";
    }

    std::string address;
    std::map<std::string, std::string> files;  // changed only while no request is open
    std::vector<std::string> requests;

private:
    httplib::Server server;
    // Declared after the server and so destroyed before it: the thread must not outlive the server
    // that it uses.
    std::optional<ServerThread> running;
};

// The storage is declared before the test world, so it still exists while the world is taken down.
// The manager is set up in the constructor's body, when all members are ready.
struct RemoteAssets : testing::Test {
    RemoteAssets() {
        remote().assetURL = storage.address;
        remote().AssetBundleLoaded += engine::Callback<const std::string&>::Do(
            [this](const std::string& name) { arrived += name + " "; });
    }
    static RemoteAssetManager& remote() { return RemoteAssetManager::Instance(); }

    /// Packs a bundle with a template that uses a second one, and stores it.
    RemoteAssetBundleIdentifier Publish(const std::string& name, const std::string& title) {
        // The title is part of the folder and of the content. Two editions with the same name but
        // different titles therefore get different hashes and don't mix their source files.
        const std::string source = "source-" + title;
        // A path to something in the same bundle starts with the bundle's name, as in
        // "news/Frame".
        test.Author(source + "/templates/Greeting.json",
                    R"({ "use": ")" + name + R"(/Frame", "Prefetchable": { "Id": ")" + title + R"(" } })");
        test.Author(source + "/templates/Frame.json", R"({ "Corner": {} })");
        // "Sings" stands for a field that this version doesn't know. Here it is in the template;
        // for NewerDrink it is in the config that the template refers to.
        test.Author(source + "/templates/Newer.json",
                    R"({ "Prefetchable": { "Id": "Newer", "Sings": true } })");
        test.Author(
            source + "/templates/NewerDrink.json",
            R"({ "Prefetchable": { "Id": "NewerDrink" }, "Bar": { "Drink": ")" + name + R"(/Drink" } })");
        test.Author(source + "/Drink.json", R"({ "type": "EnergyConfig", "Sings": true })");
        test.Author(source + "/texts/letter.json", R"({ "title": { "en": ")" + title + R"(" } })");
        const engine::Bytes packed = AssetBundle::Pack(test.platform.folder + "/" + source).value();
        const std::string hash = engine::HexText(engine::Md5(packed));
        // The hash is part of the file name, so a new edition never replaces an old one in the
        // storage.
        storage.files["/store/android/" + name + "_" + hash].assign(packed.begin(), packed.end());
        // The checksum travels as decimal text, which is why malformed numbers are a case of their
        // own further down.
        return {name, hash, std::to_string(engine::Crc32(packed))};
    }
    void Finish() {
        // The frames come before the first look at the open requests, because a request that was
        // just made may not have reached the net yet. When bundles wait for each other, the loop
        // can end between two of them; such tests call Finish twice.
        do {
            test.RunFrames();
            web.WaitForAnswer(0.01);
            web.Update();
        } while (web.HasOpenRequests());
        // What the last answer brought still has to be opened and announced.
        test.RunFrames(2);
    }
    template <class T>
    std::shared_ptr<Template> Get(const std::string& bundle, const std::string& path) {
        std::shared_ptr<Template> asset;
        // Counted anew for each call, so that a test can tell "answered with null" (1) from "not
        // answered" (0).
        calls = 0;
        remote().GetAsset<T>(bundle, path, RemoteAssetManager::TemplateCallback::Do([&](const auto& loaded) {
                                 asset = loaded;
                                 ++calls;
                             }));
        EXPECT_EQ(calls, 0) << "the callback isn't called within GetAsset()";
        // The callback writes to a local variable, so an answer has to come within these frames or
        // not at all.
        test.RunFrames(3);
        return asset;
    }

    Storage storage;
    engine::Web& web = engine::Web::Current();
    TestWorld test;
    std::string arrived;
    int calls = 0;
};

// The name has a slash and a space in it, so it also goes through the web address, the folder on
// the disk and the text keys.
TEST_F(RemoteAssets, ABundleBringsOrdinaryAssetsUntilItIsUnloaded) {
    const auto spring = Publish("news/spring fair", "Spring");
    Get<Prefetchable>(spring.name, "Greeting");
    EXPECT_EQ(calls, 0) << "without the bundle, the callback isn't called";
    remote().RequestAssetBundle(spring);
    Finish();
    EXPECT_EQ(arrived, "news/spring fair ");
    ASSERT_TRUE(remote().IsBundleLoaded(spring));

    const auto greeting = Get<Prefetchable>(spring.name, "Greeting");
    ASSERT_TRUE(greeting);
    EXPECT_TRUE(greeting->Instantiate().Find("Corner"))
        << "\"Corner\" comes from another template of the bundle";
    EXPECT_EQ(TextOf("news/spring fair/letter.title"), "Spring");
    // Null with one call: the bundle is there, but the template isn't of the kind asked for.
    // Without the bundle there was no call.
    EXPECT_FALSE(Get<Prefetchable>(spring.name, "Frame"));
    EXPECT_EQ(calls, 1) << "the callback is called although the template has no Prefetchable";
    EXPECT_TRUE(test.assets.Problems().empty());

    remote().UnloadAllBundles();
    EXPECT_FALSE(remote().IsBundleLoaded(spring));
    EXPECT_FALSE(Assets::TryLoad<Template>(spring.name + "/Greeting"));
    EXPECT_TRUE(greeting->Root().Children().size() == 1)
        << "an asset in use survives the unloading of its bundle";
    // The greeting is still held here, so an asset in use keeps nothing in this folder.
    EXPECT_TRUE(std::filesystem::is_empty(test.platform.folder + "/bundles/open"));
}

// Each round publishes under the same name with a new hash, and the bundle is requested without
// unloading the edition before it. An unknown field gives null and still exactly one call, whether
// it is in the template or in a config behind it.
TEST_F(RemoteAssets, WhatThisVersionDoesntUnderstandIsntShown) {
    for (const char* newer : {"Newer", "NewerDrink"}) {
        remote().RequestAssetBundle(Publish("news", newer));
        Finish();
        EXPECT_FALSE(Get<Prefetchable>("news", newer)) << newer;
        EXPECT_EQ(calls, 1);
    }
    remote().RequestAssetBundle(Publish("news", "Corrected"));
    Finish();
    EXPECT_TRUE(Get<Prefetchable>("news", "Greeting")) << "a corrected edition of the bundle is shown";
}

TEST_F(RemoteAssets, BundlesComeOneByOneAndOnlyOnceOverTheNet) {
    const auto first = Publish("first", "One"), second = Publish("second", "Two");
    // The third request comes while the first is still under way, so it adds neither a download
    // nor a second event.
    for (const auto& bundle : {first, second, first}) remote().RequestAssetBundle(bundle);
    Finish();
    Finish();
    EXPECT_EQ(arrived, "first second ") << "a bundle that is requested twice is loaded once";
    remote().RequestAssetBundle(first);
    Finish();
    EXPECT_EQ(arrived, "first second first ") << "a request for a loaded bundle raises the event, too";
    EXPECT_EQ(storage.requests.size(), 2u);

    remote().UnloadAllBundles();
    remote().RequestAssetBundle(second);
    Finish();
    EXPECT_TRUE(remote().IsBundleLoaded(second));
    EXPECT_EQ(storage.requests.size(), 2u) << "the second bundle is loaded from the cache on the disk";

    remote().UnloadAllBundles();
    // The cached file is found by its hash alone. Its content no longer fits that hash, so it is
    // dropped and the bundle is fetched again, which makes the third request.
    test.Author("bundles/" + second.hash, "damaged");
    remote().RequestAssetBundle(second);
    Finish();
    EXPECT_TRUE(remote().IsBundleLoaded(second));
    EXPECT_EQ(storage.requests.size(), 3u);
}

// The first half has requests that are well formed but fail: one file is damaged, one doesn't
// exist. The second half has identifiers that must not even reach the storage.
TEST_F(RemoteAssets, WhatCantBeTrustedIsNotLoaded) {
    const auto good = Publish("good", "Good");
    std::string& file = storage.files.begin()->second;
    const std::string whole = file;
    // One flipped bit keeps the length, so only the checksums can notice it.
    file.back() ^= 1;
    remote().RequestAssetBundle(good);
    remote().RequestAssetBundle({"missing", good.hash, good.crc});
    Finish();
    Finish();
    EXPECT_EQ(storage.requests.size(), 2u);
    EXPECT_EQ(arrived, "");
    file = whole;
    remote().RequestAssetBundle(good);
    Finish();
    EXPECT_EQ(arrived, "good ") << "a bundle that has failed can be requested again";

    storage.requests.clear();
    // A slash between two parts is fine, as in "news/spring fair". Empty parts and ".." are not,
    // since the name also becomes a path.
    for (const char* name : {"", "..", "a/../b", "/a", "a/", "a//b"})
        remote().RequestAssetBundle({name, good.hash, good.crc});
    // One character too many, and then the right length with a character that isn't a hex digit.
    remote().RequestAssetBundle({"a", good.hash + "0", good.crc});
    remote().RequestAssetBundle({"a", "x" + good.hash.substr(1), good.crc});
    // The last one is 2^32, one more than 32 bits can hold.
    for (const char* crc : {"", "-1", "12x", "4294967296"})
        remote().RequestAssetBundle({"a", good.hash, crc});
    Finish();
    EXPECT_TRUE(storage.requests.empty());
}

TEST_F(RemoteAssets, ALoadEndsWithNullWhenItsBundleIsUnloaded) {
    const auto bundle = Publish("brief", "Brief");
    remote().RequestAssetBundle(bundle);
    Finish();
    const engine::LogRecorder log;
    // The expectation inside the callback would also pass if the callback never came, so the call
    // itself is noted.
    bool answered = false;
    remote().GetAsset<Prefetchable>("brief", "Greeting",
                                    RemoteAssetManager::TemplateCallback::Do([&](const auto& loaded) {
                                        answered = true;
                                        EXPECT_FALSE(loaded);
                                    }));
    // GetAsset hasn't answered yet at this point. The unloading must not leave its caller waiting:
    // the answer still comes, with null.
    remote().UnloadAllBundles();
    test.RunFrames(3);
    EXPECT_TRUE(answered);
}

TEST(AssetBundle, DamagedBytesOpenNothingAndWriteNowhereElse) {
    TestWorld test;
    const engine::LogRecorder log;
    test.Author("source/templates/A.json", "{}");
    const engine::Bytes packed = AssetBundle::Pack(test.platform.folder + "/source").value();
    ASSERT_TRUE(AssetBundle::Open("a", packed));
    // Every shorter piece of the pack is tried, from no bytes up to all but the last one.
    for (size_t length = 0; length < packed.size(); ++length)
        EXPECT_FALSE(AssetBundle::Open("a", engine::ByteView(packed).first(length))) << length;

    std::string text(packed.begin(), packed.end());
    // Both paths have 16 characters, so the rest of the pack stays as it was and only the path
    // leads out of the bundle's folder.
    text.replace(text.find("templates/A.json"), 16, "../../../out.jso");
    EXPECT_FALSE(AssetBundle::Open("a", engine::BytesOf(text)));
    EXPECT_FALSE(test.platform.files.Exists("out.jso"));
    EXPECT_FALSE(AssetBundle::Pack(test.platform.folder + "/nowhere"));
}

/// Each of a few short files uses the next one ten times.
TEST(AssetBundle, ABundleWithTooManyNestedObjectsIsntOpened) {
    TestWorld test;
    const engine::LogRecorder log;
    // Writes a chain of files in which file 0 uses file 1 ten times, and so on down to an empty
    // last one. With 3 levels that makes 1 + 10 + 100 + 1000 = 1111 objects; with 6 it is more
    // than a million, from seven short files. The second call replaces the file that ended the
    // first chain.
    const auto open = [&](int levels) {
        for (int level = 0; level < levels; ++level) {
            std::string children;
            for (int child = 0; child < 10; ++child)
                children += (child ? ", \"" : "\"") + std::to_string(child) + R"(": { "use": "a/)" +
                            std::to_string(level + 1) + "\" }";
            test.Author("source/templates/" + std::to_string(level) + ".json", "{ " + children + " }");
        }
        test.Author("source/templates/" + std::to_string(levels) + ".json", "{}");
        return AssetBundle::Open("a", AssetBundle::Pack(test.platform.folder + "/source").value());
    };
    EXPECT_TRUE(open(3));
    EXPECT_FALSE(open(6));
    EXPECT_TRUE(log.Has("more than any screen needs"));
}

}  // namespace
}  // namespace velmora
