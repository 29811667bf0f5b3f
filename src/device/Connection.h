#pragma once

// How the device reaches the internet.

namespace velmora {

class Connection {
public:
    /// Paid by volume, as a phone's own connection is. A desktop hangs on a local network.
    static inline bool IsMobileData = false;
};

}  // namespace velmora
