/*
 * Keeps the button of the current track disabled and the others enabled, and passes a tapped track
 * on through MusicChanged.
 */
#include "screens/options/MusicTrackSelection.h"

#include <algorithm>

namespace velmora::ui {

REGISTER_COMPONENT(MusicTrackSelection);

void MusicTrackSelection::OnCreate() {
    // The callbacks keep references to the entries, so Config must not be resized afterwards.
    for (const TrackEntry& track : Config)
        track.Button->Clicked.Add(this, [this, &track] {
            SetCurrentTrack(track.Music->Id);
            MusicChanged(*track.Music);
        });
}

void MusicTrackSelection::SetCurrentTrack(const std::string& id) {
    auto current = std::ranges::find(Config, id, [](const TrackEntry& track) { return track.Music->Id; });
    if (current == Config.end()) current = Config.begin();
    for (const TrackEntry& track : Config) track.Button->SetInteractable(&track != &*current);
}

}  // namespace velmora::ui
