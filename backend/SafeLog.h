#pragma once

// Nothing is confirmed before it is safe from a power cut. To wait for the disk after each change would allow
// some hundred a second, so all who wait at the same moment share one write.
//
// The system tells of a write that the disk refused only once, and then takes it for done. Nobody could say
// any more what is safe, so the program ends: whoever waits gets no answer and asks again, and the next start
// writes everything anew (Database::WriteAnew).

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

    /// Changes are counted from 1. Returns once that one, and all before it, are on the disk.
    void WaitFor(uint64_t change);

private:
    const std::string name;
    int file = -1;  // the database makes it with its first change
    std::mutex mutex;
    std::condition_variable written;
    uint64_t newest = 0, safe = 0;
    bool isWriting = false;
};

}  // namespace velmora::backend
