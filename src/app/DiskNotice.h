#pragma once

// Tells the player that the disk is full, for as long as it is: what they play meanwhile doesn't count. Comes
// with the first scene and stays.

#include "engine/Component.h"
#include "engine/Object.h"

namespace velmora {

class DiskNotice : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required("Notice", Notice); }
    void OnUpdate() override;

    engine::Ref<engine::Object> Notice;

private:
    float untilNextLook = 0;  // seconds
};

}  // namespace velmora
