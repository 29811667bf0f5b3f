/*
 * Turns the bytes of an old savegame into one nested JSON value, in two passes. ReadObjectRecords
 * first collects objects, arrays and texts by number; GraphBuilder then starts at the root and
 * puts the content in place of each number. Because of this split, an object can refer to one that
 * is stored after it. Both passes throw Damaged, which ReadObjectGraph turns into an empty result.
 */
#include "gamedb/legacy/ObjectGraph.h"

#include "gamedb/legacy/ObjectRecords.h"

using engine::Json;

namespace velmora::savegame {

namespace {

constexpr size_t kLargestFile = 4 << 20, kMostText = 2 * kLargestFile;

/// Replaces each reference by the object that it refers to. A small file can refer to one object many times,
/// so the size of the result is limited, too.
class GraphBuilder {
public:
    explicit GraphBuilder(const ObjectRecords& records) : records(records) {}
    Json Build() { return Unfold({{}, records.root}, 0); }

private:
    Json Unfold(const Value& value, int depth) {
        CountUnfolded();
        if (!value.object) return value.plain;
        // Recursion follows the references, so this limit also ends a cycle: an object that
        // contains itself fails here instead of exhausting the stack.
        if (depth > kDeepest) throw Damaged();
        if (const auto text = records.texts.find(*value.object); text != records.texts.end())
            return Counted(text->second);
        const auto found = records.nodes.find(*value.object);
        if (found == records.nodes.end()) throw Damaged();
        const Node& node = found->second;
        if (!node.shape) return List(node, node.values.size(), depth);

        const std::string& name = node.shape->name;
        // An enumeration is stored as an object with this member; its number replaces the whole
        // object.
        if (const Value* number = node.Find("value__")) return Unfold(*number, depth + 1);
        if (name.starts_with("System.Collections.Generic.List`")) return UnfoldList(node, depth);
        if (name.starts_with("System.Collections.Generic.Dictionary`")) return UnfoldDictionary(node, depth);
        Json object = Json::Object({{"class", Counted(name)}});
        for (size_t i = 0; i < node.values.size(); ++i)
            object.Set(Counted(node.shape->members[i]), Unfold(node.values[i], depth + 1));
        return object;
    }

    // Counts a shared object again at each place where it appears. An array of 1,000 references to
    // one array of 1,000 numbers takes about 2,000 stored values, but would unfold to 1,001,001.
    void CountUnfolded() {
        if (++unfolded > kMostValues) throw Damaged();
    }
    // Returns its argument, so that it can wrap a text right where it is copied into the result.
    // Class and member names count for each object, since the JSON repeats them.
    const std::string& Counted(const std::string& text) {
        unfoldedText += text.size();
        if (unfoldedText > kMostText) throw Damaged();
        return text;
    }

    Json List(const Node& array, size_t count, int depth) {
        Json list = Json::List();
        for (size_t i = 0; i < count; ++i) list.Add(Unfold(array.values[i], depth + 1));
        return list;
    }

    /// A list's array can be larger than the list: only the first _size items count.
    Json UnfoldList(const Node& node, int depth) {
        const Node* array = FindArray(node, "_items");
        const Value* size = node.Find("_size");
        // A missing _size becomes -1 and is refused. With a _size of 3, an array of 4 gives its
        // first three items; a _size of 5 is damage.
        const int64_t count = size ? size->plain.Long(-1) : -1;
        if (!array || count < 0 || count > std::ssize(array->values)) throw Damaged();
        return List(*array, static_cast<size_t>(count), depth);
    }

    Json UnfoldDictionary(const Node& node, int depth) {
        Json list = Json::List();
        const Node* pairs = FindArray(node, "KeyValuePairs");
        if (!pairs) return list;  // an empty one has none
        for (const Value& pair : pairs->values) {
            const auto found = pair.object ? records.nodes.find(*pair.object) : records.nodes.end();
            // Find returns null for an array, too, so the one check below covers a plain value, an
            // unknown number, an array, and a pair without key or value.
            const Value* key = found == records.nodes.end() ? nullptr : found->second.Find("key");
            const Value* value = key ? found->second.Find("value") : nullptr;
            if (!value) throw Damaged();
            list.Add(Json::List({Unfold(*key, depth + 1), Unfold(*value, depth + 1)}));
        }
        return list;
    }

    const Node* FindArray(const Node& node, std::string_view member) const {
        const Value* value = node.Find(member);
        const auto found = value && value->object ? records.nodes.find(*value->object) : records.nodes.end();
        return found == records.nodes.end() || found->second.shape ? nullptr : &found->second;
    }

    const ObjectRecords& records;
    int unfolded = 0;
    size_t unfoldedText = 0;
};

}  // namespace

std::optional<Json> ReadObjectGraph(engine::ByteView bytes) {
    if (bytes.size() > kLargestFile) return std::nullopt;
    try {
        // The builder only refers to the records. They are a temporary that lives until the end of
        // this statement, so Build has to be called within it.
        return GraphBuilder(ReadObjectRecords(bytes)).Build();
    } catch (const Damaged&) {
        return std::nullopt;
    }
}

}  // namespace velmora::savegame
