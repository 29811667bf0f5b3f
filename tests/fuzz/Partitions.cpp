// The backend's partitions: one that is accepted can be saved and read again.

#include <string_view>

#include "Fuzzing.h"

using namespace velmora::transaction;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size == 0) return 0;
    FuzzPlatform platform;
    const TransactionDB filled = FilledDB();
    TransactionDB db("ACK");
    const std::pair<const db::DatabasePart*, db::DatabasePart*> parts[] = {
        {&filled.User, &db.User},
        {&filled.Inventory, &db.Inventory},
        {&filled.ShipData, &db.ShipData},
        {&filled.TutorialData, &db.TutorialData},
        {&filled.Statistics, &db.Statistics},
        {&filled.Messages, &db.Messages},
        {&filled.MQMessages, &db.MQMessages}};
    // The first byte chooses the partition and the others change its text: a 9 gives 9 % 7 = 2,
    // the ship data. The example and the part read into are of the same kind.
    const auto& [example, part] = parts[data[0] % std::size(parts)];

    const std::string text = example->WritePartition().Write();
    const engine::Bytes changed =
        FuzzedBytes({text.begin(), text.end()}, engine::ByteView(data + 1, size - 1));
    const auto json =
        engine::Json::Parse(std::string_view(reinterpret_cast<const char*>(changed.data()), changed.size()));
    // A refusal is a good result. Only a partition that was accepted has to survive the save and
    // the load.
    if (!json || !part->ReadPartition(*json)) return 0;
    Require(db.Save(), "it can be saved");
    // Loads into a fresh database, so nothing can be left over from the one that was saved.
    Require(TransactionDB("ACK").TryLoad("ACK"), "it loads again");
    return 0;
}
