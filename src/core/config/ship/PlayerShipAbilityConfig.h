#pragma once

// An ability that the player can put into one of the ship's slots: a bomb, a laser beam, a shield.

#include "core/AbilityTypes.h"
#include "core/HasUUID.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"
#include "engine/Template.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class TechtreeEntryConfig;
namespace transaction::db {
class ShipData;
class Statistics;
}  // namespace transaction::db

class PlayerShipAbilityConfig : public engine::Record, public HasUUID {
public:
    enum class TechUnlockTypes : int32_t { Sector, Techtree };

    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    const std::string& GetUUID() const override { return Id; }

    /// What the ability makes of the ship's ability value, such as its damage. 0 without an ability.
    double GetFinalAbilityValue(double value) const;

    // Implemented in src/rules.
    /// In seconds, with all boosts.
    float GetCooldown() const;
    bool IsUnlocked(const transaction::db::Statistics& statistics,
                    const transaction::db::ShipData& shipData) const;

    std::string Id;
    AbilityCategory Category = AbilityCategory::Other;
    ShipAbilityType Type{};
    std::shared_ptr<engine::Sprite> Image;
    std::shared_ptr<engine::Sprite> DeactivatedImage;
    TechUnlockTypes UnlockType = TechUnlockTypes::Sector;
    /// The victory over this sector's boss unlocks the ability, shows its card and puts it into a free slot.
    /// In a sector without a boss it is unlocked without a word, and the content check doesn't notice.
    int32_t UnlockSector = 0;
    std::shared_ptr<TechtreeEntryConfig> TechtreeEntry;
    float Cooldown = 0;  // seconds
    int32_t SortOrder = 0;
    std::shared_ptr<engine::Template> Ability;
    LocalizableTextProperty Name;
    LocalizableTextProperty Description;
    LocalizableTextProperty Stat;
};

}  // namespace velmora
