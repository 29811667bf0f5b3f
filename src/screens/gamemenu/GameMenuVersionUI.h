#pragma once

// For letters to the support: which game this is, how much was booked in it, and what of that the backend
// doesn't have yet.

#include <string>

#include "core/texts/LocalizableTextProperty.h"
#include "engine/ui/Text.h"

namespace velmora::ui {

class GameMenuVersionUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Version", Version), f.Required("NotSynced", NotSynced);
        f.Required("Connecting", Connecting);
    }
    void OnUpdate() override;

private:
    std::string BackendState(uint64_t booked) const;

    engine::Ref<engine::Text> Version;
    LocalizableTextProperty NotSynced, Connecting;
};

}  // namespace velmora::ui
