// Ends the program, or cuts the power, at every single change of a file; then starts it again and looks
// whether anything is lost.

#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <stdexcept>

#include "device/SecureKeys.h"
#include "engine/Assets.h"
#include "engine/Log.h"
#include "gamedb/EarnTransaction.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDBManager.h"
#include "support/CrashFiles.h"

namespace velmora::transaction {
namespace {

using engine::RunToEnd;
using Manager = TransactionDBManager;

/// Games begin at version 0, 1000, 2000 and so on, so that a version tells which game it belongs to.
uint64_t FirstVersion(uint64_t version) { return version / 1000 * 1000; }

/// The dark matter of a database that holds exactly the transactions of its game up to that version.
double Expected(uint64_t version) {
    // Begins at zero for each game: for version 1003 it mixes in 1000, 1001 and 1002. The loaded
    // database must hold exactly this value.
    double mixture = 0;
    for (uint64_t i = FirstVersion(version); i < version; ++i) mixture = EarnTransaction::Mixed(mixture, i);
    return mixture;
}

// Plays the game and keeps a second account of what the player was told. The members below change
// only as far as the manager reports success, and Initialize compares them with what a new start
// finds in the files.
class Player {
public:
    explicit Player(CrashFiles& files) : files(files) {}

    /// Starts the program, and checks that everything is there that the player was told is safe.
    void Start(bool mustWork = true) {
        // The old manager goes first, so that two of them are never at work on the same files.
        manager.reset();
        manager = std::make_unique<Manager>();
        Initialize(mustWork);
    }
    /// On a full disk the start may fail; with room again it must not.
    void StartAgain() {
        if (files.IsFull()) Start(false);
        files.EndLimit();
        Start();
    }
    void Initialize(bool mustWork = true) {
        RunToEnd(manager->Initialize());
        // A failed start leaves the expectations as they are, so the next one that works is still
        // measured against them.
        if (!manager->IsReady()) {
            EXPECT_FALSE(mustWork);
            return;
        }
        const uint64_t version = manager->LatestLiveTransaction();
        // The last record may be in the log although the program ended before it could say so.
        const bool isOld = version >= applied && version <= applied + 1 + unsure;
        // With 5 applied and 2 unsure, versions 5 to 8 pass: the 2 and one record that was written
        // but never confirmed. A reset or restore that was cut short may also have come through,
        // which shows as the first version of its game.
        EXPECT_TRUE(isOld || replacements.contains(version))
            << version << " is the loaded version instead of " << applied;
        EXPECT_EQ(manager->Inventory().Currencies.DarkMatter, Expected(version));
        EXPECT_TRUE(account.empty() || manager->User().UserName == account) << account;
        EXPECT_TRUE(account.empty() || manager->User().Password == "secret");
        // A log with records must end exactly where the live database stands, and after a start no
        // torn bytes may be left behind its last good record.
        TransactionVerifier log(TransactionManager::GetFileName());
        while (log.Next()) {
        }
        EXPECT_TRUE(log.ValidatedTransactions().empty() || log.NextVersion() == version);
        EXPECT_EQ(log.ValidSize(), log.FileSize());
        TransactionDB acknowledged("ACK");
        // This database may be absent. If it is there, it may lag behind the live one but not be
        // ahead of it, and its own contents must fit its own version.
        if (acknowledged.TryLoad("ACK")) {
            EXPECT_LE(acknowledged.LatestTransaction(), version);
            EXPECT_EQ(acknowledged.Inventory.Currencies.DarkMatter,
                      Expected(acknowledged.LatestTransaction()));
        }
        // What was loaded is the new measure for all that follows, and the doubts about unsynced
        // records and replaced games are settled.
        applied = version;
        synced = std::min(synced, version);
        replacements.clear();
        unsure = 0;
    }

    void Earn(int times) {
        for (int i = 0; i < times; ++i)
            if (manager->ApplyTransaction(EarnTransaction(1))) applied = manager->LatestLiveTransaction();
    }
    void Save() {
        // Only a save that reports success moves the mark that a power cut can't go behind.
        if (manager->SaveNow()) synced = applied;
    }
    void Purchase() {
        Earn(1);
        Save();
    }
    /// A transaction that breaks off in the middle, which ends the program.
    void Fail() {
        EarnTransaction failing(1000);
        failing.whileApplying = [] { throw std::runtime_error("no such thing"); };
        try {
            EXPECT_FALSE(manager->ApplyTransaction(failing)) << "it can only be refused or fail";
        } catch (const std::runtime_error&) {
            // The exception counts as the end of the program: the manager is dropped and the files
            // start anew. The applied version wasn't raised, so the next start must at least be
            // back at it.
            manager.reset();
            files.Restart();
            StartAgain();
        }
    }
    // When this fails, the old or the new name may be stored, so the empty account switches the
    // check off.
    void SignIn(const std::string& name) { account = manager->SetUserData(name, "secret") ? name : ""; }
    void Acknowledge(uint64_t version) { manager->ApplyAckTransactions(version); }
    void Reset() {
        Replace(0, [&] { return manager->ResetDBs(); });
    }
    void Restore() {
        // A restored game begins at the next thousand: from version 1008 it goes on at 2000, so
        // its versions can't be taken for those of the old game.
        const uint64_t next = FirstVersion(applied) + 1000;
        Replace(next, [&] {
            manager->BeginServerRecovery();
            manager->OverwriteDBId(next);
            return manager->EndServerRecovery();
        });
        // Looks at the outcome at once, but lets the start fail, since the disturbance may have
        // hit the restore.
        Initialize(false);
    }
    /// After a save each database is there twice, so the next fault may damage any one file.
    void ExpectBothTwice() {
        EXPECT_TRUE(manager->SaveNow());
        Acknowledge(applied - 1);
        for (const std::string name : {"LIVE", "ACK"})
            EXPECT_EQ(files.Read(name + "a.db"), files.Read(name + "b.db")) << name;
        for (const std::string& name : files.List()) EXPECT_FALSE(name.ends_with(".new")) << name;
    }
    /// A power cut may lose the last records, but none that was synced.
    void LosePower() {
        // With 7 applied and 4 synced, 3 become unsure and 4 remain, so the next start accepts
        // versions 4 to 8.
        unsure = applied - std::min(synced, applied);
        applied -= unsure;
    }

    CrashFiles& files;
    std::unique_ptr<Manager> manager;

private:
    template <class Action>
    void Replace(uint64_t first, Action action) {
        // Noted before the action begins, because it may be cut off anywhere and leave either the
        // old or the new game. When it fails, the note stays until a start shows which one it is.
        replacements.insert(first);
        account.clear();
        if (!action()) return;
        // The new game is taken as safe on the disk as soon as the manager reports success.
        applied = synced = first;
        replacements.clear();
    }

    uint64_t applied = 0;             // the version that the player was told
    uint64_t synced = 0;              // the version that survives a power cut
    uint64_t unsure = 0;              // how many unsynced records may have survived one
    std::string account;              // the account that is stored for certain
    std::set<uint64_t> replacements;  // games that are about to replace this one
};

struct Story {
    const char* name;
    std::function<void(Player&)> before;  // happens undisturbed
    std::function<void(Player&)> cut;
};

void ChangeFile(CrashFiles& files, const std::string& name,
                const std::function<void(engine::Bytes&)>& change) {
    engine::Bytes bytes = files.Read(name).value();
    change(bytes);
    ASSERT_TRUE(files.Write(name, bytes) && files.Sync(name));  // no power cut takes damage back
}

// The preparations start with a start that must work. The disturbed parts use Start(false),
// because the very first change of a file may already be the one that fails.
const Story kStories[] = {
    {"booking and saving",
     {},
     [](Player& player) {
         player.Start(false);
         player.Earn(3);
         player.Save();
         player.Earn(2);
         player.Purchase();
         player.Earn(2);
         player.Save();
         player.Earn(1);
     }},
    {"acknowledging",
     [](Player& player) {
         player.Start();
         player.Earn(7);
         player.Purchase();
     },
     [](Player& player) {
         player.Start(false);
         player.Acknowledge(3);
         player.Earn(2);
         player.Save();
         player.Acknowledge(6);
         player.Earn(1);
         // Far beyond the latest version, which is 11 at most here, so this acknowledges more than
         // the game has.
         player.Acknowledge(1000);
         player.Earn(2);
         player.Save();
         player.Earn(1);
     }},
    {"starting anew",
     [](Player& player) {
         player.Start();
         player.Earn(6);
         player.Acknowledge(3);
         player.Save();
         player.Earn(2);
     },
     [](Player& player) {
         player.Start(false);
         player.Reset();
         player.Earn(2);
         player.Save();
         player.Earn(1);
     }},
    {"a restore",
     [](Player& player) {
         player.Start();
         player.Earn(6);
         player.Acknowledge(3);
         player.Save();
         player.Earn(2);
     },
     [](Player& player) {
         player.Start(false);
         player.Restore();
         player.Earn(2);
         player.Save();
         player.Restore();
         player.Earn(1);
     }},
    {"repairing a torn log",
     [](Player& player) {
         player.Start();
         player.Earn(5);
         player.Save();
         player.Earn(3);
         player.Purchase();
         // The manager has to let go of the log before the test changes it from outside.
         player.manager.reset();
         ChangeFile(player.files, "transactions.dat",
                    [](auto& bytes) { bytes.resize(bytes.size() + 90, 0); });
         player.files.Restart();
     },
     [](Player& player) {
         player.Start(false);
         player.Earn(2);
     }},
    {"cutting off the damaged end of a log",
     [](Player& player) {
         player.Start();
         player.Earn(6);
         player.Acknowledge(2);
         player.Save();
         player.Earn(3);
         player.Purchase();
         player.manager.reset();
         // Flips a bit in the first half of the log, so good records lie behind the damage. The
         // purchase has saved all of them, which is why they may be cut off without a loss.
         ChangeFile(player.files, "transactions.dat", [](auto& bytes) { bytes[bytes.size() / 4] ^= 1; });
         player.files.Restart();
     },
     [](Player& player) {
         player.Start(false);
         player.Earn(2);
         player.Save();
     }},
    {"rebuilding the live database",
     [](Player& player) {
         player.Start();
         player.Earn(6);
         player.Acknowledge(3);
         player.Purchase();
         player.Save();
         player.manager.reset();
         // Both copies are cut in half, so neither can stand in for the other and the live state
         // has to come from the acknowledged database and the log.
         for (const char* name : {"LIVEa.db", "LIVEb.db"})
             ChangeFile(player.files, name, [](auto& bytes) { bytes.resize(bytes.size() / 2); });
         player.files.Restart();
     },
     [](Player& player) {
         player.Start(false);
         player.Earn(2);
         player.Save();
     }},
    {"moving the oldest files",
     [](Player& player) {
         player.Start();
         player.Earn(4);
         player.Acknowledge(1000);
         player.Save();
         player.manager.reset();
         // Leaves a layout in which the live copies are plainly called "a.db" and "b.db" and there
         // is no acknowledged database.
         for (const char* copy : {"a.db", "b.db"}) {
             player.files.Move(std::string("LIVE") + copy, copy);
             player.files.Delete(std::string("ACK") + copy);
         }
         player.files.Restart();
     },
     [](Player& player) {
         player.Start(false);
         player.Earn(2);
     }},
};

class Crash : public testing::TestWithParam<Story> {
protected:
    /// Plays the story with one disturbance, then starts twice. False when the disturbance came too late.
    bool Survives(const std::function<void(CrashFiles&)>& disturb, int powerCut) {
        engine::LogRecorder quiet;
        CrashFiles files;
        // Takes over everything from the test platform but the files, which are new for each run.
        engine::Platform platform = engine::Platform::Current();
        platform.files = &files;
        const engine::PlatformScope scope(platform);
        Player player(files);
        if (GetParam().before) GetParam().before(player);
        const int changesBefore = files.Changes();
        disturb(files);
        GetParam().cut(player);
        // Changes are counted from 0: if the story made 5 of them, a disturbance at change 4 took
        // place, but one at change 5 came too late, and the caller can stop.
        const bool isOver = files.Changes() - changesBefore <= lastChange;

        player.manager.reset();
        // Without a power cut everything written stays. The other numbers choose different random
        // losses of unsynced data, and the seed depends only on the two numbers, so a failure can
        // be repeated.
        if (powerCut == 0) {
            files.Restart();
        } else {
            player.LosePower();
            engine::Random random(lastChange * 31 + powerCut);
            files.RestartAfterPowerCut(random);
        }
        player.StartAgain();
        // It isn't enough that the old state is back: the game must also take new records, save
        // them and start once more.
        player.Earn(2);
        player.ExpectBothTwice();
        player.Start();
        return !isOver;
    }

    TestPlatform platform;
    engine::Assets assets;
    int lastChange = 0;
};

TEST_P(Crash, LosesNothingWhereverTheProgramEnds) {
    using Moment = CrashFiles::Moment;
    // Tries one change after the other until the story ends before it is reached. Each is tried at
    // three moments, with a plain end and three different power cuts, so 12 runs a change.
    bool goesOn = true;
    for (lastChange = 0; goesOn && !HasFailure(); ++lastChange)
        for (const Moment moment : {Moment::Before, Moment::Within, Moment::Behind})
            for (int powerCut = 0; powerCut < 4 && !HasFailure(); ++powerCut) {
                SCOPED_TRACE("change " + std::to_string(lastChange) + " moment " +
                             std::to_string(static_cast<int>(moment)) + " power cut " +
                             std::to_string(powerCut));
                goesOn = Survives([&](CrashFiles& files) { files.EndAt(lastChange, moment); }, powerCut);
            }
    // Keeps a story that hardly touches a file from passing without having tested anything.
    EXPECT_GT(lastChange, 5);
}

TEST_P(Crash, LosesNothingWhenTheDiskRefuses) {
    bool goesOn = true;
    for (lastChange = 0; goesOn && !HasFailure(); ++lastChange)
        for (int powerCut = 0; powerCut < 2 && !HasFailure(); ++powerCut) {
            SCOPED_TRACE("change " + std::to_string(lastChange) + " power cut " + std::to_string(powerCut));
            // Here the program lives on after the refusal, so the manager must report the failure
            // and cope with it in the same run.
            goesOn = Survives([&](CrashFiles& files) { files.RefuseAt(lastChange); }, powerCut);
        }
}

TEST_P(Crash, LosesNothingWhenItEndsOnAFullDisk) {
    bool goesOn = true;
    for (lastChange = 0; goesOn && !HasFailure(); ++lastChange)
        for (const size_t room : {0, 40})
            for (int longer = 1; longer < 6 && !HasFailure(); ++longer) {
                SCOPED_TRACE("full at change " + std::to_string(lastChange) + " but for " +
                             std::to_string(room) + " bytes, ended " + std::to_string(longer) + " later");
                goesOn = Survives(
                    [&](CrashFiles& files) {
                        // The disk fills up at one change and the program ends up to five changes
                        // later: full at 3 and 2 later means an end just before change 5. That
                        // catches the steps by which the manager reacts to the full disk.
                        files.LimitRoom(room, lastChange);
                        files.EndAt(lastChange + longer, CrashFiles::Moment::Before);
                    },
                    0);
            }
}

INSTANTIATE_TEST_SUITE_P(, Crash, testing::ValuesIn(kStories), [](const auto& info) {
    std::string name = info.param.name;
    // GoogleTest doesn't allow spaces in the names of parameterized tests.
    std::replace(name.begin(), name.end(), ' ', '_');
    return name;
});

/// Plays at random: full disks, damaged copies, hard ends and power cuts at any moment, also while a save
/// runs in the background.
TEST(CrashAtRandom, LosesNothing) {
    const TestPlatform testPlatform;
    const engine::Assets assets;
    for (uint64_t seed = 0; seed < 400 && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        engine::LogRecorder quiet;
        CrashFiles files;
        engine::Platform platform = engine::Platform::Current();
        platform.files = &files;
        // Every fourth seed, beginning with 0, runs with headless off.
        platform.headless = seed % 4 != 0;
        const engine::PlatformScope scope(platform);
        engine::Random random(seed);
        // Both key files are there and synced from the start, so one of them can be damaged below
        // while the other still serves.
        for (const char* key : {DesktopSecureKeys::kKeyFile, DesktopSecureKeys::kSecondFile})
            ASSERT_TRUE(files.Write(key, engine::Bytes(32, 7)) && files.Sync(key));
        Player player(files);
        std::string story;
        player.Start();
        for (int step = 0; step < 40 && !testing::Test::HasFailure(); ++step) {
            // The upper bound isn't included. Once the files have ended, only 10 or 11 comes up,
            // and both start the program again.
            const int what = files.HasEnded() ? random.Int(10, 12) : random.Int(0, 14);
            story += std::to_string(what) + " ";
            SCOPED_TRACE(story);
            const uint64_t version = player.manager->LatestLiveTransaction();
            const uint64_t acknowledged = player.manager->LatestAckTransaction();
            switch (what) {
                case 0:
                    player.Save();
                    break;
                case 1:
                    // With version 8 and 5 acknowledged, this asks for 5 to 10, so now and then
                    // for more than there is. The minimum keeps the unsigned difference from
                    // wrapping when the acknowledged version is ahead.
                    player.Acknowledge(
                        acknowledged +
                        random.Int(0, static_cast<int>(version - std::min(version, acknowledged)) + 3));
                    break;
                case 2:
                    player.manager->CanReapplyAcknowledgedDB(version);
                    break;
                case 3:
                    savegame::SaveGameManager::Instance().Update(11);
                    break;
                case 4:
                    player.SignIn("player " + std::to_string(step));
                    break;
                case 5:
                    // Done in half of the cases, so that games grow old enough to lose something,
                    // but every time when the manager isn't ready, as a way back to a game.
                    if (random.Int(0, 2) == 0 || !player.manager->IsReady()) player.Reset();
                    break;
                case 6:
                    if (random.Int(0, 2) == 0 || !player.manager->IsReady()) player.Restore();
                    break;
                case 7:
                    player.Fail();
                    break;
                case 8:
                    if (random.Int(0, 2) == 0)
                        files.RefuseAt(random.Int(0, 12), random.Int(1, 6));
                    else
                        files.LimitRoom(random.Int(0, 500), random.Int(0, 12));
                    break;
                case 9: {
                    files.EndAt(random.Int(0, 12), static_cast<CrashFiles::Moment>(random.Int(0, 3)));
                    break;
                }
                case 10:
                case 11: {
                    // The log may be damaged when a saved database covers all of its records.
                    const bool isCovered = what == 10 && player.manager->SaveNow();
                    player.manager.reset();
                    if (what == 10) {
                        files.Restart();
                    } else {
                        player.LosePower();
                        files.RestartAfterPowerCut(random);
                    }
                    // Damages one copy of something. The other one must be enough.
                    const char* const copies[] = {"LIVEa.db",
                                                  "LIVEb.db",
                                                  "ACKa.db",
                                                  "ACKb.db",
                                                  DesktopSecureKeys::kKeyFile,
                                                  DesktopSecureKeys::kSecondFile,
                                                  "transactions.dat"};
                    // The log stands last in the list and is within reach only when the save
                    // worked; otherwise it may hold the sole copy of the latest records.
                    const std::string damaged = copies[random.Int(0, isCovered ? 7 : 6)];
                    // A file that is missing or empty has no middle byte to flip.
                    if (files.Size(damaged).value_or(0) > 0)
                        ChangeFile(files, damaged, [](auto& bytes) { bytes[bytes.size() / 2] ^= 1; });
                    player.StartAgain();
                    // The next save writes the damaged copy anew.
                    player.Earn(1);
                    player.Save();
                    break;
                }
                default:
                    player.Earn(random.Int(1, 5));
            }
        }
    }
}

}  // namespace
}  // namespace velmora::transaction
