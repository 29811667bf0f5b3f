/*
 * Assembles a ship from pooled objects and takes it apart again. PutPartsOn goes through the
 * places of a ship; for each, GetShipPart creates the chosen part and has it painted as soon as
 * its material is loaded, and PutOn attaches it. Calling EnsurePlayerShipAssets beforehand lets
 * the painting happen at once. The functions keep no state of their own: the choices come from the
 * managers, and the ship of the fight from Destructible::Player.
 */
#include "combat/ship/PlayerShipHelper.h"

#include "combat/abilities/AbilityManager.h"
#include "combat/ship/PlayerShip.h"
#include "core/assets/AssetCache.h"
#include "core/config/ship/PlayerShipConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/graphics/Visible.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"

using engine::Object;
using engine::Ref;

namespace velmora::PlayerShipHelper {

namespace {

// A place that isn't listed here gets no part, and its colour isn't loaded in advance.
constexpr ShipPartType kPlaces[] = {ShipPartType::Cockpit, ShipPartType::Jet, ShipPartType::Wing,
                                    ShipPartType::Trail,   ShipPartType::MG,  ShipPartType::Missile};

// Callers must expect null and treat it as an empty place.
const ShipPartConfig* FittedPart(ShipPartType type) {
    return ShipPartManager::Instance().GetById(ShipManager::Instance().GetAssignedShipPart(type));
}

WeakMaterialReference FittedPaintOf(const ShipPartConfig& part) {
    return PaintOf(part, ShipManager::Instance().GetAssignedColorStyle(part.Type));
}

/// Creates the part that the player has chosen for this place, in its colour; null when there is none.
Object* GetShipPart(ShipPartType type, ShipLight light) {
    const ShipPartConfig* part = FittedPart(type);
    if (!part) return nullptr;
    const ShipPartManager& parts = ShipPartManager::Instance();
    // A part without a template of its own borrows that of the default part for the same place,
    // but is still painted in its own colours.
    const auto source = part->Template ? part->Template : parts.GetPrefetchable(parts.GetDefaultPartId(type));
    if (!source) return nullptr;
    const Object& original = source->Root();
    // The offset stored in the template's root becomes the new object's position, which PutOn then
    // turns into the place on the ship.
    const Ref<Object> object =
        PooledObjectManager::Instance().GetObject(source, original.LocalPosition(), original.LocalRotation());
    if (!object) return nullptr;
    const WeakMaterialReference paint = FittedPaintOf(*part);
    // The lambda holds copies, because it runs after this function has returned if the material
    // must be loaded first.
    AssetCache::Instance().Ensure(
        paint, engine::Callback<>::Do(object.Get(), [=] { Paint(*object, paint, light); }));
    return object.Get();
}

/// After its death the ship is in its pool already, and so are abilities that are still its children.
void ReleaseUnlessIdle(Object& object) {
    // Objects without a Prefetchable don't come from a pool and are left alone.
    const auto* pooled = object.Get<Prefetchable>();
    if (pooled && !pooled->IsIdle()) PooledObjectManager::Instance().ReleaseObject(object);
}

}  // namespace

velmora::PlayerShip* PlayerShip() {
    const auto& body = Destructible::Player;
    return body ? body->Get<velmora::PlayerShip>() : nullptr;
}

std::vector<AnyWeakReference> GetShipAssets() {
    std::vector<AnyWeakReference> paints;
    // Empty places add nothing, so an index in the result doesn't tell the place.
    for (const ShipPartType type : kPlaces)
        if (const ShipPartConfig* part = FittedPart(type)) paints.push_back(FittedPaintOf(*part));
    return paints;
}

void EnsurePlayerShipAssets(engine::Callback<> callback) {
    AssetCache::Instance().Ensure(GetShipAssets(), std::move(callback));
}

velmora::PlayerShip* CreatePlayerShip() {
    const PlayerShipConfig* config = ShipManager::Instance().ShipConfig();
    auto* ship =
        PooledObjectManager::Instance().GetObject<velmora::PlayerShip>(config ? config->Template : nullptr);
    if (!ship) return nullptr;
    PutPartsOn(ship->PartContainer(), ShipLight::Space);
    AbilityManager::Instance().ResetAbilities();
    return ship;
}

void DestroyPlayerShip(velmora::PlayerShip& ship) {
    // The parts go first, while they are still children of the ship; afterwards the ship can
    // return to its pool without them.
    ReleaseParts(ship.PartContainer());
    ReleaseUnlessIdle(ship.Owner());
}

// ---- for all classes that show the ship ----

void PutPartsOn(Object& ship, ShipLight light) {
    for (const ShipPartType type : kPlaces)
        if (Object* part = GetShipPart(type, light)) PutOn(*part, ship);
}

void PutOn(Object& part, Object& ship) {
    // Both must be read before SetParent, since world values depend on the parent. A part at (0,
    // 1, 2) gets the local position (0, 1, 2); on an unrotated, unscaled ship at (5, 0, 0) it then
    // appears at (5, 1, 2).
    const engine::vec3 place = part.Position();
    const engine::quat turn = part.Rotation();
    part.SetParent(&ship);
    part.SetLocalPosition(place);
    part.SetLocalRotation(turn);
    part.SetLayer(ship.Layer());
}

WeakMaterialReference PaintOf(const ShipPartConfig& part, ShipColorStyle style) {
    const auto paint = part.ColorMapping.GetMaterial(style);
    // The default isn't checked again, so the result can be unassigned when that is missing too.
    return paint.IsAssigned() ? paint : part.ColorMapping.GetMaterial(part.DefaultStyle);
}

void Paint(Object& part, const WeakMaterialReference& paint, ShipLight light) {
    auto* renderer = part.GetInChildren<engine::MeshRenderer>();
    const auto material = AssetCache::Instance().GetObject(paint);
    if (!renderer || !material) return;
    renderer->SetSharedMaterial(material);
    engine::Material& own = renderer->OwnMaterial();
    // Set for both kinds of light, since a part from the pool may have been shown in the other one
    // before.
    own.SetKeyword("AMBIENT_ON", light == ShipLight::Menu);
    if (light == ShipLight::Menu) own.Outline /= 2;  // the ship is larger there
}

void ReleaseParts(Object& ship) {
    // Releasing a part can change the ship's list of children, so the loop runs over a copy. The
    // references are checked again in case an earlier release has removed an object.
    std::vector<Ref<Object>> all;
    for (const auto& part : ship.Children()) all.emplace_back(part.get());
    for (const Ref<Object>& part : all)
        if (part) ReleaseUnlessIdle(*part);
}

}  // namespace velmora::PlayerShipHelper
