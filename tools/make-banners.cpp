// Draws larger pictures with the objects of art/Motifs.h: banners for offers and events, the crew that talks
// to the player, the wheel of fortune and the flags of the languages. Run it from the repository's folder.

#include <functional>

#include "art/Motifs.h"
#include "engine/Random.h"

using namespace art;

namespace {

using Draw = std::function<void(Pen)>;
// The path is relative and ends in a slash, because the subfolder's name is appended to it
// directly.
const std::string Folder = "assets/pictures/";

// ---- Banners ----
// 960 x 360 pixels. The left 56 percent stay free for text; the picture is drawn in the rest.

void Banner(const std::string& name, const Ramp& ramp, const Draw& draw) {
    const double w = 960, h = 360;
    Picture p(w, h);
    // The seed depends only on the length and first letter of the name, so a banner starts from
    // the same number on each run. "Credits" gives 7 * 31 + 67 = 284. EventTechtree, EventDarkMoon
    // and EventMilkyway all give 13 * 31 + 69 = 472 and so share one sequence.
    engine::Random random(name.size() * 31 + name[0]);
    // The frame is made of stacked boxes, not strokes: ink from the edge, the bright rim from 5
    // pixels in and the background from 11 pixels in. That leaves an outline of 5 and a rim of 6
    // pixels.
    p.Fill(RoundBox(0, 0, w, h, 34), Ink);
    p.Fill(RoundBox(5, 5, w - 10, h - 10, 30),
           p.Linear(0, {{0, ramp.light}, {0.5, ramp.main}, {1, ramp.dark}}));
    p.Fill(RoundBox(11, 11, w - 22, h - 22, 25),
           p.Linear(15, {{0, Mix(ramp.deep, Ink, 0.62)}, {0.45, Mix(ramp.deep, Ink, 0.25)}, {1, ramp.dark}}));
    // Rays behind the offered item, short enough to stay inside the frame.
    const Point centre{744, 188};
    std::string light =
        p.Radial({{0, ramp.light.Faded(0.5)}, {0.5, ramp.main.Faded(0.22)}, {1, ramp.main.Faded(0)}});
    Path rays;
    // Fourteen steps of 25.7 degrees make 359.8, so the rays close the circle almost evenly. Each
    // is 14 degrees wide, which leaves gaps of 11.7. They are joined in one path so that a single
    // fill lights them all.
    for (int i = 0; i < 14; i++)
        rays = rays +
               Polygon({centre, OnCircle(centre, 168, i * 25.7 - 7), OnCircle(centre, 168, i * 25.7 + 7)});
    p.Fill(rays, light);
    p.Glow(centre, 168, ramp.light.Faded(0.5));
    // The ranges keep the dots, at most 2.6 in radius, clear of the rim that ends 11 pixels in.
    // They are drawn before the item so that it covers them.
    for (int i = 0; i < 26; i++) {
        Point at{random.Float(30, 930), random.Float(26, 334)};
        p.Fill(Circle(at, random.Float(1, 2.6f)), White.Faded(random.Float(0.2f, 0.8f)));
    }
    // The pen puts the drawing's origin on the centre of the light and scales it by 1.85. An x of
    // -78, the leftmost position used below, lands at 744 - 78 * 1.85 = 599.7, right of 537.6,
    // where the 56 percent for text end.
    draw(Pen{p, centre.x, centre.y, 1.85});
    for (auto [x, y, size] : {std::tuple{590.0, 64.0, 18.0}, {880.0, 290.0, 24.0}, {862.0, 66.0, 14.0}})
        p.Fill(Sparkle(x, y, size), White.Faded(0.9));
    p.Save(Folder + "banners/" + name + ".svg");
}

// The order of calls in each lambda is the stacking order: what is drawn later overlaps what came
// before. Positions are relative to the centre of the light, not to the corner of the banner.
void DrawBanners() {
    Banner("Starter", Green, [](Pen p) {
        Crystal(p.At(-72, 20, 0.62));
        Coin(p.At(72, 22, 0.62));
        Ship(p.At(0, -34, 0.8), Steel, Blue);
        Chest(p.At(0, 28, 0.94), Wood, Gold, Cyan);
    });
    Banner("Crystals", Cyan, [](Pen p) {
        for (auto [x, y, s] : {std::tuple{-74.0, 26.0, 0.6},
                               {74.0, 26.0, 0.6},
                               {-40.0, -24.0, 0.66},
                               {42.0, -24.0, 0.66},
                               {0.0, 14.0, 1.05}})
            Crystal(p.At(x, y, s));
    });
    Banner("Credits", Gold, [](Pen p) {
        for (auto [x, y, s] : {std::tuple{-78.0, 34.0, 0.56},
                               {78.0, 34.0, 0.56},
                               {-44.0, -12.0, 0.68},
                               {46.0, -12.0, 0.68},
                               {0.0, 14.0, 1.02}})
            Coin(p.At(x, y, s));
    });
    Banner("DarkMatter", Violet, [](Pen p) {
        DarkMatter(p.At(-62, 22, 0.7));
        DarkMatter(p.At(64, 18, 0.62));
        DarkMatter(p.At(0, -4, 1.24));
    });
    Banner("Boosters", Fire, [](Pen p) {
        Bullets(p.At(-64, 8, 0.86));
        Chevrons(p.At(66, 8, 0.72));
        Flame(p.At(0, 0, 1.2));
    });
    Banner("ShipParts", Blue, [](Pen p) {
        Gear(p.At(-64, 28, 0.7), Cyan, Blue.deep);
        Gear(p.At(66, -26, 0.52), Steel, Blue.deep);
        Ship(p.At(4, 0, 1.36, 24));
    });
    Banner("Minerals", Green, [](Pen p) {
        Shard(p.At(-66, 10, 0.86, -22), Radogen);
        Shard(p.At(66, 10, 0.86, 22), Berium);
        Shard(p.At(-26, 0, 1.02, -8), Green);
        Chest(p.At(14, 26, 0.9), Jade, Gold, Radogen);
    });
    Banner("Upgrade", Blue, [](Pen p) {
        Ship(p.At(-16, 4, 1.3));
        UpArrow(p.At(62, -8, 0.9));
    });

    struct Event {
        const char* name;
        Ramp ramp;
        Draw emblem;
    };
    const Event events[] = {{"Techtree", Cyan, Atom},
                            {"Supernova", Fire, Supernova},
                            {"DarkMoon", Violet, DarkMoon},
                            {"Milkyway", Blue, Galaxy},
                            {"Singularity", Berium, Singularity}};
    // The lambda may borrow event by reference because Banner calls it before returning and does
    // not keep it. The emblem comes last, so it lies over the boss and the chest.
    for (const Event& event : events)
        Banner(std::string("Event") + event.name, event.ramp, [&](Pen p) {
            Boss(p.At(-72, 16, 0.62));
            Chest(p.At(74, 26, 0.62), Violet, Gold, Pink);
            event.emblem(p.At(0, 0, 1.3));
        });
}

// ---- The crew ----

enum class Mood { Calm, Happy, Alarmed };

/// Bolt, the ship's little robot, who explains things.
void DrawRobot(const char* name, Mood mood) {
    Picture picture(512, 512);
    // At a scale of 4.1 the robot just fills the picture: the antenna's tip at -58.5 lands at 268
    // - 239.9 = 28, and the bottom of the body at 58 lands at 268 + 237.8 = 506 of 512.
    Pen p{picture, 256, 268, 4.1};
    p.Rod(Line({{0, -36}, {0, -50}}), Steel.main, 4).Part(Circle({0, -53}, 5.5), Gold).End();
    Path body;
    body.Move({-25, 58}).Curve({-27, 36}, {-17, 27}, {0, 27}).Curve({17, 27}, {27, 36}, {25, 58}).Close();
    p.Part(Oval({-33, 44}, 7, 11), Blue)
        .Part(Oval({33, 44}, 7, 11), Blue)
        .Part(body, Steel, Shade::Soft)
        .End();
    p.Part(Circle({0, 44}, 7), Cyan).End();
    // The ears come first because the head has to cover their inner edges: the left one ends at
    // -38, while the head already begins at -42.
    p.Part(RoundBox(-50, -14, 12, 24, 5), Blue)
        .Part(RoundBox(38, -14, 12, 24, 5), Blue)
        .Part(RoundBox(-42, -37, 84, 66, 30), {White, 0xDFE8FF, 0x93A3D6, 0x5A6799}, Shade::Soft)
        .End();
    p.Mark(RoundBox(-33, -25, 66, 43, 20), 0x0E1440);
    p.Mark(RoundBox(-30, -22, 60, 37, 17), picture.Linear(90, {{0, 0x1B2F8F}, {1, 0x0E1440}}));
    // Both eyes share one piece of code, mirrored by the sign of side. The mood picks their shape:
    // arches when happy, gold rings when alarmed, filled ovals otherwise.
    for (int side : {-1, 1}) {
        Point eye{side * 13.0, -6};
        p.Glow(eye.x, eye.y, 13, Cyan.main.Faded(0.7));
        if (mood == Mood::Happy)
            p.Line(Arc({eye.x, eye.y + 3}, 6, 200, 340), Cyan.light, 4.5);
        else if (mood == Mood::Alarmed)
            p.Line(Circle(eye, 7), Gold.light, 4);
        else
            p.Mark(Oval(eye, 5, 7), Cyan.light);
    }
    // Angles grow clockwise from the right, so 30 to 150 degrees passes the bottom and gives a
    // smile, while the 200 to 340 of the happy eyes passes the top. Calm and happy share this
    // mouth.
    if (mood == Mood::Alarmed)
        p.Mark(Oval({0, 10}, 4, 3), Gold.light);
    else
        p.Line(Arc({0, 2}, 8, 30, 150), Cyan.light, 3);
    p.Line(Arc({0, 0}, 36, 205, 250), White.Faded(0.8), 4);
    picture.Save(Folder + "characters/" + name + ".svg");
}

/// A pilot in a helmet, in several colours: the picture of friends who have none of their own.
void DrawPilot(const std::string& name, const Ramp& helmet, Colour skin, Colour hair) {
    Picture picture(256, 256);
    Pen p{picture, 128, 128, 2.05};
    p.Mark(Circle({}, 61), picture.Radial({{0, 0x4A46B0}, {1, 0x1E1B4F}}));
    Path suit;
    suit.Move({-40, 52})
        .Curve({-38, 32}, {-22, 26}, {0, 26})
        .Curve({22, 26}, {38, 32}, {40, 52})
        .Curve({20, 64}, {-20, 64}, {-40, 52})
        .Close();
    p.Part(suit, helmet).End();
    p.Part(Circle({0, -6}, 36), helmet, Shade::Soft).End();
    Path face = RoundBox(-26, -22, 52, 42, 19);
    // The opening is drawn twice, first as an ink part that gives it a dark rim, then as a mark in
    // the colour of the skin.
    p.Part(face, Ink).End();
    p.Mark(face, skin);
    Path fringe;
    fringe.Move({-25, -8})
        .Curve({-26, -20}, {-16, -22}, {-7, -22})
        .To({8, -22})
        .Curve({18, -22}, {26, -18}, {25, -8})
        .Curve({14, -8}, {4, -12}, {0, -17})
        .Curve({-6, -10}, {-16, -8}, {-25, -8})
        .Close();
    p.Mark(fringe, hair);
    // The comma joins both calls into one loop body. The white dot is shifted by +1 on either side
    // and not mirrored, so both eyes catch the light from the same direction.
    for (int side : {-1, 1})
        p.Mark(Oval({side * 10.0, 0}, 3, 4.4), Ink), p.Mark(Circle({side * 10.0 + 1, -1.6}, 1.2), White);
    p.Line(Arc({0, 5}, 6, 30, 150), Ink, 2.4);
    // The glass has the same box as the face but is translucent. It must follow skin, hair and
    // eyes, or it would not tint them.
    p.Mark(RoundBox(-26, -22, 52, 42, 19),
           picture.Linear(
               60, {{0, Cyan.light.Faded(0.38)}, {0.4, Cyan.light.Faded(0.05)}, {1, Cyan.main.Faded(0.18)}}));
    p.Line(Arc({0, -6}, 31, 205, 250), White.Faded(0.7), 3.5);
    picture.Save(Folder + "characters/" + name + ".svg");
}

// ---- Wheel and flags ----

/// Eight fields, clockwise. The middle of the first one is at the top.
void DrawWheel() {
    Picture p(768, 768);
    const Point centre{384, 384};
    p.Fill(Circle(centre, 380), Ink);
    p.Fill(Circle(centre, 372), p.Linear(60, {{0, Gold.light}, {0.35, Gold.main}, {1, Gold.dark}}));
    p.Fill(Circle(centre, 334), Ink);
    const Ramp fields[] = {Violet, Blue, Fire, Cyan, Violet, Blue, Gold, Green};
    for (int i = 0; i < 8; i++) {
        // Field i spans 45 degrees around i * 45 - 90. For i = 0 that is -112.5 to -67.5, centred
        // on the top.
        const auto field = [&](double radius) {
            return Path().Move(centre).Arc(centre, radius, i * 45 - 112.5, i * 45 - 67.5).Close();
        };
        p.Fill(field(328), Mix(fields[i].main, fields[i].dark, 0.35));
        p.Fill(field(214), fields[i].dark.Faded(0.5));
    }
    // The dividers wait until all fields are filled, since the next field would otherwise cover
    // half of the line. They lie at i * 45 - 67.5, where field i ends.
    for (int i = 0; i < 8; i++) p.Stroke(Line({centre, OnCircle(centre, 330, i * 45 - 67.5)}), Ink, 7);
    // Sixteen lamps stand 22.5 degrees apart, on the middle of the gold rim between 334 and 372.
    // Even ones sit over the middle of a field, and the white odd ones over a divider.
    for (int i = 0; i < 16; i++) {
        Point lamp = OnCircle(centre, 353, i * 22.5 - 90);
        p.Fill(Circle(lamp, 11), Gold.deep);
        p.Fill(Circle(lamp, 8), i % 2 ? White : Gold.light);
    }
    p.Fill(Circle(centre, 66), Ink);
    p.Fill(Circle(centre, 58), p.Linear(60, {{0, Gold.light}, {0.4, Gold.main}, {1, Gold.dark}}));
    p.Fill(Star(5, 36, 17, 4).At(384, 388), White);
    p.Save(Folder + "ui/Wheel.svg");

    Picture pointer(128, 160);
    Path drop;
    // The control points at -8 lie outside the picture, but the curve does not reach them: its top
    // is at (56 - 24 - 24 + 56) / 8 = 8, which leaves room for the 6 pixels of outline.
    drop.Move({64, 152})
        .Curve({44, 100}, {12, 84}, {12, 56})
        .Curve({12, -8}, {116, -8}, {116, 56})
        .Curve({116, 84}, {84, 100}, {64, 152})
        .Close();
    pointer.Stroke(drop, Ink, 12);
    pointer.Fill(drop, pointer.Linear(60, {{0, Fire.light}, {0.4, Fire.main}, {1, Fire.dark}}));
    pointer.Fill(Circle({64, 56}, 24), White);
    pointer.Save(Folder + "ui/WheelPointer.svg");
}

void DrawFlags() {
    // The frame is stroked last to hide the square corners of the flag. A corner at (6, 6) is 15.6
    // from the centre (17, 17) of the frame's rounding, and the stroke covers 9 to 17 there.
    auto flag = [](const char* name, const std::function<void(Picture&)>& draw) {
        Picture p(144, 108);
        p.Fill(RoundBox(1, 1, 142, 106, 16), Ink);
        draw(p);
        p.Stroke(RoundBox(4, 4, 136, 100, 13), Ink, 8);
        p.Save(Folder + "icons/languages/" + name + ".svg");
    };
    auto box = [](double x, double y, double w, double h) {
        return Polygon({{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}});
    };
    auto stripes = [&](std::array<unsigned, 3> colours, bool upright) {
        // The returned lambda runs after stripes has ended, so it must copy the colours, the
        // direction and box. References to the parameters would dangle.
        return [=](Picture& p) {
            for (int i = 0; i < 3; i++)
                p.Fill(upright ? box(6 + i * 44, 6, 44, 96) : box(6, 6 + i * 32, 132, 32), colours[i]);
        };
    };
    flag("EN", [&](Picture& p) {
        p.Fill(box(6, 6, 132, 96), 0x24408E);
        // The layers build on each other: white diagonals, narrower red ones, then the white cross
        // over their meeting point. The red cross is 12 narrower and leaves a white edge of 6 on
        // either side.
        p.Stroke(Line({{12, 12}, {132, 96}}) + Line({{132, 12}, {12, 96}}), White, 15);
        p.Stroke(Line({{12, 12}, {132, 96}}) + Line({{132, 12}, {12, 96}}), 0xD8304A, 6);
        p.Fill(box(57, 6, 30, 96) + box(6, 39, 132, 30), White);
        p.Fill(box(63, 6, 18, 96), 0xD8304A);
        p.Fill(box(6, 45, 132, 18), 0xD8304A);
    });
    flag("DE", stripes({0x1A1A24, 0xD8304A, 0xFFC93C}, false));
    flag("FR", stripes({0x2A55C4, 0xFFFFFF, 0xE03A4E}, true));
    flag("IT", stripes({0x1FA35C, 0xFFFFFF, 0xE03A4E}, true));
    flag("ES", [&](Picture& p) {
        p.Fill(box(6, 6, 132, 96), 0xD8304A);
        p.Fill(box(6, 30, 132, 48), 0xFFC93C);
        p.Fill(RoundBox(32, 42, 20, 24, 7), 0xB0203A);
    });
    flag("RU", stripes({0xFFFFFF, 0x2A55C4, 0xE03A4E}, false));
    flag("PT", [&](Picture& p) {  // Brazilian Portuguese
        p.Fill(box(6, 6, 132, 96), 0x1F9F50);
        p.Fill(Polygon({{16, 54}, {72, 14}, {128, 54}, {72, 94}}), 0xFFC93C);
        p.Fill(Circle({72, 54}, 22), 0x24408E);
        p.Stroke(Arc({66, 92}, 40, 245, 310), White, 5);
    });
    flag("KO", [&](Picture& p) {
        p.Fill(box(6, 6, 132, 96), White);
        p.Fill(Circle({72, 54}, 24), 0x2A55C4);
        // The arc gives the upper half of the disc. The two curves lead back through the centre,
        // first dipping below it on the right, then rising above it on the left, which makes the
        // wave between red and blue.
        Path red = Arc({72, 54}, 24, 180, 360);
        red.Curve({96, 70}, {72, 70}, {72, 54}).Curve({72, 38}, {48, 38}, {48, 54});
        p.Fill(red.Close(), 0xE03A4E);
        // i picks the corner: odd is right, and 2 and 3 are at the bottom. i % 3 is zero for 0 and
        // 3, so corners facing each other diagonally share their tilt.
        for (int i = 0; i < 4; i++)
            for (int k = -1; k <= 1; k++)
                p.Stroke(Line({{k * 6.0, -9}, {k * 6.0, 9}})
                             .Turned(i % 3 ? -34 : 34)
                             .At(i % 2 ? 117 : 27, i < 2 ? 25 : 83),
                         Ink, 3.4);
    });
}

}  // namespace

int main() {
    DrawBanners();
    DrawRobot("Robot", Mood::Calm);
    DrawRobot("RobotHappy", Mood::Happy);
    DrawRobot("RobotAlarmed", Mood::Alarmed);
    const std::tuple<Ramp, unsigned, unsigned> pilots[] = {
        {Cyan, 0xF2C09A, 0x5A3428},   {Gold, 0x8A5A3E, 0x1E1420},  {Fire, 0xFFD9B8, 0xE0A03C},
        {Violet, 0xC98F62, 0x2B2038}, {Green, 0xF7CBA8, 0xC4523A}, {Steel, 0x6B4632, 0x14101C}};
    // The numbers in the file names follow the order of the table. New pilots belong at its end,
    // or the existing pictures change places.
    int number = 1;
    for (const auto& [helmet, skin, hair] : pilots)
        DrawPilot("Pilot" + std::to_string(number++), helmet, skin, hair);
    DrawWheel();
    DrawFlags();
}
