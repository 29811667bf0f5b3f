/*
 * Builds a tree of values in memory and turns it into the bytes of an old savegame. The static
 * methods shape the tree so that maps and lists look like the old game's own collection classes,
 * and Write() walks it breadth first: a nested object leaves a reference with a new id and joins a
 * queue, from which it is written later. Ids, the queue and the enumeration class described first
 * live in a Writer made for each call. WriteSavegame() then frames the bytes with their length and
 * a digest.
 */
#pragma once

// Writes savegames in the format of the game's first versions. It shares no code with the reader, so that a
// mistake there shows. Objects are referred to by id and written later; enumerations and pairs are written in
// place:
//
//     Graph::Object("velmora.ShipManager+SaveData_v02",
//                   {{"PropertyLevels", Graph::Map({{Graph::Enum(0), 12}})}})

#include <bit>
#include <cstring>
#include <deque>
#include <memory>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "core/ClientBuildConfig.h"
#include "engine/Digests.h"
#include "engine/Platform.h"
#include "engine/Time.h"

class Graph {
public:
    using Members = std::vector<std::pair<std::string, Graph>>;

    Graph(bool value) : plain(value) {}
    Graph(int value) : plain(value) {}
    Graph(int64_t value) : plain(value) {}
    Graph(double value) : plain(value) {}
    Graph(float value) : plain(value) {}
    // Without this overload a string literal would turn into a bool, since pointers convert to it
    // implicitly.
    Graph(const char* value) : plain(std::string(value)) {}
    Graph(engine::DateTime value) : plain(value) {}

    static Graph Object(std::string name, Members members) {
        return Graph(Kind::Object, std::move(name), std::move(members));
    }
    static Graph Enum(int value) { return Graph(Kind::Enum, "velmora.AnyEnum", {{"value__", value}}); }
    static Graph Map(std::vector<std::pair<Graph, Graph>> entries) {
        Graph array(Kind::Array, "", {});
        for (auto& [key, value] : entries)
            array.members.push_back(
                {"", Graph(Kind::Pair, "System.Collections.Generic.KeyValuePair`2[[A],[B]]",
                           {{"key", key}, {"value", value}})});
        const int count = static_cast<int>(entries.size());
        Members members = {
            {"Version", count},
            {"Comparer", Object("System.Collections.Generic.ObjectEqualityComparer`1[[A]]", {})},
            {"HashSize", count}};
        // An empty map leaves this member out; PutWhole() also takes the class name of an array of
        // pairs from its first entry, so such an array must not be empty.
        if (count > 0) members.push_back({"KeyValuePairs", array});
        return Graph(Kind::Object, "System.Collections.Generic.Dictionary`2[[A],[B]]", std::move(members));
    }
    /// The array behind a list has spare capacity, which is written as nulls.
    static Graph List(std::vector<Graph> items) {
        Graph array(Kind::Array, "", {});
        const int count = static_cast<int>(items.size());
        for (Graph& item : items) array.members.push_back({"", std::move(item)});
        // Two items give an array of length 5 that ends in three nulls, while _size stays 2. A
        // value above 0 also makes PutWhole() choose the array form that takes items of mixed
        // types, which works for an empty list too.
        array.spareRoom = 3;
        return Graph(Kind::Object, "System.Collections.Generic.List`1[[A]]",
                     {{"_items", array}, {"_size", count}, {"_version", count}});
    }

    engine::Bytes Write() const {
        Writer writer;
        writer.Put<uint8_t>(0), writer.Put(1), writer.Put(-1), writer.Put(1), writer.Put(0);
        writer.Put<uint8_t>(12), writer.Put(2), writer.PutText("Assembly-CSharp");
        writer.waiting.push_back({1, this});
        while (!writer.waiting.empty()) {
            // Copied before pop_front(), which destroys the entry. PutWhole() may add further
            // entries.
            const auto [id, graph] = writer.waiting.front();
            writer.waiting.pop_front();
            writer.PutWhole(*graph, id);
        }
        writer.Put<uint8_t>(11);
        // 700 bytes grow to 1024, for example. The padding follows the end record and counts in
        // the length and digest of WriteSavegame().
        writer.bytes.resize(std::bit_ceil(writer.bytes.size()));  // the old game wrote its whole buffer
        return std::move(writer.bytes);
    }

private:
    enum class Kind { Plain, Object, Enum, Pair, Array };

    Graph(Kind kind, std::string name, Members members)
        : kind(kind), name(std::move(name)), members(std::move(members)) {}

    struct Writer {
        // Appends the value's bytes as they lie in memory, so the type decides the width: Put(1)
        // writes four bytes, Put<uint8_t>(1) one.
        template <class T>
        void Put(T value) {
            const auto* raw = reinterpret_cast<const uint8_t*>(&value);
            bytes.insert(bytes.end(), raw, raw + sizeof value);
        }
        void PutText(const std::string& text) {
            size_t length = text.size();
            // Seven bits per byte, lowest first, with the top bit set while more follow: 300
            // becomes 0xAC 0x02.
            for (; length >= 0x80; length >>= 7) Put(static_cast<uint8_t>(length | 0x80));
            Put(static_cast<uint8_t>(length));
            bytes.insert(bytes.end(), text.begin(), text.end());
        }

        void PutWhole(const Graph& graph, int id) {
            if (graph.kind == Kind::Array) {
                const int count = static_cast<int>(graph.members.size());
                if (graph.spareRoom > 0)
                    Put<uint8_t>(16), Put(id), Put(count + graph.spareRoom);
                else  // an array of pairs has one dimension, and tells their class
                    Put<uint8_t>(7), Put(id), Put<uint8_t>(0), Put(1), Put(count), Put<uint8_t>(3),
                        PutText(graph.members[0].second.name);
                for (const auto& [name, item] : graph.members) PutItem(item);
                if (graph.spareRoom > 0) Put<uint8_t>(13), Put(static_cast<uint8_t>(graph.spareRoom));
                return;
            }
            // Later enumerations name the id of the first one instead of a class. This works
            // because Enum() gives them all the same name and the same single int member.
            if (graph.kind == Kind::Enum && firstEnum)
                return Put<uint8_t>(1), Put(id), Put(firstEnum), PutPlain(graph.members[0].second);
            if (graph.kind == Kind::Enum) firstEnum = id;  // the only one that describes their class
            Put<uint8_t>(5), Put(id), PutText(graph.name), Put(static_cast<int>(graph.members.size()));
            for (const auto& [name, member] : graph.members) PutText(name);
            for (const auto& [name, member] : graph.members)
                Put(static_cast<uint8_t>(member.PrimitiveType() ? 0 : member.IsText() ? 1 : 4));
            // Follows the type bytes in member order. Texts add nothing here, and other members
            // that aren't primitive add their class and library 2, which Write() declared.
            for (const auto& [name, member] : graph.members)
                if (member.PrimitiveType())
                    Put(member.PrimitiveType());
                else if (!member.IsText())
                    PutText(member.name), Put(2);
            Put(2);
            for (const auto& [name, member] : graph.members)
                member.PrimitiveType() ? PutPlain(member) : PutItem(member);
        }
        /// Writes a value in a place that allows any type.
        void PutItem(const Graph& graph) {
            if (graph.IsText()) {
                Put<uint8_t>(6), Put(++lastId), PutText(std::get<std::string>(graph.plain));
            } else if (graph.kind == Kind::Plain) {
                Put<uint8_t>(8), Put(graph.PrimitiveType()), PutPlain(graph);
            } else if (graph.kind == Kind::Enum || graph.kind == Kind::Pair) {
                // The negative id marks a value written in place. In the example at the top, the
                // map gets 3, its comparer 4, the array 5, the pair -6 and its key -7.
                PutWhole(graph, -++lastId);
            } else {
                Put<uint8_t>(9), Put(++lastId);
                // The queue points into the tree, which therefore has to stay unchanged until
                // Write() is done.
                waiting.push_back({lastId, &graph});
            }
        }
        void PutPlain(const Graph& graph) {
            std::visit(
                [&](const auto& value) {
                    using T = std::decay_t<decltype(value)>;
                    if constexpr (std::is_same_v<T, engine::DateTime>)
                        Put(value.ticks | int64_t{1} << 62);  // in UTC
                    else if constexpr (std::is_same_v<T, std::string>)
                        PutText(value);
                    else
                        Put(value);
                },
                graph.plain);
        }

        engine::Bytes bytes;
        // Ids 1 and 2 are taken by the root and the library, so the next one is 3.
        int lastId = 2, firstEnum = 0;
        std::deque<std::pair<int, const Graph*>> waiting;
    };

    bool IsText() const { return kind == Kind::Plain && std::holds_alternative<std::string>(plain); }
    /// 0 for texts and objects.
    uint8_t PrimitiveType() const {
        // Indexed by the position in the variant `plain`, so both must keep the same order: a
        // DateTime has index 6 and gets 13.
        constexpr uint8_t types[] = {1, 8, 9, 6, 11, 0, 13};
        return kind == Kind::Plain ? types[plain.index()] : 0;
    }

    Kind kind = Kind::Plain;
    std::variant<bool, int, int64_t, double, float, std::string, engine::DateTime> plain;
    std::string name;
    Members members;
    int spareRoom = 0;
};

enum class Trailer { Signature, Digest };

/// Writes one of the two files of a savegame, such as "SHIP-A.dat".
inline void WriteSavegame(const std::string& file, const Graph& graph, Trailer trailer = Trailer::Signature) {
    // The file is a four-byte length, the data and then 32 bytes of HMAC-SHA256 or 16 of MD5. Both
    // digests cover the data without the length.
    const engine::Bytes data = graph.Write();
    const auto length = static_cast<int32_t>(data.size());
    engine::Bytes bytes(sizeof length);
    std::memcpy(bytes.data(), &length, sizeof length);
    bytes.insert(bytes.end(), data.begin(), data.end());
    const auto add = [&](const auto& digest) { bytes.insert(bytes.end(), digest.begin(), digest.end()); };
    const std::string key = velmora::pellax::ClientBuildConfigManager::Instance().SavegameKey();
    trailer == Trailer::Signature ? add(engine::HmacSha256(engine::BytesOf(key), data))
                                  : add(engine::Md5(data));
    engine::TheFiles().Write(file, bytes);
}
