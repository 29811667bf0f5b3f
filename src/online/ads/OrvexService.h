#pragma once

// Short films promote the studio's other games. This service asks the promotion server which one to show, and
// downloads its film and its icon to the data folder in advance.

#include <optional>
#include <string>

#include "core/logging/LogManager.h"
#include "core/tasks/WebRequestQueue.h"
#include "engine/Instant.h"
#include "online/requests/Reply.h"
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
            /// The file's path in the data folder. Empty when the checksum or the URL's extension is
            /// malformed, since the path could then lead to any other file.
            std::string GetVideoPath() const { return CachedFile(VideoSHA1, VideoURL); }
            std::string GetIconPath() const { return CachedFile(IconSHA1, IconURL); }

        private:
            static std::string CachedFile(const std::string& digest, const std::string& address);
        };

        AdConfiguration adConfig;  // without an id, there is no ad
        int32_t expires = 0;       // seconds

        void Fields(JsonFields& f) { f("adConfig", adConfig), f("expires", expires); }
    };
    using AdConfiguration = ServerResponse::AdConfiguration;

    /// The server's address. Empty: there is none.
    static inline std::string OrvexUrl;
    static constexpr const char* directoryPath = "orvex";

    OrvexService();
    /// Only the first call counts. The server isn't asked before it, nor if the player doesn't share the
    /// advertising id.
    void Initialize(const std::string& gameCode, const std::string& advertisingId);

    bool IsAdReady() const;
    const std::optional<AdConfiguration>& GetAdConfig() const { return currentAdConfig; }
    void TrackEvent(const std::string& adId, EventType type);
    /// Asks for the next ad, after the current one was shown.
    void CheckAd() { DropAd({}); }
    /// Locked while the film plays, so that nothing in the folder changes.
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
