/*
 * Checks how a list of commands gets into a component and back out of it: read from JSON by name,
 * copied with its object, and stored as flat records. Bad entries are reported or skipped without
 * losing their neighbours.
 */
#include <gtest/gtest.h>

#include "engine/Template.h"
#include "script/StateCmdList.h"
#include "script/commands/WaitCmd.h"
#include "support/TestWorld.h"

namespace velmora::statemachine {
namespace {

/// A component with a script, as guns and groups of enemies have one.
struct Scripted : engine::Component {
    // Naming the list here is what lets the loader fill it from the JSON key Commands.
    void Fields(engine::FieldList& f) { f(FIELDS(Commands)); }
    StateCmdList Commands;
};
REGISTER_COMPONENT(Scripted);

// A bare number stands for the Duration. The unknown Dance is dropped, while the command with the
// unknown field Speed is kept, which leaves three waits and two problems.
TEST(Commands, AreAuthoredByNameAndCopiedWithTheirObject) {
    TestWorld test;
    test.Author("templates/gun.json", R"({ "Scripted": { "Commands": [
        { "Wait": { "Duration": 2, "Infinite": true } },
        { "Wait": 1.5 },
        { "Dance": 1 },
        { "Wait": { "Speed": 3 } } ] } })");
    const auto source = engine::Assets::Load<engine::Template>("gun");
    ASSERT_EQ(test.assets.Problems().size(), 2u);
    EXPECT_EQ(test.assets.Problems()[0].Text(), "templates/gun.json:4: there is no command \"Dance\"");
    EXPECT_EQ(test.assets.Problems()[1].line, 5);

    const auto* copy = source->Instantiate().Get<Scripted>();
    const auto waits = copy->Commands.GetCommands<WaitCmd>();
    ASSERT_EQ(waits.size(), 3u);
    EXPECT_TRUE(waits[0]->Infinite);
    EXPECT_EQ(waits[1]->Duration, 1.5f);
    // A copied object must have commands of its own; shared ones would mix up the state of two
    // scripts.
    EXPECT_NE(waits[0], source->Get<Scripted>()->Commands.GetCommands<WaitCmd>()[0]);
}

TEST(Commands, AreStoredAsRecordsThatStartWithTheirKind) {
    StateCmdList list;
    list.Commands.push_back(std::make_unique<WaitCmd>());
    static_cast<WaitCmd&>(*list.Commands[0]).Duration = 0.25f;
    std::vector<SerializableData> records = list.Serialize();
    // The first integer of a record is its kind, so the number of a command that has been stored
    // can't be changed later.
    EXPECT_EQ(records[0].Integers.values, std::vector<int32_t>{1});
    EXPECT_EQ(records[0].Floats.values, std::vector<float>{0.25f});

    SerializableData retired(1);
    retired.PushInt(99);  // a kind that is unknown here
    records.insert(records.begin(), retired);
    StateCmdList read;
    read.Deserialize(records);
    // Two records go in and one command comes out: the unknown kind is passed over, and the one
    // after it is still read in full.
    ASSERT_EQ(read.Commands.size(), 1u);
    EXPECT_EQ(static_cast<WaitCmd&>(*read.Clone()[0]).Duration, 0.25f);
}

}  // namespace
}  // namespace velmora::statemachine
