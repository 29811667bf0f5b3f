/*
 * Describes a research in one of two forms. With HasDescription set, the description takes the
 * place of the level information; otherwise the same text goes to the optional Effect label, next
 * to the level, the current value and the value after the next level. FormatValue adds the sign
 * and the unit.
 */
#include "screens/research/TechtreeUpgradeInfoUI.h"

#include <cmath>

#include "core/assets/AssetCache.h"
#include "core/config/research/TechtreeEntryConfig.h"
#include "core/texts/GameUtil.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/TechtreeManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(TechtreeUpgradeInfoUI);

void TechtreeUpgradeInfoUI::SetConfig(const TechtreeEntryConfig& entry) {
    Image->SetSprite(AssetCache::Instance().LoadSync(entry.Image));
    NameLabel->SetText(entry.Name.LocalizedText());
    DescriptionUI->SetActive(entry.HasDescription);
    LevelInfoUI->SetActive(!entry.HasDescription);
    if (entry.HasDescription) return Description->SetText(entry.Description.LocalizedText());

    if (Effect) Effect->SetText(entry.Description.LocalizedText());
    const auto& ship = transaction::TransactionDBManager::Instance().ShipData();
    const int level = entry.GetLevel(ship);
    LevelLabel->SetText(level, entry.Levels.size());
    const double value = TechtreeManager::Instance().GetCurrentValue(entry.Type, ship);
    CurrentVal->SetText(FormatValue(entry.ValueType(), value));
    NextInc->Owner().SetActive(!entry.IsMaxedLevel(level));
    if (entry.IsMaxedLevel(level)) return;
    const TechtreeLevel& next = *entry.GetLevelData(level + 1);
    // A level's GetValue is an increase, so it is added to the current value: 0.1 and 0.05 more
    // are shown as 15 percent.
    NextInc->SetText(FormatValue(next.ValueType, value + next.GetValue()));
}

std::string TechtreeUpgradeInfoUI::FormatValue(TechtreeValueType type, double value) {
    const auto text = [&](double number, const char* unit) {
        // The plus depends on the value before rounding, and zero gets one too.
        return std::string(value >= 0 ? "+" : "") + util::GameUtil::DoubleToText(number) + unit;
    };
    switch (type) {
        case TechtreeValueType::Percent:
            // Percentages are held as fractions and rounded to one decimal: 0.1234 becomes 123,
            // then 12.3.
            return text(std::nearbyint(value * 1000) / 10, "%");
        case TechtreeValueType::Seconds:
            return text(std::nearbyint(value * 100) / 100, "s");
        case TechtreeValueType::Minutes:
            // The value is in seconds here as well: 90 becomes 1.5 minutes.
            return text(std::nearbyint(value / 60 * 100) / 100, "min");
        case TechtreeValueType::Count:
            break;
    }
    return text(value, "");
}

}  // namespace velmora::ui
