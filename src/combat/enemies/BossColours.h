#pragma once

// Gives elite bosses a material of their own, so that the player recognises them at once.

#include <memory>

#include "engine/graphics/Material.h"

namespace velmora {

class BossColours : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Usual, Elite)); }
    void OnStart() override;

private:
    std::shared_ptr<engine::Material> Usual;
    std::shared_ptr<engine::Material> Elite;
};

}  // namespace velmora
