#pragma once

// The flight into another dimension: the player watches it for two seconds, and the next level begins.

#include "combat/ship/JumpEffectShip.h"

namespace velmora::util {

class TimedSceneSwitch : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required("Ship", Ship); }
    void OnStart() override;

private:
    void OnShipReady();
    void OnShown();
    void OnSeen();
    void OnHidden();

    engine::Ref<JumpEffectShip> Ship;
};

}  // namespace velmora::util
