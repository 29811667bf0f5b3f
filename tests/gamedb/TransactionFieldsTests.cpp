/*
 * Round-trips one sample transaction through bytes and through JSON and pins both formats, so a
 * change that would make stored records unreadable fails here. Filled() gives the sample a value
 * in nearly every field, its Fields() lists what is stored, and the manager turns it into bytes
 * and back by way of the registered type id. Other tests check when two transactions may be
 * merged, what happens to types and ids that nobody registered, and how large numbers and typed
 * values are split up for JSON. Tests that use transactions set up a TestPlatform before anything
 * else.
 */
#include "gamedb/TransactionFields.h"

#include <gtest/gtest.h>

#include "engine/Log.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"
#include "support/TestPlatform.h"

namespace velmora::transaction {
namespace {

// The values themselves are stored, in bytes and in JSON, so renumbering changes the format. Blue
// is written as 2.
enum class Colour { Red = 1, Blue = 2 };

/// Has a field of every kind that transactions store.
class EveryFieldTransaction : public MergingTransactionOf<EveryFieldTransaction> {
public:
    struct Visit {
        engine::DateTime when;
        std::string where;
        // Bytes carry no names, so the order of the arguments is the format. The JSON overload
        // below has its own names and its own order.
        void Fields(BinaryFields& f) { f(when, where); }
        void Fields(JsonFields& f) { f("id", where), f("ts", when); }
    };

    // One template serves reading and writing in both formats, so the two directions can't drift
    // apart. The order of the calls is the order of the stored fields; moving one changes both
    // formats.
    void Fields(auto& f) {
        // The colour is listed twice on purpose, to cover both widths: one byte for "by" and four
        // for "en". On reading, the later one has the last word.
        f("dbi", dbInc), f("by", AsByte(colour)), f("en", colour), f("fl", flag), f("in", number);
        f("un", large), f("du", duration), f("am", amount), f("te", text), f("no", missing);
        f("vi", visits), f("ti", ExactSeconds(time)), f("co", Pairs(costs, "it", "co"));
        f("up", ByteKeyPairs(upgrades, "t", "s")), f("se", settings), f("li", names);
    }
    void Apply(TransactionDB&, bool) override {}
    // Part of the decision in CanBeMerged: transactions with different flags stay apart.
    bool Agrees(const EveryFieldTransaction& other) const { return flag == other.flag; }
    // Only the amount is summed. The counter is not touched here, yet it grows with each merge.
    void Add(const EveryFieldTransaction& other) { amount += other.amount; }

    Colour colour = Colour::Red;
    bool flag = false;
    int32_t number = 0;
    uint64_t large = 0;
    float duration = 0;
    double amount = 0;
    NullableText text, missing;
    std::vector<Visit> visits;
    engine::DateTime time;
    OrderedMap<Colour, int32_t> costs, upgrades;
    OrderedMap<std::string, GenericValue> settings;
    std::vector<std::string> names;
};
// Constructing this global enters the type under id 900, before a test asks the manager for it.
const RegisterTransaction<EveryFieldTransaction> kEveryField{TransactionV1Type(900)};

// Inherits all the fields but has no registration of its own, so the manager must not take it for
// its base class.
class DerivedTransaction : public EveryFieldTransaction {};

EveryFieldTransaction Filled() {
    EveryFieldTransaction t;
    t.colour = Colour::Blue;
    t.flag = true;
    t.number = -3;
    // One bit above the low 32 and a small rest, so that both halves matter: JSON shows h 1 and l
    // 5.
    t.large = (uint64_t{1} << 32) + 5;
    t.duration = 0.1f;
    t.amount = 2.5;
    // Empty but present, while `missing` stays null. The two must remain different after reading:
    // "" and null in JSON.
    t.text = "";
    t.visits = {{engine::DateTime::FromDate(1970, 1, 2), "here"}};
    // One minute and a half second after the epoch, so a format that drops fractions would give 60
    // and not 60.5.
    t.time = engine::DateTime::FromDate(1970, 1, 1, 0, 1) + engine::TimeSpan::FromSeconds(0.5);
    // Blue comes before Red against the order of their values, which shows that the map is written
    // in the order of insertion.
    t.costs = {{Colour::Blue, 7}, {Colour::Red, 8}};
    t.upgrades = {{Colour::Red, 1}};
    t.settings = {{"music", GenericValue(true)}};
    t.names = {"a", "b"};
    return t;
}

TEST(TransactionFields, BytesReadBackToTheSameBytes) {
    const TestPlatform platform;
    const auto& manager = TransactionV1Manager::Instance();
    engine::Bytes bytes, again;
    ASSERT_TRUE(manager.Serialize(bytes, Filled()));
    const auto read = manager.Deserialize(bytes);
    ASSERT_TRUE(read);
    // Comparing the bytes of a second writing covers all stored fields at once, without an
    // operator== for the transaction.
    ASSERT_TRUE(manager.Serialize(again, *read));
    EXPECT_EQ(again, bytes);
    EXPECT_EQ(static_cast<EveryFieldTransaction&>(*read).missing, std::nullopt);

    // id, version, time, "1.6.0" and an empty build: then the counter, and the colour in one byte and in four
    const size_t fields = 4 + 8 + 8 + 10 + 5;
    // Counter 1, colour 2 in one byte, colour 2 in four bytes with the lowest first, then the
    // flag.
    EXPECT_EQ(engine::Bytes(bytes.begin() + fields, bytes.begin() + fields + 7),
              (engine::Bytes{1, 2, 2, 0, 0, 0, 1}));

    bytes.push_back(0);
    EXPECT_FALSE(manager.Deserialize(bytes)) << "a record with a byte too many is refused";
    // The extra byte is still at the end, so the sizes run from 0 to one less than the good
    // record. The full length is left out because it would be read successfully.
    for (size_t size = 0; size + 1 < bytes.size(); ++size) {
        engine::LogRecorder quiet;
        EXPECT_FALSE(manager.Deserialize(engine::ByteView(bytes).first(size))) << "cut after " << size;
    }
}

TEST(TransactionFields, JsonReadsBackToTheSameJson) {
    const TestPlatform platform;
    EveryFieldTransaction transaction = Filled();
    transaction.SetDBVersion((uint64_t{1} << 32) + 5);
    const std::string text = transaction.ToJson();
    EveryFieldTransaction read;
    ASSERT_TRUE(read.fromJson(text));
    EXPECT_EQ(read.ToJson(), text);
    EXPECT_EQ(read.DBVersion(), transaction.DBVersion());
    EXPECT_TRUE(text.starts_with(R"({"cmd":900,"db":{"h":1,"l":5,"u":1},"ts":{)")) << text;
    // The header holds a time that differs from run to run, so the exact comparison starts at the
    // first field behind it.
    const size_t fields = text.find(R"("dbi")");
    EXPECT_EQ(
        text.substr(fields),
        R"("dbi":1,"by":2,"en":2,"fl":true,"in":-3,"un":{"h":1,"l":5,"u":1},"du":0.1,"am":2.5,"te":"",)"
        R"("no":null,"vi":[{"id":"here","ts":86400}],"ti":60.5,"co":[{"it":2,"co":7},{"it":1,"co":8}],)"
        R"("up":[{"t":1,"s":1}],"se":[{"k":"music","v":{"c":1,"vb":true,"vi":0,"vs":"<EMPTY>","vd":0}}],)"
        R"("li":["a","b"]})");
    EXPECT_FALSE(read.fromJson("[]"));
    // A wrong type in one field, text where "in" needs a number, fails the whole reading.
    EXPECT_FALSE(read.fromJson(R"({"db":{},"ts":{},"in":"text"})"));
}

TEST(TransactionFields, MergingStopsAtTheLimitAndAtOtherKinds) {
    const TestPlatform platform;
    EveryFieldTransaction sum = Filled(), other = Filled();
    // The counter starts at 1 and grows by 1 with each merge, so 253 merges bring it to 254. One
    // more would make 255, which is refused.
    for (int i = 0; i < 253; ++i) {
        ASSERT_TRUE(sum.CanBeMerged(other));
        sum.Merge(other);
    }
    EXPECT_EQ(sum.DBIncrement(), 254);
    // 2.5 and its sums are exact in a double, so plain equality works.
    EXPECT_EQ(sum.amount, 254 * 2.5);
    EXPECT_FALSE(sum.CanBeMerged(other));
    EXPECT_FALSE(Filled().CanBeMerged(EveryFieldTransaction())) << "the flags differ";
    EXPECT_FALSE(Filled().CanBeMerged(DerivedTransaction()));
}

TEST(TransactionRegistry, KnowsOnlyRegisteredTransactions) {
    const TestPlatform platform;
    const auto& manager = TransactionV1Manager::Instance();
    engine::LogRecorder log;
    engine::Bytes bytes;
    EXPECT_EQ(manager.GetTypeOfTransaction(DerivedTransaction()), TransactionV1Type::Unknown);
    EXPECT_FALSE(manager.Serialize(bytes, DerivedTransaction()));
    // A refused transaction leaves the output untouched, without a half-written header.
    EXPECT_TRUE(bytes.empty());
    EXPECT_TRUE(log.Has("Cannot serialize unknown transaction of type: velmora.transaction."));
    // Four bytes are the type id, lowest first. Id 0 is reported by its name, an id without a name
    // by its number, as with 200 below.
    EXPECT_FALSE(manager.Deserialize(engine::Bytes{0, 0, 0, 0}));
    EXPECT_TRUE(log.Has("Unknown transaction type id: Unknown"));
    EXPECT_FALSE(manager.Deserialize(engine::Bytes{200, 0, 0, 0}));
    EXPECT_TRUE(log.Has("Unknown transaction type id: 200"));
}

TEST(JsonRecords, LargeNumbersAndTypedValues) {
    // 2^31 is the first value whose low half doesn't fit a signed 32-bit number. It is kept as
    // INT32_MIN and must be read back without spreading its sign into the upper half.
    const jsonlong large = jsonlong::From(uint64_t{2147483648});
    EXPECT_EQ(large.h, 0);
    EXPECT_EQ(large.l, INT32_MIN);
    EXPECT_EQ(large.ULongValue(), 2147483648u);
    const jsonlong negative = jsonlong::From(int64_t{-1});
    EXPECT_EQ(negative.h, -1);
    EXPECT_EQ(negative.u, 0);
    EXPECT_EQ(negative.LongValue(), -1);

    // "<EMPTY>" marks a value without text, so a real text of that spelling can't be told from it
    // and comes back as the empty value.
    EXPECT_EQ(GenericObjectJson::From(std::string("<EMPTY>")).Value(), GenericValue());
    const GenericValue day = engine::DateTime::FromDate(2020, 1, 1);
    // A date travels as whole seconds since 1970 in the integer member; the stored kind is what
    // turns it back into a date.
    EXPECT_EQ(GenericObjectJson::From(day).vi, 1577836800);
    EXPECT_EQ(GenericObjectJson::From(day).Value(), day);
}

}  // namespace
}  // namespace velmora::transaction
