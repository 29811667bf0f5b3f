/*
 * Builds the stage that the combat tests share, on top of the economy's fixture. The constructor
 * writes a handful of templates, places the camera and makes the ship the current player.
 * Afterwards tests take enemies and shots from the object pools, where a template's Id is also the
 * name of its pool. What the game would show is collected as text.
 */
#pragma once

// A small fight: enemies and shots with numbers that are easy to follow, and a player who can be hit. Enemies
// have 100 health and pay 5 credits.

#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "combat/FightHud.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/projectiles/MissileProjectile.h"
#include "combat/projectiles/ProjectileManager.h"
#include "core/pools/PooledObjectManager.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"
#include "economy/Economy.h"
#include "engine/graphics/Camera.h"
#include "support/OpenGate.h"

namespace velmora {

/// Writes down what the player would read: "-30", "-60!" for a critical hit, "+5", "dodge", "$5".
struct ReadableHud : engine::Living, FightHud {
    // The game reports to the current HUD. As a member of Fight, this one exists before the
    // fixture's constructor creates anything.
    ReadableHud() { Current = this; }
    void AddDamageText(const engine::vec3&, double value, bool isCrit) override {
        Add("-", value, isCrit ? "!" : "");
    }
    void AddHealText(const engine::vec3&, double value) override { Add("+", value); }
    void AddDodgeText(const engine::vec3&) override { text += "dodge "; }
    void AddCreditText(const engine::vec3&, double value) override { Add("$", value); }
    void ShowCollectChestEffect(const engine::vec3&) override {}
    void AddEnemyHealthBar(Enemy&) override { text += "bar "; }
    void AddTapEffect(engine::vec2) override {}
    void AddTargetMarker(engine::Object&) override {}

    void Add(const char* sign, double value, const char* more = "") {
        std::ostringstream line;
        // The stream drops trailing zeros: 30 becomes "-30 " and 99.5 becomes "-99.5 ".
        line << sign << value << more << ' ';
        text += line.str();
    }
    // Empties the text as well, so each call returns only what is new since the last one.
    std::string Read() { return std::exchange(text, {}); }
    std::string text;
};

struct Fight : Economy {
    Fight() {
        // The templates below name their layers, so these must be defined before anything is
        // instantiated.
        util::LayerUtil::DefineLayers();
        AddSectors();
        StartGame();
        // Hangs 60 above the point z = 20 and looks down. Shots and enemies far from there are
        // off-screen.
        test.Author("templates/Camera.json",
                    R"({ "position": [0, 60, 20], "rotation": [90, 0, 0], "Camera": {} })");
        test.Author("templates/Bang.json", R"({ "Prefetchable": { "Id": "Bang" } })");
        // The hull has a radius of 1 and the shield one of 3. With 100 health, the factor 0.2 lets
        // the shield absorb 20.
        test.Author("templates/Enemy.json", R"({
            "Prefetchable": { "Id": "Enemy" }, "layer": "Enemy", "Collider": { "Radius": 1 },
            "Destructible": {}, "Enemy": { "Explosion": "Bang", "EnemyShield": "Bubble" },
            "Bubble": { "active": false, "layer": "EnemyShield", "Collider": { "Radius": 3 },
                        "EnemyShield": { "ColliderObj": ".", "HasCapacity": true, "CapacityFactor": 0.2 } } })");
        test.Author("templates/Shot.json", R"({
            "Prefetchable": { "Id": "Shot" }, "layer": "Projectile", "Collider": { "Radius": 0.25 },
            "MissileProjectile": { "OnHitExplosion": "Bang" } })");
        // Differs from the player's shot in its pool and its layer; the layer decides whose side
        // it is on.
        test.Author(
            "templates/EnemyShot.json",
            R"({ "use": "Shot", "Prefetchable": { "Id": "EnemyShot" }, "layer": "EnemyProjectile" })");
        test.Author("templates/Ship.json",
                    R"({ "layer": "Player", "Collider": { "Radius": 1 }, "Destructible": {} })");
        Template("Camera")->Instantiate();
        player = Template("Ship")->Instantiate().Get<Destructible>();
        Destructible::Player = player;
    }

    static std::shared_ptr<engine::Template> Template(const char* name) {
        return engine::Assets::Load<engine::Template>(name);
    }
    static engine::Object& Take(const char* name, const engine::vec3& place = {}) {
        return *PooledObjectManager::Instance().GetObject(Template(name), place);
    }
    static Enemy& Spawn(const engine::vec3& place, const char* name = "Enemy") {
        auto* enemy = Take(name, place).Get<Enemy>();
        // Set at each spawn, so the numbers depend neither on the sector nor on an enemy's former
        // life.
        enemy->SetBaseHealth(100);
        return *enemy;
    }
    // Released objects stay in their pool, switched off, so only active ones count. A pool that
    // doesn't exist yet counts as empty.
    static int Count(const char* pool) {
        const engine::Object* all = PooledObjectManager::Instance().Owner().Find(pool);
        if (!all) return 0;
        return static_cast<int>(std::ranges::count_if(
            all->Children(), [](const auto& object) { return object->IsActiveSelf(); }));
    }

    ReadableHud hud;
    // Sums up the damage that enemy guns commit with their shots, and keeps them from firing while
    // it is closed.
    OpenGate gate;
    engine::Ref<Destructible> player;
};

}  // namespace velmora
