// Attacks a saved game: a child process plays, and this one kills it at any moment, damages a file, or fills
// the disk. Then the game starts again, and all that it had confirmed must be there.
//
//     build-test/tests/test-trial                  some seconds, as a part of the tests
//     build-test/tests/test-trial --seconds 3600   a thorough one
//     build-test/tests/test-trial --seed 7         the same random numbers again

#include <poll.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <map>

#include "engine/Files.h"
#include "engine/Platform.h"
#include "engine/Random.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionManager.h"
#include "trial/Pilot.h"
#include "trial/SmallDisk.h"

namespace trial {
namespace {

using Clock = std::chrono::steady_clock;
using velmora::transaction::TransactionDB;
using velmora::transaction::TransactionManager;

/// The child process that plays, and what it prints.
class Player {
public:
    Player(const std::string& folder, uint64_t seed) {
        int ends[2];
        if (pipe(ends) != 0) std::abort();
        process = fork();
        if (process < 0) std::abort();
        if (process == 0) {
            dup2(ends[1], STDOUT_FILENO);
            close(ends[0]);
            _exit(PlayUntilKilled(folder, seed));
        }
        close(ends[1]);
        voice = ends[0];
    }
    ~Player() {
        End();
        close(voice);
    }

    void Listen(int milliseconds) {
        const auto end = Clock::now() + std::chrono::milliseconds(milliseconds);
        while (Clock::now() < end && Hear(10)) {
        }
    }
    /// Waits until the child process prints that word. False when it doesn't.
    bool WaitFor(const char* word) {
        const auto end = Clock::now() + std::chrono::seconds(60);
        while (!last.contains(word) && Clock::now() < end && Hear(100)) {
        }
        return last.contains(word);
    }
    void Forget(const char* word) { last.erase(word); }

    /// Kills the child process. Returns its exit code if it had ended by itself; 0 otherwise.
    int End() {
        if (process == 0) return 0;  // it has ended already
        kill(process, SIGKILL);
        int status = 0;
        waitpid(process, &status, 0);
        process = 0;
        while (Hear(0)) {
        }
        return WIFEXITED(status) ? WEXITSTATUS(status) : 0;
    }
    std::optional<uint64_t> Last(const char* word) const {
        const auto found = last.find(word);
        return found == last.end() ? std::nullopt : std::optional(found->second);
    }

private:
    bool Hear(int milliseconds) {
        pollfd waiting{voice, POLLIN, 0};
        if (poll(&waiting, 1, milliseconds) == 0) return milliseconds > 0;
        char bytes[4096];
        const ssize_t count = read(voice, bytes, sizeof bytes);
        if (count <= 0) return false;
        unfinished.append(bytes, count);
        for (size_t end; (end = unfinished.find('\n')) != std::string::npos; unfinished.erase(0, end + 1)) {
            const size_t space = unfinished.find(' ');
            last[unfinished.substr(0, space)] = std::strtoull(unfinished.c_str() + space, nullptr, 10);
        }
        return true;
    }

    pid_t process;
    int voice;
    std::string unfinished;
    std::map<std::string, uint64_t> last;
};

class Attack {
public:
    explicit Attack(uint64_t seed) : random(seed), files(disk.Path() + "/game") {}

    bool Run(double seconds) {
        if (!disk.IsReal()) std::printf("There is no disk of our own here, so it is never filled.\n");
        const auto end = Clock::now() + std::chrono::duration<double>(seconds);
        if (!BeginsOnAFullDisk()) return false;
        do {
            if (!PlayOnce()) return false;
        } while (Clock::now() < end);
        std::printf("%d hard ends, %d damaged files, %d full disks; version %llu, nothing lost.\n", ends,
                    damages, fulls, static_cast<unsigned long long>(promised));
        return true;
    }

private:
    bool Fail(const char* what) const {
        std::printf("Round %d: %s (last attack: %s)\n", ends, what, attack.c_str());
        return false;
    }

    /// A game that can't keep its first record doesn't begin.
    bool BeginsOnAFullDisk() {
        if (!disk.IsReal()) return true;
        disk.Fill();
        Player player(files.PathOf("."), 1);
        const bool begins = player.WaitFor(kStarted);
        disk.Free();
        return (!begins && player.End() == 2) || Fail("it began on a full disk");
    }

    bool PlayOnce() {
        disk.Free();
        // What earlier starts have set aside would fill the small disk within minutes.
        for (const std::string& name : files.List())
            if (name.find(".damaged-") != std::string::npos) files.Delete(name);
        if (attack != "hard end" && random.Int(0, 4) == 0 && !StartWithLittleRoom()) return false;
        Player player(files.PathOf("."), random.Next());
        const bool endsEarly = random.Int(0, 4) == 0;  // while it reads or repairs its files
        const bool isToBeDamaged = !endsEarly && random.Int(0, 2) == 0;
        if (endsEarly) {
            player.Listen(random.Int(0, 40));
        } else {
            if (!player.WaitFor(kStarted)) return Fail("the game doesn't start");
            if (*player.Last(kStarted) < promised) return Fail("confirmed records are gone");
            if (player.Last(kWhole) && !mayLackRecords) return Fail("the backend would miss records");
            mayLackRecords = player.Last(kWhole).has_value();
            // Before the first save, one copy of a database may still be behind.
            if (isToBeDamaged && !player.WaitFor(kSaved)) return Fail("the game doesn't save");
            player.Listen(random.Int(0, 80));
            if (!isToBeDamaged && disk.IsReal() && random.Int(0, 4) == 0 && !FillDisk(player)) return false;
        }
        if (player.End() != 0) return Fail("the game gave up");
        ++ends;
        if (const auto started = player.Last(kStarted)) promised = *started;
        if (const auto booked = player.Last(kBooked)) promised = std::max(promised, *booked);
        attack = "hard end";
        // A start repairs what was damaged before; two faults at once may be too many.
        if (isToBeDamaged) Damage();
        return true;
    }

    /// With little room, the game may refuse to start, or end while it repairs its files. The next start has
    /// to do it all.
    bool StartWithLittleRoom() {
        if (!disk.IsReal()) return true;
        disk.Fill(random.Int(0, 1 << 19));
        Player player(files.PathOf("."), random.Next());
        player.Listen(random.Int(0, 100));
        const int fault = player.End();
        disk.Free();
        ++fulls;
        if (const auto booked = player.Last(kBooked)) promised = std::max(promised, *booked);
        return fault == 0 || fault == 2 || Fail("the game gave up with little room");
    }

    bool FillDisk(Player& player) {
        ++fulls;
        disk.Fill();
        player.WaitFor(kDiskFull);
        const int patience = random.Int(0, 60);
        player.Listen(patience);
        if (patience > 50) return true;  // the program ends while the disk is full
        disk.Free();
        player.Forget(kBooked);
        return player.WaitFor(kBooked) || Fail("the game doesn't go on when there is room again");
    }

    /// One file at a time. All that any other file holds must still be there.
    void Damage() {
        const std::string log = TransactionManager::GetFileName();
        const std::string names[] = {"LIVEa.db", "LIVEb.db", "ACKa.db", "ACKb.db", log};
        const std::string& name = names[random.Int(0, 5)];
        auto bytes = files.Read(name);
        if (!bytes || bytes->empty()) return;
        const size_t end = bytes->size();
        const int at = random.Int(0, static_cast<int>(end));
        switch (random.Int(0, 3)) {
            case 0:
                (*bytes)[at] ^= 1 << random.Int(0, 8);
                break;
            case 1:
                std::fill(bytes->begin() + at,
                          bytes->begin() + static_cast<ptrdiff_t>(std::min<size_t>(end, at + 512)), 0);
                break;
            default:
                bytes->resize(at);
        }
        if (!files.Write(name, *bytes)) std::abort();
        // What was booked since the last save is nowhere else yet.
        if (name == log) promised = SavedVersion();
        mayLackRecords = true;
        ++damages;
        attack = "damage in " + name;
    }

    uint64_t SavedVersion() {
        engine::Platform platform;
        platform.files = &files;
        const engine::PlatformScope scope(platform);
        TransactionDB live("LIVE");
        return live.TryLoad("LIVE") ? live.LatestTransaction() : 0;
    }

    SmallDisk disk;
    engine::Random random;
    engine::FolderFiles files;
    uint64_t promised = 0;
    bool mayLackRecords = false;  // in the log, since a file was damaged
    int ends = 0, damages = 0, fulls = 0;
    std::string attack = "none";
};

}  // namespace
}  // namespace trial

int main(int count, char** arguments) {
    double seconds = 8;
    uint64_t seed = static_cast<uint64_t>(std::chrono::system_clock::now().time_since_epoch().count());
    for (int i = 1; i + 1 < count; i += 2) {
        if (std::strcmp(arguments[i], "--seconds") == 0) seconds = std::atof(arguments[i + 1]);
        if (std::strcmp(arguments[i], "--seed") == 0) seed = std::strtoull(arguments[i + 1], nullptr, 10);
    }
    std::printf("seed %llu\n", static_cast<unsigned long long>(seed));
    return trial::Attack(seed).Run(seconds) ? 0 : 1;
}
