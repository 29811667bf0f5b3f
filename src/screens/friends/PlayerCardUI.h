#pragma once

// Another player in a list: picture, name, and how far that player has come. Who isn't known yet shows up as
// soon as the backend has told.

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
        f.Required("Image", Image), f.Required("DefaultImages", DefaultImages);
        f.Required("LoadingSpinner", LoadingSpinner), f.Required("Name", Name);
        f.Required("HighestSector", HighestSector), f.Required("Power", Power), f("LastLogin", LastLogin);
    }
    /// Waits for the profile when there is none.
    void Show(const std::string& userId);
    void Show(const SearchUserEntry& user);
    const std::string& UserId() const { return userId; }
    /// The profile that was missing has come.
    engine::Event<> DataUpdated;

    void OnUpdate() override;

private:
    void ShowDefaultImage();
    void ShowImage();
    void ShowLastLogin(int32_t seconds);

    engine::Ref<engine::Image> Image;
    std::vector<std::shared_ptr<engine::Sprite>> DefaultImages;  // who has no picture gets one of these
    engine::Ref<engine::Object> LoadingSpinner;
    engine::Ref<engine::Text> Name;
    engine::Ref<LocalizableText> HighestSector, Power, LastLogin;

    std::string userId;
    std::string fbId;           // of a picture that is on its way
    bool retrieveData = false;  // of a profile
};

}  // namespace velmora::ui
