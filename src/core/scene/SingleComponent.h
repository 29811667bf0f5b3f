#pragma once

// A component of which there is only one. Whoever asks first makes it, on an object of its own.
//
//     class Timer : public SingleComponent<Timer> {
//     public:
//         static constexpr const char* kObjectName = "Timer";
//
// It registers like every component, so that those who ask for it needn't know how it is made.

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
