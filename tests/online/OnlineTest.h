#pragma once

// A player's device, its network connection, and the real backend process. Simulated time stands still while
// a response is awaited, as in the game without a window.

#include <gtest/gtest.h>

#include <memory>

#include "actions/InitGameTransactions.h"
#include "app/LocalBackend.h"
#include "backend/Backend.h"
#include "engine/Assets.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "engine/web/Web.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/UserData.h"
#include "online/FaultyProxy.h"
#include "online/account/NimbraUserService.h"
#include "online/friends/FriendsManager.h"
#include "online/friends/UserInfoManager.h"
#include "online/messages/MailboxManager.h"
#include "online/messages/NimbraDevMsgService.h"
#include "online/messages/NimbraMQService.h"
#include "online/requests/NimbraService.h"
#include "online/savegame/NimbraGameDBService.h"
#include "support/TestPlatform.h"

namespace velmora {

/// One run of the game program, which ends hard: without a last save.
struct Device {
    explicit Device(engine::Files& files);
    void GoOnline(const std::string& address);

    engine::World world;
    transaction::TransactionDBManager database;
    NimbraUserService account;
    NimbraGameDBService upload;
    NimbraDevMsgService messages;
};

/// The services that connect players. Created anew at each start of the game.
struct Friendships {
    Friendships() { queue.Initialize(), friends.Initialize(), mailbox.Initialize(); }
    NimbraMQService queue;
    UserInfoManager users;
    FriendsManager friends;
    MailboxManager mailbox;
};

/// The backend that all tests share. Each test uses accounts of its own.
struct Server {
    static Server& Shared();
    Server();
    ~Server();
    /// Can be called again after End(). The backend has another address then.
    void Start();
    void End() { program.End(); }

    std::string folder, address;
    LocalBackend program{BACKEND_PROGRAM};
};

struct OnlineTest : testing::Test {
    OnlineTest() { line.ConnectTo(backend.address); }
    ~OnlineTest() override {
        EXPECT_FALSE(log.Has(FaultyProxy::kLogin))
            << "the log doesn't contain the login from the backend's address";
    }

    /// Starts the game with its data in that folder, connected to the backend through `line`. A new game
    /// registers an account, or uses the given one.
    void Start(const std::string& folder = "device",
               const std::optional<transaction::db::UserData>& account = std::nullopt);
    void RestartBackend();
    void Frames(int count = 1, double seconds = 1);
    template <class Condition>
    void Until(const Condition& isTrue, const char* what, int frames = 2000) {
        for (int i = 0; i < frames; ++i, Frames())
            if (isTrue()) return;
        ADD_FAILURE() << "didn't happen within " << frames << " frames: " << what;
    }
    bool IsUploaded() const;
    void UntilUploaded();

    template <class Action>
    void Book(Action&& action) {
        ASSERT_TRUE(device->database.ApplyTransaction(action));
    }
    void Kill(int enemies);

    /// Opens the backend's data as the developers and the support do, while the backend runs.
    backend::Backend Support() { return {backend.folder, {}}; }
    /// The response to Ask, which sends the backend a request that isn't the game's.
    struct Answered {
        int status;
        std::string text;

        /// When the text is no JSON, the test fails and goes on with an empty value.
        engine::Json Read() const;
    };
    static Answered AskAt(const std::string& address, const std::string& path, const engine::WebForm& form);
    Answered Ask(const std::string& path, const engine::WebForm& form) {
        return AskAt(backend.address, path, form);
    }

    /// All seven parts of the game as JSON, in which times are whole seconds.
    std::string Game() const;
    /// A new device gets the game from the backend, and is the current one afterwards.
    void MoveToNewDevice();
    /// Moves to a new device, and tells whether the game there is the one that was played here.
    testing::AssertionResult IsStored();
    /// The game as the backend's database holds it.
    std::string GameAtBackend() const;

    TestPlatform platform;
    engine::LogRecorder log;
    engine::Assets assets;
    std::map<std::string, std::unique_ptr<engine::FolderFiles>> folders;
    Server& backend = Server::Shared();
    FaultyProxy line;
    std::unique_ptr<Device> device;
};

}  // namespace velmora
