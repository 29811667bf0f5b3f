#pragma once

// Refers to an asset without loading it. Configurations and scripts use such references for large assets that
// they need only now and then, such as screens, pictures and groups of enemies. The AssetCache loads them.

#include <concepts>
#include <string>
#include <utility>
#include <vector>

#include "core/SerializableData.h"
#include "engine/Template.h"

namespace engine {
class Material;
class Sprite;
}  // namespace engine

namespace velmora {

/// A reference whose class of asset is known only at run time.
class AnyWeakReference {
public:
    const std::string& GetGUID() const { return guid; }
    const std::string& Path() const { return path; }
    bool IsAssigned() const { return !path.empty(); }

    engine::AssetRequest LoadAsync() const { return engine::Assets::Current().Request(*type, path); }
    std::shared_ptr<engine::Asset> LoadSync() const { return engine::Assets::Current().Get(*type, path); }

    /// The path under which an authored file is found: the part after "/Resources/", without the extension.
    /// The path of a file elsewhere is returned unchanged.
    static std::string NormalizePath(const std::string& assetPath);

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
    using AssetType = T;

    WeakReference() : WeakReference({}, {}) {}
    explicit WeakReference(const std::string& path)
        : WeakReference(engine::Assets::GuidOf(engine::AssetTraits<T>::Class(), path), path) {}
    WeakReference(std::string guid, std::string path)
        : AnyWeakReference(engine::AssetTraits<T>::Class(), std::move(guid), std::move(path)) {}

    /// Loads the asset at once, without the AssetCache.
    std::shared_ptr<T> Get() const { return std::dynamic_pointer_cast<T>(LoadSync()); }

    void SerializeTo(SerializableData& data) const {
        data.PushString(GetGUID());
        data.PushString(Path());
    }
    static WeakReference From(SerializableData& data) {
        std::string guid = data.ReadString();
        return {std::move(guid), data.ReadString()};
    }
};

using WeakMaterialReference = WeakReference<engine::Material>;
using WeakSpriteReference = WeakReference<engine::Sprite>;
/// To a template with a CommandGroup.
using WeakCommandGroupReference = WeakReference<engine::Template>;

/// To a poolable template. It also holds the pool's id, so that an object of that template can be recognised
/// without loading the template.
class WeakPrefetchableReference : public WeakReference<engine::Template> {
public:
    WeakPrefetchableReference() = default;
    explicit WeakPrefetchableReference(const std::string& path);
    WeakPrefetchableReference(std::string guid, std::string path, std::string prefetchableId)
        : WeakReference(std::move(guid), std::move(path)), prefetchableId(std::move(prefetchableId)) {}

    const std::string& PrefetchableId() const { return prefetchableId; }

    void SerializeTo(SerializableData& data) const {
        WeakReference::SerializeTo(data);
        data.PushString(prefetchableId);
    }
    static WeakPrefetchableReference From(SerializableData& data) {
        std::string guid = data.ReadString();
        std::string path = data.ReadString();
        return {std::move(guid), std::move(path), data.ReadString()};
    }

private:
    std::string prefetchableId;
};

/// Lists all references that must be loaded before the object can be used, those of its parts included.
class IHasWeakReference {
public:
    virtual ~IHasWeakReference() = default;
    virtual std::vector<AnyWeakReference> GetWeakReferences() const = 0;
};

}  // namespace velmora

namespace engine {

/// Authored as the asset's path.
template <std::derived_from<velmora::AnyWeakReference> Reference>
struct FieldTraits<Reference> : PlainFieldTraits<Reference> {
    static void Read(Reference& field, const Json& json, FieldReader& reader) {
        const AssetClass& type = AssetTraits<typename Reference::AssetType>::Class();
        std::string path;
        if (!json.Is(Json::Kind::Null)) FieldTraits<std::string>::Read(path, json, reader);
        if (path.empty()) {
            field = {};
        } else if (Assets::Current().FileOf(type, path).empty()) {
            reader.Report(json, "there is no " + type.name + " \"" + path + "\"");
        } else {
            field = Reference(path);
        }
    }
    static Json Write(const Reference& field) { return field.Path(); }
};

}  // namespace engine
