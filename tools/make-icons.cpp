// Draws the game's icons into assets/pictures/icons. Icons of items, abilities and achievements are named
// after their ids in the game. Run it from the repository's folder.

#include <functional>
#include <map>
#include <set>

#include "art/Motifs.h"

using namespace art;

namespace {

using Draw = std::function<void(Pen)>;

// Runs the drawing once for the normal picture and, if alsoDim is set, again on a fresh picture
// that is dimmed and saved with "Off" after its name. The name may contain a subfolder. A drawing
// must therefore give the same result each time it is called.
void Icon(const std::string& name, const Draw& draw, bool alsoDim = false) {
    for (bool dim : {false, true}) {
        if (dim && !alsoDim) break;
        Picture picture(128, 128);
        // The origin is the middle of the picture, so motifs use coordinates around zero. With the
        // scale of 1.06 a distance of 60 becomes 63.6, just short of the edge at 64.
        draw(Pen{picture, 64, 64, 1.06});
        if (dim) picture.Dim();
        picture.Save("assets/pictures/icons/" + name + (dim ? "Off" : "") + ".svg");
    }
}

/// An icon with a multiplier in the upper left corner.
Draw Times(const Draw& draw, const char* factor, const Ramp& ramp) {
    // The returned drawing is called after Times has ended, so it copies what it needs. That
    // matters for draw, which can be a temporary made from a plain function such as Bullets. Of
    // factor only the pointer is copied, so it has to be a string that lives on, such as a
    // literal.
    return [=](Pen p) {
        draw(p.At(4, -3, 0.88));
        // The writing goes to the picture and not through the pen, so 41 and 28 are pixels of the
        // 128 pixel picture. It stays in its corner however the motif is moved or scaled.
        Path writing = Writing(factor, 41, 28, 36);
        // The wide ink stroke has to come first. The coloured one is 10 narrower and leaves an
        // outline of 5 on either side.
        p.picture.Stroke(writing, Ink, 19);
        p.picture.Stroke(writing, ramp.light, 9);
    };
}

void DrawCurrencies() {
    Icon(
        "Credits", [](Pen p) { Coin(p); }, true);
    Icon("Crystals", [](Pen p) { Crystal(p); });
    Icon("DarkMatter", [](Pen p) { DarkMatter(p.At(0, 0, 0.96)); });
    Icon("CreditsPile", [](Pen p) {
        // The lower coins come first and the upper ones overlap them; the top coin follows after
        // the loop for the same reason. The first entry names std::pair and thereby sets the type
        // for the bare braces after it.
        for (auto [x, y] : {std::pair{-26, 24}, {26, 24}, {-2, 28}, {-16, -6}, {18, -8}})
            Coin(p.At(x, y, 0.56));
        Coin(p.At(0, -26, 0.56));
    });
    Icon("CrystalsPile", [](Pen p) {
        for (auto [x, y] : {std::pair{-25, 20}, {25, 20}, {0, -16}}) Crystal(p.At(x, y, 0.58));
    });
    Icon("DarkMatterPile", [](Pen p) {
        for (auto [x, y] : {std::pair{-24, 20}, {24, 20}, {0, -18}}) DarkMatter(p.At(x, y, 0.54));
    });
}

void DrawItems() {
    // Each item gets a normal and a dim icon. An empty tag means no label at all, and ramp then
    // has no effect.
    auto item = [](const std::string& name, const Draw& draw, const std::string& tag = "",
                   const Ramp& ramp = Night) {
        // References are enough here, because Icon runs drawTagged before it returns. The tag is
        // put on after the motif so that nothing covers it.
        const auto drawTagged = [&](Pen p) {
            draw(p);
            if (!tag.empty()) Tag(p.picture, tag, ramp);
        };
        Icon("items/" + name, drawTagged, true);
    };
    Draw coin = [](Pen p) { Coin(p); };
    // Variants of one item share the motif and differ only in the label. Its colour marks the
    // step: Night for the shortest, then Blue and Violet. The label is written for players, so
    // HyperDrive_120sec shows "2m".
    item("Credits_x2_20min", Times(coin, "x2", Gold), "20m");
    item("Credits_x2_4h", Times(coin, "x2", Gold), "4h", Blue);
    item("Credits_x2_12h", Times(coin, "x2", Gold), "12h", Violet);
    item("MG_Damage_x2_20min", Times(Bullets, "x2", Fire), "20m");
    item("MG_Damage_x2_4h", Times(Bullets, "x2", Fire), "4h", Blue);
    item("MG_Damage_x2_12h", Times(Bullets, "x2", Fire), "12h", Violet);
    Draw hyper = [](Pen p) { Chevrons(p.At(0, -6, 0.96)); };
    item("HyperDrive_30sec", hyper, "30s");
    item("HyperDrive_120sec", hyper, "2m", Blue);
    item("HyperDrive_4min", hyper, "4m", Violet);
    item("RepairKit", RepairKit);
    item(
        "BountyRush_x5",
        [](Pen p) {
            Foe(p.At(0, 0, 0.7));
            Crosshair(p.At(0, 0, 1.04), Gold);
        },
        "x5", Fire);
    // The 24 hour variant goes one step beyond the others and takes Fire. There is none with the
    // default colour, so the series starts with Blue.
    Draw warp = [](Pen p) { TimeWarp(p.At(0, -4, 0.94)); };
    item("TimeWarp_4h", warp, "4h", Blue);
    item("TimeWarp_12h", warp, "12h", Violet);
    item("TimeWarp_24h", warp, "24h", Fire);
    item("ShipToken_Advanced", [](Pen p) {
        Token(p, Green);
        Ship(p.At(0, -2, 0.52));
    });
    item("ShipToken_Ultimate", [](Pen p) {
        Token(p, Violet);
        Ship(p.At(0, -2, 0.52), Gold, Fire);
    });
    item("Scrap", Scrap);
    item("Friend_Token", [](Pen p) {
        Token(p, Cyan);
        Friends(p.At(0, 0, 0.5));
    });

    const std::pair<const char*, Ramp> minerals[] = {
        {"Radogen", Radogen}, {"Gradon", Gradon}, {"Berium", Berium}};
    // The lambdas capture ramp, which is a structured binding. C++20 allows that, C++17 does not.
    // Each mineral yields three items, named like Radogen_Dust, Radogen_Shard and Radogen_Core.
    for (const auto& [name, ramp] : minerals) {
        item(std::string(name) + "_Dust", [&](Pen p) { Dust(p, ramp); });
        item(std::string(name) + "_Shard", [&](Pen p) {
            // The two small shards lean to opposite sides and are drawn first, so the large,
            // nearly upright one stands in front of them.
            Shard(p.At(-20, 10, 0.7, -24), ramp);
            Shard(p.At(20, 12, 0.62, 26), ramp);
            Shard(p.At(0, -2, 0.98, 4), ramp);
        });
        item(std::string(name) + "_Core", [&](Pen p) { Core(p, ramp); });
    }

    struct Event {
        // Both are ids and become file names. points may be null, and then no icon for points is
        // drawn.
        const char *token, *points;
        Draw emblem;
        Ramp ramp;
        // Decides whether the token is a key that carries the emblem or just the emblem itself.
        bool key;
    };
    // The entries are filled in by position, so the order of the members in Event must match the
    // table. Emblems that need a colour are wrapped in a lambda; the others are plain functions.
    const Event events[] = {{"Halloween_2017", nullptr, [](Pen p) { Pumpkin(p, Berium); }, Berium, false},
                            {"Halloween_reroll_2018", "Halloween_reroll_2018_EP",
                             [](Pen p) { Pumpkin(p, Violet); }, Violet, false},
                            {"Christmas_2017", "Christmas_2017_EP", Fir, Fire, false},
                            {"Birthday_2018", "Birthday_2018_EP", Cake, Pink, false},
                            {"StPatrick_2018", "StPatrick_2018_EP", Clover, Green, false},
                            {"Techtree_Event_Keys", "Techtree_Event_EP", Atom, Cyan, true},
                            {"Supernova_Key", "Supernova_EP", Supernova, Fire, true},
                            {"DarkMoon_Key", "DarkMoon_EP", DarkMoon, Violet, true},
                            {"Milkyway_Key", "Milkyway_EP", Galaxy, Blue, true},
                            {"Singularity_Key", "Singularity_EP", Singularity, Berium, true}};
    // A row gives one or two items. Supernova_Key has key set and points given, so it yields a key
    // and a medal, while Halloween_2017 yields only its pumpkin.
    for (const Event& event : events) {
        if (event.key)
            item(event.token, [&](Pen p) {
                KeyShape(p.At(0, 0, 0.98, 24), event.ramp);
                // The second At works inside the tilted space of the key, so its 18 units upwards
                // follow the shaft to the head. Its turn of -24 cancels the key's 24 and keeps the
                // emblem upright. The sizes multiply: 0.98 * 0.38 is about 0.37.
                event.emblem(p.At(0, 0, 0.98, 24).At(0, -18, 0.38, -24));
            });
        else
            item(event.token, event.emblem);
        // This does not depend on key: tokens of either kind can have points. The medal always
        // comes before the emblem that lies on it.
        if (event.points)
            item(event.points, [&](Pen p) {
                Medal(p, event.ramp);
                event.emblem(p.At(0, -8, 0.5));
            });
    }
    // These keys are built like those of the events, with the same tilt undone for the mineral. A
    // change to the key's position or angle has to be made in both places.
    item("MineralKey_1", [](Pen p) {
        KeyShape(p.At(0, 0, 0.98, 24), Steel);
        Shard(p.At(0, 0, 0.98, 24).At(0, -18, 0.4, -24), Gradon);
    });
    item("MineralKey_2", [](Pen p) {
        KeyShape(p.At(0, 0, 0.98, 24), Gold);
        Core(p.At(0, 0, 0.98, 24).At(0, -18, 0.36, -24), Radogen);
    });
    item("Regular_EP_Doubler", [](Pen p) {
        Medal(p, Blue);
        // Writing works in the picture's pixels, so it needs the pen's own x and y to find the
        // medal. Its size and the offset of 9 do not follow the pen's scale.
        p.picture.Stroke(Writing("x2", p.x, p.y - 9, 28), White, 7);
    });
}

/// Ability icons have a background whose colour shows their category.
void DrawAbilities() {
    // Wraps a motif in its background and saves it with a dim copy. The motif is shrunk to 0.64,
    // so a reach of 50 becomes 32 and stays inside the inner hexagon, whose sides are 46 * cos 30
    // = 39.8 from the middle.
    auto ability = [](const std::string& name, const Ramp& ramp, const Draw& draw) {
        Icon(
            "abilities/" + name,
            [&](Pen p) {
                // The same hexagon, 3 units lower and in the deepest shade, peeks out below the
                // main one and gives the tile its thickness.
                p.Part(Rounded(Corners(6, 55), 9).At(0, 3), ramp.deep)
                    .Part(Rounded(Corners(6, 55), 9), ramp, Shade::Soft)
                    .End();
                p.Mark(Rounded(Corners(6, 46), 8),
                       p.picture.Radial({{0, ramp.dark}, {1, Mix(ramp.deep, Ink, 0.45)}}));
                draw(p.At(0, 0, 0.64));
            },
            true);
    };
    // Draws a ray as three strokes of falling width. With the default thickness of 13 they are 24
    // of ink, 13 of colour and 4.7 of white, so the order matters. length is half of the ray,
    // which runs from +length to -length, and x shifts it before it is turned about the origin.
    auto beam = [](Pen p, double x, double turn, const Ramp& ramp, double length = 46, double thick = 13) {
        Path line = Line({{x, length}, {x, -length}}).Turned(turn);
        p.Line(line, Ink, thick + 11);
        p.Line(line, ramp.main, thick);
        p.Line(line, White, thick * 0.36);
    };
    ability("Bomb_Bomb", Fire, [](Pen p) { Bomb(p.At(0, 0, 1.1)); });
    ability("Laser_IonStorm", Cyan, [](Pen p) {
        Bolt(p.At(-28, 6, 0.72, 8), Cyan);
        Bolt(p.At(28, 6, 0.72, 8), Cyan);
        Bolt(p.At(0, -2, 1.05, 8), Gold);
    });
    ability("Shield_Absorb", Blue, [](Pen p) {
        Shield(p.At(0, 0, 1.06));
        // Each triangle points at the middle. It is moved 3 units out before it is turned, so the
        // gap turns with it; with the turn first, all three would shift the same way.
        for (int i = 0; i < 3; i++)
            p.Part(Polygon({{-8, -13}, {8, -13}, {0, 0}}).At(0, -3).Turned(i * 120), White);
        p.End();
    });
    ability("Bomb_Burst", Fire, [](Pen p) {
        // Angle 0 is on the right, hence the -90 that puts the first missile at the top. Each
        // missile is turned by the same i * 72 as its place on the circle, so they all stand alike
        // towards the middle.
        for (int i = 0; i < 5; i++)
            Missile(p.At(OnCircle({}, 30, i * 72 - 90).x, OnCircle({}, 30, i * 72 - 90).y, 0.5, i * 72));
        p.Part(Circle({}, 11), Gold).End();
    });
    ability("Bomb_Seeker", Fire, [](Pen p) {
        Crosshair(p.At(14, -14, 0.8), Gold);
        // From here the crosshair lies 26 to the right and 28 up, so a turn of 45 degrees aims the
        // missile at it.
        Missile(p.At(-12, 14, 0.82, 45));
    });
    ability("Bomb_Shredder", Fire, [](Pen p) {
        Path blade;
        blade.Move({0, -10})
            .Curve({6, -34}, {26, -48}, {44, -34})
            .Curve({26, -30}, {20, -10}, {8, 4})
            .Close();
        // One blade is repeated every 72 degrees. Its inner points are 10 and 8.9 from the middle,
        // so the hub of radius 13, drawn last, hides where the blades meet.
        for (int i = 0; i < 5; i++) p.Part(blade.Turned(i * 72), Steel);
        p.Part(Circle({}, 13), Gold).End();
    });
    ability("Laser_Beam", Cyan, [&](Pen p) {
        // The lambda reaches the local beam by reference. That works because ability draws the
        // icon before it returns.
        beam(p, 0, 0, Cyan, 50, 24);
        p.Mark(Sparkle(0, -34, 30), White);
    });
    ability("Laser_Gatling", Gold, [](Pen p) {
        for (int i = 0; i < 3; i++) Bullet(p.At(-26 + i * 26, i == 1 ? -16 : 4, 0.72), Gold);
        p.Rod(Line({{-34, 44}, {34, 44}}), Fire.main, 7).End();
    });
    ability("Laser_Collateral", Cyan, [&](Pen p) {
        // Four rays are enough for eight arms, as each passes through the middle: they lie at 0,
        // 45, 90 and 135 degrees. The disc afterwards covers the crossing, where the last ray
        // would otherwise lie on top.
        for (int i = 0; i < 4; i++) beam(p, 0, i * 45, i % 2 ? Violet : Cyan, 48, 9);
        p.Part(Circle({}, 15), Cyan).End();
        p.Mark(Circle({}, 8), White);
    });
    ability("Shield_Deflect", Blue, [](Pen p) {
        Shield(p.At(-12, 6, 0.9), Cyan);
        // The line comes in from the upper right, bends in front of the shield and leaves to the
        // lower right, where the triangle forms its arrowhead.
        p.Rod(Line({{48, -46}, {18, -12}, {50, 18}}), Gold.main, 9)
            .Part(Polygon({{54, 4}, {56, 26}, {34, 22}}), Gold)
            .End();
    });
    ability("Shield_Fast", Blue, [](Pen p) {
        Shield(p.At(0, 0, 1.06));
        Bolt(p.At(0, 0, 0.62), Gold);
    });
    ability("Shield_Decoy", Blue, [](Pen p) {
        // The copy in night colours comes first, so that the real ship partly covers it.
        Ship(p.At(22, -14, 0.72), Night, Night);
        Ship(p.At(-16, 10, 0.82));
    });
    ability("Laser_Drones", Cyan, [](Pen p) {
        for (auto [x, y] : {std::pair{-28, 18}, {28, 18}, {0, -24}}) Drone(p.At(x, y, 0.52));
    });
    ability("Projectile_Vampire_Blast", Pink, [](Pen p) {
        Path drop;
        drop.Move({0, -52})
            .Curve({12, -26}, {36, -6}, {36, 16})
            .Curve({36, 58}, {-36, 58}, {-36, 16})
            .Curve({-36, -6}, {-12, -26}, {0, -52})
            .Close();
        p.Part(drop, Fire).End();
        p.Part(Polygon({{-20, 6}, {-4, 6}, {-12, 32}}), White)
            .Part(Polygon({{20, 6}, {4, 6}, {12, 32}}), White)
            .End();
    });
    ability("Bomb_Nightmare_Pulse", Violet, [](Pen p) {
        p.Rod(Circle({}, 46), Violet.dark, 7).Rod(Circle({}, 32), Violet.main, 7).End();
        p.Part(Star(6, 24, 11), Pink).End();
    });
    ability("Bomb_Apocalypse_Canon", Fire, [](Pen p) {
        // The explosion is drawn before the barrel, so the flash appears to come from behind the
        // muzzle.
        Explosion(p.At(0, -14, 0.86));
        p.Part(Polygon({{-22, 50}, {-14, 10}, {14, 10}, {22, 50}}), Steel)
            .Part(RoundBox(-19, 4, 38, 13, 4), Steel.dark)
            .End();
    });
    ability("Modifier_Crystalization_Device", Violet, [](Pen p) {
        p.Rod(Circle({}, 44), Cyan.light, 6).End();
        Crystal(p.At(0, 2, 0.7), Violet);
    });
    ability("Shield_EMP_Shield", Blue, [](Pen p) {
        // The bolts are placed and turned in steps of 60 degrees, starting at the top. The shield
        // follows and covers the ends that reach inwards.
        for (int i = 0; i < 6; i++)
            Bolt(p.At(OnCircle({}, 42, i * 60 - 90).x, OnCircle({}, 42, i * 60 - 90).y, 0.36, i * 60), Gold);
        Shield(p.At(0, 0, 0.72), Cyan);
    });
    ability("Laser_Defragmenter", Cyan, [&](Pen p) {
        beam(p, 0, 45, Cyan, 54, 12);
        // s is half the side of a block, with x and y as its middle: 17 gives a block of 34. The
        // two blocks above 12 lie on the diagonal ray and are steel, the small ones violet.
        for (auto [x, y, s] :
             {std::tuple{-24, -24, 17}, {26, 26, 15}, {-6, -42, 9}, {-42, 4, 9}, {42, 0, 10}, {8, 42, 9}})
            p.Part(RoundBox(x - s, y - s, 2 * s, 2 * s, 3), s > 12 ? Steel : Violet);
        p.End();
    });
    ability("Passive_Reset_Cooldown", Green, [](Pen p) {
        // The arc covers 270 degrees, from -50 to 220, and leaves its opening at the top. The
        // arrowhead sits at the -50 end, which is near (24, -29).
        p.Rod(Arc({}, 38, -50, 220), Green.main, 12)
            .Part(Polygon({{-4, -22}, {30, -14}, {8, -46}}).At(4, -3), Green.light)
            .End();
        Bolt(p.At(0, 4, 0.5), Gold);
    });
}

void DrawShip() {
    // These drawings are kept in variables because the ship's own icons and the boosts below use
    // them both. A change to one shows in both sets.
    Draw guns = [](Pen p) { Bullets(p); };
    Draw missiles = [](Pen p) { Missile(p.At(0, -4, 1, 35)); };
    Draw abilities = [](Pen p) {
        Bolt(p.At(-16, 4, 0.86, 6), Cyan);
        Explosion(p.At(20, 16, 0.58));
    };
    Draw hull = [](Pen p) {
        Shield(p);
        Ship(p.At(0, 0, 0.52));
    };
    Draw rush = [](Pen p) {
        Foe(p.At(0, 0, 0.7));
        Crosshair(p, Gold);
    };
    Icon("ship/MachineGun", guns, true);
    Icon("ship/Missile", missiles, true);
    Icon("ship/Abilities", abilities, true);
    Icon("ship/Hull", hull, true);

    // Adds an arrow for "more" to a drawing. The drawing is moved to the lower left and shrunk a
    // little to free the upper right corner, and it is copied because the result outlives this
    // call.
    auto better = [](const Draw& draw) {
        return [=](Pen p) {
            draw(p.At(-6, 4, 0.9));
            UpArrow(p.At(32, -28, 0.44));
        };
    };
    // The names become file names. Motifs called here with their default colours need a lambda,
    // since a function's default arguments are lost when it is stored in a Draw.
    const std::pair<const char*, Draw> boosts[] = {{"WeaponDamageInc",
                                                    [](Pen p) {
                                                        Bullet(p.At(-22, 4, 0.86, -14));
                                                        Missile(p.At(18, 0, 0.84, 14));
                                                    }},
                                                   {"MissileDamageInc", missiles},
                                                   {"MachineGunDamageInc", guns},
                                                   {"AbilityValueInc", abilities},
                                                   {"HullInc", hull},
                                                   {"CritChanceInc", [](Pen p) { Crosshair(p); }},
                                                   {"CritDamageInc", [](Pen p) { Explosion(p); }},
                                                   {"DarkMatterDropInc", [](Pen p) { DarkMatter(p); }},
                                                   {"CreditsDropInc", [](Pen p) { Coin(p); }},
                                                   {"MachineGunSpeedInc",
                                                    [](Pen p) {
                                                        Chevrons(p.At(20, 0, 0.62), Fire);
                                                        Bullet(p.At(-22, 0, 0.9));
                                                    }},
                                                   {"BountyRushBoost", rush}};
    // All other boosts are also used for research, which needs a second icon for its locked state.
    const std::set<std::string_view> onlyBoosts{"WeaponDamageInc", "AbilityValueInc", "BountyRushBoost"};
    // The locked state is the dim copy, made for each name that is not in the set. The set holds
    // string views, so the names are compared by their text and not by their address.
    for (const auto& [name, draw] : boosts)
        Icon(std::string("boosts/") + name, better(draw), !onlyBoosts.contains(name));
    Icon("boosts/Credits_x2", Times([](Pen p) { Coin(p); }, "x2", Gold), true);
    Icon("boosts/MGDamage_x2", Times(Bullets, "x2", Fire), true);
    Icon(
        "boosts/HyperDrive", [](Pen p) { Chevrons(p); }, true);
    Icon("boosts/TimeWarp", [](Pen p) { TimeWarp(p); });
    Icon("boosts/BountyRush", rush, true);

    // Colours written out as numbers go from the lightest to the darkest of four shades, and a new
    // one has to keep that order.
    const std::pair<const char*, Ramp> styles[] = {{"Black", {0x6A6F92, 0x343752, 0x1E2036, 0x10111F}},
                                                   {"Blue", Blue},
                                                   {"Green", Green},
                                                   {"Grey", Steel},
                                                   {"Red", {0xFFB0A0, 0xF0483E, 0xB0203A, 0x5A1030}},
                                                   {"Yellow", {0xFFF6B8, 0xFFD93C, 0xE0A01D, 0x8A5A10}},
                                                   {"Purple", Violet}};
    for (const auto& [name, ramp] : styles)
        Icon(std::string("colours/") + name, [&](Pen p) {
            p.Part(Circle({}, 46), Steel).End();
            // The swatch has a radius of 37 on a disc of 46, which leaves a steel ring of 9. The
            // paint is made by the picture first, because Mark takes a finished fill and not a
            // ramp.
            p.Mark(Circle({}, 37), p.picture.ShadeOf(ramp, Shade::Cel));
        });
}

void DrawResearch() {
    // Draws a shield with the danger in front of its lower right part. The returned lambda must
    // copy danger: the calls below pass lambdas, which become temporary Draw objects that are gone
    // when the table is used. The danger's own scale multiplies, so a bullet of 1.2 ends at 0.74.
    const auto against = [](const Draw& danger) {
        return [=](Pen p) {
            Shield(p.At(-6, 0, 1.04));
            danger(p.At(16, 14, 0.62));
        };
    };
    const std::pair<const char*, Draw> kinds[] = {
        {"Projectile_Resistance", against([](Pen p) { Bullet(p.At(0, 0, 1.2)); })},
        {"Missile_Resistance", against([](Pen p) { Missile(p.At(0, 0, 1.1, 35)); })},
        {"Explosion_Resistance", against([](Pen p) { Explosion(p); })},
        {"Laser_Resistance", against([](Pen p) { Bolt(p); })},
        {"Evasion_Chance",
         [](Pen p) {
             Chevrons(p.At(-26, 4, 0.6));
             Ship(p.At(14, 0, 0.86, 25));
         }},
        {"HyperDrive_Damage", [](Pen p) {
             Chevrons(p.At(-14, 8, 0.84));
             Explosion(p.At(22, -16, 0.56));
         }}};
    // Research icons come with a dim copy, as do those boosts that serve for research too.
    for (const auto& [name, draw] : kinds) Icon(std::string("research/") + name, draw, true);
}

void DrawAchievements() {
    const std::pair<const char*, Draw> kinds[] = {
        {"Enemies_Killed", [](Pen p) { Foe(p); }},
        {"Bosses_Killed", Boss},
        {"Collected_Credits", [](Pen p) { Coin(p); }},
        {"Upgrade_MG", [](Pen p) { Bullets(p); }},
        {"Upgrade_Missile", [](Pen p) { Missile(p.At(0, -4, 1, 35)); }},
        {"Upgrade_Hull", [](Pen p) { Shield(p); }},
        {"Upgrade_Tech", [](Pen p) { Gear(p, Cyan); }},
        {"Reach_Sector",
         [](Pen p) {
             p.Rod(Line({{-22, 46}, {-22, -44}}), Steel.light, 8)
                 .Part(Polygon({{-20, -44}, {40, -24}, {-20, -2}}), Fire)
                 .Part(RoundBox(-42, 40, 42, 10, 4), Steel.dark)
                 .End();
         }},
        {"Collected_Scrap", Scrap},
        {"Collected_Fragments",
         [](Pen p) {
             p.Part(Polygon({{-44, -30}, {-4, -42}, {4, -12}, {-14, 2}, {-40, 4}}), Blue)
                 .Part(Polygon({{12, -36}, {44, -20}, {40, 14}, {12, 0}}), Cyan)
                 .Part(Polygon({{-34, 14}, {-6, 10}, {16, 14}, {30, 24}, {0, 46}}), Steel)
                 .End();
         }},
        {"Used_Bomb", [](Pen p) { Bomb(p); }},
        {"Used_Laser_Beam",
         [](Pen p) {
             p.Rod(Line({{-30, 36}, {30, -36}}), Cyan.main, 20).End();
             p.Line(Line({{-30, 36}, {30, -36}}), White, 8);
         }},
        {"Used_Gatling",
         [](Pen p) {
             // Its six barrels, seen from the front.
             p.Part(Circle({}, 50), Gold).Part(Circle({}, 40), Steel).End();
             // The barrels reach from 15.5 to 34.5 from the middle, which fits between the hub of
             // 9 and the edge of the steel at 40.
             for (int i = 0; i < 6; i++) p.Mark(Circle(OnCircle({}, 25, i * 60 + 30), 9.5), Ink);
             p.Mark(Circle({}, 9), Fire.main);
         }},
        {"Used_Deflect", [](Pen p) { Shield(p, Cyan); }},
        {"Used_Burst",
         [](Pen p) {
             // i runs through -1, 0 and 1, so the outer missiles lean away by 20 degrees and stand
             // lower, while the middle one is upright and 14 units higher.
             for (int i = -1; i <= 1; i++) Missile(p.At(i * 28, i ? 8 : -6, 0.74, i * 20));
         }},
        {"Used_IonStorm", [](Pen p) { Bolt(p, Cyan); }},
        {"Used_Drones", Drone},
        {"Used_Techs", [](Pen p) { Flask(p); }},
        {"Dimension_Jumps", Portal},
        {"Spent_Dark_Matter", [](Pen p) { DarkMatter(p.At(0, 0, 0.95)); }},
        {"Chests_Opened", [](Pen p) { Chest(p, Wood, Gold, Gold); }}};
    // No dim copy is asked for here, so an achievement has just the one picture.
    for (const auto& [name, draw] : kinds) Icon(std::string("achievements/") + name, draw);

    // One frame for each of the ten ranks, two per colour: bronze, silver, gold, crystal and star.
    const Ramp metals[] = {{0xFFD9B0, 0xC9814E, 0x8A4A30, 0x4A2420}, Steel, Gold, Cyan, Violet};
    // Decorations add up with the rank: leaves from 5, a glow from 7, golden leaves from 9. Even
    // ranks also get spikes and, if they have leaves, one more on each side. Rank 7 takes
    // metals[3], has a glow, three leaves a side and four stars.
    for (int rank = 1; rank <= 10; rank++) {
        const Ramp& ramp = metals[(rank - 1) / 2];
        bool second = rank % 2 == 0;
        Picture picture(192, 192);
        Pen p{picture, 96, 96, 1};
        if (rank > 6) p.Glow(0, 0, 96, ramp.main.Faded(0.5));
        if (rank > 4)
            for (int side : {-1, 1})
                for (int i = 0; i < 3 + second; i++) {
                    Path leaf = Oval({}, 7, 17)
                                    .Turned(side * (62 - i * 24))
                                    .At(side * (76 - i * i * 1.8), 36 - i * 26.0);
                    p.Part(leaf, rank > 8 ? Gold : ramp);
                }
        if (second)
            for (int i = 0; i < 6; i++)
                p.Part(Polygon({{-12, -64}, {0, -85}, {12, -64}}).Turned(i * 60), ramp.dark);
        p.Part(Rounded(Corners(6, 76), 12), ramp).End();
        p.Line(Rounded(Corners(6, 62), 10), Ink, 5);
        p.Mark(Rounded(Corners(6, 61), 10),
               picture.Radial({{0, Mix(ramp.dark, Night.main, 0.5)}, {1, Night.deep}}));
        // Odd and even ranks of one colour have the same number of stars: 7 and 8 both give 4.
        int stars = (rank + 1) / 2;
        for (int i = 0; i < stars; i++)
            p.Part(Star(5, 12, 5.5, 1)
                       .At((i - (stars - 1) / 2.0) * 23, 72 - std::abs(i - (stars - 1) / 2.0) * 5),
                   Gold);
        p.End();
        // Saved here and not through Icon, because a rank is 192 pixels wide and has no dim copy.
        picture.Save("assets/pictures/icons/ranks/Rank" + std::to_string(rank) + ".svg");
    }
}

// The Mineral and Event chests use the same ramps as the chests in the banners of
// tools/make-banners.cpp. Change both together if they are to stay alike.
void DrawChests() {
    Icon("chests/Silver", [](Pen p) { Chest(p, Silver, Steel, Gold); });
    Icon("chests/Gold", [](Pen p) { Chest(p, Gold, Fire, Cyan); });
    Icon("chests/Mineral", [](Pen p) { Chest(p, Jade, Gold, Radogen); });
    Icon("chests/Event", [](Pen p) { Chest(p, Violet, Gold, Pink); });
    Icon("chests/Wood", [](Pen p) { Chest(p, Wood, Steel, Steel); });
}

/// The store's packages of crystals, each in a larger container.
void DrawStore() {
    const Ramp leather{0xE3B0FF, 0x9C5AD8, 0x6A34A8, 0x3A1A66};
    // Draws crystals in the order of the list, so later ones lie in front. Each entry holds x, y
    // and size.
    const auto heap = [](Pen p, std::initializer_list<std::array<double, 3>> places) {
        for (const auto& [x, y, size] : places) Crystal(p.At(x, y, size));
    };
    Icon("store/CrystalsHandful", [&](Pen p) { heap(p, {{-20, -12, 0.62}, {22, 12, 0.62}}); });
    Icon("store/CrystalsPouch", [&](Pen p) {
        // The crystals come before the sack, which hides their lower parts so that they seem to
        // stick out of it. The crate and the hold work the same way.
        heap(p, {{-20, -26, 0.42}, {20, -26, 0.42}, {0, -34, 0.46}});
        Path sack;
        sack.Move({-26, -16})
            .Curve({-62, 14}, {-52, 48}, {0, 48})
            .Curve({52, 48}, {62, 14}, {26, -16})
            .Close();
        p.Part(sack, leather).Part(RoundBox(-32, -24, 64, 13, 6), Gold).End();
        Crystal(p.At(0, 20, 0.34));
    });
    Icon("store/CrystalsCrate", [&](Pen p) {
        heap(p, {{-24, -14, 0.46}, {24, -14, 0.46}, {0, -26, 0.5}, {0, -4, 0.46}});
        p.Part(RoundBox(-48, 2, 96, 42, 6), Wood).End();
        // The straps mirror each other although their numbers differ: x is the left edge and the
        // width is 12, so they cover -40 to -28 and 28 to 40.
        for (double x : {-40.0, 28.0}) p.Mark(RoundBox(x, 2, 12, 42, 0.1), Steel.dark);
        p.Line(Line({{-26, 23}, {26, 23}}), 0x4A2420, 4);
    });
    Icon("store/CrystalsHold", [&](Pen p) {
        heap(p, {{-30, -20, 0.42}, {30, -20, 0.42}, {-12, -34, 0.44}, {14, -34, 0.44}, {0, -16, 0.5}});
        p.Part(Polygon({{-52, -6}, {52, -6}, {44, 46}, {-44, 46}}), Silver).End();
        for (double x : {-36.0, -12.0, 12.0})
            p.Mark(Polygon({{x, 8}, {x + 12, 8}, {x + 20, 24}, {x + 8, 24}}), Gold.main);
        p.Line(Line({{-46, 1}, {46, 1}}), Silver.light, 4);
    });
    Icon("store/CrystalsVault", [&](Pen p) {
        p.Glow(0, 0, 60, Cyan.main.Faded(0.6));
        p.Part(RoundBox(-48, -48, 96, 96, 12), Silver).End();
        p.Part(Circle({}, 37), Gold).End();
        p.Mark(Circle({}, 29), Night.deep);
        heap(p, {{-13, 8, 0.34}, {13, 8, 0.34}, {0, -10, 0.36}});
        // The bolts sit on the diagonals at 56 * cos 45 = 39.6 in x and y. With their radius of 4
        // they stay inside the door's edge at 48 and clear of the gold ring of 37.
        for (int i = 0; i < 4; i++) p.Mark(Circle(OnCircle({}, 56, 45 + i * 90), 4), Silver.deep);
    });
    Icon("store/CrystalsMoon", [&](Pen p) {
        p.Glow(0, 0, 62, Cyan.main.Faded(0.8));
        p.Part(Polygon(Corners(9, 44, 10)), Cyan).End();
        const Point heart{-8, -8};
        // Splits the body into nine facets that meet at heart, a point up and left of the middle.
        // Corners start at 10 degrees in steps of 40, as in the outline above, and the ninth facet
        // ends at 370, which is the first corner again.
        for (int i = 0; i < 9; i++) {
            const Point from = OnCircle({}, 44, 10 + i * 40), to = OnCircle({}, 44, 50 + i * 40);
            // Light comes from the upper left. The middle of a facet is at 30 + i * 40 degrees,
            // and the cosine peaks at 225. Facet 5, at 230, gets 0.998, and facet 0, at 30, gets
            // 0.017.
            const double light = 0.5 + 0.5 * std::cos((30 + i * 40 + 135) * Pi / 180);
            p.Mark(Polygon({heart, from, to}), Mix(Cyan.dark, Cyan.light, light));
        }
        // Only the front of the ring is drawn, so it seems to pass behind the moon. The arc is
        // flattened before it is tilted; the other way round, the tilt would be squashed too.
        Path ring = Arc({}, 58, -14, 194).Scaled(1, 0.3).Turned(-20);
        p.Line(ring, Ink, 15);
        p.Line(ring, Gold.main, 7);
        p.Mark(Sparkle(-18, -22, 13), White);
    });
}

void DrawMenu() {
    Draw info = [](Pen p) {
        p.Part(Circle({}, 46), Blue).End();
        // The letter is written on the picture itself, so it takes the pen's position in pixels
        // instead of coordinates around zero.
        p.picture.Stroke(Writing("i", p.x, p.y, 50), White, 13);
    };
    const std::pair<const char*, Draw> icons[] = {
        {"Upgrade",
         [](Pen p) {
             Ship(p.At(-8, 4, 0.94));
             UpArrow(p.At(32, -22, 0.5));
         }},
        {"Hangar",
         [](Pen p) {
             p.Part(Polygon({{-50, -6}, {0, -44}, {50, -6}, {50, 44}, {-50, 44}}), Steel).End();
             p.Mark(Polygon({{-36, 2}, {36, 2}, {36, 44}, {-36, 44}}), Night.deep);
             Ship(p.At(0, 18, 0.58));
         }},
        {"Research", [](Pen p) { Flask(p); }},
        {"Shop", Cart},
        {"Achievements", [](Pen p) { Trophy(p); }},
        {"Friends", Friends},
        {"Mail", Letter},
        {"Settings", [](Pen p) { Gear(p); }},
        {"Inventory",
         [](Pen p) {
             // The handle is the upper half of a circle and comes first, so that the bag covers
             // its ends.
             p.Rod(Arc({0, -26}, 17, 180, 360), Berium.dark, 9)
                 .Part(RoundBox(-38, -28, 76, 74, 16), Berium)
                 .End();
             p.Part(RoundBox(-26, 6, 52, 28, 7), Berium.dark).Part(RoundBox(-7, -2, 14, 18, 4), Gold).End();
         }},
        {"Booster", [](Pen p) { Flame(p); }},
        {"DailyRaffle", Calendar},
        {"RaffleWheel", Wheel},
        {"Event", [](Pen p) { Ticket(p); }},
        {"BossMap",
         [](Pen p) {
             // The upper and lower edges alternate between two heights, 12 apart and in step with
             // each other, which looks like a folded map.
             p.Part(Polygon({{-48, -30},
                             {-16, -42},
                             {16, -30},
                             {48, -42},
                             {48, 30},
                             {16, 42},
                             {-16, 30},
                             {-48, 42}}),
                    Blue)
                 .End();
             p.Line(Line({{-34, 24}, {-16, 4}, {6, 14}, {28, -16}}), White, 5);
             // Covers the end of the route at (28, -16), so the line leads to the foe.
             Foe(p.At(28, -20, 0.42));
         }},
        {"EliteBoss", Boss},
        {"Boss", [](Pen p) { Foe(p); }},
        {"Portal", Portal},
        {"EventEnergy", [](Pen p) { Battery(p, Gold); }},
        {"DailyEnergy", [](Pen p) { Battery(p); }},
        {"Gift", [](Pen p) { GiftBox(p, Fire, Gold); }},
        {"FreeCrystals",
         [](Pen p) {
             Crystal(p.At(-8, -4, 0.86));
             p.Part(Circle({30, 26}, 20), Green).End();
             p.Mark(Polygon({{24, 15}, {24, 37}, {42, 26}}), White);
         }},
        {"WatchAd",
         [](Pen p) {
             p.Part(RoundBox(-48, -36, 96, 66, 12), Violet)
                 .Rod(Line({{-18, 44}, {18, 44}}), Violet.dark, 8)
                 .End();
             p.Part(Rounded({{-14, -22}, {-14, 16}, {20, -3}}, 4), White).End();
         }},
        {"Sync",
         [](Pen p) {
             // The same arrow is drawn twice, the second time half a turn further. Each arc covers
             // 130 degrees. The head is first placed near the top and then turned by 58, which
             // brings it to about 331 degrees, just past the arc's end at 325.
             for (int i : {0, 180})
                 p.Rod(Arc({}, 34, 195, 325).Turned(i), Cyan.main, 12)
                     .Part(Polygon({{-6, -15}, {20, 0}, {-6, 15}}).At(2, -34).Turned(58 + i), Cyan.light);
             p.End();
         }},
        {"Info", info},
        {"AdminMessage",
         [](Pen p) {
             p.Part(Polygon({{-16, -18}, {40, -44}, {40, 36}, {-16, 10}}), Fire)
                 .Part(RoundBox(-46, -20, 34, 32, 6), Steel)
                 .Part(Polygon({{-34, 12}, {-16, 12}, {-8, 44}, {-26, 44}}), Steel.dark)
                 .End();
         }},
        {"Community",
         [](Pen p) {
             p.Part(Rounded({{-46, -40}, {46, -40}, {46, 20}, {0, 20}, {-22, 44}, {-22, 20}, {-46, 20}}, 10),
                    Blue)
                 .End();
             for (int i = -1; i <= 1; i++) p.Mark(Circle({i * 22.0, -10}, 7), White);
         }},
        {"Tutorial",
         [](Pen p) {
             p.Part(Polygon({{-50, -14}, {0, -38}, {50, -14}, {0, 10}}), Night)
                 .Part(Polygon({{-26, 2}, {0, 14}, {26, 2}, {26, 26}, {0, 38}, {-26, 26}}), Blue)
                 .Rod(Line({{44, -12}, {44, 26}}), Gold.main, 5)
                 .End();
         }},
        {"NewVersion",
         [](Pen p) {
             p.Part(Star(8, 50, 38, 4), Green).End();
             p.Part(Polygon({{0, -30}, {26, 0}, {10, 0}, {10, 28}, {-10, 28}, {-10, 0}, {-26, 0}}), White)
                 .End();
         }},
        {"Lock", Lock},
        {"Clock", [](Pen p) { Clock(p); }},
        {"Sound", [](Pen p) { Speaker(p, 3); }},
        {"Music", Note},
        {"Star", [](Pen p) { p.Part(Star(5, 52, 25, 5).At(0, 4), Gold).End(); }},
        {"StarOff", [](Pen p) { p.Part(Star(5, 52, 25, 5).At(0, 4), Night).End(); }},
        {"AutoTap",
         [](Pen p) {
             Missile(p.At(-8, -6, 0.9, 35));
             Gear(p.At(26, 24, 0.46), Cyan);
         }},
        {"Fragment",
         [](Pen p) {
             p.Part(Polygon({{-30, -34}, {8, -46}, {40, -14}, {26, 20}, {-8, 44}, {-38, 12}}), Blue).End();
             p.Line(Line({{-12, -20}, {8, -2}, {-6, 22}}), Cyan.light, 6);
         }},
        {"Trash",
         [](Pen p) {
             p.Part(Polygon({{-32, -22}, {32, -22}, {26, 46}, {-26, 46}}), Steel)
                 .Part(RoundBox(-40, -34, 80, 13, 4), Steel)
                 .Part(RoundBox(-13, -46, 26, 13, 4), Steel.dark)
                 .End();
             // The grooves follow the sides of the bin, which narrows downwards: a groove at 12 on
             // top ends at 10.2.
             for (int x : {-12, 0, 12}) p.Line(Line({{x * 1.0, -10}, {x * 0.85, 34}}), Steel.deep, 5);
         }},
        {"Menu",
         [](Pen p) {
             // The factor 1.0 makes y a double. Inside the braces of a point, an int variable
             // would be a narrowing conversion and would not compile.
             for (int y : {-26, 0, 26}) p.Rod(Line({{-32, y * 1.0}, {32, y * 1.0}}), Steel.light, 13);
             p.End();
         }},
    };
    // Names must match the table exactly; a misspelt one just leaves its icon without a dim copy.
    // "Star" is not listed because StarOff has its own drawing above, which would be saved under
    // the same name as the dim copy.
    const std::set<std::string_view> sometimesUnavailable{"Achievements", "AutoTap",   "Booster",  "Boss",
                                                          "Clock",        "EliteBoss", "Fragment", "Hangar",
                                                          "Menu",         "Research",  "Upgrade"};
    for (const auto& [name, draw] : icons)
        Icon(std::string("menu/") + name, draw, sometimesUnavailable.contains(name));
}

}  // namespace

// The functions share no state and write to different places, so their order does not matter.
int main() {
    DrawCurrencies();
    DrawItems();
    DrawAbilities();
    DrawShip();
    DrawResearch();
    DrawAchievements();
    DrawChests();
    DrawStore();
    DrawMenu();
}
