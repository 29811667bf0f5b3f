/*
 * Picks one of two materials by the enemy's elite flag and has FadeableEnemy paint it.
 */
#include "combat/enemies/BossColours.h"

#include "combat/enemies/Enemy.h"
#include "combat/enemies/FadeableEnemy.h"

namespace velmora {

REGISTER_COMPONENT(BossColours);

void BossColours::OnStart() { Get<FadeableEnemy>()->Repaint(Get<Enemy>()->IsEliteBoss() ? Elite : Usual); }

}  // namespace velmora
