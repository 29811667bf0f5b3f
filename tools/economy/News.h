/*
 * Each call of SinceLastTime walks through the rule managers and the player's database and turns
 * whatever is open, active or reached at that moment into a line of text. Meet compares that text
 * with everything listed earlier by the same object and passes on only the new lines. One object
 * therefore has to live as long as the simulated player whose sessions it follows. The managers
 * are shared instances, so they must be set up and hold this player's state before a call.
 */
#pragma once

// Lists what is new to the player in a session, other than higher numbers: features, abilities, parts,
// offers, events, research and awards. New enemies and lessons aren't included.

#include <set>
#include <string>
#include <vector>

#include "core/config/GlobalConfig.h"
#include "core/config/research/TechtreeEntryConfig.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/config/ship/ShipColorStyleConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "engine/EnumNames.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/AchievementConfigManager.h"
#include "rules/AchievementManager.h"
#include "rules/EventConfigManager.h"
#include "rules/GameProgressManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/PromotionManager.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"

namespace velmora {

class News {
public:
    // Installation's constructor runs InitCo for the ship, part and research managers but not for
    // the promotions, so that happens here.
    News() { RunToEnd(PromotionManager::Instance().InitCo()); }

    // The first call returns everything the player already has, since nothing is known yet. Call
    // it once and drop the result to get a starting point.
    std::vector<std::string> SinceLastTime() {
        found.clear();
        const auto& database = transaction::TransactionDBManager::Instance();
        const GameProgressManager& progress = GameProgressManager::Instance();
        const GlobalConfig& config = GlobalConfig::Instance();
        const int sector = progress.HighestSector();
        const auto opens = [&](const char* name, int from) {
            if (sector >= from) Meet(name);
        };
        opens("calendar", config.DailyRaffle.UnlockSector);
        opens("wheel and earnings while away", config.OfflineProgression.UnlockSector);
        opens("adverts for crystals", config.AdPackageConfig.CrystalUnlockSector);
        opens("flying chests", config.FlyingChests.UnlockSector);
        opens("hangar and parts", config.ShipFragments.HangarUnlockSector);
        opens("scrap", config.ShipFragments.ScrapUnlockSecor);
        opens("dimension jump", config.DDrive.UnlockSector);
        for (const auto* ability : PlayerShipConfigManager::Instance().AllAbilities())
            if (ability->IsUnlocked(database.Statistics(), database.ShipData()))
                Meet("ability " + ability->Id);
        for (const auto* color : ShipPartManager::Instance().GetColors())
            if (sector >= color->UnlockSector) Meet("colour " + color->Name.LocalizedText());
        for (const auto type : kExchangeableParts)
            for (const ShipPartConfig* part : ShipPartManager::Instance().GetByType(type)) {
                const int tier =
                    part->Modifier.GetTier(ShipManager::Instance().GetCollectedFragments(part->Id));
                if (part->IsDefault) continue;
                // Lists each tier up to the current one, so tiers skipped between two calls still
                // appear. Tier 2 gives the entries 1, 2 and 3.
                for (int reached = 0; reached <= tier; ++reached)
                    Meet("part " + part->Name.LocalizedText() + " " + std::to_string(reached + 1));
            }
        // Has to come before the loop, which reads the active promotions as this check leaves
        // them.
        PromotionManager::Instance().CheckActivePromotion();
        for (const auto& offer : PromotionManager::Instance().ActivePromotions())
            Meet("offer " + offer.PromotionId);
        if (progress.Dimension() >= 2) {
            Meet("events, research");
            for (const auto& event : EventConfigManager::Instance().EventConfigs())
                if (event->IsActive()) {
                    Meet("event " + event->Id);
                    const int place = database.Statistics().eventProgress.getEventProgress(event->Id);
                    // Looks only at map entries the player has already passed: place 4 checks the
                    // indexes 0 to 2, named 1 to 3, and place 0 or 1 checks none.
                    for (int passed = 0; passed + 1 < place; ++passed)
                        if (const auto* entry = event->EventMap->GetEntry(passed);
                            entry && entry->Type == EventMapEntryTypes::RewardBox)
                            Meet("treasure of " + event->Id + " " + std::to_string(passed + 1));
                }
        }
        for (const auto type : engine::EnumValues<TechTreeModifierType>())
            for (const auto* entry : TechtreeManager::Instance().GetByType(type))
                for (int level = 1; level <= entry->GetLevel(database.ShipData()); ++level)
                    Meet("research " + entry->Id + " " + std::to_string(level));
        // Rank 0 is left out. Only the current rank is listed, unlike the levels of research: a
        // rise from 1 to 3 between two calls gives just the entry 3.
        for (const auto& award : AchievementConfigManager::Instance().Achievements())
            if (const int rank = static_cast<int>(AchievementManager::Instance().GetRank(award->Type)))
                Meet("award " + award->Id + " " + std::to_string(rank));
        return found;
    }

private:
    // The text is the identity, so two things with the same wording count as one. Anything that
    // can be reached in steps needs its number in the text.
    void Meet(const std::string& what) {
        if (known.insert(what).second) found.push_back(what);
    }

    // Never cleared, so an offer or event that ends and comes back isn't listed again.
    std::set<std::string> known;
    std::vector<std::string> found;
};

}  // namespace velmora
