#pragma once

// Shows one of its tips, chosen at random.

#include <vector>

#include "core/texts/LocalizableTextProperty.h"
#include "engine/ui/Text.h"

namespace velmora {

class RandomTipsContext : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Tips, TextLabel)); }
    void OnStart() override;

    std::vector<LocalizableTextProperty> Tips;
    engine::Ref<engine::Text> TextLabel;
};

}  // namespace velmora
