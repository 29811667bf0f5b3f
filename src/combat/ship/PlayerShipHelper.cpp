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

constexpr ShipPartType kPlaces[] = {ShipPartType::Cockpit, ShipPartType::Jet, ShipPartType::Wing,
                                    ShipPartType::Trail,   ShipPartType::MG,  ShipPartType::Missile};

const ShipPartConfig* FittedPart(ShipPartType type) {
    return ShipPartManager::Instance().GetById(ShipManager::Instance().GetAssignedShipPart(type));
}

/// A part that doesn't come in the player's colour has its standard one.
WeakMaterialReference PaintOf(const ShipPartConfig& part) {
    const auto paint =
        part.ColorMapping.GetMaterial(ShipManager::Instance().GetAssignedColorStyle(part.Type));
    return paint.IsAssigned() ? paint : part.ColorMapping.GetMaterial(part.DefaultStyle);
}

void Paint(Object& object, const WeakMaterialReference& paint) {
    const Ref<engine::MeshRenderer> renderer = object.GetInChildren<engine::MeshRenderer>();
    if (!renderer || !paint.IsAssigned()) return;
    AssetCache::Instance().Ensure(paint, engine::Callback<>::Do(renderer.Get(), [renderer, paint] {
                                      const auto material = AssetCache::Instance().GetObject(paint);
                                      if (!material) return;
                                      renderer->SetSharedMaterial(material);
                                      // A ship in the menus shares the colours, but not the dark of space.
                                      renderer->OwnMaterial().SetKeyword("AMBIENT_ON", false);
                                  }));
}

/// At the place on the ship that it has in the world now.
void PutOn(Object& part, Object& ship) {
    const engine::vec3 place = part.Position();
    const engine::quat turn = part.Rotation();
    part.SetParent(&ship);
    part.SetLocalPosition(place);
    part.SetLocalRotation(turn);
}

}  // namespace

velmora::PlayerShip* PlayerShip() {
    const auto& body = Destructible::Player;
    return body ? body->Get<velmora::PlayerShip>() : nullptr;
}

std::vector<AnyWeakReference> GetShipAssets() {
    std::vector<AnyWeakReference> paints;
    for (const ShipPartType type : kPlaces)
        if (const ShipPartConfig* part = FittedPart(type)) paints.push_back(PaintOf(*part));
    return paints;
}

void EnsurePlayerShipAssets(engine::Callback<> callback) {
    AssetCache::Instance().Ensure(GetShipAssets(), std::move(callback));
}

velmora::PlayerShip* CreatePlayerShip() {
    const PlayerShipConfig* config = ShipManager::Instance().ShipConfig();
    Object* object = PooledObjectManager::Instance().GetObject(config ? config->Template : nullptr);
    auto* ship = object ? object->Get<velmora::PlayerShip>() : nullptr;
    if (!ship) return nullptr;
    for (const ShipPartType type : kPlaces)
        if (Object* part = GetShipPart(type)) PutOn(*part, ship->PartContainer());
    AbilityManager::Instance().ResetAbilities();
    return ship;
}

void DestroyPlayerShip(velmora::PlayerShip& ship) {
    std::vector<Ref<Object>> all;
    for (const auto& part : ship.PartContainer().Children()) all.emplace_back(part.get());
    all.emplace_back(&ship.Owner());
    for (const Ref<Object>& object : all) {
        // After its death the ship sleeps already, and so do abilities that it doesn't use.
        const auto* pooled = object ? object->Get<Prefetchable>() : nullptr;
        if (pooled && !pooled->IsIdle()) PooledObjectManager::Instance().ReleaseObject(*object);
    }
}

Object* GetShipPart(ShipPartType type) {
    const ShipPartConfig* part = FittedPart(type);
    if (!part) return nullptr;
    const ShipPartManager& parts = ShipPartManager::Instance();
    const auto source = part->Template ? part->Template : parts.GetPrefetchable(parts.GetDefaultPartId(type));
    if (!source) return nullptr;
    const Object& original = source->Root();
    Object* object =
        PooledObjectManager::Instance().GetObject(source, original.LocalPosition(), original.LocalRotation());
    if (object) Paint(*object, PaintOf(*part));
    return object;
}

}  // namespace velmora::PlayerShipHelper
