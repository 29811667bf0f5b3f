#pragma once

// Draws fragments of ship parts, and scrap: for a won boss, for the bosses won while the player was away, or
// for a booster token. It changes nothing itself; whoever made it grants what was drawn. Several draws of one
// simulator see each other's fragments.

#include <span>
#include <string>
#include <vector>

#include "core/OrderedMap.h"
#include "core/Reward.h"
#include "core/ShipTypes.h"
#include "engine/Time.h"

namespace velmora {

class ShipPartConfig;

namespace ShipPartBoosterHelper {

using ExtraFragments = OrderedMap<std::string, int>;  // by part

/// The player has come far enough for fragments.
bool FragmentsEnabled();
/// And for scrap.
bool ScrapEnabled();
/// Throws the dice whether a drawn part turns into scrap.
bool ConvertShipPartToScrap(bool offline);
int GetScrapForShipPart(const ShipPartConfig& part);

// Single draws at the player's own sector, also of parts that are still to come. The extra fragments count as
// collected.

const ShipPartConfig* ChooseLevelDrop(const ExtraFragments& extra = {});
/// Of everything that drops up to the highest sector, unless it is complete.
const ShipPartConfig* ChooseBoosterDrop(const ExtraFragments& extra = {});
int ChooseScrapAmount();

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

    /// False for so many more tokens that some of them would have nothing left to give.
    static bool IsOfUse(ConsumableItemType item, int count);

    /// In the order in which the parts were first drawn.
    const OrderedMap<std::string, int>& DrawnShipParts() const { return drawnParts; }
    double Scrap() const { return scrap; }
    /// All of it.
    Rewards Drawn() const;

private:
    using ExtraFragments = ShipPartBoosterHelper::ExtraFragments;
    friend const ShipPartConfig* ShipPartBoosterHelper::ChooseLevelDrop(const ExtraFragments&);
    friend const ShipPartConfig* ShipPartBoosterHelper::ChooseBoosterDrop(const ExtraFragments&);
    using Parts = std::vector<const ShipPartConfig*>;
    using Rarities = std::span<const ShipPartRarity>;
    static constexpr ShipPartRarity kCommonBooster[] = {ShipPartRarity::Common};
    static constexpr ShipPartRarity kAdvancedBooster[] = {ShipPartRarity::Advanced, ShipPartRarity::Rare};
    static constexpr ShipPartRarity kUltimateBooster[] = {ShipPartRarity::Rare, ShipPartRarity::Elite};

    /// With those fragments, in a time when all parts drop.
    explicit ShipPartBoosterSimulator(const ExtraFragments& extra);
    void Draw(int sector, bool scrapEnabled, bool offline);
    const ShipPartConfig* ChooseLevelDrop(int sector);
    Parts LevelDrops(int sector);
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
