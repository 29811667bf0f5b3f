#include "backend/Authored.h"

#include <filesystem>
#include <fstream>

#include "engine/Assets.h"

namespace velmora::backend {

std::optional<engine::Json> ReadAuthored(const std::string& folder, const std::string& file,
                                         std::string& fault) {
    const auto text = engine::ReadTextFile(folder + "/" + file);
    if (!text) return fault = file + " is missing.", std::nullopt;
    engine::Json::Fault found;
    auto content = engine::Json::ParseAuthored(*text, found);
    if (!content) fault = file + ", line " + std::to_string(found.line) + ": " + found.what;
    return content;
}

bool PublishFile(const std::string& path, std::string_view content) {
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    std::ofstream file(path, std::ios::binary);
    file.write(content.data(), static_cast<std::streamsize>(content.size()));
    file.close();
    return !file.fail();
}

}  // namespace velmora::backend
