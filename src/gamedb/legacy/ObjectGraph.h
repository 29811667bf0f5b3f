#pragma once

// Savegames from before there was a database are object graphs in a binary form: each object names its class
// and its members, and refers to others by number. They are converted to plain JSON, without creating any of
// these objects. The records in rules/legacy then read the members that they know:
//
//     an object            { "class": "velmora.ShipManager+SaveData_v02", "PropertyLevels": ... }
//     a dictionary         [[key, value], ...]
//     a list, an array     [...]
//     a date               { "ticks": 638000000000000000 }
//     an enumeration       its number

#include <optional>

#include "engine/Files.h"
#include "engine/Json.h"

namespace velmora::savegame {

/// None when the bytes are no such graph, or larger than any savegame ever was.
std::optional<engine::Json> ReadObjectGraph(engine::ByteView bytes);

}  // namespace velmora::savegame
