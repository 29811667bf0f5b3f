/*
 * Fills the card at once if UserInfoManager has the profile, and otherwise shows placeholders and
 * polls. Two fields drive the polling in OnUpdate: retrieveData stands for a missing profile, a
 * non-empty fbId for a picture that PlayerPictures is still loading. ShowImage and
 * ShowDefaultImage clear fbId once the picture is settled, which ends the polling.
 */
#include "screens/friends/PlayerCardUI.h"

#include <algorithm>
#include <functional>

#include "core/DateTimeUtil.h"
#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "online/friends/UserInfoManager.h"
#include "online/requests/NimbraService.h"
#include "rules/PlayerPower.h"
#include "screens/friends/PlayerPictures.h"

namespace velmora::ui {

REGISTER_COMPONENT(PlayerCardUI, Phase::Interface);

void PlayerCardUI::Show(const std::string& id) {
    if (const SearchUserEntry* user = UserInfoManager::Instance().GetUserInfo(id)) return Show(*user);
    userId = id;
    // Otherwise OnUpdate would go on loading the picture of the player shown before.
    fbId.clear();
    retrieveData = true;
    Name->SetText("???");
    HighestSector->SetText("???");
    Power->SetText("???");
    if (LastLogin) {
        LastLogin->Owner().SetActive(true);
        LastLogin->SetText("???");
    }
    Image->Owner().SetActive(false);
    LoadingSpinner->SetActive(true);
}

void PlayerCardUI::Show(const SearchUserEntry& user) {
    userId = user.userId;
    fbId = user.fbId;
    retrieveData = false;
    Name->SetText(LocalizableText::EscapeMarkup(user.name));
    HighestSector->SetText(user.highestSector);
    Power->SetText(util::GameUtil::DoubleToText(RoundedPower(user.power)));
    if (LastLogin) ShowLastLogin(user.lastLogin);
    fbId.empty() ? ShowDefaultImage() : ShowImage();
}

void PlayerCardUI::ShowLastLogin(int32_t seconds) {
    LastLogin->Owner().SetActive(seconds > 0);
    const engine::TimeSpan elapsed =
        NimbraService::Instance().ServerUtcNow() - util::DateTimeUtil::FromUnixtime(seconds);
    // Whole hours, and at least 0 in case the login lies ahead of the server's time: 23 hours give
    // "23h", 49 hours give 49 / 24, so "2d".
    const auto hours = std::max(0, static_cast<int>(elapsed.Seconds() / 3600));
    LastLogin->SetText(hours >= 24 ? std::to_string(hours / 24) + "d" : std::to_string(hours) + "h");
}

/// Always the same one for the same player.
void PlayerCardUI::ShowDefaultImage() {
    fbId.clear();
    Image->SetTexture(nullptr);
    // The remainder is a valid index as long as DefaultImages isn't empty: a hash of 10 with 4
    // sprites picks index 2.
    Image->SetSprite(DefaultImages[std::hash<std::string>()(userId) % DefaultImages.size()]);
    Image->Owner().SetActive(true);
    LoadingSpinner->SetActive(false);
}

void PlayerCardUI::ShowImage() {
    const PlayerPictures::Picture& picture = PlayerPictures::Instance().Get(fbId);
    // Loading has ended without a texture, so nothing more will come for this id.
    if (!picture.isLoading && !picture.texture) return ShowDefaultImage();
    Image->Owner().SetActive(!picture.isLoading);
    LoadingSpinner->SetActive(picture.isLoading);
    if (picture.isLoading) return;
    Image->SetTexture(picture.texture);
    fbId.clear();
}

void PlayerCardUI::OnUpdate() {
    if (!fbId.empty()) ShowImage();
    if (!retrieveData || !UserInfoManager::Instance().GetUserInfo(userId)) return;
    // Show assigns userId, so it gets a copy rather than a reference to the member.
    Show(std::string(userId));
    DataUpdated();
}

}  // namespace velmora::ui
