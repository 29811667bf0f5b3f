#include "online/OnlineTest.h"

#include "actions/SectorTransactions.h"
#include "backend/Games.h"
#include "backend/Sqlite.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "online/savegame/SyncDownContext.h"
#include "rules/ItemManager.h"

namespace velmora {

Device::Device(engine::Files& files) {
    engine::Platform::Current().files = &files;
    engine::RunToEnd(ItemManager::Instance().InitCo());  // energies come back as the backend expects it
    engine::RunToEnd(database.Initialize());
    if (database.LatestLiveTransaction() == 0)
        database.ApplyTransaction(transaction::InitGameTransaction_v4(1, "<none>", "Linux", "<unknown>",
                                                                      engine::TheClock().UtcNow()));
}

void Device::GoOnline(const std::string& address) {
    NimbraService::NimbraURL = address;
    NimbraService::Instance().SetURL(address);
    account.Initialize();
    if (!account.HasCredentials()) account.Register();
    messages.Initialize();
    upload.Initialize();
}

Server& Server::Shared() {
    static Server server;
    return server;
}

Server::Server() {
    std::string pattern = std::filesystem::temp_directory_path().string() + "/starward-backend-XXXXXX";
    folder = mkdtemp(pattern.data());
    Start();
}

Server::~Server() {
    End();
    std::filesystem::remove_all(folder);
}

void Server::Start() {
    program.Start(folder);
    address = program.WaitForAddress();
    if (address.empty()) throw std::runtime_error("the backend doesn't start");
}

void OnlineTest::RestartBackend() {
    backend.End();
    backend.Start();
    line.ConnectTo(backend.address);
}

void OnlineTest::Start(const std::string& folder, const std::optional<transaction::db::UserData>& account) {
    device.reset();
    auto& files = folders[folder];
    if (!files) files = std::make_unique<engine::FolderFiles>(platform.folder + "/" + folder);
    ASSERT_EQ(files->Prepare(), std::nullopt);
    device = std::make_unique<Device>(*files);
    ASSERT_TRUE(device->database.IsReady());
    if (account) {
        ASSERT_TRUE(device->database.SetUserData(account->UserName, account->Password));
    }
    device->GoOnline(line.Address());
}

void OnlineTest::Frames(int count, double seconds) {
    engine::Web& web = engine::Web::Current();
    for (int i = 0; i < count; ++i) {
        platform.clock.Advance(engine::TimeSpan::FromSeconds(seconds));
        device->world.RunFrame(static_cast<float>(seconds));
        for (int waits = 0; web.HasOpenRequests() && waits < 3000; ++waits) {
            web.WaitForAnswer(0.01);
            web.Update();
        }
    }
}

bool OnlineTest::IsUploaded() const {
    return device->upload.HasReceivedLastServerTransaction() &&
           device->upload.LastServerTransaction() == device->database.LatestLiveTransaction();
}

void OnlineTest::UntilUploaded() {
    Until([&] { return IsUploaded(); }, "everything is uploaded");
    EXPECT_FALSE(device->upload.HasValidationError());
}

void OnlineTest::Kill(int enemies) {
    for (int i = 0; i < enemies; ++i) Book(transaction::KillLevelEnemyTransaction(0.5 + i % 7, true));
}

OnlineTest::Answered OnlineTest::AskAt(const std::string& address, const std::string& path,
                                       const engine::WebForm& form) {
    httplib::Client client = ClientOf(address);
    client.set_read_timeout(60);
    const auto answer =
        client.Post("/live" + path, engine::UrlEncode(form), "application/x-www-form-urlencoded");
    return answer ? Answered{answer->status, answer->body} : Answered{-1, ""};
}

engine::Json OnlineTest::Answered::Read() const {
    if (const auto json = engine::Json::Parse(text)) return *json;
    if (status < 0)
        ADD_FAILURE() << "The backend didn't answer.";
    else
        ADD_FAILURE() << "The backend answered " << status << " with something that is no JSON: " << text;
    return {};
}

namespace {

std::string Describe(const transaction::TransactionDB& game) {
    std::string text = std::to_string(game.LatestTransaction());
    const std::initializer_list<const transaction::db::DatabasePart*> parts = {
        &game.User,       &game.Inventory, &game.ShipData,  &game.TutorialData,
        &game.Statistics, &game.Messages,  &game.MQMessages};
    for (const auto* part : parts) text += "\n" + part->WritePartition().Write();
    return text;
}

}  // namespace

std::string OnlineTest::Game() const { return Describe(device->database.CopyOfLive()); }

std::string OnlineTest::GameAtBackend() const {
    backend::Database database(backend.folder + "/backend.db");
    const auto account =
        database("SELECT number FROM accounts WHERE userId = ?1").With(device->account.UserId()).OnlyNumber();
    transaction::TransactionDB game = backend::Games(database).Load(account.value_or(0))->state;
    game.User = device->database.User();
    return Describe(game);
}

void OnlineTest::MoveToNewDevice() {
    const auto user = device->database.User();
    const std::string folder = "another-" + std::to_string(folders.size());
    Start(folder, user);
    device->upload.StopSyncing();
    util::InterSceneContext::Instance().Set(util::SceneKeys::SyncAuth, "SESSIONID");
    engine::Object::Create("Restore").Add<SyncDownContext>();
    Until([&] { return Lifecycle::Instance().State() == LifecycleState::Boot; }, "the game is restored");
    engine::RunToEnd(device->database.Initialize());
}

testing::AssertionResult OnlineTest::IsStored() {
    const std::string played = Game();
    MoveToNewDevice();
    if (Game() == played) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "played:" << played << "\nstored:" << Game();
}

}  // namespace velmora
