#pragma once

// The instruments of a fight as the game has them, around a field without a level: the real templates, and
// the real configuration behind them.

#include <gtest/gtest.h>

#include "combat/abilities/AbilityManager.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScreenReader.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostManager.h"
#include "rules/EventConfigManager.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "rules/ItemManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"
#include "support/BlankGame.h"
#include "support/TestWorld.h"

namespace velmora {

struct Hud : testing::Test {
    Hud() {
        engine::Platform::Current().assetFolder = SOURCE_DIR "/assets";
        util::LayerUtil::DefineLayers();
        test.world.Add(interface);
        engine::RunToEnd(items.InitCo());
        engine::RunToEnd(parts.InitCo());
        engine::RunToEnd(properties.InitCo());
        engine::RunToEnd(techtree.InitCo());
        engine::RunToEnd(boosts.InitCo());
        engine::RunToEnd(events.InitCo());
        engine::RunToEnd(sectors.InitCo());
        engine::RunToEnd(ship.InitCo());
        StartBlankGame(database);
        Statistics().progress.SetSector(1);
        Statistics().progress.Dimension = 1;
        auto& eye = engine::Object::Create("Eye");
        eye.SetPosition({0, 63.9f, -26.7f});
        eye.SetRotation(engine::FromEuler({55, 0, 0}));
        eye.Add<engine::Camera>().FieldOfView = 50;
    }

    engine::Object& Show(const std::string& path) {
        return engine::Assets::Load<engine::Template>(path)->Instantiate();
    }
    /// A template that only the test needs.
    std::shared_ptr<engine::Template> Author(const std::string& name, std::string_view json) {
        test.Author("templates/" + name + ".json", json);
        const std::string content =
            std::exchange(engine::Platform::Current().assetFolder, test.platform.folder);
        const auto authored = engine::Assets::Load<engine::Template>(name);
        engine::Platform::Current().assetFolder = content;
        return authored;
    }
    void Frame(int count = 1, float seconds = 0.125f) {
        while (count-- > 0) {
            engine::Input::Current().BeginFrame();
            test.RunFrames(1, seconds);
        }
    }
    void Tap(const char* control) {
        const auto pixel = engine::ScreenReader::FindControl(control);
        ASSERT_TRUE(pixel) << control << " among\n" << engine::ScreenReader::Describe();
        engine::Input::Current().Tap(*pixel);
        Frame(4);
    }
    static bool Shows(std::string_view text) { return engine::ScreenReader::Shows(text); }
    engine::Object& Find(const char* path) { return *test.world.FindObject(path); }

    // The player as a test wants them.
    transaction::db::ShipData& Ship() { return const_cast<transaction::db::ShipData&>(database.ShipData()); }
    transaction::db::Statistics& Statistics() {
        return const_cast<transaction::db::Statistics&>(database.Statistics());
    }
    transaction::db::Inventory& Inventory() {
        return const_cast<transaction::db::Inventory&>(database.Inventory());
    }

    TestWorld test;
    engine::Interface interface;
    transaction::TransactionDBManager database;
    GameContext context;
    ItemManager items;
    PlayerShipConfigManager properties;
    ShipPartManager parts;
    TechtreeManager techtree;
    BoostManager boosts;
    EventConfigManager events;
    balancing::SectorBalancing sectors;
    ShipManager ship;
    GameProgressManager progress;
    WalletManager wallet;
    TutorialManager tutorial;
    AbilityManager abilities;
};

}  // namespace velmora
