#pragma once

// A data folder in memory that fails when a test wants it to: the program can end at any change of a file,
// before it, in the middle of it or right behind it, a single change can be refused as by a full disk, and
// the power can go, which loses what was never synced, or part of it.

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/Files.h"
#include "engine/Random.h"

class CrashFiles : public engine::Files {
public:
    using Bytes = engine::Bytes;
    using ByteView = engine::ByteView;

    enum class Moment { Before, Within, Behind };

    /// Simulates the end of the program at that change, counted from now. From then on every change fails.
    void EndAt(int change, Moment when);
    /// The disk refuses `count` changes from that one on, each after doing half of it.
    void RefuseAt(int change, int count = 1);
    /// The file exists, but `times` attempts to read its size or content fail, after `after` that still
    /// succeed.
    void RefuseReading(const std::string& name, int times = INT32_MAX, int after = 0);
    /// One step fails, counted from now: the program ends there, or the disk refuses that change or reading
    /// this once. For a loop that plays the same again and again, until nothing fails any more:
    ///
    ///     for (const auto how : CrashFiles::kFailures)
    ///         for (int step = 0, failed = true; failed; ++step) {
    ///             disk.FailAt(step, how), Play(), failed = disk.HasFailed();
    enum class Failure { EndBefore, EndWithin, EndBehind, RefusedChange, RefusedReading };
    static constexpr Failure kFailures[] = {Failure::EndBefore, Failure::EndWithin, Failure::EndBehind,
                                            Failure::RefusedChange, Failure::RefusedReading};
    void FailAt(int step, Failure how);
    /// Whether the step that FailAt has chosen was reached.
    bool HasFailed() const;
    /// From that change on, the disk has room for that many more bytes, until EndLimit.
    void LimitRoom(size_t bytes, int change = 0);
    void EndLimit();
    bool IsFull() const;
    int Changes() const;
    bool HasEnded() const;

    /// The folder as the next start finds it.
    void Restart();
    /// The same after a power cut: what was never synced is complete, lost, truncated or zeroed, at random.
    void RestartAfterPowerCut(engine::Random& random);

    bool Exists(const std::string& name) const override;
    std::optional<uint64_t> Size(const std::string& name) const override;
    std::optional<Bytes> Read(const std::string& name) const override;
    std::optional<Bytes> ReadPart(const std::string& name, uint64_t from, uint64_t count) const override;
    bool Write(const std::string& name, ByteView bytes) override;
    bool WriteFromStart(const std::string& name, ByteView bytes) override;
    std::unique_ptr<engine::AppendFile> OpenAppend(const std::string& name) override;
    bool Truncate(const std::string& name, uint64_t size) override;
    bool Move(const std::string& from, const std::string& to) override;
    bool Delete(const std::string& name) override;
    bool Sync(const std::string& name) override;
    std::vector<std::string> List(const std::string& folder = {}) const override;
    std::string PathOf(const std::string&) const override { return {}; }  // nothing lies on a disk

private:
    struct File {
        Bytes now;
        Bytes safe;  // as it was last synced
    };
    using Names = std::map<std::string, std::shared_ptr<File>>;
    class Appender;

    template <class Change>
    bool Do(Change change);
    bool Put(File& file, ByteView bytes, size_t from);
    bool RefusesToRead(const std::string& name) const;
    std::shared_ptr<File> Find(const std::string& name) const;
    std::shared_ptr<File> Make(const std::string& name);
    size_t Used() const;
    void NamesChanged() { history.push_back(names); }

    mutable std::recursive_mutex mutex;  // a save may go on in the background
    Names names;
    std::vector<Names> history{{}};  // what the folder looked like since it was last synced
    int changes = 0;
    mutable int readings = 0;
    int endAt = -1, refuseAt = -1, refuseEnd = -1, refuseReadingAt = -1;
    Moment endMoment = Moment::Before;
    bool hasEnded = false;
    int fullFrom = -1;
    size_t room = SIZE_MAX, limit = SIZE_MAX;
    struct Refusal {
        int after, times;
    };
    mutable std::map<std::string, Refusal> unreadable;
};
