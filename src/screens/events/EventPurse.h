#pragma once

// Shows in an event's boss fight how many of that event's keys and points the player has.

#include "ui/ItemCountUI.h"

namespace velmora::ui {

class EventPurse : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Keys, Points)); }
    void OnStart() override;

private:
    engine::Ref<ItemCountUI> Keys, Points;
};

}  // namespace velmora::ui
