// A whole fight in the log: it survives a restart, and travels to the backend in few records.

#include "actions/Database.h"
#include "actions/FightItemTransactions.h"
#include "actions/InitGameTransactions.h"
#include "actions/SectorTransactions.h"
#include "gamedb/TransactionDBManager.h"

namespace velmora::transaction {
namespace {

using Context = KillLevelEnemyTransaction::Context;

// Books a fight through a manager, replaces the manager as a restart would, and checks that the
// new one rebuilds the same state from the log without announcing anything. It then reads the log
// as records for the backend, where neighbouring actions that can be merged are joined.
TEST(FightLog, SurvivesARestartAndTravelsMerged) {
    const TestPlatform platform;
    auto manager = std::make_unique<TransactionDBManager>();
    engine::RunToEnd(manager->Initialize());
    // ASSERT_TRUE leaves just this lambda when it fails; the test itself goes on.
    const auto book = [&](auto&& action) { ASSERT_TRUE(manager->ApplyTransaction(action)); };
    book(InitGameTransaction_v4(1, "<none>", "Linux", "<unknown>", platform.clock.UtcNow()));
    for (int i = 0; i < 600; ++i) book(KillLevelEnemyTransaction(0.5, true));
    book(KillLevelEnemyTransaction(2, 1, Context::HyperDrive, true));
    book(UseTechTransaction("bomb", platform.clock.UtcNow(), true));
    book(CompleteSectorTransaction_v2());
    EXPECT_FALSE(manager->ApplyTransaction(DimensionJumpTransaction(9, 1, 0, 1)));

    Listener listener;
    // Ends the old manager first; assignment alone would build the new one while the old still
    // lives.
    manager.reset();
    manager = std::make_unique<TransactionDBManager>();
    engine::RunToEnd(manager->Initialize());
    EXPECT_EQ(listener.Heard(), "");
    // 1 start + 600 kills + 1 kill + 1 tech + 1 sector. The refused jump takes no number.
    EXPECT_EQ(manager->LatestLiveTransaction(), 604u);
    // 600 * 0.5 + 1. The last kill counts two enemies, hence 602 below.
    EXPECT_EQ(manager->Inventory().Currencies.Credits, 301);
    EXPECT_EQ(manager->Statistics().kills.enemies, 602u);
    EXPECT_EQ(manager->Statistics().progress.CurrentSector(), 2);

    std::vector<int> lengths;
    uint64_t next = 0;
    for (const auto& record : TransactionManager::Instance().GetTransactions(0, 100)) {
        EXPECT_EQ(record->DBVersion(), next);
        next += record->DBIncrement();
        lengths.push_back(record->DBIncrement());
    }
    // The 600 kills split into 254 + 254 + 92; the kill in another context stays apart.
    EXPECT_EQ(lengths, (std::vector{1, 254, 254, 92, 1, 1, 1}));
}

}  // namespace
}  // namespace velmora::transaction
