// The database files: what loads can be saved and loads again; what doesn't load is kept and changes nothing.

#include <cstring>

#include "Fuzzing.h"

using namespace velmora::transaction;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    FuzzPlatform platform;
    const engine::Bytes whole = FilledDB().FileBytes();
    engine::Bytes file(4);
    // Only the payload between the four bytes of length and the 16 of the digest is changed.
    // Length and digest are then made anew to match it, so the input reaches the reader of the
    // payload instead of failing at those checks.
    const engine::Bytes payload =
        FuzzedBytes(engine::Bytes(whole.begin() + 4, whole.end() - 16), engine::ByteView(data, size));
    const auto length = static_cast<int32_t>(payload.size());
    std::memcpy(file.data(), &length, sizeof length);
    file.insert(file.end(), payload.begin(), payload.end());
    const auto digest = engine::Md5(payload);
    file.insert(file.end(), digest.begin(), digest.end());
    platform.files.Write("LIVEa.db", file);

    TransactionDB db("LIVE");
    // FilledDB stands at 3, so 77 shows whether a load that failed has still written to the
    // database.
    db.SetLatestTransaction(77);
    if (!db.TryLoad("LIVE")) {
        Require(db.LatestTransaction() == 77, "nothing changed");
        Require(platform.files.Read("LIVEa.db.damaged-1") == file, "the file is kept");
        return 0;
    }
    Require(db.Save(), "it can be saved");
    TransactionDB again("LIVE");
    Require(again.TryLoad("LIVE"), "it loads again");
    Require(again.FileBytes() == db.FileBytes(), "it is the same");
    return 0;
}
