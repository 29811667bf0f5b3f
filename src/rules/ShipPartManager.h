#pragma once

// The catalogue of the hangar: all ship parts and colours, the descriptions of their tiers, and which parts
// the player hasn't looked at yet.

#include <array>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/OrderedMap.h"
#include "core/ShipTypes.h"
#include "engine/Routine.h"
#include "rules/Manager.h"

namespace engine {
class Template;
}

namespace velmora {

class ShipColorStyleConfig;
class ShipPartConfig;
class ShipPartModifierDescriptionConfig;
struct ShipPartModifier;

/// The parts that the player collects, and exchanges in the hangar. The others are always the standard ones.
inline constexpr ShipPartType kExchangeableParts[] = {ShipPartType::Cockpit, ShipPartType::Jet,
                                                      ShipPartType::Wing};

class ShipPartManager : public Manager<ShipPartManager> {
public:
    struct NewPart {
        const ShipPartConfig* part;
        int tier;
    };
    using Parts = std::vector<const ShipPartConfig*>;

    ShipPartManager();
    ~ShipPartManager() override;
    engine::Routine InitCo();

    const ShipPartConfig* GetById(const std::string& id) const;
    /// The part's template; null for an unknown part.
    std::shared_ptr<engine::Template> GetPrefetchable(const std::string& id) const;
    /// The parts for one place of the ship, in the order of the hangar.
    const Parts& GetByType(ShipPartType type) const;
    Parts GetByTypeAndRarity(ShipPartType type, ShipPartRarity rarity) const;
    const ShipPartConfig* GetDefaultPart(ShipPartType type) const;
    /// Empty when there is none.
    const std::string& GetDefaultPartId(ShipPartType type) const;

    /// In the order of the hangar.
    const std::vector<const ShipColorStyleConfig*>& GetColors() const { return sortedColors; }
    const ShipColorStyleConfig* GetByStyle(ShipColorStyle style) const;
    const ShipColorStyleConfig* GetDefaultColor() const;

    /// One line. The amount is hidden until the tier is reached.
    std::string GetModifierDescription(const ShipPartModifier& modifier, bool unlocked) const;

    /// Whether the player has reached a tier of the part and hasn't looked at it yet.
    static bool IsNewPart(const ShipPartConfig& part);
    bool HasNewPart(ShipPartType type) const;
    bool HasNewPart() const;  // of any type that can be exchanged
    /// With the tier at which each is to be marked as seen.
    std::vector<NewPart> GetNewParts(ShipPartType type) const;

private:
    std::vector<std::shared_ptr<const ShipPartConfig>> shipParts;  // in loading order
    std::vector<std::shared_ptr<const ShipColorStyleConfig>> shipColors;
    OrderedMap<ShipPartModifierType, std::shared_ptr<const ShipPartModifierDescriptionConfig>>
        modifierDescriptions;

    std::unordered_map<std::string, const ShipPartConfig*> partsById;
    std::array<Parts, 6> partsByType;
    std::array<const ShipPartConfig*, 6> defaultParts{};
    std::vector<const ShipColorStyleConfig*> sortedColors;
};

}  // namespace velmora
