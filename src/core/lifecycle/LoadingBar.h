#pragma once

// The bar of a loading screen. It glides to each new value, so that steps of different length look like one
// movement.

#include <string>

#include "core/easing/Glide.h"
#include "engine/ui/Text.h"

namespace velmora {

class LoadingBar : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(FillSize, Fill));
        f(FIELDS(text));
    }

    void SimProgress(const std::string& label, float progress, float time);
    void OnUpdate() override;

    engine::vec2 FillSize{0};  // of the full bar
    engine::Ref<engine::Rectangle> Fill;
    engine::Ref<engine::Text> text;

private:
    util::Glide shown;
};

}  // namespace velmora
