#pragma once

// A part of the ship that the player collects in fragments: a wing, a cockpit, a jet.

#include "core/HasUUID.h"
#include "core/assets/WeakReference.h"
#include "core/config/ship/ShipPartModifierList.h"
#include "core/texts/LocalizableTextProperty.h"
#include "core/time/GameTiming.h"
#include "engine/Record.h"
#include "engine/Template.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

/// The part's material in each colour style, in the order of ShipColorStyle.
struct ShipPartColorMapping {
    std::vector<WeakMaterialReference> MappedMaterials;
    int32_t DataVersion = 0;

    void Fields(auto& f) { f(FIELDS(MappedMaterials, DataVersion)); }
    std::vector<AnyWeakReference> GetWeakReferences() const {
        return {MappedMaterials.begin(), MappedMaterials.end()};
    }
    /// An empty reference for a colour that the part doesn't have.
    WeakMaterialReference GetMaterial(ShipColorStyle style) const {
        const auto index = static_cast<size_t>(style);
        return index < MappedMaterials.size() ? MappedMaterials[index] : WeakMaterialReference();
    }
};

class ShipPartConfig : public engine::Record, public HasUUID, public IHasWeakReference {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    const std::string& GetUUID() const override { return Id; }
    /// All colours, then the icon.
    std::vector<AnyWeakReference> GetWeakReferences() const override;

    bool IsDateEnabled(engine::DateTime time) const { return DropEnabledDate.GetDateTime() < time; }

    std::string Id;
    ShipPartType Type{};
    ShipPartRarity Rarity{};
    bool IsDefault = false;  // every ship starts with it
    int32_t Order = 0;
    int32_t NeededUnlocked = 0;    // parts of this kind and rarity that must be there before it drops
    GameDateTime DropEnabledDate;  // drops only after this date
    WeakSpriteReference PartIcon;
    std::shared_ptr<engine::Template> Template;
    ShipPartModifierList Modifier;
    ShipColorStyle DefaultStyle{};
    ShipPartColorMapping ColorMapping;
    LocalizableTextProperty Name;
};

}  // namespace velmora
