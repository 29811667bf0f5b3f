#pragma once

// A chest from its pool. The screen shows the picture of the chest's own camera, and must call Release when
// it closes.

#include "combat/visuals/ChristmasBox3D.h"
#include "core/pools/PooledObjectManager.h"
#include "ui/CameraImage.h"

namespace velmora::ui {

class ShownChest {
public:
    /// Shows the chest, closed. None, with a warning, when the template isn't poolable.
    ChristmasBox3D* Show(const std::shared_ptr<engine::Template>& box, CameraImage& onPicture) {
        engine::Object* object = PooledObjectManager::Instance().GetObject(box);
        if (!object) return nullptr;
        chest = object->Get<ChristmasBox3D>();
        picture = &onPicture;
        picture->Show(chest->Cam.Get());
        chest->Reset();
        return chest.Get();
    }
    void Release() {
        if (picture) picture->Show(nullptr);
        if (chest) PooledObjectManager::Instance().ReleaseObject(chest->Owner());
        chest = nullptr;
    }
    bool Is(ChristmasBox3D::BoxState state) const { return chest && chest->State() == state; }
    explicit operator bool() const { return chest.Get() != nullptr; }
    ChristmasBox3D* operator->() const { return chest.Get(); }

private:
    engine::Ref<ChristmasBox3D> chest;
    engine::Ref<CameraImage> picture;
};

}  // namespace velmora::ui
