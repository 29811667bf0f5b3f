#pragma once

// The social network, as the game sees it: whether the player is signed in there, and the player's name and
// picture. Calls that come before the network's library is ready are queued until then.

#include <memory>
#include <string>
#include <vector>

#include "core/logging/LogManager.h"
#include "core/scene/SingleComponent.h"
#include "device/AppEvents.h"
#include "device/SocialNetwork.h"
#include "engine/graphics/Sprite.h"
#include "engine/web/Web.h"

namespace velmora {

class FBManager : public SingleComponent<FBManager> {
public:
    static constexpr const char* kObjectName = "FacebookTracking";

    /// Called through the configuration, which lists the tracking libraries.
    static void InitTrackingLib() { Instance().Initialize(); }
    void Initialize();

    /// Calls back with whether the player has logged in.
    void LogIn(engine::Callback<bool> callback);
    void LogOut();
    bool IsLoggedIn() const;
    engine::Event<> SignInStatusChanged;

    /// Empty without a login.
    std::string AccessToken() const { return Token().text; }
    std::string FBUserId() const { return Token().userId; }

    void RetrieveUserData();
    /// None until it was downloaded. A call while it is missing starts the download.
    std::shared_ptr<engine::Sprite> UserImage();
    std::string UserName();
    bool UserDataAvailable() const { return userImage && !userName.empty(); }
    engine::Event<> UserDataReceived;

    static std::string GetFBImageUrl(const std::string& userId);
    static bool IsFBAppInstalled();

    // Events for the network, which are sent only if the player has agreed to that. Of these functions, the
    // game calls only TrackActivation (online/tracking/Tracking.h).

    /// Reports that the game has come to the foreground. Does nothing before Initialize, which reports the
    /// start itself.
    void TrackActivation();
    void TrackEvent(const std::string& name);
    void TrackTutorialCompletion();
    void onTrackAdImpression();
    void onPurchase(float price, const std::string& currency);
    /// Sends those members of the JSON object "properties" that are texts or 32-bit integers.
    void UpdateUserProperties(const std::string& advertisingId, const std::string& userId,
                              const engine::Json& properties);

    void OnUpdate() override;

private:
    SocialNetwork::Token Token() const;
    void queueAction(engine::Callback<> action);
    void processDelayedInitCallbacks();
    void Report(engine::Callback<AppEvents&> report);

    void retrieveUserImage();
    void retrieveUserName();
    void OnImage(const engine::WebRequest& reply);
    void OnName(const engine::WebRequest& reply);
    void BackOff();
    void ForgetUser();
    void notifyUserData();

    const logging::Logger& log = logging::LogManager::Instance().GetLogger("velmora.FBManager", false);
    std::vector<engine::Callback<>> delayedInitCallbacks;
    bool initialized = false;
    bool isLoggedOut = false;

    std::shared_ptr<engine::Sprite> userImage;
    std::string userName;
    std::shared_ptr<engine::WebRequest> imageRequest, nameRequest;
    static constexpr float kFirstPause = 5;  // seconds
    float pause = 0;                         // before the next attempt
    float nextPause = kFirstPause;
};

}  // namespace velmora
