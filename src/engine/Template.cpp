/*
 * Builds trees of objects from JSON, for templates and scenes alike. LoadTemplate parses a file
 * and hands it to a NodeReader, which works in two passes: Make, Fill and their helpers create
 * objects and components and queue what is to be set, then Read works through the queue. A node
 * with "use" starts as a copy of another template, and its own entries change that copy. FindValue
 * resolves dotted paths for the second pass.
 */
#include "engine/Template.h"

#include <algorithm>
#include <array>
#include <charconv>

namespace engine {

namespace {

// Shared by all readers. While none is set, "at" is accepted but has no effect.
PlaceReader placeReader = nullptr;

// Splits "Label#2" into "Label" and 2. Numbers count from 1, which is also the result without a
// "#" or when no digits follow it.
std::pair<std::string_view, int> SplitNumber(std::string_view key) {
    int number = 1;
    const size_t hash = key.find('#');
    if (hash == std::string_view::npos) return {key, number};
    std::from_chars(key.data() + hash + 1, key.data() + key.size(), number);
    return {key.substr(0, hash), number};
}

// A class that can't be made as a component counts as unknown, so Fill takes its name for that of
// a child.
const ClassInfo* FindComponentClass(std::string_view name) {
    const ClassInfo* info = ClassInfo::Find(name);
    return info && info->makeComponent ? info : nullptr;
}

/// Whether one letter is wrong, missing or too many, or two neighbours have changed places.
bool IsTypoOf(std::string_view written, std::string_view meant) {
    // Only what follows the common start is compared. "Imgae" and "Image" leave "gae" and "age":
    // the first two letters are swapped and the rest, "e", is equal, so it is a typo. Equal names
    // leave nothing and are none.
    const auto start = std::ranges::mismatch(written, meant);
    const std::string_view left(start.in1, written.end()), right(start.in2, meant.end());
    if (left.size() == right.size())
        return left.size() > 0 && (left.substr(1) == right.substr(1) ||
                                   (left.size() > 1 && left[0] == right[1] && left[1] == right[0] &&
                                    left.substr(2) == right.substr(2)));
    return left.size() > right.size() ? left.substr(1) == right
                                      : left == right.substr(std::min<size_t>(1, right.size()));
}

}  // namespace

/// Builds the whole tree of a file first, and reads the fields afterwards, so that a reference can point to
/// any object of the file.
class NodeReader {
public:
    NodeReader(const std::string& file, Faults& faults) : reader(file, faults) {}

    std::unique_ptr<Object> Read(const Json& json, const std::string& name) {
        std::unique_ptr<Object> root = Make(json, name);
        // "at" comes first, since it may add the Rectangle whose fields other values set.
        std::stable_partition(values.begin(), values.end(),
                              [](const Value& value) { return value.path == "at"; });
        // Apart from "at", values are set in the order in which they were queued, so a later one
        // overwrites an earlier one.
        for (const Value& value : values) {
            reader.node = value.object;
            if (value.component)
                value.component->Class().fields().Read(value.component, *value.json, reader, value.fresh);
            else if (!Set(*value.object, value.path, *value.json))
                reader.Report(*value.json, "nothing in \"" + value.object->Name() + "\" is called \"" +
                                               std::string(value.path) + "\"");
        }
        // Runs after the whole queue, so a component finds the fields of the other objects set
        // too. SetField calls afterLoading as well, so it may run more than once for one component
        // and must bear that.
        for (const Value& value : values)
            if (value.component) value.component->Class().afterLoading(*value.component);
        return root;
    }

private:
    // A value to be set in the second pass. The path and the JSON pointer lead into the document
    // given to Read, which must stay unchanged until then. "fresh" means that this entry added the
    // component, rather than finding it there.
    struct Value {
        Object* object;
        Component* component;  // none: the path says what is set
        std::string_view path;
        const Json* json;
        bool fresh;
    };

    std::unique_ptr<Object> Make(const Json& json, const std::string& name) {
        std::unique_ptr<Object> object;
        if (const Json* used = json.Find("use")) {
            std::shared_ptr<Template> source;
            FieldTraits<std::shared_ptr<Template>>::Read(source, *used, reader);
            if (source) {
                FieldCopier copier;
                copier.inherits = true;
                object = source->Root().Copy(copier);
            }
        }
        // Also reached when the template in "use" couldn't be loaded: the node's own entries then
        // fill an empty object.
        if (!object) object = std::make_unique<Object>();
        object->SetName(name);
        Fill(*object, json);
        return object;
    }

    void Fill(Object& object, const Json& json) {
        if (!json.Is(Json::Kind::Object)) return reader.Report(json, "an object in { } belongs here");
        for (const auto& [key, value] : json.Members()) {
            // Make has dealt with it already: FillChild sends a child with "use" there and not
            // straight to Fill.
            if (key == "use") continue;
            // Names in "children" are taken as they are, so a child can be called like a component
            // class or have a dot in its name.
            if (key == "children") {
                for (const auto& [name, child] : value.Members()) FillChild(object, name, child);
                continue;
            }
            const auto [className, number] = SplitNumber(key);
            const ClassInfo* info = FindComponentClass(className);
            // Null counts as a part, because it removes a component or child that came with the
            // template. Other kinds of values are left for the second pass, as are dotted keys and
            // "at", even with an object as their value.
            const bool isPart = value.Is(Json::Kind::Object) || value.Is(Json::Kind::Null);
            if (isPart && info)
                FillComponent(object, *info, number, value);
            else if (isPart && key.find('.') == std::string::npos && key != "at")
                FillChild(object, key, value);
            else
                values.push_back({&object, nullptr, key, &value, false});
        }
    }

    void FillChild(Object& object, const std::string& name, const Json& json) {
        Object* existing = object.Find(name);
        if (json.Is(Json::Kind::Null)) {
            if (existing)
                existing->TakeFromParent();
            else
                reader.Report(json, "there is no child \"" + name + "\" to leave out");
        } else if (!existing) {
            if (json.Members().empty()) WarnOfTypo(name, json);
            object.Insert(Make(json, name));
        } else if (json.Find("use")) {
            // The place must be read before the child is taken out; the replacement then keeps the
            // order of the siblings.
            const int place = existing->SiblingIndex();
            existing->TakeFromParent();
            object.Insert(Make(json, name), place);
        } else {
            Fill(*existing, json);
        }
    }

    /// Without this, a component without fields whose name is misspelt would silently become an empty child.
    void WarnOfTypo(const std::string& name, const Json& json) {
        for (const ClassInfo* info : ClassInfo::All())
            if (info->makeComponent && IsTypoOf(name, info->name))
                reader.Report(json, "there is no component \"" + name + "\"; is it \"" + info->name + "\"?");
    }

    void FillComponent(Object& object, const ClassInfo& info, int number, const Json& json) {
        Component* component = nullptr;
        // Counts down over components of this class only, so "Label#2" finds the second Label. If
        // there are too few, one is added, whatever the number: "Label#3" on an object with one
        // Label adds its second.
        for (const auto& existing : object.components)
            if (existing->info == &info && --number == 0) component = existing.get();
        if (json.Is(Json::Kind::Null)) {
            std::erase_if(object.components, [&](const auto& other) { return other.get() == component; });
            return;
        }
        const bool fresh = !component;
        values.push_back({&object, fresh ? &object.Add(info) : component, {}, &json, fresh});
    }

    // False means that nothing has this name. An ambiguous name is reported but still set, in the
    // last component that has the field.
    bool Set(Object& object, std::string_view path, const Json& json) {
        const NamedValue value = FindValue(object, path);
        if (value.isAmbiguous)
            reader.Report(json, "more than one component has the field \"" + std::string(value.name) + "\"");
        if (value.component) return SetField(*value.component, value.name, json);
        return value.object && SetOwn(*value.object, value.name, json);
    }

    bool SetField(Component& component, std::string_view path, const Json& json) {
        if (!component.info->fields().ReadPath(&component, path, json, reader)) return false;
        component.info->afterLoading(component);
        return true;
    }

    // True means that the name is known, even if its value was bad; the readers report that
    // themselves.
    bool SetOwn(Object& object, std::string_view name, const Json& json) {
        if (name == "at") {
            if (placeReader) placeReader(object, json, reader);
        } else if (name == "active") {
            FieldTraits<bool>::Read(object.activeSelf, json, reader);
        } else if (name == "layer") {
            // An unknown layer has a negative number; the object then gets layer 0 and the name is
            // reported.
            object.layer = std::max(Layers::Id(json.Text()), 0);
            if (Layers::Id(json.Text()) < 0) ReportUnknownValue(json, reader);
        } else if (name == "position") {
            FieldTraits<vec3>::Read(object.position, json, reader);
        } else if (name == "rotation") {
            FieldTraits<quat>::Read(object.rotation, json, reader);
        } else if (name == "scale") {
            // A single number scales all axes alike: 2 gives (2, 2, 2).
            if (json.IsNumber())
                object.scale = vec3(static_cast<float>(json.Double()));
            else
                FieldTraits<vec3>::Read(object.scale, json, reader);
        } else {
            return false;
        }
        return true;
    }

    FieldReader reader;
    std::vector<Value> values;
};

// Looks for the object's own values first, then children, then component classes, then fields of
// its components; an earlier kind hides a later one. "Icon.Label#2.text" goes to the child "Icon",
// there to the second Label, and returns "text" as the name left to set.
NamedValue FindValue(Object& object, std::string_view path) {
    static constexpr std::string_view own[] = {"at", "active", "layer", "position", "rotation", "scale"};
    const size_t dot = path.find('.');
    const std::string_view first = path.substr(0, dot);
    if (std::find(std::begin(own), std::end(own), first) != std::end(own)) return {&object, nullptr, path};
    if (dot != std::string_view::npos) {
        const std::string_view rest = path.substr(dot + 1);
        if (Object* child = object.Find(first)) return FindValue(*child, rest);
        auto [className, number] = SplitNumber(first);
        if (const ClassInfo* info = FindComponentClass(className)) {
            for (const auto& component : object.Components())
                if (&component->Class() == info && --number == 0) return {&object, component.get(), rest};
        }
    }
    // A bare field name, such as "text", is looked up in each component. The search goes on after
    // a match, to notice a second one.
    NamedValue found;
    for (const auto& component : object.Components()) {
        if (!component->Class().fields().Find(first)) continue;
        found = {&object, component.get(), path, found.component != nullptr};
    }
    return found;
}

void SetPlaceReader(PlaceReader reader) { placeReader = reader; }

std::unique_ptr<Object> ReadNode(const Json& json, const std::string& name, const std::string& file,
                                 Faults& faults) {
    return NodeReader(file, faults).Read(json, name);
}

Object& Template::Instantiate(Object* parent, bool active) const { return root->Instantiate(parent, active); }

namespace {

template <class T>
std::shared_ptr<Asset> LoadTemplate(const std::string& file, const std::string& path, Faults& faults) {
    const std::string shown = AssetTraits<T>::Class().folder + path + ".json";
    const auto json = ReadJsonFile(file, shown, faults);
    if (!json) return nullptr;
    // The root is named after the last part of the path: "ui/Button" gives "Button". Without a
    // slash, rfind gives npos, and adding 1 wraps to 0, which keeps the whole path.
    std::unique_ptr<Object> root = ReadNode(*json, path.substr(path.rfind('/') + 1), shown, faults);
    root->SetOrigin(path);
    return std::make_shared<T>(std::move(root));
}

}  // namespace

const AssetClass& AssetTraits<Template>::Class() {
    static const AssetClass type{"template", "templates/", {".json"}, LoadTemplate<Template>};
    return type;
}

const AssetClass& AssetTraits<SceneFile>::Class() {
    static const AssetClass type{"scene", "scenes/", {".json"}, LoadTemplate<SceneFile>};
    return type;
}

}  // namespace engine
