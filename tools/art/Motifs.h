/*
 * Builds icon objects from layered vector shapes, in coordinates where y grows downwards. A motif
 * first adds its Part and Rod shapes to a figure, closes that with End, and then puts Mark and
 * Line details on top. What is drawn later covers what came before, so the order of the calls is
 * the stacking order. Pens are passed by value, but their copies refer to one Picture, which holds
 * the unfinished figure. A motif that uses another one therefore ends its own figure first and
 * hands over a pen made with At.
 */
#pragma once

// The objects that the game's icons show: coins, crystals, missiles, shields... Each is drawn around 0, 0 and
// is about 100 wide; a Pen sets its position, size and rotation in the picture.

#include "Drawing.h"

namespace art {

struct Pen {
    // A reference, so the picture must outlive the pen and all its copies. The drawing methods can
    // be const because they change the picture and not the pen.
    Picture& picture;
    double x = 64, y = 64, scale = 1, turn = 0;

    /// A pen for a part of this object, with the position in this pen's units.
    Pen At(double dx, double dy, double size, double degrees = 0) const {
        // The offset is measured along the pen's own turned axes. With turn 90 and scale 0.5 at
        // 64, 64, an offset of 10, 0 becomes 0, 10 here and ends at 64, 69.
        Point p = OnCircle({}, 1, turn) * dx + OnCircle({}, 1, turn + 90) * dy;
        // Scales multiply and turns add, so pens can be nested: a part of size 0.9 on a pen of
        // scale 0.5 is drawn at 0.45.
        return {picture, x + p.x * scale, y + p.y * scale, scale * size, turn + degrees};
    }
    // The order matters: scaling and turning work around 0, 0, so the move has to come last.
    // Otherwise the object would swing around the picture's origin instead of its own centre.
    Path Place(const Path& path) const { return path.Scaled(scale).Turned(turn).At(x, y); }
    // Returns the pen so that the parts of one figure can be chained up to End.
    const Pen& Part(const Path& path, const Ramp& ramp, Shade shade = Shade::Cel) const {
        picture.Part(Place(path), ramp, shade);
        return *this;
    }
    const Pen& Part(const Path& path, Colour colour) const {
        picture.Part(Place(path), colour);
        return *this;
    }
    // Place resizes only the path, so the thickness has to be scaled separately.
    const Pen& Rod(const Path& path, Colour colour, double thick) const {
        picture.Rod(Place(path), colour, thick * scale);
        return *this;
    }
    // The value shrinks more slowly than the object and stops growing at scale 1: scale 0.46 gives
    // 5.84 instead of a proportional 3.68, and scale 2 still gives 8.
    void End() const { picture.EndFigure(4 + 4 * std::min(1.0, scale)); }
    // Details are drawn on a finished figure, without an outline.
    void Mark(const Path& path, Colour colour) const { picture.Fill(Place(path), colour); }
    // For paints made by the picture, such as Radial. Only the path goes through Place; the paint
    // is handed on unchanged, without the pen's scale or turn.
    void Mark(const Path& path, const std::string& paint) const { picture.Fill(Place(path), paint); }
    void Line(const Path& path, Colour colour, double thick) const {
        picture.Stroke(Place(path), colour, thick * scale);
    }
    void Glow(double dx, double dy, double radius, Colour colour) const {
        // Needed only for the position, hence size 1. The radius is scaled below, and a round glow
        // has no use for the turn.
        Pen at = At(dx, dy, 1);
        picture.Glow({at.x, at.y}, radius * scale, colour);
    }
};

// ---- Money and minerals ----

inline void Coin(Pen p, const Ramp& ramp = Gold) {
    // The deep disc lies 5 to the right and 4 below the face, so a crescent of it stays visible as
    // the coin's edge. Both discs belong to one figure.
    p.Part(Circle({4, 4}, 42), ramp.deep).Part(Circle({-1, 0}, 42), ramp).End();
    p.Line(Circle({-1, 0}, 33), ramp.dark, 5);
    p.Mark(Star(4, 25, 11, 3).At(0, 2), ramp.deep);
    // Drawn over the same star in the deep colour, 1 to the left and 3 higher, which leaves a dark
    // lower edge and makes the star look raised.
    p.Mark(Star(4, 25, 11, 3).At(-1, -1), ramp.light);
    // Angles run clockwise from the right because y points down, so 190 to 260 is the upper left.
    p.Line(Arc({-1, 0}, 37, 190, 260), White.Faded(0.8), 4);
}

inline void Crystal(Pen p, const Ramp& ramp = Cyan) {
    // The outline's corners, used again by the facets so that these end exactly at the silhouette.
    // The other facet points depend on them: 0, -38 lies on the top edge and the points at y = -10
    // lie between top[4] and top[2]. Move them together.
    const Point top[] = {{-24, -38}, {24, -38}, {46, -10}, {0, 46}, {-46, -10}};
    p.Part(Polygon({top[0], top[1], top[2], top[3], top[4]}), ramp.main).End();
    p.Mark(Polygon({top[0], {0, -38}, {-15, -10}, top[4]}), ramp.light);
    p.Mark(Polygon({{0, -38}, top[1], {15, -10}, {-15, -10}}), Mix(ramp.light, ramp.main, 0.45));
    p.Mark(Polygon({top[1], top[2], {15, -10}}), ramp.main);
    p.Mark(Polygon({top[4], {-15, -10}, top[3]}), ramp.main);
    p.Mark(Polygon({{-15, -10}, {15, -10}, top[3]}), Mix(ramp.main, ramp.dark, 0.5));
    p.Mark(Polygon({{15, -10}, top[2], top[3]}), ramp.dark);
    p.Mark(Sparkle(-20, -26, 13), White);
}

inline void DarkMatter(Pen p) {
    p.Glow(0, 0, 62, Violet.main.Faded(0.7));
    p.Part(Circle({}, 34), Violet.deep).End();
    // Covers the flat disc of the same radius. The disc is needed first because Part takes a
    // colour or a ramp, but not a gradient paint.
    p.Mark(Circle({}, 34),
           p.picture.Radial({{0, Ink}, {0.45, 0x1E0A52}, {0.8, Violet.dark}, {1, Violet.main}}));
    auto swirl = [&](double turn, Colour colour, double thick) {
        Path path;
        path.Move({4, -8}).Curve({24, -14}, {34, 12}, {8, 24});
        p.Line(path.Turned(turn), colour, thick);
    };
    // Three equal curves at 0, 120 and 240 degrees; only the first is pink.
    for (int i = 0; i < 3; i++) swirl(i * 120, i ? Violet.main : Pink.main, 6);
    // The arc from -10 to 190 is the lower half of a circle, the side that passes in front of the
    // ball. It is flattened before it is tilted; the other way round it would be skewed.
    Path ring = Arc({}, 50, -10, 190).Scaled(1, 0.3).Turned(-24);
    // Line adds no outline, so a wider dark stroke goes underneath: 14 against 6 leaves a border
    // of 4 on each side.
    p.Line(ring, Ink, 14);
    p.Line(ring, Violet.light, 6);
    p.Mark(Sparkle(-14, -20, 12), White);
}

// Height and width are measured from the centre, so 46 and 18 give a shard 92 high and 36 wide.
inline Path ShardShape(double height, double width) {
    return Polygon({{0, -height},
                    {width, -height * 0.45},
                    {width * 0.8, height * 0.75},
                    {0, height},
                    {-width * 0.8, height * 0.75},
                    {-width, -height * 0.45}});
}
inline void Shard(Pen p, const Ramp& ramp) {
    p.Part(ShardShape(46, 18), ramp.main).End();
    // The two facets repeat the corners of ShardShape(46, 18) as numbers, such as -46 * 0.45 =
    // -20.7 and 18 * 0.8 = 14.4. When the shape or its size changes, they must change too.
    p.Mark(Polygon({{0, -46}, {-18, -20.7}, {-14.4, 34.5}, {0, 46}, {-4, -14}}), ramp.light);
    p.Mark(Polygon({{0, -46}, {18, -20.7}, {14.4, 34.5}, {0, 46}, {6, -10}}), ramp.dark);
}
inline void Dust(Pen p, const Ramp& ramp) {
    p.Glow(0, 10, 50, ramp.main.Faded(0.5));
    // Each row holds x, y, radius and rotation of a five-sided grain. Later rows lie over earlier
    // ones, so the bottom row of the heap comes first and the small loose grains last.
    const double grains[][4] = {{-26, 22, 11, 10}, {0, 26, 14, 40},  {26, 22, 11, 70},
                                {-12, 6, 12, 20},  {14, 4, 11, 55},  {2, -14, 9, 0},
                                {-30, -6, 5, 0},   {30, -14, 5, 30}, {-14, -30, 4, 0}};
    for (const auto& g : grains) p.Part(Polygon(Corners(5, g[2], g[3])).At(g[0], g[1]), ramp);
    p.End();
}
inline void Core(Pen p, const Ramp& ramp) {
    p.Glow(0, 0, 60, ramp.main.Faded(0.6));
    // Each shard sits at the angle i * 60 - 90 and is turned by i * 60, so its tip points away
    // from the centre: the first stands at 0, -26 and points up. Its inner end is about 5 from the
    // centre, under the disc of radius 21 that is drawn afterwards.
    for (int i = 0; i < 6; i++)
        Shard(p.At(OnCircle({}, 26, i * 60 - 90).x, OnCircle({}, 26, i * 60 - 90).y, 0.46, i * 60), ramp);
    p.Part(Circle({}, 21), ramp).End();
    p.Mark(Circle({}, 21), p.picture.Radial({{0, White}, {0.4, ramp.light}, {1, ramp.main}}, 0.4, 0.36));
}

// ---- Weapons ----

inline void Missile(Pen p, const Ramp& ramp = Steel, const Ramp& tip = Fire) {
    Path flame;
    // Starts at y = 34, slightly above the hull's lower edge at 36, so that the hull covers the
    // joint. The fins likewise begin at x = 11, inside the hull's half width of 14.
    flame.Move({-9, 34}).Curve({-12, 46}, {-4, 50}, {0, 62}).Curve({4, 50}, {12, 46}, {9, 34}).Close();
    p.Part(flame, Gold)
        .Part(Polygon({{-11, 8}, {-27, 30}, {-25, 42}, {-11, 32}}), tip.dark)
        .Part(Polygon({{11, 8}, {27, 30}, {25, 42}, {11, 32}}), tip.dark);
    Path hull;
    hull.Move({0, -52})
        .Curve({11, -42}, {14, -28}, {14, -14})
        .To({14, 36})
        .To({-14, 36})
        .To({-14, -14})
        .Curve({-14, -28}, {-11, -42}, {0, -52})
        .Close();
    p.Part(hull, ramp).End();
    // Follows the hull's outline closely, since a Mark isn't clipped to the figure: at y = -25 the
    // hull is about 13.3 wide on each side. A new hull shape needs a new nose.
    Path nose;
    nose.Move({0, -52})
        .Curve({8, -45}, {12, -36}, {13.3, -25})
        .To({-13.3, -25})
        .Curve({-12, -36}, {-8, -45}, {0, -52})
        .Close();
    p.Mark(nose, tip.main);
    p.Mark(RoundBox(-14, 10, 28, 7, 0.1), tip.main);
    p.Mark(RoundBox(-9, -18, 5, 24, 2.5), White.Faded(0.85));
}

inline void Bullet(Pen p, const Ramp& ramp = Gold) {
    Path tip;
    tip.Move({0, -46})
        .Curve({12, -36}, {15, -22}, {15, -6})
        .To({-15, -6})
        .Curve({-15, -22}, {-12, -36}, {0, -46})
        .Close();
    p.Part(tip, Cyan)
        .Part(RoundBox(-15, -6, 30, 42, 4), ramp)
        .Part(RoundBox(-18, 34, 36, 9, 3), ramp.dark)
        .End();
}
inline void Bullets(Pen p) {
    // The outer two lean away from the middle, and the large one comes last to stand in front of
    // them.
    Bullet(p.At(-27, 8, 0.72, -12));
    Bullet(p.At(27, 8, 0.72, 12));
    Bullet(p.At(0, -2, 0.95));
}

inline void Bomb(Pen p, const Ramp& ramp = Night, const Ramp& heart = Fire) {
    // The spikes' bases are about 29 from the centre, so the body of radius 33 hides them and only
    // the tips, up to 47, stick out.
    for (int i = 0; i < 8; i++) p.Part(Polygon({{-8, -28}, {0, -47}, {8, -28}}).Turned(i * 45), Steel.dark);
    p.Part(Circle({}, 33), ramp).End();
    // This ring covers the radii 17.5 to 22.5. The glowing disc of radius 18 then overlaps its
    // inner edge, so no gap can show between them.
    p.Line(Circle({}, 20), Ink, 5);
    p.Mark(Circle({}, 18),
           p.picture.Radial({{0, White}, {0.3, heart.light}, {0.7, heart.main}, {1, heart.dark}}));
    p.Line(Arc({}, 27, 195, 265), White.Faded(0.7), 4);
}

// Kept apart from Bolt because Battery places the same shape at half size.
inline Path BoltShape() { return Polygon({{12, -50}, {-28, 6}, {-5, 6}, {-14, 50}, {28, -10}, {5, -10}}); }
inline void Bolt(Pen p, const Ramp& ramp = Gold) { p.Part(BoltShape(), ramp).End(); }

// The factor shrinks the shield around 0, 0, which gives Shield its nested inner fields.
inline Path ShieldShape(double f = 1) {
    Path path;
    path.Move({0, -48})
        .Curve({14, -38}, {30, -34}, {42, -34})
        .Curve({44, 4}, {32, 34}, {0, 50})
        .Curve({-32, 34}, {-44, 4}, {-42, -34})
        .Curve({-30, -34}, {-14, -38}, {0, -48})
        .Close();
    return path.Scaled(f);
}
inline void Shield(Pen p, const Ramp& ramp = Blue) {
    p.Part(ShieldShape(), Steel, Shade::Soft).End();
    p.Mark(ShieldShape(0.78), ramp.main);
    Path half;
    // The left half of ShieldShape(0.78) in numbers, for example -48 * 0.78 = -37.4 and 50 * 0.78
    // = 39. It has to follow any change of that factor or of the shape.
    half.Move({0, -37.4})
        .Curve({-11, -29.6}, {-23.4, -26.5}, {-32.8, -26.5})
        .Curve({-34.3, 3}, {-25, 26.5}, {0, 39})
        .Close();
    p.Mark(half, ramp.light);
    // Scaling x by -1 mirrors the left half, so the two always meet along the middle line.
    p.Mark(half.Scaled(-1, 1), ramp.dark);
    p.Mark(ShieldShape(0.5), ramp.main);
}

inline void Crosshair(Pen p, const Ramp& ramp = Fire) {
    p.Rod(Circle({}, 31), ramp.main, 9);
    for (int i = 0; i < 4; i++) p.Rod(Line({{0, -22}, {0, -46}}).Turned(i * 90), ramp.light, 8);
    p.Part(Circle({}, 7), White).End();
}

inline void Explosion(Pen p) {
    p.Part(Star(9, 50, 28), Fire).End();
    // The nine tips are 40 degrees apart, and -70 is half such a step away from straight up, -90.
    p.Mark(Star(9, 37, 21, 0, -70), Gold.main);
    p.Mark(Star(9, 24, 14), Gold.light);
    p.Mark(Circle({}, 9), White);
}

/// The player's ship from above, nose up.
inline void Ship(Pen p, const Ramp& hull = Steel, const Ramp& wing = Blue) {
    // Flame and wings come before the hull, which covers the flame's upper end and the wing roots
    // at x = 12 and -12.
    p.Part(Polygon({{-9, 38}, {0, 56}, {9, 38}}), Gold)
        .Part(Polygon({{-12, -4}, {-46, 24}, {-48, 40}, {-12, 32}}), wing)
        .Part(Polygon({{12, -4}, {46, 24}, {48, 40}, {12, 32}}), wing)
        .Rod(Line({{-36, 10}, {-36, 24}}), wing.light, 6)
        .Rod(Line({{36, 10}, {36, 24}}), wing.light, 6)
        .Part(Polygon({{0, -50}, {12, -18}, {15, 30}, {8, 40}, {-8, 40}, {-15, 30}, {-12, -18}}), hull)
        .End();
    p.Mark(Polygon({{0, -28}, {7, -8}, {0, 8}, {-7, -8}}), Cyan.dark);
    p.Mark(Polygon({{0, -28}, {0, 8}, {-7, -8}}), Cyan.main);
}

inline void Drone(Pen p) {
    p.Part(Polygon({{-50, -14}, {-22, -20}, {-22, 20}, {-50, 34}}), Blue)
        .Part(Polygon({{50, -14}, {22, -20}, {22, 20}, {50, 34}}), Blue)
        .Part(Circle({}, 29), Steel)
        .End();
    p.Mark(Circle({}, 14), Cyan.dark);
    p.Mark(Circle({-3, -3}, 7), White);
}

/// An enemy: a horned hull with one burning eye.
inline void Foe(Pen p, const Ramp& ramp = Fire) {
    p.Part(Polygon({{0, 44},
                    {-16, 24},
                    {-44, 34},
                    {-48, -4},
                    {-34, -44},
                    {-20, -20},
                    {20, -20},
                    {34, -44},
                    {48, -4},
                    {44, 34},
                    {16, 24}}),
           ramp)
        .End();
    p.Mark(Polygon({{-26, -4}, {26, -4}, {0, 26}}), Ink);
    p.Mark(Circle({0, 6}, 9), Gold.main);
    p.Mark(Circle({0, 6}, 4), White);
}
inline void Boss(Pen p) {
    p.Part(Polygon({{-30, -28}, {-22, -52}, {-10, -32}, {0, -54}, {10, -32}, {22, -52}, {30, -28}}), Gold);
    // The crown is closed before Foe draws, so the horns lie over it: their tips reach y = 8 - 44
    // * 0.9 = -31.6, above the crown's lower edge at -28.
    p.End();
    Foe(p.At(0, 8, 0.9));
}

// ---- Symbols ----

/// Something gets better.
inline void UpArrow(Pen p) {
    p.Part(Rounded({{0, -46}, {42, 0}, {18, 0}, {18, 44}, {-18, 44}, {-18, 0}, {-42, 0}}, 6), Green).End();
}

inline void Chevrons(Pen p, const Ramp& ramp = Cyan) {
    // Counts down so that each chevron overlaps the one below it. The offsets are 22, -1 and -24,
    // and the lightest ends up on top.
    for (int i = 2; i >= 0; i--)
        p.Part(Polygon({{0, -24}, {40, 10}, {40, 30}, {0, -3}, {-40, 30}, {-40, 10}}).At(0, i * 23 - 24),
               i == 0   ? ramp.light
               : i == 1 ? ramp.main
                        : ramp.dark);
    p.End();
}

inline void Clock(Pen p, const Ramp& ramp = Cyan) {
    p.Part(Circle({}, 44), ramp).End();
    p.Mark(Circle({}, 34), 0xF4F9FF);
    for (int i = 0; i < 4; i++) p.Line(Line({{0, -29}, {0, -25}}).Turned(i * 90), Ink, 5);
    p.Line(Line({{0, -20}, {0, 0}, {14, 9}}), Ink, 7);
}
inline void TimeWarp(Pen p) {
    // Clock ends its own figure, so the arrows below form a second one that lies over its rim.
    Clock(p.At(0, 2, 0.8));
    for (double side : {0.0, 180.0}) {
        Path sweep = Arc({}, 47, 200, 300).Turned(side);
        // The arrowhead sits 8 degrees beyond the end of its arc at 300. It is drawn pointing
        // right, and the clockwise direction at 308 degrees is 308 + 90 = 398, that is 38, which
        // explains its turn. The factor 0.97 pulls it slightly inwards.
        Point tip = OnCircle({}, 47, 308 + side);
        p.Rod(sweep, Violet.main, 9)
            .Part(Polygon({{0, -14}, {16, 0}, {0, 14}}).Turned(side + 38).At(tip.x * 0.97, tip.y * 0.97),
                  Violet.light);
    }
    p.End();
}

inline Path GearShape(int teeth, double outer, double inner) {
    std::vector<Point> points;
    double step = 360.0 / teeth;
    // Each tooth adds four corners, at fractions of a step from its middle: up the flank, along
    // the tip and down again. With 8 teeth a step is 45, so the first tooth has its corners at
    // -103.5, -99, -81 and -76.5 degrees, centred on the top. The remaining 0.4 of a step is the
    // gap to the next tooth.
    for (int i = 0; i < teeth; i++)
        for (auto [part, radius] : {std::pair{-0.3, inner}, {-0.2, outer}, {0.2, outer}, {0.3, inner}})
            points.push_back(OnCircle({}, radius, (i + part) * step - 90));
    return Polygon(points);
}
inline void Gear(Pen p, const Ramp& ramp = Steel, Colour hole = Night.deep) {
    p.Part(GearShape(8, 48, 37), ramp).End();
    p.Line(Circle({}, 17), Ink, 5);
    // The hole is painted on, so the background doesn't show through. A caller can pass the colour
    // that should appear there.
    p.Mark(Circle({}, 16), hole);
    p.Line(Arc({}, 29, 190, 265), White.Faded(0.75), 5);
}

inline void Scrap(Pen p) {
    p.Part(Polygon({{-46, 40}, {-38, 8}, {-12, 18}, {10, 2}, {44, 20}, {40, 42}}), Steel.dark).End();
    Gear(p.At(-14, -8, 0.72, 10), {0xFFE0B8, 0xD59A62, 0x99603E, 0x5A3428});
    p.Part(Polygon(Corners(6, 20, 10)).At(26, 18), Steel).End();
    p.Mark(Circle({26, 18}, 8), Night.deep);
    // The box is turned around the object's centre and not its own, which also shifts it: its
    // middle moves from 21.5, -27 to about 27.4, -21.
    p.Part(RoundBox(16, -44, 11, 34, 3).Turned(14), Steel).End();
}

inline void RepairKit(Pen p) {
    // Ended before the case is drawn, so that the case covers the handle's lower ends.
    p.Rod(Line({{-16, -24}, {-16, -38}, {16, -38}, {16, -24}}), Steel.dark, 9).End();
    p.Part(RoundBox(-46, -26, 92, 66, 12), {White, 0xE4ECFF, 0xA9B6E0, 0x5A6799}).End();
    p.Mark(RoundBox(-46, -2, 92, 6, 0.1), Steel.dark);
    p.Part(Rounded({{-9, -18},
                    {9, -18},
                    {9, -3},
                    {24, -3},
                    {24, 15},
                    {9, 15},
                    {9, 30},
                    {-9, 30},
                    {-9, 15},
                    {-24, 15},
                    {-24, -3},
                    {-9, -3}},
                   3),
           Green)
        .End();
}

inline void KeyShape(Pen p, const Ramp& ramp) {
    // The round bow comes last in the figure because it covers the top of the shaft, which starts
    // at y = 0 while the bow reaches down to 13.
    p.Part(RoundBox(-7, 0, 14, 50, 4), ramp)
        .Part(RoundBox(4, 22, 17, 10, 2), ramp.main)
        .Part(RoundBox(4, 38, 20, 10, 2), ramp.dark)
        .Part(Circle({0, -18}, 31), ramp)
        .End();
    p.Line(Circle({0, -18}, 20), Ink, 4);
    p.Mark(Circle({0, -18}, 19), Night.deep);
}

/// A medal for points won in an event; its icon draws a picture in the middle.
inline void Medal(Pen p, const Ramp& ramp) {
    p.Part(Polygon({{-24, 14}, {-34, 52}, {-17, 44}, {-6, 54}, {0, 20}}), ramp.dark)
        .Part(Polygon({{24, 14}, {34, 52}, {17, 44}, {6, 54}, {0, 20}}), ramp.dark)
        .End();
    // A second figure, so that the disc has its own outline over the ribbons. The area of radius
    // 30 around 0, -8 stays plain for the picture.
    p.Part(GearShape(12, 43, 37).At(0, -8), Gold).End();
    p.Mark(Circle({0, -8}, 30), ramp.deep);
    p.Line(Circle({0, -8}, 30), Gold.light, 3);
}

inline void Token(Pen p, const Ramp& ramp) {
    p.Part(Rounded(Corners(6, 48), 6).At(3, 4), ramp.deep).Part(Rounded(Corners(6, 48), 6), ramp).End();
    p.Line(Rounded(Corners(6, 37), 5), ramp.dark, 4);
    p.Mark(Rounded(Corners(6, 34), 5), ramp.deep);
}

inline void Chest(Pen p, const Ramp& body, const Ramp& metal, const Ramp& lock) {
    Path lid;
    lid.Move({-46, -6})
        .To({-46, -14})
        .Curve({-46, -36}, {-32, -42}, {-22, -42})
        .To({22, -42})
        .Curve({32, -42}, {46, -36}, {46, -14})
        .To({46, -6})
        .Close();
    p.Part(RoundBox(-46, -8, 92, 50, 6), body).Part(lid, body).End();
    // x is the left edge of a band 12 wide, so the bands cover -34 to -22 and 22 to 34, the same
    // on both sides.
    for (double x : {-34.0, 22.0})
        p.Mark(Polygon({{x, -41}, {x + 12, -41}, {x + 12, 42}, {x, 42}}), metal.main);
    // The dark gap hides where lid and box overlap, between -8 and -6. It follows the metal bands
    // in order to cut them too, and precedes the lock, which lies across it.
    p.Mark(Polygon({{-46, -11}, {46, -11}, {46, -2}, {-46, -2}}), Ink);
    p.Line(Line({{-43, -14}, {43, -14}}), metal.light, 4);
    p.Part(Rounded({{-13, -18}, {13, -18}, {13, 6}, {0, 16}, {-13, 6}}, 4), lock).End();
    p.Mark(Circle({0, -6}, 4.5), Ink);
    p.Mark(Polygon({{-2, -5}, {2, -5}, {3.5, 6}, {-3.5, 6}}), Ink);
}

inline void Flame(Pen p, const Ramp& ramp = Fire) {
    Path outer, inner;
    outer.Move({4, -50})
        .Curve({14, -26}, {40, -12}, {34, 18})
        .Curve({30, 40}, {14, 48}, {0, 48})
        .Curve({-18, 48}, {-36, 36}, {-36, 14})
        .Curve({-36, -4}, {-24, -12}, {-20, -28})
        .Curve({-12, -20}, {-8, -14}, {-8, -6})
        .Curve({4, -18}, {6, -32}, {4, -50})
        .Close();
    inner.Move({2, -6})
        .Curve({8, 8}, {20, 14}, {16, 28})
        .Curve({12, 44}, {-14, 44}, {-17, 28})
        .Curve({-18, 14}, {-2, 10}, {2, -6})
        .Close();
    p.Part(outer, ramp).End();
    p.Mark(inner, Gold.light);
}

inline void Flask(Pen p, const Ramp& ramp = Cyan) {
    p.Part(
         Rounded({{-12, -40}, {12, -40}, {12, -12}, {40, 34}, {34, 46}, {-34, 46}, {-40, 34}, {-12, -12}}, 6),
         {White, 0xDCEBFF, 0x9DB6E4, 0x5A6799})
        .Part(RoundBox(-18, -48, 36, 11, 4), Steel)
        .End();
    // The liquid stays about 6 inside the glass and its sides have nearly the same slope, so it
    // has to be adjusted when the flask's outline changes.
    p.Mark(Rounded({{-18, 8}, {18, 8}, {33, 33}, {29, 40}, {-29, 40}, {-33, 33}}, 4), ramp.main);
    p.Mark(Circle({-8, 24}, 6), ramp.light);
    p.Mark(Circle({10, 30}, 4), ramp.light);
    p.Mark(Circle({4, 14}, 3), ramp.light);
}

inline void Person(Pen p, const Ramp& ramp) {
    Path body;
    body.Move({-34, 44}).Curve({-34, 10}, {-18, 4}, {0, 4}).Curve({18, 4}, {34, 10}, {34, 44}).Close();
    p.Part(body, ramp).Part(Circle({0, -20}, 21), ramp).End();
}
inline void Friends(Pen p) {
    // The smaller, higher person comes first and seems to stand behind. Each Person ends its own
    // figure, which separates the two where they overlap.
    Person(p.At(20, -4, 0.76), Blue);
    Person(p.At(-14, 6, 0.88), Cyan);
}

inline void Letter(Pen p) {
    p.Part(RoundBox(-48, -34, 96, 68, 8), {White, 0xE8F2FF, 0xB4C6EC, 0x5A6799}).End();
    p.Line(Line({{-45, 30}, {-14, 2}}) + Line({{45, 30}, {14, 2}}), 0x8FA5D8, 5);
    p.Line(Line({{-44, -29}, {0, 9}, {44, -29}}), Cyan.dark, 7);
}

inline void Trophy(Pen p, const Ramp& ramp = Gold) {
    // The handles mirror each other: an angle a on one side is 180 - a on the other, so 70 to 300
    // becomes 110 to -120. The cup is drawn later and covers their inner ends.
    p.Rod(Arc({-30, -22}, 15, 70, 300), ramp.dark, 8).Rod(Arc({30, -22}, 15, -120, 110), ramp.dark, 8);
    Path cup;
    cup.Move({-31, -46})
        .To({31, -46})
        .Curve({31, -6}, {18, 8}, {0, 12})
        .Curve({-18, 8}, {-31, -6}, {-31, -46})
        .Close();
    p.Part(RoundBox(-6, 8, 12, 22, 2), ramp.dark)
        .Part(RoundBox(-24, 28, 48, 16, 5), ramp)
        .Part(cup, ramp)
        .End();
    p.Mark(Star(5, 15, 7, 2).At(0, -24), White);
}

inline void GiftBox(Pen p, const Ramp& box, const Ramp& band) {
    p.Part(Oval({-15, -36}, 15, 10).Turned(10), band)
        .Part(Oval({15, -36}, 15, 10).Turned(-10), band)
        .Part(RoundBox(-38, -8, 76, 54, 6), box)
        .Part(RoundBox(-44, -26, 88, 22, 5), box)
        .End();
    p.Mark(Polygon({{-9, -26}, {9, -26}, {9, 46}, {-9, 46}}), band.main);
    p.Mark(Polygon({{-9, -26}, {-3, -26}, {-3, 46}, {-9, 46}}), band.light);
}

inline void Calendar(Pen p) {
    p.Part(RoundBox(-42, -36, 84, 80, 10), {White, 0xE8F2FF, 0xB4C6EC, 0x5A6799}).End();
    p.Mark(RoundBox(-42, -36, 84, 24, 9), Fire.main);
    p.Rod(Line({{-20, -46}, {-20, -28}}), Steel.light, 8)
        .Rod(Line({{20, -46}, {20, -28}}), Steel.light, 8)
        .End();
    // Column i % 3 and row i / 3 give a grid with steps of 22 and 15. The marked day, i = 4, is
    // the middle one at -8, 12.
    for (int i = 0; i < 9; i++)
        p.Mark(RoundBox(-30 + i % 3 * 22, -3 + i / 3 * 15, 15, 10, 2), i == 4 ? Gold.dark : Colour(0x9DB0DC));
}

inline void Wheel(Pen p) {
    // One colour for each slice; neighbours differ, also between the last and the first.
    const Colour slices[] = {Gold.main, Violet.main, Cyan.main, Fire.main,
                             Gold.main, Violet.main, Cyan.main, Fire.main};
    p.Part(Circle({}, 46), Gold).End();
    for (int i = 0; i < 8; i++) p.Mark(Path().Move({}).Arc({}, 38, i * 45, i * 45 + 45).Close(), slices[i]);
    // The spokes start upwards and turn by 45 degrees each, so they fall exactly on the slices'
    // borders and cover the seams.
    for (int i = 0; i < 8; i++) p.Line(Line({{0, 0}, {0, -38}}).Turned(i * 45), Ink, 2.5);
    p.Part(Circle({}, 11), White).End();
    p.Part(Polygon({{-12, -56}, {12, -56}, {0, -30}}), Fire).End();
}

inline void Ticket(Pen p, const Ramp& ramp = Gold) {
    // Both notches run against the clock, from 270 to 90 and from 90 to -90, so the arcs bend into
    // the ticket. Increasing angles would give bumps on the outside.
    const Path path = Line({{-48, -28}, {48, -28}, {48, -10}})
                          .Arc({48, 0}, 10, 270, 90)
                          .To({48, 28})
                          .To({-48, 28})
                          .Arc({-48, 0}, 10, 90, -90)
                          .Close();
    p.Part(path.Turned(-14), ramp).End();
    p.Mark(Star(5, 19, 9, 2).Turned(-14), White);
    // The dots are turned around the ticket's centre by the same -14 degrees as the ticket, which
    // keeps their row parallel to its edge. The factor is 10.0 because braces don't allow an int
    // variable to become a double.
    for (int i = -2; i <= 2; i++) p.Mark(Circle({-28, i * 10.0}, 2.5).Turned(-14), ramp.deep);
}

inline void Cart(Pen p) {
    p.Rod(Line({{-48, -34}, {-34, -34}, {-20, 18}, {34, 18}}), Steel.light, 8)
        .Part(Polygon({{-30, -22}, {46, -22}, {34, 8}, {-22, 8}}), Gold)
        .Part(Circle({-12, 35}, 9), Steel)
        .Part(Circle({26, 35}, 9), Steel)
        .End();
}

// With 0 waves a cross takes their place, for sound that is off. The radii are 18, 34, 50 and so
// on, so more than three waves go beyond the usual size of an object.
inline void Speaker(Pen p, int waves) {
    p.Part(Rounded({{-46, -16}, {-26, -16}, {0, -40}, {0, 40}, {-26, 16}, {-46, 16}}, 5), Steel);
    for (int i = 0; i < waves; i++) p.Rod(Arc({0, 0}, 18 + i * 16, -42, 42), Cyan.main, 8);
    if (!waves) p.Rod(Line({{16, -14}, {42, 14}}) + Line({{42, -14}, {16, 14}}), Fire.main, 9);
    p.End();
}

inline void Note(Pen p) {
    p.Rod(Line({{-18, 26}, {-18, -34}, {30, -44}, {30, 14}}), Violet.main, 10)
        .Part(Oval({-29, 30}, 16, 12), Violet)
        .Part(Oval({19, 18}, 16, 12), Violet)
        .End();
}

inline void Lock(Pen p) {
    // From 180 to 360 the arc passes over the top. The legs end at y = 0, behind the body, which
    // starts at -6 and is drawn afterwards.
    p.Rod(Line({{-22, 0}, {-22, -14}}) + Arc({0, -16}, 22, 180, 360) + Line({{22, -14}, {22, 0}}), Steel.main,
          10)
        .Part(RoundBox(-36, -6, 72, 52, 10), Gold)
        .End();
    p.Mark(Circle({0, 14}, 8), Gold.deep);
    p.Mark(Polygon({{-4, 16}, {4, 16}, {6, 34}, {-6, 34}}), Gold.deep);
}

inline void Battery(Pen p, const Ramp& ramp = Green) {
    p.Part(RoundBox(-12, -50, 24, 14, 4), Steel).Part(RoundBox(-30, -40, 60, 88, 12), Steel).End();
    p.Mark(RoundBox(-22, -32, 44, 72, 7), Night.deep);
    // The charge has the same lower edge as the dark field, y = 40, and 54 of its 72 units of
    // height, so the battery looks three quarters full.
    p.Mark(RoundBox(-22, -14, 44, 54, 7), ramp.main);
    p.Part(BoltShape().Scaled(0.5).At(0, 6), White).End();
}

inline void Portal(Pen p) {
    p.Glow(0, 0, 62, Violet.main.Faded(0.7));
    p.Part(Circle({}, 42), Violet).End();
    p.Mark(Circle({}, 33), p.picture.Radial({{0, White}, {0.25, Cyan.main}, {0.7, 0x3A1390}, {1, Ink}}));
    for (int i = 0; i < 5; i++) p.Line(Arc({14, 0}, 16, 200, 330).Turned(i * 72), White.Faded(0.7), 3.5);
}

// ---- Events ----

inline void Pumpkin(Pen p, const Ramp& ramp) {
    // The stem comes first so that the ribs cover its foot, and the middle rib last so that it
    // lies in front of the outer two.
    p.Rod(Line({{0, -28}, {5, -46}}), Green.dark, 10)
        .Part(Oval({-24, 6}, 24, 32), ramp)
        .Part(Oval({24, 6}, 24, 32), ramp)
        .Part(Oval({0, 6}, 24, 35), ramp)
        .End();
    p.Mark(Polygon({{-30, 2}, {-18, -14}, {-8, 2}}) + Polygon({{30, 2}, {18, -14}, {8, 2}}), Ink);
    p.Mark(Polygon(
               {{-30, 12}, {-16, 18}, {-10, 13}, {0, 20}, {10, 13}, {16, 18}, {30, 12}, {14, 32}, {-14, 32}}),
           Ink);
    p.Mark(Circle({0, 25}, 5), Gold.light);
}
inline void Fir(Pen p) {
    p.Part(RoundBox(-8, 32, 16, 16, 2), {0xC98B5A, 0x8F5A3A, 0x5F3828, 0x3A2018});
    // Draws from the lowest and widest tier to the top, so each one overlaps the tier below: for i
    // = 2 it spans y = -8 to 36 and is 42 wide on each side, for i = 0 it spans -44 to -8 and is
    // 22 wide.
    for (int i = 2; i >= 0; i--)
        p.Part(
            Polygon({{0, -44.0 + i * 18}, {22.0 + i * 10, -8.0 + i * 22}, {-22.0 - i * 10, -8.0 + i * 22}}),
            Green);
    p.Part(Star(5, 14, 6, 1).At(0, -42), Gold).End();
    const Colour balls[] = {Fire.main, Gold.main, Cyan.main, Pink.main};
    // Alternates between left and right while going down: the balls are at x = -10, 13.5, -7 and
    // 16.5.
    for (int i = 0; i < 4; i++)
        p.Mark(Circle({(i % 2 ? 12.0 : -10.0) + i * 1.5, -10.0 + i * 13}, 5), balls[i]);
}
inline void Cake(Pen p) {
    for (int x : {-20, 0, 20})
        p.Rod(Line({{x * 1.0, -18}, {x * 1.0, -32}}), x ? Cyan.main : Fire.main, 6)
            .Part(Oval({x * 1.0, -41}, 4, 7), Gold.main);
    p.Part(RoundBox(-42, -16, 84, 56, 8), Pink).Part(RoundBox(-50, 36, 100, 9, 4), Steel).End();
    Path cream;
    cream.Move({-42, -8})
        .To({-42, -10})
        .Curve({-42, -16}, {-38, -18}, {-34, -18})
        .To({34, -18})
        .Curve({38, -18}, {42, -16}, {42, -10})
        .To({42, -2});
    // Four drips from right to left, each 21 wide, together the cake's width of 84. Each curve
    // starts where the last one ended, and the final one arrives at -42, -2, so that Close only
    // adds the short left edge.
    for (int i = 0; i < 4; i++) cream.Curve({42.0 - i * 21, 12}, {25.0 - i * 21, 12}, {21.0 - i * 21, -2});
    p.Mark(cream.Close(), 0xFFF4FA);
}
inline void Clover(Pen p) {
    Path leaf;
    leaf.Move({0, 0})
        .Curve({-10, -12}, {-28, -20}, {-24, -36})
        .Curve({-20, -48}, {-4, -46}, {0, -34})
        .Curve({4, -46}, {20, -48}, {24, -36})
        .Curve({28, -20}, {10, -12}, {0, 0})
        .Close();
    p.Rod(Line({{0, 4}, {10, 30}, {22, 46}}), Green.dark, 8);
    // Here the move comes before the turn, so each leaf shifts by 2 in its own direction, away
    // from the centre.
    for (int i = 0; i < 4; i++) p.Part(leaf.At(0, -2).Turned(i * 90), Green);
    p.End();
}
inline void Supernova(Pen p) {
    p.Glow(0, 0, 60, Gold.main.Faded(0.7));
    p.Part(Star(8, 50, 15), Gold).End();
    p.Mark(Star(8, 32, 10, 0, -67.5), Fire.main);
    p.Mark(Circle({}, 13), White);
}
inline void DarkMoon(Pen p) {
    // Runs backwards from the upper right over the left side to the lower right, 240 degrees in
    // all. The curve then returns to the starting point and bulges left to about x = -5, which
    // cuts out the crescent.
    Path moon = Arc({}, 42, -60, -300);
    moon.Curve({-14, 22}, {-14, -22}, OnCircle({}, 42, -60));
    p.Part(moon.Close(), Violet).End();
    p.Mark(Sparkle(24, -4, 16), Violet.light);
    p.Mark(Circle({-26, 2}, 5), Violet.dark);
    p.Mark(Circle({-16, 24}, 4), Violet.dark);
}
inline void Galaxy(Pen p) {
    p.Glow(0, 0, 60, Blue.main.Faded(0.8));
    Path arm;
    arm.Move({0, -6}).Curve({30, -18}, {48, 6}, {30, 34}).Curve({34, 10}, {20, 2}, {2, 8}).Close();
    for (int i = 0; i < 3; i++) p.Part(arm.Turned(i * 120), i ? Cyan : Blue);
    p.Part(Circle({}, 13), Gold).End();
    p.Mark(Circle({-2, -2}, 7), White);
}
inline void Singularity(Pen p) {
    p.Glow(0, 0, 60, Fire.main.Faded(0.8));
    p.Part(Oval({}, 50, 17).Turned(-20), Gold).End();
    p.Mark(Oval({}, 38, 10).Turned(-20), Fire.main);
    p.Part(Circle({}, 24), Ink).End();
    p.Line(Circle({}, 24), Gold.light, 3.5);
    // The disc's front half once more, over the black ball, so that the ball seems to sit inside
    // the disc. It needs the same tilt of -20 as the disc.
    p.Line(Arc({}, 44, 14, 166).Scaled(1, 0.32).Turned(-20), Gold.main, 7);
}
inline void Atom(Pen p) {
    for (int i = 0; i < 3; i++)
        p.Rod(Oval({}, 46, 17).Turned(i * 60 + 90), i == 1 ? Cyan.light : Cyan.main, 5.5);
    p.Part(Circle({}, 12), Gold).End();
}

/// A small label in the lower right corner, for a duration or an amount.
inline void Tag(Picture& picture, const std::string& text, const Ramp& ramp = Night) {
    // The right edge stays at 124 and the box grows to the left, with 12 of padding on each side
    // of the text. A writing width of 10 gives 10 * 25 / 6 + 24, about 65.7. Nothing limits the
    // width: above 124 the box starts left of 0.
    double height = 25, unit = height / 6, width = WritingWidth(text) * unit + 24;
    Path box = RoundBox(124 - width, 84, width, 40, 12);
    // Half of this stroke lies inside the box and is covered by the fill, which leaves a border of
    // 4.
    picture.Stroke(box, Ink, 8);
    picture.Fill(box, picture.Linear(90, {{0, ramp.main}, {1, ramp.dark}}));
    Path writing = Writing(text, 124 - width / 2, 104, height);
    // The wider dark stroke leaves an edge of 2.25 around the white one, so the text stays
    // readable on a light ramp.
    picture.Stroke(writing, Ink.Faded(0.7), 10);
    picture.Stroke(writing, White, 5.5);
}

}  // namespace art
