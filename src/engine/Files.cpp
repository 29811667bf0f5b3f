/*
 * Stores files in one folder of the disk through POSIX calls. Names pass through PathOf() first,
 * which turns one that would lead out of the folder into an empty path, and the operations refuse
 * that. Prepare() has to run before Claim(), since it makes the folder in which the lock file is
 * opened. OpenFile owns the handles, so early returns close them too.
 */
#include "engine/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <utility>

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr size_t kRoomForAStart = 64 * 1024;

/// Closes what it opened, and tells when closing fails: some disks report a lost write only then.
class OpenFile {
public:
    OpenFile(const std::string& path, int flags)
        : handle(path.empty() ? -1 : open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
    ~OpenFile() { Close(); }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    explicit operator bool() const { return handle >= 0; }
    int Get() const { return handle; }
    // The handle is given up before closing, so the destructor's second call can't close a number
    // that was handed out again meanwhile. Without an open file this reports success.
    bool Close() { return handle < 0 || close(std::exchange(handle, -1)) == 0; }

    bool WriteAll(ByteView bytes) const {
        // write() may take only part of the bytes, so the rest is offered again. A result of 0
        // counts as failure, or the loop might never end.
        while (!bytes.empty()) {
            const ssize_t written = write(handle, bytes.data(), bytes.size());
            if (written < 0 && errno == EINTR) continue;
            if (written <= 0) return false;
            bytes = bytes.subspan(written);
        }
        return true;
    }

private:
    int handle;
};

class FolderAppendFile : public AppendFile {
public:
    explicit FolderAppendFile(const std::string& path) : file(path, O_WRONLY | O_CREAT | O_APPEND) {
        struct stat info {};
        if (file && fstat(file.Get(), &info) == 0)
            size = info.st_size;
        else
            file.Close();
    }
    bool IsOpen() const { return static_cast<bool>(file); }
    // Asking also takes the lock, which then lasts until the file is closed. Errors other than a
    // lock held elsewhere don't count as taken.
    bool IsTaken() const { return flock(file.Get(), LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; }

    bool Append(ByteView bytes) override {
        // After a failed write the file may hold part of the bytes, while size still marks the end
        // of the last whole append, so Truncate(Size()) cuts the part off.
        if (!file.WriteAll(bytes)) return false;
        size += bytes.size();
        return true;
    }
    bool Truncate(uint64_t newSize) override {
        if (ftruncate(file.Get(), static_cast<off_t>(newSize)) != 0) return false;
        size = newSize;
        return true;
    }
    uint64_t Size() const override { return size; }

private:
    OpenFile file;
    uint64_t size = 0;
};

void MakeParentFolder(const std::string& path) {
    std::error_code ignored;  // opening the file then fails, too
    fs::create_directories(fs::path(path).parent_path(), ignored);
}

bool WriteFile(const std::string& path, ByteView bytes, int flags) {
    if (path.empty()) return false;
    MakeParentFolder(path);
    OpenFile file(path, O_WRONLY | O_CREAT | flags);
    if (!file) return false;
    if (file.WriteAll(bytes) && file.Close()) return true;
    if (flags & O_TRUNC) unlink(path.c_str());  // half of it is of no use, and takes room
    return false;
}

bool SyncPath(const std::string& path, int flags) {
    const OpenFile file(path, flags);
    return file && fsync(file.Get()) == 0;
}

}  // namespace

std::optional<std::string> FolderFiles::Prepare() {
    // Without this, a write beyond the file size limit would end the process instead of failing.
    std::signal(SIGXFSZ, SIG_IGN);
    std::error_code error;
    fs::create_directories(folder, error);
    const std::string probe = ".write-test";
    // On a full disk, creating a file and writing a few bytes often still works, so the test writes 64 KiB.
    if (!error && Write(probe, Bytes(kRoomForAStart)) && Delete(probe)) return std::nullopt;
    const int failure = error ? error.value() : errno;
    // With SIGXFSZ ignored, the file size limit shows up as EFBIG; EDQUOT is a used-up quota.
    const bool isFull = failure == ENOSPC || failure == EDQUOT || failure == EFBIG;
    return "The game can't save in \"" + folder + "\" (" + std::strerror(failure) + "). " +
           (isFull ? "Free some disk space" : "Allow writing there") +
           ", or choose another folder with --data.";
}

std::optional<std::string> FolderFiles::Claim() {
    auto file = std::make_unique<FolderAppendFile>(PathOf(".in-use"));
    if (file->IsOpen() && file->IsTaken())
        return "The game is already running with the data in \"" + folder +
               "\". Close it there, or choose another folder with --data.";
    claim = std::move(file);  // without support for file locks, every process gets in
    return std::nullopt;
}

std::string FolderFiles::PathOf(const std::string& name) const {
    const fs::path path(name);
    // A zero byte would end the path early for the system. Whole parts are compared, so "a..b"
    // passes, while "x/../y" is refused even though it stays inside.
    const bool leaves =
        path.is_absolute() || name.find('\0') != std::string::npos ||
        std::any_of(path.begin(), path.end(), [](const fs::path& part) { return part == ".."; });
    return leaves ? std::string() : folder + "/" + name;
}

/// True also when the disk can't tell, since callers create a missing file anew, which would overwrite it.
bool FolderFiles::Exists(const std::string& name) const {
    struct stat info {};
    const std::string path = PathOf(name);
    if (path.empty()) return false;
    if (stat(path.c_str(), &info) == 0) return S_ISREG(info.st_mode);
    // These three mean that no such file can be there. Other errors, such as denied access, leave
    // it open and count as existing.
    return errno != ENOENT && errno != ENOTDIR && errno != ENAMETOOLONG;
}

std::optional<uint64_t> FolderFiles::Size(const std::string& name) const {
    struct stat info {};
    const std::string path = PathOf(name);
    if (path.empty() || stat(path.c_str(), &info) != 0 || !S_ISREG(info.st_mode)) return std::nullopt;
    return info.st_size;
}

std::optional<Bytes> FolderFiles::Read(const std::string& name) const {
    const auto size = Size(name);
    if (!size) return std::nullopt;
    auto bytes = ReadPart(name, 0, *size);
    if (bytes && bytes->size() != *size) return std::nullopt;
    return bytes;
}

std::optional<Bytes> FolderFiles::ReadPart(const std::string& name, uint64_t from, uint64_t count) const {
    const auto size = Size(name);
    const OpenFile file(PathOf(name), O_RDONLY);
    if (!size || !file) return std::nullopt;
    // Comparing first keeps the subtraction from wrapping around. In a file of 100 bytes, from 90
    // and count 50 give 10 bytes; from 100 on, the result is empty rather than none.
    Bytes bytes(from < *size ? std::min(count, *size - from) : 0);
    size_t done = 0;
    while (done < bytes.size()) {
        const ssize_t got =
            pread(file.Get(), bytes.data() + done, bytes.size() - done, static_cast<off_t>(from + done));
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) return std::nullopt;
        if (got == 0) break;
        done += got;
    }
    bytes.resize(done);
    return bytes;
}

bool FolderFiles::Write(const std::string& name, ByteView bytes) {
    return WriteFile(PathOf(name), bytes, O_TRUNC);
}
// Keeps what lies beyond the new bytes: 4 bytes written into a file of 10 leave the last 6 as they
// were.
bool FolderFiles::WriteFromStart(const std::string& name, ByteView bytes) {
    return WriteFile(PathOf(name), bytes, 0);
}

std::unique_ptr<AppendFile> FolderFiles::OpenAppend(const std::string& name) {
    const std::string path = PathOf(name);
    if (path.empty()) return nullptr;
    MakeParentFolder(path);
    auto file = std::make_unique<FolderAppendFile>(path);
    if (!file->IsOpen()) return nullptr;
    return file;
}

// An AppendFile open on the same name doesn't notice this and goes on counting from its old size.
bool FolderFiles::Truncate(const std::string& name, uint64_t size) {
    const std::string path = PathOf(name);
    return !path.empty() && truncate(path.c_str(), static_cast<off_t>(size)) == 0;
}

// rename() replaces an existing target in one step, so readers find either the old file or the new
// one. The target's folder must already exist.
bool FolderFiles::Move(const std::string& from, const std::string& to) {
    const std::string source = PathOf(from), target = PathOf(to);
    return !source.empty() && !target.empty() && rename(source.c_str(), target.c_str()) == 0;
}

bool FolderFiles::Delete(const std::string& name) {
    const std::string path = PathOf(name);
    return !path.empty() && (unlink(path.c_str()) == 0 || errno == ENOENT);
}

bool FolderFiles::Sync(const std::string& name) {
    const std::string path = PathOf(name);
    // A file's content and its entry in the folder are stored separately. Without the second step,
    // a new or renamed file could be missing after a power cut.
    return !path.empty() && SyncPath(path, O_RDONLY) &&
           SyncPath(fs::path(path).parent_path().string(), O_RDONLY | O_DIRECTORY);
}

std::vector<std::string> FolderFiles::List(const std::string& sub) const {
    std::vector<std::string> names;
    const std::string path = PathOf(sub);
    if (path.empty()) return names;
    std::error_code error;
    for (fs::directory_iterator entry(path, error), end; !error && entry != end; entry.increment(error))
        if (entry->is_regular_file(error)) names.push_back(entry->path().filename().string());
    // The disk gives its entries in no particular order.
    std::sort(names.begin(), names.end());
    return names;
}

}  // namespace engine
