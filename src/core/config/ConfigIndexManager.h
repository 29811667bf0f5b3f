#pragma once

// Configuration lives in many small files: one for each ship part, promotion or achievement. The game doesn't
// search for them; each kind has an index in assets/ConfigIndex/ that lists its files. Their order counts:
// where several would fit, the first one is taken.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/Record.h"
#include "engine/Template.h"

namespace velmora {

class ConfigAssetIndex : public engine::Record {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(files)); }
    void Check(std::vector<std::string>& complaints) const override;

    const std::vector<std::string>& GetFiles() const { return files; }
    /// The first one; empty when there is none.
    std::string GetFile() const { return files.empty() ? std::string() : files.front(); }
    /// Does nothing when the path is listed already.
    void AddFileToIndex(const std::string& path);
    void Clear() { files.clear(); }

private:
    std::vector<std::string> files;
};

/// A configuration record; or a template, when the indexed class is a component on it.
template <class T>
using ConfigAsset = std::conditional_t<std::is_base_of_v<engine::Component, T>, engine::Template, T>;

class ConfigIndexManager {
public:
    static bool IsIndexedType(std::string_view className) { return !GetIndexFileForType(className).empty(); }
    /// Nothing for a class that has no index.
    static std::string GetIndexFileForType(std::string_view className);
    static std::vector<std::string> GetIndexedFiles(std::string_view className);

    template <class T>
    static std::vector<std::string> GetIndexedFiles() {
        if constexpr (std::is_base_of_v<engine::Component, T>)
            return GetIndexedFiles(engine::ComponentClass<T>().name);
        else
            return GetIndexedFiles(engine::RecordClass<T>().name);
    }

    /// None, after an error in the log, when the file isn't there or holds something else.
    template <class T>
    static std::shared_ptr<ConfigAsset<T>> Load(const std::string& path) {
        auto asset = engine::Assets::Load<ConfigAsset<T>>(path);
        if constexpr (std::is_base_of_v<engine::Component, T>)
            if (asset && !asset->template Get<T>()) asset = nullptr;
        if (!asset) ReportMissing(path);
        return asset;
    }
    /// All of a kind at once, for checks and for the few places that can't wait.
    template <class T>
    static std::vector<std::shared_ptr<ConfigAsset<T>>> LoadAll() {
        std::vector<std::shared_ptr<ConfigAsset<T>>> all;
        for (const std::string& path : GetIndexedFiles<T>())
            if (auto asset = Load<T>(path)) all.push_back(std::move(asset));
        return all;
    }

private:
    static void ReportMissing(const std::string& path);
};

}  // namespace velmora
