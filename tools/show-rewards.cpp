// Saves a screenshot of each kind of reward card, and of the intro for each occasion:
//
//     show-rewards /tmp/rewards 540 960          # rewards-Crystals.png, rewards-intro3.png ...
//
// The environment variable GAME_LANGUAGE=ru shows them in Russian.

#include <cstdio>
#include <cstdlib>
#include <string>

#include "core/config/items/ItemConfig.h"
#include "core/scene/LayerUtil.h"
#include "engine/EnumNames.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/ItemManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TutorialManager.h"
#include "screens/rewards/MultiRewardFX.h"
#include "screens/rewards/PremiumRewardScreen.h"
#include "screens/rewards/ShipPartBoosterConfirmScreen.h"
#include "screens/rewards/ShipPartBoosterFXScreen.h"
#include "support/TestPlatform.h"
#include "ui/OpenScreen.h"

using namespace velmora;
using AnimOrder = PremiumRewardConfig::AnimOrder;

namespace {

// Fills reward configurations with sample values, opens each one's screen in a single shared
// window and world, lets simulated time run, then writes the picture to disk. The engine objects
// and the game's managers have to be set up first, because the sample contents are looked up in
// those managers. One helper builds a card's configuration, one advances time, and one takes a
// configuration from opening to PNG. Every shot creates its own overlay layer and destroys it
// afterwards, so the next begins with a new one.
constexpr float kFrame = 1.0f / 30;

std::shared_ptr<PremiumRewardConfig> Gains(AnimOrder kind) {
    auto gains = std::make_shared<PremiumRewardConfig>();
    switch (kind) {
        case AnimOrder::Ability:
            gains->SetAbility(
                *PlayerShipConfigManager::Instance().GetAbilityConfigById("Bomb_Apocalypse_Canon"), {});
            break;
        case AnimOrder::ShipPart:
            // Takes the first Rare wing in the list, so the loaded data must hold at least one:
            // front() has no valid result on an empty container.
            gains->SetShipPart(*ShipPartManager::Instance()
                                    .GetByTypeAndRarity(ShipPartType::Wing, ShipPartRarity::Rare)
                                    .front(),
                               12, {});
            break;
        case AnimOrder::EventToken:
            gains->SetItem(ConsumableItemType::Radogen_Core, 17, {});
            break;
        case AnimOrder::EP:
            gains->SetEP(250, ConsumableItemType::Supernova_EP, {});
            break;
        case AnimOrder::EPCircle:
            // The sample crosses the threshold: 40 + 70 = 110, which is 10 more than the 100
            // needed.
            gains->SetEPReward({.From = 40,
                                .Increment = 70,
                                .Needed = 100,
                                .EPItemType = ConsumableItemType::Supernova_EP,
                                .EPDoublerType = ConsumableItemType::Regular_EP_Doubler,
                                .EPDoublerUsed = true},
                               ConsumableItemType::Supernova_Key, 3, {});
            break;
        case AnimOrder::PermanentChristmasXP:
            gains->SetPermanenChristmasEP2x(nullptr, nullptr, {});
            break;
        case AnimOrder::Speedup:
            gains->SetSpeedup(93784, {});
            break;
        default:
            // The amount depends on the order of the enumerators: those before TimeWarp, and
            // Credits wherever it stands, get 1234567 and the rest get 3. Moving an enumerator
            // across TimeWarp changes its picture.
            gains->Add(kind, kind < AnimOrder::TimeWarp || kind == AnimOrder::Credits ? 1234567 : 3, {});
    }
    return gains;
}

}  // namespace

int main(int count, char** words) {
    if (count < 2) return std::puts("show-rewards PREFIX [WIDTH HEIGHT]"), 2;
    // The final 0 keeps a value that is already set, so another driver can be chosen from the
    // shell. SDL reads the variable when video starts, hence before the window opens.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    TestPlatform platform;
    if (const char* language = std::getenv("GAME_LANGUAGE")) engine::Platform::Current().language = language;
    // A width without a height is ignored, and the size stays 540 by 960.
    const glm::ivec2 size =
        count > 3 ? glm::ivec2(std::atoi(words[2]), std::atoi(words[3])) : glm::ivec2(540, 960);
    std::string fault;
    const auto window = engine::Window::Open({"Rewards", size.x, size.y}, fault);
    if (!window) return std::puts(fault.c_str()), 1;

    util::LayerUtil::DefineLayers();
    engine::Assets assets;
    engine::Graphics graphics;
    engine::Interface interface;
    engine::World world;
    world.Add(graphics);
    world.Add(interface);
    engine::Canvas::SetScreenSize(size);
    engine::RunToEnd(transaction::TransactionDBManager::Instance().Initialize());
    engine::RunToEnd(ItemManager::Instance().InitCo());
    engine::RunToEnd(PlayerShipConfigManager::Instance().InitCo());
    engine::RunToEnd(ShipPartManager::Instance().InitCo());
    engine::RunToEnd(ShipManager::Instance().InitCo());
    // Steps the clock and the world by the same amount, so that both agree on the time. Part of a
    // frame left over still costs a whole one; 3.5 seconds come to about 105 frames.
    const auto pass = [&](float seconds) {
        for (; seconds > 0; seconds -= kFrame) {
            platform.clock.Advance(engine::TimeSpan::FromSeconds(kFrame));
            world.RunFrame(kFrame);
        }
    };
    // Generic because each screen has its own configuration type: the screen reference takes its
    // type from what the shared pointer holds. The layer is instantiated first, since the screen
    // opens on it. With the prefix /tmp/rewards, the name "intro3" gives /tmp/rewards-intro3.png.
    const auto shoot = [&](const char* screen, const auto& config, auto closed, const std::string& name) {
        engine::Object& layer =
            engine::Assets::Load<engine::Template>("screens/layers/UiFxOverlay")->Instantiate();
        pass(0.1f);
        OpenScreen(ScreenReference<typename std::decay_t<decltype(config)>::element_type>(screen), config,
                   closed, {.Layer = ScreenType::UI_FX_Overlay, .PausesGame = false});
        pass(3.5f);
        window->ReadBack().SavePng(words[1] + ("-" + name) + ".png");
        layer.Destroy();
        pass(0.1f);
    };
    const auto shootGains = [&](const std::shared_ptr<PremiumRewardConfig>& gains, const std::string& name) {
        shoot("screens/Rewards", gains, &PremiumRewardConfig::EndedCallback, name);
    };
    // Relies on the enumerators running from 0 without gaps and on Done coming after the last real
    // kind. A kind added before Done gets a picture without any change here.
    for (int kind = 0; kind < static_cast<int>(AnimOrder::Done); ++kind)
        shootGains(Gains(static_cast<AnimOrder>(kind)),
                   std::string(engine::EnumName(static_cast<AnimOrder>(kind))));
    // The bound is written out, so a further intro type needs it raised. The card beneath is the
    // same Credits one each time, which leaves the intro as the only difference.
    for (int intro = 0; intro < 6; ++intro) {
        const auto gains = Gains(AnimOrder::Credits);
        gains->Intro = static_cast<PremiumRewardConfig::IntroType>(intro);
        shootGains(gains, "intro" + std::to_string(intro));
    }
    // Created once, outside the loop, so rewards pile up: "one" shows the RepairKit, "two" adds
    // Scrap, and "three" adds Gradon_Core.
    const auto several = std::make_shared<ui::MultiRewardConfig>();
    for (const auto& [item, name] :
         {std::pair(ConsumableItemType::RepairKit, "one"), std::pair(ConsumableItemType::Scrap, "two"),
          std::pair(ConsumableItemType::Gradon_Core, "three")}) {
        several->AddReward(ItemManager::Instance().GetConfigByType(item)->Image, 250, nullptr, {}, false, {});
        shoot("screens/MultiReward", several, &ui::MultiRewardConfig::ClosedCallback, name);
    }
    const auto boxes = std::make_shared<ui::ShipPartBoosterFXConfig>();
    for (const auto* part : ShipPartManager::Instance().GetByType(ShipPartType::Wing))
        boxes->AddShipPart(*part, {});
    shoot("screens/ShipPartBoosterFX", boxes, &ui::ShipPartBoosterFXConfig::CloseCallback, "boxes");
    const auto question = std::make_shared<ui::ShipPartBoosterConfirmConfig>();
    question->Amount = 12, question->Cost = 250;
    shoot("screens/ShipPartBoosterConfirm", question, &ui::ShipPartBoosterConfirmConfig::CloseCallback,
          "question");
    // Problems from the whole run are printed together at the end. They don't affect the exit
    // status, which is 0 once this point is reached.
    for (const engine::Fault& found : assets.Problems()) std::printf("%s\n", found.Text().c_str());
}
