// What every transaction must keep, whatever it does: its stored forms, the same effect live and in a replay,
// and the same effect merged and one by one.

#include "actions/Records.h"

#include <map>
#include <memory>
#include <set>

#include "actions/Database.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {
namespace {

using engine::Bytes;
using Transaction = std::unique_ptr<TransactionV1>;

const TransactionV1Manager& Registry() { return TransactionV1Manager::Instance(); }

Bytes Stored(const TransactionV1& transaction) {
    Bytes bytes;
    Registry().Serialize(bytes, transaction);
    return bytes;
}

/// A record of that kind without any content: as many zeros as it takes.
Transaction Blank(TransactionV1Type type) {
    // Deserialize accepts a body only when the fields use it up exactly, so the length is found by
    // trying. BossFailed holds one double, which makes its blank 8 zero bytes; lists come out
    // empty because their count is zero. A kind that needs 200 bytes or more gets null.
    for (size_t length = 0; length < 200; ++length)
        if (auto blank = Registry().Deserialize(Record{type, "", Bytes(length)}.Stored())) return blank;
    return nullptr;
}

class ActionRecords : public testing::TestWithParam<Record> {
protected:
    // Makes a fresh object at each call, so that booking or merging one leaves the others as they
    // were read.
    Transaction Read() const { return Registry().Deserialize(GetParam().Stored()); }

    TestPlatform platform;
};

TEST_P(ActionRecords, KeepTheirStoredForms) {
    const Record& record = GetParam();
    const Transaction read = Read();
    ASSERT_TRUE(read) << "the fields don't fill the record exactly";
    EXPECT_EQ(Stored(*read), record.Stored());

    const std::string json = read->ToJson();
    const std::string common = R"("gv":"1.6.0","gh":"build")";
    EXPECT_TRUE(json.starts_with("{\"cmd\":" + std::to_string(static_cast<int>(record.type)) + ","));
    // What stands between cmd and gv isn't compared. The comma is left out for a sample without
    // content, such as ReduceBountyRush.
    EXPECT_EQ(json.substr(json.find(common)), common + (record.json.empty() ? "" : ",") + record.json + "}");

    // Starting from a blank object shows that fromJson sets the fields itself. JSON is compared
    // afterwards, not bytes, because it can hold less: the half second in Suspend's body is
    // missing from its JSON.
    const Transaction again = Blank(record.type);
    ASSERT_TRUE(again);
    ASSERT_TRUE(again->fromJson(json));
    EXPECT_EQ(again->ToJson(), json);
}

TEST_P(ActionRecords, ReplayToTheSameState) {
    TransactionDB live = RichPlayer(), replayed = RichPlayer();
    Book(live, *Read());
    const auto stored = Read();
    Book(replayed, *stored, true);
    EXPECT_EQ(live.FileBytes(), replayed.FileBytes());
    // The database of RichPlayer stands at 7, and a booking raises that by the transaction's
    // increment, not simply by one.
    EXPECT_EQ(live.LatestTransaction(), 7u + stored->DBIncrement());
}

TEST_P(ActionRecords, MergeToTheSameState) {
    // Tries the sample with the whole table, itself included, and skips the pairs that can't be
    // merged.
    for (const Record& other : Records()) {
        const Transaction merged = Read(), later = Registry().Deserialize(other.Stored());
        if (!merged->CanBeMerged(*later)) continue;
        TransactionDB inTurn = RichPlayer(), atOnce = RichPlayer();
        Book(inTurn, *Read());
        Book(inTurn, *later);
        merged->Merge(*later);
        Book(atOnce, *merged);
        EXPECT_EQ(inTurn.FileBytes(), atOnce.FileBytes()) << later->ToJson();
    }
}

// The index is needed because a kind can have several samples, and test names must be unique.
INSTANTIATE_TEST_SUITE_P(All, ActionRecords, testing::ValuesIn(Records()), [](const auto& test) {
    return NameOf(test.param.type) + "_" + std::to_string(test.index);
});

/// What the record holds beside the common part, as JSON.
std::string ContentOf(const TransactionV1& transaction) {
    const std::string json = transaction.ToJson(), before = R"("gh":"build",)";
    // Needs a record with content, as the comma after the build is part of the text searched for.
    // The closing brace of the whole object stays in the result.
    return json.substr(json.find(before) + before.size());
}

TEST(ActionRecordTable, OfADoubledKeyTheLastOneCounts) {
    const TestPlatform platform;
    const auto read = [](TransactionV1Type type, const Bytes& body) {
        const Transaction record = Registry().Deserialize(Record{type, "", body}.Stored());
        return record ? ContentOf(*record) : "lost, with all the records that follow it";
    };
    // Made writes a value in the width of its type, and these two fields are single bytes.
    const uint8_t hull = 3, increment = 1;
    // Three entries are stored: 15 with 2, 16 with 1 and 15 with 5. The last replaces the first in
    // its place, so 15 with 5 comes before 16.
    EXPECT_EQ(read(TransactionV1Type::UseBooster, Made(3, 15, 2, 16, 1, 15, 5, 0)),
              R"("dbi":1,"co":[{"it":15,"co":5},{"it":16,"co":1}],"pa":[]})");
    EXPECT_EQ(read(TransactionV1Type::UpgradeShipProperty, Made(2, hull, 1, hull, 4, 5.0, increment)),
              R"("up":[{"t":3,"s":4}],"dbi":1,"co":5})");
}

TEST(ActionRecordTable, HasEveryKind) {
    std::set<TransactionV1Type> described;
    for (const Record& record : Records()) described.insert(record.type);
    // Several samples of a kind count once in the set, so a new kind without a sample fails here.
    EXPECT_EQ(described.size(), size_t{kTransactionTypes});
}

TEST(ActionRecordTable, MergesOnlyWhatAgreesAndUpToTheLimit) {
    const TestPlatform platform;
    using Type = TransactionV1Type;
    // The increment that a kind reaches by merging with copies of itself; a kind not listed must
    // refuse its own copy and stay at 1. As the samples start at 1, a limit of 254 means 253
    // merges.
    const std::map<Type, int> limits = {
        {Type::KillLevelEnemy, 254}, {Type::AssignTech, 255},          {Type::UpgradeShipProperty, 255},
        {Type::SelectShipPart, 255}, {Type::UseBooster, 254},          {Type::BuyDarkMatterUpgrade, 254},
        {Type::SetSettings, 254},    {Type::SetPlayerName, 254},       {Type::UseTech, 254},
        {Type::CHEAT_SetItems, 254}, {Type::CHEAT_SetShipConfig, 254}, {Type::FreeCrystalsAdViewed, 254},
        {Type::ViewBroadcast, 254},
    };
    for (const Record& record : Records()) {
        const auto sum = Registry().Deserialize(record.Stored()),
                   next = Registry().Deserialize(record.Stored());
        while (sum->CanBeMerged(*next)) sum->Merge(*next);
        const auto limit = limits.find(record.type);
        EXPECT_EQ(sum->DBIncrement(), limit == limits.end() ? 1 : limit->second) << NameOf(record.type);
    }
}

}  // namespace
}  // namespace velmora::transaction
