#pragma once

// How a player signs in: with a pass, its window, and the two services that accept it.

#include <optional>
#include <vector>

#include "device/DesktopGameService.h"
#include "device/DesktopSocialNetwork.h"
#include "online/account/GooglePlaySettingsManager.h"
#include "online/account/NimbraFacebookService.h"
#include "online/account/NimbraGooglePlayService.h"

namespace velmora {

/// A player who answers the pass's window with `intent` as soon as it opens.
struct Player : engine::Living, PassWindow {
    Player() { Current = this; }
    bool Open(engine::Callback<const PassAnswer&> callback) override {
        answer = std::move(callback);
        faults.clear();
        isOpen = true;
        if (intent) answer(*intent);
        return true;
    }
    void ShowFault(PassFault fault) override { faults.push_back(fault); }
    void Close() override { isOpen = false; }

    std::optional<PassAnswer> intent;
    engine::Callback<const PassAnswer&> answer;
    std::vector<PassFault> faults;
    bool isOpen = false;
};

/// The device's services for signing in, during one run of the game.
struct SignIns {
    explicit SignIns(const std::string& backend) {
        PilotPass::Backend = backend;
        SocialNetwork::Current = &network;
        GameService::Current = &service;
        game.emplace();
        FBManager::Instance().Initialize();
        facebook.Initialize();
        game->google.Initialize();
        if (settings.IsAutoSignIn()) GooglePlayPlugin::Instance().SignInSilent({});
    }
    ~SignIns() { PilotPass::Backend.clear(); }

    struct Game {
        GooglePlayPlugin plugin;
        NimbraGooglePlayService google;
    };
    DesktopSocialNetwork network;
    DesktopGameService service{"highest_sector"};
    GooglePlaySettingsManager settings;
    NimbraFacebookService facebook;
    std::optional<Game> game;
};

}  // namespace velmora
