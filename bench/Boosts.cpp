// Measures the calculation of a boosted value for a player with all boosts, parts and research, compared to a
// single lookup in a hash table. The fight calculates several such values for each shot, hit and kill; the
// upgrade screen calculates the affordable levels in each frame.

#include <benchmark/benchmark.h>

#include <string>
#include <unordered_map>

#include "core/config/ConfigIndexManager.h"
#include "engine/Log.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/ShipData.h"
#include "rules/BoostHelper.h"
#include "rules/BoostManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"
#include "support/TestWorld.h"

using namespace velmora;

namespace {

/// An id as long as real ones.
std::string Id(const std::string& name) { return "7c0e3f5a4f0b4d529a55" + name; }

class LateGame {
public:
    LateGame() {
        AuthorBoosts();
        AuthorParts();
        AuthorResearch();
        AuthorProperties();
        engine::LogRecorder log;  // suppresses complaints about missing names and pictures
        RunToEnd(PlayerShipConfigManager::Instance().InitCo());
        RunToEnd(ShipPartManager::Instance().InitCo());
        RunToEnd(TechtreeManager::Instance().InitCo());
        RunToEnd(BoostManager::Instance().InitCo());
        RunToEnd(ShipManager::Instance().InitCo());
    }

private:
    void Author(const std::string& kind, const std::vector<std::string>& records) {
        std::string list;
        for (const std::string& record : records) {
            const std::string path = kind + std::to_string(list.size());
            world.Author(path + ".json", "{ \"type\": \"" + kind + "\", " + record + " }");
            list += (list.empty() ? "\"" : ", \"") + path + "\"";
        }
        world.Author(ConfigIndexManager::GetIndexFileForType(kind) + ".json",
                     R"({ "type": "ConfigAssetIndex", "files": [ )" + list + " ] }");
    }
    void AuthorBoosts() {
        std::vector<std::string> records;
        for (const char* type :
             {"WeaponDamageInc", "MissileDamageInc", "MachineGunDamageInc", "AbilityValueInc", "HullInc",
              "DarkMatterDropInc", "CreditsDropInc", "MachineGunSpeedInc"})
            records.push_back("\"Type\": \"" + std::string(type) +
                              R"(", "Value": { "A": 0.05, "B": 1.01 }, "Cost": { "A": 5, "B": 1.1 })");
        Author("PermanentBoostConfig", records);
        for (int type = 0; type < 20; ++type)
            ship.boosts.SetPermanentBoost(static_cast<BoostType>(type), 400);
        ship.boosts.AddTemporaryBoost(TemporaryBoostType::Credits_x2, 1e6);
        ship.boosts.AddTemporaryBoost(TemporaryBoostType::MGDamage_x2, 1e6);
        ship.boosts.SetPremiumBoost(PermanentPremiumBoostType::CreditsDoubler);
        ship.boosts.SetPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
        BoostManager::Instance().SetTemporaryMultiplicatorBoost(BoostType::WeaponDamageInc, 1);
        BoostManager::Instance().SetTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
        BoostManager::Instance().SetTemporaryMultiplicatorBoost(BoostType::BountyRushBoost, 1);
    }
    void AuthorParts() {
        std::vector<std::string> records;
        const char* slots[] = {"Cockpit", "Jet", "Wing", "Trail", "MG", "Missile"};
        for (int i = 0; i < 60; ++i) {
            std::string tiers;
            for (const char* type : {"Damage", "Gold", "Hull", "CritDmg", "MachineGunDmg", "AbilityDmg"})
                tiers +=
                    "{ \"Type\": \"" + std::string(type) + R"(", "Amount": 0.1, "NeededFragments": 10 }, )";
            const std::string id = Id("part" + std::to_string(i));
            records.push_back("\"Id\": \"" + id + "\", \"Type\": \"" + slots[i % 6] +
                              R"(", "Rarity": "Common", "Modifier": { "Modifiers": [ )" + tiers + "] }");
            ship.fragments.Set(id, 100);
            ship.config.AssignPart(static_cast<ShipPartType>(i % 6), id);
        }
        Author("ShipPartConfig", records);
    }
    void AuthorResearch() {
        std::vector<std::string> records;
        for (int type = 1; type <= 42; ++type) {
            const std::string name(engine::EnumName(static_cast<TechTreeModifierType>(type)));
            std::string levels;
            for (int level = 0; level < 10; ++level) levels += R"({ "Value": 0.01 }, )";
            records.push_back("\"Id\": \"" + Id(name) + "\", \"Type\": \"" + name + "\", \"Levels\": [ " +
                              levels + "]");
            ship.techtree.AddLevel(Id(name), 10);
        }
        Author("TechtreeEntryConfig", records);
    }
    void AuthorProperties() {
        std::vector<std::string> records;
        for (const char* type : {"MachineGun", "Abilities", "Missile", "Hull"})
            records.push_back("\"Type\": \"" + std::string(type) +
                              R"(", "Value": { "A": 10, "B": 1.05 }, "Cost": { "A": 5, "B": 1.01 })");
        Author("PlayerShipPropertyConfig", records);
        for (int type = 0; type < 4; ++type) ship.upgrades.SetLevel(static_cast<ShipPropertyType>(type), 100);
    }

    TestWorld world;
    transaction::TransactionDBManager database;
    transaction::db::ShipData& ship = const_cast<transaction::db::ShipData&>(database.ShipData());
};

void BoostedValue(benchmark::State& run) {
    const auto query = static_cast<BoostQueryType>(run.range(0));
    for (auto _ : run) benchmark::DoNotOptimize(BoostHelper::CalculateBoostedValue(10, query));
    run.SetLabel(std::string(engine::EnumName(query)));
}

void HashLookup(benchmark::State& run) {
    std::unordered_map<std::string, int> levels;
    for (int i = 0; i < 60; ++i) levels[Id("part" + std::to_string(i))] = i;
    const std::string key = Id("part7");
    for (auto _ : run) benchmark::DoNotOptimize(levels.find(key)->second);
}

void AffordableLevels(benchmark::State& run) {
    const ShipManager& ship = ShipManager::Instance();
    const double credits = ship.GetShipPropertyUpgradeCost(ShipPropertyType::Missile, 1000);
    for (auto _ : run) benchmark::DoNotOptimize(ship.GetAffordableLevels(ShipPropertyType::Missile, credits));
    run.SetLabel("1000 levels");
}

BENCHMARK(BoostedValue)
    ->Arg(static_cast<int>(BoostQueryType::MachineGunDamage))
    ->Arg(static_cast<int>(BoostQueryType::CreditsDropLevel))
    ->Arg(static_cast<int>(BoostQueryType::MissileDamage))
    ->Arg(static_cast<int>(BoostQueryType::Evasion));
BENCHMARK(HashLookup);
BENCHMARK(AffordableLevels);

}  // namespace

int main(int count, char** arguments) {
    LateGame game;
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
