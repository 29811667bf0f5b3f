#pragma once

// What all kinds of conditions share: each lists the values of its record once, in the order in which they
// are stored, and says since which version a value exists. Writing and reading both follow that list.

#include <algorithm>
#include <type_traits>

#include "core/DateTimeUtil.h"
#include "core/conditions/GameCondition.h"

namespace velmora {

/// Puts values into a record.
struct ConditionWriter {
    SerializableData& record;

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
        else
            value.SerializeTo(record);
    }
    template <class T>
    void operator()(const std::shared_ptr<T>& asset) {
        record.PushObject(asset);
    }
    template <class T>
    void operator()(const std::vector<T>& list) {
        record.PushInt(static_cast<int32_t>(list.size()));
        for (const T& item : list) (*this)(item);
    }
};

/// Takes them out again.
struct ConditionReader {
    SerializableData& record;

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
        else if constexpr (requires { T::From(record); })
            value = T::From(record);
        else
            value.DeserializeFrom(record);
    }
    template <class T>
    void operator()(std::shared_ptr<T>& asset) {
        asset = record.ReadObject<T>();
    }
    template <class T>
    void operator()(std::vector<T>& list) {
        constexpr int32_t most = 4096;  // a damaged record could promise billions
        list.clear();
        list.resize(static_cast<size_t>(std::clamp(record.ReadInt(), 0, most)));
        for (T& item : list) (*this)(item);
    }
};

template <class Self, GameConditionType kind, int32_t currentVersion = 1>
class GameConditionKind : public IGameCondition {
public:
    SerializableData Serialize() const override {
        SerializableData record(currentVersion);
        record.PushInt(static_cast<int32_t>(kind));
        // The writer changes nothing, but shares its list with the reader, which does.
        const_cast<Self&>(static_cast<const Self&>(*this)).Values(ConditionWriter{record}, currentVersion);
        return record;
    }
    void Deserialize(SerializableData& record) override {
        // Kinds that never changed read any record; the others only those they know.
        if (currentVersion > 1 && record.Version() > currentVersion) return;
        static_cast<Self&>(*this).Values(ConditionReader{record}, record.Version());
    }
};

}  // namespace velmora
