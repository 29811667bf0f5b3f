#pragma once

// A disk of a few megabytes for this program and its children alone, which can be filled to the last byte.

#include <cstdint>
#include <string>

class SmallDisk {
public:
    /// Lies in memory, below the folder for temporary files.
    SmallDisk();
    ~SmallDisk();
    SmallDisk(const SmallDisk&) = delete;
    SmallDisk& operator=(const SmallDisk&) = delete;

    const std::string& Path() const { return path; }
    /// False where the system doesn't allow mounting one: then the path is an ordinary folder.
    bool IsReal() const { return isReal; }
    /// Fills the disk, but for `room` bytes.
    void Fill(uint64_t room = 0) const;
    void Free() const;

private:
    std::string path;
    bool isReal = false;
};
