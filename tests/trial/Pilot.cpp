/*
 * Books one record after the other and reports each step on standard output, so that the parent
 * process knows how far the game had come when it was killed. What a record pays follows from the
 * version it is booked on, so a later start can work out the right balance from the version alone.
 * A start compares the balances first, then deals with a gap in the log, and only then says that
 * it has started.
 */
#include "trial/Pilot.h"

#include <unistd.h>

#include <cstdio>

#include "actions/InitGameTransactions.h"
#include "actions/SectorTransactions.h"
#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"

namespace trial {

using namespace velmora::transaction;

namespace {

// Writes past the buffers of stdio, so that a line has reached the pipe before the next step
// begins and isn't lost when the process is killed.
void Say(const char* word, uint64_t version) {
    char line[64];
    const int length =
        std::snprintf(line, sizeof line, "%s %llu\n", word, static_cast<unsigned long long>(version));
    if (write(STDOUT_FILENO, line, length) != length) _exit(0);  // the parent process has ended
}

/// Each record pays differently, so that the sum tells of a missing one as well as of a doubled one.
double CreditsOf(uint64_t version) { return static_cast<double>(version * version % 1009 + 1); }

// The record booked on version 1 is the first that pays, so the sum stops before `version`: for
// version 4 it is 2 + 5 + 10 = 17. A double adds such small whole numbers exactly, so balances can
// be compared with ==.
double CreditsUntil(uint64_t version) {
    double credits = 0;
    for (uint64_t i = 1; i < version; ++i) credits += CreditsOf(i);
    return credits;
}

bool IsEverythingThere(TransactionDBManager& game) {
    const uint64_t version = game.LatestLiveTransaction();
    const double credits = game.Inventory().Currencies.Credits;
    if (version == 0 || credits == CreditsUntil(version)) return true;
    std::fprintf(stderr, "Version %llu has %.0f credits instead of %.0f.\n",
                 static_cast<unsigned long long>(version), credits, CreditsUntil(version));
    return false;
}

// The log has to go on exactly at the confirmed version. With 40 confirmed and 45 reached, a log
// that begins with the record for version 43 leaves a gap.
void UploadWhatTheLogLacks(TransactionDBManager& game) {
    const uint64_t version = game.LatestLiveTransaction(), confirmed = game.LatestAckTransaction();
    const auto upload = TransactionManager::Instance().GetTransactions(confirmed, 0);
    if (confirmed == version || (!upload.empty() && upload[0]->DBVersion() == confirmed)) return;
    Say(kWhole, confirmed);
    game.AcknowledgeWhole(game.CopyOfLive());
}

bool Book(TransactionDBManager& game) {
    const uint64_t version = game.LatestLiveTransaction();
    if (version == 0)
        return game.ApplyTransaction(InitGameTransaction_v4(1, "", "Linux", "", engine::TheClock().UtcNow()));
    return game.ApplyTransaction(KillLevelEnemyTransaction(CreditsOf(version), true));
}

/// Saves and confirmations, as they come with minutes of play, but much more often.
void SaveAndConfirm(TransactionDBManager& game, engine::Random& random) {
    switch (random.Int(0, 40)) {
        case 0:
        case 1:
        case 2:
            return velmora::savegame::SaveGameManager::Instance().Update(11);
        case 3:
            if (game.SaveNow()) Say(kSaved, game.LatestLiveTransaction());
            return;
        case 4:
            return game.ApplyAckTransactions(game.LatestLiveTransaction() - random.Int(0, 50));
        default:
            return;
    }
}

}  // namespace

int PlayUntilKilled(const std::string& folder, uint64_t seed) {
    const engine::LogRecorder quiet;
    engine::SystemClock clock;
    engine::Random random(seed);
    engine::FolderFiles files(folder);
    engine::Platform platform;
    platform.clock = &clock;
    platform.random = &random;
    platform.files = &files;
    platform.version = "1.6.0";
    platform.assetFolder = "assets";
    const engine::PlatformScope scope(platform);
    const engine::Assets assets;
    if (files.Prepare()) return 2;

    TransactionDBManager game;
    engine::RunToEnd(game.Initialize());
    if (!game.IsReady()) {
        std::fprintf(stderr, "The saved game can't be opened.\n");
        return 2;
    }
    if (!IsEverythingThere(game)) return 1;
    // Must come before the next line: once the parent reads that the game has started, it checks
    // at once whether the whole game was sent.
    UploadWhatTheLogLacks(game);
    Say(kStarted, game.LatestLiveTransaction());
    for (int refusals = 0;;) {
        if (Book(game)) {
            refusals = 0;
            // From this word on the parent insists on the record, so it is said only after the
            // booking has succeeded.
            Say(kBooked, game.LatestLiveTransaction());
            SaveAndConfirm(game, random);
        } else if (game.IsDiskFull()) {
            Say(kDiskFull, game.LatestLiveTransaction());
            usleep(1000);
        } else if (++refusals > 3) {  // the disk may have got room again since the refusal
            std::fprintf(stderr, "A record was refused although there is room.\n");
            return 1;
        }
    }
}

}  // namespace trial
