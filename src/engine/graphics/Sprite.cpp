#include "engine/graphics/Sprite.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <sstream>
#include <unordered_map>

#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/graphics/Atlas.h"

namespace engine {

namespace {

/// The numbers of an attribute such as data-border="24 24 24 24"; the defaults where there are none.
template <size_t count>
std::array<float, count> ReadAttribute(const std::string& svg, const char* name,
                                       std::array<float, count> numbers) {
    const size_t found = svg.find(std::string(name) + "=\"");
    if (found == std::string::npos) return numbers;
    std::istringstream text(svg.substr(svg.find('"', found) + 1));
    for (float& number : numbers) text >> number;
    return numbers;
}

}  // namespace

std::shared_ptr<const Sprite> Sprite::Load(const std::string& path) {
    static std::unordered_map<std::string, std::shared_ptr<const Sprite>> loaded;
    const std::string file = Platform::Current().assetFolder + "/" + path;
    if (const auto known = loaded.find(file); known != loaded.end()) return known->second;
    std::ifstream stream(file, std::ios::binary);
    if (!stream) {
        LogError("There is no such picture.", path);
        return nullptr;
    }
    std::string head(1024, ' ');
    stream.read(head.data(), static_cast<std::streamsize>(head.size()));
    head.resize(std::min(head.size(), head.find('>', head.find("<svg"))));

    std::shared_ptr<Sprite> sprite(new Sprite);
    sprite->name = path;
    sprite->file = file;
    const auto border = ReadAttribute<4>(head, "data-border", {0, 0, 0, 0});
    sprite->border = {border[0], border[1], border[2], border[3]};
    const auto pivot = ReadAttribute<2>(head, "data-pivot", {0.5f, 0.5f});
    sprite->pivot = {pivot[0], pivot[1]};
    return loaded[file] = sprite;
}

Sprite::Sprite(std::shared_ptr<Texture> texture, glm::vec2 pivot) : pivot(pivot), isRead(true) {
    size = {texture->Width(), texture->Height()};
    region.texture = std::move(texture);
}

glm::vec2 Sprite::Size() const {
    Read();
    return size;
}

const Sprite::Region& Sprite::OnTexture() const {
    Read();
    return region;
}

void Sprite::Read() const {
    if (isRead) return;
    isRead = true;
    region.texture = Texture::White();
    std::optional<Pixels> pixels = Pixels::Load(file);
    if (!pixels) {
        LogError("This picture can't be read.", name);
        return;
    }
    size = {pixels->width, pixels->height};
    if (pixels->width > Atlas::kLargestPicture || pixels->height > Atlas::kLargestPicture) {
        region.texture = std::make_shared<Texture>(std::move(*pixels));
        return;
    }
    pixels->Premultiply();
    const Atlas::Place place = Atlas::Pictures().Add(pixels->width, pixels->height, pixels->rgba.data());
    const glm::vec2 corner{place.x, place.y};
    region = {place.page, corner / float(AtlasPage::kSide), (corner + size) / float(AtlasPage::kSide)};
}

}  // namespace engine
