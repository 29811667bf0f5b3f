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
    /// None, with an error in the log, when these bytes are no bundle or the disk has no room for it.
    static std::unique_ptr<AssetBundle> Open(const std::string& name, engine::ByteView packed);
    /// Its assets go, too, as soon as nobody uses them any more.
    ~AssetBundle();
    /// False once something of it was loaded that names what this version of the game doesn't know.
    bool IsUnderstood() const;
    AssetBundle(const AssetBundle&) = delete;
    AssetBundle& operator=(const AssetBundle&) = delete;

    /// Packs a folder that is laid out like assets/. None when a file can't be read.
    static std::optional<engine::Bytes> Pack(const std::string& folder);

    /// What an earlier run of the program left unpacked.
    static void CleanUp();

private:
    AssetBundle(std::string name, std::string folder) : name(std::move(name)), folder(std::move(folder)) {}
    bool Unpack(engine::ByteView packed) const;

    std::string name;
    std::string folder;       // in the data folder
    size_t faultsBefore = 0;  // those of other assets, or of an older edition
};

}  // namespace velmora
