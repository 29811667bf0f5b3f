#pragma once

// Another player in a list: picture, name and progress. If the profile isn't loaded yet, it appears as soon
// as the backend has answered.

#include <string>
#include <vector>

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "online/friends/SearchUserEntry.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class PlayerCardUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, DefaultImages, LoadingSpinner, Name, HighestSector, Power));
        f(FIELDS(LastLogin));
    }
    /// Shows placeholders until the profile is loaded.
    void Show(const std::string& userId);
    void Show(const SearchUserEntry& user);
    const std::string& UserId() const { return userId; }
    /// Raised when a missing profile has arrived.
    engine::Event<> DataUpdated;

    void OnUpdate() override;

private:
    void ShowDefaultImage();
    void ShowImage();
    void ShowLastLogin(int32_t seconds);

    engine::Ref<engine::Image> Image;
    std::vector<std::shared_ptr<engine::Sprite>> DefaultImages;  // for players without a profile picture
    engine::Ref<engine::Object> LoadingSpinner;
    engine::Ref<engine::Text> Name;
    engine::Ref<LocalizableText> HighestSector, Power, LastLogin;

    std::string userId;
    std::string fbId;           // of the picture that is loading; otherwise empty
    bool retrieveData = false;  // the profile isn't loaded yet
};

}  // namespace velmora::ui
