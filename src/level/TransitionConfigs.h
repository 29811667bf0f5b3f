#pragma once

// The parameters of the screens between two phases of a fight.

#include "ui/IScreen.h"

namespace velmora {

/// The boss comes, or the boss escapes.
class IncommingBossConfig : public ScreenConfig {
public:
    engine::Callback<> EndedCallback;
    bool FastMode = false;  // at double speed
};

/// "Your ship breaks apart": repair it, or give up.
class DeathWarningConfig : public ScreenConfig {
public:
    engine::Callback<bool> EndedCallback;  // true: go on, the repair is paid
};

class PlayerDiedConfig : public ScreenConfig {
public:
    engine::Callback<bool> EndedCallback;
};

class PlayerRespawnConfig : public ScreenConfig {
public:
    engine::Callback<> ShowPlayerCallback;  // the moment to show or remove the ship
    engine::Callback<> EndedCallback;
};

class PremiumPurchaseConfig : public ScreenConfig {
public:
    double Amount = 0;
    engine::Callback<> EndedCallback;
};

}  // namespace velmora
