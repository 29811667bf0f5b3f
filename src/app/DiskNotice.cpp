#include "app/DiskNotice.h"

#include "engine/World.h"
#include "gamedb/TransactionDBManager.h"

namespace velmora {

REGISTER_COMPONENT(DiskNotice);

void DiskNotice::OnUpdate() {
    constexpr float kSecondsBetweenLooks = 2;
    transaction::TransactionDBManager& database = transaction::TransactionDBManager::Instance();
    if (database.IsDiskFull()) {
        // In a menu nothing may happen for long that would be written.
        untilNextLook -= engine::World::Current().FrameTime();
        if (untilNextLook <= 0) {
            untilNextLook = kSecondsBetweenLooks;
            database.LookForRoom();
        }
    }
    if (Notice->IsActiveSelf() != database.IsDiskFull()) Notice->SetActive(database.IsDiskFull());
}

}  // namespace velmora
