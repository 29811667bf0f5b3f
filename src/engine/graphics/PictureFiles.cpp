#include "engine/graphics/PictureFiles.h"

#include <filesystem>
#include <future>
#include <unordered_map>
#include <utility>

namespace engine {

namespace {

/// Until somebody reads them.
std::unordered_map<std::string, std::future<std::optional<Pixels>>>& DrawnBeside() {
    static std::unordered_map<std::string, std::future<std::optional<Pixels>>> drawn;
    return drawn;
}

}  // namespace

void PictureFiles::DrawAhead(const std::vector<std::string>& files) {
    for (const std::string& file : files) {
        auto& drawn = DrawnBeside()[file];
        if (!drawn.valid()) drawn = std::async(std::launch::async, [file] { return Pixels::Load(file); });
    }
}

std::optional<Pixels> PictureFiles::Read(const std::string& file) {
    if (auto drawn = DrawnBeside().extract(file)) return drawn.mapped().get();
    return Pixels::Load(file);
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
