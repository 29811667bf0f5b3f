#pragma once

// The application's data folder. Every operation returns whether it worked, so that a full disk isn't taken
// for a saved game. Tests use an implementation that simulates failures and power cuts. Names are plain file
// names or relative paths inside the folder; anything that would leave it is refused.

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Bytes = std::vector<uint8_t>;
using ByteView = std::span<const uint8_t>;

inline ByteView BytesOf(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(ByteView bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

/// A file held open for appending, for writers that can't afford to open it for each record.
class AppendFile {
public:
    virtual ~AppendFile() = default;
    virtual bool Append(ByteView bytes) = 0;
    virtual bool Truncate(uint64_t size) = 0;
    virtual uint64_t Size() const = 0;
};

class Files {
public:
    virtual ~Files() = default;

    virtual bool Exists(const std::string& name) const = 0;
    virtual std::optional<uint64_t> Size(const std::string& name) const = 0;
    /// None when the file is missing or can't be read as a whole.
    virtual std::optional<Bytes> Read(const std::string& name) const = 0;
    /// Reads at most this many bytes from there on; fewer at the file's end.
    virtual std::optional<Bytes> ReadPart(const std::string& name, uint64_t from, uint64_t count) const = 0;
    /// Write replaces the whole file, and deletes it when that fails half-way. WriteFromStart overwrites only
    /// the beginning of a longer file.
    virtual bool Write(const std::string& name, ByteView bytes) = 0;
    virtual bool WriteFromStart(const std::string& name, ByteView bytes) = 0;
    /// Opens a file, made if missing, to append to it; none when that fails.
    virtual std::unique_ptr<AppendFile> OpenAppend(const std::string& name) = 0;
    virtual bool Truncate(const std::string& name, uint64_t size) = 0;
    /// Replaces a file that is already there.
    virtual bool Move(const std::string& from, const std::string& to) = 0;
    /// A file that isn't there counts as deleted.
    virtual bool Delete(const std::string& name) = 0;
    /// Returns once the file, and its name in the folder, are safe from a power cut.
    virtual bool Sync(const std::string& name) = 0;
    /// Plain names of the files directly in that folder ("" is the data folder itself), sorted.
    virtual std::vector<std::string> List(const std::string& folder = {}) const = 0;
    /// The real path of a file, for libraries that open it themselves.
    virtual std::string PathOf(const std::string& name) const = 0;
};

/// A real folder. Folders below it are made when a file in them is written.
class FolderFiles : public Files {
public:
    explicit FolderFiles(std::string folder) : folder(std::move(folder)) {}

    /// Makes the folder and tries to write in it. Gives a sentence for the player when that fails.
    std::optional<std::string> Prepare();
    /// Locks the folder until this object or the process ends, since two games that write the same files
    /// would destroy each other's data. Gives a sentence for the player when another process has the lock.
    std::optional<std::string> Claim();

    bool Exists(const std::string& name) const override;
    std::optional<uint64_t> Size(const std::string& name) const override;
    std::optional<Bytes> Read(const std::string& name) const override;
    std::optional<Bytes> ReadPart(const std::string& name, uint64_t from, uint64_t count) const override;
    bool Write(const std::string& name, ByteView bytes) override;
    bool WriteFromStart(const std::string& name, ByteView bytes) override;
    std::unique_ptr<AppendFile> OpenAppend(const std::string& name) override;
    bool Truncate(const std::string& name, uint64_t size) override;
    bool Move(const std::string& from, const std::string& to) override;
    bool Delete(const std::string& name) override;
    bool Sync(const std::string& name) override;
    std::vector<std::string> List(const std::string& folder = {}) const override;
    std::string PathOf(const std::string& name) const override;

private:
    std::string folder;
    std::unique_ptr<AppendFile> claim;
};

}  // namespace engine
