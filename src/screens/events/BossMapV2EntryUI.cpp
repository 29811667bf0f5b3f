/*
 * Matches a stop's optional highlight and boss pictures to its state; a prefab may leave out those
 * it doesn't need.
 */
#include "screens/events/BossMapV2EntryUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(BossMapV2EntryUI);

void BossMapV2EntryUI::SetState(States next) {
    state = next;
    if (Highlight) Highlight->SetActive(state == States::Current);
    if (BossActiveImg) BossActiveImg->SetActive(state != States::Completed);
    if (BossDefeatedImg) BossDefeatedImg->SetActive(state == States::Completed);
}

}  // namespace velmora::ui
