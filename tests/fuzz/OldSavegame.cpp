// Savegames of the first versions: whatever the bytes say, reading them ends, and what was read makes a
// record.

#include "Fuzzing.h"
#include "gamedb/legacy/ObjectGraph.h"
#include "legacy/GraphWriter.h"
#include "rules/legacy/PlayerSaveData.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    FuzzPlatform platform;
    const Graph wallet = Graph::Object("velmora.WalletManager+SaveData_v11",
                                       {{"Credits", 5.0}, {"Inventory", Graph::Map({{Graph::Enum(3), 2}})}});
    const auto savegame = velmora::savegame::ReadObjectGraph(FuzzedBytes(wallet.Write(), {data, size}));
    if (savegame) velmora::savegame::ConvertSaveGame<velmora::savegame::wallet::SaveData_v12>(*savegame);
    return 0;
}
