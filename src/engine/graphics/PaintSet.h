#pragma once

// The colours a model is painted with, by name: "main", "accent", "glow". A model names the set it usually
// has; a material can bring another one, so that one ship flies in many colours. Sets are .mtl files beside
// the models.

#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/Assets.h"

namespace engine {

struct Paint {
    std::string name;
    glm::vec3 color{1};
    glm::vec3 glow{0};  // light of its own
    float shine = 0.2f;
    float polish = 30;  // how small its highlights are
};

class PaintSet : public Asset {
public:
    std::vector<Paint> paints;

    /// None when the set has no paint of that name.
    const Paint* Find(const std::string& name) const;
};

template <>
struct AssetTraits<PaintSet> {
    static const AssetClass& Class();
};

}  // namespace engine
