#pragma once

// An object has a name, a place in a tree, a place in space, and components that make it what it is. It
// belongs either to the world, where the hooks of its components run, or to a template, where none does.

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

#include <memory>
#include <string>
#include <vector>

#include "engine/Component.h"

namespace engine {

class World;

using glm::mat4;
using glm::quat;
using glm::vec2;
using glm::vec3;
using glm::vec4;

/// Layers decide what touches what and what a ray hits. The game names them once.
class Layers {
public:
    static void Define(std::vector<std::string> names);  // 32 at most; "Default" is always the first
    /// -1 for an unknown name.
    static int Id(std::string_view name);
    static uint32_t Mask(std::initializer_list<std::string_view> names);
    static uint32_t Mask(const std::vector<std::string>& names);
};

/// Computes an object's position within its parent, instead of the object itself. The interface's rectangles
/// do so: their position follows from their anchors and the parent's size.
class Placement {
public:
    /// Called before the object's position is read.
    virtual void UpdateLayout() const = 0;
    /// Called by Object::SetLocalPosition. Has to call Object::Put with the position that the object gets.
    virtual void MoveTo(const vec3& localPosition) = 0;
    /// Called when the object was rotated or scaled.
    virtual void OnTurned() = 0;
    /// Called when the object came to another parent or changed its place among its siblings, and when a
    /// child left it.
    virtual void OnTreeChanged() = 0;
    /// The object's size, which SetParent can keep in another parent.
    virtual vec2 Size() const = 0;
    virtual void SetSize(vec2 size) = 0;

protected:
    ~Placement() = default;
};

class Object final : public Living {
public:
    explicit Object(std::string name = {});
    ~Object() override;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    /// A new, active object in the current scene, or below a parent.
    static Object& Create(std::string name, Object* parent = nullptr);
    /// A copy of this whole tree in the world, with references pointing into the copy. An inactive copy runs
    /// no activation hooks until it is switched on.
    Object& Instantiate(Object* parent = nullptr, bool active = true) const;

    const std::string& Name() const { return name; }
    void SetName(std::string newName) { name = std::move(newName); }
    /// "Menu/Panel/Buy"
    std::string FullPath() const;
    uint64_t Id() const { return id; }
    /// An object without a layer of its own takes over its parent's when it is created.
    int Layer() const { return layer; }
    void SetLayer(int newLayer) { layer = newLayer; }

    /// What this object was made from, for messages: a template's path.
    const std::string& Origin() const { return origin; }
    void SetOrigin(std::string path) { origin = std::move(path); }

    // -- the tree --
    Object* Parent() const { return parent; }
    /// Whether it is a template's root, or at the top of the scene, where the parent is the world's own root.
    bool IsAtTop() const;
    const std::vector<std::unique_ptr<Object>>& Children() const { return children; }
    /// Moves below another object, or to the scene's top. Its place in the world can stay as it is.
    void SetParent(Object* newParent, bool keepPlace = false);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);          // clamped: 0 is first, a large number last
    bool IsBelow(const Object& other) const;  // also true for itself
    /// "Panel/Buy" from here, ".." is the parent, "/" starts at the top, "" or "." is this one.
    Object* Find(std::string_view path);

    // -- switched on or off --
    void SetActive(bool on);
    bool IsActiveSelf() const { return activeSelf; }
    /// Active together with all its parents.
    bool IsActive() const { return active; }

    // -- components, by class or by interface, in the order they were authored, parents first --
    template <class T>
    T& Add() {
        return static_cast<T&>(Add(ComponentClass<T>()));
    }
    Component& Add(const ClassInfo& info);
    template <class T>
    T* Get() const {
        for (const auto& component : components)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T>
    T* GetInParents() const {  // starts with this object
        for (const Object* object = this; object; object = object->parent)
            if (T* found = object->Get<T>()) return found;
        return nullptr;
    }
    template <class T>
    T* GetInChildren(bool inactiveToo = false) const {  // starts with this object
        if (T* found = Get<T>()) return found;
        for (const auto& child : children) {
            if (IsGone(*child) || (!inactiveToo && !child->activeSelf)) continue;
            if (T* found = child->GetInChildren<T>(inactiveToo)) return found;
        }
        return nullptr;
    }
    template <class T, class F>
    void ForEachInChildren(F&& visit, bool inactiveToo = true) const {  // starts with this object
        for (size_t i = 0; i < components.size(); ++i)
            if (auto* found = dynamic_cast<T*>(components[i].get())) visit(*found);
        for (size_t i = 0; i < children.size(); ++i)
            if (!IsGone(*children[i]) && (inactiveToo || children[i]->activeSelf))
                children[i]->ForEachInChildren<T>(visit, inactiveToo);
    }
    template <class T>
    std::vector<T*> GetAllInChildren(bool inactiveToo = true) const {
        std::vector<T*> all;
        ForEachInChildren<T>([&](T& found) { all.push_back(&found); }, inactiveToo);
        return all;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

    // -- place in space; y is up, z forward --
    const vec3& LocalPosition() const {
        if (placement) placement->UpdateLayout();
        return position;
    }
    const quat& LocalRotation() const { return rotation; }
    const vec3& LocalScale() const { return scale; }
    void SetLocalPosition(const vec3& to) { placement ? placement->MoveTo(to) : Put(to); }
    void SetLocalRotation(const quat& to) { rotation = to, MarkTurned(); }
    void SetLocalScale(const vec3& to) { scale = to, MarkTurned(); }
    vec3 Position() const { return vec3(Matrix()[3]); }
    quat Rotation() const;
    void SetPosition(const vec3& to);
    void SetRotation(const quat& to);
    /// Moves without a collision sweep: nothing between the old and the new place is touched.
    void Teleport(const vec3& to);
    vec3 Forward() const { return Rotation() * vec3(0, 0, 1); }
    const mat4& Matrix() const {  // from this object to the world
        if (placement) placement->UpdateLayout();
        return CurrentMatrix();
    }
    vec3 ToWorld(const vec3& local) const { return vec3(Matrix() * vec4(local, 1)); }
    /// (0, 0, 0) when the object is scaled to 0, since its matrix then has no inverse.
    vec3 ToLocal(const vec3& world) const;
    /// Changes when this object's place in the world does. Read Matrix() or Position() each time, too: of
    /// several moves without such a read between them, only the first one counts.
    uint32_t MoveCount() const { return moves; }

    Placement* GetPlacement() const { return placement; }
    void SetPlacement(Placement* by) { placement = by; }
    /// Sets the position without asking the placement; only for the placement itself.
    void Put(const vec3& to) { position = to, MarkMoved(); }

    // -- the end --
    /// Marks the object and its children as destroyed. They are deleted at the end of the frame, and get no
    /// OnStart or OnUpdate before that.
    void Destroy();
    bool IsDestroyed() const { return doomed; }
    /// For pooled objects: switches the object off and stops its routines. When it is used again, OnStart
    /// runs again.
    void DeactivateForReuse();
    /// The object stays when the scene changes. Only for objects at the top.
    void KeepAcrossScenes();

private:
    friend class Component;
    friend class World;
    friend class NodeReader;

    bool IsGone(const Object& child) const { return child.doomed && !doomed; }

    /// A copy that belongs to no world yet.
    std::unique_ptr<Object> Copy(FieldCopier& copier) const;
    std::unique_ptr<Object> CopyTree(FieldCopier& copier) const;
    void CopyFields(Object& copy, FieldCopier& copier) const;
    std::unique_ptr<Object> TakeFromParent();
    Object& Insert(std::unique_ptr<Object> child, size_t index = static_cast<size_t>(-1));
    void EnterWorld(World& entered);
    void RunCreationHooks();
    void RefreshActive();
    void SetActiveFlags(bool parentActive, std::vector<Component*>& changed);
    void MarkDoomed();
    void MarkMoved();
    void MarkTurned() {
        MarkMoved();
        if (placement) placement->OnTurned();
    }
    const mat4& CurrentMatrix() const;

    std::string name;
    std::string origin;
    uint64_t id;
    Object* parent = nullptr;
    World* world = nullptr;
    std::vector<std::unique_ptr<Object>> children;
    std::vector<std::unique_ptr<Component>> components;
    int layer = 0;
    bool activeSelf = true;
    bool active = false;
    bool doomed = false;
    bool keepAcrossScenes = false;

    Placement* placement = nullptr;
    vec3 position{0};
    quat rotation{1, 0, 0, 0};
    vec3 scale{1};
    mutable mat4 matrix{1};
    mutable bool matrixIsOld = true;
    uint32_t moves = 0;
};

template <class T>
T* Component::Get() const {
    return owner->Get<T>();
}

// ---- more types of fields: references, vectors, colours and rotations ----

Object* FindReferenced(const Json& json, FieldReader& reader);

/// A reference to an object or to one of its components is written as the object's path, relative to the
/// object that holds the reference.
template <class T>
struct FieldTraits<Ref<T>> {
    static void Read(Ref<T>& field, const Json& json, FieldReader& reader) {
        field = nullptr;
        Object* object = FindReferenced(json, reader);
        if (!object) return;
        if constexpr (std::is_same_v<T, Object>)
            field = object;
        else
            field = object->Get<T>();
        if (!field) reader.Report(json, "\"" + json.Text() + "\" is of another kind");
    }
    static Json Write(const Ref<T>&) { return {}; }
    static void Copy(Ref<T>& to, const Ref<T>& from, FieldCopier& copier) {
        copier.hasLost |= from.IsLost();
        const T* target = from.Get();
        Living* copy = target ? copier.CopyOf(LivingOf(target)) : nullptr;
        if (copy)
            to = dynamic_cast<T*>(copy);
        else
            to = from;
    }
};

template <>
struct FieldTraits<vec2> : PlainFieldTraits<vec2> {
    static void Read(vec2& field, const Json& json, FieldReader& reader);
    static Json Write(const vec2& field);
};
template <>
struct FieldTraits<vec3> : PlainFieldTraits<vec3> {
    static void Read(vec3& field, const Json& json, FieldReader& reader);
    static Json Write(const vec3& field);
};
/// A colour with alpha: "#ff8000", "#ff8000c0", or four numbers.
template <>
struct FieldTraits<vec4> : PlainFieldTraits<vec4> {
    static void Read(vec4& field, const Json& json, FieldReader& reader);
    static Json Write(const vec4& field);
};
/// Three angles in degrees: turned about z first, then x, then y.
template <>
struct FieldTraits<quat> : PlainFieldTraits<quat> {
    static void Read(quat& field, const Json& json, FieldReader& reader);
    static Json Write(const quat& field);
};

/// Convert between a rotation and three angles in degrees, applied in the order above. ToEuler gives 0..360.
quat FromEuler(const vec3& degrees);
vec3 ToEuler(const quat& rotation);
/// Looks along a direction, with this side up.
quat LookRotation(const vec3& forward, const vec3& up = {0, 1, 0});
/// Turns on the shortest way, by at most that many degrees.
quat RotateTowards(const quat& from, const quat& to, float degrees);

/// "#rrggbb" or "#rrggbbaa"
std::optional<vec4> ParseColor(std::string_view text);

}  // namespace engine
