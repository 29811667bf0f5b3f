#pragma once

// The places of the screen to which rewards fly.

#include <cstdint>

namespace velmora {

/// Aliased as `HudPositionHelper::Type`.
enum class HudPositionType : int32_t {
    CreditsIcon,
    CreditsUI,
    BoosterButton,
    CrystalIcon,
    CrystalUI,
    GameMenuButton,
    GameMenuIcon,
    TechButton,
    DarkMatterIcon,
    DarkMatterUI,
    InventoryButton,
    AdvancedTokenIcon,
    EliteTokenIcon,
    AdvancedTokenUI,
    EliteTokeUI,
    HalloweenUI,
    FriendsTokenIcon,
    FriendsTokenUI,
    EventBossXP,
    Christmas2017UI,
    Birthday2018UI,
    HalloweenRerollUI,
    StPatrick2018UI,
    ResearchUI,
    ChestsUI,
    EventUI,
    ShipUI,
};

}  // namespace velmora
