// Measures the backend's response times with 500 players at once, each of whom alternates every second
// between uploading 20 merged records and asking for new messages. It runs the real backend program over the
// loopback address, with its data on the disk. For comparison it also measures a single fdatasync, since no
// upload can be confirmed faster. "bench-Backend https://localhost/live" measures a backend that is running
// already. An nginx in front of it then needs higher request limits, and must send $remote_port instead of
// $remote_addr in X-Forwarded-For, since all simulated players share one address.

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <thread>

#include "app/LocalBackend.h"
#include "engine/Digests.h"
#include "engine/Json.h"
#include "engine/web/Web.h"
#include "support/TestPlatform.h"

using namespace engine;

namespace {

constexpr int kPlayers = 500;
constexpr int kSeconds = 15;

double Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

struct Player {
    std::string user, password, session;
    int version = 0;
    double due = 0, sent = 0;
    bool asksForMessages = false;
    std::shared_ptr<WebRequest> request;
};

std::string Field(const std::string& text, const char* name) { return (*Json::Parse(text))[name].Text(); }

/// 20 records that can't be merged any further: alternately 254 kills, the most that one record holds, and a
/// lost boss fight.
std::string Records(int& version) {
    std::string text = "[";
    for (int i = 0; i < 20; ++i) {
        const bool isKill = i % 2 == 0;
        text += (i ? ",{\"cmd\":" : "{\"cmd\":") + std::to_string(isKill ? 2 : 37) +
                ",\"db\":{\"h\":0,\"l\":" + std::to_string(version) +
                ",\"u\":1},\"ts\":{\"h\":148465932,\"l\":1234567890,\"u\":0},\"gv\":\"1.6.0\",\"gh\":"
                "\"development\"," +
                (isKill ? R"("cr":12345.678,"en":254,"c":0,"dbi":254,"te":63.5})" : R"("te":1.5})");
        version += isKill ? 254 : 1;
    }
    return text + "]";
}

double At(std::vector<double>& times, double part) {
    std::sort(times.begin(), times.end());
    return times[static_cast<size_t>(part * static_cast<double>(times.size() - 1))] * 1000;
}

void Report(const char* what, std::vector<double>& times) {
    std::printf("%-28s %6zu   p50 %6.2f ms   p99 %6.2f ms   longest %6.2f ms\n", what, times.size(),
                At(times, 0.5), At(times, 0.99), At(times, 1));
}

std::vector<double> DiskWrites(const std::string& file) {
    std::vector<double> times;
    const int handle = open(file.c_str(), O_CREAT | O_WRONLY, 0600);
    const std::string page(4096, 'x');
    for (int i = 0; i < 200; ++i) {
        const double start = Now();
        if (write(handle, page.data(), page.size()) < 0 || fdatasync(handle) != 0) break;
        times.push_back(Now() - start);
    }
    close(handle);
    return times;
}

}  // namespace

int main(int count, char** words) {
    const TestPlatform platform;
    std::vector<double> disk = DiskWrites(platform.folder + "/probe");
    velmora::LocalBackend backend(BACKEND_PROGRAM);
    if (count < 2) backend.Start(platform.folder + "/backend");
    const std::string address = count < 2 ? backend.WaitForAddress() : words[1];
    if (address.empty()) return 1;

    Web web(0);  // no limit for connections: real players have their own
    std::vector<Player> players(kPlayers);
    const auto all = [&](auto ask, auto take) {
        for (Player& player : players) player.request = ask(player);
        while (web.HasOpenRequests()) web.WaitForAnswer(0.01), web.Update();
        for (Player& player : players) take(player, player.request->Text());
    };
    WebLimits patient;
    patient.totalSeconds = 300;
    all(
        [&](Player&) {
            return web.PostForm(address + "/v2/auth", {{"action", "register"}}, patient);
        },
        [](Player& player, const std::string& text) {
            player.user = Field(text, "userId"), player.password = Field(text, "password");
        });
    all(
        [&](Player& player) {
            return web.PostForm(
                address + "/v2/auth",
                {{"action", "login_password"}, {"userId", player.user}, {"password", player.password}},
                patient);
        },
        [](Player& player, const std::string& text) { player.session = Field(text, "sessionId"); });

    const double start = Now() + 1;
    for (int i = 0; i < kPlayers; ++i)
        players[i].request = nullptr, players[i].due = start + i * 1.0 / kPlayers;
    std::vector<double> answers, messages;
    int refused = 0;
    for (double now = Now(); now < start + kSeconds; now = Now()) {
        for (Player& player : players) {
            if (player.request && player.request->IsDone()) {
                (player.asksForMessages ? messages : answers).push_back(Now() - player.sent);
                if (player.request->Status() != 200 && refused++ < 3)
                    std::printf("%d %s %s\n", player.request->Status(), player.request->Error().c_str(),
                                player.request->Text().c_str());
                player.request = nullptr;
            }
            if (player.request || player.due > now) continue;
            player.sent = player.due;  // a delay before sending counts as waiting, too
            player.due += 1;
            player.asksForMessages = !player.asksForMessages;
            if (player.asksForMessages) {
                player.request = web.PostForm(address + "/v2/messagequeue",
                                              {{"action", "get"}, {"sessionId", player.session}});
                continue;
            }
            const std::string records = Records(player.version);
            player.request =
                web.PostForm(address + "/v2/gamedb", {{"action", "applyTransactions"},
                                                      {"sessionId", player.session},
                                                      {"b64coding", "1"},
                                                      {"transactions", Base64(BytesOf(records))}});
        }
        web.WaitForAnswer(0.001);
        web.Update();
    }
    Report("one write to the disk", disk);
    Report("uploads of 500 players", answers);
    Report("their messages", messages);
    std::printf("%d refused; %.0f answers a second\n", refused,
                static_cast<double>(answers.size() + messages.size()) / kSeconds);
    return refused == 0 ? 0 : 1;
}
