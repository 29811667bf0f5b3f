#include "screens/friends/PlayerPictures.h"

#include "online/account/FBManager.h"

namespace velmora::ui {

namespace {

constexpr engine::WebLimits kLimits{.totalSeconds = 30, .bodyBytes = 1 << 20};
constexpr size_t kMostPictures = 300;

}  // namespace

const PlayerPictures::Picture& PlayerPictures::Get(const std::string& fbId) {
    const auto found = entries.find(fbId);
    if (found == entries.end()) {
        if (entries.size() >= kMostPictures) entries.clear();
        Entry& entry = entries[fbId];
        entry.request =
            engine::Web::Current().Get(FBManager::GetFBImageUrl(engine::UrlEscape(fbId)), kLimits);
        return entry.picture;
    }
    Entry& entry = found->second;
    if (!entry.request || !entry.request->IsDone()) return entry.picture;
    entry.picture.isLoading = false;
    if (entry.request->Status() == 200)
        if (auto pixels = engine::Pixels::Decode(entry.request->Body()))
            entry.picture.texture = std::make_shared<engine::Texture>(std::move(*pixels));
    entry.request = nullptr;
    return entry.picture;
}

}  // namespace velmora::ui
