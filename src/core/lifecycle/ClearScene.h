#pragma once

// The empty scene between two others. It drops what the last one needed, so that both never lie in memory
// together, and goes on to where it was sent.

#include <string>

#include "engine/Component.h"

namespace velmora::util {

class ClearScene : public engine::Component {
public:
    /// Leaves the current scene for that one.
    static void LeadTo(const std::string& scene);

    void OnStart() override;

private:
    /// A scene that can't be loaded must not leave the player in the dark.
    engine::Routine GoTo(std::string scene);
};

}  // namespace velmora::util
