#pragma once

// Assets that didn't come with the game, packed into one file. While a bundle is open its assets are loaded
// like all others, below the bundle's name: the bundle "spring" brings the template "spring/Greeting".

#include <memory>
#include <optional>
#include <string>

#include "engine/Files.h"

namespace velmora {

class AssetBundle {
public:
    /// None, with an error in the log, when these bytes are no bundle, when it would take too much memory, or
    /// when it can't be written to the disk.
    static std::unique_ptr<AssetBundle> Open(const std::string& name, engine::ByteView packed);
    /// Its assets are unloaded, too, as soon as nothing uses them any more.
    ~AssetBundle();
    /// False once an asset of the bundle was loaded that refers to something unknown to this version of the
    /// game.
    bool IsUnderstood() const;
    AssetBundle(const AssetBundle&) = delete;
    AssetBundle& operator=(const AssetBundle&) = delete;

    /// Packs a folder that is laid out like assets/. None when a file can't be read.
    static std::optional<engine::Bytes> Pack(const std::string& folder);

    /// Deletes the unpacked files that an earlier run of the program left behind.
    static void CleanUp();

private:
    AssetBundle(std::string name, std::string folder) : name(std::move(name)), folder(std::move(folder)) {}
    bool Unpack(engine::ByteView packed) const;

    std::string name;
    std::string folder;       // in the data folder
    size_t faultsBefore = 0;  // number of faults that were known before it was opened
};

}  // namespace velmora
