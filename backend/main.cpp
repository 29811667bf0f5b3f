// The backend program. The game starts a private one as its child process. One for many players runs behind a
// web server: see docs/many-players.md.

#include <malloc.h>

#include <chrono>
#include <cstdio>
#include <iostream>
#include <map>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "app/CommandLine.h"
#include "backend/Backend.h"
#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"
#include "gamedb/RecordFields.h"
#include "rules/ItemManager.h"
#include "rules/ShipPartManager.h"

using namespace velmora;

namespace {

constexpr const char* kUsage =
    "starward-backend --data DIR [switches]\n"
    "  --port N             listen there; any free port when there is none\n"
    "  --listen ADDRESS     answer there, usually this machine only. It speaks plain HTTP and believes what\n"
    "                       X-Forwarded-For says: nobody but the web server in front may ever reach it\n"
    "  --own yes            belong to the player whose game writes its secret to the input\n"
    "  --pilots yes         let some pilots live here, for who plays alone\n"
    "  --published VERSION  the newest version of the game, if it isn't the one that this was built with\n"
    "  --link URL           where players of an older one get it\n"
    "  --message USER FILE  leave a message for that player, and end\n"
    "  --give LOST USER     give the game of a lost account to that player, and end\n"
    "  --broadcast FOLDER   show all players the screen in there, and end\n"
    "  --promote FOLDER     tell players of another game, and end\n";

/// More than there are processors: most threads wait for the disk, or for their turn.
constexpr size_t kThreads = 64;

struct Switches {
    std::string data, listen = "127.0.0.1", port = "0";
    std::string published = GAME_VERSION, link;
    std::string own, pilots, messageTo, messageFile, lost, newOwner, broadcast, promotion;
    bool help = false;

    /// What is wrong with the switches; none when they can be followed.
    std::optional<std::string> Parse(int count, char** words) {
        const std::map<std::string, std::vector<std::string*>> known = {
            {"--data", {&data}},
            {"--listen", {&listen}},
            {"--own", {&own}},
            {"--port", {&port}},
            {"--pilots", {&pilots}},
            {"--published", {&published}},
            {"--link", {&link}},
            {"--message", {&messageTo, &messageFile}},
            {"--give", {&lost, &newOwner}},
            {"--broadcast", {&broadcast}},
            {"--promote", {&promotion}}};
        for (int i = 1; i < count; ++i) {
            const std::string name = words[i];
            if (name == "--help" || name == "-h") {
                help = true;
                return std::nullopt;
            }
            const auto found = known.find(name);
            if (found == known.end()) return "Unknown switch " + name + ".";
            for (std::string* value : found->second) {
                // It is empty when it comes from a variable that isn't set.
                if (++i >= count || !*words[i]) return name + " lacks a value.";
                *value = words[i];
            }
        }
        if (data.empty()) return "--data is missing.";
        return std::nullopt;
    }
};

/// Loads the parts of the game's configuration that are needed to replay the players' records.
void LoadRules() {
    engine::RunToEnd(ItemManager::Instance().InitCo());
    engine::RunToEnd(ShipPartManager::Instance().InitCo());
}

/// A backend that was just ended may still lock the folder for a moment.
std::optional<std::string> Claim(engine::FolderFiles& folder) {
    auto fault = folder.Prepare();
    if (fault) return fault;
    for (int tries = 0; (fault = folder.Claim()) && tries < 50; ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    return fault;
}

int Fail(const std::string& fault) {
    std::fprintf(stderr, "%s\n", fault.c_str());
    return 1;
}

/// Renames a damaged database, so that a new one is created: the player's device uploads everything again.
void SetAsideIfDamaged(engine::Files& folder, const std::string& data) {
    if (!backend::Backend::IsDamaged(data)) return;
    // The database file comes last: a log that stayed without it would be applied to the new one.
    for (const char* file : {"backend.db-shm", "backend.db-wal", "backend.db"})
        if (!engine::SetAside(folder, file)) throw std::runtime_error("what is damaged can't be set aside");
}

int Serve(const Switches& switches) {
    const auto wantedPort = transaction::db::ParseInt(switches.port);
    if (!wantedPort || *wantedPort < 0 || *wantedPort > UINT16_MAX)
        return Fail("There is no port \"" + switches.port + "\".");
    engine::FolderFiles folder(switches.data);
    if (const auto fault = Claim(folder)) return Fail(*fault);
    LoadRules();
    if (switches.own == "yes") SetAsideIfDamaged(folder, switches.data);
    backend::Backend backend(switches.data, {switches.published, switches.link});
    if (std::string secret; switches.own == "yes") {
        if (!std::getline(std::cin, secret) || secret.empty()) return Fail("--own needs a secret.");
        backend.BelongTo(std::move(secret));
    }
    if (switches.pilots == "yes") backend.SettlePilots();

    httplib::Server server;
    server.new_task_queue = [] { return new httplib::ThreadPool(kThreads); };
    server.set_tcp_nodelay(true);
    server.set_keep_alive_max_count(1);  // an idle connection would occupy a thread
    backend.Serve(server);
    int line = -1;
    server.set_socket_options([&](int socket) {
        // Reuses the port of a backend that has just ended, or the one that the player's game holds for this
        // process.
        const int on = 1, again = switches.own == "yes" ? SO_REUSEPORT : SO_REUSEADDR;
        setsockopt(socket, SOL_SOCKET, again, &on, sizeof on);
        line = socket;
    });
    int port = *wantedPort;
    if (port == 0)
        port = server.bind_to_any_port(switches.listen);
    else if (!server.bind_to_port(switches.listen, port))
        port = -1;
    if (port <= 0) return Fail("Can't listen at " + switches.listen + ":" + switches.port + ".");
    // The library's backlog is five connections; the next client would have to try again after a second.
    listen(line, 1024);
    // The parent process waits for the address.
    std::printf("http://%s:%d/live\n", switches.listen.c_str(), port);
    std::fflush(stdout);
    return server.listen_after_bind() ? 0 : 1;
}

int SendMessage(const Switches& switches) {
    const auto text = engine::ReadTextFile(switches.messageFile);
    if (!text) return Fail(switches.messageFile + " can't be read.");
    backend::Backend backend(switches.data, {});
    const auto fault = backend.SendMessage(switches.messageTo, *text);
    return fault ? Fail(*fault) : 0;
}

int GiveGame(const Switches& switches) {
    backend::Backend backend(switches.data, {});
    return backend.GiveGame(switches.lost, switches.newOwner)
               ? 0
               : Fail("There are no two such players, or the first one has no game here.");
}

int Publish(const Switches& switches) {
    backend::Backend backend(switches.data, {});
    const auto fault = switches.promotion.empty() ? backend.Broadcast(switches.broadcast)
                                                  : backend.Promote(switches.promotion);
    return fault ? Fail(*fault) : 0;
}

}  // namespace

int main(int count, char** words) {
    Switches switches;
    if (const auto fault = switches.Parse(count, words)) return Fail(*fault + "\n" + kUsage);
    if (switches.help) {
        std::printf("%s", kUsage);
        return 0;
    }
    // Memory that a thread frees stays in the thread's arena. Since the threads work in turn, two arenas are
    // enough.
    mallopt(M_ARENA_MAX, 2);
    engine::SetLogLevel(engine::LogLevel::Warning);
    engine::SystemClock clock;
    engine::Random random;
    engine::FolderFiles files(switches.data + "/pilots");  // for PilotSimulator, and to try out broadcasts
    engine::Platform& platform = engine::Platform::Current();
    platform.clock = &clock;
    platform.random = &random;
    platform.files = &files;
    platform.version = GAME_VERSION;
    platform.headless = true;
    platform.assetFolder = FindAssets();
    if (platform.assetFolder.empty()) return Fail("The folder \"assets\" is missing.");
    const engine::Assets assets;
    try {
        if (!switches.messageTo.empty()) return SendMessage(switches);
        if (!switches.lost.empty()) return GiveGame(switches);
        if (!switches.broadcast.empty() || !switches.promotion.empty()) return Publish(switches);
        return Serve(switches);
    } catch (const std::exception& fault) {
        return Fail("The backend can't work with the data in \"" + switches.data + "\": " + fault.what() +
                    ".");
    }
}
