// An upload and a restore, again and again: each time another of their steps fails, be it a change of a file
// or a request, or the program ends there. Then the game begins anew, and nothing is lost or mixed.

#include "actions/HangarTransactions.h"
#include "actions/PremiumPurchaseTransactions.h"
#include "actions/SectorTransactions.h"
#include "actions/SessionTransactions.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "online/OnlineTest.h"
#include "online/savegame/SyncDownContext.h"
#include "rules/PaidGoods.h"
#include "support/CrashFiles.h"

namespace velmora {
namespace {

using Fault = FaultyProxy::Fault;

// The disk belongs to the fixture and outlives the device, so a new device on the same disk is the
// game after a crash, and one on a new disk is a fresh installation.
struct EachStep : OnlineTest {
    // The members of this struct go before those of the base. The device works on `disk`, so it
    // has to be gone first.
    ~EachStep() override { device.reset(); }

    void Begin() {
        using transaction::SessionTransaction;
        // The old game has to let go of the disk before the disk is restarted and the next game
        // opens it.
        device.reset();
        disk->Restart();
        device = std::make_unique<Device>(*disk);
        ASSERT_TRUE(device->database.IsReady());
        Book(SessionTransaction(SessionTransaction::Type::SessionStart));  // as each start of the game does
    }
    void BeginOnNewDevice() {
        device.reset();
        disk = std::make_unique<CrashFiles>();
        Begin();
    }
    void GoOnline() { device->GoOnline(line.Address()); }
    /// Waits until the condition holds or the program has ended.
    template <class Condition>
    void UntilOrEnd(const Condition& isTrue, const char* what) {
        // An ended program may never fulfil the condition, so its end is asked first and finishes
        // the wait, too.
        Until([&] { return disk->HasEnded() || isTrue(); }, what);
    }

    /// What goes wrong at a step, and how steps of that kind are counted.
    struct Failure {
        const char* what;
        bool endsProgram, isOnTheLine;
        std::function<int()> steps;
        std::function<void(int step)> expect;
    };
    std::vector<Failure> Failures() {
        const auto changes = [this] { return disk->Changes(); };
        const auto requests = [this] { return line.Count(); };
        const auto endAt = [this](CrashFiles::Moment when) {
            return [this, when](int step) { disk->EndAt(step, when); };
        };
        const auto fault = [this](Fault fault) {
            return [this, fault](int step) {
                // Step 2 becomes None, None, fault: two requests pass and the third fails.
                std::deque<Fault> faults(step, Fault::None);
                faults.push_back(fault);
                line.Expect(faults);
            };
        };
        const auto endMeanwhile = [this](int step) {
            // The line counts a request before it calls this. With 7 requests so far, step 2 waits
            // for a count of 10, the third from now; then the program ends before its next change
            // of the disk.
            line.beforeEach = [this, last = line.Count() + step + 1] {
                if (line.Count() == last) disk->EndAt(0, CrashFiles::Moment::Before);
            };
        };
        const auto refuse = [this](int step) { disk->RefuseAt(step); };
        return {{"the disk refuses change", false, false, changes, refuse},
                {"the program ends within change", true, false, changes, endAt(CrashFiles::Moment::Within)},
                {"the program ends behind change", true, false, changes, endAt(CrashFiles::Moment::Behind)},
                {"the program ends during request", true, false, requests, endMeanwhile},
                {"nobody hears the answer to request", false, true, requests, fault(Fault::LostAnswer)},
                {"the backend stumbles over request", false, true, requests, fault(Fault::Stumble)}};
    }
    /// Calls `run` again and again, each time with another step that fails. `prepare` and `check` run without
    /// faults.
    template <class Prepare, class Run, class Check>
    void FailAtEach(const Prepare& prepare, const Run& run, const Check& check) {
        // `steps` is measured anew by each run, since a failure can change their number. If an
        // undisturbed run has 3 steps, step 3 is out of its reach: that run goes through without a
        // fault, and step 4 ends the loop.
        for (const Failure& failure : Failures())
            for (int step = 0, steps = 0; step <= steps && !HasFailure(); ++step) {
                SCOPED_TRACE(testing::Message() << failure.what << " " << step);
                prepare();
                // Counted after `prepare`, whose steps don't belong to the run.
                const int before = failure.steps();
                failure.expect(step);
                run(failure);
                steps = failure.steps() - before;
                // A run may end before its fault is due. What is left would otherwise strike the
                // requests of `check`.
                line.Expect({});
                line.beforeEach = nullptr;
                check(failure);
            }
    }

    std::unique_ptr<CrashFiles> disk;
};

TEST_F(EachStep, OfAnUploadMayFail) {
    const auto kills = [&] { return device->database.Statistics().kills.enemies; };
    uint64_t won = 0;
    BeginOnNewDevice();
    GoOnline();
    UntilUploaded();
    FailAtEach(
        [&] {
            Begin();
            // Read anew each time: `check` has added a kill, and one that was booked as the
            // program ended isn't in the old number.
            won = kills();
        },
        [&](const Failure& failure) {
            // Two turns of three kills. A kill counts in `won` if the database reports it as
            // booked, so unless the program ends, even a refused change of the disk may cost none.
            const uint64_t all = won + 6;
            GoOnline();
            for (int turn = 0; turn < 2; ++turn) {
                for (int i = 0; i < 3; ++i)  // kills in a row are sent as one record
                    won += device->database.ApplyTransaction(transaction::KillLevelEnemyTransaction(1, true));
                UntilOrEnd([&] { return IsUploaded(); }, "everything is uploaded");
            }
            EXPECT_TRUE(failure.endsProgram || won == all) << "each kill is booked unless the program ends";
        },
        [&](const Failure&) {
            Begin();
            GoOnline();
            // The last kill may have been booked although the program ended.
            EXPECT_TRUE(kills() == won || kills() == won + 1) << kills() << " instead of " << won;
            // Another kill gives the upload something to send, and shows that it still works after
            // the failure.
            Kill(1);
            UntilUploaded();
            EXPECT_EQ(GameAtBackend(), Game());
        });
}

TEST_F(EachStep, OfARestoreMayFail) {
    using transaction::PremiumPurchaseTransaction_v5;
    // Each game has something in several of its parts.
    const auto play = [&](int enemies, const char* part) {
        Kill(enemies);
        transaction::UseBoosterTransaction found;
        found.AddShipPart(part, 1);
        Book(found);
    };
    // The numbers come from different parts of the database. A mixture, such as 20 kills with a
    // jet, equals neither of the two games that `check` accepts.
    const auto owned = [&] {
        const auto& database = device->database;
        return std::to_string(database.Statistics().kills.enemies) + " kills, " +
               std::to_string(database.ShipData().fragments.GetCount("wing")) + " wing, " +
               std::to_string(database.ShipData().fragments.GetCount("jet")) + " jet, " +
               std::to_string(database.Inventory().Currencies.Crystals) + " crystals";
    };
    BeginOnNewDevice();
    GoOnline();
    play(20, "wing");
    UntilUploaded();
    const auto user = device->database.User();
    FailAtEach(
        [&] {
            BeginOnNewDevice();
            ASSERT_TRUE(device->database.SetUserData(user.UserName, user.Password));
            // The new device enters the same account. Its 5 kills have to stay on it, or the
            // backend might no longer hold the 20 that are to be restored.
            device->upload.StopSyncing();
            GoOnline();
            Until([&] { return device->account.HasSessionId(); }, "the device is logged in");
            play(5, "jet");
            PremiumPurchaseTransaction_v5 purchase(PremiumPurchaseTransaction_v5::AppStoreId::GooglePlay,
                                                   "Crystals", "crystals", "order", "receipt",
                                                   engine::TheClock().UtcNow());
            // Nothing else here books crystals, so 100 in the end prove that the purchase outlived
            // the restore.
            purchase.AddCrystals(100);
            Book(purchase);
        },
        [&](const Failure&) {
            util::InterSceneContext::Instance().Set(util::SceneKeys::SyncAuth, "SESSIONID");
            engine::Object::Create("Restore").Add<SyncDownContext>();
            UntilOrEnd([&] { return Lifecycle::Instance().State() == LifecycleState::Boot; },
                       "the game restarts");
            using enum transaction::TransactionDBManager::State;
            EXPECT_FALSE(device->database.CurrentState() == Initializing && device->account.HasSessionId())
                << "the session ends with the replaced game, as the account may be another";
        },
        [&](const Failure& failure) {
            Begin();
            // Goods kept over the restore are booked by the next game. Before that, a restored
            // game may still lack the 100 crystals.
            savegame::BookKeptGoods();
            const std::string game = owned();
            const bool isRestored = game == "20 kills, 1 wing, 0 jet, 100.000000 crystals";
            EXPECT_TRUE(isRestored || game == "5 kills, 0 wing, 1 jet, 100.000000 crystals") << game;
            // If the disk fails or the program ends, either game may be left, as long as it is
            // whole. If just a request fails, the restore has to succeed.
            EXPECT_TRUE(isRestored || !failure.isOnTheLine) << "failed requests only delay the restore";
        });
}

}  // namespace
}  // namespace velmora
