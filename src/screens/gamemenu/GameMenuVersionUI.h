#pragma once

// Information that the support needs: the game's version, the number of booked transactions, and how many of
// them the backend doesn't have yet.

#include <string>

#include "core/texts/LocalizableTextProperty.h"
#include "engine/ui/Text.h"

namespace velmora::ui {

class GameMenuVersionUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Version, NotSynced, Connecting)); }
    void OnUpdate() override;

private:
    std::string BackendState() const;

    engine::Ref<engine::Text> Version;
    LocalizableTextProperty NotSynced, Connecting;
};

}  // namespace velmora::ui
