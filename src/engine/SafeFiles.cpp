/*
 * Wraps the plain file operations so that a failure costs as little data as possible. Reads go
 * through Ask, which repeats them. New content is written under a temporary name and takes the
 * real one only once it is synced, while damaged files or bytes are kept under a free ".damaged-"
 * name.
 */
#include "engine/SafeFiles.h"

#include "engine/Log.h"

namespace engine {

namespace {

constexpr const char* kUnfinished = ".new";

// Asks up to three times, but stops as soon as the file doesn't exist: then the empty answer is
// the true one.
template <class Question>
auto Ask(const Files& files, const std::string& name, const Question& question) {
    auto answer = question();
    for (int again = 0; again < 2 && !answer && files.Exists(name); ++again) answer = question();
    return answer;
}

std::string FreeName(const Files& files, const std::string& name) {
    std::string free;
    for (int number = 1; number <= 1000; ++number) {  // on a disk error every name seems to exist
        free = name + ".damaged-" + std::to_string(number);
        if (!files.Exists(free)) break;
    }
    return free;
}

bool Report(bool done, const std::string& name, const std::string& kept) {
    if (done)
        LogWarning("Could not read all of " + name + ", kept it as " + kept);
    else
        LogError("Could not set " + name + " aside");
    return done;
}

}  // namespace

std::string TemporaryName(const std::string& name) { return name + kUnfinished; }

std::optional<Bytes> ReadFile(const Files& files, const std::string& name) {
    return Ask(files, name, [&] { return files.Read(name); });
}

std::optional<Bytes> ReadPart(const Files& files, const std::string& name, uint64_t from, uint64_t count) {
    return Ask(files, name, [&] { return files.ReadPart(name, from, count); });
}

std::optional<uint64_t> SizeOf(const Files& files, const std::string& name) {
    const auto size = Ask(files, name, [&] { return files.Size(name); });
    // An empty size has two meanings here: if the file exists, the disk failed and the caller gets
    // none; if it doesn't, the size is 0.
    return size || files.Exists(name) ? size : std::optional<uint64_t>(0);
}

bool ReplaceFile(Files& files, const std::string& name, ByteView bytes) {
    if (bytes.empty()) return false;
    const std::string next = TemporaryName(name);
    // The order matters: without the sync before the move, a power cut could leave the name with
    // content that never reached the disk.
    if (files.Write(next, bytes) && files.Sync(next) && files.Move(next, name)) return true;
    files.Delete(next);  // on a full disk, other files need the room
    return false;
}

void DeleteUnfinished(Files& files) {
    for (const std::string& name : files.List())
        if (name.ends_with(kUnfinished)) files.Delete(name);
}

bool EraseFile(Files& files, const std::string& name) {
    // Each step needs the one before, so a file that couldn't be emptied isn't deleted either.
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
    if (!done) files.Delete(kept);  // on a full disk each start would leave another file
    return Report(done, name, kept);
}

}  // namespace engine
