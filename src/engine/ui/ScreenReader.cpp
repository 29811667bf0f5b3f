/*
 * Walks the visible rectangles of the canvases to find out which texts show and which controls a
 * finger would hit at this moment. The public methods pass a visitor to VisitShown, which ends the
 * walk as soon as the visitor returns true. For a text it is enough to be reached by this walk; a
 * control also has to be what a ray through its middle meets first.
 */
#include "engine/ui/ScreenReader.h"

#include "engine/Utf8.h"
#include "engine/ui/AlphaGroup.h"
#include "engine/ui/Button.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Text.h"

namespace engine {

namespace {

/// Visits all visible rectangles, from the lowest canvas to the highest, until `visit` returns true.
template <class F>
bool VisitShown(const Object& object, F&& visit) {
    // This test and the next two leave out the object together with everything below it.
    if (!object.IsActive() || object.IsDestroyed()) return false;
    const Rectangle* place = Rectangle::Find(&object);
    if (!place) return false;
    if (const AlphaGroup* group = place->Alpha(); group && group->Alpha() <= 0) return false;
    if (visit(*place)) return true;
    for (const auto& child : object.Children())
        if (VisitShown(*child, visit)) return true;
    return false;
}

template <class F>
bool VisitShown(F&& visit) {
    for (const Canvas* canvas : Canvas::All())
        if (VisitShown(canvas->Owner(), visit)) return true;
    return false;
}

// Steps of the path have to match as a whole: "Menu/Play" fits "Main/Menu/Play" but not
// "Main/SubMenu/Play". The name is compared first, which saves building the full path of objects
// that can't match.
bool EndsWithPath(const Object& object, std::string_view path) {
    if (!path.ends_with(object.Name())) return false;
    const std::string whole = object.FullPath();
    return whole.ends_with(path) &&
           (whole.size() == path.size() || whole[whole.size() - path.size() - 1] == '/');
}

std::optional<vec2> TappablePoint(const Rectangle& place) {
    const vec2 middle = place.OnScreen().Center();
    const vec2 screen = Canvas::ScreenSize();
    if (!Rect{vec2(0), screen}.Contains(middle)) return std::nullopt;
    const auto hits = Interface::RayCast(middle);
    if (hits.empty()) return std::nullopt;
    // A finger may hit a child of this place, or the control to which this place belongs.
    const Object& met = *hits.front();
    const TouchControl* control = met.GetInParents<TouchControl>();
    const bool isMet = met.IsBelow(place.Owner()) || (control && place.Owner().IsBelow(control->Owner()));
    if (!isMet || !control || !control->CanUse()) return std::nullopt;
    // While IsSecondTap holds for this point, the control counts as not tappable.
    return Interface::IsSecondTap(middle) ? std::nullopt : std::optional(middle);
}

// Built from the letters of the layout instead of the authored text.
std::string PlainText(const Text& text) {
    std::string plain;
    for (const TextLayout::Letter& letter : text.Letters().letters) AppendCharacter(plain, letter.letter);
    return plain;
}

}  // namespace

std::optional<vec2> ScreenReader::FindControl(std::string_view path) {
    std::optional<vec2> found;
    VisitShown([&](const Rectangle& place) {
        // A match that can't be tapped leaves this empty, so the search goes on to other objects
        // whose path ends alike.
        if (EndsWithPath(place.Owner(), path)) found = TappablePoint(place);
        return found.has_value();
    });
    return found;
}

bool ScreenReader::Shows(std::string_view wanted) {
    return VisitShown([&](const Rectangle& place) {
        const Text* text = place.Owner().Get<Text>();
        // The wanted text has to lie within a single Text; an empty one is found in the first that
        // is active.
        return text && text->IsActive() && PlainText(*text).find(wanted) != std::string::npos;
    });
}

std::string ScreenReader::Describe() {
    std::string lines;
    VisitShown([&](const Rectangle& place) {
        const Object& object = place.Owner();
        const Text* text = object.Get<Text>();
        if (text && text->IsActive() && !text->GetText().empty()) lines += "\"" + PlainText(*text) + "\"\n";
        // The full path written here can be passed to FindControl as it stands.
        if (object.Get<Button>() && TappablePoint(place)) lines += object.FullPath() + "\n";
        // Never ends the walk early, so that the list is complete.
        return false;
    });
    return lines;
}

}  // namespace engine
