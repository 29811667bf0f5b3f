#pragma once

// Everything authored is an asset: templates, scenes, configuration records, pictures, sounds. An asset is
// found by its path below the folder of its class, such as assets/templates/, without the ending. It is
// loaded once and kept as long as it is in use.
//
//     std::shared_ptr<Template> ship = Assets::Load<Template>("ship/PlayerShip");

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <system_error>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/Callback.h"
#include "engine/Fields.h"

namespace engine {

class Asset : public Living {
public:
    const std::string& Path() const { return path; }
    /// The last part of the path.
    std::string Name() const;

    /// Drops the references to other assets, so that assets that refer to each other can be freed.
    virtual void ReleaseReferences() {}

private:
    friend class Assets;
    std::string path;
};

/// How one class of assets is found and loaded.
struct AssetClass {
    std::string name;                  // for messages: "template", "picture"
    std::string folder;                // below assets/, "" or with a slash at its end
    std::vector<std::string> endings;  // tried in this order: ".svg", ".png"
    /// Reads the file into a new asset. None, with a fault, when it can't be read.
    std::shared_ptr<Asset> (*load)(const std::string& file, const std::string& path, Faults& faults);
};

/// Specialised for each class of assets, with: static const AssetClass& Class().
template <class T>
struct AssetTraits;

/// A request for an asset that is loaded in one of the next frames; ask again each frame.
class AssetRequest {
public:
    bool IsDone() const { return state->done; }
    /// None while it is still loading, and when there is no such asset.
    template <class T>
    std::shared_ptr<T> Get() const {
        return std::dynamic_pointer_cast<T>(state->asset);
    }

private:
    friend class Assets;
    struct State {
        const AssetClass* type;
        std::string path;
        std::shared_ptr<Asset> asset;
        bool done = false;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
};

class Assets : public Living {
public:
    Assets();
    ~Assets() override;
    Assets(const Assets&) = delete;
    Assets& operator=(const Assets&) = delete;
    /// The program has one; a test makes its own.
    static Assets& Current();

    /// None, with an error in the log, when there is no such asset or it can't be read.
    template <class T>
    static std::shared_ptr<T> Load(const std::string& path) {
        return std::dynamic_pointer_cast<T>(Current().Get(AssetTraits<T>::Class(), path));
    }
    /// The same, but logs nothing when the file doesn't exist.
    template <class T>
    static std::shared_ptr<T> TryLoad(const std::string& path) {
        return Current().FileOf(AssetTraits<T>::Class(), path).empty() ? nullptr : Load<T>(path);
    }
    template <class T>
    static AssetRequest LoadLater(const std::string& path) {
        return Current().Request(AssetTraits<T>::Class(), path);
    }

    std::shared_ptr<Asset> Get(const AssetClass& type, const std::string& path);
    /// Called by a load function before it reads the asset's fields, so that assets loaded for these fields
    /// can refer back to this one.
    void Announce(const AssetClass& type, const std::string& path, std::shared_ptr<Asset> unfinished);
    bool IsLoading(const AssetClass& type, const std::string& path) const;
    AssetRequest Request(const AssetClass& type, const std::string& path);
    /// Loads what was requested, one asset at least, until the budget of real seconds is used up.
    void LoadRequested(double budget);
    /// Drops every asset that nothing refers to.
    void UnloadUnused();

    /// Adds a folder that is laid out like assets/. Its templates/Screen is then found as "name/Screen".
    void AddFolder(const std::string& name, const std::string& folder);
    /// Nothing more is loaded from that folder. Its assets stay alive as long as something refers to them.
    void RemoveFolder(const std::string& name);

    /// The whole path of an asset's file, or nothing when there is none.
    std::string FileOf(const AssetClass& type, const std::string& path) const;
    /// 32 hexadecimal digits: a hash of the asset's path below assets/, with the folder of its class, so that
    /// a picture and a template of the same name differ.
    static std::string GuidOf(const AssetClass& type, const std::string& path);

    /// What was wrong with all files loaded so far.
    const Faults& Problems() const { return problems; }

private:
    struct Slot {
        std::string file;
        std::shared_ptr<Asset> asset;
        bool loading = false;
    };

    std::unordered_map<std::string, Slot> slots;                    // by class and path
    std::vector<std::pair<std::string, std::string>> addedFolders;  // "name/", and the folder
    std::deque<std::shared_ptr<AssetRequest::State>> requests;
    Faults problems;
    size_t loggedProblems = 0;
    Assets* before;
};

/// The files of a folder and its subfolders, as sorted paths relative to it. After an error some are missing.
std::vector<std::string> FilesBelow(const std::string& folder, std::error_code& error);
/// Reads a whole file; none when that fails.
std::optional<std::string> ReadTextFile(const std::string& file);
/// Reads an authored JSON file and reports what is wrong with it.
std::optional<Json> ReadJsonFile(const std::string& file, const std::string& shownAs, Faults& faults);

/// A reference to an asset is written as its path; a missing one as null.
template <class T>
requires requires { AssetTraits<T>::Class(); }
struct FieldTraits<std::shared_ptr<T>> {
    static void Read(std::shared_ptr<T>& field, const Json& json, FieldReader& reader) {
        if (json.Is(Json::Kind::Null)) {
            field = nullptr;
        } else if (!json.Is(Json::Kind::Text)) {
            reader.Report(json, "the path of a " + AssetTraits<T>::Class().name + " belongs here");
        } else {
            Assets& assets = Assets::Current();
            if (assets.FileOf(AssetTraits<T>::Class(), json.Text()).empty())
                return reader.Report(
                    json, "there is no " + AssetTraits<T>::Class().name + " \"" + json.Text() + "\"");
            const std::shared_ptr<Asset> asset = assets.Get(AssetTraits<T>::Class(), json.Text());
            field = std::dynamic_pointer_cast<T>(asset);
            if (asset && !field) reader.Report(json, "\"" + json.Text() + "\" is of another kind");
            if (!asset && assets.IsLoading(AssetTraits<T>::Class(), json.Text()))
                reader.Report(json, "\"" + json.Text() + "\" can't be loaded without this one");
        }
    }
    static Json Write(const std::shared_ptr<T>& field) { return field ? Json(field->Path()) : Json(); }
    static void Copy(std::shared_ptr<T>& to, const std::shared_ptr<T>& from, FieldCopier&) { to = from; }
};

/// Any other value that several parts of one object share. A copy of the object has its own.
template <class T>
requires(!requires { AssetTraits<T>::Class(); }) struct FieldTraits<std::shared_ptr<T>> {
    static void Read(std::shared_ptr<T>& field, const Json& json, FieldReader& reader) {
        field = std::make_shared<T>();
        FieldTraits<T>::Read(*field, json, reader);
    }
    static Json Write(const std::shared_ptr<T>& field) { return FieldTraits<T>::Write(*field); }
    static void Copy(std::shared_ptr<T>& to, const std::shared_ptr<T>& from, FieldCopier& copier) {
        to = std::make_shared<T>();
        FieldTraits<T>::Copy(*to, *from, copier);
    }
};

}  // namespace engine
