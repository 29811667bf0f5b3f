// Measures the calculation of a boosted value for a player with all boosts, parts and research, compared to a
// single lookup in a hash table. The fight calculates several such values for each shot, hit and kill; the
// upgrade screen calculates the affordable levels in each frame.

#include <benchmark/benchmark.h>

#include <string>
#include <unordered_map>

#include "rules/BoostHelper.h"
#include "shiprules/ShipRules.h"

using namespace velmora;

namespace {

/// An id as long as real ones.
std::string Id(const std::string& name) { return "7c0e3f5a4f0b4d529a55" + name; }

// Sets up the heavily upgraded player whose state the benchmarks read. It borrows the helpers of a
// test fixture, but main creates it instead of a test runner. The empty TestBody is there so that
// the class can be instantiated.
struct LateGame : ShipRules {
    LateGame() {
        AuthorBoosts();
        AuthorParts();
        AuthorResearch();
        AuthorProperties();
        // Has to come last, since the four methods before it author the configs that are loaded
        // here.
        Load();
    }
    void TestBody() override {}

    void AuthorBoosts() {
        for (const char* type :
             {"WeaponDamageInc", "MissileDamageInc", "MachineGunDamageInc", "AbilityValueInc", "HullInc",
              "DarkMatterDropInc", "CreditsDropInc", "MachineGunSpeedInc"})
            Author("PermanentBoostConfig",
                   "\"Type\": \"" + std::string(type) +
                       R"(", "Value": { "A": 0.05, "B": 1.01 }, "Cost": { "A": 5, "B": 1.1 })");
        auto& owned = Ship().boosts;
        // Types are addressed by number, 0 to 19, so levels are also set for types that have no
        // config above.
        for (int type = 0; type < 20; ++type) owned.SetPermanentBoost(static_cast<BoostType>(type), 400);
        owned.AddTemporaryBoost(TemporaryBoostType::Credits_x2, 1e6);
        owned.AddTemporaryBoost(TemporaryBoostType::MGDamage_x2, 1e6);
        owned.SetPremiumBoost(PermanentPremiumBoostType::CreditsDoubler);
        owned.SetPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
        boosts.SetTemporaryMultiplicatorBoost(BoostType::WeaponDamageInc, 1);
        boosts.SetTemporaryMultiplicatorBoost(BoostType::CreditsDropInc, 1);
        boosts.SetTemporaryMultiplicatorBoost(BoostType::BountyRushBoost, 1);
    }
    void AuthorParts() {
        // The order must match the values of ShipPartType, because i % 6 picks both the name in
        // the config and the slot to assign. Part 8, for example, is a "Wing" and goes to the type
        // with the value 2.
        const char* slots[] = {"Cockpit", "Jet", "Wing", "Trail", "MG", "Missile"};
        for (int i = 0; i < 60; ++i) {
            std::string tiers;
            for (const char* type : {"Damage", "Gold", "Hull", "CritDmg", "MachineGunDmg", "AbilityDmg"})
                tiers +=
                    "{ \"Type\": \"" + std::string(type) + R"(", "Amount": 0.1, "NeededFragments": 10 }, )";
            const std::string id = Id("part" + std::to_string(i));
            Author("ShipPartConfig", "\"Id\": \"" + id + "\", \"Type\": \"" + slots[i % 6] +
                                         R"(", "Rarity": "Common", "Modifier": { "Modifiers": [ )" + tiers +
                                         "] }");
            // Enough for the six tiers even if their needs add up: 6 * 10 = 60.
            Ship().fragments.Set(id, 100);
            Ship().config.AssignPart(static_cast<ShipPartType>(i % 6), id);
        }
    }
    void AuthorResearch() {
        // The enum's name becomes the type and, through Id, the key for AddLevel, so the values 1
        // to 42 must have names. Level 10 matches the ten levels authored.
        for (int type = 1; type <= 42; ++type) {
            const std::string name(engine::EnumName(static_cast<TechTreeModifierType>(type)));
            std::string levels;
            for (int level = 0; level < 10; ++level) levels += R"({ "Value": 0.01 }, )";
            Author("TechtreeEntryConfig",
                   "\"Id\": \"" + Id(name) + "\", \"Type\": \"" + name + "\", \"Levels\": [ " + levels + "]");
            Ship().techtree.AddLevel(Id(name), 10);
        }
    }
    void AuthorProperties() {
        for (const char* type : {"MachineGun", "Abilities", "Missile", "Hull"})
            Author("PlayerShipPropertyConfig",
                   "\"Type\": \"" + std::string(type) +
                       R"(", "Value": { "A": 10, "B": 1.05 }, "Cost": { "A": 5, "B": 1.01 })");
        for (const auto type : engine::EnumValues<ShipPropertyType>()) Ship().upgrades.SetLevel(type, 100);
    }
};

// Passes just the base value 10 and the query; the boosts come from the LateGame that main holds.
// The label is needed because the argument would show up as a bare number.
void BoostedValue(benchmark::State& run) {
    const auto query = static_cast<BoostQueryType>(run.range(0));
    for (auto _ : run) benchmark::DoNotOptimize(BoostHelper::CalculateBoostedValue(10, query));
    run.SetLabel(std::string(engine::EnumName(query)));
}

void HashLookup(benchmark::State& run) {
    std::unordered_map<std::string, int> levels;
    for (int i = 0; i < 60; ++i) levels[Id("part" + std::to_string(i))] = i;
    // Built before the loop, so that hashing and comparing the key are timed, but not assembling
    // it.
    const std::string key = Id("part7");
    for (auto _ : run) benchmark::DoNotOptimize(levels.find(key)->second);
}

void AffordableLevels(benchmark::State& run) {
    const ShipManager& ship = ShipManager::Instance();
    // The price is calculated once, outside the timing. Having exactly the credits for 1000 levels
    // makes the search go that far.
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
    // Replaces the library's own main, because this object must exist before the benchmarks run
    // and stay alive until they end.
    LateGame game;
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
