#pragma once

// The empty scene between two others. It unloads the assets of the last one, so that those of both are never
// in memory together, and then loads the next one.

#include <string>

#include "engine/Component.h"

namespace velmora::util {

class ClearScene : public engine::Component {
public:
    /// Replaces the current scene by that one, with the empty scene between them.
    static void LeadTo(const std::string& scene);

    void OnStart() override;
};

}  // namespace velmora::util
