#include "engine/SafeFiles.h"

#include "engine/Log.h"

namespace engine {

namespace {

std::string FreeName(const Files& files, const std::string& name) {
    for (int number = 1;; ++number) {
        std::string free = name + ".damaged-" + std::to_string(number);
        if (!files.Exists(free)) return free;
    }
}

bool Report(bool done, const std::string& name, const std::string& kept) {
    if (done)
        LogWarning("Could not read all of " + name + ", kept it as " + kept);
    else
        LogError("Could not set " + name + " aside");
    return done;
}

}  // namespace

std::optional<Bytes> ReadFile(const Files& files, const std::string& name) {
    std::optional<Bytes> bytes;
    for (int tries = 0; tries < 3 && !bytes && files.Exists(name); ++tries) bytes = files.Read(name);
    return bytes;
}

bool ReplaceFile(Files& files, const std::string& name, ByteView bytes) {
    if (bytes.empty()) return false;
    const std::string next = name + ".new";
    if (files.Write(next, bytes) && files.Sync(next) && files.Move(next, name)) return true;
    files.Delete(next);  // on a full disk, what little room there is belongs to the log
    return false;
}

bool EraseFile(Files& files, const std::string& name) {
    return !files.Exists(name) || (files.Truncate(name, 0) && files.Sync(name) && files.Delete(name));
}

bool SetAside(Files& files, const std::string& name) {
    if (!files.Exists(name)) return true;
    const std::string kept = FreeName(files, name);
    return Report(files.Move(name, kept) && files.Sync(kept), name, kept);
}

bool SetAside(Files& files, const std::string& name, ByteView bytes) {
    const std::string kept = FreeName(files, name);
    const bool done = files.Write(kept, bytes) && files.Sync(kept);
    if (!done) files.Delete(kept);  // on a full disk each start would leave another one
    return Report(done, name, kept);
}

}  // namespace engine
