#pragma once

// A component of which there is one at most, where others find it: by Instance(), and those who know only
// what it does by the Current of that role. Should a scene bring a second one, that one's object goes again
// before it ever starts.
//
//     class HyperDriveContext : public OnlyOne<HyperDriveContext, engine::Component, HyperDrive> {

#include "engine/Object.h"

namespace velmora {

template <class T, class Base = engine::Component, class... Roles>
class OnlyOne : public Base, public Roles... {
public:
    /// None in scenes without one.
    static T* Instance() { return instance.Get(); }

    void OnCreate() override {
        if (instance) return this->Owner().Destroy();
        TakeOver();
        Base::OnCreate();
    }

protected:
    /// From now on others find this one. Who calls it from an OnCreate of its own lets a second one live.
    void TakeOver() {
        instance = static_cast<T*>(this);
        ((Roles::Current = instance), ...);
    }

private:
    static inline engine::Ref<T> instance;
};

}  // namespace velmora
