#pragma once

// What the fuzzers share. Random bytes rarely pass a check of a length or a digest, so most runs take valid
// data and change single bytes of it.

#include <cstdio>
#include <cstdlib>

#include "core/ItemTypes.h"
#include "device/SecureKeys.h"
#include "engine/Assets.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDB.h"
#include "support/CrashFiles.h"

/// Depending on the first byte of the input, returns the rest of the input, or `whole` with some of its bytes
/// replaced.
inline engine::Bytes FuzzedBytes(engine::Bytes whole, engine::ByteView input) {
    if (input.empty()) return whole;
    const bool isPlain = input[0] % 4 == 0;
    input = input.subspan(1);
    if (isPlain) return {input.begin(), input.end()};
    for (; input.size() >= 3 && !whole.empty(); input = input.subspan(3))
        whole[(input[0] * 256u + input[1]) % whole.size()] = input[2];
    return whole;
}

inline void Require(bool holds, const char* what) {
    if (holds) return;
    std::fprintf(stderr, "Broken promise: %s\n", what);
    std::abort();
}

/// A player who has some of everything.
inline velmora::transaction::TransactionDB FilledDB() {
    velmora::transaction::TransactionDB db("LIVE");
    db.SetLatestTransaction(3);
    db.User.UserName = "player";
    db.Inventory.Currencies.Credits = 1e30;
    db.Inventory.Consumables.AddItemToInventory(velmora::ConsumableItemType::Scrap, 5);
    db.Inventory.settings.Set("SOUND", true);
    db.Inventory.promo.ActivatePromo("summer", engine::DateTime(1), engine::DateTime(2));
    db.ShipData.fragments.Add("wing", 2);
    db.ShipData.techs.AssignTech(1, "laser");
    db.ShipData.markers.MarkTechSeen("laser");
    db.TutorialData.SetTutorialKey("KEY", 2.5);
    db.MQMessages.AddMsgId("17");
    return db;
}

/// A platform whose files lie in memory, for one input.
struct FuzzPlatform {
    FuzzPlatform() { files.Write(velmora::DesktopSecureKeys::kKeyFile, engine::Bytes(32, 7)); }

    engine::LogRecorder quiet;
    engine::ManualClock clock{engine::DateTime::FromDate(2026, 3, 2)};
    CrashFiles files;
    engine::Assets assets;
    engine::PlatformScope scope{[this] {
        engine::Platform platform;
        platform.clock = &clock;
        platform.files = &files;
        platform.version = "1.6.0";
        return platform;
    }()};
};
