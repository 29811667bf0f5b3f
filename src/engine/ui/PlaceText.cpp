// Reads "at", the short form of a place. Its words are explained in Rectangle.h.

#include <optional>
#include <span>
#include <sstream>
#include <string>

#include "engine/Template.h"
#include "engine/ui/Rectangle.h"

namespace engine {

namespace {

// A place text taken apart. A number that isn't there reads as 0, which gives "fill" its margin of
// 0 and "fill-top 30 120" no margin at its ends. Where a number is required, Count has to be asked
// first.
struct Words {
    std::string rule;
    std::vector<float> numbers;
    std::optional<vec2> pivot;

    size_t Count() const { return numbers.size(); }
    float operator[](size_t i) const { return i < numbers.size() ? numbers[i] : 0; }
};

// The first word is the rule; the others have to parse as numbers, or the whole text is refused.
// "size 200 100 pivot 0 0.5" gives the rule "size", the numbers 200 and 100 and the pivot (0,
// 0.5).
std::optional<Words> Split(const std::string& text) {
    std::istringstream in(text);
    in.imbue(std::locale::classic());
    Words words;
    in >> words.rule;
    std::vector<float> pivot;
    std::vector<float>* to = &words.numbers;
    for (std::string word; in >> word;) {
        if (word == "pivot" && to == &words.numbers) {
            to = &pivot;
            continue;
        }
        const auto number = Json::Parse(word);
        if (!number || !number->IsNumber()) return std::nullopt;
        to->push_back(static_cast<float>(number->Double()));
    }
    // Numbers after "pivot" all land in this list, so one too many is refused just like one too
    // few.
    if (to == &pivot) {
        if (pivot.size() != 2) return std::nullopt;
        words.pivot = vec2(pivot[0], pivot[1]);
    }
    return words;
}

/// Where a named side or corner is, as a part of the room.
std::optional<vec2> PointOf(const std::string& rule) {
    vec2 point(0.5f);
    if (rule == "center") return point;
    // Up or down comes first: "top-left" gives (0, 1) and "top" alone (0.5, 1), while "left-top"
    // is refused.
    const size_t dash = rule.find('-');
    std::string side = rule.substr(0, dash);
    if (side == "top" || side == "bottom") {
        point.y = side == "top" ? 1 : 0;
        if (dash == std::string::npos) return point;
        side = rule.substr(dash + 1);
    } else if (dash != std::string::npos) {
        return std::nullopt;
    }
    if (side != "left" && side != "right") return std::nullopt;
    point.x = side == "right" ? 1 : 0;
    return point;
}

/// Distances count inwards from a side, and to the right or up from the middle.
vec2 Inwards(vec2 point, vec2 distance) {
    // From "top-right" the distance (30, 30) becomes (-30, -30); at 0 or 0.5 a coordinate keeps
    // its sign.
    return {point.x == 1 ? -distance.x : distance.x, point.y == 1 ? -distance.y : distance.y};
}

Margins AllSides(float room) { return {room, room, room, room}; }

/// From [sides, up and down] or [left, bottom, right, top].
std::optional<Margins> MarginsOf(std::span<const float> numbers) {
    if (numbers.size() == 2) return Margins{numbers[0], numbers[1], numbers[0], numbers[1]};
    if (numbers.size() == 4) return Margins{numbers[0], numbers[1], numbers[2], numbers[3]};
    return std::nullopt;
}

// Both anchors lie on one point, so the size delta is the whole size; with two numbers the present
// one is kept. "bottom 0 40 600 140" gets its anchors and pivot at (0.5, 0), which puts the middle
// of its lower edge 40 above that of the room.
bool PlaceAtPoint(Rectangle& place, const Words& words, vec2 point) {
    if (words.Count() != 2 && words.Count() != 4) return false;
    const vec2 size = words.Count() == 4 ? vec2(words[2], words[3]) : place.SizeDelta();
    place.SetAnchors(point, point);
    place.SetPivot(words.pivot.value_or(point));
    place.SetSizeDelta(size);
    place.SetAnchoredPosition(Inwards(point, {words[0], words[1]}));
    return true;
}

// The caller makes sure that firstMargin isn't beyond the end of the numbers, as subspan requires.
// No margin or a single one counts for all sides; three, or more than four, are refused.
bool PlaceInPart(Rectangle& place, const Words& words, vec2 from, vec2 to, size_t firstMargin) {
    const auto numbers = std::span(words.numbers).subspan(firstMargin);
    const auto margins = numbers.size() < 2 ? AllSides(words[firstMargin]) : MarginsOf(numbers);
    if (!margins) return false;
    place.SetAnchors(from, to);
    place.SetPivot(words.pivot.value_or(vec2(0.5f)));
    // The pivot has to be set by now, because SetOffsets works out the position from it.
    place.SetOffsets(margins->LowerLeft(), -vec2(margins->right, margins->top));
    return true;
}

/// A band along one side or through the middle: distance, thickness and a margin at its ends.
bool PlaceBand(Rectangle& place, const Words& words, const std::string& side) {
    if (words.Count() < 2 || words.Count() > 4) return false;
    const bool isUpright = side == "left" || side == "right" || side == "y";
    const int along = isUpright ? 1 : 0, across = 1 - along;
    vec2 from(0), to(1), pivot(0.5f);
    // Both anchors share this coordinate, so the size delta across the band is its thickness.
    from[across] = to[across] = side == "x" || side == "y" ? 0.5f : side == "top" || side == "right" ? 1 : 0;
    pivot[across] = from[across];
    const float before = words[2], after = words.Count() == 4 ? words[3] : before;
    vec2 size(0), position(0);
    size[across] = words[1];
    size[along] = -before - after;
    pivot = words.pivot.value_or(pivot);
    position[across] = from[across] == 1 ? -words[0] : words[0];
    // Keeps the ends at their margins whatever the pivot is. "fill-top 30 120 20 40" has the size
    // delta -60 along the band and the position 20 - 0.5 * 60 = -10; in a room 1080 wide it
    // reaches from 20 to 1040.
    position[along] = before + pivot[along] * size[along];
    place.SetAnchors(from, to);
    place.SetPivot(pivot);
    place.SetSizeDelta(size);
    place.SetAnchoredPosition(position);
    return true;
}

// The counts are checked before the first setter is called, so a refused text leaves anchors,
// pivot, size and position as they were.
bool Read(Rectangle& place, const Words& words) {
    if (words.rule == "size") {
        if (words.Count() != 2) return false;
        place.SetAnchors(vec2(0.5f), vec2(0.5f));
        place.SetPivot(words.pivot.value_or(vec2(0.5f)));
        place.SetSizeDelta({words[0], words[1]});
        return true;
    }
    if (words.rule == "fill") return PlaceInPart(place, words, vec2(0), vec2(1), 0);
    if (words.rule == "part")
        return words.Count() >= 4 && PlaceInPart(place, words, {words[0], words[1]}, {words[2], words[3]}, 4);
    if (words.rule.starts_with("fill-")) {
        const std::string side = words.rule.substr(5);
        for (const char* known : {"top", "bottom", "left", "right", "x", "y"})
            if (side == known) return PlaceBand(place, words, side);
        return false;
    }
    const auto point = PointOf(words.rule);
    return point && PlaceAtPoint(place, words, *point);
}

void ReadPlace(Object& object, const Json& json, FieldReader& reader) {
    const auto words = Split(json.Text());
    if (!words || !Read(Rectangle::Of(object), *words))
        reader.Report(json,
                      "a place looks like \"bottom 0 40 600 140\", \"top-left 30 30 200 100\", "
                      "\"fill 20\" or \"fill-top 0 120\"");
}

// The initializer is here for its side effect: it hands over ReadPlace during static
// initialization.
const bool isRegistered = (SetPlaceReader(ReadPlace), true);

}  // namespace

// A wrong count is reported and leaves the field at its old value.
void FieldTraits<Margins>::Read(Margins& field, const Json& json, FieldReader& reader) {
    std::vector<float> numbers;
    for (const Json& item : json.Items()) numbers.push_back(static_cast<float>(item.Double()));
    const auto margins = json.IsNumber() ? AllSides(static_cast<float>(json.Double())) : MarginsOf(numbers);
    if (margins)
        field = *margins;
    else
        reader.Report(json, "one number, [sides, up and down] or [left, bottom, right, top] belongs here");
}

// Writes the long form, in the order in which Read takes four numbers.
Json FieldTraits<Margins>::Write(const Margins& field) {
    return Json::List({field.left, field.bottom, field.right, field.top});
}

}  // namespace engine
