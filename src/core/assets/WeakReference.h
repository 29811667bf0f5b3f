#pragma once

// Names an asset without loading it: configurations and scripts refer so to the big things that they need
// only now and then, such as screens, pictures and groups of enemies. The AssetCache loads them.

#include <string>
#include <utility>
#include <vector>

#include "core/SerializableData.h"
#include "engine/Template.h"

namespace velmora {

/// A reference whose class of asset is known only while the program runs.
class AnyWeakReference {
public:
    const std::string& GetGUID() const { return guid; }
    const std::string& Path() const { return path; }
    bool IsAssigned() const { return !path.empty(); }

    engine::AssetRequest LoadAsync() const { return engine::Assets::Current().Request(*type, path); }
    std::shared_ptr<engine::Asset> LoadSync() const { return engine::Assets::Current().Get(*type, path); }

protected:
    AnyWeakReference(const engine::AssetClass& type, std::string guid, std::string path)
        : type(&type), guid(std::move(guid)), path(std::move(path)) {}

private:
    const engine::AssetClass* type;
    std::string guid;
    std::string path;
};

template <class T>
class WeakReference : public AnyWeakReference {
public:
    WeakReference() : WeakReference({}, {}) {}
    explicit WeakReference(const std::string& path)
        : WeakReference(engine::Assets::Current().GuidOf(engine::AssetTraits<T>::Class(), path), path) {}
    WeakReference(std::string guid, std::string path)
        : AnyWeakReference(engine::AssetTraits<T>::Class(), std::move(guid), std::move(path)) {}

    void SerializeTo(SerializableData& data) const {
        data.PushString(GetGUID());
        data.PushString(Path());
    }
    static WeakReference From(SerializableData& data) {
        std::string guid = data.ReadString();
        return {std::move(guid), data.ReadString()};
    }
};

/// To something that comes from a pool.
using WeakPrefetchableReference = WeakReference<engine::Template>;

/// Lists all references that must be loaded before the object can be used, those of its parts included.
class IHasWeakReference {
public:
    virtual ~IHasWeakReference() = default;
    virtual std::vector<AnyWeakReference> GetWeakReferences() const = 0;
};

}  // namespace velmora

/// Authored as the asset's path.
template <class T>
struct engine::FieldTraits<velmora::WeakReference<T>> : engine::PlainFieldTraits<velmora::WeakReference<T>> {
    static void Read(velmora::WeakReference<T>& field, const Json& json, FieldReader& reader) {
        std::string path;
        if (!json.Is(Json::Kind::Null)) FieldTraits<std::string>::Read(path, json, reader);
        if (path.empty()) {
            field = {};
        } else if (Assets::Current().FileOf(AssetTraits<T>::Class(), path).empty()) {
            reader.Report(json, "there is no " + AssetTraits<T>::Class().name + " \"" + path + "\"");
        } else {
            field = velmora::WeakReference<T>(path);
        }
    }
    static Json Write(const velmora::WeakReference<T>& field) { return field.Path(); }
};
