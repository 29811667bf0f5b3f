#pragma once

// The records of an old savegame, one behind the other as they lie in its bytes: classes with their members,
// arrays, texts. They refer to each other by number; ReadObjectGraph puts them together.

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Files.h"
#include "engine/Json.h"

namespace velmora::savegame {

/// These bytes come from disks and servers, so all that is read of them is counted: a few of them can stand
/// for much more.
inline constexpr int kMostValues = 200'000;
inline constexpr int kDeepest = 60;

/// Ends the reading, wherever it is.
struct Damaged {};

/// A plain value, or the number of the object that stands there.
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
