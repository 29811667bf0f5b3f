#pragma once

// The first scene: the intro plays, then the game loads. All pictures are rasterised meanwhile.

#include "engine/Component.h"
#include "engine/Routine.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"

namespace velmora::context {

class LoadingContext : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Movie, Picture)); }
    void OnStart() override;

private:
    engine::Routine Play();
    void OnMovieOver() { isOver = true; }

    engine::Ref<engine::VideoPlayer> Movie;
    engine::Ref<engine::Image> Picture;
    bool isOver = false;
};

}  // namespace velmora::context
