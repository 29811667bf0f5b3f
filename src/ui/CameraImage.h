#pragma once

// Shows what a camera sees on the Image of the same object: the ship in a menu, a chest that opens. The
// picture has as many pixels as the image covers on this screen, also when the window changes its size. The
// camera's field of view is that of the shorter side, so that nothing is cut off on a narrow phone.
//
//     "Ship": { "Image": {}, "CameraImage": { "Camera": "/Stage/Eye" } }      a camera in the same scene
//     picture->Show(chest.Cam.Get())                                          a camera from a pool

#include "engine/graphics/Camera.h"
#include "engine/ui/Image.h"

namespace velmora {

class CameraImage : public engine::Component {
public:
    using Needs = engine::Image;

    void Fields(engine::FieldList& f) { f("Camera", camera), f(FIELDS(Fineness)); }
    /// None: the image shows its own sprite again.
    void Show(engine::Camera* newCamera);

    void OnCreate() override;
    void OnLateUpdate() override { FitPicture(); }

    float Fineness = 1;  // above 1, the texture is larger than the image, for smoother edges

private:
    void FitPicture();

    engine::Ref<engine::Camera> camera;
    float fieldOfView = 0;  // the camera's own, before it is adapted to the image
    glm::ivec2 wanted{0};   // size of the texture in pixels, if there is enough memory
    std::shared_ptr<engine::RenderTexture> renderTexture;
};

}  // namespace velmora
