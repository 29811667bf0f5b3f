/*
 * Loads the one record of global settings, keeps it for later callers, and states which fields its
 * JSON must have. Check() adds the rules that a field list can't express, and IsUnlocked() weighs
 * its own sector limit against the current player.
 */
#include "core/config/GlobalConfig.h"

#include "core/DateTimeUtil.h"
#include "core/conditions/ConditionWorld.h"
#include "core/config/ship/ShipPartConfig.h"

namespace velmora {

REGISTER_RECORD(GlobalConfig);

const GlobalConfig& GlobalConfig::Instance() {
    static engine::Ref<engine::Assets> loadedFrom;
    static std::shared_ptr<const GlobalConfig> instance;
    // The cached record belongs to one Assets object. When another becomes current it is loaded
    // again, so don't keep the returned reference across such a change.
    if (loadedFrom != &engine::Assets::Current()) {
        instance = engine::Assets::Load<GlobalConfig>("Config/Global");
        // A failed load leaves a record with default values, which stays until the assets change;
        // nothing tries again before that.
        if (!instance) instance = std::make_shared<GlobalConfig>();
        loadedFrom = &engine::Assets::Current();
    }
    return *instance;
}

void GlobalConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(SectorConfig, DDrive, DailyRaffle, ShipFragments, FlyingChests, Objectives,
                      OfflineProgression, AdPackageConfig, PromoConfig, FriendsConfig));
    f(FIELDS(Changelog, GameBot, ShopConfig, InterstitialConfig, DefaultNotificationStyle));
}

bool InterstitialConfig::IsUnlocked() const {
    const PlayerWorld* player = PlayerWorld::Current.Get();
    // A last purchase at kUnixStart stands for no purchase at all. Without a current player the
    // answer is false.
    return player && player->TestGroup() == "gameplay_v14_interstitials" &&
           player->HighestSector() >= unlockSektor &&
           player->LastPurchase(nullptr) == util::DateTimeUtil::kUnixStart;
}

void GlobalConfig::Check(std::vector<std::string>& complaints) const {
    if (Path() != "Config/Global") complaints.push_back("the game reads only \"Config/Global\"");
    for (const double factor : {SectorConfig.BossRewardFactor, SectorConfig.LevelHealthFactor,
                                SectorConfig.LevelDPSFactor, SectorConfig.LevelDamageFactor})
        if (factor <= 0) complaints.push_back("all factors of \"SectorConfig\" must be above 0");
    // Sector 1 is refused too, so 2 is the lowest value that passes.
    if (OfflineProgression.UnlockSector <= 1)
        complaints.push_back("a new player can't begin with what happened offline");
    if (FlyingChests.CooldownSeconds <= 0) complaints.push_back("flying chests need a pause between them");
}

}  // namespace velmora
