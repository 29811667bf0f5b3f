#include "ui/CameraImage.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Canvas.h"

namespace velmora {

REGISTER_COMPONENT(CameraImage);

void CameraImage::OnCreate() { Show(camera.Get()); }

void CameraImage::Show(engine::Camera* newCamera) {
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
    if (!renderTexture || glm::ivec2(renderTexture->Width(), renderTexture->Height()) != pixels)
        renderTexture = std::make_shared<engine::RenderTexture>(pixels.x, pixels.y);
    const float height = size.x > 0 ? std::max(1.0f, size.y / size.x) : 1;
    camera->FieldOfView = glm::degrees(2 * std::atan(std::tan(glm::radians(fieldOfView / 2)) * height));
    camera->SetTarget(renderTexture);
    Get<engine::Image>()->SetTexture(renderTexture);
}

}  // namespace velmora
