#pragma once

// Components and records are made by their name when authored files are loaded. Each class registers itself
// in its own .cpp:
//
//     REGISTER_COMPONENT(CreditsUI, Phase::Interface);
//     REGISTER_RECORD(ShipPartConfig);

#include <memory>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/Fields.h"

namespace engine {

/// The update phase of components that register without one.
inline constexpr int kDefaultPhase = 100;

class ClassInfo {
public:
    std::string name;
    std::type_index type = typeid(void);
    int phase = kDefaultPhase;
    /// Creates a component or a record; the other one is null.
    std::unique_ptr<class Component> (*makeComponent)() = nullptr;
    std::shared_ptr<class Record> (*makeRecord)() = nullptr;
    /// The class of the component that this one needs on the same object; null when it needs none.
    ClassInfo& (*needs)() = nullptr;
    /// The fields, with offsets from the object's Component or Record part, which needn't come first.
    const FieldList& (*fields)() = nullptr;
    void (*afterLoading)(Living& object) = nullptr;

    static const ClassInfo* Find(std::string_view name);
    /// The class must have registered.
    static const ClassInfo& Of(std::type_index type);
    static std::vector<const ClassInfo*> All();
    static void Register(const ClassInfo& info);
};

/// The ClassInfo of any class; also of one that never registered, such as a test's own component.
template <class T, class Base>
ClassInfo& ClassOf() {
    static ClassInfo info = [] {
        ClassInfo made;
        made.type = typeid(T);
        made.fields = []() -> const FieldList& {
            static const FieldList list = [] {
                const auto sample = std::make_unique<T>();
                FieldList fields(static_cast<Base*>(sample.get()));
                sample->Fields(fields);
                return fields;
            }();
            return list;
        };
        made.afterLoading = [](Living& object) { AfterLoading(static_cast<T&>(object)); };
        return made;
    }();
    return info;
}

struct Registration {
    Registration(ClassInfo& info, const char* name, int phase = kDefaultPhase) {
        info.name = name;
        info.phase = phase;
        ClassInfo::Register(info);
    }
};

#define ENGINE_REGISTER_JOIN(a, b) a##b
#define ENGINE_REGISTER_NAME(number) ENGINE_REGISTER_JOIN(registration, number)
#define REGISTER_COMPONENT(Class, ...)                                                                       \
    static const ::engine::Registration ENGINE_REGISTER_NAME(__COUNTER__)(::engine::ComponentClass<Class>(), \
                                                                          #Class __VA_OPT__(, ) __VA_ARGS__)
#define REGISTER_RECORD(Class)                                                                            \
    static const ::engine::Registration ENGINE_REGISTER_NAME(__COUNTER__)(::engine::RecordClass<Class>(), \
                                                                          #Class)

}  // namespace engine
