/*
 * Turns shapes into SVG text. Free functions build a Path, a list of steps with up to three points
 * each, and the calls that move, scale or turn it return changed copies. Picture writes filled and
 * stroked paths to one string in the order of the calls, so later shapes cover earlier ones, and
 * collects gradients in another, to be used by id. Part and Rod only queue their pieces: EndFigure
 * has to be called before Save, or they won't be in the file. Save joins the strings.
 */
#pragma once

// A small vector drawing library for the game's pictures. Shapes are built from paths that can be moved,
// rotated and scaled. A Picture draws them in the game's style (a dark outline around a whole figure,
// two-tone light from the upper left) and writes simple SVG, with only paths and gradients, so that the
// game's SVG reader can draw it.

#include <array>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <string>
#include <vector>

namespace art {

constexpr double Pi = 3.14159265358979323846;

struct Point {
    double x = 0, y = 0;
    Point operator+(Point o) const { return {x + o.x, y + o.y}; }
    Point operator-(Point o) const { return {x - o.x, y - o.y}; }
    Point operator*(double f) const { return {x * f, y * f}; }
};

// Since y grows downwards in SVG, larger angles turn clockwise: radius 10 at 90 degrees is (0, 10)
// from the centre. With {} as the centre the result serves as a direction.
inline Point OnCircle(Point centre, double radius, double degrees) {
    double a = degrees * Pi / 180;
    return {centre.x + radius * std::cos(a), centre.y + radius * std::sin(a)};
}

// Drops zeros only after a decimal point, so 100 without decimals stays 100. A tiny negative
// number such as -0.04 is printed as -0.0, trimmed to -0 and then returned as 0.
inline std::string Digits(double value, int decimals = 1) {
    char text[32];
    std::snprintf(text, sizeof text, "%.*f", decimals, value);
    std::string result = text;
    if (result.find('.') != std::string::npos) {
        while (result.back() == '0') result.pop_back();
        if (result.back() == '.') result.pop_back();
    }
    return result == "-0" ? "0" : result;
}

/// A colour as 0xRRGGBB, with its opacity.
struct Colour {
    unsigned rgb = 0;
    double alpha = 1;
    Colour(unsigned rgb = 0, double alpha = 1) : rgb(rgb), alpha(alpha) {}
    std::string Hex() const {
        char text[16];
        // The width of 6 is a minimum, so rgb has to stay within 24 bits: WithoutColour counts on
        // exactly six digits after the #.
        std::snprintf(text, sizeof text, "#%06X", rgb);
        return text;
    }
    Colour Faded(double factor) const { return {rgb, alpha * factor}; }
};

// Blends each channel by itself: black and white at 0.5 give 127.5, rounded to 128, so 0x808080.
// Keep t within 0 and 1, because nothing is clamped and a channel beyond 255 would run into its
// neighbour's bits.
inline Colour Mix(Colour a, Colour b, double t) {
    auto channel = [&](int shift) {
        double x = (a.rgb >> shift) & 255, y = (b.rgb >> shift) & 255;
        return static_cast<unsigned>(std::lround(x + (y - x) * t)) << shift;
    };
    return {channel(16) | channel(8) | channel(0), a.alpha + (b.alpha - a.alpha) * t};
}

/// Four shades of one material, from light to shadow.
struct Ramp {
    Colour light, main, dark, deep;
};

inline const Colour Ink = 0x0B0A24;
inline const Colour White = 0xFFFFFF;
inline const Ramp Cyan{0xC4F9FF, 0x38D9F5, 0x0F8CD0, 0x0B4C8A};
inline const Ramp Blue{0xB9DCFF, 0x4C8DFF, 0x2A55D4, 0x1B2F8F};
inline const Ramp Gold{0xFFF3B0, 0xFFC93C, 0xF08A1D, 0xA34A10};
inline const Ramp Fire{0xFFD09A, 0xFF6A3A, 0xD42A3C, 0x6D1038};
inline const Ramp Violet{0xEFCFFF, 0xB865FF, 0x7030DC, 0x3A1390};
inline const Ramp Green{0xDBFFB8, 0x68DE5E, 0x1FA35C, 0x0E5A44};
inline const Ramp Steel{0xF4F7FF, 0xB9C4E8, 0x7480B5, 0x3A4174};
inline const Ramp Night{0x6C69C9, 0x3D3A94, 0x2B2870, 0x14123A};
inline const Ramp Pink{0xFFD3EC, 0xFF6FB5, 0xD0327F, 0x701450};
inline const Ramp Silver{0xC9D6FF, 0x7A8CCB, 0x4C5A9C, 0x2B3468};
inline const Ramp Wood{0xF0B27A, 0xB8683C, 0x80402E, 0x4A2420};
inline const Ramp Jade{0xB8F2C8, 0x3DA873, 0x1F6A5A, 0x123A44};
inline const Ramp Radogen{0xFFD0DA, 0xFF5C86, 0xC22560, 0x62103E};
inline const Ramp Gradon = Green;
inline const Ramp Berium{0xFFF0C0, 0xFFB23C, 0xDB6A1E, 0x8A3410};

/// A vector path of lines and curves. Line and Arc return open paths, the other functions closed ones.
class Path {
public:
    Path& Move(Point p) { return Add('M', {p}); }
    Path& To(Point p) { return Add('L', {p}); }
    Path& Curve(Point a, Point b, Point p) { return Add('C', {a, b, p}); }
    Path& Close() { return Add('Z', {}); }
    /// A part of a circle, drawn clockwise from one angle to another (0 is right, 90 is down). A path that
    /// has begun goes on to it in a line.
    Path& Arc(Point centre, double radius, double from, double to) {
        // One curve covers at most 90 degrees, as a cubic curve strays further from the circle the
        // longer it gets: 100 degrees become two curves of 50. The minimum of 1 covers an empty
        // sweep.
        int parts = std::max(1, static_cast<int>(std::ceil(std::abs(to - from) / 90)));
        // The usual handle length for an arc, 4/3 * tan(step / 4) * radius, with the quarter angle
        // in radians. For 90 degrees and radius 10 it is about 5.52. A sweep backwards makes it
        // negative, which turns the handles round as needed.
        double step = (to - from) / parts, bend = 4.0 / 3 * std::tan(step * Pi / 720) * radius;
        Point start = OnCircle(centre, radius, from);
        steps.empty() ? Move(start) : To(start);
        for (int i = 0; i < parts; i++) {
            double a = from + i * step, b = a + step;
            Point p = OnCircle(centre, radius, a), q = OnCircle(centre, radius, b);
            // The handles lie on the tangents, ahead of p and behind q, so that neighbouring
            // curves join without a kink.
            Curve(p + OnCircle({}, bend, a + 90), q - OnCircle({}, bend, b + 90), q);
        }
        return *this;
    }

    // Changes the handles of curves along with their end points. That is exact for moving, scaling
    // and turning; a map that bends space would only be approximated.
    template <class F>
    Path Mapped(F map) const {
        Path result = *this;
        for (Step& step : result.steps)
            for (int i = 0; i < step.count; i++) step.points[i] = map(step.points[i]);
        return result;
    }
    Path At(double x, double y) const {
        return Mapped([=](Point p) { return Point{p.x + x, p.y + y}; });
    }
    // Scales around the origin, not the shape's centre, as Turned also turns around it. Shapes are
    // therefore best built around the origin and moved with At last: At(10, 0).Scaled(2) ends up
    // at 20.
    Path Scaled(double x, double y) const {
        return Mapped([=](Point p) { return Point{p.x * x, p.y * y}; });
    }
    Path Scaled(double f) const { return Scaled(f, f); }
    Path Turned(double degrees) const {
        double c = std::cos(degrees * Pi / 180), s = std::sin(degrees * Pi / 180);
        return Mapped([=](Point p) { return Point{p.x * c - p.y * s, p.x * s + p.y * c}; });
    }
    // The second path keeps its own Move, so both remain separate outlines within one element.
    // Ring and Writing are built on this.
    Path operator+(const Path& other) const {
        Path result = *this;
        result.steps.insert(result.steps.end(), other.steps.begin(), other.steps.end());
        return result;
    }
    // Writes absolute coordinates, for example M0 0L10 5.5Z. With the default of one decimal,
    // details below a tenth of a unit are lost, so small shapes have to be scaled up before they
    // are written.
    std::string Text(int decimals = 1) const {
        std::string text;
        for (const Step& step : steps) {
            text += step.kind;
            for (int i = 0; i < step.count; i++)
                text += (i ? " " : "") + Digits(step.points[i].x, decimals) + " " +
                        Digits(step.points[i].y, decimals);
        }
        return text;
    }

private:
    struct Step {
        char kind;
        int count;
        std::array<Point, 3> points;
    };
    // Takes at most three points, the room that a Step has.
    Path& Add(char kind, std::initializer_list<Point> points) {
        Step step{kind, static_cast<int>(points.size()), {}};
        std::copy(points.begin(), points.end(), step.points.begin());
        steps.push_back(step);
        return *this;
    }
    std::vector<Step> steps;
};

inline Path Line(const std::vector<Point>& points) {
    Path path;
    for (size_t i = 0; i < points.size(); i++) i ? path.To(points[i]) : path.Move(points[i]);
    return path;
}
inline Path Polygon(const std::vector<Point>& points) { return Line(points).Close(); }

inline Path Arc(Point centre, double radius, double from, double to) {
    return Path().Arc(centre, radius, from, to);
}
inline Path Circle(Point centre, double radius) { return Arc(centre, radius, 0, 360).Close(); }
inline Path Oval(Point centre, double x, double y) {
    return Circle({}, 1).Scaled(x, y).At(centre.x, centre.y);
}
/// Two circles, the inner one drawn backwards so that it is a hole.
inline Path Ring(Point centre, double outer, double inner) {
    // The opposite direction brings the winding number inside to 0, which SVG's default fill rule
    // leaves empty.
    return Circle(centre, outer) + Arc(centre, inner, 360, 0).Close();
}
inline Path RoundBox(double x, double y, double w, double h, double r) {
    // A radius above half the shorter side would make the corners overlap. A box of 100 by 20 with
    // radius 15 gets 10.
    r = std::min({r, w / 2, h / 2});
    return Arc({x + r, y + r}, r, 180, 270)
        .Arc({x + w - r, y + r}, r, 270, 360)
        .Arc({x + w - r, y + h - r}, r, 0, 90)
        .Arc({x + r, y + h - r}, r, 90, 180)
        .Close();
}
/// A polygon with rounded corners.
inline Path Rounded(const std::vector<Point>& corners, double radius) {
    Path path;
    size_t n = corners.size();
    for (size_t i = 0; i < n; i++) {
        // Adding n - 1 instead of subtracting 1 keeps the unsigned index from wrapping: with four
        // corners, the one before 0 is 3. Neighbouring corners must differ, since their distance
        // is a divisor below.
        Point p = corners[i], before = corners[(i + n - 1) % n] - p, after = corners[(i + 1) % n] - p;
        double a = std::hypot(before.x, before.y), b = std::hypot(after.x, after.y);
        // Each corner may use up only half of a side, so that the curves at its two ends can't
        // overlap. With sides of 10, a radius of 20 becomes 5.
        double r = std::min({radius, a / 2, b / 2});
        Point from = p + before * (r / a), to = p + after * (r / b);
        i ? path.To(from) : path.Move(from);
        path.Curve(from + (p - from) * 0.6, to + (p - to) * 0.6, to);
    }
    return path.Close();
}
// An inner radius doubles the points and puts every second one on the inner circle: five tips give
// ten points, 36 degrees apart. The default turn puts the first at the top.
inline std::vector<Point> Corners(int count, double radius, double turn = -90, double inner = 0) {
    std::vector<Point> points;
    int n = inner > 0 ? count * 2 : count;
    for (int i = 0; i < n; i++)
        points.push_back(OnCircle({}, inner > 0 && i % 2 ? inner : radius, turn + 360.0 * i / n));
    return points;
}
inline Path Star(int count, double radius, double inner, double round = 0, double turn = -90) {
    return round > 0 ? Rounded(Corners(count, radius, turn, inner), round)
                     : Polygon(Corners(count, radius, turn, inner));
}
/// A four-pointed star with concave sides.
inline Path Sparkle(double x, double y, double size) {
    Path path;
    for (int i = 0; i < 4; i++) {
        Point tip = OnCircle({x, y}, size, i * 90 - 90), next = OnCircle({x, y}, size, i * 90);
        if (!i) path.Move(tip);
        Point centre{x, y};
        // Both handles lie close to the centre, at 18% of the way to the tips, which pulls the
        // sides inwards.
        path.Curve(centre + (tip - centre) * 0.18, centre + (next - centre) * 0.18, next);
    }
    return path.Close();
}

struct Stop {
    double at;
    Colour colour;
};

enum class Shade { Cel, Soft };

class Picture {
public:
    Picture(double width, double height) : width(width), height(height) {}

    /// Defines a linear gradient across the shape that it fills, and returns its id. 90 degrees runs
    /// downwards.
    std::string Linear(double degrees, const std::vector<Stop>& stops) {
        // Half the gradient's length, taken from the middle of the shape both ways. At 90 degrees
        // it runs from (50%, 0%) to (50%, 100%).
        Point d = OnCircle({}, 0.5, degrees);
        return Gradient("<linearGradient id=\"?\" x1=\"" + Percent(0.5 - d.x) + "\" y1=\"" +
                            Percent(0.5 - d.y) + "\" x2=\"" + Percent(0.5 + d.x) + "\" y2=\"" +
                            Percent(0.5 + d.y) + "\">",
                        stops, "</linearGradient>");
    }
    std::string Radial(const std::vector<Stop>& stops, double x = 0.5, double y = 0.5, double r = 0.5) {
        return Gradient("<radialGradient id=\"?\" cx=\"" + Percent(x) + "\" cy=\"" + Percent(y) + "\" r=\"" +
                            Percent(r) + "\">",
                        stops, "</radialGradient>");
    }

    void Fill(const Path& path, Colour colour) {
        Element(path, "fill=\"" + colour.Hex() + "\"" + Alpha("fill-opacity", colour));
    }
    void Fill(const Path& path, const std::string& gradient) {
        Element(path, "fill=\"url(#" + gradient + ")\"");
    }
    void Stroke(const Path& path, Colour colour, double thick) {
        Element(path, "fill=\"none\" stroke=\"" + colour.Hex() + "\"" + Alpha("stroke-opacity", colour) +
                          " stroke-width=\"" + Digits(thick) +
                          "\" stroke-linejoin=\"round\" stroke-linecap=\"round\"");
    }
    void Stroke(const Path& path, const std::string& gradient, double thick) {
        Element(path, "fill=\"none\" stroke=\"url(#" + gradient + ")\" stroke-width=\"" + Digits(thick) +
                          "\" stroke-linejoin=\"round\" stroke-linecap=\"round\"");
    }
    /// Draws one of many adjacent pieces. A thin stroke in the same colour hides the gaps between them.
    void Tile(const Path& path, Colour colour) {
        // The stroke reaches 0.35 beyond each edge, under or over the neighbouring piece. Only the
        // colour is written here, not its opacity.
        Element(path, "fill=\"" + colour.Hex() + "\" stroke=\"" + colour.Hex() + "\" stroke-width=\".7\"");
    }
    void Glow(Point centre, double radius, Colour colour) {
        Fill(Circle(centre, radius),
             Radial(
                 {{0, colour}, {0.35, colour.Faded(0.45)}, {0.7, colour.Faded(0.1)}, {1, colour.Faded(0)}}));
    }

    std::string ShadeOf(const Ramp& ramp, Shade shade) {
        if (shade == Shade::Soft)
            return Linear(70, {{0, ramp.light}, {0.35, ramp.main}, {0.75, ramp.dark}, {1, ramp.deep}});
        // Pairs of equal stops make flat bands, and the steps of 0.02 between them give edges that
        // look hard but aren't jagged. The deep shade is used only by the soft kind.
        return Linear(65, {{0, ramp.light},
                           {0.3, ramp.light},
                           {0.32, ramp.main},
                           {0.66, ramp.main},
                           {0.68, ramp.dark},
                           {1, ramp.dark}});
    }

    /// Adds a part of a figure. EndFigure draws all parts with one common dark outline behind them.
    void Part(const Path& path, const Ramp& ramp, Shade shade = Shade::Cel) {
        std::string gradient = ShadeOf(ramp, shade);
        parts.push_back({path, gradient, {}, 0});
    }
    void Part(const Path& path, Colour colour) { parts.push_back({path, "", colour, 0}); }
    void Rod(const Path& path, Colour colour, double thick) { parts.push_back({path, "", colour, thick}); }
    void EndFigure(double outline = 7) {
        // All outlines come before the first fill, so none of them cuts through a neighbouring
        // part. A stroke is centred on its path, so with 7 a width of 3.5 shows outside a shape
        // and on both sides of a rod.
        for (const FigurePart& part : parts) Stroke(part.path, Ink, part.thick + outline);
        for (const FigurePart& part : parts) {
            if (part.thick > 0)
                Stroke(part.path, part.colour, part.thick);
            else if (part.gradient.empty())
                Fill(part.path, part.colour);
            else
                Fill(part.path, part.gradient);
        }
        parts.clear();
    }

    /// Makes Save turn every colour into a dim grey blue, for something that can't be used now.
    void Dim() { dimmed = true; }
    /// Sets the borders that aren't stretched when the picture is scaled (nine-slice).
    void KeepBorder(double sides, double bottom, double top) {
        border = " data-border=\"" + Digits(sides) + " " + Digits(bottom) + " " + Digits(sides) + " " +
                 Digits(top) + "\"";
    }

    void Save(const std::filesystem::path& file) const {
        std::filesystem::create_directories(file.parent_path());
        // Contains the quote that closes the width and the start of the height, so that both
        // attributes go into the text below in one piece.
        std::string size = Digits(width) + "\" height=\"" + Digits(height);
        std::string text = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + size + "\" viewBox=\"0 0 " +
                           Digits(width) + " " + Digits(height) + "\"" + border + ">\n";
        if (!gradients.empty()) text += "<defs>\n" + gradients + "</defs>\n";
        text += body + "</svg>\n";
        // Dimming works on a copy of the text, so the picture itself keeps its colours and can be
        // drawn on and saved again.
        std::ofstream(file, std::ios::binary) << (dimmed ? WithoutColour(text) : text);
    }

private:
    // A thick above 0 marks a rod, which is stroked in its colour. Otherwise the path is filled,
    // with the colour if the gradient is empty.
    struct FigurePart {
        Path path;
        std::string gradient;
        Colour colour;
        double thick;
    };

    // As a percentage, since simple SVG readers take a plain number as pixels, whatever the gradient's units
    // are.
    static std::string Percent(double part) { return Digits(part * 100) + "%"; }
    static std::string Alpha(const char* name, Colour colour) {
        // Opaque is SVG's default and needs no attribute. Three decimals keep faint colours, as
        // 0.045 would become 0 with one.
        return colour.alpha >= 1 ? "" : std::string(" ") + name + "=\"" + Digits(colour.alpha, 3) + "\"";
    }
    void Element(const Path& path, const std::string& paint) {
        body += "<path d=\"" + path.Text() + "\" " + paint + "/>\n";
    }
    std::string Gradient(std::string head, const std::vector<Stop>& stops, const std::string& tail) {
        std::string text;
        for (const Stop& stop : stops)
            text += "<stop offset=\"" + Digits(stop.at, 3) + "\" stop-color=\"" + stop.colour.Hex() + "\"" +
                    Alpha("stop-opacity", stop.colour) + "/>";
        text += tail;
        // The texts are compared while their id is still the ? sign, so equal gradients match and
        // share one definition. The place in known is the number of the id, so entries must not be
        // removed or reordered, and the ? may be replaced only after the text has been stored.
        for (size_t i = 0; i < known.size(); i++)
            if (known[i] == head + text) return "g" + std::to_string(i);
        known.push_back(head + text);
        std::string name = "g" + std::to_string(known.size() - 1);
        head.replace(head.find('?'), 1, name);
        gradients += head + text + "\n";
        return name;
    }
    static std::string WithoutColour(std::string text) {
        // Matches only attributes that start with a colour. A reference such as url(#g0) has other
        // characters between the quote and the # and stays as it is.
        for (size_t at = text.find("=\"#"); at != std::string::npos; at = text.find("=\"#", at + 1)) {
            unsigned rgb = static_cast<unsigned>(std::stoul(text.substr(at + 3, 6), nullptr, 16));
            // A weighted brightness, in which green counts most and blue least. It is then spread
            // over a narrow range for each channel, so black becomes #121230 rather than staying
            // black.
            double grey = 0.3 * (rgb >> 16 & 255) + 0.59 * (rgb >> 8 & 255) + 0.11 * (rgb & 255);
            auto channel = [&](double low, double high) {
                return static_cast<unsigned>(low + grey / 255 * (high - low));
            };
            Colour dim = channel(18, 150) << 16 | channel(18, 156) << 8 | channel(48, 190);
            // The # and six digits are replaced by as many characters, so the search can go on
            // from the same position.
            text.replace(at + 2, 7, dim.Hex());
        }
        return text;
    }

    double width, height;
    bool dimmed = false;
    std::string border;
    std::string gradients, body;
    std::vector<std::string> known;
    std::vector<FigurePart> parts;
};

/// A short text, mostly digits, as lines to be stroked. WritingWidth is its width at a height of 6.
inline double WritingWidth(const std::string& text);
inline Path Writing(const std::string& text, double x, double y, double size) {
    struct Glyph {
        char name;
        std::vector<std::vector<Point>> lines;
    };
    // Each sign is drawn in a box 4 wide and 6 high with y downwards. Signs of several strokes
    // have several lists.
    static const std::vector<Glyph> glyphs = {
        {'0', {{{1, 0}, {3, 0}, {4, 1}, {4, 5}, {3, 6}, {1, 6}, {0, 5}, {0, 1}, {1, 0}}}},
        {'1', {{{0.8, 1.2}, {2.2, 0}, {2.2, 6}}}},
        {'2', {{{0, 1}, {1, 0}, {3, 0}, {4, 1}, {4, 2.3}, {0, 6}, {4, 6}}}},
        {'3', {{{0, 0}, {4, 0}, {2, 2.5}, {3, 2.5}, {4, 3.5}, {4, 5}, {3, 6}, {1, 6}, {0, 5.2}}}},
        {'4', {{{3, 6}, {3, 0}, {0, 4.3}, {4, 4.3}}}},
        {'5', {{{4, 0}, {0, 0}, {0, 2.6}, {3, 2.6}, {4, 3.6}, {4, 5}, {3, 6}, {0, 6}}}},
        {'6', {{{3.6, 0}, {1.6, 0}, {0, 2}, {0, 5}, {1, 6}, {3, 6}, {4, 5}, {4, 3.6}, {3, 2.7}, {0, 2.7}}}},
        {'7', {{{0, 0}, {4, 0}, {1.5, 6}}}},
        {'8',
         {{{1, 0}, {3, 0}, {4, 1}, {4, 2}, {3, 2.9}, {1, 2.9}, {0, 2}, {0, 1}, {1, 0}},
          {{1, 2.9}, {0, 3.9}, {0, 5}, {1, 6}, {3, 6}, {4, 5}, {4, 3.9}, {3, 2.9}}}},
        {'9', {{{0.4, 6}, {2.4, 6}, {4, 4}, {4, 1}, {3, 0}, {1, 0}, {0, 1}, {0, 2.4}, {1, 3.3}, {4, 3.3}}}},
        {'x', {{{0.3, 2}, {3.7, 6}}, {{3.7, 2}, {0.3, 6}}}},
        {'h', {{{0.3, 0}, {0.3, 6}}, {{0.3, 3.2}, {1.3, 2.3}, {2.7, 2.3}, {3.7, 3.3}, {3.7, 6}}}},
        {'m',
         {{{0, 6}, {0, 2.3}, {1.4, 2.3}, {2, 3}, {2, 6}}, {{2, 3}, {2.6, 2.3}, {3.4, 2.3}, {4, 3}, {4, 6}}}},
        {'s',
         {{{3.7, 2.4},
           {0.9, 2.4},
           {0.3, 3},
           {0.3, 3.6},
           {0.9, 4.2},
           {3.1, 4.2},
           {3.7, 4.8},
           {3.7, 5.4},
           {3.1, 6},
           {0.3, 6}}}},
        {'?', {{{0, 1}, {1, 0}, {3, 0}, {4, 1}, {4, 2}, {2, 3.2}, {2, 4}}, {{2, 5.9}, {2, 6}}}},
        {'!', {{{2, 0}, {2, 3.8}}, {{2, 5.9}, {2, 6}}}},
        {'i', {{{2, 2.6}, {2, 6}}, {{2, 0}, {2, 0.1}}}},
        {'+', {{{2, 1.4}, {2, 5}}, {{0.2, 3.2}, {3.8, 3.2}}}},
        {'V', {{{0, 0}, {2, 6}, {4, 0}}}},
        {'I', {{{2, 0}, {2, 6}}}},
        {'X', {{{0, 0}, {4, 6}}, {{4, 0}, {0, 6}}}},
    };
    // The point x, y is the middle of the text, both across and down. A size of 12 makes a glyph
    // unit 2.
    double unit = size / 6, left = x - WritingWidth(text) * unit / 2, top = y - size / 2;
    Path path;
    for (char letter : text) {
        for (const Glyph& glyph : glyphs)
            if (glyph.name == letter)
                for (const auto& line : glyph.lines) path = path + Line(line).Scaled(unit).At(left, top);
        // Also runs for a letter without a glyph, which therefore leaves a gap. The step is 4 +
        // 1.8 = 5.8 units, as WritingWidth assumes.
        left += WritingWidth(std::string(1, letter)) * unit + 1.8 * unit;
    }
    return path;
}
// Each letter is 4 wide with 1.8 between two of them, so two letters take 2 * 5.8 - 1.8 = 9.8. The
// length is counted in bytes.
inline double WritingWidth(const std::string& text) { return static_cast<double>(text.size()) * 5.8 - 1.8; }

}  // namespace art
