#pragma once

// The records of an old savegame, in the order in which they are stored: classes with their members, arrays,
// texts. They refer to each other by number; ReadObjectGraph puts them together.

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Files.h"
#include "engine/Json.h"

namespace velmora::savegame {

/// Limits for the number of values and their nesting. The files can't be trusted, and a few bytes can
/// describe a huge number of values.
inline constexpr int kMostValues = 200'000;
inline constexpr int kDeepest = 60;

/// Thrown when the bytes are no valid savegame.
struct Damaged {};

/// A plain value, or the number of an object that it refers to.
struct Value {
    engine::Json plain;
    std::optional<int32_t> object;
};

struct Node {
    struct Class;
    std::shared_ptr<const Class> shape;  // none: an array
    std::vector<Value> values;

    /// The value of that member, or none.
    const Value* Find(std::string_view member) const;
};

struct ObjectRecords {
    int32_t root = 0;
    std::map<int32_t, Node> nodes;
    std::map<int32_t, std::string> texts;
};

/// Throws Damaged.
ObjectRecords ReadObjectRecords(engine::ByteView bytes);

/// What objects of one class have in common.
struct Node::Class {
    std::string name;
    std::vector<std::string> members;
};

}  // namespace velmora::savegame
