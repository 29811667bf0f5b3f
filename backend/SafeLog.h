#pragma once

// No change is confirmed to a client before it is safe from a power cut. One fdatasync for each change would
// allow some hundred changes a second, so all threads that wait at the same time share one.
//
// If the disk refuses a write, the system reports the error only once, and then treats the data as written.
// So nobody could tell any more what is safe, and the process ends: waiting clients get no response and ask
// again, and the next start writes the whole log again (Database::Checkpoint).

#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <string>

namespace velmora::backend {

class SafeLog {
public:
    /// The file to which the database appends its changes.
    explicit SafeLog(std::string name);
    ~SafeLog();
    SafeLog(const SafeLog&) = delete;
    SafeLog& operator=(const SafeLog&) = delete;

    /// Changes are counted from 1. Returns once the change with that number, and all before it, are on the
    /// disk.
    void WaitFor(uint64_t change);

private:
    const std::string name;
    int file = -1;  // opened late, since the database creates it with its first change
    std::mutex mutex;
    std::condition_variable written;
    uint64_t newest = 0, safe = 0;
    bool isWriting = false;
};

}  // namespace velmora::backend
