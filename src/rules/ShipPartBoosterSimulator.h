#pragma once

// Draws fragments of ship parts, and scrap: for a won boss, for the bosses won while the player was away, or
// for a booster token. It changes nothing itself; whoever made it grants what was drawn. Several draws of one
// simulator see each other's fragments.

#include <span>
#include <string>
#include <vector>

#include "core/OrderedMap.h"
#include "core/ShipTypes.h"
#include "engine/Time.h"

namespace velmora {

class ShipPartConfig;

namespace ShipPartBoosterHelper {

/// The player has come far enough for scrap.
bool ScrapEnabled();
/// Throws the dice whether a drawn part turns into scrap.
bool ConvertShipPartToScrap(bool offline);
int GetScrapForShipPart(const ShipPartConfig& part);

}  // namespace ShipPartBoosterHelper

class ShipPartBoosterSimulator {
public:
    ShipPartBoosterSimulator();

    void DrawInLevel(int sector, int highestSector);
    void DrawOfflineProgression(int sector);
    void DrawCommonBooster() { DrawBooster(kCommonBooster); }
    void DrawAdvancedBooster() { DrawBooster(kAdvancedBooster); }
    void DrawUltimateBooster() { DrawBooster(kUltimateBooster); }

    /// Fragments that a booster can still give before all its parts are complete.
    int CommonBoosterDrawsLeft() { return DrawsLeft(kCommonBooster); }
    int AdvancedBoosterDrawsLeft() { return DrawsLeft(kAdvancedBooster); }
    int UltimateBoosterDrawsLeft() { return DrawsLeft(kUltimateBooster); }

    /// In the order in which the parts were first drawn.
    const OrderedMap<std::string, int>& DrawnShipParts() const { return drawnParts; }
    double Scrap() const { return scrap; }

private:
    using Parts = std::vector<const ShipPartConfig*>;
    using Rarities = std::span<const ShipPartRarity>;
    static constexpr ShipPartRarity kCommonBooster[] = {ShipPartRarity::Common};
    static constexpr ShipPartRarity kAdvancedBooster[] = {ShipPartRarity::Advanced, ShipPartRarity::Rare};
    static constexpr ShipPartRarity kUltimateBooster[] = {ShipPartRarity::Rare, ShipPartRarity::Elite};

    void Draw(int sector, bool scrapEnabled, bool offline);
    const ShipPartConfig* ChooseLevelDrop(int sector);
    void AddLevelDrops(ShipPartType type, ShipPartRarity rarity, Parts& candidates);

    void DrawBooster(Rarities rarities);
    int DrawsLeft(Rarities rarities);
    Parts BoosterDrops(Rarities rarities);

    int& Fragments(const ShipPartConfig& part);
    bool IsMaxed(const ShipPartConfig& part);
    void AddFragment(const ShipPartConfig& part);

    OrderedMap<std::string, int> fragmentCache;  // as if the drawn ones were granted
    OrderedMap<std::string, int> drawnParts;
    double scrap = 0;
    engine::DateTime time;  // parts that come later don't drop yet
};

}  // namespace velmora
