#include "app/DiskNotice.h"

#include "engine/World.h"
#include "gamedb/TransactionDBManager.h"

namespace velmora {

REGISTER_COMPONENT(DiskNotice);

void DiskNotice::OnUpdate() {
    constexpr float kSecondsBetweenLooks = 2;
    transaction::TransactionDBManager& database = transaction::TransactionDBManager::Instance();
    if (database.IsDiskFull()) {
        // In a menu, the game may write nothing for long, and so wouldn't notice that there is room again.
        untilNextLook -= engine::World::Current().FrameTime();
        if (untilNextLook <= 0) {
            untilNextLook = kSecondsBetweenLooks;
            database.CheckDiskSpace();
        }
    }
    if (Notice->IsActiveSelf() != database.IsDiskFull()) Notice->SetActive(database.IsDiskFull());
}

}  // namespace velmora
