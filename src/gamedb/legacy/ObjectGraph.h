#pragma once

// Savegames from before there was a database are object graphs in a binary form: each object names its class
// and its members, and refers to others by number. Nothing of such a file becomes an object here. It is read
// into plain JSON, from which the savegame's own records take what they know:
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

/// None when the bytes are something else, or more than any savegame ever was.
std::optional<engine::Json> ReadObjectGraph(engine::ByteView bytes);

}  // namespace velmora::savegame
