#include "engine/graphics/Sprite.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <sstream>
#include <unordered_map>

#include "engine/Log.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/PictureFiles.h"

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

struct DrawnPicture {
    Sprite::Region region{Texture::White()};
    glm::vec2 size{0};
};

DrawnPicture Draw(const std::string& file) {
    std::optional<Pixels> pixels = PictureFiles::Read(file);
    if (!pixels) {
        LogError("this picture can't be read", file);
        return {};
    }
    const glm::vec2 size{pixels->width, pixels->height};
    if (pixels->width > Atlas::kLargestPicture || pixels->height > Atlas::kLargestPicture)
        return {{PictureFiles::TextureOf(file, std::move(pixels))}, size};
    const Atlas::Place place = Atlas::Pictures().Add(pixels->width, pixels->height, pixels->rgba.data());
    const glm::vec2 corner{place.x, place.y};
    return {{place.page, corner / float(AtlasPage::kSide), (corner + size) / float(AtlasPage::kSide)}, size};
}

std::shared_ptr<Asset> LoadSprite(const std::string& file, const std::string&, Faults&) {
    const auto sprite = std::make_shared<Sprite>(file);
    if (GpuMemory::IsThere()) sprite->OnTexture();  // now, rather than in the middle of a fight
    return sprite;
}

}  // namespace

const AssetClass& AssetTraits<Sprite>::Class() {
    static const AssetClass type{"picture", "pictures/", {".svg", ".png", ".jpg"}, LoadSprite};
    return type;
}

Sprite::Sprite(std::string path) : file(std::move(path)) {
    std::ifstream stream(file, std::ios::binary);
    std::string head(1024, ' ');
    stream.read(head.data(), static_cast<std::streamsize>(head.size()));
    head.resize(std::min(head.size(), head.find('>', head.find("<svg"))));
    const auto sides = ReadAttribute<4>(head, "data-border", {0, 0, 0, 0});
    border = {sides[0], sides[1], sides[2], sides[3]};
    const auto point = ReadAttribute<2>(head, "data-pivot", {0.5f, 0.5f});
    pivot = {point[0], point[1]};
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
    // What was drawn stays on its texture until the program ends, and is found there by the next scene.
    static std::unordered_map<std::string, DrawnPicture> drawn;
    const auto [picture, isNew] = drawn.try_emplace(PictureFiles::VersionOf(file));
    if (isNew) picture->second = Draw(file);
    region = picture->second.region;
    size = picture->second.size;
}

}  // namespace engine
