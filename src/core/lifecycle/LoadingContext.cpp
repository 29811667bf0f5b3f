/*
 * Copies the intro movie's picture into an image each frame, then loads the scene "boot". The
 * routine waits on isOver, which both the movie's end and its failure set.
 */
#include "core/lifecycle/LoadingContext.h"

#include "core/audio/AudioManager.h"
#include "engine/Platform.h"
#include "engine/World.h"
#include "engine/graphics/PictureFiles.h"

namespace velmora::context {

REGISTER_COMPONENT(LoadingContext);

void LoadingContext::OnStart() {
    if (engine::GpuContext::IsThere())  // without a GPU they are never shown
        engine::PictureFiles::DrawAhead(engine::Platform::Current().assetFolder + "/pictures");
    StartRoutine(Play());
}

engine::Routine LoadingContext::Play() {
    AudioManager::Instance().RecallMusicVolume();
    const auto over = engine::Callback<>::Of<&LoadingContext::OnMovieOver>(this);
    // Both handlers are attached before Play, so that an immediate failure can't be missed and
    // leave the loop waiting forever.
    Movie->Ended += over;
    Movie->Failed += over;  // the game starts without the intro
    Movie->Play();
    while (!isOver) {
        if (Movie->Picture()) {
            Picture->SetTexture(Movie->Picture());
            Picture->Owner().SetActive(true);
        }
        co_await engine::EndOfFrame{};
    }
    engine::World::Current().LoadScene("boot");
}

}  // namespace velmora::context
