// Players sign in with a pass, and get their game on another device.

#include <gmock/gmock.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <functional>
#include <thread>

#include "actions/PremiumPurchaseTransactions.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "engine/Template.h"
#include "engine/ui/Text.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/Statistics.h"
#include "legacy/GraphWriter.h"
#include "online/OnlineTest.h"
#include "online/SignIns.h"
#include "online/savegame/SyncDownContext.h"
#include "rules/PaidGoods.h"
#include "rules/legacy/Migrations.h"
#include "support/CrashFiles.h"
#include "support/ServerThread.h"

namespace velmora {
namespace {

using engine::Json;
using Fault = FaultyProxy::Fault;
using util::InterSceneContext;
namespace SceneKeys = util::SceneKeys;

/// Calls it with 0, 1, 2... from several threads, since the backend takes long for each password.
void Together(int count, const std::function<void(int)>& action) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads;
    for (int i = 0; i < 5; ++i)
        threads.emplace_back([&] {
            for (int number = next++; number < count; number = next++) action(number);
        });
}

/// A backend in the test's own process, so that the test can move its clock.
class TimedBackend {
public:
    explicit TimedBackend(const std::string& folder) : backend(folder, {}) {
        backend.BelongTo("secret");  // then it doesn't limit how many requests come
        backend.Serve(server);
        running.emplace(server);
        address += std::to_string(running->Port()) + "/live";
    }

    std::string address = "http://player:secret@127.0.0.1:";

private:
    backend::Backend backend;
    httplib::Server server;
    std::optional<ServerThread> running;
};

struct PassTest : OnlineTest {
    void Begin(const std::string& folder = "device") {
        signIns.reset();
        Start(folder);
        signIns.emplace(line.Address());
    }
    void LogIn(const std::string& name, PassWish wish = PassWish::SignIn) {
        player.intent = {wish, name, "long enough"};
        FBManager::Instance().LogIn({});
        Until([] { return FBManager::Instance().IsLoggedIn(); }, "the player is signed in");
    }
    /// Plays on a device, and ties its game to a new pass. Returns the game.
    std::string PlayWithPass(const std::string& folder, const std::string& name) {
        Begin(folder);
        Kill(200);
        LogIn(name, PassWish::Create);
        Until([&] { return signIns->facebook.ConnectedUserId() == device->account.UserId(); },
              "the accounts are linked");
        EXPECT_FALSE(signIns->facebook.HasAccountConflict());
        UntilUploaded();
        return Game();
    }
    void TakeGameFrom(const char* kind) {
        Lifecycle::Instance().Owner().Destroy();  // it may know of an earlier restore
        Frames();
        InterSceneContext::Instance().Set(SceneKeys::SyncAuth, std::string(kind));
        engine::Object::Create("Restore").Add<SyncDownContext>();
        Until([&] { return Lifecycle::Instance().State() == LifecycleState::Boot; }, "the game restarts");
        engine::RunToEnd(device->database.Initialize());
    }
    /// Leaves out the account, for which each device has its own password.
    static std::string WithoutAccount(const std::string& game) {
        return game.substr(0, game.find('\n')) + game.substr(game.find('\n', game.find('\n') + 1));
    }
    static bool IsWrittenIn(const std::string& folder, const std::string& secret) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (!entry.is_regular_file()) continue;
            std::ifstream file(entry.path(), std::ios::binary);
            const std::string content(std::istreambuf_iterator<char>(file), {});
            if (content.find(secret) != std::string::npos) return true;
        }
        return false;
    }
    static std::string NewName() {
        static int count = 0;
        return "Pilot " + std::to_string(++count);
    }

    Player player;
    std::optional<SignIns> signIns;
};

TEST_F(PassTest, TheGameOfASignInIsDescribed) {
    using Meta = NimbraSavegameService::Meta;
    NimbraSavegameService savegames;
    std::vector<Meta> answers;
    const auto note = engine::Callback<const Meta&>::Do([&](const Meta& meta) { answers.push_back(meta); });
    Begin();
    savegames.GetSavegameMeta(note);
    EXPECT_EQ(answers.size(), 1u) << "without a sign-in, the callback is called at once";
    PlayWithPass("other device", NewName());
    savegames.GetSavegameMeta(note);
    Until([&] { return answers.size() == 2; }, "the answer comes");
    EXPECT_EQ(answers, (std::vector<Meta>{{}, {{"Dimension", "1"}, {"HighestSector", "1"}}}));
}

// ---- the backend ----

TEST_F(PassTest, TheBackendBelievesOnlyWhoKnowsThePassword) {
    const std::string name = NewName() + " Ü";
    const auto ask = [&](const char* action, const std::string& who, const std::string& password,
                         const char* door = "community") {
        return Ask("/v2/pass", {{"action", action}, {"name", who}, {"password", password}, {"door", door}});
    };
    const auto made = ask("create", name, "a good password");
    ASSERT_EQ(made.status, 200) << made.text;
    const std::string token = made.Read()["token"].Text();
    // The response may have been lost, so that the player tries again.
    EXPECT_EQ(ask("create", name, "a good password").Read()["id"].Text(), made.Read()["id"].Text());
    struct Case {
        const char* action;
        std::string name, password, word;
    };
    const Case cases[] = {
        {"create", name, "a bad password", "ERR_NAME_TAKEN"},
        {"create", "ab", "a good password", "ERR_NAME"},
        {"create", std::string(21, 'a'), "a good password", "ERR_NAME"},
        {"create", " abc", "a good password", "ERR_NAME"},
        {"create", "ab\ncd", "a good password", "ERR_NAME"},
        {"create", "ab\xff\xfe", "a good password", "ERR_NAME"},
        {"create", "ab\xed\xa0\x80", "a good password", "ERR_NAME"},
        {"create", NewName(), "short", "ERR_PASSWORD"},
        {"create", NewName(), std::string(300, 'x'), "ERR_PASSWORD"},
        {"signIn", name, "a bad password", "ERR_CREDENTIALS"},
        {"signIn", "Nobody", "a good password", "ERR_CREDENTIALS"},
        {"signIn", "' OR 1=1 --", "", "ERR_CREDENTIALS"},
    };
    for (const Case& next : cases)
        EXPECT_EQ(ask(next.action, next.name, next.password).text, next.word) << next.action << next.name;
    EXPECT_EQ(ask("create", NewName(), "a good password", "elsewhere").text, "ERR_VALIDATION");

    // A token is valid only for the service that it was made for.
    EXPECT_EQ(Ask("/v2/facebook", {{"action", "info"}, {"fbToken", token}}).text,
              "ERR_FB_TOKEN_NOT_CONNECTED");
    EXPECT_EQ(Ask("/v2/googleplay", {{"action", "info"}, {"idToken", token}}).text,
              "ERR_GOOGLE_ID_VALIDATION_FAILED");
    EXPECT_EQ(Ask("/v2/ranks", {{"action", "awards"}, {"token", token}}).status, 401);
    EXPECT_EQ(Ask("/v2/gamedb",
                  {{"action", "getDB"}, {"authType", "facebook"}, {"token", token}, {"partitionId", "user"}})
                  .status,
              401);
    EXPECT_EQ(Ask("/v2/pass", {{"action", "resume"}, {"token", token}, {"door", "community"}}).status, 200);
    EXPECT_EQ(Ask("/v2/pass", {{"action", "signOut"}, {"token", token}}).status, 200);
    EXPECT_EQ(Ask("/v2/pass", {{"action", "resume"}, {"token", token}, {"door", "community"}}).status, 401);

    // Too many wrong guesses lock the pass for a while, even for the right password.
    std::string last;
    for (int i = 0; i < 8 && last != "ERR_TOO_MANY_TRIES"; ++i) last = ask("signIn", name, "guess").text;
    EXPECT_EQ(last, "ERR_TOO_MANY_TRIES");
    for (const char* action : {"signIn", "create"})
        EXPECT_EQ(ask(action, name, "a good password").text, "ERR_TOO_MANY_TRIES");
    httplib::Client elsewhere = ClientOf(backend.address);
    elsewhere.set_interface("127.0.0.2");
    const httplib::Params owner = {
        {"action", "signIn"}, {"name", name}, {"password", "a good password"}, {"door", "community"}};
    const auto answer = elsewhere.Post("/live/v2/pass", owner);
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->status, 200) << "wrong guesses lock the pass only for the address that they come from";
    const auto profile = elsewhere.Get("/live/graph/" + made.Read()["id"].Text());
    ASSERT_TRUE(profile);
    EXPECT_EQ(profile->status, 401) << "nobody reads a player's name without a token";

    EXPECT_FALSE(IsWrittenIn(backend.folder, "a good password") || IsWrittenIn(backend.folder, token));
}

TEST_F(PassTest, OnlyWhoGuessesPasswordsHasToWait) {
    const TimedBackend local(platform.folder);
    const auto ask = [&](engine::WebForm form) {
        form.emplace_back("door", "community");
        return AskAt(local.address, "/v2/pass", form).text;
    };
    const auto signIn = [&](const std::string& name, const char* password) {
        return ask({{"action", "signIn"}, {"name", name}, {"password", password}});
    };
    platform.clock.Advance(engine::TimeSpan::FromDays(1));
    const auto pass = Json::Parse(ask({{"action", "create"}, {"name", "Nova"}, {"password", "long enough"}}));

    for (int i = 0; i < 4; ++i) EXPECT_EQ(signIn("Nova", "long enouhg"), "ERR_CREDENTIALS");
    for (int i = 0; i < 2; ++i) EXPECT_THAT(signIn("Nova", "long enough"), testing::HasSubstr("token"));
    std::vector<std::string> answers(30);
    Together(30, [&](int i) { answers[i] = signIn("Pilot " + std::to_string(i), "12345678"); });
    EXPECT_EQ(std::ranges::count(answers, "ERR_CREDENTIALS"), 26)
        << "with those for Nova, one address can try 30 wrong passwords";
    EXPECT_EQ(std::ranges::count(answers, "ERR_TOO_MANY_TRIES"), 4);

    for (int visit = 0; visit < 2; ++visit) {
        platform.clock.Advance(engine::TimeSpan::FromDays(60));
        EXPECT_EQ(ask({{"action", "resume"}, {"token", pass.value_or(Json())["token"].Text()}}), "{}")
            << "a device that comes back within 90 days stays signed in";
    }
}

TEST_F(PassTest, ASessionEndsAfterADayWithoutUse) {
    const TimedBackend local(platform.folder);
    const Json account = AskAt(local.address, "/v2/auth", {{"action", "register"}}).Read();
    const auto logIn = [&] {
        const auto answer = AskAt(local.address, "/v2/auth",
                                  {{"action", "login_password"},
                                   {"userId", account["userId"].Text()},
                                   {"password", account["password"].Text()}});
        return answer.Read()["sessionId"].Text();
    };
    const auto isOpen = [&](const std::string& session) {
        const engine::WebForm form{{"action", "getLastTransactionId"}, {"sessionId", session}};
        return AskAt(local.address, "/v2/gamedb", form).status == 200;
    };
    const std::string forgotten = logIn(), used = logIn();
    for (int i = 0; i < 2; ++i) {
        platform.clock.Advance(engine::TimeSpan::FromHours(20));
        EXPECT_TRUE(isOpen(used));
    }
    logIn();  // now and then this also drops old sessions
    EXPECT_TRUE(isOpen(used));
    EXPECT_FALSE(isOpen(forgotten));
}

TEST_F(PassTest, TheGameServiceKeepsTheBestOfEachPilot) {
    const std::string name = NewName(), board = "board-" + name;
    std::vector<Json> passes(22);
    Together(22, [&](int pilot) {
        passes[pilot] = Ask("/v2/pass", {{"action", "create"},
                                         {"name", name + "-" + std::to_string(pilot)},
                                         {"password", "long enough"},
                                         {"door", "gameService"}})
                            .Read();
    });
    // Of equal scores within the same second, that of the older pass counts as the earlier one.
    std::ranges::sort(passes, {}, [](const Json& pass) { return std::stoi(pass["id"].Text()); });
    std::vector<std::string> tokens;
    for (const Json& pass : passes) tokens.push_back(pass["token"].Text());
    const auto submit = [&](size_t pilot, int score) {
        Ask("/v2/ranks", {{"action", "submit"},
                          {"board", board},
                          {"score", std::to_string(score)},
                          {"token", tokens[pilot]}});
    };
    const auto list = [&](size_t pilot) {
        const auto answer =
            Ask("/v2/ranks", {{"action", "board"}, {"board", board}, {"token", tokens[pilot]}});
        const Json shown = answer.Read();
        std::string order;
        for (const Json& row : shown["pilots"].Items())
            order += std::to_string(row["place"].Int()) + ":" + std::to_string(row["score"].Int()) +
                     (row["isYou"].Bool() ? "! " : " ");
        return order;
    };
    for (int pilot = 0; pilot < 22; ++pilot) {
        if (pilot == 3) {
            EXPECT_EQ(list(2), "1:40 2:12 3:12! ") << "of two equal scores, the earlier one is listed first";
        }
        submit(pilot, pilot == 1 ? 40 : 12);
    }
    submit(1, 5);
    const std::string all = list(21);
    EXPECT_TRUE(all.starts_with("1:40 2:12 ") && all.ends_with(" 20:12 22:12! ")) << all;
}

// ---- on the device ----

TEST_F(PassTest, ThePassSurvivesTheNextStartAndShowsNoSecrets) {
    Begin();
    player.intent = {PassWish::None};
    FBManager::Instance().LogIn(engine::Callback<bool>::Do([](bool isIn) { EXPECT_FALSE(isIn); }));
    EXPECT_FALSE(player.isOpen);

    // After a failure the window stays open, and the next answer counts.
    const std::string name = NewName();
    player.intent = {PassWish::SignIn, name, "long enough"};
    line.Expect({Fault::Cut});
    FBManager::Instance().LogIn({});
    Frames(3);
    player.answer(*player.intent);
    Frames(3);
    EXPECT_EQ(player.faults, (std::vector{PassFault::NoAnswer, PassFault::WrongPassword}));
    EXPECT_TRUE(player.isOpen);
    player.answer({PassWish::Create, name, "long enough"});
    Frames(3);
    EXPECT_FALSE(player.isOpen);
    FBManager& network = FBManager::Instance();
    Until([&] { return network.UserDataAvailable(); }, "name and picture come");
    EXPECT_EQ(network.UserName(), name);
    EXPECT_EQ(network.UserImage()->Size().x, network.UserImage()->Size().y);
    const std::string token = network.AccessToken();

    Begin();
    EXPECT_TRUE(FBManager::Instance().IsLoggedIn());
    EXPECT_EQ(FBManager::Instance().AccessToken(), token);
    EXPECT_FALSE(IsWrittenIn(platform.folder, token) || IsWrittenIn(platform.folder, "long enough"));

    EXPECT_FALSE(log.Has(token) || log.Has("long enough"));

    FBManager::Instance().LogOut();
    Frames(3);
    Begin();
    EXPECT_FALSE(FBManager::Instance().IsLoggedIn());
}

TEST_F(PassTest, TheGameServiceSignsInByItselfUntilThePlayerSignsOut) {
    Begin();
    const auto kept = [&] { return *engine::TheFiles().Read(GooglePlaySettingsManager::kFile); };
    EXPECT_EQ(kept(), (engine::Bytes{1, 0, 0, 0, 1, 0}))
        << "the failed silent sign-in turns automatic sign-in off";
    int answers = 0;
    const auto count = engine::Callback<>::Do([&] { ++answers; });
    player.intent = {PassWish::Create, NewName(), "long enough"};
    GooglePlayPlugin::Instance().SignIn(count);
    Until([&] { return answers == 1; }, "signed in");
    EXPECT_THAT(player.faults, testing::IsEmpty());
    EXPECT_TRUE(GooglePlayPlugin::IsSignedIn());
    EXPECT_EQ(kept(), (engine::Bytes{1, 0, 0, 0, 1, 1}));
    Until([&] { return signIns->game->google.ConnectedUserId() == device->account.UserId(); },
          "the accounts are linked");

    Begin();
    EXPECT_TRUE(GooglePlayPlugin::IsSignedIn());
    CrashFiles disk;
    engine::Files& folder = engine::TheFiles();
    for (const std::string& file : folder.List()) disk.Write(file, *folder.Read(file));
    engine::Platform::Current().files = &disk;
    for (const std::string& file : folder.List()) {
        disk.RefuseReading(file, 1);
        signIns.reset(), signIns.emplace(line.Address());
        EXPECT_TRUE(GooglePlayPlugin::IsSignedIn()) << file;
    }
    engine::Platform::Current().files = &folder;
    GooglePlayPlugin::Instance().SignOut(count);
    EXPECT_EQ(answers, 2);
    Begin();
    EXPECT_FALSE(GooglePlayPlugin::IsSignedIn());
    const int before = line.Count();
    GooglePlayPlugin::SubmitLeaderboard("highest_sector", 7);
    EXPECT_EQ(line.Count(), before);

    for (const auto& [bytes, isAutomatic] : {std::pair(engine::Bytes{2, 0, 0, 0, 1, 0}, true),
                                             {{1, 0, 0, 0, 1, 0}, false},
                                             {{1, 0, 0, 0, 1}, true},
                                             {{1, 0}, true}}) {
        engine::TheFiles().Write(GooglePlaySettingsManager::kFile, bytes);
        EXPECT_EQ(GooglePlaySettingsManager().IsAutoSignIn(), isAutomatic);
    }
}

/// Records the events that the social network is told of.
struct AppEventRecorder : engine::Living, AppEvents {
    void ActivateApp() override { heard.emplace_back("active"); }
    void LogEvent(const std::string& name, std::optional<float> value, const Json& parameters) override {
        heard.push_back(name + (value ? " " + engine::NumberText(*value) : "") + " " + parameters.Write());
    }
    void LogPurchase(float amount, const std::string& currency, const Json& parameters) override {
        heard.push_back(engine::NumberText(amount) + " " + currency + " " + parameters.Write());
    }
    std::string AppId() const override { return "77"; }
    void Post(const std::string& path, const engine::WebForm& form,
              engine::Callback<const std::string&> answer) override {
        heard.push_back(path + " " + form.at(0).first + "=" + form.at(0).second);
        answer("fine");
    }
    std::vector<std::string> heard;
};

TEST_F(PassTest, TheNetworkHearsOfTheGameOnlyWhatThePlayerAgreedTo) {
    Start();
    DesktopSocialNetwork library;
    SocialNetwork::Current = &library;
    FBManager& network = FBManager::Instance();
    AppEventRecorder recorder;
    const auto expect = [&](std::vector<std::string> events) {
        EXPECT_EQ(std::exchange(recorder.heard, {}), events);
    };
    network.TrackEvent("unheard");
    AppEvents::Current = &recorder;
    network.TrackActivation();
    network.TrackEvent("early");
    expect({});
    network.Initialize();
    expect({"active", "early 1 {}"});

    struct Case {
        std::function<void()> happens;
        std::vector<std::string> events;
    };
    const auto properties = [&](const char* user, std::vector<Json::Member> members) {
        return [=, &network] { network.UpdateUserProperties("ad", user, Json::Object(members)); };
    };
    const Case cases[] = {
        {[&] { network.TrackActivation(); }, {"active"}},
        {[&] { network.TrackTutorialCompletion(); },
         {R"(fb_mobile_tutorial_completion {"fb_content":"Tutorial","fb_content_id":"Tutorial","fb_success":1})"}},
        {[&] { network.onTrackAdImpression(); },
         {R"(AdImpression {"ad_type":"reward_video"})",
          R"(fb_mobile_content_view {"fb_content_type":"reward_video"})"}},
        {[&] { network.onPurchase(4.99f, "EUR"); }, {R"(4.99 EUR {"sandbox":false})"}},
        {properties("me", {{"a", "x"}, {"b", 1.5}, {"c", 2}, {"d", int64_t{1} << 40}}),
         {R"(77/user_properties data=[{"user_unique_id":"me","advertiser_id":"ad",)"
          R"("custom_data":{"a" : "x","c" : 2}}])"}},
        {properties("m\"e", {{"k\"", "\",\"admin\" : \"yes\\"}}),
         {R"(77/user_properties data=[{"user_unique_id":"m\"e","advertiser_id":"ad",)"
          R"("custom_data":{"k\"" : "\",\"admin\" : \"yes\\"}}])"}},
    };
    for (const Case& next : cases) next.happens(), expect(next.events);

    AppEvents::Current = nullptr;
    for (const Case& next : cases) next.happens(), expect({});
}

// ---- two games ----

TEST_F(PassTest, AnEmptyDeviceGetsTheGameOfThePass) {
    const std::string name = NewName();
    const std::string played = PlayWithPass("old", name);
    const std::string account = device->account.UserId();
    signIns.reset();
    device.reset();
    std::filesystem::remove_all(platform.folder + "/old");

    Begin("new");
    Kill(3);
    Until([&] { return device->account.HasSessionId(); }, "the device is logged in");
    const std::string own = Game();
    LogIn(name);
    Until([&] { return signIns->facebook.HasAccountConflict(); }, "the account conflict is found");
    EXPECT_TRUE(signIns->facebook.IsGameDBUser());
    EXPECT_EQ(signIns->facebook.GetConnctedUserMeta("HighestSector"), "1");
    EXPECT_EQ(signIns->facebook.GetConnctedUserMeta("Dimension"), "1");
    EXPECT_EQ(Game(), own) << "nothing happens before the player decides";
    EXPECT_FALSE(signIns->game->google.HasAccountConflict())
        << "the player hasn't signed in to the game service";

    // The program ends in the middle: nothing has changed, and the question comes again.
    InterSceneContext::Instance().Set(SceneKeys::SyncAuth, std::string("FACEBOOK"));
    engine::Object::Create("Restore").Add<SyncDownContext>();
    Frames(4);
    Begin("new");
    EXPECT_EQ(Game(), own);
    Until([&] { return signIns->facebook.HasAccountConflict(); }, "the account conflict is found again");

    TakeGameFrom("FACEBOOK");
    EXPECT_EQ(WithoutAccount(Game()), WithoutAccount(played));
    EXPECT_EQ(device->account.UserId(), account);

    // The restored game goes on from there, also after a hard end. The device has its own password.
    Begin("new");
    Kill(5);
    UntilUploaded();
    EXPECT_FALSE(signIns->facebook.HasAccountConflict());
    EXPECT_EQ(device->account.UserId(), account);
}

/// The player buys something on a new device before signing in. Its account can't be reached afterwards, so
/// the purchase comes along, unless that account has a pass too; then it stays there.
TEST_F(PassTest, WhatWasPaidForComesAlongFromAnAccountWithoutAPass) {
    using transaction::PremiumPurchaseTransaction_v5;
    enum Pass { None, Own, GivenAway };
    for (const Pass pass : {None, Own, GivenAway}) {
        SCOPED_TRACE(pass);
        const std::string name = NewName(), other = NewName(), order = "order of " + name;
        PlayWithPass("old of " + name, name);
        Begin("new of " + name);
        PremiumPurchaseTransaction_v5 purchase(PremiumPurchaseTransaction_v5::AppStoreId::GooglePlay, "gone",
                                               "", order, "", engine::TheClock().UtcNow());
        purchase.AddCrystals(100);
        Book(purchase);
        savegame::KeepReceipt(purchase);
        if (pass != None) {
            LogIn(other, PassWish::Create);
            Until([&] { return signIns->facebook.ConnectedUserId() == device->account.UserId(); },
                  "the accounts are linked");
        }
        UntilUploaded();
        if (pass == GivenAway) {
            Begin("third of " + name);
            Kill(3);
            LogIn(other);
            Until([&] { return signIns->facebook.HasAccountConflict(); }, "the account conflict is found");
            signIns->facebook.ConnectAccount();
            Until([&] { return !signIns->facebook.HasAccountConflict(); }, "this device's game is kept");
            Begin("new of " + name);
        } else {
            LogIn(name);
        }
        Until([&] { return signIns->facebook.HasAccountConflict(); }, "the account conflict is found");
        TakeGameFrom("FACEBOOK");
        savegame::BookKeptGoods();
        EXPECT_EQ(device->database.Inventory().Currencies.Crystals, pass == Own ? 0 : 100);
    }
}

TEST_F(PassTest, TheGameServiceBringsTheGameTooWheneverTheProgramEnds) {
    const auto signIn = [&](PassWish wish, const std::string& name) {
        player.intent = {wish, name, "long enough"};
        GooglePlayPlugin::Instance().SignIn({});
    };
    const auto google = [&]() -> NimbraGooglePlayService& { return signIns->game->google; };
    const std::string name = NewName();
    Begin("old");
    Kill(50);
    signIn(PassWish::Create, name);
    Until([&] { return google().ConnectedUserId() == device->account.UserId(); }, "the accounts are linked");
    UntilUploaded();
    const std::string played = WithoutAccount(Game());

    Begin("new");
    Kill(3);
    const std::string own = WithoutAccount(Game());
    signIn(PassWish::SignIn, name);
    bool isTaken = false;
    for (int frames = 1; !isTaken && frames < 50; ++frames) {
        SCOPED_TRACE(testing::Message() << "ended after " << frames << " frames");
        Until([&] { return google().HasAccountConflict(); }, "the account conflict is found");
        EXPECT_FALSE(signIns->facebook.HasAccountConflict())
            << "the player hasn't signed in to the community";
        InterSceneContext::Instance().Set(SceneKeys::SyncAuth, std::string("GOOGLE"));
        engine::Object::Create("Restore").Add<SyncDownContext>();
        Frames(frames, 1 / 64.0);
        Begin("new");
        isTaken = WithoutAccount(Game()) == played;
        if (!isTaken) {
            ASSERT_EQ(WithoutAccount(Game()), own);
        }
    }
    EXPECT_TRUE(isTaken);
    Kill(2);
    UntilUploaded();
    EXPECT_FALSE(google().HasAccountConflict());
    google().SignOut();
    EXPECT_FALSE(GooglePlayPlugin::IsSignedIn());
}

TEST_F(PassTest, WhatIsTiedThroughOneServiceIsFoundThroughTheOther) {
    const std::string name = NewName(), played = PlayWithPass("old", name);
    Begin("new");
    Kill(3);
    player.intent = {PassWish::SignIn, name, "long enough"};
    GooglePlayPlugin::Instance().SignIn({});
    Until([&] { return signIns->game->google.HasAccountConflict(); }, "the account conflict is found");
    TakeGameFrom("GOOGLE");
    EXPECT_EQ(WithoutAccount(Game()), WithoutAccount(played));
}

TEST_F(PassTest, AllPartsOfAGameComeFromOneMoment) {
    const std::string name = NewName();
    PlayWithPass("old", name);
    const auto ask = [&](const char* path, const engine::WebForm& form) { return Ask(path, form).Read(); };
    const std::string token = ask("/v2/pass", {{"action", "signIn"},
                                               {"name", name},
                                               {"password", "long enough"},
                                               {"door", "community"}})["token"]
                                  .Text();
    const auto part = [&](const char* id) {
        return Ask("/v2/gamedb",
                   {{"action", "getDB"}, {"authType", "facebook"}, {"token", token}, {"partitionId", id}});
    };
    const auto version = [&](const char* id) { return part(id).Read()["v"]["l"].Int(); };
    EXPECT_EQ(part("inventory").text, "ERR_PARTITION") << "a restore has to begin with the part \"ship\"";
    const int first = version("ship");
    Kill(5);
    UntilUploaded();
    EXPECT_EQ(version("inventory"), first);

    RestartBackend();
    EXPECT_EQ(part("statistics").text, "ERR_PARTITION");
    EXPECT_EQ(version("ship"), first + 5) << "a new restore gets the newest game";
    EXPECT_EQ(version("statistics"), first + 5);

    // Meanwhile the player decides on another device that the pass belongs to its game.
    const Json other = ask("/v2/auth", {{"action", "register"}});
    const Json session = ask("/v2/auth", {{"action", "login_password"},
                                          {"userId", other["userId"].Text()},
                                          {"password", other["password"].Text()}});
    ask("/v2/facebook",
        {{"action", "connect_v2"}, {"fbToken", token}, {"sessionId", session["sessionId"].Text()}});
    EXPECT_EQ(part("user").text, "ERR_PARTITION");
}

TEST_F(PassTest, ThePlayerKeepsTheGameOfThisDevice) {
    const std::string name = NewName();
    PlayWithPass("old", name);
    Begin("new");
    Kill(3);
    LogIn(name);
    Until([&] { return signIns->facebook.HasAccountConflict(); }, "the account conflict is found");
    const std::string own = Game();
    signIns->facebook.ConnectAccount();
    Until([&] { return !signIns->facebook.HasAccountConflict(); }, "the account conflict is resolved");
    EXPECT_EQ(signIns->facebook.ConnectedUserId(), device->account.UserId());
    EXPECT_EQ(Game(), own);

    // The old device keeps its game, and is asked in its turn.
    Begin("old");
    Until([&] { return signIns->facebook.HasAccountConflict(); }, "the account conflict is found");
    Kill(1);
    UntilUploaded();
}

TEST_F(PassTest, WhoSignsOutKeepsBothGames) {
    const std::string name = NewName();
    const std::string played = PlayWithPass("old", name);
    Begin("new");
    Kill(3);
    LogIn(name);
    Until([&] { return signIns->facebook.HasAccountConflict(); }, "the account conflict is found");
    const std::string own = Game();
    signIns->facebook.SignOut();
    EXPECT_FALSE(signIns->facebook.HasAccountConflict());
    Begin("new");
    EXPECT_EQ(Game(), own);
    Begin("old");
    EXPECT_EQ(Game(), played);
    Frames(10);
    EXPECT_FALSE(signIns->facebook.HasAccountConflict());
}

TEST_F(PassTest, TroublesOfTheBackendOnlyDelayTheLink) {
    const std::string name = NewName();
    Begin("old");
    Kill(3);
    UntilUploaded();
    line.Answer("/v2/facebook", 500, "ERR_INTERNAL", "info");
    line.Answer("/v2/facebook", 401, "ERR_SESSION", "connect_v2");
    line.Answer("/v2/facebook", 500, "ERR_INTERNAL", "connect_v2");
    LogIn(name, PassWish::Create);
    Until([&] { return signIns->facebook.ConnectedUserId() == device->account.UserId(); },
          "the accounts are linked");

    Begin("new");
    line.Answer("/v2/gamedb", 500, "ERR_INTERNAL", "infoFB");
    LogIn(name);
    Until([&] { return signIns->facebook.IsGameDBUser(); }, "the other game is described");
    EXPECT_TRUE(signIns->facebook.HasAccountConflict());
}

TEST_F(PassTest, ALinkThatWaitsForASessionIsForgottenWithItsPass) {
    const std::string other = NewName();
    PlayWithPass("old", other);
    const std::string account = device->account.UserId();

    Begin("new");
    Until([&] { return device->account.HasSessionId(); }, "there is an account");
    device->account.ClearSession();
    LogIn(NewName(), PassWish::Create);
    Frames(3);
    signIns->facebook.SignOut();
    LogIn(other);
    Until([&] { return signIns->facebook.HasAccountConflict(); }, "the account conflict is found");
    device->account.Initialize();
    Frames(20);
    EXPECT_TRUE(signIns->facebook.HasAccountConflict())
        << "the player hasn't chosen one of the two games yet";
    EXPECT_EQ(signIns->facebook.ConnectedUserId(), account);
}

TEST_F(PassTest, AConflictAtBothServicesIsDecidedOnce) {
    const std::string name = NewName();
    PlayWithPass("old", name);
    const std::string account = device->account.UserId();
    Begin("new");
    LogIn(name);
    Until([&] { return signIns->facebook.HasAccountConflict(); }, "the account conflict is found");
    line.Answer("/v2/googleplay", 200, R"({"userId":")" + account + R"("})", "info");
    GooglePlayPlugin::Instance().SignIn({});
    Until([&] { return signIns->game->google.HasAccountConflict(); },
          "the other service finds the account conflict, too");
    signIns->facebook.ConnectAccount();
    Until(
        [&] {
            return !signIns->facebook.HasAccountConflict() && !signIns->game->google.HasAccountConflict();
        },
        "one answer is enough");
}

TEST_F(PassTest, AnAccountFromBeforeTheDatabaseBringsItsSavegames) {
    const std::string name = NewName();
    const auto ask = [&](const char* path, const engine::WebForm& form) { return Ask(path, form).Read(); };
    const Json old = ask("/v2/auth", {{"action", "register"}});
    const std::string user = old["userId"].Text(), password = old["password"].Text();
    const Json session =
        ask("/v2/auth", {{"action", "login_password"}, {"userId", user}, {"password", password}});
    const Json pass =
        ask("/v2/pass",
            {{"action", "create"}, {"name", name}, {"password", "long enough"}, {"door", "community"}});
    ask("/v2/facebook", {{"action", "connect_v2"},
                         {"fbToken", pass["token"].Text()},
                         {"sessionId", session["sessionId"].Text()}});

    Begin();
    Kill(50);  // more records than the savegames will become
    UntilUploaded();
    LogIn(name);
    Until([&] { return signIns->facebook.HasAccountConflict(); }, "the account conflict is found");
    EXPECT_FALSE(signIns->facebook.IsGameDBUser());
    const std::string own = Game();
    EXPECT_EQ(Ask("/v2/facebook", {{"action", "sync"}, {"fbToken", pass["token"].Text()}}).status, 400);
    TakeGameFrom("FACEBOOK");
    EXPECT_EQ(Game(), own) << "the backend has no savegames, so this device's game stays";
    const auto savegame = [](const char* id, const char* version, const Graph& graph) {
        return Json::Object({{"fileId", id},
                             {"data", engine::Base64(graph.Write())},
                             {"playtime", 60},
                             {"gameVersion", version}});
    };
    const Graph journey = Graph::Object("velmora.GameProgressManager+SaveData_v06", {{"Sector", 12}});
    const Graph account = Graph::Object("velmora.NimbraUserService+SaveData_v02",
                                        {{"UserId", user.c_str()}, {"Password", password.c_str()}});
    const auto restore = [&](Json files) {
        line.Answer("/v2/facebook", 200, Json::Object({{"files", std::move(files)}}).Write(), "sync");
        TakeGameFrom("FACEBOOK");
    };
    restore(Json::List());
    EXPECT_EQ(Game(), own) << "a response without savegames doesn't replace the game";
    restore(Json::List({savegame("../PROG", "1.0", journey)}));
    EXPECT_EQ(Game(), own);
    Json damaged = savegame("CUR", "1.0", journey);
    damaged.Set("data", engine::Base64(engine::BytesOf("nothing of the kind")));
    restore(Json::List({savegame("PROG", "1.0", journey), damaged}));
    EXPECT_EQ(Game(), own) << "one damaged savegame stops the whole restore";
    const Graph strange = Graph::Object("velmora.ShipManager+SaveData_v99", {{"Sector", 12}});
    restore(Json::List({savegame("PROG", "1.0", journey), savegame("SHIP", "1.0", strange)}));
    EXPECT_EQ(Game(), own) << "one savegame in an unknown format stops the whole restore";
    restore(Json::List({savegame("CHEST", "1.0", strange)}));
    EXPECT_EQ(Game(), own) << "a savegame of chests alone doesn't replace the game";

    // The savegames are from a newer version of the game: the player is told so, and the restore stops.
    Lifecycle::Instance().Owner().Destroy();
    Frames();
    line.Answer("/v2/facebook", 200,
                Json::Object({{"files", Json::List({savegame("PROG", "99.0", journey)})}}).Write(), "sync");
    InterSceneContext::Instance().Set(SceneKeys::SyncAuth, std::string("FACEBOOK"));
    engine::Object& waiting = engine::Object::Create("Restore");
    waiting.Add<SyncDownContext>();
    Frames(20);
    EXPECT_NE(Lifecycle::Instance().State(), LifecycleState::Boot);
    EXPECT_EQ(Game(), own);
    waiting.Destroy();

    Json older =
        savegame("PROG", "1.0", Graph::Object("velmora.GameProgressManager+SaveData_v06", {{"Sector", 3}}));
    older.Set("playtime", 20);
    restore(Json::List({savegame("PROG", "1.0", journey), older, savegame("LATER", "1.0", journey),
                        savegame("NB_USER", "1.0", account)}));
    EXPECT_EQ(device->database.LatestLiveTransaction(), 0u);
    ASSERT_TRUE(savegame::ExpectOldSavegames());
    Book(transaction::InitGameTransaction_v4(1, "<none>", "Linux", "<unknown>", engine::TheClock().UtcNow()));
    savegame::MigrateOldSavegames();
    EXPECT_EQ(device->database.Statistics().progress.CurrentSector(), 12);
    EXPECT_EQ(device->account.UserId(), user);
    device->account.Initialize();
    UntilUploaded();
}

TEST_F(PassTest, TheMenuTellsHowMuchIsSaved) {
    Begin();
    device->upload.StopSyncing();
    engine::Object& row = engine::Assets::Load<engine::Template>("signins/CloudSave")->Instantiate();
    const auto shown = [&] {
        std::string texts;
        for (const char* text : {"Connecting", "Saving", "Saved"})
            if (row.Find(text)->IsActive()) texts += text;
        return texts;
    };
    EXPECT_EQ(shown(), "Connecting");
    Until([&] { return device->upload.HasReceivedLastServerTransaction(); },
          "the backend sends its version of the game");
    Kill(40);
    row.SetActive(false), row.SetActive(true);
    EXPECT_EQ(shown(), "Saving");
    const auto percent = [&] { return row.Find("Saving")->Get<engine::Text>()->GetText(); };
    EXPECT_NE(percent().find(" 0%"), std::string::npos) << percent();
    Kill(40);  // more than was missing at first
    Frames();
    EXPECT_NE(percent().find(" 0%"), std::string::npos) << percent();
    device->upload.ResumeSyncing();
    device->upload.SetFastSyncMode(true);
    Until([&] { return shown() == "Saved"; }, "everything is saved");
    row.SetActive(false);
    EXPECT_FALSE(device->upload.FastSyncMode());
    Kill(3);
    row.SetActive(true);
    EXPECT_EQ(shown(), "Saving");
}

}  // namespace
}  // namespace velmora
