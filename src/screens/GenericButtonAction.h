#pragma once

// Opens a shop or a web page when its button is tapped, so that the screen around it needs no code for it.

#include "core/pools/Prefetchable.h"
#include "engine/ui/Button.h"

namespace velmora {

class GenericButtonAction : public engine::Component, public IPoolingAware {
public:
    enum class ActionType {
        OpenFacebook,
        OpenBoostershop,
        OpenPremiumShop,
        OpenDarkMatterShop,
        PlatformLink
    };

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button));
        f(FIELDS(Context, Action, iosURL, androidURL));
    }

    void Reset() override;
    void onObjectReleased(engine::Object& released) override;

    engine::Ref<engine::Button> Button;
    std::string Context;  // tells the shop where the player came from
    ActionType Action = ActionType::OpenFacebook;
    std::string iosURL;  // not used on this platform
    std::string androidURL;

private:
    void OnClicked();
};

}  // namespace velmora
