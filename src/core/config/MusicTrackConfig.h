#pragma once

// A piece of background music. The player chooses one of them in the options.

#include "core/HasUUID.h"
#include "engine/Record.h"
#include "engine/audio/AudioClip.h"

namespace velmora {

class MusicTrackConfig : public engine::Record, public HasUUID {
public:
    void Fields(engine::FieldList& f) {
        f.Own(FIELDS(Id));
        f.Required(FIELDS(Music));
    }
    const std::string& GetUUID() const override { return Id; }

    std::string Id;
    std::shared_ptr<engine::AudioClip> Music;
};

}  // namespace velmora
