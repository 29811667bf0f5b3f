/*
 * Reads the energy count on every update and splits it into whole units, shown as a number, and
 * the fraction of the next one, shown as a bar and a countdown.
 */
#include "screens/hud/EnergyUI.h"

#include <cmath>

#include "core/Phase.h"
#include "core/config/items/EnergyConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "rules/ItemManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(EnergyUI, Phase::Interface);

void EnergyUI::OnUpdate() {
    const EnergyConfig* config = ItemManager::Instance().GetConfigByType(EnergyType);
    if (!config) return;
    const auto& energy = transaction::TransactionDBManager::Instance().Inventory().energy;
    const engine::DateTime now = engine::TheClock().UtcNow();
    const float count = energy.GetEnergyCount(EnergyType, now);
    const float whole = std::floor(count), nextUnit = count - whole;

    // Both shown values start at -1, so the first update writes the text; later ones do so only
    // after a change.
    if (static_cast<int>(whole) != shownCount || config->Maximum != shownMaximum) {
        shownCount = static_cast<int>(whole);
        shownMaximum = config->Maximum;
        EnergyCount->SetText(shownCount, shownMaximum);
    }
    EnergyProgress->SetProgress(nextUnit, 0);
    EnergyProgress->Owner().SetActive(energy.IsGenerating(EnergyType, now));
    if (!Timer) return;
    // At a count of 3.25 and a RegenerationTime of 600, 0.75 of a unit is left, or 450 seconds.
    const auto left = engine::TimeSpan::FromSeconds((1 - nextUnit) * config->RegenerationTime);
    Timer->SetText(util::GameUtil::TimeSpanToShortCountdown(left));
}

}  // namespace velmora::ui
