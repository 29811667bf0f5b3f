#pragma once

// The flight into another dimension: the player watches it for two seconds, and the next level begins.

#include "engine/Component.h"

namespace velmora::util {

class TimedSceneSwitch : public engine::Component {
public:
    void OnStart() override;

private:
    void OnShown();
    void OnSeen();
    void OnHidden();
};

}  // namespace velmora::util
