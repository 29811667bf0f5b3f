/*
 * Gets an ad from the server, brings its film and icon into a local folder and reports what
 * players do with it. onUpdate runs on each frame and takes one step at a time: ask for an ad when
 * nextCheck has come, then load the film, then the icon, then set isFileOk. The requests go
 * through requestQueue, and a new step waits until that is empty. An unusable answer or a failed
 * download puts off the next attempt.
 */
#include "online/ads/OrvexService.h"

#include <sys/utsname.h>

#include <algorithm>

#include "core/tasks/Timer.h"
#include "engine/Digests.h"
#include "engine/EnumNames.h"
#include "engine/Platform.h"

using engine::TheFiles;

namespace velmora {

namespace {

// In bytes: 64 KiB for an answer, 4 MiB for an icon and 64 MiB for a film.
constexpr size_t kLargestAnswer = 64 << 10, kLargestIcon = 4 << 20, kLargestVideo = 64 << 20;
/// An answer that expires sooner counts for this time, or the server would be asked again and again.
constexpr int32_t kShortestAnswer = 10;  // seconds

// A file that is missing or can't be read counts as not valid, just like one with another digest.
bool validateFile(const std::string& path, const std::string& digest) {
    const std::optional<engine::Bytes> file = TheFiles().Read(path);
    return file && engine::HexText(engine::Sha1(*file)) == digest;
}

/// The version of the system: "6.1.0".
std::string PlatformVersion() {
    // Zeroed, so the release is an empty text if uname fails.
    utsname system{};
    uname(&system);
    const std::string release = system.release;
    // Cuts at the first sign that is neither digit nor dot: "6.1.0-13-generic" becomes "6.1.0".
    // Without such a sign the whole text stays.
    return release.substr(0, release.find_first_not_of("0123456789."));
}

// The text is cut to 200 characters, so a long error page doesn't fill the log.
std::string Describe(const engine::WebRequest& answer) {
    return std::to_string(answer.Status()) + " " + answer.Text().substr(0, 200);
}

engine::WebLimits AtMost(size_t bytes) {
    // An answer gets one minute; the larger limits of icon and film get ten.
    return {.totalSeconds = bytes > kLargestAnswer ? 600.0 : 60.0, .bodyBytes = bytes};
}

}  // namespace

void OrvexService::AdConfiguration::Fields(JsonFields& f) {
    f("adId", AdId), f("videoURL", VideoURL), f("videoSHA1", VideoSHA1), f("installLink", InstallLink);
    f("iconURL", IconURL), f("iconSHA1", IconSHA1), f("bgColor", BgColor), f("title", Title);
    f("subTitle", SubTitle), f("header", Header), f("buttonText", ButtonText);
}

// Builds the local path from the digest and the ending of the address: 40 hex digits and
// ".../film.mp4" give the folder, the digest and ".mp4". An empty result means that no file name
// can be made, and OnAnswer then refuses the ad.
std::string OrvexService::AdConfiguration::CachedFile(const std::string& digest, const std::string& address) {
    const auto isHex = [](char sign) { return (sign >= '0' && sign <= '9') || (sign >= 'a' && sign <= 'f'); };
    const auto isPlain = [](char sign) {
        return (sign >= '0' && sign <= '9') || (sign >= 'a' && sign <= 'z') || (sign >= 'A' && sign <= 'Z');
    };
    // Without a dot rfind gives npos, and adding 1 wraps to 0, so the whole address is taken and
    // normally fails the length check below.
    const std::string ending = address.substr(address.rfind('.') + 1);
    // Digest and ending come from the server. As neither may contain a slash or a dot, the result
    // stays a plain file name in the folder. Capital hex digits are refused too.
    if (digest.size() != 40 || !std::ranges::all_of(digest, isHex)) return {};
    if (ending.empty() || ending.size() > 5 || !std::ranges::all_of(ending, isPlain)) return {};
    return std::string(directoryPath) + "/" + digest + "." + ending;
}

OrvexService::OrvexService() {
    util::Timer::Instance().OnEveryFrame(engine::Callback<>::Of<&OrvexService::onUpdate>(this));
}

void OrvexService::Initialize(const std::string& gameCode, const std::string& advertisingId) {
    // The first successful call decides; later ids are ignored. A call refused for an empty id
    // leaves isInitialized false, so it can be repeated.
    if (isInitialized) return;
    if (gameCode.empty()) return log.Err("Cannot initialized, GameId is empty!");
    if (advertisingId.empty()) return log.Err("Cannot initialized, IDFA is empty!");
    log.Debug("Initializing");
    gameId = gameCode;
    idfa = advertisingId;
    isInitialized = true;
}

bool OrvexService::IsAdReady() const {
    // An ad whose time has run out isn't offered, nor one while a request, even a tracking event,
    // is still in the queue.
    return isInitialized && requestQueue.Count() == 0 && nextCheck > engine::Instant::Now() &&
           currentAdConfig && isFileOk;
}

void OrvexService::onUpdate() {
    if (!isInitialized || OrvexUrl.empty()) return;
    // Comes before the lock is checked, so tracking events are still sent while a film is playing.
    requestQueue.ProcessQueue();
    if (isVideoFileLocked || requestQueue.Count() > 0) return;
    // Checked before the files, so nothing is downloaded for an ad that has already expired.
    if (nextCheck <= engine::Instant::Now()) return retrieveAdConfig();
    if (!currentAdConfig || isFileOk) return;
    const AdConfiguration& ad = *currentAdConfig;
    // Existence is enough here, as the digests were compared before: OnAnswer clears the folder
    // unless both files match, and downloadFile writes a body only if it matches.
    if (!TheFiles().Exists(ad.GetVideoPath()))
        return downloadFile(ad.VideoURL, ad.GetVideoPath(), ad.VideoSHA1, kLargestVideo);
    if (!TheFiles().Exists(ad.GetIconPath()))
        return downloadFile(ad.IconURL, ad.GetIconPath(), ad.IconSHA1, kLargestIcon);
    isFileOk = true;
}

// ---- choosing the ad ----

void OrvexService::retrieveAdConfig() {
    log.Debug("Getting AdConfig");
    // From here until a new ad is accepted IsAdReady returns false, whatever isFileOk still says.
    currentAdConfig.reset();
    const std::string platformVersion = PlatformVersion();
    log.Info("platformVersion: " + platformVersion);
    const engine::Platform& platform = engine::Platform::Current();
    const std::string address = OrvexUrl + "/getAd?" +
                                engine::UrlEncode({{"gameId", gameId},
                                                   {"gameVersion", platform.version},
                                                   {"platform", platform.name},
                                                   {"platformVersion", platformVersion},
                                                   {"idfa", idfa}});
    // nextCheck still lies in the past; it is the waiting request that keeps onUpdate from asking
    // again on the next frame.
    requestQueue.AddRequest([address] { return engine::Web::Current().Get(address, AtMost(kLargestAnswer)); },
                            [this](const engine::WebRequest& answer) { OnAnswer(answer); });
}

void OrvexService::OnAnswer(const engine::WebRequest& answer) {
    const auto reply = ReadReply<ServerResponse>(answer.Status(), answer.Text());
    const bool hasAd = reply.answer && !reply.answer->adConfig.AdId.empty();
    const AdConfiguration ad = hasAd ? reply.answer->adConfig : AdConfiguration();
    // An answer without an AdId is valid and means that there is no ad for now. It is an error if
    // the answer can't be read, or if it names an ad whose files can't be given a local path.
    if (!reply.answer || (hasAd && (ad.GetVideoPath().empty() || ad.GetIconPath().empty()))) {
        log.Warn("Catched Error while getting adConfig: " + Describe(answer));
        return checkAdIn5Minutes();
    }
    // With expires at 3 the next check comes after 10 seconds, with 300 after 300.
    const int32_t expires = std::max(reply.answer->expires, kShortestAnswer);
    nextCheck = engine::Instant::Now() + engine::TimeSpan::FromSeconds(expires);
    if (!hasAd)
        return log.Debug("No ad was provided. Waiting for expire: " + std::to_string(expires) + " seconds");
    log.Debug("AdId: " + ad.AdId);
    currentAdConfig = ad;
    // Files left from an earlier run are used again if both digests match. If either differs the
    // whole folder is cleared, since onUpdate would take a damaged file for a finished one.
    if (validateFile(ad.GetVideoPath(), ad.VideoSHA1) && validateFile(ad.GetIconPath(), ad.IconSHA1))
        isFileOk = true;
    else
        clearCache();
}

// Gives up the ad together with its file state, and moves nextCheck so that onUpdate stays idle
// until the pause is over.
void OrvexService::DropAd(engine::TimeSpan pause) {
    currentAdConfig.reset();
    isFileOk = false;
    nextCheck = engine::Instant::Now() + pause;
}

// ---- film and icon ----

void OrvexService::downloadFile(const std::string& address, const std::string& path,
                                const std::string& digest, size_t largest) {
    log.Debug("Downloading File: " + address);
    // The lambdas run later, so they hold copies of address, path and digest; the configuration
    // these come from may be gone by then.
    requestQueue.AddRequest(
        [address, largest] { return engine::Web::Current().Get(address, AtMost(largest)); },
        [this, path, digest](const engine::WebRequest& answer) {
            if (answer.Status() != 200) {
                log.Warn("Catched Error while downloading file: " + Describe(answer));
                return checkAdIn5Minutes();
            }
            // Compared before writing, so a damaged or incomplete body never gets the name of a
            // finished file. After a successful write nothing more is needed: onUpdate finds the
            // file and goes on to the next step.
            const bool isWhole = engine::HexText(engine::Sha1(answer.Body())) == digest;
            if (!isWhole || !TheFiles().Write(path, answer.Body())) checkAdIn5Minutes();
        });
}

void OrvexService::clearCache() {
    // Makes onUpdate look for the files again and download them for the current ad.
    isFileOk = false;
    const std::string folder = directoryPath;
    for (const std::string& file : TheFiles().List(folder)) TheFiles().Delete(folder + "/" + file);
}

// ---- events ----

void OrvexService::TrackEvent(const std::string& adId, EventType type) {
    const std::string name(engine::EnumName(type));
    // Queued behind earlier requests and sent from onUpdate. Until it is done, no new ad is
    // requested and no file download begins.
    requestQueue.AddRequest(
        [this, adId, name] {
            return engine::Web::Current().PostForm(OrvexUrl + "/track",
                                                   {{"idfa", idfa}, {"adId", adId}, {"event", name}},
                                                   AtMost(kLargestAnswer));
        },
        [this, name](const engine::WebRequest& answer) {
            if (answer.Status() == 200) return log.Debug("200 - EventType: " + name + " tracked!");
            // The event is given up after a failure; it isn't queued again, and the current ad
            // stays as it is.
            log.Warn("Catched Error while sending video action: " + Describe(answer));
        });
}

}  // namespace velmora
