// Runs a group of enemies against the player's ship, and saves screenshots:
//
//     show-fight groups/bosses/Hive sector 10 wait 4 shot hive.png wait 0.1 shot hive2.png
//     show-fight waves/DroneArc use Bomb_Bomb wait 0.8 shot bomb.png
//
// The commands after the group are executed in order: first "sector N" and "levels N" (of all upgrades of the
// ship), then "wait SECONDS", "shot FILE", "use ABILITY", "missiles SECONDS" (fired during the next
// commands), "tough 1" (enemies take no damage). Each shot also prints the health of the ship and the
// enemies, and the damage that the ship has taken so far, relative to what a boss of that sector may do.

#include <cstdio>
#include <cstdlib>
#include <string>

#include "combat/abilities/AbilityManager.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/ship/MissileLauncher.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "combat/visuals/LevelBackgroundConfigManager.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"
#include "engine/EnumNames.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Window.h"
#include "engine/ui/Interface.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostManager.h"
#include "rules/GameProgressManager.h"
#include "rules/PlayerFacts.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"
#include "script/CommandGroupHandler.h"
#include "support/OpenGate.h"
#include "support/TestPlatform.h"

using namespace velmora;
using namespace velmora::transaction;
using engine::Template;

namespace {

/// Draws only the frames of screenshots, since drawing takes by far the longest.
struct Graphics : engine::Graphics {
    // The world calls this in every frame, but it returns at once unless Shoot has asked for a
    // picture. The interface is laid out and drawn after the scene, so that overlays lie on top of
    // it.
    void Draw() override {
        if (!draws) return;
        engine::Graphics::Draw();
        interface.Layout();
        interface.Draw();
    }
    engine::Interface interface;  // for overlays such as that of ChronoStop
    bool draws = false;
};

// The fold over the comma operator runs from left to right and finishes each InitCo before the
// next begins, so the order of the template arguments is the order of loading.
template <class... Managers>
void Load() {
    (engine::RunToEnd(Managers::Instance().InitCo()), ...);
}

// Writes past the transactions, so ShipManager has to be told that its values have changed. It
// must therefore be loaded before the first call.
void SetLevels(int level) {
    auto& ship = const_cast<db::ShipData&>(TransactionDBManager::Instance().ShipData());
    for (const auto type : engine::EnumValues<ShipPropertyType>()) ship.upgrades.SetLevel(type, level);
    ShipManager::Instance().ShipBoostChanged();
}

void SetSector(int sector) {
    const_cast<db::Statistics&>(TransactionDBManager::Instance().Statistics()).progress.SetSector(sector);
}

// Plays the fight in fixed steps. Game time passes only in Pass, which Begin and Shoot also use;
// the other commands just change something, and their effect shows during the next frames. Begin
// has to come first, since it creates the ship and sets the start from which shots count their
// time.
class Fight {
public:
    Fight(engine::ManualClock& clock, engine::World& world, engine::Window& window, Graphics& graphics)
        : clock(clock), world(world), window(window), graphics(graphics) {}

    // The ship gets half a second, 30 frames, before the group is activated. The start is taken
    // after that, so a shot's time counts from the group's activation.
    void Begin(const std::string& group) {
        engine::Assets::Load<Template>("space/LevelBackground")->Instantiate();
        engine::Assets::Load<Template>("screens/layers/UiFx")->Instantiate();
        PlayerShipHelper::CreatePlayerShip();
        Pass(0.5f);
        handler.ActivateGroup(engine::Assets::Load<Template>(group));
        start = seconds;
    }
    // Runs whole frames. Half a frame is taken off the end so that rounding errors in the sum
    // can't add another one: 0.1 s ends at 0.0917, which the frames starting at 0 to 0.0833 stay
    // below, so 6 run. A time of 0 runs none.
    void Pass(float time) {
        for (const float end = seconds + time - kFrame / 2; seconds < end; seconds += kFrame) {
            // The clock moves before the frame and by the same step, so code that reads the clock
            // agrees with the step passed to the world.
            clock.Advance(engine::TimeSpan::FromSeconds(kFrame));
            world.RunFrame(kFrame);
        }
    }
    // Returns at once; the firing itself happens in the frames of later commands. Without a ship
    // it does nothing.
    void FireMissiles(float time) {
        if (velmora::PlayerShip* ship = PlayerShipHelper::PlayerShip())
            ship->MissileLauncher()->StartAutoFire(time);
    }
    void MakeInvincible(bool invincible) { handler.MakeInvincible(invincible); }
    // An unknown id only prints a message, and the remaining commands still run.
    void UseAbility(const std::string& id) {
        const auto* ability = PlayerShipConfigManager::Instance().GetAbilityConfigById(id);
        if (ability) return AbilityManager::Instance().UseAbility(*ability);
        std::printf("There is no ability \"%s\".\n", id.c_str());
    }
    // Takes one frame, so each shot also moves the fight on by 1/60 s. That frame also keeps the
    // elapsed time above zero for the division below, even for a shot directly after Begin.
    void Shoot(const std::string& file) {
        graphics.draws = true;
        Pass(kFrame);
        graphics.draws = false;
        window.ReadBack().SavePng(file);
        const velmora::PlayerShip* ship = PlayerShipHelper::PlayerShip();
        const double taken = ship ? ship->Destructible().ReceivedDamage() : 0;
        // The printed ratio is damage per second divided by this value: 600 damage in 10 s is 60
        // per second, which is 0.50 if the boss may do 120. Without a ship, both health and ratio
        // are 0.
        const double allowed = balancing::SectorBalancing::Instance().GetBossDPS(
            GameProgressManager::Instance().CurrentSector());
        std::printf("%6.2f s  ship %3.0f %% (%.2f of the boss's fire)", seconds - start,
                    ship ? ship->Destructible().HealthPercentage() * 100 : 0,
                    taken / (seconds - start) / allowed);
        for (const Enemy* enemy : EnemyManager::Instance().GetAll())
            std::printf("  %s %.1f %%", enemy->Owner().Name().c_str(),
                        enemy->Destructible().HealthPercentage() * 100);
        std::puts(handler.CurrentGroup() ? "" : "  over");
    }

private:
    static constexpr float kFrame = 1.0f / 60;
    engine::ManualClock& clock;
    engine::World& world;
    engine::Window& window;
    Graphics& graphics;
    statemachine::CommandGroupHandler handler;
    // Counts all frames, including those before the group; subtract start to get the time of the
    // fight.
    float seconds = 0;
    float start = 0;
};

}  // namespace

int main(int count, char** words) {
    if (count < 2) return std::puts("show-fight GROUP [WORD VALUE]..."), 2;
    // The 0 keeps a driver that is already set in the environment. SDL reads the variable when
    // video starts, so this must precede opening the window.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    TestPlatform platform;
    std::string fault;
    const auto window = engine::Window::Open({"Fight", 540, 960}, fault);
    if (!window) return std::puts(fault.c_str()), 1;

    util::LayerUtil::DefineLayers();
    engine::Assets assets;
    Graphics graphics;
    engine::World world;
    world.Add(graphics);
    engine::Screen::SetSize({window->Width(), window->Height()});
    TimeManager::Instance();
    const OpenGate gate;
    const PlayerFacts facts;
    engine::RunToEnd(TransactionDBManager::Instance().Initialize());
    Load<PlayerShipConfigManager, ShipPartManager, TechtreeManager, BoostManager, ShipManager,
         balancing::SectorBalancing, LevelBackgroundConfigManager>();
    // Starting values, set before the words are read so that "sector" and "levels" can replace
    // them.
    SetSector(1);
    SetLevels(1);

    Fight fight(platform.clock, world, *window, graphics);
    int next = 2;
    // Stops at the first other word without moving on, so the second loop starts with that same
    // word. The group begins in between, with sector and levels already set.
    for (; next + 1 < count; next += 2) {
        const std::string word = words[next];
        if (word == "sector")
            SetSector(std::atoi(words[next + 1]));
        else if (word == "levels")
            SetLevels(std::atoi(words[next + 1]));
        else
            break;
    }
    fight.Begin(words[1]);
    // Values stay text here because "shot" and "use" need them so. "sector" and "levels" are no
    // longer known at this point and end the program with status 2.
    for (; next + 1 < count; next += 2) {
        const std::string word = words[next], value = words[next + 1];
        if (word == "wait")
            fight.Pass(std::stof(value));
        else if (word == "shot")
            fight.Shoot(value);
        else if (word == "use")
            fight.UseAbility(value);
        else if (word == "tough")
            fight.MakeInvincible(value != "0");
        else if (word == "missiles")
            fight.FireMissiles(std::stof(value));
        else
            return std::printf("What is \"%s\"?\n", word.c_str()), 2;
    }
    // Printed last, to include problems that only came up during the fight.
    for (const engine::Fault& found : assets.Problems()) std::printf("%s\n", found.Text().c_str());
}
