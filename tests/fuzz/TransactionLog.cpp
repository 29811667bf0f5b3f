// The transaction log: whatever it holds, the repair leaves a good one, and new records continue it.

#include <cstring>

#include "Fuzzing.h"
#include "gamedb/EarnTransaction.h"
#include "gamedb/TransactionManager.h"
#include "gamedb/TransactionV1Manager.h"

using namespace velmora::transaction;

namespace {

/// Three records with good digests: each of the kind that the input names, with fields made of the input.
engine::Bytes ChangedRecords(engine::ByteView input) {
    engine::Bytes log;
    for (uint64_t version = 0; version < 3; ++version) {
        EarnTransaction transaction;
        transaction.SetDBVersion(version);
        transaction.note = "some text";
        engine::Bytes body;
        TransactionV1Manager::Instance().Serialize(body, transaction);
        // The first record takes a third of the input, the second a third of what is left and the
        // last one the rest: 9 bytes are shared out as 3, 2 and 4.
        const engine::ByteView share = input.first(version < 2 ? input.size() / 3 : input.size());
        input = input.subspan(share.size());
        if (!share.empty()) {
            constexpr size_t commonPart = 4 + 8 + 8 + 10 + 5;
            body.resize(commonPart);
            // The remainder can reach kTransactionTypes itself. Only the 35 common bytes of the
            // real record stay; what follows them comes from the input, so the reader of that kind
            // meets fields of any content.
            body[0] = share[0] % (kTransactionTypes + 1);
            body[1] = 0;
            body.insert(body.end(), share.begin() + 1, share.end());
        }
        const auto length = static_cast<int32_t>(body.size());
        // The digest is taken after the changes, so the record passes that check and its fields
        // are really read.
        const auto digest = engine::Md5(body);
        log.push_back(1);
        log.resize(log.size() + sizeof length);
        std::memcpy(&log[log.size() - sizeof length], &length, sizeof length);
        log.insert(log.end(), body.begin(), body.end());
        log.insert(log.end(), digest.begin(), digest.end());
    }
    return log;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    FuzzPlatform platform;
    engine::ByteView input(data, size);
    if (input.empty()) return 0;
    const bool isInside = input[0] % 2;
    input = input.subspan(1);
    platform.files.Write("transactions.dat",
                         isInside ? ChangedRecords(input) : FuzzedBytes(ChangedRecords({}), input));

    TransactionManager manager;
    TransactionVerifier verifier("transactions.dat");
    bool isValid = false;
    engine::RunToEnd(manager.EnsureValidTransactionFile(verifier, isValid));
    Require(isValid && platform.files.Size("transactions.dat") == verifier.ValidSize(),
            "the log is repaired");

    EarnTransaction next;
    next.SetDBVersion(verifier.NextVersion());
    Require(manager.StoreTransaction(next), "a record can follow");
    TransactionVerifier again("transactions.dat");
    // Reading goes on until Next finds no further record; the error is looked at afterwards.
    while (again.Next()) {
    }
    Require(!again.HasError(), "the log reads to its end");
    Require(again.ValidatedTransactions().size() == verifier.ValidatedTransactions().size() + 1,
            "all are there");
    TransactionDB player = FilledDB();
    for (const auto& transaction : again.ValidatedTransactions()) {
        // FilledDB starts at 3 while the log may begin at 0, so the database is first put at the
        // version of the record.
        player.SetLatestTransaction(transaction->DBVersion());
        player.applyTransaction(*transaction, true);
    }
    // The text isn't looked at; making it must simply come to an end for whatever the records
    // hold.
    for (const auto& transaction : manager.GetTransactions(0, 20)) transaction->ToJson();
    return 0;
}
