#pragma once

// The player's ship itself.

#include "engine/Record.h"
#include "engine/Template.h"

namespace velmora {

class PlayerShipConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Own("Id", Id);
        f.Required("Template", Template);
    }
    std::string Id;
    std::shared_ptr<engine::Template> Template;
};

}  // namespace velmora
