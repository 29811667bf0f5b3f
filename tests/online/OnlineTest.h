#pragma once

// A player's device, its line, and the backend's real program. Simulated time stands still while an answer is
// on its way, as in the game without a window.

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
#include "online/FaultyLine.h"
#include "online/account/NimbraUserService.h"
#include "online/friends/FriendsManager.h"
#include "online/friends/UserInfoManager.h"
#include "online/line/NimbraService.h"
#include "online/messages/MailboxManager.h"
#include "online/messages/NimbraDevMsgService.h"
#include "online/messages/NimbraMQService.h"
#include "online/savegame/NimbraGameDBService.h"
#include "support/TestPlatform.h"

namespace velmora {

/// From the start of the program to its end, which comes without a last save.
struct Device {
    explicit Device(engine::Files& files);
    void GoOnline(const std::string& address);

    engine::World world;
    transaction::TransactionDBManager database;
    NimbraUserService account;
    NimbraGameDBService upload;
    NimbraDevMsgService messages;
};

/// What players have with each other. Made anew with each start of the game.
struct Friendships {
    Friendships() { queue.Initialize(), friends.Initialize(), mailbox.Initialize(); }
    NimbraMQService queue;
    UserInfoManager users;
    FriendsManager friends;
    MailboxManager mailbox;
};

/// The backend of all tests, each of which has accounts of its own.
struct Server {
    static Server& Shared();
    Server();
    ~Server();
    /// Also after its end; it answers at another address then.
    void Start();
    void End() { program.End(); }

    std::string folder, address;
    LocalBackend program{BACKEND_PROGRAM};
};

struct OnlineTest : testing::Test {
    OnlineTest() { line.ConnectTo(backend.address); }
    ~OnlineTest() override { EXPECT_FALSE(log.Has(FaultyLine::kLogin)) << "anybody may read it there"; }

    /// Starts the game in that folder, with the backend on the other end of the line. A new game has an
    /// account of its own, or that one.
    void Start(const std::string& folder = "device",
               const std::optional<transaction::db::UserData>& account = std::nullopt);
    void RestartBackend();
    void Frames(int count = 1, double seconds = 1);
    template <class Condition>
    void Until(const Condition& isTrue, const char* what) {
        for (int i = 0; i < 2000; ++i, Frames())
            if (isTrue()) return;
        ADD_FAILURE() << "that never happens: " << what;
    }
    bool IsUploaded() const;
    void UntilUploaded();

    template <class Action>
    void Book(Action&& action) {
        ASSERT_TRUE(device->database.ApplyTransaction(action));
    }
    void Kill(int enemies);

    /// What the developers and the support do while the backend runs.
    backend::Backend Support() { return {backend.folder, {}}; }
    /// Asks the backend as some other program would.
    struct Answered {
        int status;
        std::string text;

        /// When the text is no JSON, the test fails and goes on with an empty value.
        engine::Json Read() const;
    };
    Answered Ask(const std::string& path, const engine::WebForm& form);

    /// All seven parts, as texts in which times are whole seconds.
    std::string Game() const;
    /// The game as another device would get it.
    std::string StoredGame();
    /// The same, read from the backend's disk.
    std::string GameAtBackend() const;

    TestPlatform platform;
    engine::LogRecorder log;
    engine::Assets assets;
    std::map<std::string, std::unique_ptr<engine::FolderFiles>> folders;
    Server& backend = Server::Shared();
    FaultyLine line;
    std::unique_ptr<Device> device;
};

}  // namespace velmora
