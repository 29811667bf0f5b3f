#include "gamedb/SafeFiles.h"

#include "engine/Log.h"

namespace velmora::transaction {

using engine::Files;

namespace {

std::string FreeName(const Files& files, const std::string& name) {
    for (int number = 1;; ++number) {
        std::string free = name + ".damaged-" + std::to_string(number);
        if (!files.Exists(free)) return free;
    }
}

bool Report(bool done, const std::string& name, const std::string& kept) {
    if (done)
        engine::LogWarning("Could not read all of " + name + ", kept it as " + kept);
    else
        engine::LogError("Could not set " + name + " aside");
    return done;
}

}  // namespace

bool ReplaceFile(Files& files, const std::string& name, engine::ByteView bytes) {
    const std::string next = name + ".new";
    return !bytes.empty() && files.Write(next, bytes) && files.Sync(next) && files.Move(next, name);
}

bool EraseFile(Files& files, const std::string& name) {
    return !files.Exists(name) || (files.Truncate(name, 0) && files.Sync(name) && files.Delete(name));
}

bool SetAside(Files& files, const std::string& name) {
    if (!files.Exists(name)) return true;
    const std::string kept = FreeName(files, name);
    return Report(files.Move(name, kept) && files.Sync(kept), name, kept);
}

bool SetAside(Files& files, const std::string& name, engine::ByteView bytes) {
    const std::string kept = FreeName(files, name);
    return Report(files.Write(kept, bytes) && files.Sync(kept), name, kept);
}

}  // namespace velmora::transaction
