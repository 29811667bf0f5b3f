#pragma once

// What the player can see of a boss before the fight: a picture and up to four of its strengths, such as
// weapons or a shield. The component is on the root object of the boss's group.

#include <array>
#include <cstdint>
#include <memory>

#include "engine/Component.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class BossGroupInfo : public engine::Component {
public:
    enum class BossGroupStats : int32_t { None, Bomb, Drones, Shield, Laser, Gattling, Squadron, Missile };

    void Fields(engine::FieldList& f) { f(FIELDS(BossImage, Line1, Line2, Line3, Line4)); }

    std::shared_ptr<engine::Sprite> BossImage;
    BossGroupStats Line1{}, Line2{}, Line3{}, Line4{};

    std::array<BossGroupStats, 4> GetStats() const { return {Line1, Line2, Line3, Line4}; }
};

}  // namespace velmora
