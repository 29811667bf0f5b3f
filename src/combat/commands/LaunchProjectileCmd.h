#pragma once

// Fires one shot from one of the muzzles of the gun that runs this script.

#include "engine/Object.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class LaunchProjectileCmd : public StateCmd<LaunchProjectileCmd, StateCmdType::LaunchProjectile> {
public:
    void Fields(auto& f) { f(FIELDS(LaunchTransform)); }
    void OnEnter() override;

    engine::Ref<engine::Object> LaunchTransform;
};

}  // namespace velmora::statemachine
