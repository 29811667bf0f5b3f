/*
 * Serves pictures by polling: Get creates the entry, collects a finished answer through Take,
 * starts a request if one is due, and returns the current state.
 */
#include "screens/friends/PlayerPictures.h"

#include <utility>

#include "online/account/FBManager.h"

namespace velmora::ui {

namespace {

constexpr engine::WebLimits kLimits{.totalSeconds = 30, .bodyBytes = 1 << 20};
constexpr double kSecondsBetweenAttempts = 10;
constexpr size_t kMostPictures = 300;

}  // namespace

const PlayerPictures::Picture& PlayerPictures::Get(const std::string& fbId) {
    // At 300 entries a new id empties the whole cache, pending requests included, so references
    // from earlier Get calls must not be kept.
    if (entries.size() >= kMostPictures && !entries.contains(fbId)) entries.clear();
    Entry& entry = entries[fbId];
    if (entry.request && entry.request->IsDone()) Take(entry);
    if (entry.picture.isLoading && !entry.request && entry.nextAttempt <= engine::Instant::Now())
        entry.request =
            engine::Web::Current().Get(FBManager::GetFBImageUrl(engine::UrlEscape(fbId)), kLimits);
    return entry.picture;
}

void PlayerPictures::Take(Entry& entry) {
    const auto answer = std::exchange(entry.request, nullptr);
    entry.nextAttempt = engine::Instant::Now() + engine::TimeSpan::FromSeconds(kSecondsBetweenAttempts);
    // A retryable failure leaves isLoading set, so Get asks again after 10 seconds; otherwise the
    // entry is final, with or without a texture.
    entry.picture.isLoading = answer->IsRetryable();
    if (answer->Status() != 200) return;
    if (auto pixels = engine::Pixels::Decode(answer->Body()))
        entry.picture.texture = std::make_shared<engine::Texture>(std::move(*pixels));
}

}  // namespace velmora::ui
