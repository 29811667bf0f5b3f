#pragma once

// What the player has of the event whose boss is fought: its keys, and its points.

#include "ui/ItemCountUI.h"

namespace velmora::ui {

class EventPurse : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required("Keys", Keys), f.Required("Points", Points); }
    void OnStart() override;

private:
    engine::Ref<ItemCountUI> Keys, Points;
};

}  // namespace velmora::ui
