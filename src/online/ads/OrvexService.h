#pragma once

// Our other games introduce themselves with a short film. This service asks our server which one it is to be,
// and has its film and its icon ready in the data folder before anybody wants to see them.

#include <optional>
#include <string>

#include "core/logging/LogManager.h"
#include "core/tasks/WebRequestQueue.h"
#include "engine/Instant.h"
#include "online/line/Request.h"
#include "rules/Manager.h"

namespace velmora {

class OrvexService : public Manager<OrvexService> {
public:
    enum class EventType { Unknown, Click, Dismiss, Impression };

    struct ServerResponse {
        struct AdConfiguration {
            std::string AdId;
            std::string VideoURL, VideoSHA1;  // 40 lower-case hexadecimal digits
            std::string InstallLink;
            std::string IconURL, IconSHA1;
            std::string BgColor;  // "#14123a"
            std::string Title, SubTitle, Header, ButtonText;

            void Fields(JsonFields& f);
            /// In the data folder. Empty when the digest or the address's ending could name anything else.
            std::string GetVideoPath() const { return CachedFile(VideoSHA1, VideoURL); }
            std::string GetIconPath() const { return CachedFile(IconSHA1, IconURL); }

        private:
            static std::string CachedFile(const std::string& digest, const std::string& address);
        };

        AdConfiguration adConfig;  // without an id there is none
        int32_t expires = 0;       // seconds

        void Fields(JsonFields& f) { f("adConfig", adConfig), f("expires", expires); }
    };
    using AdConfiguration = ServerResponse::AdConfiguration;

    /// The server's address. Empty: there is none.
    static inline std::string OrvexUrl;
    static constexpr const char* directoryPath = "orvex";

    OrvexService();
    /// Only once. Nothing is asked before, and nothing without an id that the player lets us use.
    void Initialize(const std::string& gameCode, const std::string& advertisingId);

    bool IsAdReady() const;
    const std::optional<AdConfiguration>& GetAdConfig() const { return currentAdConfig; }
    void TrackEvent(const std::string& adId, EventType type);
    /// The current one was shown: asks for the next.
    void CheckAd() { DropAd({}); }
    /// While its film plays, nothing in the folder changes.
    void LockVideoFile(bool lock) { isVideoFileLocked = lock; }

private:
    void onUpdate();
    void retrieveAdConfig();
    void OnAnswer(const engine::WebRequest& answer);
    void downloadFile(const std::string& address, const std::string& path, const std::string& digest,
                      size_t largest);
    void DropAd(engine::TimeSpan pause);
    void checkAdIn5Minutes() { DropAd(engine::TimeSpan::FromMinutes(5)); }
    void clearCache();

    const logging::Logger& log = logging::LogManager::Instance().GetLogger("velmora.OrvexService", false);
    util::WebRequestQueue requestQueue;
    std::optional<AdConfiguration> currentAdConfig;
    engine::Instant nextCheck;
    bool isInitialized = false;
    bool isFileOk = false;  // film and icon are there
    std::string gameId, idfa;
    bool isVideoFileLocked = false;
};

}  // namespace velmora
