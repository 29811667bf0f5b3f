/*
 * Mounts a tmpfs of 8 MB over a new temporary folder. Where that fails, the folder itself serves,
 * and filling it does nothing. The constructor enters the mount namespace, so processes that are
 * forked later see the same disk.
 */
#include "trial/SmallDisk.h"

#include <fcntl.h>
#include <sched.h>
#include <stdlib.h>
#include <sys/mount.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace {

void WriteLine(const char* file, const std::string& text) { std::ofstream(file) << text; }

/// In a mount namespace of its own, the program alone sees the disk, which disappears with it.
bool EnterOwnMountNamespace() {
    // Asked before unshare, since both calls give the overflow ID in a user namespace that has no
    // mapping yet.
    const std::string user = std::to_string(getuid()), group = std::to_string(getgid());
    if (unshare(CLONE_NEWNS) != 0) {
        if (unshare(CLONE_NEWUSER | CLONE_NEWNS) != 0) return false;
        // The kernel refuses an unprivileged process the group map until this is written.
        WriteLine("/proc/self/setgroups", "deny");
        WriteLine("/proc/self/uid_map", "0 " + user + " 1");
        WriteLine("/proc/self/gid_map", "0 " + group + " 1");
    }
    // Keeps the later mount from spreading to the namespace outside.
    return mount(nullptr, "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0;
}

}  // namespace

SmallDisk::SmallDisk() {
    path = (std::filesystem::temp_directory_path() / "starward-trial-XXXXXX").string();
    if (!mkdtemp(path.data())) std::abort();
    isReal = EnterOwnMountNamespace() && mount("tmpfs", path.c_str(), "tmpfs", 0, "size=8m") == 0;
}

SmallDisk::~SmallDisk() {
    if (isReal) umount2(path.c_str(), MNT_DETACH);
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
}

void SmallDisk::Fill(uint64_t room) const {
    if (!isReal) return;
    const std::string name = path + "/filler";
    const int file = open(name.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
    const std::string block(64 * 1024, 'x');
    // When a block no longer fits, half of it is tried, down to a single byte.
    for (size_t size = block.size(); size > 0; size /= 2)
        while (write(file, block.data(), size) > 0) {
        }
    close(file);
    const uint64_t size = std::filesystem::file_size(name);
    // The minimum keeps the unsigned subtraction from wrapping when the filler is smaller than
    // `room`.
    std::filesystem::resize_file(name, size - std::min(size, room));
}

void SmallDisk::Free() const { unlink((path + "/filler").c_str()); }
