#include "core/assets/WeakReference.h"

namespace velmora {

namespace {

/// The id as it stands in the template's file. Templates never inherit it, so no other file matters.
std::string ReadPrefetchableId(const std::string& path) {
    const engine::AssetClass& type = engine::AssetTraits<engine::Template>::Class();
    engine::Faults faults;  // reported when the template is loaded
    const auto json = engine::ReadJsonFile(engine::Assets::Current().FileOf(type, path), path, faults);
    if (!json) return {};
    const engine::Json* id = json->Find("Prefetchable.Id");
    return id ? id->Text() : (*json)["Prefetchable"]["Id"].Text();
}

}  // namespace

std::string AnyWeakReference::NormalizePath(const std::string& assetPath) {
    constexpr std::string_view root = "/Resources/";
    const std::string path = assetPath.substr(0, assetPath.rfind('.'));
    const size_t start = path.find(root);
    return start == std::string::npos ? assetPath : path.substr(start + root.size());
}

WeakPrefetchableReference::WeakPrefetchableReference(const std::string& path)
    : WeakReference(path), prefetchableId(ReadPrefetchableId(path)) {}

}  // namespace velmora
