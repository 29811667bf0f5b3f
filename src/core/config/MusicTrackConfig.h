#pragma once

// A piece of music.

#include "engine/Record.h"
#include "engine/audio/AudioClip.h"

namespace velmora {

class MusicTrackConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Own("Id", Id);
        f.Required("Music", Music);
    }

    std::string Id;
    std::shared_ptr<engine::AudioClip> Music;
};

}  // namespace velmora
