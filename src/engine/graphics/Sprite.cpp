/*
 * Takes the border and size from the first 1024 bytes of an SVG, and puts off reading the picture
 * itself until Size() or OnTexture() needs it. Both are const but keep their answer in mutable
 * members, so later calls return at once. OnTexture() asks a map shared by the sprites, and only
 * for a new entry does PutOnTexture() choose between a place in the atlas and a texture of the
 * picture's own.
 */
#include "engine/graphics/Sprite.h"

#include <charconv>
#include <fstream>
#include <sstream>
#include <string_view>
#include <unordered_map>

#include "engine/graphics/Atlas.h"
#include "engine/graphics/PictureFiles.h"

namespace engine {

namespace {

/// data-border="24 24 24 24", or none.
Sprite::Border ReadBorder(const std::string& svg) {
    constexpr std::string_view attribute = "data-border=\"";
    Sprite::Border border;
    const size_t found = svg.find(attribute);
    if (found == std::string::npos) return border;
    // Reading stops at the first thing that is no number, and the remaining sides stay 0: "24 24"
    // sets only left and bottom.
    std::istringstream(svg.substr(found + attribute.size())) >> border.left >> border.bottom >>
        border.right >> border.top;
    return border;
}

/// The width or height in pixels; 0 when the head doesn't state it as a plain number.
int ReadSide(const std::string& svg, std::string_view attribute) {
    const size_t found = svg.find(attribute);
    if (found == std::string::npos) return 0;
    int side = 0;
    const char* const end = svg.data() + svg.size();
    const char* const rest = std::from_chars(svg.data() + found + attribute.size(), end, side).ptr;
    // The quote must follow directly: "64" gives 64, but "64.5", "64px" and "100%" give 0, and
    // Size() then asks the picture.
    return rest != end && *rest == '"' ? side : 0;
}

Sprite::Region PutOnTexture(const std::string& file) {
    const std::shared_ptr<const PackedPixels> picture = PictureFiles::Read(file);
    if (!picture) return {Texture::White()};
    const int width = picture->Width(), height = picture->Height();
    if (width > Atlas::kLargestPicture || height > Atlas::kLargestPicture)
        return {PictureFiles::TextureOf(file)};
    // The function holds its own pointer to the packed pixels, so they live for as long as the
    // atlas keeps it.
    const Atlas::Place place =
        Atlas::Pictures().Add(width, height, [picture] { return picture->Unpack().rgba; });
    const glm::vec2 corner{place.x, place.y}, size{width, height};
    return {place.page, corner / float(AtlasPage::kSide), (corner + size) / float(AtlasPage::kSide)};
}

std::shared_ptr<Asset> LoadSprite(const std::string& file, const std::string&, Faults&) {
    if (GpuContext::IsThere()) PictureFiles::Prepare(file);  // now, rather than in the middle of a fight
    return std::make_shared<Sprite>(file);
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
    const size_t start = head.find("<svg");
    if (start == std::string::npos) return;
    // Without a '>' in these bytes the length becomes huge, and substr takes all that is left.
    head = head.substr(start, head.find('>', start) - start);
    border = ReadBorder(head);
    // The blank in front keeps "stroke-width" from being taken for the width.
    size = {ReadSide(head, " width=\""), ReadSide(head, " height=\"")};
}

// The size is read from region.texture, which works because region is declared before size. The
// texture must not be null.
Sprite::Sprite(std::shared_ptr<Texture> texture, glm::vec2 pivot)
    : pivot(pivot), region{std::move(texture)}, size(region.texture->Width(), region.texture->Height()) {}

bool Sprite::CanBeRead() const { return file.empty() || PictureFiles::Read(file); }

glm::vec2 Sprite::Size() const {
    if (size.x > 0 && size.y > 0) return size;
    const auto picture = PictureFiles::Read(file);
    // An unreadable picture counts as 1 by 1, which also keeps later calls from trying the file
    // again.
    return size = picture ? glm::vec2(picture->Width(), picture->Height()) : glm::vec2(1);
}

const Sprite::Region& Sprite::OnTexture() const {
    if (region.texture) return region;
    // Kept until the program ends, so that the next scene doesn't put the same picture on a texture again.
    static std::unordered_map<std::string, Region> drawn;
    const auto [known, isNew] = drawn.try_emplace(PictureFiles::VersionOf(file));
    if (isNew) known->second = PutOnTexture(file);
    return region = known->second;
}

}  // namespace engine
