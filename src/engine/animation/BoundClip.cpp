/*
 * Binds the tracks of a clip to the values of one object and its children, then writes those
 * values for any moment. The constructor resolves each path once into a Target, which holds the
 * place, the type, the mixer and the converted key values. Show then finds the keys around the
 * time, eases between them and writes the result, either straight into a component's field or
 * through a setter of the object or material. Each target remembers the key it rests on, to skip
 * needless writes.
 */
#include "engine/animation/BoundClip.h"

#include <algorithm>

#include "engine/Template.h"
#include "engine/graphics/Visible.h"

namespace engine {

namespace {

// The part may leave the range from 0 to 1, as the Back and Elastic curves do: from 10 to 20, a
// part of 1.1 gives 21.
template <class T>
void Mix(void* to, const void* from, const void* next, float part) {
    const T& start = *static_cast<const T*>(from);
    *static_cast<T*>(to) = start + (*static_cast<const T*>(next) - start) * part;
}

// Takes the shorter way round. This serves quat fields of components; an object's own rotation is
// mixed as three angles instead.
void MixTurns(void* to, const void* from, const void* next, float part) {
    *static_cast<quat*>(to) =
        glm::slerp(*static_cast<const quat*>(from), *static_cast<const quat*>(next), part);
}

struct MixedType {
    const FieldType* type;
    void (*mix)(void* to, const void* from, const void* next, float part);
    // How many axes a path may name, as in "position.y". With 0 the value can only be moved as a
    // whole.
    int axes;
};

const MixedType* FindMixedType(const FieldType* type) {
    static const MixedType all[] = {
        {&FieldTypeOf<float>(), Mix<float>, 0}, {&FieldTypeOf<double>(), Mix<double>, 0},
        {&FieldTypeOf<vec2>(), Mix<vec2>, 2},   {&FieldTypeOf<vec3>(), Mix<vec3>, 3},
        {&FieldTypeOf<vec4>(), Mix<vec4>, 4},   {&FieldTypeOf<quat>(), MixTurns, 0}};
    const auto found = std::find_if(std::begin(all), std::end(all),
                                    [&](const MixedType& known) { return known.type == type; });
    return found == std::end(all) ? nullptr : found;
}

/// "x" or "r" is 0; -1 for anything else.
int AxisOf(std::string_view name) {
    if (name.size() != 1) return -1;
    // Both spellings share one search: "b" is found at 6, and 6 % 4 is 2, the same axis as "z".
    // Whether the type has that axis is for the caller to check.
    const size_t place = std::string_view("xyzwrgba").find(name[0]);
    return place == std::string_view::npos ? -1 : static_cast<int>(place % 4);
}

}  // namespace

// A track that finds no value is left out, and the others still play. The targets point into the
// clip's tracks, which the shared pointer keeps alive.
BoundClip::BoundClip(Object& root, std::shared_ptr<const AnimationClip> bound, Faults& faults)
    : clip(std::move(bound)) {
    for (const AnimationTrack& track : clip->Tracks()) {
        Target target{&track};
        if (!Find(target, root)) {
            faults.push_back({clip->File(), track.line,
                              "\"" + root.FullPath() + "\" has no value \"" + track.path + "\" to move"});
            continue;
        }
        const MixedType* mixed = FindMixedType(target.type);
        target.mix = mixed ? mixed->mix : nullptr;
        // Must follow Find, which settles the type that the keys are read as.
        target.values = &track.ValuesAs(*target.type, clip->File(), faults);
        targets.push_back(std::move(target));
    }
}

bool BoundClip::Find(Target& target, Object& root) const {
    const NamedValue value = FindValue(root, target.track->path);
    if (!value.object || value.isAmbiguous) return false;
    target.object = value.object;
    target.component = value.component;

    const size_t dot = value.name.find('.');
    const std::string_view name = value.name.substr(0, dot);
    if (value.component) {
        const FieldList::Field* field = value.component->Class().fields().Find(name);
        if (!field) {
            // "MeshRenderer._Alpha" is a value of the material's shader.
            target.part = Part::MaterialValue;
            target.type = &FieldTypeOf<float>();
            target.materialValue = ShaderValueId(std::string(name));
            // Show casts to Visible without a check, relying on this one.
            return name.starts_with('_') && dynamic_cast<Visible*>(value.component);
        }
        target.type = field->type;
        // This raw address is good only while the component exists, so Target::Show asks IsThere
        // before using it.
        target.field = reinterpret_cast<char*>(value.component) + field->offset;
    } else if (name == "active") {
        target.part = Part::Active;
        target.type = &FieldTypeOf<bool>();
    } else {
        if (name != "position" && name != "rotation" && name != "scale") return false;
        target.part = name == "position" ? Part::Position : name == "rotation" ? Part::Rotation : Part::Scale;
        target.type = &FieldTypeOf<vec3>();
    }
    if (dot == std::string_view::npos) return true;

    // Looked up before the type is narrowed to float, since the whole type knows its number of
    // axes. "position.y" gives axis 1, below 3, and passes; "position.w" gives 3 and fails.
    const MixedType* mixed = FindMixedType(target.type);
    target.axis = AxisOf(value.name.substr(dot + 1));
    target.type = &FieldTypeOf<float>();
    return mixed && target.axis >= 0 && target.axis < mixed->axes;
}

void BoundClip::Restart() {
    for (Target& target : targets) target.shown = -1;
}

bool BoundClip::IsWhole() const { return std::ranges::all_of(targets, &Target::IsThere); }

void BoundClip::Show(float time) {
    for (Target& target : targets) target.Show(time);
}

void BoundClip::Target::Show(float time) {
    if (!IsThere()) return;
    const auto& keys = track->keys;
    // Finds the first key later than the time. With keys at 0, 1 and 2, the time 1.5 gives the key
    // at 2 as next and the one at 1 as key. Before the first key, the maximum keeps the index at
    // 0, so that key's value holds from the start.
    const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float t, const AnimationKey& key) { return t < key.time; });
    const int key = std::max(static_cast<int>(next - keys.begin()) - 1, 0);
    const bool standsStill = !mix || next == keys.begin() || next == keys.end();
    if (standsStill && shown == key) return;
    // While the value moves this is -1, so the key it comes to rest on is written once more.
    shown = standsStill ? key : -1;

    float way = 0;
    const float start = keys[key].time;
    // The curve belongs to the key ahead. Keys at 1 and 3 with a linear curve give 0.5 / 2 = 0.25
    // at time 1.5. The duration can't be 0 here, since next is later than the time and the time is
    // past start.
    if (!standsStill && time > start) way = next->easing(time - start, 0, 1, next->time - start);
    // The old value is passed in, since a track may move only one axis of it.
    const auto changed = [&](auto value) {
        Write(&value, key, way);
        return value;
    };
    switch (part) {
        case Part::Field:
            Write(field, key, way);
            // The field was written behind the component's back, so it is told afterwards.
            component->OnAnimated();
            return;
        case Part::MaterialValue:
            static_cast<Visible&>(*component).OwnMaterial().SetValue(materialValue, changed(0.0f));
            return;
        case Part::Active:
            object->SetActive(changed(true));
            return;
        case Part::Position:
            object->SetLocalPosition(changed(object->LocalPosition()));
            return;
        case Part::Rotation: {
            // Interpolates the angles as written, not as a quaternion: 0 to 360 degrees is a full turn.
            const vec3 degrees = axis < 0 ? vec3(0) : ToEuler(object->LocalRotation());
            object->SetLocalRotation(FromEuler(changed(degrees)));
            return;
        }
        case Part::Scale:
            object->SetLocalScale(changed(object->LocalScale()));
            return;
    }
}

void BoundClip::Target::Write(void* value, int key, float way) const {
    // Steps to one float within the vector; Find has already set the type to float to match.
    if (axis >= 0) value = static_cast<float*>(value) + axis;
    const void* from = (*values)[key].get();
    // A way other than 0 arises only between two keys and with a mixer, so neither key + 1 nor mix
    // needs a check.
    if (way != 0) return mix(value, from, (*values)[key + 1].get(), way);
    FieldCopier copier;
    type->Copy(value, from, copier);
}

}  // namespace engine
