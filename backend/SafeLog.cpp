#include "backend/SafeLog.h"

#include <fcntl.h>
#include <unistd.h>

#include <stdexcept>

namespace velmora::backend {

SafeLog::SafeLog(const std::string& name) : file(open(name.c_str(), O_RDONLY | O_CLOEXEC)) {
    if (file < 0) throw std::runtime_error("no log beside the database");
}

SafeLog::~SafeLog() { close(file); }

void SafeLog::Wait() {
    std::unique_lock lock(mutex);
    const uint64_t mine = ++asked;
    while (safe < mine) {
        if (isWriting) {
            written.wait(lock);
            continue;
        }
        isWriting = true;
        const uint64_t included = asked;
        lock.unlock();
        const bool done = fdatasync(file) == 0;
        lock.lock();
        isWriting = false;
        if (done) safe = included;
        written.notify_all();
        if (!done) throw std::runtime_error("the disk refuses");
    }
}

}  // namespace velmora::backend
