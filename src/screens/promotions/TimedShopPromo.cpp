/*
 * Opens the booster shop on a tap and runs a countdown from its own Timing instead of the
 * promotion's state.
 */
#include "screens/promotions/TimedShopPromo.h"

#include "core/Phase.h"
#include "ui/ShopOpener.h"

namespace velmora::ui {

REGISTER_COMPONENT(TimedShopPromo, Phase::Interface);

void TimedShopPromo::OnCreate() { Button->Clicked.Add<&TimedShopPromo::onButton>(this); }

void TimedShopPromo::OnUpdate() {
    // Outside the dates the text stays as it is.
    if (Timer && Timing.IsActive()) Timer->SetTime(Timing.TimeLeft());
}

void TimedShopPromo::onButton() { ShopOpener::Open(ShopType::Booster, Context); }

}  // namespace velmora::ui
