// Draws the UI elements, the effect sprites, the backgrounds of space, the planets and the logo into
// assets/pictures. Run it from the repository's folder.

#include <functional>
#include <map>

#include "art/Drawing.h"
#include "engine/Random.h"

using namespace art;

namespace {

// Builds every picture as vector shapes in code and writes each to its own SVG file. Each Draw
// function makes a Picture, paints it from back to front with fills and strokes, marks the borders
// that must not stretch where it needs them, and passes it to Save. Randomness comes from
// generators with seeds fixed in the code, and the noise classes Clouds and Relief turn it into
// smooth fields that decide where clouds, land and cracks lie. The Draw functions share no
// changing state, so their order matters only where a seed is counted up from one planet to the
// next. Within a function the order of painting does matter, as later shapes cover earlier ones.
const std::filesystem::path Folder = "assets/pictures";

// The name may hold a subfolder, such as "ui/Panel", and comes without its extension. The path is
// relative, so the pictures land below the current directory.
void Save(const Picture& picture, const std::string& name) { picture.Save(Folder / (name + ".svg")); }

// ---- UI elements ----

void DrawPanel(const std::string& name, Colour top, Colour bottom, Colour edge, Colour glint) {
    // Each box is inset further than the last and its radius shrinks by the same amount: 2 + 34, 6
    // + 30, 10 + 26 and 15 + 21 all give 36. The corners thus share one centre, and the rims keep
    // an even width around them.
    Picture p(192, 192);
    p.Fill(RoundBox(2, 2, 188, 188, 34), Ink.Faded(0.55));
    p.Fill(RoundBox(6, 6, 180, 180, 30), edge);
    p.Fill(RoundBox(10, 10, 172, 172, 26), p.Linear(90, {{0, top}, {1, bottom}}));
    p.Stroke(RoundBox(15, 15, 162, 162, 21), glint, 2);
    // The corners end 36 from the edge, so a border of 44 holds them completely and only straight
    // parts get stretched. Keep it above 36 when changing a radius.
    p.KeepBorder(44, 44, 44);
    Save(p, "ui/" + name);
}

// A frame over a picture in a window. It covers the picture's corners with the window's colour, so that they
// look round.
void DrawPictureFrame() {
    Picture p(192, 192);
    // The stroke is centred 10 outside the picture and is 40 thick, so its inner edge lies 10
    // inside, with a corner radius of 46 - 20 = 26. The two thin lines below cover 6 to 10 and 10
    // to 14, which hides that edge.
    p.Stroke(RoundBox(-10, -10, 212, 212, 46), 0x1F1C50, 40);
    p.Stroke(RoundBox(8, 8, 176, 176, 28), 0x5A57D8, 4);
    p.Stroke(RoundBox(12, 12, 168, 168, 24), Ink.Faded(0.5), 4);
    p.KeepBorder(44, 44, 44);
    Save(p, "ui/PictureFrame");
}

// The layers are a translucent rim, a bright frame and a dark body, again with a common corner
// centre at 44. The sides and the other border are 48, enough to keep these corners from
// stretching.
void DrawWindow() {
    Picture p(256, 320);
    p.Fill(RoundBox(2, 2, 252, 316, 42), Ink.Faded(0.6));
    p.Fill(RoundBox(6, 6, 244, 308, 38), p.Linear(90, {{0, 0x7F7BE8}, {0.5, 0x4A46B0}, {1, 0x37338C}}));
    p.Fill(RoundBox(12, 12, 232, 296, 32), p.Linear(90, {{0, 0x26225F}, {1, 0x14123A}}));
    // The title bar. It is part of the upper nine-slice border, which ends below it, at 128.
    p.Fill(Arc({40, 40}, 28, 180, 270).Arc({216, 40}, 28, 270, 360).To({244, 112}).To({12, 112}).Close(),
           p.Linear(90, {{0, 0x4F4BC0}, {1, 0x322E86}}));
    // The bright line fills 110 to 114 and the shadow under it 114 to 122. Both must stay above
    // 128, or they would stretch with the window's height.
    p.Fill(RoundBox(12, 110, 232, 4, 1), 0x35D6F4);
    p.Fill(RoundBox(12, 114, 232, 8, 1), Ink.Faded(0.35));
    p.Fill(RoundBox(44, 17, 168, 5, 2.5), White.Faded(0.3));
    p.KeepBorder(48, 48, 128);
    Save(p, "ui/Window");
}

// Draws the normal and the pressed state with the same size and borders, so that one can replace
// the other without moving anything around it.
void DrawButton(const std::string& name, const Ramp& ramp) {
    for (bool pressed : {false, true}) {
        Picture p(192, 144);
        // Pressing moves the face down by 8, while the heights of the outline and the base shrink
        // by 8, so that their lower edges stay at 142 and 137. The face ends at 123 or 131, which
        // leaves 14 of the base visible below it, or only 6 when pressed.
        double y = pressed ? 8 : 0;
        p.Fill(RoundBox(2, 4 + y, 188, 138 - y, 36), Ink);
        p.Fill(RoundBox(7, 9 + y, 178, 128 - y, 31), ramp.deep);
        p.Fill(RoundBox(7, 9 + y, 178, 114, 31),
               p.Linear(90, {{0, ramp.main}, {0.48, Mix(ramp.main, ramp.dark, 0.45)}, {1, ramp.dark}}));
        // The gloss is weaker on a pressed button, 0.2 instead of 0.42 at its top.
        p.Fill(RoundBox(14, 14 + y, 164, 44, 24),
               p.Linear(90, {{0, White.Faded(pressed ? 0.2 : 0.42)}, {1, White.Faded(0.04)}}));
        p.Stroke(RoundBox(9, 11 + y, 174, 110, 29), ramp.light.Faded(0.55), 3);
        p.KeepBorder(48, 64, 56);
        Save(p, "ui/Button" + name + (pressed ? "Pressed" : ""));
    }
}

// Draws the disc and its gloss, then lets the callback paint the sign on top. The face is centred
// on 64, 62 and not on the picture's middle, so signs should be centred there too: the plus runs
// from 38 to 86.
void DrawRoundButton(const std::string& name, const Ramp& ramp, const std::function<void(Picture&)>& sign) {
    Picture p(128, 128);
    p.Fill(Circle({64, 66}, 60), Ink);
    p.Fill(Circle({64, 68}, 54), ramp.deep);
    p.Fill(Circle({64, 62}, 54), p.Linear(90, {{0, ramp.main}, {1, ramp.dark}}));
    p.Stroke(Circle({64, 62}, 51), ramp.light.Faded(0.6), 3);
    p.Fill(Oval({64, 36}, 36, 18), p.Linear(90, {{0, White.Faded(0.4)}, {1, White.Faded(0.03)}}));
    sign(p);
    Save(p, "ui/" + name);
}

// Strokes the line twice: first a shadow, 4 lower and 2 thicker, then the white line, which would
// be dulled if the shadow came second.
void Sign(Picture& p, const Path& line, double thick = 13) {
    p.Stroke(line.At(0, 4), Ink.Faded(0.55), thick + 2);
    p.Stroke(line, White, thick);
}

// Draws both states of the toggle and of the check box, and the slider's knob. The two states of a
// control have the same size, so they can be swapped in place.
void DrawSwitches() {
    for (bool on : {false, true}) {
        Picture p(160, 88);
        const Ramp& ramp = on ? Cyan : Night;
        p.Fill(RoundBox(2, 8, 156, 76, 38), Ink);
        p.Fill(RoundBox(7, 13, 146, 66, 33), p.Linear(90, {{0, on ? ramp.deep : Colour(0x14123A)},
                                                           {1, on ? ramp.main : Colour(0x2B2870)}}));
        // The two positions mirror each other in the width of 160: 114 = 160 - 46. The knob
        // therefore keeps the same distance from either end.
        double x = on ? 114 : 46;
        p.Fill(Circle({x, 48}, 38), Ink);
        p.Fill(Circle({x, 45}, 33),
               p.Linear(90, {{0, White}, {1, on ? Colour(0x9BE8F8) : Colour(0x8E96C4)}}));
        p.Fill(Circle({x, 45}, 13), on ? Cyan.dark : Night.dark);
        Save(p, on ? "ui/ToggleOn" : "ui/ToggleOff");
    }
    for (bool on : {false, true}) {
        Picture p(96, 96);
        p.Fill(RoundBox(4, 4, 88, 88, 24), Ink);
        p.Fill(RoundBox(9, 9, 78, 78, 19), on ? Cyan.dark : Night.dark);
        p.Fill(RoundBox(14, 14, 68, 68, 15), p.Linear(90, {{0, 0x14123A}, {1, 0x26225F}}));
        // The tick is the last layer and is left out when off; apart from it, only the colour of
        // the rim differs between the two boxes.
        if (on) Sign(p, Line({{28, 50}, {43, 65}, {70, 32}}), 12);
        Save(p, on ? "ui/CheckBoxOn" : "ui/CheckBoxOff");
    }
    Picture knob(96, 96);
    // The dark circle is centred 3 lower than the face and is 6 larger in radius, so it shows 3 at
    // the top but 9 at the bottom, like a shadow.
    knob.Fill(Circle({48, 50}, 46), Ink);
    knob.Fill(Circle({48, 47}, 40), knob.Linear(90, {{0, White}, {0.5, 0xCFE9FA}, {1, 0x7BB7DC}}));
    knob.Fill(Circle({48, 47}, 17), Cyan.dark);
    knob.Fill(Circle({48, 47}, 11), Cyan.main);
    Save(knob, "ui/SliderKnob");
}

// Draws one frame and a filling for each colour. Their ends are half circles, as each radius is
// half the height: 28 of 56 and 20 of 40.
void DrawBars() {
    // A progress bar's filling is 8 units smaller than its frame on each side.
    Picture frame(128, 56);
    frame.Fill(RoundBox(0, 0, 128, 56, 28), Ink);
    frame.Fill(RoundBox(3, 3, 122, 50, 25), 0x5A57B8);
    frame.Fill(RoundBox(6, 6, 116, 44, 22), frame.Linear(90, {{0, 0x0B0A24}, {1, 0x1E1B4F}}));
    // The side border equals the radius of the round ends, so a longer bar stretches only its
    // straight middle. There is no border above or below, so the bar is meant to keep its height.
    frame.KeepBorder(28, 0, 0);
    Save(frame, "ui/BarFrame");
    const std::pair<const char*, Ramp> fillings[] = {
        {"Cyan", Cyan}, {"Gold", Gold}, {"Red", Fire}, {"Green", Green}};
    for (const auto& [name, ramp] : fillings) {
        // The size follows from the frame: 128 - 16 = 112 and 56 - 16 = 40. Change both pictures
        // together.
        Picture p(112, 40);
        p.Fill(RoundBox(0, 0, 112, 40, 20), p.Linear(90, {{0, ramp.main}, {0.5, ramp.main}, {1, ramp.dark}}));
        p.Fill(RoundBox(8, 5, 96, 11, 5.5), ramp.light.Faded(0.75));
        p.KeepBorder(20, 0, 0);
        Save(p, std::string("ui/Bar") + name);
    }
}

// Draws a tab as an outer shape with a smaller one on it. Both run straight down to the picture's
// lower edge, so the rim is 5 wide at the sides and 6 at the top but missing below, where the tab
// can join what it stands on.
void DrawTabs() {
    for (bool on : {true, false}) {
        Picture p(160, 112);
        p.Fill(Arc({34, 34}, 30, 180, 270).Arc({126, 34}, 30, 270, 360).To({156, 112}).To({4, 112}).Close(),
               on ? Colour(0x7F7BE8) : Colour(0x2B2870));
        p.Fill(
            Arc({34, 35}, 25, 180, 270).Arc({126, 35}, 25, 270, 360).To({151, 112}).To({9, 112}).Close(),
            on ? p.Linear(90, {{0, 0x5B57CC}, {1, 0x26225F}}) : p.Linear(90, {{0, 0x1E1B4F}, {1, 0x14123A}}));
        // Only the open tab gets the bright mark. It spans 40 to 120, just between the side
        // borders of 40, so it grows with the tab's width.
        if (on) p.Fill(RoundBox(40, 10, 80, 6, 3), Cyan.main);
        p.KeepBorder(40, 4, 40);
        Save(p, on ? "ui/TabOn" : "ui/TabOff");
    }
}

void DrawBubble() {
    Picture p(192, 192);
    // The shadow is 2 wider than the bubble on each side and ends at 190 instead of 184, so it
    // shows mostly below.
    p.Fill(RoundBox(4, 6, 184, 184, 40), Ink.Faded(0.5));
    p.Fill(RoundBox(6, 4, 180, 180, 38), Cyan.dark);
    p.Fill(RoundBox(11, 9, 170, 170, 33), p.Linear(90, {{0, 0xF4F9FF}, {1, 0xC9DAF5}}));
    p.KeepBorder(44, 44, 44);
    Save(p, "ui/Bubble");
}

// Draws the round badge, a frame for each of two rarities, and the ribbon.
void DrawBadges() {
    Picture badge(64, 64);
    badge.Fill(Circle({32, 33}, 31), Ink);
    badge.Fill(Circle({32, 32}, 26), White);
    badge.Fill(Circle({32, 32}, 22), badge.Linear(90, {{0, 0xFF7A5A}, {1, 0xD42A3C}}));
    badge.Fill(Oval({32, 22}, 13, 6), White.Faded(0.35));
    Save(badge, "ui/Badge");

    const std::pair<const char*, Ramp> rarities[] = {{"Elite", Violet}, {"Unique", Gold}};
    for (const auto& [name, ramp] : rarities) {
        Picture p(192, 192);
        p.Fill(RoundBox(2, 2, 188, 188, 36), Ink);
        // This gradient fills the whole box, but the next fill covers it from 15 inwards, so only
        // a rim 8 wide remains.
        p.Fill(RoundBox(7, 7, 178, 178, 31),
               p.Linear(60, {{0, ramp.light}, {0.4, ramp.main}, {1, ramp.dark}}));
        // This fill must be opaque: the glow painted over it is translucent at each of its stops,
        // and the rim's gradient would otherwise shine through the whole frame.
        p.Fill(RoundBox(15, 15, 162, 162, 24), Mix(ramp.deep, Ink, 0.45));
        p.Fill(
            RoundBox(15, 15, 162, 162, 24),
            p.Radial({{0, ramp.main.Faded(0.55)}, {0.6, ramp.dark.Faded(0.3)}, {1, ramp.deep.Faded(0.1)}}));
        p.KeepBorder(44, 44, 44);
        Save(p, std::string("ui/Frame") + name);
    }
    Picture ribbon(384, 112);
    // The two tails mirror each other about the middle at 192, as 384 - 70 = 314. They come first,
    // then the dark folds, then the plate that covers their inner ends.
    ribbon.Fill(Polygon({{4, 26}, {70, 26}, {70, 106}, {4, 106}, {26, 66}}), Gold.deep);
    ribbon.Fill(Polygon({{380, 26}, {314, 26}, {314, 106}, {380, 106}, {358, 66}}), Gold.deep);
    ribbon.Fill(Polygon({{46, 92}, {70, 92}, {70, 106}}), Ink);
    ribbon.Fill(Polygon({{338, 92}, {314, 92}, {314, 106}}), Ink);
    ribbon.Fill(RoundBox(42, 4, 300, 90, 14), Ink);
    ribbon.Fill(RoundBox(46, 8, 292, 82, 11), ribbon.Linear(90, {{0, Gold.main}, {1, Gold.dark}}));
    ribbon.Stroke(RoundBox(53, 15, 278, 68, 7), Gold.light.Faded(0.8), 3);
    // The tails and folds end 70 from each side, so a border of 76 keeps them in shape while the
    // plate grows with its text.
    ribbon.KeepBorder(76, 0, 0);
    Save(ribbon, "ui/Ribbon");
}

// Draws the dark fields behind text and amounts, then plain white basic shapes, which have no
// borders to keep.
void DrawFields() {
    Picture field(128, 96);
    field.Fill(RoundBox(2, 2, 124, 92, 24), 0x5A57B8);
    field.Fill(RoundBox(6, 6, 116, 84, 20), field.Linear(90, {{0, 0x0B0A24}, {1, 0x1A1745}}));
    field.KeepBorder(28, 28, 28);
    Save(field, "ui/TextField");

    Picture pill(160, 80);  // behind a currency's amount
    pill.Fill(RoundBox(2, 2, 156, 76, 38), 0x5A57B8);
    pill.Fill(RoundBox(5, 5, 150, 70, 35), pill.Linear(90, {{0, 0x0B0A24}, {1, 0x1E1B4F}}));
    pill.KeepBorder(38, 0, 0);
    Save(pill, "ui/Pill");

    Picture white(32, 32);
    white.Fill(Polygon({{0, 0}, {32, 0}, {32, 32}, {0, 32}}), White);
    Save(white, "ui/White");
    Picture disc(256, 256);
    disc.Fill(Circle({128, 128}, 127), White);
    Save(disc, "ui/Disc");
    Picture ring(256, 256);
    ring.Fill(Ring({128, 128}, 126, 104), White);
    Save(ring, "ui/Ring");
    Picture gauge(256, 256);
    // The outer radius is that of the ring above, but the band is 126 - 115 = 11 wide instead of
    // 22, so the two can lie over each other with the same outer edge.
    gauge.Fill(Ring({128, 128}, 126, 115), White);
    Save(gauge, "ui/RingThin");
}

// Draws three nested hexagons. The corners are made around the origin and must be moved to the
// picture's middle at 96, 96 before anything uses them.
void DrawSlot() {
    Picture p(192, 192);
    auto corners = Corners(6, 90, -90);
    for (Point& c : corners) c = c + Point{96, 96};
    p.Fill(Rounded(corners, 18), Ink);
    // Scales a fresh copy of the corners about the middle and rounds them afterwards. The copy
    // keeps one call from shrinking the next one's shape, and rounding last keeps the radius at 16
    // for each size. With 0.84 a corner moves from 90 to 75.6 from the middle.
    auto shrink = [&](double f) {
        auto inner = corners;
        for (Point& c : inner) c = Point{96, 96} + (c - Point{96, 96}) * f;
        return Rounded(inner, 16);
    };
    p.Fill(shrink(0.93), p.Linear(90, {{0, Cyan.main}, {1, Cyan.deep}}));
    p.Fill(shrink(0.84), p.Linear(90, {{0, 0x14123A}, {1, 0x322E86}}));
    Save(p, "ui/AbilitySlot");
}

/// The frame around the one control that stays bright while the tutorial darkens the screen: dark outside its
/// round corners, with a golden line.
void DrawSpotlight() {
    Picture p(140, 140);
    const Path hole = RoundBox(6, 6, 128, 128, 36);
    // Mirroring maps the box onto itself, as 6 becomes 134, but turns its direction round. Under
    // SVG's default fill rule, opposite directions cancel out, so the box becomes a hole in the
    // square and only the four corners are darkened. Without the mirroring the whole square would
    // be filled.
    p.Fill(Polygon({{6, 6}, {134, 6}, {134, 134}, {6, 134}}) + hole.Mapped([](Point at) {
        return Point{140 - at.x, at.y};
    }),
           Colour(0x080618, 0.784));
    // A width of 6 around a line at 3 covers 0 to 6. Its inner radius is 39 - 3 = 36, which is the
    // hole's radius, so no gap opens between them.
    p.Stroke(RoundBox(3, 3, 134, 134, 39), Gold.main, 6);
    p.KeepBorder(48, 48, 48);
    Save(p, "ui/Spotlight");
}

/// White, so that each template can tint it.
void DrawGlowingFrame() {
    Picture p(96, 96);
    // From wide and faint to narrow and solid, so that the strokes add up to a soft glow around a
    // crisp line. The widest reaches 7 from a line that lies 8 inside the picture, so it isn't cut
    // off.
    for (const auto& [width, strength] : {std::pair{14, 0.16}, {10, 0.3}, {5, 1.0}})
        p.Stroke(RoundBox(8, 8, 80, 80, 22), Colour(0xFFFFFF, strength), width);
    p.KeepBorder(34, 34, 34);
    Save(p, "ui/FrameGlow");
}

// Draws the pointing hand and the marker for a target.
void DrawPointers() {
    // The hand that shows a new player where to tap; its finger tip is at 40, 20.
    Picture hand(160, 192);
    // The outline starts at the index finger, goes over the three bent fingers to the right,
    // around the wrist and back over the thumb. Moving the first curve also moves the finger tip,
    // which is the point that has to meet the control.
    Path fist = Line({{28, 34}});
    fist.Curve({28, 12}, {54, 12}, {54, 34})
        .To({56, 84})
        .Curve({60, 68}, {82, 70}, {83, 86})
        .Curve({90, 74}, {110, 80}, {110, 96})
        .Curve({118, 86}, {138, 94}, {137, 112})
        .Curve({137, 150}, {128, 182}, {88, 182})
        .Curve({54, 182}, {42, 160}, {16, 118})
        .Curve({8, 102}, {22, 94}, {32, 106})
        .Close();
    hand.Stroke(fist.At(4, 6), Ink.Faded(0.4), 12);
    // Half of this stroke lies inside the outline and is covered by the fill that follows, so
    // about 6.5 of the 13 remain visible. The creases between the fingers come after the fill for
    // the same reason.
    hand.Stroke(fist, Ink, 13);
    hand.Fill(fist, hand.Linear(60, {{0, White}, {0.55, 0xE3F1FF}, {1, 0x8FB8E8}}));
    hand.Stroke(Line({{83, 90}, {83, 112}}), 0x6F8FC4, 4);
    hand.Stroke(Line({{110, 100}, {109, 120}}), 0x6F8FC4, 4);
    hand.Stroke(Line({{56, 86}, {57, 108}}), 0x6F8FC4, 4);
    Save(hand, "ui/Hand");

    Picture target(192, 192);
    for (int i = 0; i < 4; i++) {
        // Each arc spans 54 degrees, from 18 to 72 in its quarter, which leaves gaps of 36 degrees
        // centred on the four axes. The ticks sit in these gaps.
        Path arc = Arc({96, 96}, 74, i * 90 + 18, i * 90 + 72);
        // The tick is drawn at the top, moved so that the marker's middle is at the origin, turned
        // and moved back. Without the two moves it would turn around the picture's corner.
        Path tick = Polygon({{96, 12}, {106, 40}, {96, 50}, {86, 40}}).At(-96, -96).Turned(i * 90).At(96, 96);
        target.Stroke(arc, Ink, 18);
        target.Stroke(tick, Ink, 8);
        target.Stroke(arc, Gold.main, 9);
        target.Fill(tick, Gold.light);
    }
    Save(target, "ui/TargetMarker");
}

// Draws the round buttons with their signs, then the signs that stand alone.
void DrawSigns() {
    DrawRoundButton("Close", Fire, [](Picture& p) {
        Sign(p, Line({{44, 42}, {84, 82}}) + Line({{84, 42}, {44, 82}}));
    });
    DrawRoundButton("Next", Blue, [](Picture& p) { Sign(p, Line({{54, 38}, {78, 62}, {54, 86}})); });
    DrawRoundButton("Plus", Green, [](Picture& p) {
        Sign(p, Line({{64, 38}, {64, 86}}) + Line({{40, 62}, {88, 62}}));
    });
    DrawRoundButton("Info", Blue, [](Picture& p) {
        // The dot of the i is a line just 0.5 long; what shows is the end of the thick stroke, not
        // the line's length.
        Sign(p, Line({{64, 58}, {64, 88}}) + Line({{64, 37}, {64, 37.5}}));
    });
    DrawRoundButton("Edit", Blue, [](Picture& p) {
        // The pencil's outline returns to its first point to look closed. It takes 8 instead of
        // the usual 13, as its sides lie too close together for a thicker line.
        Sign(p, Line({{44, 82}, {48, 68}, {76, 40}, {86, 50}, {58, 78}, {44, 82}}), 8);
    });

    const std::pair<const char*, Path> signs[] = {
        {"SignCheck", Line({{16, 50}, {38, 72}, {80, 24}})},
        {"SignCross", Line({{22, 22}, {74, 74}}) + Line({{74, 22}, {22, 74}})},
        {"SignUp", Line({{18, 62}, {48, 32}, {78, 62}})},
    };
    for (const auto& [name, line] : signs) {
        Picture p(96, 96);
        // The dark stroke is 24 thick and the coloured one 13, so an edge of 5.5 remains on either
        // side.
        p.Stroke(line, Ink, 24);
        // The name is a plain character pointer, so it is wrapped in a string_view to compare the
        // text and not the address. The colour depends on this name: a renamed cross would turn
        // green.
        p.Stroke(line, std::string_view(name) == "SignCross" ? Fire.main : Green.main, 13);
        Save(p, std::string("ui/") + name);
    }
}

// Draws the whole interface. The panels differ only in their colours, which are given as top,
// bottom, edge and glint.
void DrawInterface() {
    DrawPanel("Panel", 0x2B2870, 0x181544, 0x5A57D8, Colour(0x8F8CFF, 0.25));
    DrawPanel("PanelDark", 0x151238, 0x0F0D2C, 0x35328A, Colour(0x8F8CFF, 0.1));
    DrawPanel("PanelLight", 0x4A46B0, 0x322E86, 0x8F8CFF, White.Faded(0.18));
    DrawPanel("PanelGold", 0x5C3A2E, 0x2A1836, Gold.main, Gold.light.Faded(0.4));
    DrawPanel("PanelRed", 0x5A1F45, 0x2A1030, Fire.main, Fire.light.Faded(0.35));
    DrawPanel("PanelCyan", 0x164A86, 0x14205A, Cyan.main, Cyan.light.Faded(0.35));
    DrawPictureFrame();
    DrawWindow();
    // Grey's four colours are spelled out here, from the lightest to the darkest.
    const std::pair<const char*, Ramp> buttons[] = {
        {"Blue", Blue}, {"Green", Green},   {"Gold", Gold},
        {"Red", Fire},  {"Violet", Violet}, {"Grey", {0xC7CBE0, 0x8288AE, 0x5A5F88, 0x33365C}}};
    for (const auto& [name, ramp] : buttons) DrawButton(name, ramp);
    DrawSwitches();
    DrawBars();
    DrawTabs();
    DrawBubble();
    DrawBadges();
    DrawFields();
    DrawSlot();
    DrawPointers();
    DrawSpotlight();
    DrawGlowingFrame();
    DrawSigns();
}

// ---- Effects: white, so that each template can tint them ----

void DrawEffects() {
    // Makes a picture of the given size, lets the callback paint it at once and saves it below
    // effects. A new effect needs only another call with its own name.
    auto sprite = [](const char* name, double w, double h, const std::function<void(Picture&)>& draw) {
        Picture p(w, h);
        draw(p);
        Save(p, std::string("effects/") + name);
    };
    sprite("Glow", 128, 128, [](Picture& p) {
        // The strength drops fast near the middle and slowly further out, and reaches 0 exactly at
        // the picture's edge, so the sprite shows no border.
        p.Fill(Circle({64, 64}, 64), p.Radial({{0, White},
                                               {0.15, White.Faded(0.75)},
                                               {0.4, White.Faded(0.28)},
                                               {0.7, White.Faded(0.07)},
                                               {1, White.Faded(0)}}));
    });
    sprite("Flame", 128, 320, [](Picture& p) {  // the jet is at the top
        // Returns a symmetrical tongue that starts at a height of 8 and comes to a point at the
        // given length. The control points lie 1.3 widths from the axis: with 44 they reach from
        // 6.8 to 121.2, which fits into the width of 128.
        auto flame = [](double wide, double long_) {
            Path path;
            path.Move({64 - wide * 0.7, 8});
            return path.Curve({64 - wide * 1.3, long_ * 0.4}, {64 - wide * 0.3, long_ * 0.7}, {64, long_})
                .Curve({64 + wide * 0.3, long_ * 0.7}, {64 + wide * 1.3, long_ * 0.4}, {64 + wide * 0.7, 8})
                .Close();
        };
        p.Glow({64, 60}, 62, White.Faded(0.45));
        p.Fill(flame(44, 312),
               p.Linear(90, {{0, White.Faded(0.8)}, {0.5, White.Faded(0.4)}, {1, White.Faded(0)}}));
        // The inner flame is narrower, shorter and stronger, so the jet looks hottest near its
        // root.
        p.Fill(flame(28, 230), p.Linear(90, {{0, White}, {0.6, White.Faded(0.6)}, {1, White.Faded(0)}}));
    });
    sprite("Spark", 128, 128, [](Picture& p) {
        p.Glow({64, 64}, 40, White.Faded(0.8));
        p.Fill(Sparkle(64, 64, 62), White);
    });
    sprite("Star", 128, 128, [](Picture& p) { p.Fill(Star(5, 58, 28, 8).At(64, 68), White); });
    sprite("Ring", 256, 256, [](Picture& p) {
        // Nothing shows up to 0.62 of the radius, about 79. The light peaks at 0.9, about 115, and
        // fades out by 128, so the ring is soft on both sides and steeper outside.
        p.Fill(Circle({128, 128}, 128), p.Radial({{0, White.Faded(0)},
                                                  {0.62, White.Faded(0)},
                                                  {0.84, White.Faded(0.55)},
                                                  {0.9, White},
                                                  {0.94, White.Faded(0.4)},
                                                  {1, White.Faded(0)}}));
    });
    sprite("Smoke", 128, 128, [](Picture& p) {
        engine::Random random(5);
        for (int i = 0; i < 9; i++) {
            // The comparison gives 0 for the first puff, which lies in the middle, and 1 for the
            // others, which lie 26 away. With a radius below 36 a puff reaches at most 62 from the
            // middle and stays inside the picture.
            Point at = OnCircle({64, 64}, 26.0 * (i > 0), i * 47);
            double r = random.Float(24, 36);
            p.Fill(Circle(at, r),
                   p.Radial({{0, White.Faded(0.4)}, {0.6, White.Faded(0.2)}, {1, White.Faded(0)}}));
        }
    });
    sprite("Beam", 64, 64, [](Picture& p) {
        // The light varies only across the width, so the beam can be stretched along its height
        // without changing its look.
        p.Fill(Polygon({{0, 0}, {64, 0}, {64, 64}, {0, 64}}), p.Linear(0, {{0, White.Faded(0)},
                                                                           {0.25, White.Faded(0.2)},
                                                                           {0.4, White.Faded(0.8)},
                                                                           {0.5, White},
                                                                           {0.6, White.Faded(0.8)},
                                                                           {0.75, White.Faded(0.2)},
                                                                           {1, White.Faded(0)}}));
    });
    sprite("Bolt", 64, 256, [](Picture& p) {
        // The bolt enters and leaves at x = 32, on the upper and the lower edge, so pieces placed
        // end to end join up. The three strokes below make a glow around a thin core.
        Path bolt =
            Line({{32, 0}, {20, 34}, {42, 62}, {16, 104}, {46, 138}, {24, 176}, {40, 210}, {32, 256}});
        p.Stroke(bolt, White.Faded(0.12), 22);
        p.Stroke(bolt, White.Faded(0.3), 12);
        p.Stroke(bolt, White, 4);
    });
    sprite("Rays", 512, 512, [](Picture& p) {
        std::string light = p.Radial({{0, White.Faded(0.75)}, {0.4, White.Faded(0.35)}, {1, White.Faded(0)}});
        // The wedges become one path so that a single gradient runs from the common middle
        // outwards. Filled one by one, each would get a gradient around its own middle.
        Path rays;
        for (int i = 0; i < 12; i++) {
            // Half the angle of a wedge, alternately 9 and 5 degrees. Wedges are 30 degrees apart,
            // so 30 - 14 = 16 degrees stay empty between neighbours.
            double spread = i % 2 ? 5 : 9;
            rays = rays + Polygon({{256, 256},
                                   OnCircle({256, 256}, 256, i * 30 - spread),
                                   OnCircle({256, 256}, 256, i * 30 + spread)});
        }
        p.Fill(rays, light);
    });
    sprite("Explosion", 256, 256, [](Picture& p) {
        engine::Random random(11);
        p.Glow({128, 128}, 128, White.Faded(0.8));
        // Eleven steps of 33 degrees make 363, so the puffs go just once around. They reach at
        // most 50 + 44 = 94 from the middle, well within 128.
        for (int i = 0; i < 11; i++)
            p.Fill(Circle(OnCircle({128, 128}, random.Float(18, 50), i * 33), random.Float(26, 44)),
                   p.Radial({{0, White.Faded(0.85)}, {0.55, White.Faded(0.5)}, {1, White.Faded(0)}}));
        p.Fill(Star(9, 112, 30).At(128, 128), p.Radial({{0, White}, {1, White.Faded(0)}}));
    });
    sprite("Bullet", 48, 128, [](Picture& p) {
        p.Fill(Oval({24, 64}, 22, 62),
               p.Linear(90, {{0, White.Faded(0.5)}, {0.4, White.Faded(0.3)}, {1, White.Faded(0)}}));
        // The core spans 4 to 84 of the height of 128, so the bullet's bright head is at the top
        // and only the faint trail reaches the bottom.
        p.Fill(Oval({24, 44}, 9, 40), White);
    });
}

// ---- Space ----

/// Smooth random noise that tiles in both directions.
class Clouds {
public:
    // Fills the table once; At only reads it, so the same place gives the same noise for as long
    // as the object lives.
    explicit Clouds(uint64_t seed) : random(seed) {
        for (float& value : values) value = random.Float();
    }
    // Takes x and y as fractions of the picture and adds four layers, each with twice the cells
    // and half the weight of the one before. There are twice as many cells down as across, as the
    // picture is nearly twice as high as wide. Doubling a whole number of cells keeps it whole, so
    // each layer repeats after 1.
    double At(double x, double y, int across) const {
        double sum = 0, weight = 0.5;
        for (int octave = 0; octave < 4; octave++, across *= 2, weight /= 2)
            sum += Layer(x * across, y * across * 2, across * 2) * weight;
        // 0.9375 is the sum of the weights 0.5, 0.25, 0.125 and 0.0625. Dividing by it brings the
        // result back to the range of the table's values.
        return sum / 0.9375;
    }

private:
    // Blends the values at the four grid corners around the point. The period is the number of
    // cells down; the number across is half of it.
    double Layer(double x, double y, int period) const {
        int left = static_cast<int>(std::floor(x)), top = static_cast<int>(std::floor(y));
        auto smooth = [](double t) { return t * t * (3 - 2 * t); };
        auto value = [&](int i, int j) {
            int across = period / 2;
            // Wraps the row and column before looking them up, which makes the noise tile. The
            // remainder of a negative number is negative in C++, so the period is added and the
            // remainder taken again: with 2 columns, -1 becomes 1. The period also shifts the
            // index, so that the layers read different values. The mask keeps it within the 4096
            // entries and needs a power of two.
            return values[((j % period + period) % period * 57 + (i % across + across) % across * 131 +
                           period * 7) &
                          4095];
        };
        // The smooth curve is flat at 0 and at 1, so no creases show where two cells meet.
        double u = smooth(x - left), v = smooth(y - top);
        double a = value(left, top) * (1 - u) + value(left + 1, top) * u;
        double b = value(left, top + 1) * (1 - u) + value(left + 1, top + 1) * u;
        return a * (1 - v) + b * v;
    }
    engine::Random random;
    std::array<float, 4096> values;
};

/// Also draws whatever crosses an edge at the opposite one, so that the picture tiles without visible seams.
void Wrapped(Point at, double reach, Point size, const std::function<void(Point)>& draw) {
    // Tries the nine places a tile apart and draws those that touch the picture. With a width of
    // 540, a circle at x = 530 that reaches 20 is also drawn at -10, but not at 1070. The callback
    // may therefore run several times for one shape and must paint the same each time.
    for (double x : {at.x - size.x, at.x, at.x + size.x})
        for (double y : {at.y - size.y, at.y, at.y + size.y})
            if (x + reach > 0 && x - reach < size.x && y + reach > 0 && y - reach < size.y) draw({x, y});
}

struct Sky {
    const char* name;
    uint64_t seed;
    // The base fills the sky, first and second colour the clouds, and glow brightens the wisps and
    // tints the stars.
    Colour base, first, second, glow;
};

// Paints the base, then scatters translucent circles where the noise allows them, and ends with
// the small stars. The cloud layers go through Wrapped and use noise that tiles.
void DrawSky(const Sky& sky) {
    // Half the size is enough for soft clouds, and loads four times as fast.
    const double W = 540, H = 960;
    Picture p(W, H);
    engine::Random random(sky.seed);
    // Shape decides where clouds may lie and hue picks their colours. They need different seeds,
    // or colour and density would follow the same pattern.
    Clouds shape(sky.seed), hue(sky.seed + 1);
    p.Fill(Polygon({{0, 0}, {W, 0}, {W, H}, {0, H}}), sky.base);
    // Returns a paint that fades from the middle to nothing at the edge. It adapts to the circle
    // it fills, so one paint serves circles of any size and place.
    auto cloud = [&](Colour colour, double strength) {
        return p.Radial({{0, colour.Faded(strength)},
                         {0.3, colour.Faded(strength * 0.72)},
                         {0.65, colour.Faded(strength * 0.22)},
                         {1, colour.Faded(0)}});
    };
    // Picks random places until enough circles are accepted. The callback returns the paint for a
    // place, or null to refuse it, and refused places don't lower the count. The limit of 9000
    // tries ends the loop when the noise leaves too little room, and then fewer circles are drawn.
    auto scatter = [&](int count, double least, double most, const auto& paintAt) {
        for (int i = 0; i < 9000 && count > 0; i++) {
            double x = random.Float(0, 540), y = random.Float(0, 960);
            // Squaring the random number favours small circles: between 90 and 250, a random 0.5
            // gives 90 + 160 * 0.25 = 130.
            double radius = least + (most - least) * std::pow(random.Float(), 2);
            // The noise repeats after 1, so adding 2 keeps the same place in the pattern.
            const std::string* paint = paintAt(x / W + 2, y / H);
            if (!paint) continue;
            Wrapped({x, y}, radius, {W, H}, [&](Point at) { p.Fill(Circle(at, radius), *paint); });
            count--;
        }
    };
    // Wide mists first, then brighter wisps along the ridges of finer noise, then dark dust and stars.
    const std::array<std::string, 3> mists = {
        cloud(sky.first, 0.1), cloud(Mix(sky.first, sky.second, 0.5), 0.1), cloud(sky.second, 0.1)};
    const std::array<std::string, 3> wisps = {cloud(Mix(sky.first, sky.glow, 0.3), 0.11),
                                              cloud(Mix(sky.second, sky.glow, 0.45), 0.1),
                                              cloud(sky.glow, 0.1)};
    std::string dust = cloud(Mix(sky.base, Ink, 0.6), 0.34);
    auto tint = [&](double x, double y) {
        // Maps the hue to one of three paints: below 0.445 gives 0, from there to 0.57 gives 1,
        // and above gives 2. The clamp keeps extreme noise from indexing outside the arrays.
        return std::clamp(static_cast<int>((hue.At(x, y, 2) - 0.32) * 8), 0, 2);
    };
    scatter(70, 90, 250,
            [&](double x, double y) { return shape.At(x, y, 2) > 0.46 ? &mists[tint(x, y)] : nullptr; });
    scatter(330, 10, 62, [&](double x, double y) {
        // Folds the noise so that it peaks where it crosses 0.5. A crest above 0.9 means noise
        // between 0.45 and 0.55, which leaves narrow winding lines instead of patches. The shift
        // by 0.4 takes them from another part of the pattern than the tint.
        double crest = 1 - std::abs(2 * hue.At(x + 0.4, y, 3) - 1);
        return crest > 0.9 && shape.At(x, y, 2) > 0.43 ? &wisps[tint(x, y)] : nullptr;
    });
    scatter(80, 14, 70, [&](double x, double y) {
        // The same fold on the other noise with a narrower limit: above 0.93 means between 0.465
        // and 0.535, so the dust forms thinner lanes.
        double crest = 1 - std::abs(2 * shape.At(x + 0.7, y, 4) - 1);
        return crest > 0.93 ? &dust : nullptr;
    });
    for (int i = 0; i < 420; i++) {
        // The fifth power makes nearly all stars tiny: a random 0.5 gives a size of 0.534, while
        // the largest is 1.6. Heights from 3 to 957 keep even that one clear of the upper and
        // lower edges, so no star is cut there.
        double x = random.Float(0, 540), y = random.Float(3, 957),
               size = 0.5 + 1.1 * std::pow(random.Float(), 5);
        p.Fill(Circle({x, y}, size),
               Mix(White, sky.glow, random.Float(0, 0.6f)).Faded(random.Float(0.3f, 0.95f)));
    }
    Save(p, std::string("space/") + sky.name);
}

/// Only stars, as a layer that scrolls over a sky at its own speed.
void DrawStars(const char* name, uint64_t seed, int count, double largest) {
    const double W = 1080, H = 1920;
    Picture p(W, H);
    engine::Random random(seed);
    const Colour tints[] = {White, 0xBFEFFF, 0xFFE9B8, 0xDCC8FF};
    for (int i = 0; i < count; i++) {
        // The size lies between 1.3 and 1.3 + largest, and big stars are rare because of the fifth
        // power.
        double x = random.Float(0, 1080), y = random.Float(0, 1920),
               size = 1.3 + largest * std::pow(random.Float(), 5);
        // The 4 is the number of tints, so change both together.
        Colour tint = tints[random.Int(0, 4)];
        // Place, size and tint are chosen before this call, so the copies at opposite edges match.
        // The reach of 9 sizes covers the widest part, the glow of 6 sizes.
        Wrapped({x, y}, size * 9, {W, H}, [&](Point at) {
            if (size > 2.4) p.Glow(at, size * 6, tint.Faded(0.4));
            p.Fill(Circle(at, size), tint.Faded(size > 2 ? 1 : 0.65));
            // Only stars above 3.4 get rays. With a largest of 2 the size ends at 3.3, so the far
            // layer has none, while the near one goes up to 5.8.
            if (size > 3.4) p.Fill(Sparkle(at.x, at.y, size * 4.6), tint.Faded(0.8));
        });
    }
    Save(p, std::string("space/") + name);
}

/// Smooth random noise on a sphere.
class Relief {
public:
    // The table is filled once here and only read afterwards, so one planet's features can sample
    // the same ground again and again.
    explicit Relief(uint64_t seed) : random(seed) {
        for (float& value : values) value = random.Float();
    }
    /// The noise at this point, mostly between -0.3 and 0.3.
    double At(double x, double y, double z) const {
        // Adds five layers of ever finer noise with halved weights, each centred on 0 by
        // subtracting 0.5. The different shifts per axis keep the grids of the layers from lining
        // up at the origin, where the planet's middle would show it.
        double sum = 0, weight = 0.52;
        for (int octave = 0; octave < 5; octave++, x = x * 2 + 5, y = y * 2 + 3, z = z * 2 + 7, weight /= 2)
            sum += (Layer(x, y, z) - 0.5) * weight;
        return sum;
    }

private:
    // Blends the values at the eight corners of the grid cell around the point. Nothing has to
    // wrap here: a sphere is sampled in three dimensions and has no seam.
    double Layer(double x, double y, double z) const {
        const int i = static_cast<int>(std::floor(x)), j = static_cast<int>(std::floor(y)),
                  k = static_cast<int>(std::floor(z));
        auto smooth = [](double t) { return t * t * (3 - 2 * t); };
        const double u = smooth(x - i), v = smooth(y - j), w = smooth(z - k);
        double sum = 0;
        for (int corner = 0; corner < 8; corner++) {
            // The three bits of the corner's number say on which side it lies along each axis: 5
            // is 101 in binary, so a = 1, b = 0 and c = 1.
            const int a = corner & 1, b = corner >> 1 & 1, c = corner >> 2;
            // The mask also gives a valid index for negative sums, which occur on half the sphere:
            // -131 becomes 3965. A plain remainder would stay negative.
            const int place = ((i + a) * 131 + (j + b) * 757 + (k + c) * 1931) & 4095;
            sum += values[static_cast<size_t>(place)] * (a ? u : 1 - u) * (b ? v : 1 - v) * (c ? w : 1 - w);
        }
        return sum;
    }
    engine::Random random;
    std::array<float, 4096> values;
};

/// The outlines of the areas where the field is above 0, in a square picture (marching squares). Holes have
/// the opposite direction.
Path Contour(double size, int cells, const std::function<double(Point)>& field) {
    // A grid of 150 cells has 151 corners along each side. The field is sampled once at each
    // corner, row by row, and a corner is then known by its index alone.
    const int corners = cells + 1;
    const double step = size / cells;
    std::vector<double> values;
    for (int j = 0; j < corners; j++)
        for (int i = 0; i < corners; i++) values.push_back(field({i * step, j * step}));
    auto at = [&](int corner) { return Point{corner % corners * step, corner / corners * step}; };

    // Each segment connects two points where the outline crosses an edge of a grid cell.
    using Edge = std::pair<int, int>;
    // Maps the edge where a segment starts to the edge where it ends. An edge is named by its two
    // corners, the smaller first, so both cells that share it use the same key and their segments
    // link up.
    std::map<Edge, Edge> next;
    for (int j = 0; j < cells; j++)
        for (int i = 0; i < cells; i++) {
            // The four corners in order around the cell. The walk must go round the same way in
            // each cell: neighbours then pass their shared edge in opposite directions, so leaving
            // the area in one is entering it in the other.
            const int around[] = {j * corners + i, j * corners + i + 1, (j + 1) * corners + i + 1,
                                  (j + 1) * corners + i};
            std::vector<std::pair<Edge, bool>> crossings;  // true: leaves the area
            for (int k = 0; k < 4; k++) {
                const int a = around[k], b = around[(k + 1) % 4];
                if ((values[a] > 0) != (values[b] > 0))
                    crossings.push_back({std::minmax(a, b), values[a] > 0});
            }
            // Joins each point where the walk leaves the area to the next one, where it enters
            // again. A cell has 0, 2 or 4 crossings. With 4, the two outer corners are cut off
            // separately, so the inner ones stay connected through the cell.
            for (size_t k = 0; k < crossings.size(); k++)
                if (crossings[k].second)
                    next[crossings[k].first] = crossings[(k + 1) % crossings.size()].first;
        }
    Path path;
    // Takes any segment that is left and follows its successors until none is found, which happens
    // on returning to the start. Each segment is erased as it is used, so the loops end.
    while (!next.empty()) {
        std::vector<Point> outline;
        for (auto line = next.begin(); line != next.end();) {
            const auto [a, b] = line->first;
            // Finds where the field reaches 0 between the two corners: values of 0.3 and -0.1 give
            // 0.3 / 0.4, three quarters of the way. The difference can't be 0, as just one of the
            // two is positive.
            const Point p = at(a) + (at(b) - at(a)) * (values[a] / (values[a] - values[b]));
            // Leave out points on a straight line.
            const size_t n = outline.size();
            if (n > 1) {
                const Point before = outline[n - 1] - outline[n - 2], now = p - outline[n - 2];
                // The distance of the last point from the line between the one before it and the
                // new one: the cross product divided by the line's length. Below 0.22 units the
                // last point is dropped, which keeps the file small.
                const double off = std::abs(before.x * now.y - before.y * now.x) / std::hypot(now.x, now.y);
                if (off < 0.22) outline.pop_back();
            }
            outline.push_back(p);
            // The successor is copied before the erase, which makes the iterator invalid.
            const Edge following = line->second;
            next.erase(line);
            line = next.find(following);
        }
        // Outlines of up to four points are specks and are left out.
        if (outline.size() > 4) path = path + Polygon(outline);
    }
    return path;
}

// Chooses the surface that DrawPlanet paints. Giant and Ringed share their bands, and Ice is the
// last branch there, so a new kind without a branch of its own would come out as ice.
enum class Kind { Giant, Moon, Ocean, Ringed, Lava, Ice };

struct Planet {
    const char* name;
    Ramp ramp;
    Kind kind;
};

// Paints from back to front: the halo, the far half of the rings, the lit ball, its surface, the
// night side, the bright rim and the near half of the rings. Surface features must come before the
// night side to be darkened by it.
void DrawPlanet(const Planet& planet, uint64_t seed) {
    Picture p(512, 512);
    engine::Random random(seed);
    const Ramp& ramp = planet.ramp;
    const Point centre{256, 256};
    // A ringed planet is smaller to make room: its outer ring reaches 236 + 5.5 = 241.5 from the
    // middle, within the 256 available, and the inner ring starts at 193, clear of the ball.
    const double R = planet.kind == Kind::Ringed ? 150 : 200;
    // Flattens a circle around the origin, tilts it and moves it to the middle. The path is scaled
    // before it is stroked, so the line keeps its thickness all around.
    auto ring = [&](double from, double to, double radius, Colour colour, double thick) {
        p.Stroke(Arc({}, radius, from, to).Scaled(1, 0.28).Turned(-18).At(256, 256), colour, thick);
    };
    auto rings = [&](double from, double to) {
        ring(from, to, 236, ramp.dark, 11);
        ring(from, to, 219, ramp.light, 15);
        ring(from, to, 199, ramp.main, 12);
    };
    // The ball's edge lies at 1 / 1.24, about 0.81 of the halo's radius. The strong inner part is
    // covered by the ball, and only the fading rest shows.
    p.Fill(Circle(centre, R * 1.24), p.Radial({{0, ramp.main},
                                               {0.76, ramp.main.Faded(0.55)},
                                               {0.86, ramp.main.Faded(0.16)},
                                               {1, ramp.main.Faded(0)}}));
    // Angles from 180 to 360 are the upper half, which passes behind the ball and so must be drawn
    // before it. The lower half follows at the end.
    if (planet.kind == Kind::Ringed) rings(180, 360);
    p.Fill(Circle(centre, R), p.Linear(55, {{0, ramp.light}, {0.35, ramp.main}, {1, ramp.dark}}));

    // A band ends on the planet's circle, so that no clipping is needed.
    auto band = [&](double top, double bottom, Colour colour) {
        // Turns the two heights into angles on the circle: -0.42 and -0.3 of the radius give about
        // -25 and -17 degrees. The shape follows the right side between them, then the left side
        // back. The clamp keeps rounding from pushing asin out of its range.
        double a = std::asin(std::clamp(top / R, -1.0, 1.0)) * 180 / Pi,
               b = std::asin(std::clamp(bottom / R, -1.0, 1.0)) * 180 / Pi;
        p.Fill(Arc({}, R, a, b).Arc({}, R, 180 - b, 180 - a).Close().Turned(-18).At(256, 256), colour);
    };
    // Draws a surface feature, projected onto the sphere.
    const Relief ground(seed * 3), sky(seed * 3 + 1);
    // Fills the part of the ball where the height function is above 0. The function gets a point
    // on a sphere of radius 1, with z towards the viewer.
    auto lie = [&](const std::function<double(double, double, double)>& height, Colour colour) {
        p.Fill(Contour(512, 150,
                       [&](Point at) {
                           const Point flat = (at - centre) * (1 / R);
                           const double out = std::hypot(flat.x, flat.y);
                           // The depth of the sphere at this point. Outside the disc the root
                           // would be of a negative number, so it is held at 0.
                           const double z = std::sqrt(std::max(0.0, 1 - out * out));
                           // Turns the point by about 18 degrees, so that poles and cloud streaks
                           // are tilted.
                           const Point turned{flat.x * 0.95 + flat.y * 0.31, flat.y * 0.95 - flat.x * 0.31};
                           // The second term is negative beyond 0.997 of the radius, so each area
                           // ends just inside the ball's edge. It also makes the field negative
                           // along the picture's border, so that Contour finds closed outlines.
                           return std::min(height(turned.x, turned.y, z), (0.997 - out) * 2);
                       }),
               colour);
    };
    // Returns a function that is positive where the ground is higher than the limit. The limit is
    // captured by value, as the function is used after this call has ended.
    auto land = [&](double above) {
        return
            [&, above](double x, double y, double z) { return ground.At(x * 1.5, y * 1.5, z * 1.5) - above; };
    };
    // Long cracks, where the noise is close to 0.
    auto cracks = [&](double wide) {
        return [&, wide](double x, double y, double z) {
            // Positive only where the noise is within this distance of 0, on either side, so a
            // larger value gives a broader crack along the same line.
            return wide - std::abs(ground.At(x * 2.2 + 9, y * 2.2, z * 2.2));
        };
    };
    auto cap = [&](double from) {
        return [&, from](double x, double y, double z) {
            // The absolute value gives a cap at both poles, and the noise makes their edges
            // ragged.
            return std::abs(y) - from + 0.4 * ground.At(x * 3, y * 3, z * 3);
        };
    };
    auto clouds = [&](double above) {
        return [&, above](double x, double y, double z) {
            // Ground noise shifts the place where the clouds are sampled, which bends them into
            // swirls. Sampling y more than three times as densely as x stretches them into streaks
            // along the planet's turn.
            const double swirl = ground.At(x * 1.2, y * 1.2, z * 1.2 + 4) * 1.6;
            return sky.At(x * 1.3 + swirl, y * 4.2 + swirl * 1.4, z * 1.3) - above;
        };
    };
    if (planet.kind == Kind::Giant || planet.kind == Kind::Ringed) {
        // Each pair of numbers is the top and bottom of one band as a part of the radius, which
        // gives five bands. They alternate: 0, 4 and 8 are dark, 2 and 6 are light.
        const double edges[] = {-0.82, -0.62, -0.42, -0.3, -0.08, 0.12, 0.22, 0.45, 0.6, 0.8};
        for (int i = 0; i < 10; i += 2)
            band(edges[i] * R, edges[i + 1] * R, (i % 4 ? ramp.light : ramp.deep).Faded(i % 4 ? 0.35 : 0.28));
        p.Fill(Oval({}, R * 0.2, R * 0.09).At(R * 0.28, R * 0.17).Turned(-18).At(256, 256),
               ramp.light.Faded(0.6));
    } else if (planet.kind == Kind::Moon) {
        for (int i = 0; i < 17; i++) {
            // The root spreads the craters evenly over the area, where a plain random distance
            // would crowd them in the middle. Steps of 137.5 degrees keep successive ones apart.
            // Sizes shrink from a factor of 1.1 in the middle to about 0.6 at the outermost
            // distance.
            double distance = R * 0.84 * std::sqrt(random.Float()), turn = i * 137.5,
                   size = random.Float(9, 34) * (1.1 - distance / R * 0.6);
            // Craters look narrower towards the edge of a ball: at 0.84 of the radius the factor
            // is about 0.54. The squeeze is applied before turning, so it points away from the
            // middle wherever the crater lies.
            double squash = std::sqrt(1 - std::pow(distance / R, 2));
            auto crater = [&](double f, double dx) {
                return Circle({}, size * f)
                    .Scaled(std::max(0.35, squash), 1)
                    .At(distance, 0)
                    .Turned(turn)
                    .At(256 + dx, 256 + dx);
            };
            // A light copy moved to the lower right, the dark crater, then a smaller floor. The
            // shift comes after the turn, so the bright rims all lie on the same side.
            p.Fill(crater(1, 2.5), ramp.light.Faded(0.55));
            p.Fill(crater(1, 0), ramp.dark.Faded(0.85));
            p.Fill(crater(0.72, 2), Mix(ramp.main, ramp.dark, 0.55));
        }
    } else if (planet.kind == Kind::Ocean) {
        lie(land(-0.03), Mix(ramp.main, Cyan.main, 0.55));  // shallow water
        // The same ground with rising limits gives areas that lie inside each other, so each fill
        // covers the middle of the last and leaves a strip: sand, lowland and then highland.
        // Painted the other way round, the widest would hide the rest.
        lie(land(0.01), Gold.light);
        lie(land(0.02), Green.main);
        lie(land(0.09), Green.dark);
        lie(cap(0.84), White);
        lie(clouds(0.12), White.Faded(0.93));
    } else if (planet.kind == Kind::Lava) {
        lie(land(0.02), ramp.dark);
        lie(land(0.1), ramp.deep);
        // Three cracks along the same lines, from broad and dark to thin and bright, so they seem
        // to glow from within.
        lie(cracks(0.026), Fire.dark);
        lie(cracks(0.014), Fire.main);
        lie(cracks(0.005), Gold.main);
        lie(clouds(0.15), ramp.deep.Faded(0.5));
    } else {
        lie(land(0.0), ramp.light);
        lie(land(0.08), White);
        lie(cracks(0.018), ramp.dark);
        lie(cracks(0.007), ramp.deep);
        lie(cap(0.8), White);
        lie(clouds(0.15), White.Faded(0.6));
    }
    // The planet's night side, at the lower right.
    p.Fill(
        Circle(centre, R),
        p.Radial({{0, Ink.Faded(0)}, {0.55, Ink.Faded(0.04)}, {0.78, Ink.Faded(0.5)}, {1, Ink.Faded(0.88)}},
                 0.3, 0.27, 0.82));
    // A thin light on the left and upper side, opposite the shade. It covers 1 to 5 inside the
    // edge and so stays on the ball.
    p.Stroke(Arc(centre, R - 3, 160, 290), ramp.light.Faded(0.75), 4);
    // The near half comes after the shade as well, so it passes in front of the ball with its full
    // colours.
    if (planet.kind == Kind::Ringed) rings(0, 180);
    Save(p, std::string("space/") + planet.name);
}

void DrawSpace() {
    const Sky skies[] = {{"SkyViolet", 4, 0x0D0B2B, 0x5A35D8, 0x2545C8, 0xB468FF},
                         {"SkyTeal", 8, 0x0A1030, 0x1D6FC4, 0x2A3AB8, 0x38D9F5},
                         {"SkyEmber", 21, 0x160A2B, 0x8A2C8E, 0xC43A4E, 0xFF9A4A},
                         {"SkyRose", 34, 0x120A33, 0x6A2FC8, 0xC23AA0, 0xFF8FD0}};
    for (const Sky& sky : skies) DrawSky(sky);
    // The far layer has many small stars, the near one few but larger ones.
    DrawStars("StarsFar", 5, 320, 2);
    DrawStars("StarsNear", 6, 70, 4.5);
    const Planet planets[] = {{"PlanetGiant", {0xFFE3B0, 0xF0A45A, 0xB0504A, 0x5A2248}, Kind::Giant},
                              {"PlanetMoon", Steel, Kind::Moon},
                              {"PlanetOcean", Blue, Kind::Ocean},
                              {"PlanetRinged", Violet, Kind::Ringed},
                              {"PlanetLava", {0xC46A5A, 0x7A2C3E, 0x421838, 0x250E28}, Kind::Lava},
                              {"PlanetIce", {0xE4FBFF, 0x8FD8F5, 0x4A8FD0, 0x24509A}, Kind::Ice}};
    // Seeds are handed out by position, so inserting or moving a planet changes the ground of
    // those after it. Add new ones at the end.
    uint64_t seed = 40;
    for (const Planet& planet : planets) DrawPlanet(planet, seed++);
}

// ---- Logo ----

/// The lettering of the logo: heavy capitals with cut corners, 100 high, drawn as one outline with holes.
Path Letter(char letter, double& width) {
    // Joins the outlines of one letter. The first goes clockwise and the inner ones the other way,
    // as in A, R and D, which is what leaves them empty as holes.
    auto holes = [](std::initializer_list<std::vector<Point>> outlines) {
        Path path;
        for (const auto& outline : outlines) path = path + Polygon(outline);
        return path;
    };
    // The width is how far the next letter moves on, not the outline's full extent: T is 80 wide
    // and F 74, so each sticks out 2 into the gap.
    width = 78;
    switch (letter) {
        case 'S':
            return holes({{{18, 0},
                           {78, 0},
                           {70, 24},
                           {26, 24},
                           {26, 38},
                           {66, 38},
                           {78, 50},
                           {78, 82},
                           {60, 100},
                           {0, 100},
                           {8, 76},
                           {52, 76},
                           {52, 62},
                           {14, 62},
                           {0, 48},
                           {0, 18}}});
        case 'T':
            return holes({{{0, 0}, {80, 0}, {72, 24}, {53, 24}, {53, 100}, {27, 100}, {27, 24}, {0, 24}}});
        case 'A':
            width = 90;
            return holes({{{32, 0}, {58, 0}, {90, 100}, {62, 100}, {57, 82}, {33, 82}, {28, 100}, {0, 100}},
                          {{45, 32}, {38, 60}, {52, 60}}});
        case 'R':
            return holes({{{0, 0},
                           {62, 0},
                           {78, 16},
                           {78, 48},
                           {64, 60},
                           {80, 100},
                           {51, 100},
                           {38, 64},
                           {26, 64},
                           {26, 100},
                           {0, 100}},
                          {{26, 23}, {26, 42}, {52, 42}, {52, 23}}});
        case 'W':
            width = 112;
            return holes({{{0, 0},
                           {27, 0},
                           {36, 58},
                           {46, 12},
                           {66, 12},
                           {76, 58},
                           {85, 0},
                           {112, 0},
                           {92, 100},
                           {66, 100},
                           {56, 56},
                           {46, 100},
                           {20, 100}}});
        case 'D':
            return holes({{{0, 0}, {56, 0}, {78, 22}, {78, 78}, {56, 100}, {0, 100}},
                          {{26, 24}, {26, 76}, {46, 76}, {52, 70}, {52, 30}, {46, 24}}});
        case 'I':
            width = 26;
            return holes({{{0, 0}, {26, 0}, {26, 100}, {0, 100}}});
        case 'F':
            width = 72;
            return holes({{{0, 0},
                           {74, 0},
                           {66, 24},
                           {26, 24},
                           {26, 40},
                           {62, 40},
                           {56, 62},
                           {26, 62},
                           {26, 100},
                           {0, 100}}});
    }
    // Only the letters of the two words exist. Another one gives an empty outline and no width,
    // though Word still adds its gap.
    width = 0;
    return {};
}

// Sets the letters side by side with gaps of 11, then centres, slants and scales the whole word in
// one step.
Path Word(const std::string& word, double scale, double centre, double top) {
    Path path;
    double x = 0;
    for (char letter : word) {
        double width = 0;
        path = path + Letter(letter, width).At(x, 0);
        x += width + 11;
    }
    // Takes off the gap after the last letter, so that x is the word's true width; STARWARD comes
    // to 682 + 7 * 11 = 759. It must happen before the mapping copies x.
    x -= 11;
    return path.Mapped([=](Point p) {
        // The slant moves the top by 8.5 to the right, the bottom by as much to the left and the
        // middle not at all, so the word stays centred.
        return Point{centre + (p.x - x / 2 + (50 - p.y) * 0.17) * scale, top + p.y * scale};
    });
}

/// The little ship of the logo, seen from above, its nose at the top.
void LogoShip(Picture& p, double x, double y, double scale, double turn) {
    // Scales and turns around the ship's own origin, and only then moves it into place.
    auto place = [&](const Path& path) { return path.Scaled(scale).Turned(turn).At(x, y); };
    p.Part(place(Polygon({{-16, 10}, {-62, 44}, {-66, 62}, {-18, 50}})), Blue);
    p.Part(place(Polygon({{16, 10}, {62, 44}, {66, 62}, {18, 50}})), Blue);
    p.Part(place(Polygon({{0, -78}, {16, -20}, {20, 48}, {0, 62}, {-20, 48}, {-16, -20}})), Steel);
    p.Part(place(Polygon({{0, -40}, {8, -10}, {0, 10}, {-8, -10}})), Cyan);
    p.EndFigure(9 * scale);
}

void DrawLogo() {
    Picture p(960, 480);
    p.Glow({480, 250}, 230, Colour(0x5A35D8, 0.55));
    p.Glow({300, 250}, 200, Colour(0x1D6FC4, 0.4));
    p.Glow({660, 250}, 200, Colour(0x8A2CC8, 0.4));
    // The trail that runs under the name and up to the ship.
    Path trail;
    // Two curves that run close together between the same end points, so the trail is pointed at
    // both ends. It ends at 842, 122, just below the ship at 872, 92.
    trail.Move({64, 408})
        .Curve({330, 452}, {680, 430}, {842, 122})
        .Curve({700, 400}, {350, 420}, {64, 408})
        .Close();
    p.Stroke(trail, Ink, 10);
    p.Fill(trail, p.Linear(-15, {{0, Cyan.dark.Faded(0.2)}, {0.5, Cyan.main}, {1, White}}));
    Path first = Word("STARWARD", 1.0, 440, 118), second = Word("DRIFT", 1.35, 440, 242);
    for (const Path& word : {first, second}) {
        // The strokes are centred on the outline: 13 lie outside, of which the violet line takes 6
        // and leaves a dark edge of 7. The inner halves vanish under the faces filled afterwards.
        p.Stroke(word.At(0, 9), Ink, 26);
        p.Stroke(word, Ink, 26);
        p.Stroke(word, 0x3D2FB0, 12);
    }
    // The jump between 0.48 and 0.5 is nearly hard and makes the letters look like polished metal
    // with a horizon.
    p.Fill(first, p.Linear(90, {{0, White}, {0.48, 0xBDF3FF}, {0.5, Cyan.main}, {1, 0x1B7FD8}}));
    p.Fill(second, p.Linear(90, {{0, 0xFFF7CF}, {0.48, 0xFFD95A}, {0.5, 0xFFB52E}, {1, 0xE8662A}}));
    LogoShip(p, 872, 92, 0.95, 28);
    p.Fill(Sparkle(120, 92, 30), White);
    p.Fill(Sparkle(700, 66, 16), 0xBDF3FF);
    p.Fill(Sparkle(820, 330, 20), 0xFFE9B8);
    Save(p, "Logo");
}

}  // namespace

int main() {
    DrawInterface();
    DrawEffects();
    DrawSpace();
    DrawLogo();
}
