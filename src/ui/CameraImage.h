#pragma once

// Shows on the image beside it what a camera sees: the ship in a menu, a chest that opens. The picture has as
// many pixels as the image covers on this screen, also when the window changes its size. The camera's field
// of view is that of the shorter side, so that nothing is cut off on a narrow phone.
//
//     "Ship": { "Image": {}, "CameraImage": { "Camera": "/Stage/Eye" } }      in the same scene
//     picture->Show(chest.Cam.Get())                                          from a pool

#include "engine/graphics/Camera.h"
#include "engine/ui/Image.h"

namespace velmora {

class CameraImage : public engine::Component {
public:
    using Needs = engine::Image;

    void Fields(engine::FieldList& f) { f("Camera", camera), f("Fineness", Fineness); }
    /// None: the image is as it was before.
    void Show(engine::Camera* newCamera);

    void OnCreate() override;
    void OnLateUpdate() override { FitPicture(); }

    float Fineness = 1;  // above 1 edges become smoother still

private:
    void FitPicture();

    engine::Ref<engine::Camera> camera;
    float fieldOfView = 0;  // as the camera had it
    glm::ivec2 wanted{0};   // pixels
    std::shared_ptr<engine::RenderTexture> renderTexture;
};

}  // namespace velmora
