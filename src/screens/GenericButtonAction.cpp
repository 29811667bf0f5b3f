#include "screens/GenericButtonAction.h"

#include "engine/web/Links.h"
#include "screens/signins/FacebookHelper.h"
#include "ui/ShopOpener.h"

namespace velmora {

REGISTER_COMPONENT(GenericButtonAction);

void GenericButtonAction::Reset() { Button->Clicked.Add<&GenericButtonAction::OnClicked>(this); }

void GenericButtonAction::onObjectReleased(engine::Object&) {
    Button->Clicked.Remove<&GenericButtonAction::OnClicked>(this);
}

void GenericButtonAction::OnClicked() {
    switch (Action) {
        case ActionType::OpenFacebook:
            return ui::FacebookHelper::OpenFacebookPage();
        case ActionType::OpenBoostershop:
            return ShopOpener::Open(ShopType::Booster, Context);
        case ActionType::OpenPremiumShop:
            return ShopOpener::Open(ShopType::Premium, Context);
        case ActionType::OpenDarkMatterShop:
            return ShopOpener::Open(ShopType::DarkMatter, Context);
        case ActionType::PlatformLink:
            engine::OpenLink(androidURL);
            return;
    }
}

}  // namespace velmora
