#pragma once

// A component of which there is only one. Whoever asks first makes it, on an object of its own. Should a
// scene bring a second one, that one's object goes again before it ever starts.
//
//     class Timer : public SingleComponent<Timer> {
//     public:
//         static constexpr const char* kObjectName = "Timer";
//
// It registers like every component, so that those who ask for it needn't know how it is made.

#include "engine/Object.h"

namespace velmora {

enum class Lifespan { Program, Scene };

template <class T, Lifespan lifespan = Lifespan::Program>
class SingleComponent : public engine::Component {
public:
    static T& Instance() {
        if (!instance) engine::Object::Create(T::kObjectName).Add(engine::ClassInfo::Of(typeid(T)));
        return *instance;
    }

    void OnCreate() override {
        if (instance) return Owner().Destroy();
        instance = static_cast<T*>(this);
        if (lifespan == Lifespan::Program) Owner().KeepAcrossScenes();
    }

private:
    static inline engine::Ref<T> instance;
};

}  // namespace velmora
