/*
 * Keeps a folder of files in memory and lets chosen steps on it fail. Do numbers the changes and
 * decides whether one is done fully, half or not at all, and what the caller hears of it;
 * RefusesToRead counts the readings apart. A file holds its current bytes and those of its last
 * sync, while history holds the tables of names since then, which share the same file objects. A
 * test arms a failure, plays, and then restarts the folder, which disarms it. The private helpers
 * take no lock themselves and rely on their caller's.
 */
#include "support/CrashFiles.h"

#include <algorithm>

using engine::Bytes;
using engine::ByteView;
using Lock = std::lock_guard<std::recursive_mutex>;

// The counter holds the number of the next change, so 0 means the very next one.
void CrashFiles::EndAt(int change, Moment when) {
    const Lock lock(mutex);
    endAt = changes + change;
    endMoment = when;
}

void CrashFiles::RefuseAt(int change, int count) {
    const Lock lock(mutex);
    refuseAt = changes + change;
    refuseEnd = refuseAt + count;
}

void CrashFiles::RefuseReading(const std::string& name, int times, int after) {
    const Lock lock(mutex);
    unreadable[name] = {after, times};
}

void CrashFiles::FailAt(int step, Failure how) {
    // RefuseAt and EndAt lock again below, which works because the mutex is recursive.
    const Lock lock(mutex);
    if (how == Failure::RefusedChange)
        RefuseAt(step);
    else if (how == Failure::RefusedReading)
        refuseReadingAt = readings + step;
    else
        EndAt(step, static_cast<Moment>(how));
}

bool CrashFiles::HasFailed() const {
    const Lock lock(mutex);
    // The counters move on as a step begins, so they exceed its number once it was reached. The -1
    // of an unarmed failure has to be ruled out first.
    return hasEnded || (refuseAt >= 0 && changes > refuseAt) ||
           (refuseReadingAt >= 0 && readings > refuseReadingAt);
}

void CrashFiles::LimitRoom(size_t bytes, int change) {
    const Lock lock(mutex);
    room = bytes;
    fullFrom = changes + change;
    // With 0 the limit holds at once, even before a change. Otherwise Do sets it when that change
    // begins, from the bytes in use by then.
    if (change == 0) limit = Used() + room;
}

void CrashFiles::EndLimit() {
    const Lock lock(mutex);
    fullFrom = -1;
    limit = SIZE_MAX;
}

bool CrashFiles::IsFull() const {
    const Lock lock(mutex);
    return limit != SIZE_MAX;
}

int CrashFiles::Changes() const {
    const Lock lock(mutex);
    return changes;
}

bool CrashFiles::HasEnded() const {
    const Lock lock(mutex);
    return hasEnded;
}

size_t CrashFiles::Used() const {
    size_t used = 0;
    for (const auto& [name, file] : names) used += file->now.size();
    return used;
}

/// Runs a change, which is told how much of it to do: 0 (nothing), 1 (half) or 2 (all). Returns whether the
/// program is told that it worked.
template <class Change>
bool CrashFiles::Do(Change change) {
    // After the end nothing is counted or done, so Changes stays at the number where the program
    // stopped.
    if (hasEnded) return false;
    const int number = changes++;
    if (number == fullFrom && limit == SIZE_MAX) limit = Used() + room;
    // While unarmed, both bounds are -1 and no number fits between them. A refusal is looked at
    // first, so it wins if the end is set to the same change.
    if (number >= refuseAt && number < refuseEnd) {
        change(1);
        return false;
    }
    if (number != endAt) return change(2);
    hasEnded = true;
    // Moment's values 0, 1 and 2 serve as the share. Even a change that was completed reports
    // failure, as the program didn't live to see it.
    change(static_cast<int>(endMoment));
    return false;
}

void CrashFiles::Restart() {
    const Lock lock(mutex);
    hasEnded = false;
    // The counters themselves run on, since new failures are set relative to them. Refusals by
    // file name also stay.
    endAt = refuseAt = refuseEnd = refuseReadingAt = fullFrom = -1;
    limit = std::max(limit, Used());  // a power cut may have brought larger files back
    // A second cut finds the disk as the first one left it.
    for (auto& [name, file] : names) file->safe = file->now;
    history = {names};
}

void CrashFiles::RestartAfterPowerCut(engine::Random& random) {
    // Names and contents are lost independently: an older table can bring back a deleted or moved
    // file, whose bytes are then treated below.
    names = history[random.Int(0, static_cast<int>(history.size()))];
    for (auto& [name, file] : names) {
        Bytes& now = file->now;
        // Up to here the file is as it was last synced.
        const auto changed = std::ranges::mismatch(now, file->safe).in1;
        switch (random.Int(0, 4)) {
            case 0:
                now = file->safe;
                break;
            case 1:
                now.erase(changed + (now.end() - changed) / 2, now.end());
                break;
            case 2:  // the new length is there, the new bytes are not
                std::fill(changed, now.end(), 0);
                break;
            default:
                break;
        }
    }
    Restart();
}

std::shared_ptr<CrashFiles::File> CrashFiles::Find(const std::string& name) const {
    const auto found = names.find(name);
    return found == names.end() ? nullptr : found->second;
}

// A new name goes into history at once, so a power cut can leave the folder with or without it.
std::shared_ptr<CrashFiles::File> CrashFiles::Make(const std::string& name) {
    if (auto file = Find(name)) return file;
    auto file = names[name] = std::make_shared<File>();
    NamesChanged();
    return file;
}

// Only growth needs room, so overwriting works on a full disk. If 8 bytes are appended with room
// for 5, 3 are missing: 5 are written and the result is false; at half share it is 2. The start
// must not lie beyond the end of the file, or the growth could exceed the bytes given.
bool CrashFiles::Put(File& file, ByteView bytes, size_t from) {
    return Do([&](int share) {
        const size_t grown = std::max(file.now.size(), from + bytes.size()) - file.now.size();
        const size_t room = limit - std::min(limit, Used());
        const size_t missing = grown - std::min(grown, room);
        const ByteView part = bytes.first((bytes.size() - missing) * share / 2);
        file.now.resize(std::max(file.now.size(), from + part.size()));
        std::copy(part.begin(), part.end(), file.now.begin() + static_cast<std::ptrdiff_t>(from));
        return missing == 0;
    });
}

bool CrashFiles::Exists(const std::string& name) const {
    const Lock lock(mutex);
    return Find(name) != nullptr;
}

std::optional<uint64_t> CrashFiles::Size(const std::string& name) const {
    const Lock lock(mutex);
    const auto file = Find(name);
    return file && !RefusesToRead(name) ? std::optional<uint64_t>(file->now.size()) : std::nullopt;
}

// Counts a reading, even one that succeeds. With after = 2 and times = 1, two readings succeed,
// the third fails and later ones succeed again. Callers ask only for files that exist, so missing
// ones don't count.
bool CrashFiles::RefusesToRead(const std::string& name) const {
    if (readings++ == refuseReadingAt) return true;
    const auto refusal = unreadable.find(name);
    if (refusal == unreadable.end()) return false;
    auto& [after, times] = refusal->second;
    if (after > 0) return --after, false;
    return times > 0 && times-- > 0;
}

std::optional<Bytes> CrashFiles::Read(const std::string& name) const { return ReadPart(name, 0, UINT64_MAX); }

std::optional<Bytes> CrashFiles::ReadPart(const std::string& name, uint64_t from, uint64_t count) const {
    const Lock lock(mutex);
    const auto file = Find(name);
    if (!file || RefusesToRead(name)) return std::nullopt;
    const ByteView all(file->now);
    // Both cuts are clamped: a start beyond the end gives empty bytes, not a failure.
    const ByteView rest = all.subspan(std::min<uint64_t>(from, all.size()));
    const ByteView part = rest.first(std::min<uint64_t>(count, rest.size()));
    return Bytes(part.begin(), part.end());
}

bool CrashFiles::Write(const std::string& name, ByteView bytes) {
    const Lock lock(mutex);
    // Make and clear happen outside Do, so the end of the program has to be checked here.
    if (hasEnded) return false;
    const auto file = Make(name);
    // The old content goes before the counted change, so an end right before it leaves an empty
    // file. The synced bytes stay for a power cut.
    file->now.clear();
    if (Put(*file, bytes, 0)) return true;
    // After a refusal the program lives on, and the incomplete file is removed. After the end, it
    // stays for the next start to find.
    if (!hasEnded) names.erase(name), NamesChanged();
    return false;
}

// Bytes behind the new ones stay: "XY" written over "abcdef" gives "XYcdef".
bool CrashFiles::WriteFromStart(const std::string& name, ByteView bytes) {
    const Lock lock(mutex);
    return !hasEnded && Put(*Make(name), bytes, 0);
}

// Shares the file object, not its name, so it goes on writing to the same file after a move or
// deletion.
class CrashFiles::Appender : public engine::AppendFile {
public:
    Appender(CrashFiles& files, std::shared_ptr<File> file) : files(files), file(std::move(file)) {}
    bool Append(ByteView bytes) override {
        const Lock lock(files.mutex);
        return files.Put(*file, bytes, file->now.size());
    }
    bool Truncate(uint64_t size) override {
        const Lock lock(files.mutex);
        return files.Do([&](int share) {
            // Cutting has no half: a refused one leaves the file as it was.
            if (share == 2) file->now.resize(size);
            return true;
        });
    }
    uint64_t Size() const override { return file->now.size(); }

private:
    CrashFiles& files;
    std::shared_ptr<File> file;
};

std::unique_ptr<engine::AppendFile> CrashFiles::OpenAppend(const std::string& name) {
    const Lock lock(mutex);
    if (hasEnded) return nullptr;
    return std::make_unique<Appender>(*this, Make(name));
}

bool CrashFiles::Truncate(const std::string& name, uint64_t size) {
    const Lock lock(mutex);
    const auto file = Find(name);
    return file && Appender(*this, file).Truncate(size);
}

bool CrashFiles::Move(const std::string& from, const std::string& to) {
    const Lock lock(mutex);
    const auto file = Find(from);
    return file && Do([&](int share) {
               if (share < 2) return false;
               // Erasing first keeps the file when both names are equal. History gets one new
               // table, so no power cut can show a state between the two.
               names.erase(from);
               names[to] = file;
               NamesChanged();
               return true;
           });
}

bool CrashFiles::Delete(const std::string& name) {
    const Lock lock(mutex);
    // A missing file counts as deleted, without using up the number of a change.
    if (!Find(name)) return !hasEnded;
    return Do([&](int share) {
        if (share == 2) names.erase(name), NamesChanged();
        return true;
    });
}

bool CrashFiles::Sync(const std::string& name) {
    const Lock lock(mutex);
    const auto file = Find(name);
    return file && Do([&](int share) {
               // A sync that stops halfway has secured the bytes but not the names. A full one
               // drops the older tables, which settles the name changes of the whole folder.
               if (share >= 1) file->safe = file->now;
               if (share == 2) history = {names};
               return true;
           });
}

std::vector<std::string> CrashFiles::List(const std::string&) const {
    const Lock lock(mutex);
    std::vector<std::string> list;
    for (const auto& [name, file] : names) list.push_back(name);
    return list;
}
