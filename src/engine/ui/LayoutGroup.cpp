/*
 * Arranges children in a line or a grid. ContentSize tells how much room they need with the
 * padding, and Arrange places them in the area that the group got. A line measures its children
 * with SizeOf in both, so that the two agree. Index 0 is x and 1 is y, which grows upwards, so
 * columns and grid rows are counted down from the top.
 */
#include "engine/ui/LayoutGroup.h"

#include <algorithm>

#include "engine/Numbers.h"

namespace engine {

REGISTER_COMPONENT(HorizontalGroup);
REGISTER_COMPONENT(VerticalGroup);
REGISTER_COMPONENT(GridGroup);

vec2 LineGroup::SizeOf(const Rectangle& child, vec2 room) const {
    const int across = 1 - along;
    vec2 offered(0);
    // The side along the line stays 0, which means that it isn't given.
    offered[across] = room[across];
    vec2 size = child.WantedSize(offered);
    if (stretch && room[across] > 0 && !(across == 0 ? child.FitWidth : child.FitHeight)) {
        size[across] = room[across];
        // A stretched width can change the height that the content needs, so it is asked again.
        if (across == 0 && child.FitHeight) size.y = child.ContentSize({size.x, 0}).y;
    }
    return size;
}

vec2 LineGroup::ContentSize(vec2 offered) const {
    const vec2 room = glm::max(offered - padding.Sum(), vec2(0));
    vec2 needed(0);
    int count = 0;
    ForEachPlaced([&](const Rectangle& child) {
        const vec2 size = SizeOf(child, room);
        needed[along] += size[along];
        needed[1 - along] = std::max(needed[1 - along], size[1 - along]);
        ++count;
    });
    needed[along] += spacing * static_cast<float>(std::max(count - 1, 0));
    return needed + padding.Sum();
}

void LineGroup::Arrange() {
    const Rect area = Place().Area();
    const vec2 from = area.from + padding.LowerLeft();
    const vec2 room = glm::max(area.Size() - padding.Sum(), vec2(0));
    float weights = 0;
    // Starts one gap short, since each child adds one: three of 100 with a spacing of 10 use 320.
    float used = -spacing;
    ForEachPlaced([&](const Rectangle& child) {
        used += SizeOf(child, room)[along] + spacing;
        weights += child.Weight;
    });
    const float left = room[along] - used;
    // Weights share only room that is left over; when the children overflow, none shrinks.
    const float forWeight = weights > 0 ? std::max(left, 0.0f) / weights : 0;
    const vec2 before(RoomBefore(horizontal), RoomBefore(vertical));

    // Rows go to the right, columns down.
    float at = weights > 0 ? 0 : left * (along == 0 ? before.x : 1 - before.y);
    ForEachPlaced([&](Rectangle& child) {
        vec2 size = SizeOf(child, room);
        size[along] += forWeight * child.Weight;
        vec2 lowerLeft = (room - size) * before;
        // In a room 300 high, a first child of 100 gets its lower edge at 200.
        lowerLeft[along] = along == 0 ? at : room.y - at - size.y;
        child.PlaceByGroup(from + lowerLeft, size);
        at += size[along] + spacing;
    });
}

int GridGroup::ColumnsIn(float width) const {
    if (columns > 0) return columns;
    const float step = cellSize.x + spacing.x;
    // The last column needs no gap after it, so one is added to the width: 320 holds (320 + 10) /
    // 110 = 3 cells of 100.
    return step > 0 ? std::max(ToInteger<int>((width + spacing.x) / step), 1) : 1;
}

vec2 GridGroup::ContentSize(vec2 offered) const {
    int count = 0;
    ForEachPlaced([&](const Rectangle&) { ++count; });
    const float inside = offered.x - padding.Sum().x;
    // Without a given width or fixed columns, all go in one row. At least 1, as it is a divisor
    // below.
    const int across = offered.x > 0 ? ColumnsIn(inside) : columns > 0 ? columns : std::max(count, 1);
    // Rows are rounded up: 7 children in 3 columns need (7 + 2) / 3 = 3.
    const vec2 cells(std::min(count, across), (count + across - 1) / across);
    // Without children this would be minus one spacing, hence the limit at 0.
    return glm::max(cells * (cellSize + spacing) - spacing, vec2(0)) + padding.Sum();
}

void GridGroup::Arrange() {
    const Rect area = Place().Area();
    const vec2 needed = ContentSize(area.Size());
    const vec2 step = cellSize + spacing;
    const int across = ColumnsIn(area.Size().x - padding.Sum().x);
    const vec2 free = (area.Size() - needed) * vec2(RoomBefore(horizontal), 1 - RoomBefore(vertical));
    const vec2 corner(area.from.x + padding.left + free.x, area.to.y - padding.top - free.y);
    int index = 0;
    ForEachPlaced([&](Rectangle& child) {
        const vec2 cell(index % across, index / across);
        ++index;
        // The corner is the upper left one, but a child is placed by its lower left.
        child.PlaceByGroup({corner.x + cell.x * step.x, corner.y - cell.y * step.y - cellSize.y}, cellSize);
    });
}

}  // namespace engine
