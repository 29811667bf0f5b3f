#include "core/lifecycle/LoadingContext.h"

#include "engine/Log.h"
#include "engine/World.h"
#include "engine/graphics/PictureFiles.h"
#include "engine/graphics/Sprite.h"

namespace velmora::context {

REGISTER_COMPONENT(LoadingContext);

void LoadingContext::DrawAhead() const {
    if (!engine::GpuMemory::IsThere()) return;  // nobody would see them
    std::vector<std::string> files;
    for (const std::string& picture : DrawnAhead) {
        std::string file =
            engine::Assets::Current().FileOf(engine::AssetTraits<engine::Sprite>::Class(), picture);
        if (file.empty())
            engine::LogError("there is no picture of this name", picture);
        else
            files.push_back(std::move(file));
    }
    engine::PictureFiles::DrawAhead(files);
}

engine::Routine LoadingContext::Play() {
    const auto over = engine::Callback<>::Of<&LoadingContext::OnMovieOver>(this);
    Movie->Ended += over;
    Movie->Failed += over;  // a game without an intro is still a game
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
