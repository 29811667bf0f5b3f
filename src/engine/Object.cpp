/*
 * Builds object trees, brings them into the world, switches them on and off, and works out where
 * they are. A new tree is inserted below its parent first, then enters the world, which hands out
 * layers and component orders, then gets its creation hooks, and is activated last. Matrices are
 * computed when read: a move marks a subtree as outdated, and the next read refreshes the matrix
 * together with its parents'. The last part converts vectors, colours, rotations and object paths
 * from JSON, and has the rotation math.
 */
#include "engine/Object.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/Log.h"
#include "engine/World.h"
#include "engine/contacts/Collider.h"

namespace engine {

namespace {

std::vector<std::string>& LayerNames() {
    static std::vector<std::string> names{"Default"};
    return names;
}

// Raised before use, so the first object gets id 1.
uint64_t lastId = 0;

/// A list of components for one pass over a tree. Passes can be nested; the lists keep their memory, so that
/// switching pooled objects on and off allocates nothing.
class Pass {
public:
    // Takes the list that belongs to the current depth, or adds one when nesting gets this deep
    // for the first time. Passes have to end in the reverse order of their start, or two of them
    // would share a list.
    Pass() : list(lists.size() > depth ? lists[depth] : lists.emplace_back(new std::vector<Component*>)) {
        ++depth;
        list->clear();
    }
    ~Pass() { --depth; }
    Pass(const Pass&) = delete;
    Pass& operator=(const Pass&) = delete;
    std::vector<Component*>& operator*() { return *list; }

private:
    static inline std::vector<std::shared_ptr<std::vector<Component*>>> lists;
    static inline size_t depth = 0;
    std::shared_ptr<std::vector<Component*>> list;
};

}  // namespace

void Layers::Define(std::vector<std::string> names) {
    // Puts "Default" at index 0, which is also the layer number a new object starts with.
    names.insert(names.begin(), "Default");
    if (names.size() > 32) LogError("more than 32 layers");
    LayerNames() = std::move(names);
}

int Layers::Id(std::string_view name) {
    const auto& names = LayerNames();
    const auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

// Sets the bit of each known layer and skips unknown names. With "Enemy" defined first, its id is
// 1, so {"Default", "Enemy"} gives 1 | 2 = 3.
uint32_t Layers::Mask(std::initializer_list<std::string_view> names) {
    uint32_t mask = 0;
    for (const std::string_view name : names)
        if (const int id = Id(name); id >= 0) mask |= 1u << id;
    return mask;
}

uint32_t Layers::Mask(const std::vector<std::string>& names) {
    uint32_t mask = 0;
    for (const std::string& name : names) mask |= Mask({name});
    return mask;
}

Object::Object(std::string name) : name(std::move(name)), id(++lastId) {}
Object::~Object() = default;

Object& Object::Create(std::string name, Object* parent) {
    World& world = World::Current();
    Object& object = (parent ? *parent : world.top).Insert(std::make_unique<Object>(std::move(name)));
    object.EnterWorld(world);
    object.RefreshActive();
    return object;
}

Object& Object::Instantiate(Object* parent, bool startActive) const {
    World& world = World::Current();
    FieldCopier copier;
    std::unique_ptr<Object> copy = Copy(copier);
    // Changes the root of the copy only; children keep their own setting from the source.
    copy->activeSelf = startActive;
    Object& object = (parent ? *parent : world.top).Insert(std::move(copy));
    object.EnterWorld(world);
    // Needs the world and the orders set by EnterWorld, and comes before RefreshActive so that
    // OnCreate precedes activation.
    object.RunCreationHooks();
    object.RefreshActive();
    return object;
}

// Works in two passes: CopyTree makes and registers all copies, then CopyFields fills them. In a
// single pass, a reference to an object later in the tree would find no copy to point to.
std::unique_ptr<Object> Object::Copy(FieldCopier& copier) const {
    std::unique_ptr<Object> copy = CopyTree(copier);
    CopyFields(*copy, copier);
    return copy;
}

std::unique_ptr<Object> Object::CopyTree(FieldCopier& copier) const {
    // The copy gets an id of its own. World, placement and the active flag stay at their defaults
    // until the copy is put to use.
    auto copy = std::make_unique<Object>(name);
    copier.Add(this, copy.get());
    copy->origin = origin;
    copy->layer = layer;
    copy->activeSelf = activeSelf;
    copy->position = position;
    copy->rotation = rotation;
    copy->scale = scale;
    for (const auto& component : components) {
        auto& made = copy->components.emplace_back(component->info->makeComponent());
        made->owner = copy.get();
        made->enabled = component->enabled;
        copier.Add(component.get(), made.get());
    }
    for (const auto& child : children) copy->Insert(child->CopyTree(copier));
    return copy;
}

void Object::CopyFields(Object& copy, FieldCopier& copier) const {
    // Pairs source and copy by index, which works because CopyTree adds components and children in
    // the source's order.
    for (size_t i = 0; i < components.size(); ++i) {
        const ClassInfo& info = *components[i]->info;
        info.fields().Copy(copy.components[i].get(), components[i].get(), copier);
        info.afterLoading(*copy.components[i]);
    }
    for (size_t i = 0; i < children.size(); ++i) children[i]->CopyFields(*copy.children[i], copier);
}

std::string Object::FullPath() const { return IsAtTop() ? name : parent->FullPath() + "/" + name; }

// ---- the tree ----

bool Object::IsAtTop() const { return !parent || (parent->world && parent == &parent->world->top); }

Object& Object::Insert(std::unique_ptr<Object> child, size_t index) {
    Object& object = *child;
    object.parent = this;
    // The default index is the largest size_t, so it is cut to the end of the list and the child
    // is appended.
    index = std::min(index, children.size());
    children.insert(children.begin() + static_cast<std::ptrdiff_t>(index), std::move(child));
    if (object.placement) object.placement->OnTreeChanged();
    return object;
}

// Needs a parent. The pointer is moved out before the erase, which would otherwise delete the
// object.
std::unique_ptr<Object> Object::TakeFromParent() {
    auto& siblings = parent->children;
    const auto place = siblings.begin() + SiblingIndex();
    std::unique_ptr<Object> self = std::move(*place);
    siblings.erase(place);
    if (parent->placement) parent->placement->OnTreeChanged();
    parent = nullptr;
    return self;
}

void Object::SetParent(Object* newParent, bool keepPlace) {
    // Without a new parent the world's root is the target; a template has no world, so the call
    // then does nothing.
    Object* target = newParent ? newParent : (world ? &world->top : nullptr);
    // Moving below itself or one of its own descendants would make the tree a loop.
    if (!target || target == parent || target->IsBelow(*this)) return;
    const auto wholeScale = [](const Object* object) {
        vec3 product(1);
        for (; object; object = object->parent) product *= object->scale;
        return product;
    };
    // Read before the move, because these values depend on the old parents.
    const vec3 place = Position(), size = wholeScale(this);
    const quat turn = Rotation();
    const vec2 extent = keepPlace && placement ? placement->Size() : vec2(0);
    target->Insert(TakeFromParent());
    MarkMoved();
    if (keepPlace) {
        SetPosition(place);
        SetRotation(turn);
        // Keeps the product of scales, axis by axis: an own scale of 3 below a parent of 2 makes
        // 6, so below a parent of 4 it becomes 1.5. Where the new parents' product is 0, the own
        // scale stays, as dividing is impossible.
        const vec3 around = wholeScale(parent);
        for (int i = 0; i < 3; ++i)
            if (around[i] != 0) scale[i] = size[i] / around[i];
        MarkTurned();
        if (placement) placement->SetSize(extent);
    }
    // The new parent may be on where the old one was off, or the other way round.
    if (world) RefreshActive();
}

int Object::SiblingIndex() const {
    if (!parent) return 0;
    const auto& siblings = parent->children;
    const auto self = std::find_if(siblings.begin(), siblings.end(),
                                   [this](const auto& child) { return child.get() == this; });
    return static_cast<int>(self - siblings.begin());
}

// The index counts the siblings without this object, which is taken out first: in A, B, C, index 2
// for A gives B, C, A. The parent is kept in a reference because TakeFromParent clears the
// pointer.
void Object::SetSiblingIndex(int index) {
    if (!parent) return;
    Object& sameParent = *parent;
    sameParent.Insert(TakeFromParent(), static_cast<size_t>(std::max(index, 0)));
}

bool Object::IsBelow(const Object& other) const {
    for (const Object* object = this; object; object = object->parent)
        if (object == &other) return true;
    return false;
}

Object* Object::Find(std::string_view path) {
    Object* at = this;
    // The top object is where the search starts, so its name isn't part of the path: from
    // Menu/Panel/Buy, "/Panel" finds the Panel below Menu.
    if (path.starts_with('/')) {
        while (!at->IsAtTop()) at = at->parent;
        path.remove_prefix(1);
    }
    // Takes one step per turn: "Panel/Buy" gives "Panel" and leaves "Buy", which then leaves
    // nothing. A step that finds no object sets the result to null and ends the loop.
    while (at && !path.empty()) {
        const size_t slash = path.find('/');
        const std::string_view step = path.substr(0, slash);
        path = slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
        if (step == "." || step.empty()) continue;
        if (step == "..") {
            at = at->parent;
            continue;
        }
        const auto& below = at->children;
        const auto child =
            std::find_if(below.begin(), below.end(), [&](const auto& c) { return c->name == step; });
        at = child == below.end() ? nullptr : child->get();
    }
    return at;
}

// ---- life ----

Component& Object::Add(const ClassInfo& info) {
    // A needed component is added first and so gets the lower order. Only the exact class counts
    // as being there, since the class infos are compared by address.
    if (info.needs) {
        const ClassInfo& needed = info.needs();
        const bool isThere = std::any_of(components.begin(), components.end(),
                                         [&](const auto& other) { return other->info == &needed; });
        if (!isThere) Add(needed);
    }
    Component& component = *components.emplace_back(info.makeComponent());
    component.owner = this;
    // In a template no hook runs; EnterWorld and RunCreationHooks do the rest for a copy in the
    // world.
    if (!world) return component;
    component.order = ++world->lastOrder;
    // Set before the hook, so that a creation pass reaching this component skips it.
    component.created = true;
    component.OnCreate();
    component.RefreshActive();
    return component;
}

// Goes from parents to children, so an inherited layer travels down: below a parent on layer 3, a
// whole branch on layer 0 ends up on 3. Component orders likewise rise from parents to children.
void Object::EnterWorld(World& entered) {
    world = &entered;
    if (layer == 0 && parent) layer = parent->layer;
    for (const auto& component : components) component->order = ++entered.lastOrder;
    for (const auto& child : children) child->EnterWorld(entered);
}

void Object::RunCreationHooks() {
    // A hook may move objects around, so the list is made first.
    Pass pass;
    ForEachInChildren<Component>([&](Component& component) { (*pass).push_back(&component); });
    for (Component* component : *pass) {
        if (component->created) continue;
        component->created = true;
        component->OnCreate();
    }
}

void Object::SetActive(bool on) {
    if (activeSelf == on) return;
    activeSelf = on;
    if (world) RefreshActive();
}

// Sets the flags of the whole subtree before any component is refreshed, so that hooks see the
// final state of all objects. An object without a parent counts as inactive.
void Object::RefreshActive() {
    Pass pass;
    SetActiveFlags(parent && parent->active, *pass);
    for (Component* component : *pass) component->RefreshActive();
}

void Object::SetActiveFlags(bool parentActive, std::vector<Component*>& changed) {
    const bool now = parentActive && activeSelf;
    if (now != active) {
        active = now;
        // Switching on or off counts as a move, so the matrix is computed anew and MoveCount can
        // change.
        MarkMoved();
    }
    for (const auto& component : components)
        if (component->active != (now && component->enabled)) changed.push_back(component.get());
    // A child that is off below a parent that is off is skipped, since nothing below it can
    // change.
    for (const auto& child : children)
        if (child->active || now) child->SetActiveFlags(now, changed);
}

// Flags the whole subtree at once, but hands only its root to the world. A second call does
// nothing, nor does a call on a template.
void Object::Destroy() {
    if (doomed || !world) return;
    MarkDoomed();
    world->doomedObjects.emplace_back(this);
}

// Only for an object in a world, which is used without a check.
void Object::DeactivateForReuse() {
    world->StopRoutinesBelow(*this);
    SetActive(false);
    ForEachInChildren<Component>([](Component& component) { component.started = false; });
}

void Object::MarkDoomed() {
    doomed = true;
    for (const auto& component : components) component->doomed = true;
    for (const auto& child : children) child->MarkDoomed();
}

void Object::KeepAcrossScenes() { keepAcrossScenes = true; }

// ---- place ----

void Object::MarkMoved() {
    // When this matrix is outdated already, so are those of all children.
    if (matrixIsOld) return;
    matrixIsOld = true;
    ++moves;
    for (const auto& child : children) child->MarkMoved();
}

// Refreshes the parents first. This keeps the rule that a current matrix has current ones above
// it, on which the early return in MarkMoved rests.
const mat4& Object::CurrentMatrix() const {
    if (!matrixIsOld) return matrix;
    // Applied to a point from right to left: scale, rotation, then position.
    matrix = glm::scale(glm::translate(mat4(1), position) * glm::mat4_cast(rotation), scale);
    if (parent) matrix = parent->CurrentMatrix() * matrix;
    matrixIsOld = false;
    return matrix;
}

vec3 Object::ToLocal(const vec3& world) const {
    const vec3 local(glm::inverse(Matrix()) * vec4(world, 1));
    // One check on the sum is enough: an infinite or NaN coordinate makes it infinite or NaN, even
    // when two infinities cancel.
    return std::isfinite(local.x + local.y + local.z) ? local : vec3(0);
}

quat Object::Rotation() const { return parent ? parent->Rotation() * rotation : rotation; }

void Object::SetPosition(const vec3& to) { SetLocalPosition(parent ? parent->ToLocal(to) : to); }

void Object::SetRotation(const quat& to) {
    // Solves parent * local = to for the local rotation.
    SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * to : to);
}

void Object::Teleport(const vec3& to) {
    SetPosition(to);
    // Comes after the move, and includes the children's colliders, since they moved along.
    ForEachInChildren<Collider>([](Collider& collider) { collider.RestartSweep(); });
}

// ---- fields ----

Object* FindReferenced(const Json& json, FieldReader& reader) {
    // Null is a valid empty reference and isn't reported, unlike a path that leads nowhere.
    if (json.Is(Json::Kind::Null)) return nullptr;
    if (!json.Is(Json::Kind::Text)) {
        reader.Report(json, "the path of an object belongs here");
        return nullptr;
    }
    Object* found = reader.node ? reader.node->Find(json.Text()) : nullptr;
    if (!found) reader.Report(json, "there is no object \"" + json.Text() + "\" from here");
    return found;
}

namespace {

// Changes the field only when the list holds exactly as many numbers as the vector; otherwise it
// reports and leaves the old value.
template <class Vector>
void ReadVector(Vector& field, const Json& json, FieldReader& reader) {
    constexpr size_t size = Vector::length();
    const auto& items = json.Items();
    if (items.size() != size ||
        !std::all_of(items.begin(), items.end(), [](const Json& i) { return i.IsNumber(); }))
        return reader.Report(json, std::to_string(size) + " numbers in [ ] belong here");
    for (size_t i = 0; i < size; ++i) field[static_cast<int>(i)] = static_cast<float>(items[i].Double());
}

template <class Vector>
Json WriteVector(const Vector& field) {
    Json list = Json::List();
    for (int i = 0; i < Vector::length(); ++i) list.Add(field[i]);
    return list;
}

}  // namespace

void FieldTraits<vec2>::Read(vec2& field, const Json& json, FieldReader& reader) {
    ReadVector(field, json, reader);
}
Json FieldTraits<vec2>::Write(const vec2& field) { return WriteVector(field); }
void FieldTraits<vec3>::Read(vec3& field, const Json& json, FieldReader& reader) {
    ReadVector(field, json, reader);
}
Json FieldTraits<vec3>::Write(const vec3& field) { return WriteVector(field); }
Json FieldTraits<vec4>::Write(const vec4& field) { return WriteVector(field); }

void FieldTraits<vec4>::Read(vec4& field, const Json& json, FieldReader& reader) {
    if (!json.Is(Json::Kind::Text)) return ReadVector(field, json, reader);
    if (const auto color = ParseColor(json.Text()))
        field = *color;
    else
        reader.Report(json, "a colour looks like \"#ff8000\" or \"#ff8000c0\"");
}

void FieldTraits<quat>::Read(quat& field, const Json& json, FieldReader& reader) {
    // Stays 0 when the list can't be read, so the field then becomes no rotation instead of
    // keeping its value.
    vec3 degrees(0);
    ReadVector(degrees, json, reader);
    field = FromEuler(degrees);
}
Json FieldTraits<quat>::Write(const quat& field) { return WriteVector(ToEuler(field)); }

std::optional<vec4> ParseColor(std::string_view text) {
    uint32_t value = 0;
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    const char* end = text.data() + text.size();
    // Parsing stops at the first character that isn't a hex digit, so "#ff80zz" doesn't reach the
    // end and is refused.
    if (std::from_chars(text.data() + 1, end, value, 16).ptr != end) return std::nullopt;
    // Adds full alpha: "#ff8000" becomes 0xff8000ff, which gives about (1, 0.5, 0, 1).
    if (text.size() == 7) value = value << 8 | 0xff;
    return vec4(value >> 24, value >> 16 & 0xff, value >> 8 & 0xff, value & 0xff) / 255.0f;
}

quat FromEuler(const vec3& degrees) {
    const vec3 angles = glm::radians(degrees);
    return glm::angleAxis(angles.y, vec3(0, 1, 0)) * glm::angleAxis(angles.x, vec3(1, 0, 0)) *
           glm::angleAxis(angles.z, vec3(0, 0, 1));
}

// Undoes FromEuler by reading the angles from the matrix, where m[column][row] puts -sin(x) at
// m[2][1]. Near x = 90 or 270 degrees, z is set to 0 and y takes the whole turn.
vec3 ToEuler(const quat& rotation) {
    const glm::mat3 m = glm::mat3_cast(rotation);
    // Rounding can push the value slightly past 1, for which asin gives NaN.
    const float sinX = std::clamp(-m[2][1], -1.0f, 1.0f);
    const bool straightUp = std::abs(sinX) > 0.99999f;  // gimbal lock: y and z turn about the same axis
    vec3 degrees = glm::degrees(
        vec3(std::asin(sinX), straightUp ? std::atan2(-m[0][2], m[0][0]) : std::atan2(m[2][0], m[2][2]),
             straightUp ? 0.0f : std::atan2(m[0][1], m[1][1])));
    // Brings negative angles into the positive range: -30 becomes 330.
    for (int i = 0; i < 3; ++i)
        if (degrees[i] < 0) degrees[i] += 360;
    return degrees;
}

// Builds three perpendicular axes of length 1 and turns them into a rotation. A direction of
// almost no length gives no rotation, as it can't be normalized.
quat LookRotation(const vec3& forward, const vec3& up) {
    if (glm::dot(forward, forward) < 1e-12f) return quat(1, 0, 0, 0);
    const vec3 z = glm::normalize(forward);
    vec3 x = glm::cross(up, z);
    // With up along the direction the cross product vanishes, so another side axis is chosen.
    // Looking along (0, 1, 0) with the default up gives x = (0, 0, 1).
    if (glm::dot(x, x) < 1e-12f) x = std::abs(z.x) < 0.9f ? glm::cross(vec3(1, 0, 0), z) : vec3(0, 1, 0);
    x = glm::normalize(x);
    return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

quat RotateTowards(const quat& from, const quat& to, float degrees) {
    // A quaternion and its negative are the same rotation, so abs picks the shorter way; min keeps
    // rounding from giving acos a value above 1.
    const float angle = glm::degrees(2 * std::acos(std::min(1.0f, std::abs(glm::dot(from, to)))));
    // With 90 degrees to go and 30 allowed, slerp goes a third of the way. Returning early also
    // avoids dividing by 0 when both rotations are equal and the limit isn't negative.
    return angle <= degrees ? to : glm::slerp(from, to, degrees / angle);
}

}  // namespace engine
