#include "engine/graphics/PictureFiles.h"

#include <array>
#include <filesystem>
#include <future>
#include <thread>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

namespace {

/// Until somebody reads them.
std::unordered_map<std::string, std::future<std::optional<Pixels>>>& DrawnBeside() {
    static std::unordered_map<std::string, std::future<std::optional<Pixels>>> drawn;
    return drawn;
}

}  // namespace

void PictureFiles::DrawAhead(const std::vector<std::string>& files) {
    using Task = std::packaged_task<std::optional<Pixels>()>;
    std::array<std::vector<Task>, 2> shares;  // a thread each: the game itself needs the processor, too
    for (size_t i = 0; i < files.size(); ++i) {
        Task task([file = files[i]] { return Pixels::Load(file); });
        DrawnBeside()[files[i]] = task.get_future();
        shares[i % shares.size()].push_back(std::move(task));
    }
    static std::vector<std::jthread> threads;  // the program's end waits for the pictures begun, no longer
    for (std::vector<Task>& share : shares)
        threads.emplace_back([tasks = std::move(share)](const std::stop_token& end) mutable {
            for (Task& task : tasks)
                if (!end.stop_requested()) task();
        });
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
