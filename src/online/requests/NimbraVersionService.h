#pragma once

// Asks the backend whether there is a newer version of the game.

#include <string>

#include "online/requests/NetworkQueue.h"
#include "rules/Manager.h"

namespace velmora {

class NimbraVersionService : public Manager<NimbraVersionService> {
public:
    /// Called after each start, and whenever the player comes back.
    void CheckVersions();

    engine::Event<> NewVersionDetected;
    bool NewVersionAvailable() const { return newVersionAvailable; }
    const std::string& NewestVersion() const { return newestVersion; }
    const std::string& UpdateLink() const { return updateLink; }

private:
    struct VersionResponse;
    void OnVersion(const Reply<VersionResponse>& reply);

    NetworkQueue networkQueue{{}};
    RequestQueue::Id request = 0;
    bool newVersionAvailable = false;
    std::string newestVersion;
    std::string updateLink;
};

}  // namespace velmora
