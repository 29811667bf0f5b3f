#include "ui/CameraImage.h"

#include "engine/ui/Canvas.h"

namespace velmora {

REGISTER_COMPONENT(CameraImage);

void CameraImage::OnCreate() { FitPicture(); }

void CameraImage::Show(engine::Camera* newCamera) {
    camera = newCamera;
    if (!camera) Get<engine::Image>()->SetTexture(nullptr);
    FitPicture();
}

void CameraImage::FitPicture() {
    if (!camera) return;
    const engine::vec2 size = Get<engine::Rectangle>()->Size() * engine::Canvas::ScaleFactor() * Fineness;
    const glm::ivec2 pixels = glm::max(glm::ivec2(size), 1);
    if (!renderTexture || glm::ivec2(renderTexture->Width(), renderTexture->Height()) != pixels)
        renderTexture = std::make_shared<engine::RenderTexture>(pixels.x, pixels.y);
    camera->SetTarget(renderTexture);
    Get<engine::Image>()->SetTexture(renderTexture);
}

}  // namespace velmora
