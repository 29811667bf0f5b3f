#pragma once

// A button for each piece of background music. The one that plays can't be chosen again.

#include <vector>

#include "core/config/MusicTrackConfig.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class MusicTrackSelection : public engine::Component {
public:
    struct TrackEntry {
        engine::Ref<TutorialAwareButton> Button;
        std::shared_ptr<MusicTrackConfig> Music;

        void Fields(auto& f) { f.Required(FIELDS(Button, Music)); }
    };
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Config)); }

    engine::Event<const MusicTrackConfig&> MusicChanged;
    /// Selects the first track when there is none with that id any more.
    void SetCurrentTrack(const std::string& id);

    void OnCreate() override;

private:
    std::vector<TrackEntry> Config;
};

}  // namespace velmora::ui
