#pragma once

// Runs the scene of the jump to another dimension: shows the ship for two seconds, then starts the level.

#include "combat/ship/JumpEffectShip.h"

namespace velmora::util {

class TimedSceneSwitch : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Ship)); }
    void OnStart() override;

private:
    void OnShipReady();
    void OnShown();
    void OnSeen();
    void OnHidden();

    engine::Ref<JumpEffectShip> Ship;
};

}  // namespace velmora::util
