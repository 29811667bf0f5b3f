#pragma once

// Draws fragments of ship parts, and scrap: for a won boss, for the bosses won while the player was away, or
// for a booster token. It changes nothing itself; the caller grants what was drawn. Each draw counts the
// fragments of earlier draws as collected.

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

/// Whether the player has come far enough for fragments.
bool FragmentsEnabled();
/// Whether the player has come far enough for scrap.
bool ScrapEnabled();
/// Decides at random whether a drawn part turns into scrap.
bool ConvertShipPartToScrap(bool offline);
int GetScrapForShipPart(const ShipPartConfig& part);

// Single draws for the player's current sector. They include parts that aren't released yet, and count the
// extra fragments as collected.

const ShipPartConfig* ChooseLevelDrop(const ExtraFragments& extra = {});
/// Draws from all incomplete parts that drop up to the player's highest sector.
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

    /// Whether the player can use that many more tokens: there must be enough fragments left to draw.
    static bool IsOfUse(ConsumableItemType item, int count);

    /// In the order in which the parts were first drawn.
    const OrderedMap<std::string, int>& DrawnShipParts() const { return drawnParts; }
    double Scrap() const { return scrap; }
    /// Fragments and scrap together.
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

    /// Counts those fragments as collected, and lets all parts drop, whatever their release date.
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

    OrderedMap<std::string, int> fragmentCache;  // collected and drawn ones
    OrderedMap<std::string, int> drawnParts;
    double scrap = 0;
    engine::DateTime time;  // parts released later don't drop
};

}  // namespace velmora
