#pragma once

// The parameters of a script command, a condition or a covered screen, serialized as plain lists of values.
// The values have no names: they must be read in the order in which they were written, and the version tells
// which order that was. A missing value reads as an empty one, so that older records stay readable.

#include <cstdint>
#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/Ref.h"

namespace engine {
class Asset;
class Object;
}  // namespace engine

namespace velmora {

class SerializableData {
public:
    /// A configuration record or a template; or an object of the scene, as long as it lives.
    struct ObjectReference {
        std::shared_ptr<engine::Asset> asset;
        engine::Ref<engine::Object> object;
    };

    template <class T>
    struct ValueList {
        std::vector<T> values;
        size_t next = 0;  // the value to read; not stored

        T Read() { return next < values.size() ? T(values[next++]) : T(); }
    };

    SerializableData() = default;
    explicit SerializableData(int32_t version) : version(version) {}

    /// Records from before there were versions count as version 1.
    int32_t Version() const { return version < 2 ? 1 : version; }
    /// Reading starts again from the first values.
    void ResetReader();

    void PushInt(int32_t value) { Integers.values.push_back(value); }
    void PushLong(int64_t value) { Longs.values.push_back(value); }
    void PushString(std::string value) { Strings.values.push_back(std::move(value)); }
    void PushObject(std::shared_ptr<engine::Asset> asset) {
        Objects.values.push_back({std::move(asset), {}});
    }
    void PushGameObject(const engine::Ref<engine::Object>& object) { Objects.values.push_back({{}, object}); }
    void PushBool(bool value) { Bools.values.push_back(value); }
    void PushFloat(float value) { Floats.values.push_back(value); }
    void PushDouble(double value) { Doubles.values.push_back(value); }
    void PushVector(const glm::vec3& value);
    void PushVectorList(const std::vector<glm::vec3>& list);
    void PushSerializableData(const SerializableData& record);

    int32_t ReadInt() { return Integers.Read(); }
    int64_t ReadLong() { return Longs.Read(); }
    std::string ReadString() { return Strings.Read(); }
    std::shared_ptr<engine::Asset> ReadObject() { return Objects.Read().asset; }
    engine::Ref<engine::Object> ReadGameObject() { return Objects.Read().object; }
    /// Null when the asset is of another class.
    template <class T>
    std::shared_ptr<T> ReadObject() {
        return std::dynamic_pointer_cast<T>(ReadObject());
    }
    bool ReadBool() { return Bools.Read(); }
    float ReadFloat() { return Floats.Read(); }
    double ReadDouble() { return Doubles.Read(); }
    /// The next text, without moving on to the one after it.
    std::string Peekstring() const;
    glm::vec3 ReadVector();
    std::vector<glm::vec3> ReadVectorList();
    SerializableData ReadSerializableData();

    ValueList<int32_t> Integers;
    ValueList<int64_t> Longs;
    ValueList<std::string> Strings;
    ValueList<ObjectReference> Objects;
    ValueList<bool> Bools;
    ValueList<float> Floats;
    ValueList<double> Doubles;

private:
    /// Calls the operation with each list of this record and its counterpart in another one, in stored order.
    template <class Operation>
    static void ForEachList(auto& record, auto& other, Operation operation);

    int32_t version = 0;
};

}  // namespace velmora
