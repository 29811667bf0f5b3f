/*
 * Reads the binary records of an old savegame once, from front to back, into tables of objects and
 * texts by number. ReadItem looks at a record's first byte and passes it on to ReadObject or
 * ReadArray, which call ReadItem again for what they contain. Each finished object or array goes
 * into the table through Keep, and its container gets only the number. The order of the Take calls
 * is the file format itself: one call too many or too few shifts everything behind it. Bad input
 * of any kind ends in Damaged.
 */
#include "gamedb/legacy/ObjectRecords.h"

#include <algorithm>
#include <bit>
#include <cstring>

using engine::Json;

namespace velmora::savegame {

namespace {

// A later object of a known class takes few bytes but stands for as many values as the class has
// members, so their number is limited per class.
constexpr int32_t kMostMembers = 500;

// The first byte of each record. Take can produce a number that isn't listed here; ReadItem's
// switch then matches nothing and ends in Damaged.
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

// These are stored as bytes counting from 0, so the order must stay. PrimitiveArray has to remain
// the last one, since ReadTypeDetails refuses whatever is greater.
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

// The defaults suit classes that are stored without types: such a member is read as a complete
// record of its own.
struct Member {
    MemberType type = MemberType::Object;
    Primitive primitive = Primitive::Null;
};

/// A class. Only its first object in the file describes it; later ones refer to that object.
struct KnownClass {
    std::shared_ptr<const Node::Class> shape;
    std::vector<Member> members;
};

// Works on a view of the caller's bytes, which must outlive it. Read moves the result out, so a
// reader is good for one call.
class RecordReader {
public:
    explicit RecordReader(engine::ByteView bytes) : rest(bytes) {}

    ObjectRecords Read() {
        if (Take<Record>() != Record::Header) throw Damaged();
        records.root = Take<int32_t>();
        Take<int32_t>();
        if (Take<int32_t>() != 1 || Take<int32_t>() != 0) throw Damaged();  // the format's version
        // Objects at this level are already in the tables when ReadItem returns, so the item
        // itself can be dropped. A file that stops without an End record fails in Take.
        while (ReadItem(0).kind != Item::End) {
        }
        return std::move(records);
    }

private:
    /// The content of one record.
    struct Item {
        enum Kind { One, SeveralNulls, End } kind = One;
        Value value;
        int32_t nulls = 0;
    };

    template <class T>
    T Take() {
        if (rest.size() < sizeof(T)) throw Damaged();
        T value;
        // Copied rather than cast, since a number can start at any byte and needn't be aligned for
        // T.
        std::memcpy(&value, rest.data(), sizeof value);
        rest = rest.subspan(sizeof value);
        return value;
    }

    std::string TakeText() {
        size_t length = 0;
        // The length comes in groups of 7 bits, lowest first; a set high bit means that another
        // byte follows. The bytes 0xAC 0x02 give 44 + (2 << 7) = 300. A sixth byte is refused.
        for (int shift = 0;; shift += 7) {
            const auto byte = Take<uint8_t>();
            if (shift > 28) throw Damaged();
            length |= static_cast<size_t>(byte & 0x7f) << shift;
            if (byte < 0x80) break;
        }
        // Checked before the text is created, so a false length can't cause a huge allocation.
        if (length > rest.size()) throw Damaged();
        std::string text(reinterpret_cast<const char*>(rest.data()), length);
        rest = rest.subspan(length);
        return text;
    }

    /// The length of an array, or of a run of nulls within one.
    int32_t TakeCount() {
        const auto count = Take<int32_t>();
        // This limit also keeps the sum 1 + count in ReadArray from overflowing.
        if (count < 0 || count > kMostValues) throw Damaged();
        return count;
    }
    // Draws on one budget for the whole file. ReadObject and ReadArray call it before they read
    // their values, so an excessive count fails before memory is filled.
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
            // Only the ticks are kept, so a UTC and a local date with the same ticks give the same
            // JSON.
            case Primitive::DateTime:
                // The two highest bits tell UTC from local time.
                return Json::Object({{"ticks", Take<int64_t>() & 0x3fff'ffff'ffff'ffff}});
            case Primitive::Char: {
                // A character is stored as UTF-8 without a length. The leading one bits of its
                // first byte tell how many bytes it has: 0x41 has none and takes one byte, 0xC3
                // has two and takes two. At the end of the data the length is 1, so that Take
                // throws.
                const size_t length = std::max(1, std::countl_one(rest.empty() ? uint8_t{0} : rest[0]));
                std::string letter;
                for (size_t i = 0; i < length; ++i) letter += static_cast<char>(Take<uint8_t>());
                return letter;
            }
            // A decimal is stored as text and stays text, which keeps all its digits.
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
                // A library record is no value but precedes one, so the next record is returned in
                // its place. The increased depth limits a long run of them.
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
                CountValues(1);
                // The text is returned at once and also kept by its number, for later references
                // to it.
                records.texts[id] = TakeText();
                return {Item::One, {records.texts[id], {}}};
            }
            case Record::PrimitiveTyped:
                return {Item::One, {TakePrimitive(Take<Primitive>()), {}}};
            // The number isn't looked up here, since its object may follow later in the file.
            // GraphBuilder refuses numbers that don't exist.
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
        // This is a copy on purpose: reading the members can replace entries of the class table
        // while the loop below still goes through this member list.
        const KnownClass known = record == Record::ClassWithId ? Known(Take<int32_t>()) : ReadClass(record);
        // Registered before the members are read, because an object among them can already name
        // this one as the description of its class.
        classes[id] = known;
        CountValues(1 + static_cast<int32_t>(known.members.size()));
        Node node{known.shape, {}};
        for (const Member& member : known.members)
            node.values.push_back(member.type == MemberType::Primitive
                                      ? Value{TakePrimitive(member.primitive), {}}
                                      : ReadMember(depth));
        return Keep(id, std::move(node));
    }

    // The number is that of an earlier object of the class, not one of the class itself.
    const KnownClass& Known(int32_t id) const {
        const auto found = classes.find(id);
        if (found == classes.end()) throw Damaged();
        return found->second;
    }

    KnownClass ReadClass(Record record) {
        auto shape = std::make_shared<Node::Class>();
        shape->name = TakeText();
        const int32_t count = TakeCount();
        if (count > kMostMembers) throw Damaged();
        for (int32_t i = 0; i < count; ++i) shape->members.push_back(PlainName(TakeText()));
        std::vector<Member> members(count);
        if (record == Record::ClassWithMembersAndTypes || record == Record::SystemClassWithMembersAndTypes) {
            // All types are stored first and all their details after them, so this takes two
            // loops.
            for (Member& member : members) member.type = Take<MemberType>();
            for (Member& member : members) member.primitive = ReadTypeDetails(member.type);
        }
        if (record == Record::ClassWithMembersAndTypes || record == Record::ClassWithMembers)
            Take<int32_t>();  // the id of the class's library
        return {shape, members};
    }

    // Takes what follows a type: a primitive's kind, a class name, or a class name and library
    // number. The texts and numbers that aren't needed must still be taken to reach the next
    // detail.
    Primitive ReadTypeDetails(MemberType type) {
        if (type == MemberType::Primitive || type == MemberType::PrimitiveArray) return Take<Primitive>();
        if (type == MemberType::SystemClass || type == MemberType::Class) TakeText();
        if (type == MemberType::Class) Take<int32_t>();
        if (type > MemberType::PrimitiveArray) throw Damaged();
        return Primitive::Null;
    }

    /// "ISaveGameData+saveGameTimestamp" belongs to a base class, "<Data>k__BackingField" to a property.
    static std::string PlainName(std::string name) {
        // Without a plus sign, rfind gives npos, and npos + 1 is 0, so nothing is erased. In
        // "<Data>k__BackingField" the closing bracket is at 5, which leaves the 4 letters from
        // index 1.
        name.erase(0, name.rfind('+') + 1);
        if (name.starts_with('<')) name = name.substr(1, name.find('>') - 1);
        return name;
    }

    Value ReadMember(int depth) {
        const Item item = ReadItem(depth + 1);
        // A member needs exactly one value, so neither a run of nulls nor the end of the file may
        // stand here.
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
            if (shape > 1 || Take<int32_t>() != 1) throw Damaged();  // one dimension, starting at index 0
            count = TakeCount();
            type = Take<MemberType>();
            primitive = ReadTypeDetails(type);
        } else {
            count = TakeCount();
            if (record == Record::PrimitiveArray) type = MemberType::Primitive, primitive = Take<Primitive>();
        }
        CountValues(1 + count);
        Node node;
        while (std::ssize(node.values) < count) {
            // Primitive items lie side by side without a record byte, so ReadItem can't be used
            // for them.
            if (type == MemberType::Primitive) {
                node.values.push_back({TakePrimitive(primitive), {}});
                continue;
            }
            const Item item = ReadItem(depth + 1);
            if (item.kind == Item::End) throw Damaged();
            // One record can stand for several nulls. With 2 of 5 items read, a run of 3 fits and
            // a run of 4 is damage. An empty run is refused, as it would bring the loop no
            // further.
            if (item.kind == Item::One)
                node.values.push_back(item.value);
            else if (item.nulls < 1 || item.nulls > count - std::ssize(node.values))
                throw Damaged();
            else
                node.values.resize(node.values.size() + item.nulls);
        }
        return Keep(id, std::move(node));
    }

    // If a number occurs twice, the later node replaces the earlier one.
    Value Keep(int32_t id, Node node) {
        records.nodes[id] = std::move(node);
        return {{}, id};
    }

    engine::ByteView rest;
    int32_t valuesLeft = kMostValues;
    std::map<int32_t, KnownClass> classes;  // by the number of the object that described them
    ObjectRecords records;
};

}  // namespace

// Relies on values and member names having the same order and length, as ReadObject creates them.
// The pointer is valid as long as the node's values stay unchanged.
const Value* Node::Find(std::string_view member) const {
    if (!shape) return nullptr;
    const auto found = std::ranges::find(shape->members, member);
    return found == shape->members.end() ? nullptr : &values[found - shape->members.begin()];
}

ObjectRecords ReadObjectRecords(engine::ByteView bytes) { return RecordReader(bytes).Read(); }

}  // namespace velmora::savegame
