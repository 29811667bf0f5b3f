#pragma once

// A component of which there is one at most. Other code finds it by Instance(), or by the static member
// `Current` of an interface that it implements (a role). When a scene contains a second one, that one's
// object is destroyed before it starts.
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
    /// Makes this the component that Instance() and `Current` return. A class whose own OnCreate calls only
    /// this can exist more than once.
    void TakeOver() {
        instance = static_cast<T*>(this);
        ((Roles::Current = instance), ...);
    }

private:
    static inline engine::Ref<T> instance;
};

}  // namespace velmora
