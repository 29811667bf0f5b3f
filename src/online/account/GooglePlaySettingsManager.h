#pragma once

// Stores whether the game signs in to the store's game service when it starts. It does until the player signs
// out or a sign-in fails. The setting belongs to the device, not to the player's game.

#include "rules/Manager.h"

namespace velmora {

class GooglePlaySettingsManager : public Manager<GooglePlaySettingsManager> {
public:
    static constexpr const char* kFile = "gpgs_settings.dat";

    GooglePlaySettingsManager() { Load(); }

    bool IsAutoSignIn() const;
    void SetSignedIn(bool value);

private:
    void Load();

    bool hasStoredGoogleSignIn = false;
    bool signInAutomatic = true;
};

}  // namespace velmora
