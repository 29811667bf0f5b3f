#pragma once

// The social network, as the game sees it: whether the player is signed in there, and his name and picture.
// What is asked before the network's library is ready waits for it.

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

    /// What the configuration of the tracking libraries lists.
    static void InitTrackingLib() { Instance().Initialize(); }
    void Initialize();

    /// Calls back with whether the player went through with it.
    void LogIn(engine::Callback<bool> callback);
    void LogOut();
    bool IsLoggedIn() const;
    engine::Event<> SignInStatusChanged;

    /// Empty without a login.
    std::string AccessToken() const { return Token().text; }
    std::string FBUserId() const { return Token().userId; }

    void RetrieveUserData();
    /// None until it has come. To ask for one that is missing fetches it.
    std::shared_ptr<engine::Sprite> UserImage();
    std::string UserName();
    bool UserDataAvailable() const { return userImage && !userName.empty(); }
    engine::Event<> UserDataReceived;

    static std::string GetFBImageUrl(const std::string& userId);
    static bool IsFBAppInstalled();

    // What the network hears of the game, from players who have agreed to that.

    /// The game has come to the front. Nothing before the start.
    void TrackActivation();
    void TrackEvent(const std::string& name);
    void TrackTutorialCompletion();
    void onTrackAdImpression();
    void onPurchase(float price, const std::string& currency);
    /// Of the properties, an object, texts and 32-bit integers are told.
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
    void WaitAWhile();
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
