#pragma once

// The template of the player's ship, without the parts that the player fits to it.

#include "core/HasUUID.h"
#include "engine/Record.h"
#include "engine/Template.h"

namespace velmora {

class PlayerShipConfig : public engine::Record, public HasUUID {
public:
    void Fields(engine::FieldList& f) {
        f.Own(FIELDS(Id));
        f.Required(FIELDS(Template));
    }
    const std::string& GetUUID() const override { return Id; }
    std::string Id;
    std::shared_ptr<engine::Template> Template;
};

}  // namespace velmora
