#pragma once

// What conditions and script commands share: there are many kinds of each, and each kind can be serialized to
// a SerializableData record that starts with the kind's number. No file of the game holds such records:
// conditions are authored as text, commands as JSON. A kind lists its values once, in the order in which they
// are stored, and says since which version a value exists. Writing, reading and cloning use that list, and so
// does an engine::FieldList for kinds whose values are authored by name:
//
//     void Fields(auto& f) {
//         f(FIELDS(PrefabReference));
//         if (f.Version() >= 3) f(FIELDS(ActivateWeapons));
//     }

#include <algorithm>
#include <memory>
#include <type_traits>

#include "core/DateTimeUtil.h"
#include "core/SerializableData.h"
#include "engine/Time.h"

namespace velmora {

/// Writes values to a record.
class RecordWriter {
public:
    explicit RecordWriter(SerializableData& record) : record(record) {}
    int32_t Version() const { return record.Version(); }

    void operator()(const char* /*names*/, const auto&... values) { ((*this)(values), ...); }
    void Required(const char* /*names*/, const auto&... values) { ((*this)(values), ...); }
    template <class T>
    void operator()(const T& value) {
        if constexpr (std::is_same_v<T, bool>)
            record.PushBool(value);
        else if constexpr (std::is_enum_v<T> || std::is_same_v<T, int32_t>)
            record.PushInt(static_cast<int32_t>(value));
        else if constexpr (std::is_same_v<T, float>)
            record.PushFloat(value);
        else if constexpr (std::is_same_v<T, double>)
            record.PushDouble(value);
        else if constexpr (std::is_same_v<T, std::string>)
            record.PushString(value);
        else if constexpr (std::is_same_v<T, engine::DateTime>)
            record.PushInt(util::DateTimeUtil::ToUnixtime(value));
        else if constexpr (std::is_same_v<T, glm::vec3>)
            record.PushVector(value);
        else
            value.SerializeTo(record);
    }
    template <std::derived_from<engine::Asset> T>
    void operator()(const std::shared_ptr<T>& asset) {
        record.PushObject(asset);
    }
    /// A value that several owners share: each stores a copy of it.
    template <class T>
    void operator()(const std::shared_ptr<T>& shared) {
        (*this)(*shared);
    }
    void operator()(const engine::Ref<engine::Object>& object) { record.PushGameObject(object); }
    template <class T>
    void operator()(const std::vector<T>& list) {
        record.PushInt(static_cast<int32_t>(list.size()));
        for (const T& item : list) (*this)(item);
    }

private:
    SerializableData& record;
};

/// Reads the values in the same order.
class RecordReader {
public:
    explicit RecordReader(SerializableData& record) : record(record) {}
    int32_t Version() const { return record.Version(); }

    void operator()(const char* /*names*/, auto&... values) { ((*this)(values), ...); }
    void Required(const char* /*names*/, auto&... values) { ((*this)(values), ...); }
    template <class T>
    void operator()(T& value) {
        if constexpr (std::is_same_v<T, bool>)
            value = record.ReadBool();
        else if constexpr (std::is_enum_v<T> || std::is_same_v<T, int32_t>)
            value = static_cast<T>(record.ReadInt());
        else if constexpr (std::is_same_v<T, float>)
            value = record.ReadFloat();
        else if constexpr (std::is_same_v<T, double>)
            value = record.ReadDouble();
        else if constexpr (std::is_same_v<T, std::string>)
            value = record.ReadString();
        else if constexpr (std::is_same_v<T, engine::DateTime>)
            value = util::DateTimeUtil::FromUnixtime(record.ReadInt());
        else if constexpr (std::is_same_v<T, glm::vec3>)
            value = record.ReadVector();
        else if constexpr (requires { T::From(record); })
            value = T::From(record);
        else
            value.DeserializeFrom(record);
    }
    template <std::derived_from<engine::Asset> T>
    void operator()(std::shared_ptr<T>& asset) {
        asset = record.ReadObject<T>();
    }
    template <class T>
    void operator()(std::shared_ptr<T>& shared) {
        shared = std::make_shared<T>();
        (*this)(*shared);
    }
    void operator()(engine::Ref<engine::Object>& object) { object = record.ReadGameObject(); }
    template <class T>
    void operator()(std::vector<T>& list) {
        list.clear();
        list.resize(static_cast<size_t>(std::max(record.ReadInt(), 0)));
        for (T& item : list) (*this)(item);
    }

private:
    SerializableData& record;
};

/// Copies the listed values from another object of the same class: pass it to the Fields of the copy.
class ValueCopier {
public:
    ValueCopier(const void* from, const void* to, int32_t version)
        : from(static_cast<const char*>(from)), to(static_cast<const char*>(to)), version(version) {}
    int32_t Version() const { return version; }

    void operator()(const char* /*names*/, auto&... values) { ((*this)(values), ...); }
    void Required(const char* /*names*/, auto&... values) { ((*this)(values), ...); }
    template <class T>
    void operator()(T& value) {
        const auto offset = reinterpret_cast<const char*>(&value) - to;
        value = *reinterpret_cast<const T*>(from + offset);
    }

private:
    const char* from;
    const char* to;
    int32_t version;
};

template <class Self, class Interface, auto kind, int32_t currentVersion = 1>
class StoredKind : public Interface {
public:
    /// A copy of the authored values, without any state from running.
    std::unique_ptr<Interface> Clone() const override {
        auto clone = std::make_unique<Self>();
        ValueCopier copier(static_cast<const Self*>(this), clone.get(), currentVersion);
        clone->Fields(copier);
        return clone;
    }
    SerializableData Serialize() const override {
        SerializableData record(currentVersion);
        record.PushInt(static_cast<int32_t>(kind));
        RecordWriter writer(record);
        // Fields isn't const, since the reader writes through it. The writer only reads.
        const_cast<Self&>(static_cast<const Self&>(*this)).Fields(writer);
        return record;
    }
    /// Reads the values. The caller has already read the kind's number.
    void Deserialize(SerializableData& record) override {
        // Records of a newer version aren't read, since their values may be in another order. Kinds with a
        // single version read any record.
        if (currentVersion > 1 && record.Version() > currentVersion) return;
        RecordReader reader(record);
        static_cast<Self&>(*this).Fields(reader);
    }
};

}  // namespace velmora
