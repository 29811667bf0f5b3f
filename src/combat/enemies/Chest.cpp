/*
 * Joins the list of flying chests on Reset and leaves it on release, before the ChestClicked
 * listeners run.
 */
#include "combat/enemies/Chest.h"

namespace velmora {

REGISTER_COMPONENT(Chest);

void Chest::Reset() {
    if (FlyingChests::Current) FlyingChests::Current->RegisterChest(*this);
}

void Chest::onObjectReleased(engine::Object&) {
    if (FlyingChests::Current) FlyingChests::Current->UnregisterChest(*this);
    ChestClicked(*this);
    EndedByItself();
}

}  // namespace velmora
