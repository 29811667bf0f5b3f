#pragma once

// A player's ship with authored rules of its own: few parts, boosts and curves whose numbers are easy to
// follow.

#include <gtest/gtest.h>

#include <iostream>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "core/config/ConfigIndexManager.h"
#include "engine/Log.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostManager.h"
#include "rules/FightTime.h"
#include "rules/GameContext.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"
#include "support/TestWorld.h"

namespace velmora {

struct ShipRules : testing::Test {
    ~ShipRules() override {
        FightTime::AddTimePassed(1);  // since less than a millisecond wouldn't be taken
        FightTime::SwapTimePassed();
        // A mistake in an asset only shows as a wrong number elsewhere.
        if (!HasFailure()) return;
        for (const auto& line : log.Lines()) std::cerr << line.text << ' ' << line.about << '\n';
    }

    /// Writes a record and enters it into its index.
    void Author(const std::string& kind, const std::string& fields) {
        std::vector<std::string>& files = authored[kind];
        const std::string path = kind + std::to_string(files.size());
        test.Author(path + ".json", "{ \"type\": \"" + kind + "\", " + fields + " }");
        files.push_back(path);
        std::string list;
        for (const std::string& file : files) list += (list.empty() ? "\"" : ", \"") + file + "\"";
        test.Author(ConfigIndexManager::GetIndexFileForType(kind) + ".json",
                    R"({ "type": "ConfigAssetIndex", "files": [ )" + list + " ] }");
    }
    void Load() {
        RunToEnd(properties.InitCo());
        RunToEnd(parts.InitCo());
        RunToEnd(techtree.InitCo());
        RunToEnd(boosts.InitCo());
        RunToEnd(ship.InitCo());
    }

    /// Adds a research entry with one level, and marks that level as done.
    void AddResearch(const std::string& type, double value, const std::string& valueType = "Percent") {
        Author("TechtreeEntryConfig",
               "\"Id\": \"" + type + "\", \"Type\": \"" + type +
                   R"(", "Category": "OffenseResearch", "Levels": [ { "ValueType": ")" + valueType +
                   "\", \"Value\": " + std::to_string(value) + " } ]");
        Ship().techtree.AddLevel(type, 1);
    }

    // Write access to the player's data.
    transaction::db::ShipData& Ship() { return const_cast<transaction::db::ShipData&>(database.ShipData()); }
    transaction::db::Statistics& Statistics() {
        return const_cast<transaction::db::Statistics&>(database.Statistics());
    }
    transaction::db::Inventory& Inventory() {
        return const_cast<transaction::db::Inventory&>(database.Inventory());
    }

    engine::LogRecorder log;  // records the warnings about missing names and pictures
    TestWorld test;
    transaction::TransactionDBManager database;
    GameContext context;
    PlayerShipConfigManager properties;
    ShipPartManager parts;
    TechtreeManager techtree;
    BoostManager boosts;
    ShipManager ship;

private:
    std::map<std::string, std::vector<std::string>> authored;
};

/// Counts how often an event is raised.
class Counter : public engine::Living {
public:
    explicit Counter(engine::Event<>& event) { event.Add<&Counter::Count>(this); }
    int Take() { return std::exchange(count, 0); }

private:
    void Count() { ++count; }
    int count = 0;
};

}  // namespace velmora
