#pragma once

// What a jump into the next dimension pays out, and at which sector it would pay more.

namespace velmora {

struct DimensionJumpOffer {
    /// For a jump from the player's current sector.
    static DimensionJumpOffer Now();

    double CollectedDarkMatter = 0;
    int BossCount = 0;
    double DarkMatterAmount = 0;  // collected dark matter times the current bonus
    int MissileStormAmount = 0;
    int CurrentSector = 0, NextSector = 0;
    double CurrentBonus = 0, NextBonus = 0;  // factors for the dark matter
};

}  // namespace velmora
