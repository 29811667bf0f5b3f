/*
 * Checks the planned boss list: that no other record of its class exists, that each entry names a
 * boss, and that no sector is listed twice. It loads other configurations to do so, which makes
 * the check slow compared with one that reads only its own fields.
 */
#include "core/config/level/SectorBossConfig.h"

#include <set>

#include "engine/Platform.h"

namespace velmora {

REGISTER_RECORD(SectorBossConfig);

namespace {

/// No index lists records of this class, so all files are searched.
bool IsOnlyBossList(const SectorBossConfig& own) {
    std::error_code error;
    for (const std::string& file :
         engine::FilesBelow(engine::Platform::Current().assetFolder + "/Config", error)) {
        // Record paths carry no extension: "Level/Bosses.json" becomes "Config/Level/Bosses",
        // which can be compared with Path().
        const std::string path = "Config/" + file.substr(0, file.rfind('.'));
        if (path == own.Path() || !file.ends_with(".json")) continue;
        const auto other = engine::Assets::TryLoad<engine::Record>(path);
        // A null record casts to null as well and so doesn't count as a second list.
        if (std::dynamic_pointer_cast<SectorBossConfig>(other)) return false;
    }
    return true;
}

}  // namespace

void SectorBossConfig::Check(std::vector<std::string>& complaints) const {
    if (!IsOnlyBossList(*this)) complaints.push_back("Found multiple Sector Boss Config");
    std::set<int32_t> known;
    for (const SectorBossEntry& entry : bosses) {
        const std::string sector = std::to_string(entry.Sector);
        if (!entry.BossReference.IsAssigned())
            complaints.push_back("Boss Sector Config for Sector " + sector + " is null!");
        // insert reports false for a sector already in the set, so three entries for one sector
        // give two complaints.
        if (!known.insert(entry.Sector).second)
            complaints.push_back("Boss Sector contains duplicate Entry for Sector: " + sector);
    }
}

}  // namespace velmora
