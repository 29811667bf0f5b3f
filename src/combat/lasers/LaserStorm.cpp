#include "combat/lasers/LaserStorm.h"

#include "combat/enemies/EnemyManager.h"
#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(LaserStorm, Phase::Ships);

void LaserStorm::Activate() {
    elapsedTime = 0;
    left = Count;
}

void LaserStorm::OnUpdate() {
    if (left <= 0) return;
    elapsedTime += TimeManager::DeltaTime();
    if (elapsedTime < Delay) return;
    elapsedTime -= Delay;
    --left;
    DropRay();
}

void LaserStorm::DropRay() {
    engine::vec3 place{0};  // with enemies in view, the ray starts in the middle and aims at one
    const engine::Camera* view = camera.Main();
    if (view && !EnemyManager::Instance().GetRandomEnemy())
        place = util::GameUtil::GetRandomScreenPosition(*view);
    PooledObjectManager::Instance().GetObject(LaserRay, place);
}

}  // namespace velmora
