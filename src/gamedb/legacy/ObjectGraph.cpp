#include "gamedb/legacy/ObjectGraph.h"

#include <bit>
#include <cstring>
#include <map>
#include <memory>
#include <string>
#include <vector>

using engine::Json;

namespace velmora::savegame {

namespace {

// These bytes come from disks and servers. A graph can also refer to one object again and again, so what it
// unfolds to is counted, too.
constexpr size_t kLargestFile = 4 << 20;
constexpr int kMostValues = 200'000;
constexpr int kDeepest = 60;

/// Ends the reading, wherever it is.
struct Damaged {};

enum class Record : uint8_t {
    Header = 0,
    ClassWithId = 1,
    SystemClassWithMembers = 2,
    ClassWithMembers = 3,
    SystemClassWithMembersAndTypes = 4,
    ClassWithMembersAndTypes = 5,
    String = 6,
    Array = 7,
    PrimitiveTyped = 8,
    Reference = 9,
    Null = 10,
    End = 11,
    Library = 12,
    Nulls256 = 13,
    Nulls = 14,
    PrimitiveArray = 15,
    ObjectArray = 16,
    StringArray = 17,
};

enum class Primitive : uint8_t {
    Boolean = 1,
    Byte = 2,
    Char = 3,
    Decimal = 5,
    Double = 6,
    Int16 = 7,
    Int32 = 8,
    Int64 = 9,
    SByte = 10,
    Single = 11,
    TimeSpan = 12,
    DateTime = 13,
    UInt16 = 14,
    UInt32 = 15,
    UInt64 = 16,
    Null = 17,
    String = 18,
};

enum class MemberType : uint8_t {
    Primitive,
    String,
    Object,
    SystemClass,
    Class,
    ObjectArray,
    StringArray,
    PrimitiveArray,
};

struct Member {
    std::string name;
    MemberType type = MemberType::Object;
    Primitive primitive = Primitive::Null;
};

struct ClassShape {
    std::string name;
    std::vector<Member> members;
};

/// A plain value, or the number of the object that stands there.
struct Value {
    Json plain;
    std::optional<int32_t> object;
};

struct Node {
    std::shared_ptr<const ClassShape> shape;  // none: an array
    std::vector<Value> values;
};

class GraphReader {
public:
    explicit GraphReader(engine::ByteView bytes) : rest(bytes) {}

    Json Read() {
        if (Take<Record>() != Record::Header) throw Damaged();
        const int32_t root = Take<int32_t>();
        Take<int32_t>();
        if (Take<int32_t>() != 1 || Take<int32_t>() != 0) throw Damaged();  // the form's version
        while (ReadItem(0).kind != Item::End) {
        }
        return Unfold({{}, root}, 0);
    }

private:
    /// What one record says.
    struct Item {
        enum Kind { One, SeveralNulls, End } kind = One;
        Value value;
        int32_t nulls = 0;
    };

    template <class T>
    T Take() {
        if (rest.size() < sizeof(T)) throw Damaged();
        T value;
        std::memcpy(&value, rest.data(), sizeof value);
        rest = rest.subspan(sizeof value);
        return value;
    }

    std::string TakeText() {
        size_t length = 0;
        for (int shift = 0;; shift += 7) {
            const auto byte = Take<uint8_t>();
            if (shift > 28) throw Damaged();
            length |= static_cast<size_t>(byte & 0x7f) << shift;
            if (byte < 0x80) break;
        }
        if (length > rest.size()) throw Damaged();
        std::string text(reinterpret_cast<const char*>(rest.data()), length);
        rest = rest.subspan(length);
        return text;
    }

    /// Each entry takes a byte at least; runs of nulls, which don't, are counted as they unfold.
    int32_t TakeCount() {
        const auto count = Take<int32_t>();
        if (count < 0 || count > kMostValues) throw Damaged();
        return count;
    }
    void CountValues(int32_t count) {
        valuesLeft -= count;
        if (valuesLeft < 0) throw Damaged();
    }

    Json TakePrimitive(Primitive type) {
        switch (type) {
            case Primitive::Boolean:
                return Take<uint8_t>() != 0;
            case Primitive::Byte:
                return int{Take<uint8_t>()};
            case Primitive::SByte:
                return int{Take<int8_t>()};
            case Primitive::Int16:
                return int{Take<int16_t>()};
            case Primitive::UInt16:
                return int{Take<uint16_t>()};
            case Primitive::Int32:
                return Take<int32_t>();
            case Primitive::UInt32:
                return int64_t{Take<uint32_t>()};
            case Primitive::Int64:
            case Primitive::UInt64:
            case Primitive::TimeSpan:
                return Take<int64_t>();
            case Primitive::Single:
                return double{Take<float>()};
            case Primitive::Double:
                return Take<double>();
            case Primitive::DateTime:
                // The two highest bits say in which zone.
                return Json::Object({{"ticks", Take<int64_t>() & 0x3fff'ffff'ffff'ffff}});
            case Primitive::Char: {
                const size_t length = std::max(1, std::countl_one(rest.empty() ? uint8_t{0} : rest[0]));
                std::string letter;
                for (size_t i = 0; i < length; ++i) letter += static_cast<char>(Take<uint8_t>());
                return letter;
            }
            case Primitive::Decimal:
            case Primitive::String:
                return TakeText();
            case Primitive::Null:
                return {};
        }
        throw Damaged();
    }

    Item ReadItem(int depth) {
        if (depth > kDeepest) throw Damaged();
        switch (const auto record = Take<Record>()) {
            case Record::Library:
                Take<int32_t>(), TakeText();
                return ReadItem(depth + 1);
            case Record::ClassWithId:
            case Record::SystemClassWithMembers:
            case Record::ClassWithMembers:
            case Record::SystemClassWithMembersAndTypes:
            case Record::ClassWithMembersAndTypes:
                return {Item::One, ReadObject(record, depth)};
            case Record::Array:
            case Record::PrimitiveArray:
            case Record::ObjectArray:
            case Record::StringArray:
                return {Item::One, ReadArray(record, depth)};
            case Record::String: {
                const auto id = Take<int32_t>();
                texts[id] = TakeText();
                return {Item::One, {texts[id], {}}};
            }
            case Record::PrimitiveTyped:
                return {Item::One, {TakePrimitive(Take<Primitive>()), {}}};
            case Record::Reference:
                return {Item::One, {{}, Take<int32_t>()}};
            case Record::Null:
                return {};
            case Record::Nulls256:
                return {Item::SeveralNulls, {}, Take<uint8_t>()};
            case Record::Nulls:
                return {Item::SeveralNulls, {}, TakeCount()};
            case Record::End:
                return {Item::End};
            case Record::Header:
                break;
        }
        throw Damaged();
    }

    Value ReadObject(Record record, int depth) {
        const auto id = Take<int32_t>();
        std::shared_ptr<const ClassShape> shape;
        if (record == Record::ClassWithId) {
            const auto known = shapes.find(Take<int32_t>());
            if (known == shapes.end()) throw Damaged();
            shape = known->second;
        } else {
            shape = ReadShape(record);
        }
        shapes[id] = shape;
        Node node{shape, {}};
        for (const Member& member : shape->members)
            node.values.push_back(member.type == MemberType::Primitive
                                      ? Value{TakePrimitive(member.primitive), {}}
                                      : ReadMember(depth));
        return Keep(id, std::move(node));
    }

    std::shared_ptr<const ClassShape> ReadShape(Record record) {
        auto shape = std::make_shared<ClassShape>();
        shape->name = TakeText();
        const int32_t count = TakeCount();
        CountValues(count);
        for (int32_t i = 0; i < count; ++i) shape->members.push_back({PlainName(TakeText())});
        if (record == Record::ClassWithMembersAndTypes || record == Record::SystemClassWithMembersAndTypes) {
            for (Member& member : shape->members) member.type = Take<MemberType>();
            for (Member& member : shape->members) member.primitive = ReadTypeDetails(member.type);
        }
        if (record == Record::ClassWithMembersAndTypes || record == Record::ClassWithMembers)
            Take<int32_t>();  // its library
        return shape;
    }

    Primitive ReadTypeDetails(MemberType type) {
        if (type == MemberType::Primitive || type == MemberType::PrimitiveArray) return Take<Primitive>();
        if (type == MemberType::SystemClass || type == MemberType::Class) TakeText();
        if (type == MemberType::Class) Take<int32_t>();
        if (type > MemberType::PrimitiveArray) throw Damaged();
        return Primitive::Null;
    }

    /// "ISaveGameData+saveGameTimestamp" belongs to a base class, "<Data>k__BackingField" to a property.
    static std::string PlainName(std::string name) {
        name.erase(0, name.rfind('+') + 1);
        if (name.starts_with('<')) name = name.substr(1, name.find('>') - 1);
        return name;
    }

    Value ReadMember(int depth) {
        const Item item = ReadItem(depth + 1);
        if (item.kind != Item::One) throw Damaged();
        return item.value;
    }

    Value ReadArray(Record record, int depth) {
        const auto id = Take<int32_t>();
        int32_t count = 0;
        auto type = MemberType::Object;
        auto primitive = Primitive::Null;
        if (record == Record::Array) {
            const auto shape = Take<uint8_t>();
            if (shape > 1 || Take<int32_t>() != 1) throw Damaged();  // one dimension, from 0 on
            count = TakeCount();
            type = Take<MemberType>();
            primitive = ReadTypeDetails(type);
        } else {
            count = TakeCount();
            if (record == Record::PrimitiveArray) type = MemberType::Primitive, primitive = Take<Primitive>();
        }
        CountValues(count);
        Node node;
        while (std::ssize(node.values) < count) {
            if (type == MemberType::Primitive) {
                node.values.push_back({TakePrimitive(primitive), {}});
                continue;
            }
            const Item item = ReadItem(depth + 1);
            if (item.kind == Item::End) throw Damaged();
            if (item.kind == Item::One)
                node.values.push_back(item.value);
            else if (item.nulls < 1 || item.nulls > count - std::ssize(node.values))
                throw Damaged();
            else
                node.values.resize(node.values.size() + item.nulls);
        }
        return Keep(id, std::move(node));
    }

    Value Keep(int32_t id, Node node) {
        nodes[id] = std::move(node);
        return {{}, id};
    }

    // ---- from numbers to what they stand for ----

    Json Unfold(const Value& value, int depth) {
        CountUnfolded();
        if (!value.object) return value.plain;
        if (depth > kDeepest) throw Damaged();
        if (const auto text = texts.find(*value.object); text != texts.end()) return text->second;
        const auto found = nodes.find(*value.object);
        if (found == nodes.end()) throw Damaged();
        const Node& node = found->second;
        if (!node.shape) return List(node, node.values.size(), depth);

        const std::string& name = node.shape->name;
        if (const Value* number = Find(node, "value__")) return Unfold(*number, depth + 1);
        if (name.starts_with("System.Collections.Generic.List`")) return UnfoldList(node, depth);
        if (name.starts_with("System.Collections.Generic.Dictionary`")) return UnfoldDictionary(node, depth);
        Json object = Json::Object({{"class", name}});
        for (size_t i = 0; i < node.values.size(); ++i)
            object.Set(node.shape->members[i].name, Unfold(node.values[i], depth + 1));
        return object;
    }

    void CountUnfolded() {
        if (++unfolded > kMostValues) throw Damaged();
    }

    Json List(const Node& array, size_t count, int depth) {
        Json list = Json::List();
        for (size_t i = 0; i < count; ++i) list.Add(Unfold(array.values[i], depth + 1));
        return list;
    }

    /// The array behind a list has room for more than the list holds.
    Json UnfoldList(const Node& node, int depth) {
        const Node* array = FindArray(node, "_items");
        const Value* size = Find(node, "_size");
        const int64_t count = size ? size->plain.Long(-1) : -1;
        if (!array || count < 0 || count > std::ssize(array->values)) throw Damaged();
        return List(*array, static_cast<size_t>(count), depth);
    }

    Json UnfoldDictionary(const Node& node, int depth) {
        Json list = Json::List();
        const Node* pairs = FindArray(node, "KeyValuePairs");
        if (!pairs) return list;  // an empty one has none
        for (const Value& pair : pairs->values) {
            const auto found = pair.object ? nodes.find(*pair.object) : nodes.end();
            const Value* key = found == nodes.end() ? nullptr : Find(found->second, "key");
            const Value* value = key ? Find(found->second, "value") : nullptr;
            if (!value) throw Damaged();
            list.Add(Json::List({Unfold(*key, depth + 1), Unfold(*value, depth + 1)}));
        }
        return list;
    }

    static const Value* Find(const Node& node, std::string_view member) {
        if (!node.shape) return nullptr;
        for (size_t i = 0; i < node.values.size(); ++i)
            if (node.shape->members[i].name == member) return &node.values[i];
        return nullptr;
    }
    const Node* FindArray(const Node& node, std::string_view member) const {
        const Value* value = Find(node, member);
        const auto found = value && value->object ? nodes.find(*value->object) : nodes.end();
        return found == nodes.end() || found->second.shape ? nullptr : &found->second;
    }

    engine::ByteView rest;
    int32_t valuesLeft = kMostValues;
    int unfolded = 0;
    std::map<int32_t, std::shared_ptr<const ClassShape>> shapes;
    std::map<int32_t, Node> nodes;
    std::map<int32_t, std::string> texts;
};

}  // namespace

std::optional<Json> ReadObjectGraph(engine::ByteView bytes) {
    if (bytes.size() > kLargestFile) return std::nullopt;
    try {
        return GraphReader(bytes).Read();
    } catch (const Damaged&) {
        return std::nullopt;
    }
}

}  // namespace velmora::savegame
