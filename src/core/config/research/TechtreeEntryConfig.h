#pragma once

// One thing to research, level by level. Each level costs minerals and time, may need other research first,
// and adds its value to what the entry improves.

#include "core/HasUUID.h"
#include "core/ItemTypes.h"
#include "core/TechtreeTypes.h"
#include "core/assets/WeakReference.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class TechtreeEntryConfig;
namespace transaction::db {
class Inventory;
class ShipData;
}  // namespace transaction::db

struct TechtreeParentsEntry {
    std::shared_ptr<TechtreeEntryConfig> Parent;
    int32_t Level = 0;  // that the parent must have reached

    void Fields(engine::FieldList& f);
};

struct TechtreeCostEntry {
    ConsumableItemType ItemType{};
    int32_t Amount = 0;

    void Fields(auto& f) { f.Required(FIELDS(ItemType, Amount)); }
};

struct TechtreeLevel {
    std::vector<TechtreeParentsEntry> Parents;
    std::vector<TechtreeCostEntry> Costs;
    TechtreeValueType ValueType = TechtreeValueType::Percent;
    double Value = 0;    // what this level adds; 0.05 is five percent
    float Duration = 0;  // seconds of research

    void Fields(engine::FieldList& f);
    /// Minutes are converted to seconds.
    double GetValue() const { return ValueType == TechtreeValueType::Minutes ? Value * 60 : Value; }
    /// The first research that this level still needs; null when there is none. Implemented in src/rules.
    const TechtreeParentsEntry* MissingParent(const transaction::db::ShipData& shipData) const;
};

class TechtreeEntryConfig : public engine::Record, public HasUUID, public IHasWeakReference {
public:
    using ResearchCategory = velmora::ResearchCategory;

    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    const std::string& GetUUID() const override { return Id; }
    std::vector<AnyWeakReference> GetWeakReferences() const override { return {Image, GreyImage}; }

    // Levels count from 1; an entry at level 0 isn't researched yet.
    TechtreeValueType ValueType() const {
        return Levels.empty() ? TechtreeValueType::Percent : Levels.front().ValueType;
    }
    /// What all levels up to this one add together.
    double GetLevelValue(int32_t level) const;
    /// The last level for any number beyond it; null for level 0.
    const TechtreeLevel* GetLevelData(int32_t level) const;
    bool IsMaxedLevel(int32_t level) const { return level >= static_cast<int32_t>(Levels.size()); }

    // Implemented in src/rules.
    int32_t GetLevel(const transaction::db::ShipData& shipData) const;
    bool IsUnlocked(const transaction::db::ShipData& shipData) const;
    /// Also true at the last level.
    bool CanUpgrade(const transaction::db::ShipData& shipData,
                    const transaction::db::Inventory& inventory) const;

    std::string Id;  // under which the player's level is stored
    ResearchCategory Category{};
    TechTreeModifierType Type = TechTreeModifierType::None;
    WeakSpriteReference Image;
    WeakSpriteReference GreyImage;
    LocalizableTextProperty Name;
    bool HasDescription = false;
    LocalizableTextProperty Description;
    std::vector<TechtreeLevel> Levels;

private:
    bool LeadsBackTo(const TechtreeEntryConfig& start, std::vector<const TechtreeEntryConfig*>& seen) const;
};

}  // namespace velmora
