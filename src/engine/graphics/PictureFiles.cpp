#include "engine/graphics/PictureFiles.h"

#include <array>
#include <filesystem>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/Assets.h"

namespace engine {

namespace {

std::optional<Pixels> DrawForCard(const std::string& file) {
    std::optional<Pixels> pixels = Pixels::Load(file);
    if (pixels) pixels->Premultiply();
    return pixels;
}

/// Whoever needs the picture first draws it: a thread beside the game, or the game itself.
struct Drawing {
    std::string file;
    std::once_flag drawn;
    std::optional<Pixels> pixels;

    void Draw() {
        std::call_once(drawn, [this] { pixels = DrawForCard(file); });
    }
};

/// Until somebody reads them.
std::unordered_map<std::string, std::shared_ptr<Drawing>>& DrawnAhead() {
    static std::unordered_map<std::string, std::shared_ptr<Drawing>> drawn;
    return drawn;
}

}  // namespace

void PictureFiles::DrawAhead(const std::string& folder) {
    static std::vector<std::jthread> threads;  // the program's end waits for the pictures begun, no longer
    if (!threads.empty()) return;
    std::array<std::vector<std::shared_ptr<Drawing>>, 2> shares;  // the game needs the processor, too
    std::error_code error;
    for (size_t i = 0; const std::string& name : FilesBelow(folder, error)) {
        const auto drawing = std::make_shared<Drawing>();
        drawing->file = folder + "/" + name;
        DrawnAhead()[drawing->file] = drawing;
        shares[i++ % shares.size()].push_back(drawing);
    }
    for (auto& share : shares)
        threads.emplace_back([share = std::move(share)](const std::stop_token& end) mutable {
            for (auto& drawing : share)
                if (!end.stop_requested()) std::exchange(drawing, {})->Draw();
        });
}

std::optional<Pixels> PictureFiles::Read(const std::string& file) {
    const auto ahead = DrawnAhead().extract(file);
    if (!ahead) return DrawForCard(file);
    ahead.mapped()->Draw();
    return std::move(ahead.mapped()->pixels);
}

std::shared_ptr<Texture> PictureFiles::TextureOf(const std::string& file, std::optional<Pixels> read) {
    static std::unordered_map<std::string, std::shared_ptr<Texture>> kept;
    std::shared_ptr<Texture>& texture = kept[VersionOf(file)];
    if (!texture)
        texture = read ? std::make_shared<Texture>(std::move(*read)) : std::make_shared<Texture>(file);
    return texture;
}

std::string PictureFiles::VersionOf(const std::string& file) {
    std::error_code error;
    const auto changed = std::filesystem::last_write_time(file, error).time_since_epoch().count();
    return file + "@" + std::to_string(changed);
}

}  // namespace engine
