/*
 * Lets a camera draw into a texture sized to the image and shows it there. Show picks the camera
 * and remembers its own field of view; FitPicture, run then and at each late update, adapts
 * texture and view to the image's size.
 */
#include "ui/CameraImage.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/ui/Canvas.h"

namespace velmora {

REGISTER_COMPONENT(CameraImage);

namespace {

/// Falls back to fewer pixels when the graphics card can't allocate a texture of that size.
std::shared_ptr<engine::RenderTexture> MakePicture(glm::ivec2 size) {
    using enum engine::RenderTexture::Format;
    std::shared_ptr<engine::RenderTexture> picture;
    for (const int height : {size.y, 2048, 1024, 512}) {
        if (height > size.y) continue;
        const int width = std::max(1, static_cast<int>(int64_t{size.x} * height / size.y));
        for (const auto format : {Default, Rgb565}) {
            picture = std::make_shared<engine::RenderTexture>(width, height, format);
            if (picture->Create()) return picture;
        }
    }
    return picture;
}

}  // namespace

void CameraImage::OnCreate() { Show(camera.Get()); }

void CameraImage::Show(engine::Camera* newCamera) {
    // Gives the old camera its own angle back; otherwise the widened one would be taken for its
    // own when it is shown again.
    if (camera && fieldOfView > 0) camera->FieldOfView = fieldOfView;
    camera = newCamera;
    if (!camera) return Get<engine::Image>()->SetTexture(nullptr);
    fieldOfView = camera->FieldOfView;
    FitPicture();
}

void CameraImage::FitPicture() {
    if (!camera) return;
    const engine::vec2 size = Get<engine::Rectangle>()->Size() * engine::Canvas::ScaleFactor() * Fineness;
    const glm::ivec2 pixels = glm::max(glm::ivec2(size), 1);
    // The size compared is the one asked for, not the one obtained, so a smaller fallback texture
    // isn't allocated anew each frame.
    if (std::exchange(wanted, pixels) != pixels) renderTexture = MakePicture(pixels);
    const float height = size.x > 0 ? std::max(1.0f, size.y / size.x) : 1;
    // For an image of 100 by 200, height is 2 and 60 degrees become about 98, which keeps 60
    // across the width.
    camera->FieldOfView = glm::degrees(2 * std::atan(std::tan(glm::radians(fieldOfView / 2)) * height));
    camera->SetTarget(renderTexture);
    Get<engine::Image>()->SetTexture(renderTexture);
}

}  // namespace velmora
