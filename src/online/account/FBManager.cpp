/*
 * Keeps contact with the social network's library and holds the player's name and picture. Work
 * that needs the library goes through queueAction, which runs it at once or keeps it in
 * delayedInitCallbacks until the library reports that it is ready. A login forgets the previous
 * user and starts two downloads, and UserDataReceived is raised when both results are there. A
 * failed download sets a pause, which OnUpdate counts down before it asks again for what is
 * missing. Events for the network take the same queue through Report, which also requires
 * AppEvents to exist.
 */
#include "online/account/FBManager.h"

#include <algorithm>
#include <utility>

#include "core/Phase.h"
#include "core/config/InitializorFunctionsConfig.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(FBManager, Phase::Tasks);
REGISTER_INITIALIZER(FBManager, InitTrackingLib);

using engine::Callback;
using engine::Json;
using engine::Pixels;
using engine::WebRequest;

namespace {

constexpr float kLongestPause = 300;  // seconds

/// The largest square from the picture's middle.
Pixels CutSquare(const Pixels& picture) {
    // For a picture of 200 x 100, side is 100, left 50 and top 0, so 50 columns are dropped on
    // either side. Each row is copied as side * 4 values, four for a pixel.
    const int side = std::min(picture.width, picture.height);
    const int left = (picture.width - side) / 2, top = (picture.height - side) / 2;
    Pixels square(side, side);
    for (int y = 0; y < side; ++y) std::copy_n(picture.At(left, top + y), size_t(side) * 4, square.At(0, y));
    return square;
}

/// The network expects this format, with the blanks around the colons.
std::string WriteProperties(const Json& properties) {
    std::string text;
    for (const auto& [key, value] : properties.Members()) {
        // An integer that doesn't fit into 32 bits, such as 3000000000, changes when it is read by
        // Int() and is left out. {"a":3,"b":"x","c":3000000000} becomes {"a" : 3,"b" : "x"}.
        const bool isNumber = value.Is(Json::Kind::Integer) && value.Long() == value.Int();
        if (!isNumber && !value.Is(Json::Kind::Text)) continue;
        // The comma depends on what has been written, not on the position, so skipped members
        // leave no stray commas.
        if (!text.empty()) text += ",";
        text += Json(key).Write() + " : " + value.Write();
    }
    return "{" + text + "}";
}

}  // namespace

// ---- the network's library ----

void FBManager::Initialize() {
    initialized = true;
    SocialNetwork* network = SocialNetwork::Current.Get();
    if (!network) return;
    // The network must first be told that the game runs, then of all events that have waited.
    delayedInitCallbacks.insert(delayedInitCallbacks.begin(), Callback<>::Do([] {
                                    if (AppEvents::Current) AppEvents::Current->ActivateApp();
                                }));
    network->Initialize(Callback<>::Of<&FBManager::processDelayedInitCallbacks>(this));
}

// Runs the action now if the library is ready, otherwise keeps it in order of arrival. Before
// Initialize it only waits. Afterwards, each action that finds the library unready also asks it to
// initialize again, so an earlier attempt that came to nothing doesn't block the queue for good.
// Without a network the action is dropped.
void FBManager::queueAction(Callback<> action) {
    SocialNetwork* network = SocialNetwork::Current.Get();
    if (!network) return;
    if (initialized && network->IsInitialized()) return action();
    delayedInitCallbacks.push_back(std::move(action));
    if (initialized) network->Initialize(Callback<>::Of<&FBManager::processDelayedInitCallbacks>(this));
}

void FBManager::processDelayedInitCallbacks() {
    // The list is emptied before the first action runs. An action may therefore queue another one
    // without disturbing the loop, and a second call of this method doesn't repeat anything.
    for (const auto& action : std::exchange(delayedInitCallbacks, {})) action();
}

// ---- logging in and out ----

void FBManager::LogIn(Callback<bool> callback) {
    // Without a network, queueAction would drop the action and the caller would never hear back,
    // so the answer is given here.
    if (!SocialNetwork::Current) return callback(false);
    queueAction(Callback<>::Do(this, [this, callback] {
        SocialNetwork::Current->LogIn({"public_profile"},
                                      Callback<bool>::Do(this, [this, callback](bool done) {
                                          if (done) {
                                              isLoggedOut = false;
                                              // This also ends a pause and lets go of running
                                              // requests. Otherwise the two calls below could
                                              // return without fetching anything.
                                              ForgetUser();  // another user may have logged in
                                              retrieveUserImage();
                                              retrieveUserName();
                                          }
                                          callback(done);
                                          SignInStatusChanged();
                                      }));
    }));
}

void FBManager::LogOut() {
    if (SocialNetwork::Current) SocialNetwork::Current->LogOut();
    // The flag makes IsLoggedIn false from now on, whatever the library says, until a login
    // succeeds. It is set before the event, because listeners ask for the state. It isn't stored,
    // so after a restart the library's answer counts again.
    isLoggedOut = true;
    SignInStatusChanged();
}

bool FBManager::IsLoggedIn() const {
    return !isLoggedOut && SocialNetwork::Current && SocialNetwork::Current->IsLoggedIn();
}

SocialNetwork::Token FBManager::Token() const {
    const auto token = SocialNetwork::Current ? SocialNetwork::Current->CurrentToken() : std::nullopt;
    return token.value_or(SocialNetwork::Token());
}

// ---- name and picture ----

void FBManager::RetrieveUserData() {
    // Fetches both again even if they are there already. In that case each successful download
    // raises UserDataReceived.
    queueAction(Callback<>::Do(this, [this] {
        retrieveUserImage();
        retrieveUserName();
    }));
}

std::shared_ptr<engine::Sprite> FBManager::UserImage() {
    if (!userImage) retrieveUserImage();
    return userImage;
}

std::string FBManager::UserName() {
    if (userName.empty()) retrieveUserName();
    return userName;
}

/// Repeats failed downloads of the name and the picture, after a pause that grows.
void FBManager::OnUpdate() {
    // A pause of zero or less means that no attempt is due, so a missing name or picture isn't
    // requested in every frame.
    if (pause <= 0) return;
    pause -= engine::World::Current().FrameTime();
    // While the pause is above zero, both calls return without a request. In the frame that brings
    // it to zero or below they start the downloads, and from the next frame on the check above
    // ends the method.
    UserImage(), UserName();  // which fetch what is missing, once the pause is over
}

void FBManager::retrieveUserImage() {
    const SocialNetwork::Token token = Token();
    // One request at a time, and none during a pause. An empty token means that nobody is logged
    // in or that there is no network, so SocialNetwork::Current can be used below.
    if (token.text.empty() || imageRequest || pause > 0) return;
    const std::string address =
        SocialNetwork::Current->GraphEndpoint() + "/" + token.userId + "/picture?type=large";
    engine::LogInfo("img: " + engine::WithoutCredentials(address));
    // The token is appended only here, after the address was logged, so that it doesn't get into
    // the log.
    imageRequest = engine::Web::Current().Get(address + "&access_token=" + engine::UrlEscape(token.text));
    imageRequest->Done.Add<&FBManager::OnImage>(this);
}

void FBManager::retrieveUserName() {
    const SocialNetwork::Token token = Token();
    if (token.text.empty() || nameRequest || pause > 0) return;
    nameRequest = engine::Web::Current().Get(SocialNetwork::Current->GraphEndpoint() + "/" + token.userId +
                                             "?access_token=" + engine::UrlEscape(token.text));
    nameRequest->Done.Add<&FBManager::OnName>(this);
}

void FBManager::OnImage(const WebRequest& reply) {
    // The reply is read completely before imageRequest is cleared, since that may release the last
    // reference to it. Clearing it is also what lets retrieveUserImage start again. A body that
    // can't be decoded counts as a failure, like a status other than 200.
    const auto picture = reply.Status() == 200 ? Pixels::Decode(reply.Body()) : std::nullopt;
    imageRequest = nullptr;
    if (!picture) return BackOff();
    userImage = std::make_shared<engine::Sprite>(std::make_shared<engine::Texture>(CutSquare(*picture)));
    notifyUserData();
}

void FBManager::OnName(const WebRequest& reply) {
    const auto json = reply.Status() == 200 ? engine::Json::Parse(reply.Text()) : std::nullopt;
    nameRequest = nullptr;
    userName = json ? (*json)["name"].Text() : "";
    // An answer without a name is treated like a failed download and tried again after the pause.
    if (userName.empty()) return BackOff();
    notifyUserData();
}

void FBManager::BackOff() {
    // The pauses are 5, 10, 20, 40, 80, 160 and then 300 seconds, where 320 is capped. Name and
    // picture share them: if both fail in turn, the first sets 5 and the second replaces it by 10.
    // Success doesn't reset nextPause, only ForgetUser does.
    pause = nextPause;
    nextPause = std::min(2 * nextPause, kLongestPause);
}

void FBManager::ForgetUser() {
    imageRequest = nameRequest = nullptr;
    userImage = nullptr;
    userName.clear();
    pause = 0, nextPause = kFirstPause;
}

void FBManager::notifyUserData() {
    // Called after each successful download; the one that finishes first finds the other part
    // missing and stays silent.
    if (UserDataAvailable()) UserDataReceived();
}

std::string FBManager::GetFBImageUrl(const std::string& userId) {
    if (!SocialNetwork::Current) return {};
    return SocialNetwork::Current->GraphEndpoint() + "/" + userId + "/picture?type=square&width=200";
}

bool FBManager::IsFBAppInstalled() {
    return SocialNetwork::Current && SocialNetwork::Current->IsAppInstalled();
}

// ---- events for the network ----

void FBManager::Report(Callback<AppEvents&> report) {
    // AppEvents is checked twice: here, so that nothing is queued without it, and again when the
    // action runs, which may be much later.
    if (!AppEvents::Current) return;
    queueAction(Callback<>::Do([report = std::move(report)] {
        if (AppEvents::Current) report(*AppEvents::Current);  // the player may have changed their mind
    }));
}

void FBManager::TrackActivation() {
    if (initialized) Report(Callback<AppEvents&>::Do([](AppEvents& events) { events.ActivateApp(); }));
}

void FBManager::TrackEvent(const std::string& name) {
    Report(Callback<AppEvents&>::Do([this, name](AppEvents& events) {
        log.Info("Log Event: " + name);
        events.LogEvent(name, 1.0f, Json::Object());
    }));
}

void FBManager::TrackTutorialCompletion() {
    Report(Callback<AppEvents&>::Do([](AppEvents& events) {
        events.LogEvent(
            "fb_mobile_tutorial_completion", std::nullopt,
            Json::Object({{"fb_content", "Tutorial"}, {"fb_content_id", "Tutorial"}, {"fb_success", 1}}));
    }));
}

void FBManager::onTrackAdImpression() {
    Report(Callback<AppEvents&>::Do([this](AppEvents& events) {
        log.Info("Track Ad Impression");
        events.LogEvent("AdImpression", std::nullopt, Json::Object({{"ad_type", "reward_video"}}));
        events.LogEvent("fb_mobile_content_view", std::nullopt,
                        Json::Object({{"fb_content_type", "reward_video"}}));
    }));
}

void FBManager::onPurchase(float price, const std::string& currency) {
    Report(Callback<AppEvents&>::Do([this, price, currency](AppEvents& events) {
        log.Info("Track Purchase " + engine::NumberText(price) + " " + currency);
        events.LogPurchase(price, currency, Json::Object({{"sandbox", false}}));
    }));
}

void FBManager::UpdateUserProperties(const std::string& advertisingId, const std::string& userId,
                                     const Json& properties) {
    // The text is put together now, because the references may no longer be valid when the queue
    // gets to the report. The result is an array with one object. Write() adds the quotes and
    // escapes for both ids.
    const std::string data = R"([{"user_unique_id":)" + Json(userId).Write() + R"(,"advertiser_id":)" +
                             Json(advertisingId).Write() + R"(,"custom_data":)" +
                             WriteProperties(properties) + "}]";
    Report(Callback<AppEvents&>::Do([data, &log = log](AppEvents& events) {
        events.Post(events.AppId() + "/user_properties", {{"data", data}},
                    Callback<const std::string&>::Do(
                        [&log](const std::string& result) { log.Debug("User property result: " + result); }));
    }));
}

}  // namespace velmora
