#pragma once

// A component of which there is only one. The first call of Instance() creates it, on an object of its own.
//
//     class Timer : public SingleComponent<Timer> {
//     public:
//         static constexpr const char* kObjectName = "Timer";
//
// It needs a REGISTER_COMPONENT like every component: Instance() creates it by its registered class.

#include "core/scene/OnlyOne.h"

namespace velmora {

enum class Lifespan { Program, Scene };

template <class T, Lifespan lifespan = Lifespan::Program>
class SingleComponent : public OnlyOne<T> {
public:
    static T& Instance() {
        if (!OnlyOne<T>::Instance())
            engine::Object::Create(T::kObjectName).Add(engine::ClassInfo::Of(typeid(T)));
        return *OnlyOne<T>::Instance();
    }

    void OnCreate() override {
        OnlyOne<T>::OnCreate();
        if (lifespan == Lifespan::Program) this->Owner().KeepAcrossScenes();
    }
};

}  // namespace velmora
