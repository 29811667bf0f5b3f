/*
 * Keeps one Drawing for each version of a picture file and hands out its packed pixels, and
 * likewise one Texture. DrawingOf finds or adds the Drawing, and Picture rasterises it in
 * whichever thread asks first, while others that ask wait. The maps have no lock, so these
 * functions belong on one thread; the background threads only get Drawings, never the maps.
 */
#include "engine/graphics/PictureFiles.h"

#include <array>
#include <filesystem>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/Assets.h"
#include "engine/Log.h"

namespace engine {

namespace {

/// A picture that is rasterised once, by whichever thread needs it first.
class Drawing {
public:
    explicit Drawing(std::string file) : file(std::move(file)) {}

    const std::shared_ptr<const PackedPixels>& Picture() {
        std::call_once(drawn, [this] {
            std::optional<Pixels> pixels = Pixels::Load(file);
            // A failure counts as done, too: the picture stays null and isn't tried again until
            // the file's time changes and gives it a new Drawing.
            if (!pixels) return;
            pixels->Premultiply();
            picture = std::make_shared<PackedPixels>(*pixels);
        });
        return picture;
    }

private:
    std::string file;
    std::once_flag drawn;
    std::shared_ptr<const PackedPixels> picture;
};

/// The file's Drawing, and whether it is new.
std::pair<std::shared_ptr<Drawing>, bool> DrawingOf(const std::string& file) {
    static std::unordered_map<std::string, std::shared_ptr<Drawing>> drawings;
    const auto [drawing, isNew] = drawings.try_emplace(PictureFiles::VersionOf(file));
    if (isNew) drawing->second = std::make_shared<Drawing>(file);
    return {drawing->second, isNew};
}

}  // namespace

void PictureFiles::DrawAhead(const std::string& folder) {
    static std::vector<std::jthread> threads;  // at exit, they only finish the current picture
    if (!threads.empty()) return;
    std::array<std::vector<std::shared_ptr<Drawing>>, 2> shares;  // only two: the game needs processors, too
    std::error_code error;
    // Pictures are dealt out in turn, and both lists are complete before a thread starts. The
    // lists share ownership of the Drawings, so the threads don't depend on the map.
    for (size_t i = 0; const std::string& name : FilesBelow(folder, error))
        shares[i++ % shares.size()].push_back(DrawingOf(folder + "/" + name).first);
    for (auto& share : shares)
        threads.emplace_back([share = std::move(share)](const std::stop_token& end) {
            for (const auto& drawing : share)
                if (!end.stop_requested()) drawing->Picture();
        });
}

void PictureFiles::Prepare(const std::string& file) {
    // A Drawing that isn't new may be in work on another thread; this returns at once, and a later
    // Read waits for it.
    if (const auto [drawing, isNew] = DrawingOf(file); isNew) drawing->Picture();
}

std::shared_ptr<const PackedPixels> PictureFiles::Read(const std::string& file) {
    const std::shared_ptr<const PackedPixels> picture = DrawingOf(file).first->Picture();
    if (!picture) LogError("this picture can't be read", file);
    return picture;
}

std::shared_ptr<Texture> PictureFiles::TextureOf(const std::string& file) {
    static std::unordered_map<std::string, std::shared_ptr<Texture>> kept;
    std::shared_ptr<Texture>& texture = kept[VersionOf(file)];
    if (!texture) texture = std::make_shared<Texture>(file);
    return texture;
}

std::string PictureFiles::VersionOf(const std::string& file) {
    std::error_code error;
    // For a missing file this gives a fixed smallest time instead of throwing, so the key changes
    // once the file appears.
    const auto changed = std::filesystem::last_write_time(file, error).time_since_epoch().count();
    return file + "@" + std::to_string(changed);
}

}  // namespace engine
