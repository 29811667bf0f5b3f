#pragma once

// A field can own an object of one of several classes: a step of a script is a Wait, a Spawn, a Jump. Each
// class registers itself under the name by which it is authored, in its own .cpp, and lists its fields like a
// record. In a file the name stands before the fields. A single value sets the first field that the class
// lists, and an object that needs no values is just its name:
//
//     [ { "Spawn": { "PrefabReference": "enemies/Drone" } }, { "Wait": 1.5 }, "WaitForNextFrame" ]
//
// The base class says what it is called in messages:
//
//     static constexpr const char* kKindWord = "command";

#include <map>
#include <memory>
#include <typeindex>

#include "engine/Class.h"

namespace engine {

template <class Base>
class Kinds {
public:
    struct Kind {
        std::unique_ptr<Base> (*make)() = nullptr;
        const ClassInfo* info = nullptr;
    };

    template <class T>
    static void Add(const std::string& name) {
        const Kind kind{[]() -> std::unique_ptr<Base> { return std::make_unique<T>(); }, &ClassOf<T, Base>()};
        ByName().emplace(name, kind);
        ByClass().emplace(typeid(T), kind);
    }
    static const Kind* Find(const std::string& name) {
        const auto found = ByName().find(name);
        return found == ByName().end() ? nullptr : &found->second;
    }
    static const Kind& Of(const Base& object) { return ByClass().at(typeid(object)); }

private:
    // Local statics, since classes register while static variables are initialised, in any order.
    static std::map<std::string, Kind>& ByName() {
        static std::map<std::string, Kind> kinds;
        return kinds;
    }
    static std::map<std::type_index, Kind>& ByClass() {
        static std::map<std::type_index, Kind> kinds;
        return kinds;
    }
};

template <class Base>
requires requires { Base::kKindWord; }
struct FieldTraits<std::unique_ptr<Base>> {
    static void Read(std::unique_ptr<Base>& field, const Json& json, FieldReader& reader) {
        const bool hasValue = json.Is(Json::Kind::Object) && json.Members().size() == 1;
        const std::string& name = hasValue ? json.Members()[0].first : json.Text();
        const auto* kind = Kinds<Base>::Find(name);
        if (!kind) {
            const std::string word = Base::kKindWord;
            return reader.Report(json, name.empty() ? "the name of a " + word + " belongs here"
                                                    : "there is no " + word + " \"" + name + "\"");
        }
        field = kind->make();
        const FieldList& fields = kind->info->fields();
        const Json& value = hasValue ? json.Members()[0].second : Nothing();
        if (value.Is(Json::Kind::Object))
            fields.Read(field.get(), value, reader, true);
        else if (fields.All().empty())
            reader.Report(json, "\"" + name + "\" has no fields");
        else
            fields.ReadPath(field.get(), fields.All().front().name, value, reader);
        kind->info->afterLoading(*field);
        if constexpr (requires { field->authoredLine; }) field->authoredLine = json.Line();
    }
    static Json Write(const std::unique_ptr<Base>&) { return {}; }  // authored, never sent
    static void Copy(std::unique_ptr<Base>& to, const std::unique_ptr<Base>& from, FieldCopier& copier) {
        to = nullptr;
        if (!from) return;
        const auto& kind = Kinds<Base>::Of(*from);
        to = kind.make();
        kind.info->fields().Copy(to.get(), from.get(), copier);
        kind.info->afterLoading(*to);
        if constexpr (requires { to->authoredLine; }) to->authoredLine = from->authoredLine;
    }

private:
    static const Json& Nothing() {
        static const Json nothing = Json::Object();
        return nothing;
    }
};

}  // namespace engine
