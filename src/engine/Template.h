#pragma once

// A template is an object tree that was authored in a file and is copied into the world as often as needed.
// A node of the file is one object:
//
//     {
//         "use": "ui/BlueButton",                  // starts as a copy of another template
//         "at": "bottom 0 40 600 140",             // place and size, for the interface
//         "position": [0, 0, 5], "layer": "Enemy", "active": false,
//         "Button": { "PressedScale": 0.9 },       // a component, by the name of its class
//         "Label.Text": "@store.buy",              // changes one value: of a component or of a child
//         "Badge": { "use": "ui/Badge" },          // any other name is a child
//         "OldChild": null                         // leaves out what the used template has
//     }
//
// A second component of one class is written "Class#2". A child that is named like a class, or whose name has
// a dot, goes into "children": { "Image": { ... } }.

#include "engine/Assets.h"
#include "engine/Object.h"

namespace engine {

class Template : public Asset {
public:
    explicit Template(std::unique_ptr<Object> root = nullptr) : root(std::move(root)) {}
    const Object& Root() const { return *root; }
    Object& Instantiate(Object* parent = nullptr, bool active = true) const;
    /// A component of the template itself. Its hooks never run, but its const functions can be called.
    template <class T>
    const T* Get() const {
        return root->Get<T>();
    }
    void ReleaseReferences() override { root = std::make_unique<Object>(); }

private:
    std::unique_ptr<Object> root;
};

/// A scene's file is a node too; its children are the scene's objects.
class SceneFile : public Template {
    using Template::Template;
};

template <>
struct AssetTraits<Template> {
    static const AssetClass& Class();
};
template <>
struct AssetTraits<SceneFile> {
    static const AssetClass& Class();
};

/// What a dotted name such as "Panel.Label.Text" stands for, seen from an object: a field of a component, or
/// something that every object has, such as "position". A field that only one component has needs no more
/// than its name.
struct NamedValue {
    Object* object = nullptr;        // none: there is nothing of that name
    Component* component = nullptr;  // none: the object itself has it
    std::string_view name;           // the rest of the path
    bool isAmbiguous = false;        // more than one component has it
};
NamedValue FindValue(Object& object, std::string_view path);

/// Reads a node's "at". The interface registers the function, since it sets the fields of Rectangle.
using PlaceReader = void (*)(Object& object, const Json& json, FieldReader& reader);
void SetPlaceReader(PlaceReader reader);

/// Reads one node, also from JSON that isn't a file of its own. Faults name the given file.
std::unique_ptr<Object> ReadNode(const Json& json, const std::string& name, const std::string& file,
                                 Faults& faults);

}  // namespace engine
