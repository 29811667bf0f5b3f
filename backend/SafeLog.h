#pragma once

// Nothing is confirmed before it is safe from a power cut. To wait for the disk after each change would allow
// some hundred a second, so all who wait at the same moment share one write.

#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <string>

namespace velmora::backend {

class SafeLog {
public:
    /// The file to which the database appends its changes.
    explicit SafeLog(const std::string& file);
    ~SafeLog();
    SafeLog(const SafeLog&) = delete;
    SafeLog& operator=(const SafeLog&) = delete;

    /// Returns once all that was kept before the call is on the disk. Throws when the disk refuses.
    void Wait();

private:
    int file;
    std::mutex mutex;
    std::condition_variable written;
    uint64_t asked = 0, safe = 0;
    bool isWriting = false;
};

}  // namespace velmora::backend
