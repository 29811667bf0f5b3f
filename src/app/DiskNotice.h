#pragma once

// Shows a notice while the disk is full, since what the player does meanwhile isn't saved. It is created by
// the scene "boot" and stays when the scene changes.

#include "engine/Component.h"
#include "engine/Object.h"

namespace velmora {

class DiskNotice : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Notice)); }
    void OnUpdate() override;

    engine::Ref<engine::Object> Notice;

private:
    float untilNextLook = 0;  // seconds
};

}  // namespace velmora
