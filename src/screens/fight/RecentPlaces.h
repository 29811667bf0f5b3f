#pragma once

// Where something has just happened on the screen: a number has appeared, a finger has tapped.

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/Platform.h"
#include "engine/ui/Canvas.h"

namespace velmora::ui {

class RecentPlaces {
public:
    /// How far it reaches to each side, in reference units, and for how many seconds.
    RecentPlaces(engine::vec2 reach, double lasts) : reach(reach), lasts(lasts) {}

    bool AreNear(engine::vec2 pixel) const {
        const double now = engine::TheClock().SinceStart();
        const engine::vec2 room = reach * engine::Canvas::ScaleFactor();
        return std::ranges::any_of(places, [&](const Place& other) {
            return now - other.time < lasts && std::abs(pixel.x - other.pixel.x) < room.x &&
                   std::abs(pixel.y - other.pixel.y) < room.y;
        });
    }
    void Add(engine::vec2 pixel) {
        places[next] = {pixel, engine::TheClock().SinceStart()};
        next = (next + 1) % places.size();
    }

private:
    struct Place {
        engine::vec2 pixel{0};
        double time = -1e9;
    };

    engine::vec2 reach;
    double lasts;
    std::array<Place, 16> places;
    size_t next = 0;
};

}  // namespace velmora::ui
