#pragma once

// Elite bosses have colours of their own, so that a player sees at once whom he meets.

#include <memory>

#include "engine/graphics/Material.h"

namespace velmora {

class BossColours : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f("Usual", Usual), f("Elite", Elite); }
    void OnStart() override;

private:
    std::shared_ptr<engine::Material> Usual;
    std::shared_ptr<engine::Material> Elite;
};

}  // namespace velmora
