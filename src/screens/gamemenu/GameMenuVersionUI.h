#pragma once

// For letters to the support: which game this is, how much was booked in it, and what of that the backend
// doesn't have yet.

#include <optional>

#include "engine/ui/Text.h"

namespace velmora::ui {

class GameMenuVersionUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required("Version", Version); }
    void OnUpdate() override;

private:
    struct Bookings {
        uint64_t live = 0;
        std::optional<uint64_t> notSynced;  // unknown until the backend has told
        bool operator==(const Bookings&) const = default;
    };
    static Bookings Now();

    engine::Ref<engine::Text> Version;
    std::optional<Bookings> shown;
};

}  // namespace velmora::ui
