/*
 * Lets the first thread that finds no write in progress sync the log for everybody who has
 * announced a change by then. The others sleep and check again afterwards. The mutex guards the
 * counters, but is released during the sync.
 */
#include "backend/SafeLog.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <utility>

#include "engine/Log.h"

namespace velmora::backend {

SafeLog::SafeLog(std::string name) : name(std::move(name)) {}

SafeLog::~SafeLog() {
    if (file >= 0) close(file);
}

void SafeLog::WaitFor(uint64_t change) {
    std::unique_lock lock(mutex);
    newest = std::max(newest, change);
    while (safe < change) {
        if (isWriting) {
            written.wait(lock);
            continue;
        }
        if (file < 0) file = open(name.c_str(), O_RDONLY | O_CLOEXEC);
        if (file < 0) throw std::runtime_error("no log beside the database");
        isWriting = true;
        // Read before the sync, which may miss later changes. If newest is 7 here and 8 is
        // announced meanwhile, safe becomes 7, and the thread with 8 goes round again.
        const uint64_t included = newest;
        lock.unlock();
        if (fdatasync(file) != 0) {
            engine::LogError("The players' changes can't be written to the disk, so the backend ends");
            std::_Exit(1);
        }
        lock.lock();
        isWriting = false;
        safe = included;
        written.notify_all();
    }
}

}  // namespace velmora::backend
